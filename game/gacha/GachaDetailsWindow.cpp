/*
 * Shows a machine's banner, draw button and prize list on a panel that scrolls, and carries out a
 * draw. onEnter builds the whole tree and onExit clears it. The panel's origin is its top centre,
 * so y runs negative downwards, and lastY_ tracks how far the frame reaches. The button leads to
 * useGacha, which picks a prize, takes the payment, records the use and pushes the result scene.
 */
#include "gacha/GachaDetailsWindow.h"

#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "gacha/Gacha.h"
#include "gacha/GachaManager.h"
#include "gacha/GachaResult.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "research/WorkerComponentCard.h"
#include "scene/GxDirector.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "ui/Layout.h"
#include "ui/RHButton.h"
#include "ui/WebSprite.h"
#include "workers/WorkerManager.h"

namespace {

constexpr const char* kTutorial = "gachaWorker";
constexpr int kTouchPriority = -50;
constexpr float kHeightWithoutBanner = 120;
constexpr float kBannerToList = 29;

constexpr int kColumns = 6;
constexpr float kPrizeScale = 0.8f;
constexpr GxSize kCell{kPrizeScale * 112, 68.8f};
// A row reaches 5 points into the next.
constexpr float kRowPitch = kCell.height - 5;
constexpr float kMargin = 20;

/// Above the panel at its top, and below it at its end.
constexpr float kPanelMargin = 30;
constexpr float kQuickScrollFrom = 0.9f;
constexpr float kQuickScrollFactor = 2.5f;

void report(const char* event, const Gacha& machine) {
    GameManager::get()->logGameEvent(event, {{"GACHA", machine.getName()}});
}

std::vector<RHDict> listPrizes(const Gacha& machine) {
    std::vector<RHDict> prizes;
    for (const RHDict component : GxForeach<GxDictionary>(machine.getComponents())) {
        if (!EventManager::get()->isDataForCurrentUser(component))
            continue;
        if (component.hasObject("worker")) {
            const RHDict model = WorkerManager::get()->getWorkerByName(component.getString("worker"));
            // compareGachaWorker reads the rarity and makePrize the model, so both are put into
            // the component. A model without a rarity counts as 1.
            component.setInt("rarity", model.getInt("rarity", 1));
            component.setDictionary("workerData", model);
        }
        prizes.push_back(component);
    }
    std::stable_sort(prizes.begin(), prizes.end(), compareGachaWorker);
    return prizes;
}

/// A try with prizes of its own gives each the same chance.
RHDict drawNextPrize(const Gacha& machine) {
    // Looks at the last try, the same one that useTry removes, but leaves it on the stack, so a
    // draw that finds no prize costs nothing.
    const RHArray own = RHArray(machine.getTries()).getDictionaryExAt(machine.getNbTry() - 1).getArray("components");
    GxDictionary* prize = own.count() > 0 ? own.getDictionaryAt(static_cast<int>(gxRandomBelow(own.count()))) : nullptr;
    return prize ? prize : machine.drawPrize();
}

} // namespace

GachaDetailsWindow::GachaDetailsWindow() = default;
GachaDetailsWindow::~GachaDetailsWindow() = default;

bool GachaDetailsWindow::init(Gacha* machine) {
    machine_ = machine;
    // A null machine makes init fail; the other methods use machine_ unchecked.
    return machine;
}

void GachaDetailsWindow::onEnter() {
    RHMenuNode::onEnter();
    touchCapture_.capture(kTouchPriority, /*swallows*/ false); // The buttons catch their own touches.
    // The order counts: drawBg sets panel_, halfWidth_ and lastY_, on which the rest builds, and
    // the list needs the banner's height.
    drawBg();
    const float bannerHeight = drawBanner();
    drawButtons();
    drawPrizeList(bannerHeight);
    report("GACHA_MENU", *machine_);
    // While a tutorial is still running, coming back to the screen doesn't start a second one.
    if (!tutorial_ && !Player::get()->isTutorialFinished(kTutorial)) {
        tutorial_ = TutorialMenu::create(kTutorial, 0, this);
        Player::get()->addPopupWindow(tutorial_, 0);
    }
}

void GachaDetailsWindow::onExit() {
    PopupWindow::onExit();
    removeAllChildren();
}

// Drawing

void GachaDetailsWindow::drawBg() {
    // Without the reset, a second onEnter would hang the new frame below the length of the old
    // one.
    lastY_ = 0;
    addBand(this, screenSize(), kGxBlack, ofScreen(0.5f, 0.5f)).opacity(180).z(-1);
    panel_ = addAt(this, GxNode::create(), ofScreen(0.5f, 1) - GxPoint{0, kPanelMargin});
    halfWidth_ = static_cast<int>(stackPiece("OnlineWindowTop.png")->getBoundingBox().size.width / 2);

    GxSprite* close = addSprite(this, "closeButton.png", {0, 0}).scale(2).z(2);
    close->setPosition(ofScreen(1, 1) - GxPoint{close->getContentSize().width, close->getContentSize().height} * 1.3f);
    taps_.add(close, &GachaDetailsWindow::exitMenu).asCloseButton().sound("click.mp3");
}

GxSprite* GachaDetailsWindow::stackPiece(const char* picture, float height) {
    GxSprite* piece = addSprite(panel_, picture, {0, lastY_}).scale(2, 2 * height).anchor(0.5f, 1).z(-10);
    // A picture 20 points tall moves lastY_ down by 40, or by 120 with a height of 3. Pieces must
    // therefore be added from top to bottom.
    lastY_ -= piece->getScaleY() * piece->getTextureRect().size.height;
    return piece;
}

float GachaDetailsWindow::drawBanner() {
    if (machine_->getBannerGFX().empty())
        return kHeightWithoutBanner;
    GxSprite* banner = Player::get()->getOnlineSprite(machine_->getBannerGFX());
    // The banner is shown at half size: one 300 points tall gives 150 and is centred at -83, which
    // leaves 8 points above it.
    const float height = banner->getContentSize().height / 2;
    addAt(panel_, banner, {0, -height / 2 - 8}).scale(0.5f);
    return height;
}

void GachaDetailsWindow::drawButtons() {
    if (RHButton* open = addAt(panel_, makeOpenButton(), {0, -100}).scale(1.2f))
        Player::get()->makeButtonScaleToAttract(open);
    if (Player::get()->cheatAreOn()) {
        // The button keeps its old look, but useGacha counts the tries at the tap and spends the
        // new ones first.
        const auto giveTwo = [this] {
            machine_->addTry();
            machine_->addTry();
        };
        addAt(panel_, RHButton::create("Give 2 try", nullptr, giveTwo), {-100, -100});
    }
}

RHButton* GachaDetailsWindow::makeOpenButton() {
    const auto open = [this] {
        if (!tutorial_ && acceptsTouches())
            useGacha();
    };
    // Tries, then cash, then coins: useGacha charges in the same order, so the label has to follow
    // it. With none of them there is no button.
    if (const int tries = machine_->getNbTry(); tries > 0) {
        RHButton* button = RHButton::create(GxLocalize("btn_gacha_open"), "greenButton.png", nullptr, open);
        Placed(Player::get()->makeNotificationSpriteForSprite(button->getbackground(), tries, /*animate*/ false))
            .scale(1.3f);
        return button;
    }
    if (machine_->getPriceInCash() != 0)
        return RHButton::createForCash(machine_->getPriceInCash(), open);
    return machine_->getPriceInCoins() != 0 ? RHButton::createForCoins(machine_->getPriceInCoins(), open) : nullptr;
}

void GachaDetailsWindow::drawPrizeList(float bannerHeight) {
    const float top = bannerHeight + kBannerToList;
    GxSprite* band = addSprite(panel_, "bandeauPrizeListGacha.png", {0, -top}).scale(0.5f);
    addLabel(band, GxLocalize("lbl_gacha_pricelist"), 32, centered()).color({255, 230, 43}).shadow();

    const std::vector<RHDict> prizes = listPrizes(*machine_);
    const int count = static_cast<int>(prizes.size());
    // Spreads what the columns and margins leave over seven gaps. With halfWidth_ at 300 that is
    // (600 - 537.6 - 40) / 7 = 3.2, which puts the first column's centre at -232 and the last at
    // 232.
    const float gap = (2 * halfWidth_ - kColumns * kCell.width - 2 * kMargin) / (kColumns + 1);
    for (int index = 0; index < count; ++index) {
        const int row = index / kColumns, column = index % kColumns;
        addAt(panel_, makePrize(prizes[index]),
              {kMargin - halfWidth_ + (column + 1) * gap + (column + 0.5f) * kCell.width,
               -std::trunc(top) - row * kRowPitch - kCell.height / 2});
    }

    // Rounds up: 12 prizes take 2 rows and 13 take 3.
    const int rows = (count + kColumns - 1) / kColumns;
    const int listHeight = static_cast<int>(top + rows * kRowPitch);
    // stackPiece doubles the height, hence the half. The division is whole, so 305 gives 152 and a
    // scale of 304.
    GxSprite* middle = stackPiece("OnlineWindowMiddle.png", listHeight / 2);
    GxLayerGradient* wall = GxLayerGradient::create({23, 150, 208, 255}, {0, 52, 72, 255}, {0, listHeight});
    wall->setContentSize({middle->getContentSize().width - 8, middle->getContentSize().height});
    addAt(middle, wall, {4, 0}).z(1);
    stackPiece("OnlineWindowBottom.png");
}

GxNode* GachaDetailsWindow::makePrize(const RHDict& component) {
    const auto inCell = [](GxSprite* picture) {
        GxNode* cell = Placed(GxNode::create()).scale(kPrizeScale * kPrizeScale);
        addAt(cell, picture, {0, -25});
        return cell;
    };
    switch (Gacha::typeOf(component)) {
    case Gacha::ResultType::Worker:
        // A worker without a model gets no card, though its place in the grid stays taken.
        if (!component.hasDictionary("workerData"))
            return nullptr;
        return Placed(WorkerComponentCard::create(this, component.getDictionary("workerData"), /*available*/ true))
            .scale(kPrizeScale);
    case Gacha::ResultType::Donuts:
        return inCell(GxSprite::createOrEmpty(Gacha::getPictureForDonuts(component.getInt("donuts"))));
    case Gacha::ResultType::Consequence:
        return inCell(WebSprite::create(component.getString("revealGfx")));
    default:
        return nullptr;
    }
}

// The draw

void GachaDetailsWindow::useGacha() {
    // The prize comes before the payment, so nothing is taken when there is none, and a try's own
    // components are read before useTry removes it.
    const RHDict prize = drawNextPrize(*machine_);
    if (prize.isNull())
        return;
    if (machine_->getNbTry() > 0) {
        machine_->useTry();
    } else if (const int cash = machine_->getPriceInCash(); cash != 0) {
        if (!payCash(cash, "use gacha"))
            return;
    } else if (machine_->getPriceInCoins() == 0 || !Player::get()->substractCoins(machine_->getPriceInCoins())) {
        return;
    }
    GachaManager::get()->setGachaUse(machine_->getName());
    report("GACHA_BOUGHT", *machine_);
    GxDirector::get()->pushScene(GachaResult::scene(machine_, prize));
}

// Touches

void GachaDetailsWindow::onTouchMoved(const GxTouch& touch) {
    const GxPoint step = Player::get()->getDiffForTouch(touch);
    const bool isQuick = touch.location.x >= kQuickScrollFrom * screenSize().width;
    const float y = panel_->getPosition().y + step.y * (isQuick ? kQuickScrollFactor : 1);
    // On a screen 640 points high the panel rests at 610. With lastY_ at -900 it may rise to 930,
    // which shows its end 30 points above the bottom edge. With lastY_ at -400 the limit would be
    // 430; max lifts it to 610, since clamp needs ordered bounds, and the panel stays put.
    const float top = screenSize().height - kPanelMargin;
    panel_->setPositionY(std::clamp(y, top, std::max(top, kPanelMargin - lastY_)));
}
