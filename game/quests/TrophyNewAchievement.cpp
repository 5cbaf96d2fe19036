/*
 * Slides a banner in from the left edge, keeps it for three seconds and takes it away again. init
 * builds the banner, adds the node as a popup window and runs one sequence on the plate, whose
 * last step calls eraseObject. A weak reference outside the class tells init whether an earlier
 * banner is still on the screen.
 */
#include "quests/TrophyNewAchievement.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

namespace {

constexpr GxSize kBannerSize{60, 14};
constexpr float kBannerScale = 2;
constexpr float kSlideSeconds = 0.3f;
constexpr float kStaySeconds = 3;

GxWeakRef<TrophyNewAchievement> shownBanner;

} // namespace

TrophyNewAchievement* TrophyNewAchievement::create() {
    return gxCreate<TrophyNewAchievement>();
}

bool TrophyNewAchievement::init() {
    // The new node then stays empty: it draws nothing, captures no touches and is not added as a
    // popup.
    if (shownBanner && shownBanner->isRunning())
        return true;
    shownBanner = this;
    touchCapture_.capture();

    banner_ = addPlate(this, kBannerSize, kGxWhite, ofScreen(0, 0.75f) - GxPoint{kBannerSize.width, 0}, 4)
                  .scale(kBannerScale);
    GxSpriteExt::makeSpriteBlink(banner_, kBrightGold, {255, 246, 220}, 10, 0.3f);
    GxSprite* trophy = addSprite(banner_, "gcTrophy.png", {10, 7}).shadow();
    addLabel(banner_, GxLocalize("title_trophy_new_achievement"), 9, {37.5f, 7})
        .scale(0.5f)
        .shrinkToWidth(40)
        .color({122, 75, 45});
    GxSprite* ray = Player::get()->makeRayOfLight2ForSprite(trophy);
    ray->setScale(0.5f);
    Player::get()->addPopupWindow(this, 0);
    // The ray stands still until arrive resumes it at the end of the slide.
    ray->pauseSchedulerAndActions();

    // The plate starts at x -60, so 60 * 2 = 120 points bring it to 60, and the opposite move
    // takes it back.
    const GxPoint slide{kBannerSize.width * kBannerScale, 0};
    const auto arrive = [ray] {
        ray->resumeSchedulerAndActions();
        GxAudio::get()->playEffect("retroSelectSound.mp3");
    };
    banner_->runAction(GxSequence::create({GxMoveBy::create(kSlideSeconds, slide), GxCallLambda::create(arrive),
                                           GxDelay::create(kStaySeconds), GxMoveBy::create(kSlideSeconds, -slide),
                                           GxCallLambda::create([this] { eraseObject(); })}));
    return true;
}

void TrophyNewAchievement::incrementAchievementNumber() {
    Player::get()->makeNotificationSpriteForSprite(banner_, ++count_, /*animate*/ false);
}

void TrophyNewAchievement::eraseObject() {
    touchCapture_.release();
    removeFromParent();
}

bool TrophyNewAchievement::onTouchBegan(const GxTouch& touch) {
    return isRunning() && GxSpriteExt::doStandardCheck(banner_, touch);
}
