/*
 * Builds the options screen and carries out its controls. createAndShow makes the window and
 * drawMenu adds the parts in order, from the dimmed backdrop to the tutorial, registering each
 * control in taps_ with the member function it calls. The two switches change a setting in Player,
 * mark the player's data for saving, apply the change at once and swap their picture. The other
 * controls hand over to Player, EventManager or the credits window.
 */
#include "ui/MenuOptions.h"

#include "actions/GxActions.h"
#include "addons/GxLocalNotification.h"
#include "audio/GxAudio.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "factory/FactoryHud.h"
#include "graphics/GxLayerGradient.h"
#include "graphics/GxSpriteFrameCache.h"
#include "online/RemoteNotification.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/MenuCredits.h"

namespace {

// The fourth number is the opacity: the backdrop is darker at the bottom, 225, than at the top,
// 160.
constexpr GxColor4B kBackdropTop{1, 1, 1, 160};
constexpr GxColor4B kBackdropBottom{1, 1, 1, 225};
constexpr float kBackdropFadeSeconds = 0.3f;
constexpr float kTitleBarHeight = 12;
constexpr GxColor3B kVersionColor{0, 158, 224};

// The kinds of local notification that are cancelled when the player switches notifications off. A
// new kind must be added here, or those already scheduled would still appear.
constexpr const char* kReminderTypes[] = {"breeding", "research", "donuts", "allCarAreSold", "missYou"};

/// The first is for languages without a flag of their own.
constexpr std::pair<const char*, const char*> kFlags[] = {
    {"en", "interfaceLanguageEnglishFlag.png"},
    {"fr", "interfaceLanguageFrenchFlag.png"},
    {"it", "interfaceLanguageItalianFlag.png"},
    {"es", "interfaceLanguageSpanishFlag.png"},
    {"de", "interfaceLanguageGermanFlag.png"},
    {"vn", "interfaceLanguageVietnameseFlag.png"},
    {"ar", "interfaceLanguageArabicFlag.png"},
    {"cn", "interfaceLanguageChineseFlag.png"},
    {"nl", "interfaceLanguageDutchFlag.png"},
    {"id", "interfaceLanguageIndonesianFlag.png"},
    {"jp", "interfaceLanguageJapaneseFlag.png"},
    {"kr", "interfaceLanguageKoreanFlag.png"},
    {"pt", "interfaceLanguagePortugueseFlag.png"},
    {"ru", "interfaceLanguageRussianFlag.png"},
    {"th", "interfaceLanguageThaiFlag.png"},
    {"tr", "interfaceLanguageTurkishFlag.png"},
    {"tw", "interfaceLanguageTraditionalChineseFlag.png"},
};

// Compares with each entry in turn; an unknown or empty language gets the English flag.
const char* flagOf(const std::string& language) {
    for (const auto& [code, picture] : kFlags) {
        if (language == code)
            return picture;
    }
    return kFlags[0].second;
}

// The name serves twice, for making the sprite and for finding its frame in the cache, so both
// pictures must be known to the cache under these names.
const char* switchPicture(bool on) {
    return on ? "switchOn.png" : "switchOff.png";
}

void showSwitch(GxSprite* sprite, bool on) {
    sprite->setDisplayFrame(GxSpriteFrameCache::get()->spriteFrameByName(switchPicture(on)));
}

/// Cancels them, and schedules them again while notifications are on.
void refreshOnlineEventNotifications() {
    const RHDict event = EventManager::get()->getCurrentOnlineEvent();
    // Without a current event, or when it brings no notifications, there is nothing to renew.
    if (!event.data() || event.getArrayEx("notification").count() == 0)
        return;
    EventManager::get()->scheduleNotification(event.getArray("notification"), event.getString("startDate"),
                                              event.getString("eventIdentifier"));
}

} // namespace

void MenuOptions::createAndShow() {
    MenuOptions* menu = gxCreate<MenuOptions>();
    GameManager::get()->logNavigationEvent("GAMEOPTIONS_MENU");
    menu->drawMenu();
}

// Building

void MenuOptions::drawMenu() {
    // Undone by restoreHud in exitMenu, so the window has to be closed through that method.
    hideHudButDonuts();
    Player::get()->addPopupWindow(this, 0);

    GxLayer* backdrop = GxLayerGradient::create(kBackdropTop, kBackdropBottom);
    // Starts invisible for the fade; the negative order in addChild keeps it behind the box and
    // the icons.
    backdrop->setOpacity(0);
    backdrop->runAction(GxFadeIn::create(kBackdropFadeSeconds));
    addChild(backdrop, -1);

    drawBox();
    drawButtons();
    drawLanguageFlag();
    drawSocialIcon();
    // Cloud backup needs both a user and a connection, while the profile icon below asks only for
    // a login.
    if (GameManager::get()->getCurrentUser() && PlatformInterface::isConnectedToNet())
        drawCloudIcons();
    if (GameManager::get()->isLogin())
        drawProfileIcon();
    drawVersion();
    drawSocialLoginLabel();
    drawGooglePlayButtons();
    passTutorial("menuOptionTutorial");
}

void MenuOptions::drawBox() {
    // What is added to the box is scaled with it and placed in its own points. A switch at 0.25 is
    // shown at 0.25 * 2 = 0.5, and a button at 0.7 appears at 1.4.
    dialogBox_ = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(kBoxScale).softShadow();
    GxSprite* bar = addTitleStrip(dialogBox_, kTitleBarHeight);
    addLabel(bar, GxLocalize("title_menu_options"), 16, centered()).scale(0.5f).shadow();
    GxSprite* close = addSprite(bar, "closeButton.png", ofParent(1, 1) + GxPoint{-6, -6}).scale(0.5f);
    taps_.add(close, &MenuOptions::exitMenu).asCloseButton().sound("click.mp3");

    // The rows hang from the title bar, 13 and 23 points below it. That is 10 points from row to
    // row, or 20 on the screen; a third switch would continue at 33.
    const float barY = bar->getPosition().y;
    soundSwitch_ = drawSwitch("lbl_menu_options_sound", barY - 13, Player::get()->generalSoundIsOn());
    taps_.add(soundSwitch_, &MenuOptions::toggleSound);
    notificationSwitch_ =
        drawSwitch("lbl_menu_options_notifications", barY - 23, Player::get()->generalNotificationIsOn());
    taps_.add(notificationSwitch_, &MenuOptions::toggleNotif);
}

GxSprite* MenuOptions::drawSwitch(const char* captionKey, float y, bool on) {
    const float width = dialogBox_->getContentSize().width;
    const float fontSize = 12 * Player::get()->getFontSizeMultiplier("MenuSwitches");
    // Anchored at its right end, the caption grows to the left, so a long translation doesn't run
    // into the switch.
    addLabel(dialogBox_, GxLocalize(captionKey), fontSize, {width * 0.72f, y}).anchor(1, 0.5f).scale(0.5f);
    return addSprite(dialogBox_, switchPicture(on), {width * 0.85f, y}).scale(0.25f);
}

void MenuOptions::drawButtons() {
    // The last argument is the height as a share of the box. The three buttons stand 0.2 apart,
    // from 0.55 down to 0.15.
    const auto draw = [this](const char* picture, const std::string& text, float heightInBox) {
        return addButton(dialogBox_, picture, text, 7, ofParent(0.5f, heightInBox)).scale(0.7f).get();
    };
    taps_.add(draw("greenButton.png", GxLocalize("btn_menu_options_rate_game"), 0.55f),
              &MenuOptions::validateRateThisGame);
    taps_.add(draw("orangeButton.png", GxLocalize("btn_menu_options_problem_report"), 0.35f),
              &MenuOptions::validateProblemReport);
    taps_.add(draw("blueButton.png", GxLocalize("btn_menu_options_credits"), 0.15f),
              &MenuOptions::validateCreditsButton);
}

void MenuOptions::drawLanguageFlag() {
    GxSprite* flag = addSprite(this, flagOf(Player::get()->getLanguage()), ofScreen(0.85f, 0.2f)).scale(1.5f).shadow();
    addCaption(flag, GxLocalize("btn_menu_options_language"), /*fontSize*/ 8, /*y*/ -5, /*scale*/ 0.8f);
    taps_.add(flag, &MenuOptions::validateLanguageButton);
}

void MenuOptions::drawSocialIcon() {
    GxSprite* icon = addSprite(this, "facebookPixelIcon.png", ofScreen(0.85f, 0.7f)).scale(kIconScale).shadow();
    taps_.add(icon, &MenuOptions::validateFBButton).rank(kBeforeTheBox);

    // Describes the speech bubble in the form that CustomerManager reads: the kind of content and
    // the words.
    const RHDict words = RHDict::create();
    words.setString("content", GxLocalize("msg_menu_options_like_us"));
    words.setString("type", "text");
    GxSprite* bubble = CustomerManager::get()->getBubbleContentForDic(words.data(), icon);
    // The bubble is only decoration; without it the icon still works, as its tap is already
    // registered.
    if (!bubble)
        return;
    bubble->setScale(0.3f);
    bubble->setPosition({12, 22});
    bubble->setFlipX(true);
    GxSpriteExt::upscaleOwnTextureRect(bubble);
    bubble->stopAllActions(); // Else it would remove itself.
    // Has to follow stopAllActions, which would end this movement as well.
    GxSpriteExt::makeButtonScaleToAttract(bubble);
}

void MenuOptions::drawVersion() {
    // Version 1.2 with code 34 reads "V.1.2/34".
    const std::string version =
        "V." + PlatformInterface::appVersionString() + "/" + PlatformInterface::appVersionCodeString();
    addLabel(this, version, 8, {2, 2}).anchor(0, 0).color(kVersionColor);
}

void MenuOptions::addCaption(GxSprite* icon, const std::string& text, float fontSize, float y, float scale,
                             float widthFactor) {
    // The caption may be wider than its icon: with the default factor of 8, an icon 20 points wide
    // has its text centred at 10 and up to 160 wide.
    const float width = icon->getContentSize().width;
    addColoredText(icon, text, fontSize, {width * 0.5f, y}, width * widthFactor).scale(scale);
}

// The controls

void MenuOptions::exitMenu() {
    // Brings back what drawMenu hid, before the window itself closes.
    restoreHud();
    PopupWindow::exitMenu();
}

void MenuOptions::toggleSound() {
    Player* player = Player::get();
    // The new state is the opposite of the stored one, not of the picture, so the switch follows
    // the setting.
    const bool on = !player->generalSoundIsOn();
    player->setGeneralSoundIsOn(on);
    player->setShallSavePlayerData(true);
    // Music and effects have separate volumes, and the one switch sets both to full or to nothing.
    player->setBackgroundMusicVolume(on ? 1 : 0);
    GxAudio::get()->setEffectsVolume(on ? 1 : 0);
    showSwitch(soundSwitch_, on);
}

void MenuOptions::toggleNotif() {
    Player* player = Player::get();
    const bool on = !player->generalNotificationIsOn();
    player->setGeneralNotificationIsOn(on);
    player->setShallSavePlayerData(true);
    // Reminders are only cancelled here; switching on again doesn't bring back those already
    // cancelled.
    if (!on) {
        for (const char* type : kReminderTypes)
            GxLocalNotification::cancelAllWithType(type, "daveruruVidod.mp3");
    }
    // Must come after the new setting is stored, because whether the event's notifications are
    // scheduled again depends on it. It runs in both directions: switching off has to cancel them.
    refreshOnlineEventNotifications();
    if (on)
        game::RemoteNotification::setRemoteNotificationsEnabled(true);
    showSwitch(notificationSwitch_, on);
}

void MenuOptions::validateRateThisGame() {
    Player::get()->rateApplication();
}

void MenuOptions::validateFBButton() {
    Player::get()->validateFBButton();
}

void MenuOptions::validateProblemReport() {
    // The support page is opened like an offer, by its identifier; the language page works the
    // same way.
    EventManager::get()->displayCustomOffer("supportPage");
}

void MenuOptions::validateLanguageButton() {
    EventManager::get()->displayCustomOffer("languagePage");
}

void MenuOptions::validateCreditsButton() {
    // The result isn't needed, since init has already added the window to the player's popups.
    MenuCredits::create();
}
