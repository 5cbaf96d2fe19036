/*
 * Both members only invoke GX_NOT_BUILT, and create then returns null.
 */
#include "research/ResearchCompleteBar.h"

#include "base/GxLog.h"

ResearchCompleteBar* ResearchCompleteBar::create(const std::string& techName, const std::string& iconName) {
    GX_NOT_BUILT();
    return {};
}

void ResearchCompleteBar::hideCurrentBar() {
    GX_NOT_BUILT();
}
