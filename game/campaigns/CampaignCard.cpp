/*
 * Hangs a picture with its shadow on the screen's edge, and tells whether the factory is in front
 * and how long an event still runs.
 */
#include "campaigns/CampaignCard.h"

#include "base/GxTime.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"

void CampaignCard::hangOnEdge(GxNode* card, GxSprite* picture, float aboveMiddle) {
    addAt(card, picture, ofScreen(1, 0.5f) + GxPoint{0, aboveMiddle}).anchor(1, 1);
    castShadow(picture);
}

void CampaignCard::castShadow(GxSprite* picture) {
    // Otherwise shadows would pile up with each call.
    if (GxNode* old = picture->getChildByTag(GxSpriteExt::kShadowTag))
        old->removeFromParent();
    Placed(picture).softShadow();
}

bool CampaignCard::isFactoryInFront() {
    return GuiInfo::isLesserOrEqualGuiLevel(0);
}

std::string CampaignCard::timeLeft(double start, double hours) {
    // Two hours from a start at 1000 end at 1000 + 7200 = 8200.
    const double length = hours * kSecondsPerHour;
    if (GameManager::get()->getOnlineTime() < start + length)
        return Player::get()->getLocalizedStringForStartDateWithOnlineDate(start, length, "", /*showDays*/ true);
    return {};
}
