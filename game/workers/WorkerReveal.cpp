/*
 * Presents one worker on a screen of his own, with his name, score, rarity and strengths, and
 * offers to share him or to fuse him with a duplicate. The static scene() builds everything: the
 * worker is laid out hidden, and two delayed calls then bring in his captions and his buttons.
 * workerData_ and workerScale_ are set before those calls are scheduled, and both read them.
 * Closing the screen, sharing successfully and leaving for fusion all end in exitMenu, which saves
 * the player and pops the scene.
 */
#include "workers/WorkerReveal.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "customers/CloseUp.h"
#include "customers/CustomerManager.h"
#include "customers/FigureParts.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxThreadExecutor.h"
#include "graphics/GxParticleSystem.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/WorkerCraftingManager.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Flourishes.h"
#include "ui/Palette.h"
#include "workers/CategoryPanel.h"
#include "workers/Celebrations.h"
#include "workers/FuseWorkerWindow.h"
#include "workers/WorkerManager.h"

namespace {

// The delays below are in seconds from the start of the entrance. The worker appears at 1 while
// the banner is still crossing the screen, and his captions follow at 2.2, when it has left.
constexpr int kTouchPriority = 0;
constexpr float kEnlargement = 3.5f;
constexpr float kSecondsOfBanner = 2.2f;
constexpr float kSecondsUntilWorker = 1;
constexpr float kSecondsUntilFusion = 0.5f;

/// That far above the pedestal, which is stretched over the screen with its background.
GxPoint abovePedestal(float across, float height) {
    // The base point scales with the screen, but the height is a fixed offset, so captions keep
    // their distances from one another on every screen size.
    return ofScreen(across, 0.22f) + GxPoint{0, height};
}

} // namespace

GxScene* WorkerReveal::scene(GxDictionary* workerData, bool isNewWorker) {
    GxScene* scene = GxScene::create();
    WorkerReveal* layer = gxCreate<WorkerReveal>();
    layer->makeWorkerEnter(workerData, isNewWorker);
    scene->addChild(layer);
    return scene;
}

WorkerReveal::WorkerReveal() : MenuScreen(kTouchPriority) {}

// Undoes the black that init set. The clear colour belongs to the director and so outlives this
// screen.
WorkerReveal::~WorkerReveal() {
    GxDirector::get()->setClearColor(kUsualClearColor);
}

bool WorkerReveal::init() {
    GxDirector::get()->setClearColor({0, 0, 0, 1});
    return MenuScreen::init();
}

void WorkerReveal::exitMenu() {
    // Without a parent the screen isn't shown, so there is nothing to save and no scene of its own
    // to pop.
    if (!getParent())
        return;
    Player::get()->saveAllData(false);
    GxDirector::get()->popScene();
    MenuScreen::exitMenu();
}

// The entrance

void WorkerReveal::makeWorkerEnter(const RHDict& workerData, bool isNewWorker) {
    // Kept first, because every drawing step below and the two delayed calls read the record from
    // here.
    workerData_ = workerData;
    drawBackground();
    GxAudio::get()->playMusic("442728_ScifiAudioLogoIdent08ShinyRevealingGlossy.mp3");
    Player::get()->setBackgroundMusicVolume(1);
    if (isNewWorker)
        drawBanner();
    // Must precede the delayed calls: it sets workerScale_, from which the name and the buttons
    // take their size, and workerSprite_, which displayButton reveals.
    drawWorker();
    gxAfter(this, isNewWorker ? kSecondsOfBanner : 0, &WorkerReveal::displayName);
    gxAfter(this, isNewWorker ? kSecondsUntilWorker : 0, &WorkerReveal::displayButton);
}

void WorkerReveal::drawBackground() {
    // A rarity of 3 asks for "revealBg3.png", and a record without one counts as 1. If no such
    // picture exists, the common background is used. The test needs the path of the stored
    // resource, while the backdrop takes the plain name.
    const std::string picture = gxFormat("revealBg%d.png", workerData_.getInt("rarity", 1));
    const bool exists = PlatformInterface::fileExists(DiskDataManager::getEncryptedResourcePath(picture));
    addBackdrop(this, exists ? picture : "revealBG.png");
}

void WorkerReveal::drawBanner() {
    // Ten times a label of size 16, but drawn finer.
    HDLabelTTF* banner = addLabel(this, GxLocalize("lbl_worker_reveal_new_car"), 64, ofScreen(0, 0.5f))
                             .anchor(1, 0.5f)
                             .scale(2.5f)
                             .color(kBrightGreen)
                             .shadow({4, -4});
    GxSpriteExt::makeSpriteBlink(banner, kBrightGold, kBrightGreen, 4, 0.2f);
    // Anchored at its right edge on x = 0, the banner starts wholly off the left side. Moving by
    // the screen's width plus its own takes it wholly off the right: with a screen of 480 and a
    // banner of 300, its right edge ends at 780 and its left edge at 480.
    banner->runAction(
        GxMoveBy::create(kSecondsOfBanner, {screenSize().width + banner->getBoundingBox().size.width, 0}));
}

void WorkerReveal::drawWorker() {
    GxSprite* figure = WorkerManager::get()->getWorkerSpriteForWorkerData(inCloseUp(workerData_), false);
    // A figure that comes with a scale of 0.5 is shown at 1.75. Without a figure the scale is
    // still 3.5, as captions and buttons are sized from it.
    workerScale_ = kEnlargement * (figure ? figure->getScale() : 1);
    // Hidden until displayButton shows him.
    workerSprite_ = addAt(this, figure, abovePedestal(0.5f, 80)).scale(workerScale_).z(10).visible(false);
    if (!figure)
        return;
    dropHammer();
    addSparkles(figure, {40, 20}).z(10);
}

// Takes the hammer from the figure's left arm and lets it fall beside him as a separate node of
// the screen. It therefore shows even while the figure is still hidden.
void WorkerReveal::dropHammer() {
    const GxNode* arm = workerSprite_->getChildByTag(FigurePart::kLeftArm);
    // This pointer keeps the hammer alive between its removal from the arm and its addition to the
    // screen.
    const GxPointer<GxNode> hammer = arm ? arm->getChildByTag(FigurePart::kHammer) : nullptr;
    if (!hammer)
        return;
    // Joins a move with a rotation of the same length, so that both end together.
    const auto turning = [](GxAction* move, float degrees) {
        return GxTogether::create({move, GxRotateBy::create(static_cast<float>(move->getDuration()), degrees)});
    };
    const GxPoint worker = workerSprite_->getPosition();
    hammer->removeFromParent();
    addAt(this, hammer.data(), worker + GxPoint(60, 400))
        .anchor(0.5f, 0.5f)
        .scale(workerScale_)
        .z(15)
        .run(GxSequence::create({GxDelay::create(0.2f), turning(GxMoveTo::create(0.6f, worker + GxPoint(50, -50)), 720),
                                 turning(GxEase::out(GxMoveBy::create(0.3f, {0, 130}), 2), 180),
                                 turning(GxEase::in(GxMoveBy::create(0.3f, {0, -130}), 2), 180)}));
}

void WorkerReveal::displayName() {
    addAt(this, Player::get()->makeRayOfLight(), ofScreen(0.5f, 0.5f)).scale(10).z(30);

    // A model's own name is its trade.
    const bool isModelOfCharacter =
        workerData_.hasObject("characterIndex") && !workerData_.hasDictionary("workerModelData");
    // An empty name, whether left so on purpose for a model or absent from the record, falls back
    // to the name of the character.
    std::string name = isModelOfCharacter ? "" : workerData_.getLocalizedString("name");
    if (name.empty())
        name = CustomerManager::get()->getLocalizedNameForCharacterIndex(workerData_.getInt("characterIndex"));
    // Starts in the middle of the screen and glides to its place above the pedestal while it fades
    // in.
    HDLabelTTF* nameLabel = addLabel(this, name, 32, ofScreen(0.5f, 0.5f))
                                .scale(workerScale_ / 4)
                                .shadow({2, -2})
                                .run(GxFadeIn::create(0.1f))
                                .run(GxEase::out(GxMoveTo::create(2, abovePedestal(0.5f, 172)), 2));
    GxSpriteExt::makeSpriteBlink(nameLabel, kGxWhite, kBrightGold, 5, 0.1f);

    // A worker's record holds its model under "workerModelData"; a bare model is itself the
    // dictionary to be scored.
    const RHDict model =
        workerData_.hasDictionary("workerModelData") ? workerData_.getDictionaryEx("workerModelData") : workerData_;
    addAt(this, WorkerManager::getWfLabelForValue(WorkerManager::computeWfForData(model)), abovePedestal(0.25f, 90))
        .scale(1.8f)
        .z(10);
    addAt(this, WorkerCraftingManager::get()->getLabelForRarity(workerData_.getInt("rarity")), abovePedestal(0.5f, 208))
        .scale(2.2f)
        .shadow();
    addAt(this, CategoryPanel::create(workerData_.getDictionary("workerModelData"), CategoryPanel::kStrong),
          abovePedestal(0.77f, 90))
        .scale(1.9f);
}

// Buttons

void WorkerReveal::displayButton() {
    // Besides adding the buttons, this is the step that reveals the figure.
    Placed(workerSprite_.data()).visible(true);
    // Two of them must fit side by side.
    const auto addAtBottom = [this](const char* picture, const std::string& caption, float x) {
        // The buttons' places are 0.3 of the screen's width apart and neither may be wider than
        // 0.28, which leaves a gap of 0.02.
        return addButton(this, picture, caption, 8, ofScreen(x, 0.1f))
            .scale(workerScale_ / 2)
            .shrinkToWidth(0.28f * screenSize().width)
            .z(20);
    };
    taps_.add(addAtBottom("blueButton.png", GxLocalize("btn_worker_reveal_skip"), 0.35f), &WorkerReveal::exitMenu);
    // The right-hand place holds one button only: fusing goes before sharing when the player owns
    // a duplicate.
    if (WorkerManager::get()->hasDuplicate(workerData_)) {
        taps_
            .add(addAtBottom("greenButton.png", GxLocalize("btn_worker_duplicate_fuse"), 0.65f).attract(),
                 &WorkerReveal::leaveForFusion)
            .withoutPress();
    } else {
        shareButton_ = addAtBottom("greenButton.png", GxLocalize("btn_worker_reveal_share_on_fb"), 0.65f).attract();
        drawShareReward();
        taps_.add(shareButton_, &WorkerReveal::share).withoutPress();
    }
}

void WorkerReveal::drawShareReward() {
    Player* player = Player::get();
    // Lifts the caption to make room for the reward, which sits in the lower part of the button.
    if (GxNode* caption = shareButton_->getChildByTag(GxSpriteExt::kCaptionTag))
        caption->setPositionY(caption->getPosition().y + 5.5f);
    HDLabelTTF* reward = addAt(shareButton_, player->getLabelForRessources("donuts", player->getFreeDonutsPerShare()),
                               ofParent(0.6f, 0.35f))
                             .color(kGxWhite)
                             .z(10);
    addLabel(reward, "+", 10, ofParent(0, 0.5f) + GxPoint(-20, 0));
}

// Offline, only a bubble appears and the screen stays open, so the player can try again.
void WorkerReveal::share() {
    if (PlatformInterface::isConnectedToNet())
        return GxSpriteExt::validateButton(shareButton_, this, &WorkerReveal::postOnFB);
    showBubbleAbove(shareButton_, "lbl_event_no_internet");
}

void WorkerReveal::postOnFB() {
    // Without a connection to the network this only starts connecting. Nothing is posted or paid
    // and the screen stays, so sharing takes another tap.
    if (!Player::get()->shallConnectToSocialPlatform())
        return SocialManager::get()->connect(true);
    SocialManager::get()->postNewWorkerDiscovered(workerData_);
    payShareReward(this, shareButton_->getPosition());
    // Comes last, since it saves the player's data and pops the scene in which the reward is
    // shown.
    exitMenu();
}

void WorkerReveal::leaveForFusion() {
    // The task holds a copy of the record and not this screen, which exitMenu leaves half a second
    // before the task runs.
    GxThreadExecutor::get()->runOnMainThread(
        [record = workerData_] {
            const auto duplicates = WorkerManager::get()->findDuplicates(record);
            // Duplicates are looked up afresh when the task runs, and fusing takes at least two
            // workers.
            if (duplicates.size() > 1)
                Player::get()->addPopupWindow(FuseWorkerWindow::create(duplicates.front(), nullptr), 0);
        },
        kSecondsUntilFusion);
    exitMenu();
}
