/*
 * Brings popups and loading indicators onto the screen. addPopupWindow chooses the host by the
 * type of the coming scene's first child: it waits while that is the start-up layer, hands the
 * popup to the factory layer, or else adds it to the scene itself. The big loading circle exists
 * once at a time; its node and shown flag live in screens_, and showing and hiding it are paired
 * with a push and a pop in GuiInfo. The small waiting label is independent of that state and is
 * returned to the caller.
 */
#include "player/Player.h"

#include "actions/GxActions.h"
#include "app/StartUpLayer.h"
#include "events/EventManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "ext/GxThreadExecutor.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxLayerGradient.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformInterface.h"
#include "player/MarkTags.h"
#include "scene/GxDirector.h"
#include "ui/GuiInfo.h"
#include "ui/Notices.h"

#include <algorithm>

namespace {

constexpr int kLowestPopupZ = 600;
constexpr int kZPerGuiLevel = 100;
constexpr float kSecondsUntilPopupAsksAgain = 0.1f;

constexpr int kWaitingZ = 10;
constexpr int kLoadingCircleTag = 500;
constexpr float kWaitingFontSize = 8;
constexpr float kWaitingBeat = 0.2f;
constexpr std::uint8_t kWaitingDimOpacity = 128;
constexpr float kSpinnerGap = 16;

GxTask popupTask(GxPointer<GxNode> node, int zOffset) {
    // The task goes through addPopupWindow again, so the scene is looked up when the task runs and
    // not when it was made.
    return [node, zOffset] { Player::get()->addPopupWindow(node, zOffset); };
}

GxSprite* createSpinner(float scale, float degreesPerBeat) {
    GxSprite* spinner = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty("loadingCircle.png"));
    spinner->setScale(scale);
    // 15 degrees per beat of 0.2 seconds make a full turn in 4.8 seconds; 30 degrees make it in
    // 2.4.
    spinner->runAction(GxRepeatForever::create(GxRotateBy::create(kWaitingBeat, degreesPerBeat)));
    return spinner;
}

} // namespace

void Player::addPopupWindow(GxNode* node, int zOffset) {
    GxScene* scene = GxDirector::get()->getComingScene();
    if (!node || !scene)
        return;
    GxNode* screen = scene->getChildAt(0);
    // Each retry repeats this check, so the popup keeps asking every 0.1 seconds until the
    // start-up layer is gone. A null screen fails both casts and takes the last branch.
    if (dynamic_cast<StartUpLayer*>(screen)) {
        // Not through the task queue: it runs the newest task first, so a waiting popup would hold up all others.
        GxThreadExecutor::get()->runOnMainThread(popupTask(node, zOffset), kSecondsUntilPopupAsksAgain);
    } else if (auto* factory = dynamic_cast<MainGameLayer*>(screen)) {
        factory->addPopupWindow(node, zOffset);
    } else {
        // One above the highest child: with children at 0, 10 and 600 and an offset of 0, the
        // popup gets 601.
        scene->addChild(node, getTopZ(scene) + zOffset + 1);
        setCurrentWindow(node);
    }
}

void Player::addPopupWindowDelayed(GxNode* node, int zOffset) {
    if (!node)
        return;
    // In the frame after the next task, when a scene that was left by the same tap has gone.
    GxThreadExecutor::get()->runOnMainThread(
        [task = popupTask(node, zOffset)] { GxThreadExecutor::get()->runOnMainThread(task); });
}

int Player::getTopZ(const GxNode* scene) const {
    // Starting from 0 means that a scene without children, or with negative orders alone, gives 0.
    int top = 0;
    for (const GxNode* child : scene->getChildren())
        top = std::max(top, child->getZOrder());
    return top;
}

int Player::getZOrderPopupWindow() const {
    // Menu level 0 gives 600, level 2 gives 800.
    return guiInfo_->getIsInMenuLevel() * kZPerGuiLevel + kLowestPopupZ;
}

void Player::displayWelcomeToPlaynet() {
    Notices::add({"loginPlaynet", [] {
                      EventManager::get()->displayCustomOffer("loginPlaynet");
                      return nullptr;
                  }});
}

void Player::showLoadingCircle(GxNode* parent) {
    // Takes away an earlier circle first, which also pops its GUI level, so the push below stays
    // balanced.
    hideLoadingCircle();
    if (!parent)
        parent = GxDirector::get()->getComingScene();
    if (!parent)
        return;

    GxNode* holder = GxNode::create();
    holder->setAnchorPoint({0.5f, 0.5f});
    holder->setPosition(parent->getContentSize().center());
    holder->addChild(createSpinner(/*scale*/ 2, /*degreesPerBeat*/ 15), kWaitingZ, kLoadingCircleTag);
    parent->addChild(holder, kWaitingZ, kLoadingCircleTag);
    // The spinner is a child of the holder, so removing the holder later takes it along.
    screens_.loadingCircle = holder;
    screens_.loadingCircleShown = true;
    GuiInfo::pushGui();
}

void Player::hideLoadingCircle() {
    // The flag, not the pointer, decides whether there is a level to pop. It is cleared in the
    // same step, so a second call does nothing.
    if (!std::exchange(screens_.loadingCircleShown, false))
        return;
    if (GxNode* holder = std::exchange(screens_.loadingCircle, nullptr))
        holder->removeFromParent();
    GuiInfo::popGui();
}

HDLabelTTF* Player::displayLoadingOnTopOfSprite(GxNode* node) {
    return displayLoadingOnTopOfSprite(node, GxLocalize("msg_waiting_data"), kGxWhite, 0.5f);
}

HDLabelTTF* Player::displayLoadingOnTopOfSprite(GxNode* node, const std::string& text, GxColor3B color, float scale) {
    HDLabelTTF* label = GxLabelTTFUtil::create(text, kWaitingFontSize);
    label->setScale(scale);
    label->setPosition(node->getContentSize().center());
    label->setColor(color);
    label->runAction(GxRepeatForever::create(
        GxSequence::create({GxFadeTo::create(kWaitingBeat, kWaitingDimOpacity), GxFadeTo::create(kWaitingBeat, 255)})));

    GxSprite* spinner = createSpinner(/*scale*/ 0.5f, /*degreesPerBeat*/ 30);
    spinner->setColor(color);
    // Measured in the label's own space, which is scaled along with it: a label 60 wide puts the
    // spinner at 76, which at a scale of 0.5 looks like 38.
    spinner->setPosition({label->getContentSize().width + kSpinnerGap, spinner->getContentSize().height / 8});
    label->addChild(spinner);
    node->addChild(label, kWaitingZ, MarkTags::kWaiting);
    return label;
}

GxLayer* Player::drawDarkBg() const {
    return GxSpriteExt::createDarkBackground();
}

void Player::setStartUpComplete(bool complete) {
    session_.startUpComplete = complete;
    PlatformInterface::setIsStartUpComplete(complete);
}
