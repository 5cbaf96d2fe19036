/*
 * Draws and moves what the player sees of a battle: the button panel, both life bars, the wave
 * progress, the marks on fighters, banners and flashes. drawInterface has to come first, because
 * the scale of bottomBar_ sets the size of the buttons, the life bars and the chest.
 * unHideInterface opens the player's turn and hideInterface puts the panel away. The two flags
 * interfaceVisible_ and interfaceLocked_ tell the touch handling what it may accept.
 */
#include "battle/Battle.h"

#include "actions/GxActions.h"
#include "battle/BattleRules.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "workers/Worker.h"

namespace {

constexpr int kTargetCircleTag = 356;
// The colour is also a state: isEnabledAndHit takes a red of 255 as enabled, so the 128 here makes
// a button deaf to taps.
constexpr GxColor3B kGreyedOut{128, 128, 128};

// Fills the bar with the stamina of the living as a share of totalLife: 30 and 50 left of 200 give
// 0.4. A total of zero shows an empty bar instead of dividing by it.
void showLife(GxSprite* bar, const Battle::Team& team, float totalLife) {
    float life = 0;
    for (const Worker* fighter : BattleRules::livingOf(team))
        life += fighter->getStamina();
    Player::get()->updateBarPercentage(bar, totalLife > 0 ? life / totalLife : 0, 1);
}

} // namespace

// The panel

void Battle::drawInterface() {
    closeButton_ = addSprite(this, "closeButton.png", ofScreen(1, 1) - GxPoint(14, 14)).scale(1.5f).z(1);
    bottomBar_ = addSprite(this, "shopBottomBar.png", {0, 0}).anchor(0, 0);
    // A picture 400 wide in a window of 800 gives 2. The lower limit of 1 prevents a division by
    // zero if the picture has no size.
    bottomBar_->setScale(winSize_.width / std::max(bottomBar_->getContentSize().width, 1.0f));
    drawAttackButtons();
    drawLifeBar();
}

void Battle::drawAttackButtons() {
    interfaceLocked_ = false;
    const float scale = getButtonScale();
    // Puts a button a number of its own scaled widths away from x. For pictures 60 wide at scale
    // 1, attack lands at 20 + 36 = 56 and defend at 56 + 72 = 128, while -1 sets the relic button
    // one width in from the right edge.
    const auto addPanelButton = [&](const char* picture, float x, float widthsFromThere) {
        GxSprite* button = GxSprite::createOrEmpty(picture);
        const GxSize size = button->getContentSize();
        return addAt(interfaceNode_, button, {x + widthsFromThere * size.width * scale, 0.6f * size.height * scale})
            .scale(scale);
    };
    attackButton_ = addPanelButton("dungeonAttackButton.png", 20, 0.6f);
    defendButton_ = addPanelButton("dungeonDefendButton.png", attackButton_->getPosition().x, 1.2f);
    superAttackButton_ = addPanelButton("dungeonSuperAttackButton.png", defendButton_->getPosition().x, 1.2f);
    addSprite(superAttackButton_, "fuelSymbol.png", {20, 15}).scale(0.5f).shadow();
    addLabel(superAttackButton_, std::to_string(kSuperAttackFuel), 8, {10, 15}).shadow();
    itemButton_ = addPanelButton("dungeonRelicButton.png", winSize_.width, -1);

    if (Player::get()->isTutorialFinished(kAttackTutorial))
        return;
    Player::get()->makeRotatingStarsForSprite(attackButton_);
    for (GxSprite* button : {defendButton_, superAttackButton_, itemButton_})
        button->setColor(kGreyedOut);
}

// Undoes what drawAttackButtons set up for the tutorial. White brings red back to 255, which lets
// the other three buttons take taps again.
void Battle::finishAttackTutorial() {
    if (Player::get()->isTutorialFinished(kAttackTutorial))
        return;
    Player::get()->finishTutorial(kAttackTutorial);
    attackButton_->removeAllChildren();
    for (GxSprite* button : {defendButton_, superAttackButton_, itemButton_})
        button->setColor(kGxWhite);
}

float Battle::getButtonScale() const {
    return bottomBar_->getScale() / 2;
}

void Battle::restButtons() {
    for (GxSprite* button : {attackButton_, defendButton_, superAttackButton_, itemButton_})
        button->setScale(getButtonScale());
}

void Battle::hideInterface() {
    unschedule(&Battle::unHideInterface); // It would give the player a second move in the middle of this one.
    // tapButtons refuses the relic button below full opacity, so this makes it usable again.
    itemButton_->setOpacity(255);
    restButtons();
    interfaceNode_->stopAllActions();
    interfaceNode_->runAction(GxSequence::create({GxMoveTo::create(0.2f, {0, -70 * background_->getScale()}),
                                                  GxCallFunc::create(this, &Battle::enableInterface)}));
    // Cleared when the slide starts, not when it ends, so a finger moving during these 0.2 seconds
    // no longer aims or chooses.
    interfaceVisible_ = false;
    discard(targetCircle_);
    removeControlArrow();
}

void Battle::unHideInterface() {
    currentAttackingTeam_ = &teamA_;
    unschedule(&Battle::unHideInterface);
    interfaceLocked_ = false;
    // The lock is already open at this point, but with nobody left in teamA_ the panel stays
    // hidden.
    if (BattleRules::livingOf(teamA_).empty())
        return;
    // Ends a defence chosen in the turn before.
    setTeam(teamA_, Worker::kPlain);
    interfaceNode_->stopAllActions();
    interfaceNode_->runAction(GxMoveTo::create(0.5f, {0, 0}));
    interfaceVisible_ = true;
    dropTarget();
    // drawCurrentProgress returns early while this bar exists, so it has to go before a later wave
    // can be shown.
    discard(progressIndicator_);
}

// Bars

void Battle::drawLifeBar() {
    const float height = bottomBar_->getScale() * 10 / 2;
    const auto addBar = [&](float shareOfWidth, GxColor4B top, GxColor4B bottom) {
        return addAt(
            this,
            Player::get()->getProgressBarWitdh(0.4f * winSize_.width, height, {22, 41, 74, 230}, top, bottom, {0, -1}),
            ofScreen(shareOfWidth, 1) - GxPoint(0, height));
    };
    lifeBarA_ = addBar(0.25f, {142, 227, 107, 255}, {63, 174, 73, 255});
    lifeBarB_ = addBar(0.73f, {255, 127, 134, 255}, {226, 65, 79, 255});
    const std::string nickname = GameManager::get()->getCurrentUserNickname();
    addLabel(lifeBarA_, nickname.empty() ? GxLocalize("lbl_battle_default_player_name") : nickname, 10, {4, -2})
        .anchor(0, 1)
        .shadow({0.5f, -1}, 200);
}

// The totals are not worked out here but where fighters are added or revived. Call this after a
// change to stamina, team or total.
void Battle::updateLifeBar() {
    showLife(lifeBarA_, teamA_, totalLifeA_);
    showLife(lifeBarB_, teamB_, totalLifeB_);
}

void Battle::drawCurrentProgress() {
    if (progressIndicator_)
        return;
    Player* player = Player::get();
    const int waves = getWaveCount();
    const auto shareOf = [waves](int wave) {
        return static_cast<float>(wave) / static_cast<float>(std::max(waves, 1));
    };
    constexpr GxColor4B kFill{kPink.r, kPink.g, kPink.b, 255};
    GxSprite* bar = player->getProgressBarWitdh(0.8f * winSize_.width, 16, {255, 255, 255, 255}, kFill, kFill, {0, -1});
    progressIndicator_ = addAt(this, bar, {winSize_.width / 2, 13}).scale(0.5f);
    // The bar is set to the wave before and then moved on, so in wave 2 of 4 it goes from 0.25 to
    // 0.5. In wave 0 it stays empty.
    player->updateBarPercentage(bar, shareOf(std::max(currentWave_ - 1, 0)), 0);
    if (currentWave_ > 0)
        player->updateBarPercentage(bar, shareOf(currentWave_), 1);
    addLabel(bar, GxLocalize("lbl_battle_progress"), 18, {-28, 8}).anchor(1, 0.5f);

    // Runs one past the last wave: 4 waves give five markers, the last being the chest at the far
    // end.
    for (int wave = 0; wave <= waves; ++wave) {
        const bool isGoal = wave == waves;
        GxSprite* marker =
            addSprite(bar, isGoal ? "miniChest.png" : "dungeonProgressCircle.png", ofParent(shareOf(wave), 0.5f))
                .z(100)
                .scale(isGoal ? 4 : 1)
                .color(wave < currentWave_ ? kPink : kGxWhite);
        if (wave == currentWave_)
            gxAfter(marker, 1, [marker] { callBlinkForCurrentDungeon(marker); });
    }
}

void Battle::callBlinkForCurrentDungeon(GxSprite* marker) {
    GxSpriteExt::makeSpriteBlink(marker, kOrange, kBrightGold, 100, 0.2f);
}

void Battle::displayChest() {
    GxSprite* chest = GxSprite::createOrEmpty("miniChest.png");
    // Grows more slowly than the window: a bar scale of 1 gives 1.5, and 2 gives 2.
    const float scale = (bottomBar_->getScale() + 2) / 2;
    const GxSize size = chest->getContentSize();
    addAt(this, chest, {size.width * scale, winSize_.height - 1.5f * size.height * scale}).scale(scale);
    Player::get()->makeNotificationSpriteForSprite(chest, 2, false);
}

// Marks on the fighters

void Battle::displayTargetingInterfaceForSprite(GxNode* node, Side side) {
    if (side == kTeamB)
        addSprite(node, "rpgHand.png", {25, 20})
            .flipX()
            .scale(0.1f)
            .run(GxSequence::create(
                {GxEase::elasticOut(GxScaleTo::create(0.2f, 1)), GxDelay::create(0.6f), GxRemoveSelf::create()}));
}

void Battle::displayPlayerTargetCircle(GxNode* node) {
    discard(targetCircle_);
    targetCircle_ = addSprite(node, "battleTargetCircle.png", {15, 15})
                        .tag(kTargetCircleTag)
                        .scale(0)
                        .run(GxRepeatForever::create(GxRotateBy::create(1, 30)))
                        .run(GxEase::elasticOut(GxScaleTo::create(0.8f, 0.6f)));
    GxSpriteExt::makeSpriteBlink(targetCircle_, kGxWhite, kBrightGreen, 2, 0.2f);
}

// Banners and flashes

HDLabelTTF* Battle::showBanner(const std::string& text, GxSize box, float fontSize, GxAction* entrance,
                               void (Battle::*next)()) {
    // The label starts above the window, so entrance has to bring it into view. After two seconds
    // it removes itself and next is called, which is how the battle goes on after a banner.
    HDLabelTTF* banner = addLabel(this, text, fontSize, ofScreen(0.5f, 1.1f), box).z(1000).color(kOrange);
    addColoredShadow(banner, {70, 36, 30}, {0, -2.5f});
    GxSpriteExt::makeSpriteBlink(banner, kBrightGold, kOrange, 5, 0.2f);
    banner->runAction(
        GxSequence::create({entrance, GxDelay::create(2), GxRemoveSelf::create(), GxCallFunc::create(this, next)}));
    return banner;
}

void Battle::dropBanner(const std::string& text, GxSize box, float fontSize, void (Battle::*next)()) {
    showBanner(text, box, fontSize, GxEase::bounceOut(GxMoveTo::create(0.5f, ofScreen(0.5f, 0.75f))), next);
}

// The blinking lasts count times period, and the delay holds the fade back until then: one blink
// of 0.1 seconds and 0.3 of fading make 0.4. At z 5000 it lies over the banners at 1000, and
// additive blending brightens the scene instead of covering it.
void Battle::flashBG(GxColor3B first, GxColor3B second, int count, float period) {
    GxSprite* flash = addBand(this, winSize_, kGxWhite, {0, 0}).anchor(0, 0).z(5000).opacity(20);
    flash->setBlendFunc(kGxBlendAdditive);
    GxSpriteExt::makeSpriteBlink(flash, first, second, count, period);
    flash->runAction(GxSequence::create(
        {GxDelay::create(static_cast<float>(count) * period), GxFadeOut::create(0.3f), GxRemoveSelf::create()}));
}

void Battle::flashBGWhite() {
    flashBG(kGxWhite, kPink, 1, 0.1f);
}

void Battle::shakeCamera() {
    Player::get()->shakeCameraNode(cameraNode_, {0, -10});
}
