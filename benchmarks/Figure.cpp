/*
 * Enters each figure in one shared list as it is constructed, and reads the memory of the process.
 */
#include "Figure.h"

#include <fstream>
#include <malloc.h>
#include <unistd.h>

Figure::Figure(std::string name, Function ours, double maxRatio, Function plain)
    : name(std::move(name)), ours(ours), plain(plain), limit(maxRatio) {
    all().push_back(this);
}

// The constructor it delegates to does the registering; a push_back here would list the figure
// twice.
Figure::Figure(std::string name, Function ours, Seconds maxTime)
    : Figure(std::move(name), ours, maxTime.count(), nullptr) {}

Figure::Figure(std::string name, Scales weigh, Megabytes maxMemory)
    : name(std::move(name)), measureOnce([weigh] { return weigh().count; }), amountFormat("%.1f MB"),
      limit(maxMemory.count) {
    all().push_back(this);
}

Figure::Figure(std::string name, Census countObjects, long maxObjects)
    : name(std::move(name)), measureOnce(countObjects), amountFormat("%.0f objects"), limit(maxObjects) {
    all().push_back(this);
}

Figure::Megabytes Figure::residentMemory() {
    malloc_trim(0); // Or what was freed earlier would hide what is taken next.
    double mappedPages = 0, residentPages = 0;
    // The resident count is the second number, so the first is read only to get past it. 25,000
    // pages of 4,096 bytes give 102.4 MB.
    std::ifstream("/proc/self/statm") >> mappedPages >> residentPages;
    return {residentPages * getpagesize() / 1e6};
}

std::vector<const Figure*>& Figure::all() {
    // Built on first use, because figures in other source files register during static
    // initialization, in no fixed order.
    static std::vector<const Figure*> figures;
    return figures;
}
