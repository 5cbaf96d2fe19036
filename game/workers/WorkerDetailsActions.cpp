/*
 * Carries out what the window's buttons promise: feeding, choosing items, hiring, evolving, fusing
 * and crafting. Where something costs donuts, coins or cash, the payment comes first and a refusal
 * leaves the worker untouched. Hiring and evolving then change his data, save it at once and
 * redraw the parts concerned. Two sets of data are in play: workerData_ for a worker who is still
 * in the roster, and workerDataCopy_ for hiring one who has already left.
 */
#include "workers/WorkerDetails.h"

#include "audio/GxAudio.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "graphics/GxParticleSystem.h"
#include "graphics/GxProgressTimer.h"
#include "player/Player.h"
#include "research/WorkerCraftingManager.h"
#include "research/WorkerCraftingMenu.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "ui/ScrollingList.h"
#include "workers/Celebrations.h"
#include "workers/FuseWorkerWindow.h"
#include "workers/WorkerManager.h"

namespace {

constexpr int kDonutsPerFeeding = 3;
constexpr int kXpPerFeeding = 3;
constexpr int kExtraXpWithCheats = 50;
constexpr int kEngineerModel = 2;
constexpr const char* kEngineerRace = "Red";
constexpr int kCraftingMenuTag = 1;

/// He keeps his face and his legs.
GxDictionary* dressAsEngineer(const RHDict& look) {
    const RHDict engineer = WorkerManager::get()->getARandomWorkerDicForRace(kEngineerRace);
    for (const char* part : {"head", "hair", "eyes", "beard", "legs", "shoes", "sex"}) {
        // A part he lacks is entered as an empty one and copied too, so that a man without a beard
        // doesn't end up with the engineer's.
        if (!look.hasObject(part))
            look.setDictionary(part, RHDict::create());
        engineer.copyKeysFromDict({part}, look);
    }
    return engineer;
}

void saveWorkers() {
    // The flag marks the workers' data for saving, so it is raised before the save itself.
    Player::get()->setShallSaveWorkerData(true);
    Player::get()->saveAllData(false);
}

} // namespace

bool WorkerDetails::isRookie() const {
    // Evolving overwrites this entry with the engineer's, after which he no longer counts as a
    // rookie.
    return workerData_.getString("WorkerModel") == "Human";
}

bool WorkerDetails::canBeFed() const {
    // Level 21 is the last that can be fed, and a full bar stops it as well. The bar has to exist
    // by now; onTouchEnded makes sure of a feed button before it asks.
    return shownLevel_ <= kLastLevelThatIsFed && xpBarFill_->getPercentage() < 100;
}

void WorkerDetails::feed() {
    Player* player = Player::get();
    // The lesson's feeding is free, since the pending flag skips the payment. Otherwise 3 donuts
    // buy 3 XP, and with too few nothing happens.
    if (!feedTutorialPending_ && !player->substractDonuts(kDonutsPerFeeding))
        return;
    GxAudio::get()->playEffect("casinoPositiveSound.mp3");
    gxLog("Worker stamina %f", worker_->getStamina());
    // Asked before initStamina, which would hide that he was exhausted.
    if (worker_->getStamina() <= 0)
        worker_->makeWorkerEat();
    worker_->gainXp(kXpPerFeeding + (player->cheatAreOn() ? kExtraXpWithCheats : 0));
    worker_->initStamina();
    // Only marks the data for the next save, whereas a purchase made through saveWorkers is
    // written at once.
    player->setShallSaveWorkerData(true);
    GxSpriteExt::validateButton(feedButton_, this, nullptr, 0.02f);
    updateLabelValue(true);
}

void WorkerDetails::validateItemButton() {
    ScrollingList* list = ScrollingList::create("Items", 1, this);
    list->setPosition({dialogBox_->getPosition().x, 35 * list->getScale()});
    Player::get()->addPopupWindow(list, 1);
    // The flag is still up here; tutorialItemButtonWasPressed takes it down and turns the page,
    // once the list has had a moment to open.
    if (itemTutorialPending_)
        gxAfter(this, 0.2f, &WorkerDetails::tutorialItemButtonWasPressed);
}

// What is paid for is given in the same call, and both reach the disk together.

RHDict WorkerDetails::getHiringPrice() const {
    return workerDataCopy_.getArrayEx("Price").getDictionaryAt(0);
}

/// Takes the one price that the button shows.
void WorkerDetails::payToHire() {
    const int cash = getHiringPrice().getInt("PriceInCash");
    const int coins = getHiringPrice().getInt("PriceInCoins");
    // Cash goes before coins: a price of 5 cash and 200 coins takes just the 5 cash. Coins count
    // only when the cash price is 0, and with both at 0 he can't be hired.
    if (cash != 0 ? payCash(cash, "buy temp worker") : coins != 0 && Player::get()->substractCoins(coins))
        buyWorker();
}

void WorkerDetails::buyWorker() {
    celebrate(dialogBox_, "victoryFXA.mp3");
    // The timer has to stop before its countdown is discarded, or drawTimer would run again for a
    // worker who now stays.
    unschedule(&WorkerDetails::drawTimer);
    discard(countdown_);
    discard(buyButton_);
    GameManager::get()->logGameEvent("WORKER_TRY_BUY");

    // Without the start date and the length his stay has no end. A worker who has left is rebuilt
    // from the copy, so the keys are removed from whichever data is going to be used.
    const bool isStillHere = WorkerManager::get()->hasWorker(worker_.data());
    (isStillHere ? workerData_ : workerDataCopy_).removeKeys({"startDate", "lengthInHours"});
    if (isStillHere) {
        gxAfter(this, 1, &WorkerDetails::drawItemAndFeedButton);
        drawEvolveButton();
    } else {
        exitMenu(); // First, since his arrival may open a prompt.
        WorkerManager::get()->addWorkerByData(workerDataCopy_, /*reveal*/ true);
    }
    saveWorkers();
}

void WorkerDetails::payToEvolve() {
    // The roster is asked first, so no cash is taken for a worker who left while the window was
    // open.
    if (WorkerManager::get()->hasWorker(worker_.data()) && payCash(evolvePrice_, "evolve rookie"))
        evolveEmployeeIntoEngineer();
}

void WorkerDetails::evolveEmployeeIntoEngineer() {
    GameManager::get()->logGameEvent("WORKER_EVOLVE_TO_ENGINEER");
    const RHDict model = RHDict(WorkerManager::get()->getAllWorkerData()).getWorkerDictionary(kEngineerModel);
    worker_->setWorkerModelIndex(kEngineerModel);
    // The old look is read here before it is overwritten, since his face and legs come from it.
    workerData_.setDictionary("spriteDic", dressAsEngineer(workerData_.getDictionary("spriteDic")));
    workerData_.setDictionary("workerModelData", model);
    workerData_.setString("WorkerModel", kEngineerRace);
    workerData_.setString("localizedWorkerModel", model.getLocalizedReference("Name"));
    // Needs the new model and look in place. The save follows, so that the file holds the finished
    // engineer.
    worker_->refreshSprite();
    worker_->initStamina();
    saveWorkers();

    discard(evolveButton_);
    GxSpriteExt::updateShadowedLabelText(modelLabel_, GxLocalize("lbl_worker_data_engineer"));
    drawPortrait();
    refreshAllLittleBox(true);
    updateInfoBox();
    // Checked only after drawPortrait, so that the effects land on the new portrait.
    if (workerSprite_) {
        GxSpriteExt::validateButton(workerSprite_, this, nullptr, GxSpriteExt::kPressSeconds, 2);
        GxSpriteExt::makeSpriteBlink(workerSprite_, kGxWhite, kGxBlack, 4, 0.1f);
        addSparkles(workerSprite_, ofParent(0.5f, 0.65f));
        celebrate(workerSprite_, "winSound.mp3");
    }
}

void WorkerDetails::validateUpgradeButton() {
    Player::get()->addPopupWindow(FuseWorkerWindow::create(worker_, this), 0);
}

void WorkerDetails::validateCraftingButton() {
    GxScene* scene = WorkerCraftingMenu::scene();
    // Without a scene the button does nothing and the window stays as it is.
    if (!scene)
        return;
    // Looked up anew: a download may have replaced the recipes since the window opened.
    if (auto* menu = dynamic_cast<WorkerCraftingMenu*>(scene->getChildByTag(kCraftingMenuTag)))
        menu->setSelectedRecipe(WorkerCraftingManager::get()->searchRecipeForComponentData(workerData_));
    // The scene opens even when no menu is found under the tag, just without a recipe chosen.
    GxDirector::get()->pushScene(scene);
}
