/*
 * Shows a planned fusion, takes the coins for it and carries it out. init() makes a Fusion once,
 * and the names, forces, gain and price drawn afterwards come from that plan, so they stay as they
 * were when the window opened. The price button calls pay(), which goes on to startFusion() if the
 * coins could be taken; that closes this window, erases the duplicates, brings up the survivor's
 * details and then improves him. The "startFusion" tutorial opens on entering and holds back the
 * close button until it is finished.
 */
#include "workers/FuseWorkerWindow.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "research/WorkerComponentCard.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/RHButton.h"
#include "workers/Celebrations.h"
#include "workers/WorkerDetails.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

namespace {

constexpr int kTouchPriority = 0; // After the price button, which catches its own touches.
constexpr int kBeamFrames = 5;
/// From the side of the box to the middle of a worker's card.
constexpr float kCardInset = 70;

void addBeam(GxNode* content) {
    // The sheet has to be loaded before its frames can be used by name. One round of the beam
    // lasts 5 * 0.12 = 0.6 seconds.
    DiskDataManager::addSpriteFramesWithEncryptedFile("fuseDetailBoxAnimSpriteSheet.plist");
    std::vector<std::string> frames;
    for (int frame = 1; frame <= kBeamFrames; ++frame)
        frames.push_back(gxFormat("fuseDetailBoxAnimSpriteSheet_fuseDetailBoxAnimSpriteSheet%d", frame));
    addSprite(content, frames.front(), {0, 0})
        .run(GxRepeatForever::create(GxAnimate::create(GxAnimation::createWithNames(frames, 0.12f))));
    addSprite(content, "fuseDetailBoxFuseText.png", {0, 0});
}

} // namespace

FuseWorkerWindow* FuseWorkerWindow::create(Worker* worker, WorkerDetails* detailsWindow) {
    return gxCreate<FuseWorkerWindow>(worker, detailsWindow);
}

FuseWorkerWindow::FuseWorkerWindow() : PopupWindow(kTouchPriority) {}

bool FuseWorkerWindow::init(Worker* worker, WorkerDetails* detailsWindow) {
    // Checked before the plan is made, since Fusion reads the worker's record at once.
    if (!worker)
        return false;
    detailsWindow_ = detailsWindow;
    // Everything drawn below reads this plan, so it must come before drawBg().
    fusion_.emplace(worker);
    GxNode* content = drawBg();
    drawWorkers(content, recordOf(worker));
    drawPriceButton(content);
    GameManager::get()->logGameEvent("FUSE_MENU", {{"WORKER", fusion_->survivor->getName()}});
    return true;
}

void FuseWorkerWindow::onEnter() {
    PopupWindow::onEnter();
    // Entering again while the lesson is still open must not start a second one.
    if (tutorialMenu_ || Player::get()->isTutorialFinished("startFusion"))
        return;
    tutorialMenu_ = TutorialMenu::create("startFusion", 0, this);
    Player::get()->addPopupWindowDelayed(tutorialMenu_, 1);
}

void FuseWorkerWindow::performTutorialActionByName(const std::string& action) {
    if (action != "tutorialIsFinished")
        gxLog("FuseWorkerWindow does not support such TutorialMenuDelegate action: %s", action.c_str());
    else if (tutorialMenu_)
        tutorialMenu_->exitMenu();
}

// Drawing

GxNode* FuseWorkerWindow::drawBg() {
    addBand(this, screenSize(), kGxBlack, ofScreen(0.5f, 0.5f)).opacity(180).z(-1);
    GxNode* content = addAt(this, GxNode::create(), ofScreen(0.5f, 0.5f));
    const GxSize box = addSprite(content, "fuseDetailBox.png", {0, 0})->getContentSize();
    // The content node sits at the middle of the screen with the box centred on it, so the box
    // runs from -halfWidth_ to halfWidth_. drawWorkers() and drawPriceButton() count on both
    // halves being set here.
    halfWidth_ = box.width / 2;
    halfHeight_ = box.height / 2;

    GxSprite* close = addSprite(content, "closeButton.png", {0, 0}).scale(2).z(2);
    const GxSize size = close->getContentSize();
    close->setPosition({halfWidth_ - 1.3f * size.width, halfHeight_ - 1.3f * size.height});
    // The condition binds only the button: startFusion() calls exitMenu() directly and isn't held
    // back by it.
    taps_.add(close, &FuseWorkerWindow::exitMenu).asCloseButton().sound("click.mp3").when([] {
        return Player::get()->isTutorialFinished("startFusion");
    });

    const std::string name = recordOf(fusion_->survivor).getLocalizedString("name");
    addLabel(content, gxFormatText(GxLocalize("title_fuse_details"), name), 16, {0, halfHeight_ - 24}).shadow();
    addLabel(content, GxLocalize("lbl_fuse_details_subtitle"), 9, {30 - halfWidth_ / 2, 21 - halfHeight_},
             {0.6f * box.width, 30});
    addBeam(content);
    return content;
}

void FuseWorkerWindow::drawWorkers(GxNode* content, const RHDict& record) {
    // Gives the card's place and half its height.
    const auto addCard = [&](GxPoint place, float scale) {
        // If no card could be made, the half height is 0 and the labels gather around its place.
        const WorkerComponentCard* card =
            addAt(content, WorkerComponentCard::create(this, record, false), place).scale(scale);
        return std::pair(place, GxPoint(0, card ? card->getSize().height * scale / 2 : 0));
    };
    // With a box 400 wide the left card is centred at 70 - 200 = -130, and the result at 200 - 70
    // = 130.
    const auto [now, nowHalf] = addCard({kCardInset - halfWidth_, 10}, 1.2f);
    addLabel(content, recordOf(fusion_->survivor).getLocalizedString("name"), 10, now + nowHalf + GxPoint(0, 8))
        .shadow();
    // The survivor isn't among the duplicates, hence the 1: two duplicates show as x3.
    addLabel(content, gxFormat("x%zu", fusion_->duplicates.size() + 1), 10, now - nowHalf + GxPoint(0, -17)).shadow();

    const auto [result, resultHalf] = addCard({halfWidth_ - kCardInset, 18}, 1.6f);
    addLabel(content, GxLocalize("lbl_fuse_result"), 12, result + resultHalf + GxPoint(0, 2)).shadow();
    // His force as it is now, before the fusion; the line below it shows what will be added.
    addAt(content, WorkerManager::getWfLabelForValue(WorkerManager::computeWfForWorker(fusion_->survivor)),
          result - resultHalf + GxPoint(6, -14));
    const std::string gain = ReputationManager::returnAmericanString(std::to_string(fusion_->wfGain));
    addLabel(content, gxFormat("+%s %s", gain.c_str(), GxLocalize("msg_wf").c_str()), 12,
             result - resultHalf + GxPoint(0, -32))
        .shadow();
}

void FuseWorkerWindow::drawPriceButton(GxNode* content) {
    RHButton* button =
        addAt(content, RHButton::createForCoins(fusion_->price, [this] { pay(); }), {halfWidth_ - kCardInset, -127});
    Player::get()->makeButtonScaleToAttract(button);
    // Stars mark the button until the lesson on the results has been finished once.
    if (!Player::get()->isTutorialFinished("showFuseDetails"))
        addTutorialStars(button, {0, 0}, 1.5f);
}

// The fusion

void FuseWorkerWindow::pay() {
    // Touches are checked first, so no coins go while the window isn't accepting them. If the
    // coins can't be taken, nothing is fused.
    if (acceptsTouches() && Player::get()->substractCoins(fusion_->price))
        startFusion();
}

void FuseWorkerWindow::startFusion() {
    // exitMenu() may drop the last other hold on this window, while the steps after it still use
    // fusion_ and detailsWindow_.
    const GxPointer<FuseWorkerWindow> keptAlive = this;
    Player* player = Player::get();
    // Counted before eraseDuplicates(), for the event logged further down.
    const std::size_t workers = player->getWorkerPool()->count();

    exitMenu(); // First, so that what opens next takes its GUI level.
    fusion_->eraseDuplicates();
    WorkerDetails* details = showSurvivor(); // Still with his old stats, so that they can be seen to grow.
    GxAudio::get()->playEffect("winSound.mp3");
    fusion_->improveSurvivor();
    GameManager::get()->logGameEvent(
        "FUSE_START", {{"WORKER", fusion_->survivor->getName()}, {"NB_WORKERS", std::to_string(workers + 1)}});

    // Once the lesson on the results has begun, the labels are simply updated. Until then the
    // details window starts that lesson instead.
    if (player->isTutorialStarted("showFuseDetails") || player->isTutorialFinished("showFuseDetails"))
        details->updateLabelValue(true);
    else
        details->startFuseConsequenceTutorial();
}

WorkerDetails* FuseWorkerWindow::showSurvivor() {
    // The window can be kept only if it already shows the survivor. Fusion keeps the strongest,
    // who need not be the worker this window was opened for.
    if (detailsWindow_ && detailsWindow_->getWorker() == fusion_->survivor.data())
        return detailsWindow_;
    if (detailsWindow_)
        detailsWindow_->exitMenu();
    WorkerDetails* details = WorkerDetails::create(fusion_->survivor);
    Player::get()->addPopupWindow(details, 0);
    return details;
}
