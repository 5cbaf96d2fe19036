/*
 * Shows the current level's quests as a column of cards and passes taps on to them. While it is
 * open the music is lower, and the quest manager holds a weak reference to it. Both closing ways,
 * the button and the back key, go through eraseObject, which clears that reference. The volume is
 * put back in onExit instead, which also runs when the window is taken away with its parent.
 */
#include "quests/QuestMenu.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "platform/AdsService.h"
#include "player/Player.h"
#include "quests/QuestCard.h"
#include "quests/QuestManager.h"
#include "quests/TutorialMenu.h"
#include "ui/Layout.h"

namespace {

constexpr const char* kTutorial = "quest";
constexpr GxColor3B kYellow{255, 226, 110};
// Also the mark by which onExit knows that the volume is still the one set here.
constexpr float kMusicVolume = 0.2f;
constexpr float kMusicVolumeOfHub = 0.6f;
constexpr float kFirstCardDepth = 35;
constexpr float kSecondsBetweenNewCards = 0.7f;

// A centre of 100, 50 and a side of 20 give a square whose corner is at 90, 40.
GxRect squareAround(GxPoint center, float side) {
    return {center.x - side / 2, center.y - side / 2, side, side};
}

} // namespace

QuestMenu* QuestMenu::create() {
    return gxCreate<QuestMenu>();
}

bool QuestMenu::init() {
    Player* player = Player::get();
    player->setBackgroundMusicVolume(kMusicVolume);
    drawFrame();
    for (int index = 0; index < QuestManager::get()->getNumberOfQuest(); ++index)
        callQuest(index);
    QuestManager::get()->setActiveQuestMenu(this);
    if (!player->isTutorialFinished(kTutorial))
        player->addPopupWindowDelayed(TutorialMenu::create(kTutorial, 0, this), 1);
    return true;
}

void QuestMenu::drawFrame() {
    // The window's origin is the middle of the lower edge, so the dark background has to go half a
    // screen back to the left to cover all of it.
    setPosition(ofScreen(0.5f, 0));
    addAt(this, GxSpriteExt::createDarkBackground(), ofScreen(-0.5f, 0)).z(-1);
    background_ =
        addSprite(this, "rankingMenuBackground.png", {0, 0}).anchor(0.5f, 0).scale(2).color({140, 100, 225}).shadow();
    addAt(background_, Player::get()->makeRayOfLight(), centered()).z(-1);
    HDLabelTTF* title =
        addLabel(background_, GxLocalize("title_quest_epic_quest"), 16, ofParent(0.5f, 0.92f) + GxPoint{0, 2})
            .scale(0.5f)
            .color(kYellow)
            .shadow({0, -2})
            .z(1);
    GxSpriteExt::makeSpriteBlink(title, kYellow, kGxWhite, 6, 0.15f);
    taps_.add(addSprite(background_, "closeButton.png", ofParent(0.94f, 0.935f)).scale(0.75f), &QuestMenu::eraseObject)
        .asCloseButton()
        .sound("click.mp3");
}

// The cards are drawn at half size, so half the texture's height is the step from one to the next:
// with a height of 100 they sit 35, 85 and 135 below the top of the background.
void QuestMenu::callQuest(int index) {
    QuestCard* card = QuestCard::create(index);
    const GxPoint place =
        ofParent(0.5f, 1).within(*background_) - GxPoint{0, kFirstCardDepth + index * (card->getTextureHeight() / 2)};
    addAt(background_, card, place).scale(0.5f);
    taps_.add(card->getBg(), [this, card] { selectCard(card); })
        .when([card] { return card->getIsClickable(); })
        .withoutPress();

    // A new card starts below the background's lower edge and bounces up to its place, each 0.7
    // seconds after the one before: index 2 waits 1.4 seconds. It is then marked as seen, so the
    // next opening shows it in place at once.
    if (QuestManager::get()->isQuestNew(index)) {
        card->setPositionY(-card->getTextureHeight());
        card->runAction(GxSequence::create(
            {GxDelay::create(index * kSecondsBetweenNewCards), GxEase::bounceOut(GxMoveTo::create(0.8f, place))}));
        QuestManager::get()->setQuestAsNotNew(index);
    }
}

void QuestMenu::selectCard(QuestCard* card) {
    GxSpriteExt::validateButton(card->getGreenButton(), card, &QuestCard::hasBeenSelected);
}

void QuestMenu::onTouchEnded(const GxTouch& touch) {
    // Buttons and cards come first; the corners get only a tap that hit none of them, and only
    // with cheats on.
    if (!taps_.tap(touch) && Player::get()->cheatAreOn())
        tapCheatCorners(touch.location);
}

// The upper right corner completes the whole level, the left edge wins the running quest. A tap
// elsewhere returns early and leaves the window open.
void QuestMenu::tapCheatCorners(GxPoint location) {
    if (squareAround(ofScreen(0.9f, 0.9f), 50).containsPoint(location))
        QuestManager::get()->questLevelCompleted();
    else if (squareAround(ofScreen(0, 0.8f), 100).containsPoint(location))
        QuestManager::get()->questSuccessed();
    else
        return;
    GxAudio::get()->playEffect("click.mp3");
    eraseObject();
}

void QuestMenu::eraseObject() {
    QuestManager::get()->setActiveQuestMenu(nullptr);
    // Names the base class because this class's own exitMenu calls eraseObject, and the two would
    // call each other without end.
    PopupWindow::exitMenu();
}

/// Not when it closes: an accepted quest takes the whole hub away.
void QuestMenu::onExit() {
    if (GxAudio::get()->getMusicVolume() == kMusicVolume) // What comes next may have set its own.
        GxAudio::get()->setMusicVolume(kMusicVolumeOfHub);
    PopupWindow::onExit();
}

void QuestMenu::exitMenu() {
    // Closes first, so the ad comes after the window has gone; nothing below uses its members.
    eraseObject();
    if (AdsService::get()->isShowInterstitialPackage(AdsService::kRegularPackage))
        AdsService::get()->showInterstitial("QuestMenu");
}

void QuestMenu::performTutorialActionByName(const std::string&) {
    gxLog("QuestMenu::performTutorialActionByName() does not support any action.");
}
