#include "events/EventOutcomeWindow.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/Layout.h"

namespace {

struct Result {
    /// A consequence of this type follows.
    const char* consequenceType;
    const char* analyticsEvent;
    const char* sound;
    const char* titleKey;
    GxColor3B titleColor;
    const char* textKey;
};

constexpr Result kSuccess{"positive",   "EVENT_WIN",   "winSound.mp3", "title_event_outcome_tactic_win",
                          {0, 255, 84}, "sucessString"};
constexpr Result kFailure{"negative",    "EVENT_FAIL",   "loseSound.mp3", "title_event_outcome_tactic_fail",
                          {255, 11, 11}, "failureString"};

} // namespace

bool EventOutcomeWindow::init(const RHDict& consequence, const RHDict& outcome) {
    const bool success = static_cast<int>(gxRandomBelow(100)) < outcome.getInt("sucessRate");
    const Result& result = success ? kSuccess : kFailure;
    const bool hasConsequence = consequence.getString("consequenceType") == result.consequenceType;
    if (hasConsequence)
        EventManager::get()->applyConsequence(consequence);
    GameManager::get()->logGameEvent(result.analyticsEvent);
    GxAudio::get()->playEffect(result.sound);

    GxNode* backdrop = GxSpriteExt::createDarkBackground();
    addChild(backdrop, -1);
    background_ = addSprite(this, "finishNowWindow.png", ofScreen(0.5f, 0.5f))
                      .shadow()
                      .scale(0)
                      .run(GxEase::elasticOut(GxScaleTo::create(1, 1), 2));
    if (success) {
        Player::get()->makeRayOfLight2ForSprite(background_);
    } else {
        GxSpriteExt::makeSpriteBlink(backdrop, {255, 0, 0}, kGxBlack, 3, 0.3f);
        Player::get()->shakeCamera();
    }
    drawText(success, outcome);
    if (hasConsequence)
        drawChanges(consequence);
    return true;
}

void EventOutcomeWindow::drawText(bool success, const RHDict& outcome) {
    const Result& result = success ? kSuccess : kFailure;
    addLabel(background_, GxLocalize(result.titleKey), 14, ofParent(0.5f, 0.8f))
        .color(result.titleColor)
        .shadow({1, -1}, 245);
    addColoredText(background_, outcome.getLocalizedString(result.textKey), 8, centered() + GxPoint{0, -2},
                   background_->getContentSize().width * 0.9f, {{211, 245, 255}, /*shadow*/ false});
    taps_.add(addButton(background_, "greenButton.png", GxLocalize("btn_ok"), 16, ofParent(0.5f, -0.1f)),
              &EventOutcomeWindow::exitMenu);
}

void EventOutcomeWindow::drawChanges(const RHDict& consequence) {
    EventManager& events = *EventManager::get();
    addAt(background_, events.getAllLabelForConsequence(consequence), ofParent(0.15f, 0.15f) + GxPoint{10, 0});
    addAt(background_, events.getAllLabelForRessourcesConsequence(consequence), centered()).scale(2);
}
