/*
 * Brings level, XP bar and stat boxes of the details window up to date with worker_.
 * updateLabelValue leads: it stores the new shownLevel_, compares it with the old one to notice a
 * level-up, and hands the result to the bar, the celebration, the item button and the boxes. Bars
 * and boxes are created on the first pass and reused later. Each StatBox remembers the number it
 * last showed, so only changed ones blink. dialogBox_, levelBar_ and levelLabel_ must exist before
 * the first call.
 */
#include "workers/WorkerDetails.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/GxLabelOptions.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "graphics/GxParticleSystem.h"
#include "graphics/GxProgressTimer.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/Palette.h"
#include "ui/Plate.h"
#include "workers/Celebrations.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

constexpr GxColor3B kCaptionColor = kTipBlue;
// Marks the hop of the dialog box, so that showInBox can tell whether one is still running.
constexpr int kHopTag = 1;

// Levels count from 1, so level 2 runs from entry 1 to entry 2. With thresholds 0, 100, 300 and
// 150 XP that is 50 of 200, or 25%. A level without width gives 0 instead of a division by zero.
// The result isn't capped at 100.
float getPercentOfLevel(int xp, int level, const RHArray& thresholds) {
    const auto start = static_cast<float>(thresholds.getIntAt(level - 1));
    const auto end = static_cast<float>(thresholds.getIntAt(level));
    return end > start ? (static_cast<float>(xp) - start) / (end - start) * 100 : 0;
}

GxProgressTimer* addBar(GxSprite* frame, const char* picture, int zOrder) {
    GxProgressTimer* bar =
        addAt(frame, GxProgressTimer::create(GxSprite::create(picture)), {0, 0}).anchor(0, 0).z(zOrder);
    // Midpoint and change rate together make the bar grow from the left edge, along its width
    // only.
    bar->setMidpoint({0, 0});
    bar->setBarChangeRate({1, 0});
    return bar;
}

/// Over the part of the bar that is about to be filled.
void addGainSparkles(const GxProgressTimer& bar, float percent) {
    const GxSize size = bar.getContentSize();
    const float from = size.width * bar.getPercentage() / 100;
    // At a width of 200, going from 30% to 50%, from is 60 and gain is 40, which centers the
    // sparkles at 80. The cap keeps them on the bar when percent exceeds 100.
    const float gain = size.width * std::min(percent, 100.0f) / 100 - from;
    GxParticleSystem* sparkles = addSparkles(bar.getParent(), {from + gain / 2, size.height / 2}).scale(0.5f).z(3);
    sparkles->setTotalParticles(50);
    // No pointer to the sparkles is kept, so they have to remove themselves.
    sparkles->setAutoRemoveOnFinish(true);
    GxParticleSettings& settings = sparkles->settings();
    settings.duration = 0.4f;
    settings.emissionRate = 50;
    settings.startColor.value = {1, 0.2f, 0.2f, 1};
    settings.source.variance = {gain, 10};
}

// Ends at 0.5, so it suits only labels whose resting scale is 0.5, as with levelLabel_ and the box
// numbers.
GxAction* makeSwell(float seconds) {
    return GxSequence::create({GxScaleTo::create(seconds, 0.6f), GxScaleTo::create(seconds, 0.5f)});
}

// Expects the plain number without separators: 999 gets size 14, 1234 gets 12, 12345 gets 10 and
// longer ones 8. A minus sign counts as a character.
float fontSizeFor(const std::string& number) {
    return number.size() > 5 ? 8 : number.size() == 5 ? 10 : number.size() == 4 ? 12 : 14;
}

} // namespace

void WorkerDetails::updateLabelValue(bool animated) {
    drawSmiley();
    // A temporary worker can't be fused even if it has a duplicate. Set here because
    // drawUpgradeButton below reads it.
    canFuse_ = WorkerManager::get()->hasDuplicate(workerData_) && !worker_->isTempWorker();
    // A previous level of 0 means that none was shown yet, so opening the window on a level 7
    // worker is no level-up.
    const int previous = std::exchange(shownLevel_, worker_->getShownLevel());
    const bool leveledUp = previous != 0 && shownLevel_ != previous;

    updateXpBar(animated, leveledUp);
    if (leveledUp)
        celebrateLevelUp();
    GxSpriteExt::updateShadowedLabelText(levelLabel_, std::to_string(shownLevel_));
    updateItem(animated);
    refreshAllLittleBox(animated);
    // Redraws only a button that is already there; makeWindow draws the first.
    if (upgradeButton_)
        drawUpgradeButton();
}

void WorkerDetails::updateXpBar(bool animated, bool leveledUp) {
    if (!xpBarFill_) {
        xpBarFill_ = addBar(levelBar_, "workerLevelBarFill.png", 2);
        xpBarFlash_ = addBar(levelBar_, "workerLevelBarWhite.png", 1);
    }
    const float percent = getPercentOfLevel(worker_->getCurXp(), shownLevel_, worker_->getWorkerLevelData());
    GxAction* fill = GxProgressTo::create(0.5f, percent);
    // The white bar lies behind the coloured one and jumps ahead almost at once, so the gain shows
    // white until the slower fill has covered it.
    GxAction* flash = GxProgressTo::create(0.01f, percent);
    if (leveledUp) {
        // Both bars first run to the end of the old level. Then they go to percent, which already
        // belongs to the new level and is usually lower.
        xpBarFill_->runAction(GxSequence::create({GxProgressTo::create(0.2f, 100), GxEase::bounceOut(fill)}));
        xpBarFlash_->runAction(GxSequence::create({GxProgressTo::create(0.2f, 100), flash}));
    } else if (animated) {
        // Must come before the bar moves, as it reads the old percentage from it.
        addGainSparkles(*xpBarFlash_, percent);
        // Quick repeats would otherwise leave two actions pulling the same bar to different
        // values.
        xpBarFill_->stopAllActions();
        xpBarFlash_->stopAllActions();
        xpBarFill_->runAction(fill);
        xpBarFlash_->runAction(flash);
    } else {
        xpBarFill_->setPercentage(percent);
    }
}

void WorkerDetails::celebrateLevelUp() {
    if (feedTutorialPending_) {
        gxAfter(this, 1, &WorkerDetails::tutorialHasPressFeed);
        GameManager::get()->logGameEvent("WORKER_LEVEL_UP", {{"WORKER_LEVEL", std::to_string(shownLevel_)}});
    }
    GxSpriteExt::validateButton(levelLabel_, this, nullptr, GxSpriteExt::kPressSeconds, 4);
    GxSpriteExt::makeSpriteBlink(levelLabel_, kGxWhite, {255, 128, 0}, 4, 0.1f);
    // Runs before updateLabelValue fills the stat boxes, so the stamina box shows the value set
    // here.
    worker_->initStamina();
    celebrate(dialogBox_, "winSound.mp3");
    drawEvolveButton();
    Player::get()->checkCraftingFeatureUnlock();
}

// The stars go to the given sprite, while the swell is on levelLabel_ whichever sprite that is.
void WorkerDetails::celebrate(GxSprite* middle, const char* sound) {
    levelLabel_->runAction(makeSwell(0.1f));
    addStarBurst(middle);
    GxAudio::get()->playEffect(sound);
}

void WorkerDetails::updateWfLabel() {
    GxLabelOptions look;
    look.fontSize = 10;
    discard(wfLabel_);
    wfLabel_ = addAt(dialogBox_, WorkerManager::getWfLabelForValue(WorkerManager::computeWfForWorker(worker_), look),
                     ofParent(0.4f, 0.67f))
                   .anchor(0.5f, 0)
                   .scale(0.5f)
                   .color(kOrange);
}

void WorkerDetails::refreshAllLittleBox(bool refresh) {
    worker_->getCurrentGDValue();
    updateWfLabel();
    // Entry and box are matched by index, so statBoxes_ must not hold more than these four.
    const struct {
        const char* caption;
        GxPoint share;
        int value, bonus;
        bool isStamina = false;
    } stats[] = {
        {"msg_speed", {0.175f, 0.2f}, worker_->getCurSpeed(), worker_->getCurSpeedBonus()},
        {"msg_quality", {0.175f, 0.3f}, gxSaturatedInt(worker_->getCurQuality()), worker_->getCurQualityBonus()},
        {"msg_wp_min", {0.6f, 0.3f}, worker_->getCurWp(), worker_->getCurWpBonus()},
        {"msg_stamina", {0.6f, 0.2f}, gxSaturatedInt(worker_->getStamina()), worker_->getCurStaminaBonus(), true},
    };
    for (std::size_t index = 0; index < statBoxes_.size(); ++index) {
        const auto& [caption, share, value, bonus, isStamina] = stats[index];
        if (!statBoxes_[index].number)
            makeLittleDataBoxForData(statBoxes_[index], GxLocalize(caption), share, bonus, isStamina);
        showInBox(statBoxes_[index], value, refresh);
    }
    // Comes after the loop, because on the first pass the stamina box creates this label there.
    maxStaminaLabel_->setString(gxFormatText("/%'i", worker_->getCurStamina()));
}

void WorkerDetails::makeLittleDataBoxForData(StatBox& box, const std::string& caption, GxPoint share, int bonus,
                                             bool isStamina) {
    GxSprite* frame = addPlate(dialogBox_, {25, 10}, kFieldColor, ofParent(share.x, share.y) + GxPoint(-2, -2)).z(4);
    box.number = addLabel(frame, "", 16, centered()).scale(0.5f);
    addLabel(frame, caption, 8, ofParent(1, 1) + GxPoint(2, 0)).anchor(0, 1).scale(0.5f).color(kCaptionColor);
    Place below = ofParent(1, 0) + GxPoint(2, 0);
    if (isStamina) {
        maxStaminaLabel_ = addLabel(frame, gxFormatText("/%'i", worker_->getCurStamina()), 8, below)
                               .anchor(0, 0)
                               .scale(0.5f)
                               .color(kCaptionColor);
        // The content width ignores the label's scale of 0.5, so half of it is the width as drawn;
        // the bonus then starts right behind the maximum.
        below = below + GxPoint(maxStaminaLabel_->getContentSize().width / 2, 0);
    }
    // A bonus of zero gets no label. The format writes the sign even for gains, so 5 becomes +5.
    if (bonus != 0) {
        addLabel(frame, gxFormat("%+d", bonus), 8, below)
            .anchor(0, 0)
            .scale(0.5f)
            .color(bonus > 0 ? kBrightGreen : kBrightRed);
    }
}

void WorkerDetails::showInBox(StatBox& box, int value, bool highlight) {
    box.number->setFontSize(fontSizeFor(std::to_string(value)));
    box.number->setString(gxFormatText("%'i", value));
    // The exchange has to stand first: if !highlight were tested before it, a quiet refresh
    // wouldn't store the value, and the next one would blink for an old change.
    if (std::exchange(box.shown, value) == value || !highlight)
        return;
    GxSpriteExt::makeSpriteBlink(box.number, kGxWhite, kBrightGreen, 20, 0.1f);
    box.number->runAction(makeSwell(0.2f));
    if (!dialogBox_->getActionByTag(kHopTag)) { // Hops would add up.
        // Goes up by 10 and back by the same amount, so the box ends where it started. If three
        // stats change in one refresh, the first starts the hop and the others find its tag.
        GxAction* up = GxMoveBy::create(0.2f, {0, 10});
        dialogBox_->runAction(GxSequence::create({up, up->reverse()}), kHopTag);
    }
}
