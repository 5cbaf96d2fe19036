/*
 * Shows a factory's quality on a TV that drops in, plays its animation and removes itself. init
 * builds the TV and the title, then openingAnimation starts the bar, the counting number and the
 * title's sequence. That sequence sets the pace: after the blinking it calls changeStringLabel1
 * for the verdict, and after a pause closingAnimation, which ends in eraseObject.
 */
#include "factory/FactoryQualityScreen.h"

#include "actions/GxActions.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "graphics/GxProgressTimer.h"
#include "player/Player.h"
#include "ui/Flourishes.h"

namespace {

// Shared by the bar's length and its colour, so both arrive together.
constexpr float kFillSeconds = 2;
// Each blink takes 0.2 seconds, so the verdict appears after 1.6 seconds, while the bar is still
// moving.
constexpr int kTitleBlinks = 8;
// Counted from the verdict, so the screen begins to leave after about 3.7 seconds.
constexpr float kVerdictSeconds = 2.1f;

// Must stay in descending order, because the first row that the quality reaches wins: 85 passes
// over 100 and 90 and stops at 80. A negative quality reaches none and gets an empty text.
constexpr struct {
    int leastQuality;
    const char* text;
} kVerdicts[] = {
    {100, "msg_factory_quality_perfect"},  {90, "msg_factory_quality_super"},
    {80, "msg_factory_quality_flawless"},  {70, "msg_factory_quality_great"},
    {60, "msg_factory_quality_good"},      {50, "msg_factory_quality_competitive"},
    {40, "msg_factory_quality_improved"},  {30, "msg_factory_quality_encouraging"},
    {20, "msg_factory_quality_imperfect"}, {0, "msg_factory_quality_flawed"},
};

std::string verdictOn(int quality) {
    for (const auto& verdict : kVerdicts) {
        if (quality >= verdict.leastQuality)
            return GxLocalize(verdict.text);
    }
    return {};
}

} // namespace

FactoryQualityScreen* FactoryQualityScreen::create(int quality, GxPoint position, GxSprite* tv) {
    return gxCreate<FactoryQualityScreen>(quality, position, tv);
}

bool FactoryQualityScreen::init(int quality, GxPoint position, GxSprite* tv) {
    // Comes first, since the title and the bar are placed by these offsets.
    initOffsets();
    targetPosition_ = position;
    quality_ = quality;

    tvSprite_ = tv ? tv : GxSprite::createOrEmpty("qualityTV.png");
    addChild(tvSprite_);
    tvWidth_ = static_cast<int>(tvSprite_->getTextureRect().size.width);
    tvHeight_ = static_cast<int>(tvSprite_->getTextureRect().size.height);

    titleLabel_ = addLabel(tvSprite_, GxLocalize("title_factory_analyzing"), 8, onTv(titleOffset_)).z(1);

    // Needs the TV and the title, as it adds to the one and runs actions on the other.
    openingAnimation();
    if (Player::get()->useVertexZ())
        setVertexZ(15);
    return true;
}

void FactoryQualityScreen::initOffsets() {
    titleOffset_ = {0.5, 0.7};
    barOffset_ = {0.12, 0.46};
    barSize_ = {0.76, 0.2};
    noteOffset_ = {0.5, 0.45};
}

void FactoryQualityScreen::openingAnimation() {
    const GxPoint bar = onTv(barSize_);
    progressBar_ = GxProgressTimer::create(GxSprite::createOrEmpty("whiteSquare.png", {0, 0, bar.x, bar.y}));
    // The bar grows from its left edge, and only in width.
    progressBar_->setMidpoint({0, 0});
    progressBar_->setBarChangeRate({1, 0});
    // Half the width is added because the bar is placed by its centre.
    progressBar_->setPosition(onTv(barOffset_) + GxPoint(bar.x / 2, 0));
    progressBar_->setColor({255, 0, 0});
    tvSprite_->addChild(progressBar_);
    progressBar_->runAction(GxEase::bounceOut(GxProgressTo::create(kFillSeconds, quality_)));
    progressBar_->runAction(GxTintTo::create(kFillSeconds, colorOfQuality(quality_)));

    titleLabel_->runAction(GxSequence::create(
        {GxRepeat::create(GxSequence::create({GxFadeTo::create(0.1f, 100), GxFadeTo::create(0.1f, 255)}), kTitleBlinks),
         GxCallLambda::create([this] { changeStringLabel1(GxLocalize("title_factory_quality")); }),
         GxDelay::create(kVerdictSeconds), GxCallLambda::create([this] { closingAnimation(); })}));

    noteLabel_ =
        addLabel(tvSprite_, std::to_string(quality_), 16, onTv(noteOffset_)).scale(0.5f).color({0, 139, 192}).z(4);
    // From then on the number follows the bar, bounces included, and replaces the final quality it
    // was created with.
    schedule(&FactoryQualityScreen::updateNoteLabel);

    // Starts 100 above its place and falls into it.
    setPosition(targetPosition_ + GxPoint(0, 100));
    runAction(GxEase::bounceOut(GxMoveTo::create(0.5f, targetPosition_)));
}

void FactoryQualityScreen::updateNoteLabel() {
    // The fraction is cut off, so 56.9 shows as 56.
    noteLabel_->setString(std::to_string(static_cast<int>(progressBar_->getPercentage())));
}

void FactoryQualityScreen::changeStringLabel1(const std::string& title) {
    titleLabel_->setString(title);

    // The verdict takes the colour that the bar has at this moment and doesn't follow its further
    // change.
    addLabel(tvSprite_, verdictOn(quality_), 8, {0.5 * tvWidth_, tvHeight_ / 5})
        .scale(0.5f)
        .color(progressBar_->getColor());
}

void FactoryQualityScreen::closingAnimation() {
    // Removal comes last in the sequence, so the screen stays in place until it has slid out.
    runAction(GxSequence::create(
        {GxMoveTo::create(0.2f, targetPosition_ + GxPoint(0, 150)), GxCallLambda::create([this] { eraseObject(); })}));
}

void FactoryQualityScreen::eraseObject() {
    removeFromParent();
}
