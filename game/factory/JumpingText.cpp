/*
 * Shows a short text, with an optional picture after it, that fades in, rises and fades out. Both
 * factory functions lead to init, which starts the animations and a timer that removes the node.
 * The timer adds up the same constants that the picture's animation uses, so a change to one of
 * them moves both.
 */
#include "factory/JumpingText.h"

#include "actions/GxActions.h"
#include "ext/GxAfter.h"
#include "player/Player.h"
#include "ui/Flourishes.h"

namespace {

constexpr int kLabelTag = 200;
constexpr float kFadeInSeconds = 0.1f;
constexpr float kStaySeconds = 0.7f;
constexpr float kFadeOutSeconds = 0.7f;

// The delay comes first, so whatever runs this has to start at opacity 0 or it would show while
// waiting. The middle action sets how long it stays: the text's 0.5-second rise gives 0.1 + 0.5 +
// 0.7 = 1.3 seconds, the picture's pause gives 1.5.
GxAction* showBriefly(float delay, GxAction* meanwhile) {
    return GxSequence::create(
        {GxDelay::create(delay), GxFadeIn::create(kFadeInSeconds), meanwhile, GxFadeOut::create(kFadeOutSeconds)});
}

} // namespace

JumpingText* JumpingText::createWithText(const std::string& text, const std::string& icon, GxPoint point) {
    return createWithTextDelayed(text, icon, point, 0);
}

JumpingText* JumpingText::createWithTextDelayed(const std::string& text, const std::string& icon, GxPoint point,
                                                float delay) {
    return gxCreate<JumpingText>(text, icon, point, delay);
}

bool JumpingText::init(const std::string& text, const std::string& icon, GxPoint point, float delay) {
    HDLabelTTF* label = addEdgedLabel(this, text, 24, point + GxPoint{-10, 30}).scale(0.5f).z(1).tag(kLabelTag);
    label_ = label;
    label->setOpacity(0);
    label->runAction(showBriefly(delay, GxEase::elasticOut(GxMoveBy::create(0.5f, {0, 8}))));

    if (GxSprite* picture = icon.empty() ? nullptr : Player::get()->getOnlineSprite(icon)) {
        // As a child of the label the picture inherits its scale: 0.5 times 2 shows it at full
        // size.
        addAt(label, GxSpriteExt::useAliasTexParams(picture),
              ofParent(1, 0.5f) + GxPoint{picture->getContentSize().width, 0})
            .scale(2)
            .opacity(0)
            .run(showBriefly(delay, GxDelay::create(kStaySeconds)));
    }
    // Waits for the longer of the two animations: with a delay of 2, removal comes after 3.5
    // seconds.
    gxAfter(this, delay + kFadeInSeconds + kStaySeconds + kFadeOutSeconds, &JumpingText::performKill);
    return true;
}
