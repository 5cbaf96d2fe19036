/*
 * Builds a dialog with one bar per stake and turns a tap on a bar into a payment and a new first
 * round. The opponent's data is stored at the start and read again when that round is opened.
 * There are two ways out: a paid choice closes the dialog through the base class and leaves the
 * race behind it, while the close button runs the override, which tells that race that the rematch
 * was declined.
 */
#include "racing/DragRacingChooseStake.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "racing/DragRacing.h"
#include "racing/RacingManager.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

// Coins take precedence: for a price of 500 coins and 2 cash only the coins are charged. If both
// are zero the result is false, so the caller starts nothing.
bool pay(race::Price price) {
    if (price.coins != 0)
        return Player::get()->substractCoins(price.coins);
    return price.cash != 0 && payCash(price.cash, "PVP race");
}

} // namespace

DragRacingChooseStake* DragRacingChooseStake::createChallengeForUniqueID(const std::string& opponentId,
                                                                         const std::string& friendType,
                                                                         const std::string& opponentName) {
    return gxCreate<DragRacingChooseStake>(opponentId, friendType, opponentName);
}

bool DragRacingChooseStake::init(const std::string& opponentId, const std::string& friendType,
                                 const std::string& opponentName) {
    opponentId_ = opponentId;
    friendType_ = friendType;
    opponentName_ = opponentName;

    addChild(GxSpriteExt::createDarkBackground());
    GxSprite* box = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(2);
    const float width = box->getContentSize().width;
    // The box is scaled by 2 and its labels by 0.5, so the text ends up at its own size on the
    // screen.
    const auto addText = [=](const char* key, float fontSize, float height) {
        addLabel(box, GxLocalize(key), fontSize, ofParent(0.5f, height)).scale(0.5f).shrinkToWidth(width - 24);
    };
    addBand(box, {width - 6, 14}, {17, 52, 95}, ofParent(0.5f, 1) + GxPoint(0, -9.5f));
    addText("title_drag_racing_choose_stake", 14, 0.92f);
    addText("lbl_drag_racing_choose_stake", 10, 0.8f);
    makeBarForString(box, "lbl_drag_racing_choose_easy", race::kEasyStake, 0.65f);
    makeBarForString(box, "lbl_drag_racing_choose_medium", race::kMediumStake, 0.45f);
    makeBarForString(box, "lbl_drag_racing_choose_expert", race::kExpertStake, 0.25f);
    addText("lbl_drag_racing_choose_winner", 10, 0.1f);
    GxSprite* close = addSprite(box, "closeButton.png", ofParent(1, 1) + GxPoint(-9, -9)).scale(0.5f).opacity(200).z(2);
    taps_.add(close, &DragRacingChooseStake::exitMenu).asCloseButton();
    return true;
}

void DragRacingChooseStake::makeBarForString(GxSprite* box, const char* nameKey, int stakeIndex, float height) {
    // This price is only for show. It is read again when the bar is tapped, and that one is
    // charged.
    const race::Price price = RacingManager::get()->getPrice(stakeIndex);
    const bool inCoins = price.coins != 0;
    GxSprite* bar = addSprite(box, "roundBar.png", ofParent(0.5f, height));
    const auto addText = [bar](const std::string& text, float fontSize, float x, GxColor3B color) {
        return addLabel(bar, text, fontSize, ofParent(0, 0.5f) + GxPoint(x, 0)).scale(0.5f).color(color);
    };
    addText(GxLocalize(nameKey), 12, 5, kGxWhite).anchor(0, 0.5f).shrinkToWidth(32);
    addText(GxLocalize("lbl_drag_racing_choose_race_for"), 9, 40, {183, 212, 245}).anchor(0, 0.5f).shrinkToWidth(22);
    addText(gxFormatText("%'i", inCoins ? price.coins : price.cash), 24, 90, inCoins ? kBrightGold : kBrightGreen)
        .anchor(1, 0.5f)
        .shrinkToWidth(26)
        .shadow();
    addSprite(bar, inCoins ? "coinSymbol.png" : "cashSymbol.png", ofParent(0, 0.5f) + GxPoint(92, 0)).anchor(0, 0.5f);
    taps_.add(bar, [this, stakeIndex] { validateRaceStake(stakeIndex); });
}

void DragRacingChooseStake::setRaceSceneAs(DragRacing* race) {
    // Without this call the field stays empty, so both ways out test it before use.
    raceBehind_ = race;
}

void DragRacingChooseStake::validateRaceStake(int stakeIndex) {
    // A failed payment ends here, with the dialog still open and the race behind it untouched, so
    // another bar can be tapped.
    if (!pay(RacingManager::get()->getPrice(stakeIndex)))
        return;
    // First, so that the new race's GUI levels lie on what remains.
    PopupWindow::exitMenu();
    if (raceBehind_)
        raceBehind_->exitDragRacing();
    RacingManager::get()->startRound1Between(GameManager::get()->getCurrentUserId(), opponentId_, stakeIndex,
                                             /*startFlag*/ true, friendType_, opponentName_);
}

void DragRacingChooseStake::exitMenu() {
    PopupWindow::exitMenu();
    // Unless a subclass overrides it, this leaves the old race too.
    if (raceBehind_)
        raceBehind_->declineRematch();
}
