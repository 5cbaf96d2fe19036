/*
 * Turns a touch on a shop into one of three results: cash is collected, a product is pressed, or
 * the info bar is toggled. The start and the end of a touch test the targets in the same order,
 * the full cash desk first, so its panel wins over a product behind it. A pressed product leads to
 * its sale if it has a buyer, otherwise to the option box. That choice runs through a delayed
 * callback, and touchedSpotKey_ carries the spot across the delay.
 */
#include "shops/CommercialShop.h"

#include "customers/Customer.h"
#include "ext/GxForeach.h"
#include "ext/GxSpriteExt.h"
#include "factory/MainGameLayer.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "scene/GxTouchDispatcher.h"
#include "shops/CommercialShopInfoBar.h"
#include "shops/OptionBox.h"
#include "shops/OptionBoxBuilder.h"

namespace {

constexpr float kProductPressScale = 0.9f;

} // namespace

bool CommercialShop::onTouchBegan(const GxTouch& touch) {
    if (!GuiInfo::isOnGuiLevel(0) || !isRunning())
        return false;
    if (cashDeskFull_ && GxSpriteExt::doStandardCheck(collectPanel_, touch))
        return true;
    if (findTouchedSpot(touch).empty())
        return isOnOwnGround(touch);
    // While a finger is on a product, the customers in line take no clicks, so one tap can't serve
    // both. onTouchCancelled lifts this.
    setCustomersUnclickable(true);
    return true;
}

void CommercialShop::onTouchEnded(const GxTouch& touch) {
    // A drag or an open window suppresses the action, but the reset below still runs.
    if (!GxTouchDispatcher::get()->isDrag() && GuiInfo::isOnGuiLevel(0)) {
        if (cashDeskFull_ && GxSpriteExt::doStandardCheck(collectPanel_, touch))
            collectNow();
        else if (const std::string key = findTouchedSpot(touch); !key.empty())
            pressProduct(key);
        else if (!mustNotBeClicked_ && !cashDeskFull_ && isOnOwnGround(touch) &&
                 Player::get()->isTutorialFinished("firstCar"))
            infoBar_->toggleBg();
    }
    // The end of a touch shares its reset with a cancelled one; without it the customers would
    // stay unclickable.
    onTouchCancelled(touch);
}

void CommercialShop::onTouchCancelled(const GxTouch&) {
    setCustomersUnclickable(false);
    mustNotBeClicked_ = false;
}

void CommercialShop::setCustomersUnclickable(bool unclickable) {
    for (Customer* customer : GxForeach<Customer>(customerLine_))
        customer->setMustNotBeClicked(unclickable);
}

/// The picture's columns reach far over the next buildings, whose taps aren't this shop's.
bool CommercialShop::isOnOwnGround(const GxTouch& touch) const {
    // The right edge is drawn in by kOverlap, in the picture's own coordinates.
    const GxRect ground{0, 0, pictureWidth_ - kOverlap, bg_->getContentSize().height};
    return !Player::get()->getForbidClicks() && ground.containsPoint(bg_->convertTouchToNodeSpace(touch));
}

// Products

std::string CommercialShop::findTouchedSpot(const GxTouch& touch) {
    if (Player::get()->getForbidClicks())
        return {};
    for (const std::string& key : stockedCarsLine_->allKeys()) {
        GxNode* figure = getFigure(key);
        // The tag is used on two levels: the figure's child is only the holder, and its child with
        // the same tag is what gets tested.
        const GxNode* holder = figure->getChildByTag(kArrowTag);
        if (isFigureHit(*figure, touch) ||
            (holder && GxSpriteExt::doStandardCheck(holder->getChildByTag(kArrowTag), touch)))
            return key;
    }
    return {};
}

bool CommercialShop::isFigureHit(GxNode& figure, const GxTouch& touch) {
    return GxSpriteExt::doStandardCheck(&figure, touch);
}

void CommercialShop::pressProduct(const std::string& spotKey) {
    // Set before the press starts, since the callbacks take no argument and read the spot from
    // here.
    touchedSpotKey_ = spotKey;
    GxSpriteExt::validateButton(beginPress(spotKey), this,
                                hasBuyer(spotKey) ? &CommercialShop::validateSoldCar
                                                  : &CommercialShop::validateDisplayDetails,
                                GxSpriteExt::kPressSeconds, kProductPressScale);
}

GxSprite* CommercialShop::beginPress(const std::string& spotKey) {
    GxNode* figure = getFigure(spotKey);
    figure->removeChildByTag(MarkTags::kStars);
    return dynamic_cast<GxSprite*>(figure);
}

bool CommercialShop::hasBuyer(const std::string& spotKey) const {
    const GxNode* figure = getFigure(spotKey);
    return figure && figure->getTag() == kReadyTag;
}

void CommercialShop::validateDisplayDetails() {
    // Checked again because a buyer may have come, or the figure gone, during the press.
    if (getFigure(touchedSpotKey_) && !hasBuyer(touchedSpotKey_) &&
        Player::get()->isTutorialFinished("carIsReadyToSale"))
        displayOptionListForParkingSpot(touchedSpotKey_);
}

void CommercialShop::displayOptionListForParkingSpot(const std::string& spotKey) {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (!factory || !GuiInfo::isOnGuiLevel(0))
        return;
    // The tutorial comes here without a press, so the key is stored here too.
    touchedSpotKey_ = spotKey;
    optionBox_ = OptionBoxBuilder::get()->createOptionBox(spotKey, this);
    factory->addPopupWindow(optionBox_.data(), 0);
}

void CommercialShop::SetHasDisplayedTutorialOption() {
    // With no occupied spot no box opens, yet the tutorial is still switched off.
    if (const std::vector<int> spots = getOccupiedSpots(); !spots.empty())
        displayOptionListForParkingSpot(getSpotKey(spots.front()));
    Player::get()->setTutorialIsOn(false);
}
