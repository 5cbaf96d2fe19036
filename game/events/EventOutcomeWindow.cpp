/*
 * Decides how the answer to an event turns out and shows it in a popup. The lot is drawn and a
 * matching consequence applied while the window is still hidden, so revealing it later changes
 * nothing about the result. The result picks one of two constant records, which supply the
 * analytics event, the sound, the title and the text key.
 */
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
#include "ui/Palette.h"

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
                          kBrightGreen, "sucessString"};
constexpr Result kFailure{"negative",      "EVENT_FAIL",   "loseSound.mp3", "title_event_outcome_tactic_fail",
                          {255, 120, 105}, "failureString"};

const Result& resultOf(bool success) {
    return success ? kSuccess : kFailure;
}

} // namespace

bool EventOutcomeWindow::init(const RHDict& consequence, const RHDict& outcome) {
    setVisible(false);
    outcome_ = outcome;
    // For a draw from 0 to 99, a rate of 30 succeeds on 0 to 29; a rate of 0 fails and one of 100
    // succeeds whatever is drawn.
    success_ = static_cast<int>(gxRandomBelow(100)) < outcome.getInt("sucessRate");
    // A consequence of the other type is dropped: with "positive" given and a failure drawn,
    // nothing is applied, consequence_ stays null and reveal leaves out the changes.
    if (consequence.getString("consequenceType") == resultOf(success_).consequenceType) {
        consequence_ = consequence;
        EventManager::get()->applyConsequence(consequence);
    }
    GameManager::get()->logGameEvent(resultOf(success_).analyticsEvent);
    return true;
}

// Each call adds a new backdrop, picture and button, so one window should be revealed once.
void EventOutcomeWindow::reveal() {
    setVisible(true);
    GxAudio::get()->playEffect(resultOf(success_).sound);
    GxNode* backdrop = GxSpriteExt::createDarkBackground();
    addChild(backdrop, -1);
    background_ = addSprite(this, "finishNowWindow.png", ofScreen(0.5f, 0.5f))
                      .shadow()
                      .scale(0)
                      .run(GxEase::elasticOut(GxScaleTo::create(1, 1), 2));
    if (success_) {
        Player::get()->makeRayOfLight2ForSprite(background_);
    } else {
        GxSpriteExt::makeSpriteBlink(backdrop, {255, 0, 0}, kGxBlack, 3, 0.3f);
        Player::get()->shakeCamera();
    }
    drawText();
    if (!consequence_.isNull())
        drawChanges();
}

void EventOutcomeWindow::drawText() {
    const Result& result = resultOf(success_);
    addLabel(background_, GxLocalize(result.titleKey), 14, ofParent(0.5f, 0.8f))
        .color(result.titleColor)
        .shadow({1, -1}, 245);
    // Unlike the title key, which goes straight to GxLocalize, the text key names an entry of the
    // outcome.
    addColoredText(background_, outcome_.getLocalizedString(result.textKey), 8, centered() + GxPoint{0, -2},
                   background_->getContentSize().width * 0.9f, {{211, 245, 255}, /*shadow*/ false});
    taps_.add(addButton(background_, "greenButton.png", GxLocalize("btn_ok"), 16, ofParent(0.5f, -0.1f)),
              &EventOutcomeWindow::exitMenu);
}

void EventOutcomeWindow::drawChanges() {
    EventManager& events = *EventManager::get();
    addAt(background_, events.getAllLabelForConsequence(consequence_), ofParent(0.5f, 0.15f));
    addAt(background_, events.getAllLabelForRessourcesConsequence(consequence_), centered()).scale(2);
}
