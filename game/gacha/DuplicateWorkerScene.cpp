/*
 * Shows a worker the player already owns and offers a choice between keeping its value in donuts
 * and trading that value for a draw. init builds the picture, the donut button and, if some
 * machine has the worker among its prizes, a shop card for that machine. A tap on the card runs
 * tradeForDraw, which makes its checks before it takes the donuts, closes the scene and hands over
 * to the card.
 */
#include "gacha/DuplicateWorkerScene.h"

#include "base/GxText.h"
#include "customers/CloseUp.h"
#include "ext/GxLocalize.h"
#include "gacha/Gacha.h"
#include "gacha/GachaManager.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "store/ShopCardGacha.h"
#include "ui/RHButton.h"
#include "workers/WorkerManager.h"

namespace {

constexpr int kTouchPriority = -50000;
constexpr int kModelOfTheColor = 3;
constexpr float kDiscount = 0.2f;

GxPoint offCenter(float x, float y) {
    return ofScreen(0.5f, 0.5f) + GxPoint{x, y};
}

} // namespace

GxScene* DuplicateWorkerScene::scene(const RHDict& worker) {
    GxScene* scene = GxScene::create();
    scene->addChild(gxCreate<DuplicateWorkerScene>(worker));
    return scene;
}

DuplicateWorkerScene::DuplicateWorkerScene() : MenuScreen(kTouchPriority) {}

bool DuplicateWorkerScene::init(const RHDict& worker) {
    if (!MenuScreen::init())
        return false;
    worker_ = worker;
    const GxColor4B tint = CarLockManager::get()->getColorForReveal(kModelOfTheColor);
    addBand(this, screenSize(), kGxBlack, offCenter(0, 0));
    addBackdrop(this, "revealBG.png").color({tint.r, tint.g, tint.b}).opacity(tint.a);
    addLabel(this, GxLocalize("lbl_gacha_duplicate_worker"), 12, offCenter(0, 100));
    if (GxSprite* figure = WorkerManager::get()->getWorkerSpriteForWorkerData(inCloseUp(worker), /*dark*/ false))
        addAt(this, figure, offCenter(0, -12)).scale(3 * figure->getScale());
    addLabel(this, worker.getLocalizedString("name"), 12, offCenter(0, 60));

    // Nothing is paid here: closing is enough to keep the donuts.
    const auto keepDonuts = [this] {
        if (acceptsTouches())
            exitMenu();
    };
    RHButton* button = RHButton::create(gxFormat("+%i", getDonutValue()), "blueButton.png",
                                        GxSprite::createOrEmpty("donutSymbol.png"), keepDonuts);
    addAt(this, button, offCenter(0, -125)).scale(1.1f);
    if (Gacha* machine = GachaManager::get()->searchGachaForWorker(worker.getString("name")))
        addGachaCard(machine);
    return true;
}

void DuplicateWorkerScene::addGachaCard(Gacha* machine) {
    gachaCard_ = addAt(this, ShopCardGacha::create(machine), offCenter(160, -20)).scale(1.2f);
    // With a free try waiting there is no price to reduce.
    if (machine->getNbTry() == 0)
        gachaCard_->setDiscount(kDiscount);
    gachaCard_->setDirectGachaOpen(true);
    // The strong pointer keeps the machine alive for the tap even if GachaManager rebuilds its
    // machines meanwhile.
    taps_.add(gachaCard_->getCardSprite(), [this, machine = GxPointer(machine)] { tradeForDraw(machine); })
        .withoutPress();
}

int DuplicateWorkerScene::getDonutValue() const {
    return WorkerManager::get()->transformWorkerInDonuts(worker_);
}

/// The scene stays while something is missing, so that the donuts only go with a draw.
void DuplicateWorkerScene::tradeForDraw(Gacha* machine) {
    Player& player = *Player::get();
    // The prize drawn here is dropped; it only shows that the machine has something to give this
    // player.
    if (!GachaManager::get()->canUseGacha(machine->getName()) || !machine->drawPrize())
        return;
    if (player.getGeneralDonutValue() < getDonutValue()) {
        player.substractDonuts(getDonutValue()); // Takes nothing, and offers the rest.
        return;
    }
    if (!gachaCard_->buyTryUnlessThereIsOne())
        return;
    player.substractDonuts(getDonutValue());
    // gachaCard_ is weak and exitMenu pops the scene that holds the card, so a strong pointer must
    // carry it to the last call.
    const GxPointer<ShopCardGacha> card = gachaCard_.data();
    exitMenu();
    card->hasBeenSelected(this);
}

void DuplicateWorkerScene::exitMenu() {
    // Without a parent the scene has been left already, and popScene would take off another one.
    if (!getParent())
        return;
    MenuScreen::exitMenu();
    GxDirector::get()->popScene();
}
