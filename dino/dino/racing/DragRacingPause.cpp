/*
 * Fills the pause window with a blinking title, a close button that resumes the race, the choices
 * shared with the other racing popup and a warning shrunk to the window's width.
 */
#include "dino/racing/DragRacingPause.h"

#include "actions/GxActions.h"
#include "ext/GxLocalize.h"
#include "ui/Button.h"
#include "ui/Layout.h"
#include "ui/LayoutContainer.h"

void DragRacingPause::internalInit(GxNode* content, const RacingPopupParams& params) {
    addTitle(content, GxLocalize("lbl_drag_racing_title"))
        ->runAction(GxRepeatForever::create(GxSequence::create({GxFadeOut::create(0.5f), GxFadeIn::create(0.5f)})));

    // Parameters of another type make this cast throw, since it is a reference cast.
    const auto& pause = dynamic_cast<const PauseParams&>(params);
    Button* close = createButton("dino/ui/drag_racing/close_btn.png", "", pause.onResume);
    const GxSize window = getWindowSize();
    const GxSize button = close->getContentSize();
    // Positions count from the window's middle: 300 wide with a button of 40 gives x 125.
    addAt(content, close, {(window.width - button.width) / 2 - 5, (window.height - button.height) / 2 - 5});

    LayoutContainer* choices = createChoices(params);
    choices->orderLayout(LayoutContainer::LAYOUT_VERTICAL, 12);
    addAt(content, choices, {0, choices->getContentSize().height / 2 - 42});
    addLabel(content, pause.warning, 9, {0, 3}).shrinkToWidth(window.width - 24);
}
