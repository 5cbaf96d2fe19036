#include "campaigns/CampaignMiniWindow.h"

#include "base/GxLog.h"

CampaignMiniWindow* CampaignMiniWindow::create() {
    GX_NOT_BUILT();
    return nullptr;
}

void CampaignMiniWindow::updateBar() {
    GX_NOT_BUILT();
}
