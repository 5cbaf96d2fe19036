#include "research/ResearchCompleteBar.h"

#include "base/GxLog.h"

void ResearchCompleteBar::hideCurrentBar() {
    GX_NOT_BUILT();
}
