/*
 * Shows the map screen and handles the finger on it. init builds the container, map and top bar,
 * then either starts the tutorial or adds the remaining controls and starts the spread. A held
 * finger scrolls the container and draws rewards toward it; on release the touch goes to the tap
 * list or, while landChecker_ exists, to touchWhilePlacing. The tutorial and the spread update the
 * picture and the fan count through refreshTexture and showFans.
 */
#include "worldmap/WorldMapLayer.h"

#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingIcon.h"
#include "graphics/GxLayerColor.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "scene/GxTouchDispatcher.h"
#include "services/GameManager.h"
#include "social/MarketingMenu.h"
#include "ui/Flourishes.h"
#include "worldmap/WorldMapTapChecker.h"

namespace {

constexpr GxColor4B kSeaColor{6, 205, 235, 255};
constexpr int kSymbolTag = 2;
/// From an icon's picture to its position.
constexpr GxPoint kIconOffset{20, 40};
constexpr float kPullPerFrame = 1.0f / 20;
constexpr float kGatherReach = 20;

} // namespace

GxScene* WorldMapLayer::scene() {
    GxScene* scene = GxScene::create();
    scene->addChild(create(), 1, kTag);
    return scene;
}

WorldMapLayer::WorldMapLayer() = default;
WorldMapLayer::~WorldMapLayer() = default;

// The map must exist before the close button and the marker, which take its scale or hang on it,
// and the top bar before the reputation label. In the tutorial those parts wait:
// confirmFactoryPosition adds the marker, endTutorial the button and the label.
bool WorldMapLayer::init() {
    GameManager::get()->logNavigationEvent("WORLDMAP_MENU");
    addChild(GxLayerColor::create(kSeaColor), -1);
    container_ = addAt(this, GxNode::create(), {0, 0});
    map_ = addAt(container_, ReputationManager::get()->getWorldMap(), ofScreen(0.5f, 0.5f))
               .scale(screenSize().width / ReputationManager::kMapWidth)
               .z(2);
    addSprite(map_, "worldCoasts.png", centered());
    drawTopBar();
    if (!Player::get()->isTutorialFinished(kTutorial)) {
        displayTutorialStep(0);
        return true;
    }
    displayCloseButton();
    displayPositionMarker();
    displayReputationLabel();
    updateWorldMap();
    return true;
}

void WorldMapLayer::setSenderAs(MarketingMenu* sender) {
    sender_ = sender;
}

// Closed while the factory is being placed and until the tutorial is finished; the close button's
// tap asks this as well.
bool WorldMapLayer::canExit() {
    return !landChecker_ && closeButton_ && Player::get()->isTutorialFinished(kTutorial);
}

void WorldMapLayer::exitMenu() {
    // Once the layer has left the stage, a further call would pop the scene beneath it.
    if (!isRunning())
        return;
    if (sender_) {
        sender_->refreshAllButton();
        sender_->refreshAllNotification();
    }
    // Rewards still lying on the map are collected before its scene goes.
    JumpingIcon::collectAllOn(map_);
    MenuScreen::exitMenu();
    GxDirector::get()->popScene();
}

// Drawing

void WorldMapLayer::drawTopBar() {
    topBar_ = addSprite(this, "tutorialUpperBar.png", ofScreen(0, 1)).anchor(0, 1).z(5);
    stretchAcross(topBar_, screenSize().width);
    addLabel(topBar_, GxLocalize("title_world_map"), 16, {10, 13}).anchor(0, 0).scale(0.5f).z(2).shadow({0, -2});
}

float WorldMapLayer::getTopBarHeight() const {
    return topBar_->getBoundingBox().size.height;
}

void WorldMapLayer::displayCloseButton() {
    const float scale = map_->getScale();
    closeButton_ = addSprite(this, "closeButton.png", ofScreen(1, 1) - GxPoint{10, 10} * scale).scale(scale).z(10);
    taps_.add(closeButton_, &WorldMapLayer::exitMenu).asCloseButton().when([this] { return canExit(); }).rank(-1);
}

void WorldMapLayer::displayPositionMarker() {
    const ReputationManager& fame = *ReputationManager::get();
    marker_ = addSprite(map_, "mapMarker.png", {fame.getFactoryPositionX() + 4, fame.getFactoryPositionY() + 5}).z(10);
    taps_.add(marker_, &WorldMapLayer::validatePositionMarker).when([] {
        return Player::get()->isTutorialFinished(kTutorial);
    });
}

void WorldMapLayer::validatePositionMarker() {
    if (GxSprite* bubble =
            CustomerManager::get()->getBubbleContentForText(GxLocalize("lbl_world_map_your_factory"), marker_))
        bubble->setPosition(bubble->getPosition() + GxPoint{-4, 12});
}

void WorldMapLayer::displayReputationLabel() {
    const GxNode* caption =
        addLabel(topBar_, GxLocalize("lbl_world_map_reputation"), 8, {12, 6}).scale(0.5f).anchor(0, 0).z(2).shadow();
    const Place place{caption->getContentSize().width / 2 + 16, 6};
    fansLabel_ =
        addAt(topBar_, Player::get()->getLabelForRessources("reputation", 0), place).scale(0.5f).anchor(0, 0).z(2);
    showFans(ReputationManager::get()->getGeneralReputation(), 16);
}

// The symbol follows the end of the text: a label 40 wide with a distance of 16 puts it at x 56.
// The old shadow is removed before the new one is made, so that shadows do not pile up with each
// update.
void WorldMapLayer::showFans(double fans, float symbolDistance) {
    fansLabel_->setString(ReputationManager::returnAmericanString(gxFormat("%1.0f", fans)));
    if (GxNode* symbol = fansLabel_->getChildByTag(kSymbolTag))
        symbol->setPositionX(fansLabel_->getContentSize().width + symbolDistance);
    if (GxNode* shadow = fansLabel_->getChildByTag(GxSpriteExt::kShadowTag))
        shadow->removeFromParent();
    GxSpriteExt::makeShadowSprite(fansLabel_);
}

// While the demonstration runs, its own manager supplies the picture; once demo_ is cleared, the
// same call brings back the player's map.
void WorldMapLayer::refreshTexture() {
    if (map_)
        map_->setTexture((demo_ ? demo_.data() : ReputationManager::get())->getWorldMap()->getTexture());
}

// The finger

bool WorldMapLayer::onTouchBegan(const GxTouch& touch) {
    // During the tutorial a touch is taken even if acceptsTouches would refuse it, since the map
    // must scroll and the factory be placed.
    if (!tutorial_ && !acceptsTouches())
        return false;
    lastTouch_ = touch.location;
    schedule(&WorldMapLayer::gatherRewardTowardFinger);
    return true;
}

void WorldMapLayer::onTouchMoved(const GxTouch& touch) {
    lastTouch_ = touch.location;
    container_->setPositionY(container_->getPosition().y + touch.getDelta().y); // The map is as wide as the screen.
    setWorlMapRightPositionY();
}

void WorldMapLayer::setWorlMapRightPositionY() {
    // A map 800 high on a screen of 480 overhangs by 160 at each end. With a top bar of 30 the
    // container may move from -190 to 160, and a tutorial panel of 50 raises the upper limit to
    // 210. That limit is applied last, so it wins if the two cross.
    const float overhang = (map_->getBoundingBox().size.height - screenSize().height) / 2;
    const float highest = overhang + (tutorial_ ? tutorial_->getLowerHeight() : 0);
    container_->setPositionY(std::min(std::max(container_->getPosition().y, -overhang - getTopBarHeight()), highest));
}

void WorldMapLayer::onTouchEnded(const GxTouch& touch) {
    unschedule(&WorldMapLayer::gatherRewardTowardFinger);
    // While placing, the end of a drag is ignored, so that scrolling the map does not move the
    // cursor.
    if (!landChecker_)
        taps_.tap(touch);
    else if (!GxTouchDispatcher::get()->isDrag())
        touchWhilePlacing(touch);
}

void WorldMapLayer::onTouchCancelled(const GxTouch&) {
    unschedule(&WorldMapLayer::gatherRewardTowardFinger);
}

// Rewards

void WorldMapLayer::addReward(GxPoint place, int kind, int amount) {
    rewards_.emplace_back(JumpingIcon::create(map_, place, kind, amount));
}

void WorldMapLayer::gatherRewardTowardFinger() {
    const GxPoint finger = lastTouch_ / map_->getScale() - GxPoint{0, container_->getPosition().y / 2} + kIconOffset;
    // Each call moves an icon a twentieth of the way, so one 100 away comes 5 closer and slows as
    // it nears. Icons that no longer exist are passed over.
    for (auto icon = rewards_.begin(); icon != rewards_.end(); ++icon) {
        if (icon->isNull())
            continue;
        const GxPoint place = (*icon)->getPosition() + (finger - (*icon)->getPosition()) * kPullPerFrame;
        (*icon)->setPosition(place);
        if ((finger - place).length() < kGatherReach) {
            (*icon)->collectNow();
            // Erasing invalidates the iterator, so the loop ends here; the other icons move on at
            // the next call.
            rewards_.erase(icon);
            return;
        }
    }
}
