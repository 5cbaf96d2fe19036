#include "Figure.h"

Figure::Figure(std::string name, Function ours, double maxRatio, Function plain)
    : name(std::move(name)), ours(ours), plain(plain), limit(maxRatio) {
    all().push_back(this);
}

Figure::Figure(std::string name, Function ours, Seconds maxTime)
    : Figure(std::move(name), ours, maxTime.count(), nullptr) {}

std::vector<const Figure*>& Figure::all() {
    static std::vector<const Figure*> figures;
    return figures;
}
