/*
 * Runs the album screen, a tall node of cards that scrolls by finger or by a bar. init builds
 * content_, the header, the buttons and the bar. On a schedule, checkWhoIsOnScreen attaches the
 * cards near the screen and detaches the rest, and updateScrollBar sets the knob from the position
 * of content_. Scrolling and jumps to an alert go through keepInBounds. Alerts wait in alerts_,
 * where viewAllAlert celebrates completed lines first and then shows a button that steps through
 * what is left.
 */
#include "collection/CollectionLayer.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxAfter.h"

#include "platform/AdsService.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "ui/Flourishes.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

constexpr const char* kFirstVisitTutorial = "collection";
constexpr const char* kLeavingTutorial = "collectionEnd";
constexpr const char* kFullAlbumTutorial = "collection72";
constexpr int kModelsOfAFullAlbum = 101;

constexpr float kContentStartY = 90;
/// The first row stands above the speaker until he has introduced it.
constexpr float kRiseForFirstVisit = 86;
constexpr int kRowsOnScreen = 3;
constexpr float kHeightOfThreeRows = 320; // A tablet shows more of them.
constexpr float kDragSpeed = 1.5f;
constexpr float kSecondsPerCelebration = 2.5f;
constexpr float kSecondsUntilNextLook = 0.5f;
constexpr GxColor3B kScrollBarColor{27, 116, 149};

int countDiscovered() {
    const CarLockManager& catalogue = *CarLockManager::get();
    int discovered = 0;
    // Models are numbered from 1, and each counts once however many were built.
    for (int model = 1; model <= static_cast<int>(catalogue.getTotalNumberOfCar()); ++model)
        discovered += catalogue.getNumberOfCarBuilt(model) != 0;
    return discovered;
}

// Five rounds of two pictures: at 0.05 s each they last half a second, at 0.3 s each 3 s.
GxAction* blinkAlert(float secondsPerFrame) {
    return GxAnimate::create(
        GxAnimation::createWithNames({"alertButton1.png", "alertButton2.png"}, secondsPerFrame, /*loops*/ 5));
}

} // namespace

GxScene* CollectionLayer::scene() {
    return sceneWith(gxCreate<CollectionLayer>());
}

GxScene* CollectionLayer::sceneWith(CollectionLayer* layer) {
    GxScene* scene = GxScene::create();
    scene->addChild(layer);
    return scene;
}

CollectionLayer::~CollectionLayer() {
    gxLog("collection dealloc");
}

bool CollectionLayer::init() {
    if (!MenuScreen::init())
        return false;
    Player* player = Player::get();
    addBackdrop(this, "albumPaper.png").z(-10);
    GameManager::get()->logNavigationEvent("COLLECTION_MENU");
    GxAudio::get()->playMusic("399332_ArcadeLevel.mp3");
    player->setBackgroundMusicVolume(0.6f);
    player->setCollectionScene(this);
    generateBackgroundTexture();
    schedule(&CollectionLayer::checkWhoIsOnScreen, 0.1f);
    if (!player->isTutorialFinished(kFirstVisitTutorial)) {
        showTutorial(kFirstVisitTutorial, 2000);
        // Set directly, because scrollTo would hold it at kContentStartY. At a device scale of 1
        // this is 90 + 86 = 176, and performTutorialEnding brings it back down.
        content_->setPositionY(kContentStartY + kRiseForFirstVisit * TutorialMenu::getDeviceScale());
    }
    return true;
}

void CollectionLayer::generateBackgroundTexture() {
    gxLog("START GENERATE BACKGROUND");
    GxDirector::get()->setClearColor({1, 1, 1, 1});
    cardSize_ = GxSprite::createOrEmpty("collectionCardBG.png")->getContentSize();
    barHeight_ = GxSprite::createOrEmpty("albumRewardTab.png")->getContentSize().height;
    const int rowCount = rows_.getCount();
    // A title counts as half a row. Ten rows with two titles, at 100 points a row on a screen 320
    // high, give (10 + 1 - 3) * 100 = 800; a screen 420 high shows 100 more and needs only 700.
    maxScroll_ = (rowCount + 0.5f * countTitlesUpTo(rowCount) - kRowsOnScreen) * (cardSize_.height + barHeight_) -
                 (screenSize().height - kHeightOfThreeRows);

    content_ = addAt(this, GxNode::create(), {0, kContentStartY});
    schedule(&CollectionLayer::displayNextCar);
    displayNextCar();
    const int discovered = countDiscovered();
    drawHeader(discovered);
    if (discovered >= kModelsOfAFullAlbum && !Player::get()->isTutorialFinished(kFullAlbumTutorial))
        displayPlayerHasCollected72car();
    RHGameCenterManager::reportScoreForCategory(discovered, "carDiscovered_id");

    closeButton_ = addSprite(this, "closeButton.png", ofScreen(1, 1) - GxPoint(20, 25)).scale(2).z(2);
    // While the leaving lesson is unfinished, this target shows it; the target added next closes
    // the album.
    taps_.add(closeButton_, [this] { showTutorial(kLeavingTutorial, 100); })
        .asCloseButton()
        .withoutPress()
        .rank(-1)
        .when([] { return !Player::get()->isTutorialFinished(kLeavingTutorial); });
    taps_.add(closeButton_, &CollectionLayer::exitMenu).asCloseButton().sound("click.mp3").rank(-1);
    // Comes after the close button, whose width it uses.
    initScrollBar();
    drawCompleteToReceive();
    gxLog("END GENERATE BACKGROUND");
}

// Leaving

void CollectionLayer::exitMenu() {
    if (!getParent())
        return;
    GxAudio::get()->stopMusic();
    // Player must not keep a pointer to a screen that is going away.
    Player::get()->setCollectionScene(nullptr);
    MenuScreen::exitMenu();
    GxDirector::get()->popScene();
    if (AdsService::get()->isShowInterstitialPackage(AdsService::kRegularPackage))
        AdsService::get()->showInterstitial("CollectionLayer");
}

void CollectionLayer::cleanup() {
    // A detached card isn't a child of content_, so the cleanup of the tree doesn't reach it, and
    // checkWhoIsOnScreen detached it without one. Taking the list out first leaves cards_ empty.
    for (const GxPointer<GxSprite>& card : std::exchange(cards_, {})) {
        if (!card->getParent())
            card->cleanup();
    }
    GxDirector::get()->setClearColor(kUsualClearColor);
    MenuScreen::cleanup();
}

// Tutorials

void CollectionLayer::showTutorial(const char* name, int zOrder) {
    tutorial_ = TutorialMenu::create(name, 0, this);
    addChild(tutorial_, zOrder);
}

void CollectionLayer::displayPlayerHasCollected72car() {
    GxAudio::get()->playMusic("frenchHorn.mp3");
    showTutorial(kFullAlbumTutorial, 600);
}

void CollectionLayer::performTutorialEnding() {
    if (content_->getPosition().y > kContentStartY)
        content_->runAction(GxMoveTo::create(0.3f, {0, kContentStartY}));
}

void CollectionLayer::performTutorialActionByName(const std::string& action) {
    if (!tutorial_)
        return;
    if (action == "tutorialIsFinished") {
        tutorial_->exitMenu();
    } else if (action == "tutorialCollectionEnd") {
        tutorial_->exitMenu();
        exitMenu();
    } else if (action == "quitRidazAzad") {
        tutorial_->displayNextPage();
    } else if (action == "sendMailToRidazAzad") {
        tutorial_->displayNextPage();
        Player::get()->sendReportZaderEvezoDidu();
    } else {
        gxLog("CollectionLayer does not support such TutorialMenuDelegate action: %s", action.c_str());
    }
}

// Touches and scrolling

bool CollectionLayer::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    setScrollBarDragged(GxSpriteExt::doStandardCheck(scrollTrack_, touch, 2.5f, 1));
    return true;
}

void CollectionLayer::onTouchMoved(const GxTouch& touch) {
    const float distance = Player::get()->getDiffForTouch(touch).y;
    if (!isDraggingScrollBar_)
        return scrollTo(content_->getPosition().y + kDragSpeed * distance);

    const float knob = scrollKnob_->getContentSize().height;
    // The track is seven knobs high, 0.7 of the screen to 0.1. With a knob of 32, y = 16 scrolls
    // to 0 and y = 224 to -maxScroll_. The knob may go somewhat beyond both, and scrollTo stops
    // the cards at their bounds.
    const float y = std::clamp(scrollKnob_->getPosition().y + distance, -0.5f * knob, 7.5f * knob);
    scrollKnob_->setPositionY(y);
    scrollTo(-maxScroll_ * (y - knob / 2) / (scrollTrack_->getContentSize().height - knob / 2));
}

void CollectionLayer::onTouchEnded(const GxTouch& touch) {
    setScrollBarDragged(false);
    if (acceptsTouches())
        taps_.tap(touch);
}

void CollectionLayer::onTouchCancelled(const GxTouch&) {
    setScrollBarDragged(false);
}

void CollectionLayer::scrollTo(float y) {
    content_->setPositionY(keepInBounds(y));
}

float CollectionLayer::keepInBounds(float y) const {
    // With maxScroll_ at 800, 120 becomes 90 and -900 becomes -800. If an album is so short that
    // the bounds cross, -maxScroll_ wins; std::clamp would be undefined there.
    return std::max(std::min(y, kContentStartY), -maxScroll_);
}

void CollectionLayer::initScrollBar() {
    const float width = closeButton_->getContentSize().width;
    const float height = screenSize().height;
    scrollTrack_ = addPlate(this, {width, height * 0.7f}, kScrollBarColor, {screenSize().width - 10, height / 2}, 9)
                       .opacity(10)
                       .z(100);
    scrollKnob_ = addPlate(scrollTrack_, {width / 2, height * 0.1f}, kScrollBarColor, centered(), 4.5f).opacity(100);
    schedule(&CollectionLayer::updateScrollBar);
}

/// It shows clearly only under the finger.
void CollectionLayer::setScrollBarDragged(bool dragged) {
    // Each touch that ends passes here, so an unchanged state returns before it starts new fades.
    if (std::exchange(isDraggingScrollBar_, dragged) == dragged)
        return;
    scrollTrack_->runAction(GxFadeTo::create(0.5f, dragged ? 32 : 10));
    scrollKnob_->runAction(GxFadeTo::create(0.5f, dragged ? 255 : 100));
}

void CollectionLayer::updateScrollBar() {
    // During a drag the knob leads and the cards follow, so it isn't written here.
    if (isDraggingScrollBar_)
        return;
    // The inverse of the sum in onTouchMoved: a share of 0.5 on a track of 224 with a knob of 32
    // gives 208 * 0.5 + 16 = 120. At the start content_ stands at 90 and the clamp gives 0. The
    // check of maxScroll_ avoids a division by zero.
    const float share = maxScroll_ > 0 ? std::clamp(-content_->getPosition().y / maxScroll_, 0.0f, 1.0f) : 0;
    const float halfKnob = scrollKnob_->getContentSize().height / 2;
    scrollKnob_->setPositionY((scrollTrack_->getContentSize().height - halfKnob) * share + halfKnob);
}

/// Only about two screens of cards are drawn.
void CollectionLayer::checkWhoIsOnScreen() {
    const float height = screenSize().height;
    for (const GxPointer<GxSprite>& card : cards_) {
        // Card positions are in the space of content_, so it can convert them even for a card
        // without a parent. On a screen 320 high, cards from -160 to 480 count as near.
        const bool isNear = std::abs(content_->convertToWorldSpace(card->getPosition()).y - height / 2) <= height;
        if (isNear && !card->getParent())
            content_->addChild(card, card->getZOrder(), card->getTag());
        else if (!isNear && card->getParent())
            card->removeFromParentAndCleanup(false);
    }
}

// Alerts

void CollectionLayer::addAlertType(AlertType type, const GxNode* node) {
    const Alert alert{type, node->getPosition().y};
    if (std::find(alerts_.begin(), alerts_.end(), alert) == alerts_.end())
        alerts_.push_back(alert);
}

/// Celebrates the completed lines one after the other, and then offers the way to the new models.
void CollectionLayer::viewAllAlert() {
    if (!acceptsTouches()) { // A lesson speaks of the row that the banner would cover.
        gxAfter(this, kSecondsUntilNextLook, &CollectionLayer::viewAllAlert);
        return;
    }
    const auto line = std::find_if(alerts_.begin(), alerts_.end(),
                                   [](const Alert& alert) { return alert.type == AlertType::CompletedLine; });
    if (line != alerts_.end()) {
        // The height is read before erase invalidates the iterator. With two lines waiting,
        // celebrations start at 0 and 2.5 s, and the call at 5 s offers the button if alerts are
        // left.
        displayLineCompleteForRow(line->y);
        alerts_.erase(line);
        gxAfter(this, kSecondsPerCelebration, &CollectionLayer::viewAllAlert);
    } else if (!alerts_.empty() && !alertButton_) {
        displayAlertButton();
    }
}

void CollectionLayer::displayAlertButton() {
    alertButton_ = addSprite(this, "alertButton1.png", {screenSize().width - 20, 20})
                       .z(5)
                       .run(GxRepeatForever::create(GxSequence::create({blinkAlert(0.05f), blinkAlert(0.3f)})));
    taps_.add(alertButton_, &CollectionLayer::viewNextAlert).rank(-1);
}

void CollectionLayer::viewNextAlert() {
    if (alerts_.empty())
        return;
    // An earlier jump still under way would pull content_ towards its own goal.
    content_->stopAllActions();
    // Brings the alert's row to the middle: for a row at 500 on a screen 320 high, content_ goes
    // to 160 - 500 = -340.
    content_->runAction(GxMoveTo::create(0.5f, {0, keepInBounds(screenSize().height / 2 - alerts_.front().y)}));
    removeAlert(alerts_.front());
}

// The parameter must stay a copy: viewNextAlert passes an element of alerts_, and through a
// reference std::remove could overwrite it while still comparing.
void CollectionLayer::removeAlert(Alert alert) {
    alerts_.erase(std::remove(alerts_.begin(), alerts_.end(), alert), alerts_.end());
    if (alerts_.empty())
        discard(alertButton_);
}
