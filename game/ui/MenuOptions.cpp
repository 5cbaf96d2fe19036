#include "ui/MenuOptions.h"

#include "actions/GxActions.h"
#include "addons/GxLocalNotification.h"
#include "audio/GxAudio.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxLayerGradient.h"
#include "graphics/GxSpriteFrameCache.h"
#include "online/RemoteNotification.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "ui/MenuCredits.h"

namespace {

constexpr GxColor4B kBackdropTop{1, 1, 1, 160};
constexpr GxColor4B kBackdropBottom{1, 1, 1, 225};
constexpr float kBackdropFadeSeconds = 0.3f;
constexpr GxColor3B kTitleBarColor{80, 0, 75};
constexpr float kTitleBarHeight = 12;
constexpr GxColor3B kVersionColor{0, 158, 224};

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

const char* flagOf(const std::string& language) {
    for (const auto& [code, picture] : kFlags) {
        if (language == code)
            return picture;
    }
    return kFlags[0].second;
}

const char* switchPicture(bool on) {
    return on ? "switchOn.png" : "switchOff.png";
}

void showSwitch(GxSprite* sprite, bool on) {
    sprite->setDisplayFrame(GxSpriteFrameCache::get()->spriteFrameByName(switchPicture(on)));
}

HUDLayer* factoryHud() {
    const MainGameLayer* factory = Player::get()->getMainGameLayer();
    return factory ? factory->getMainHud() : nullptr;
}

/// Cancels them, and schedules them again while notifications are on.
void refreshOnlineEventNotifications() {
    const RHDict event = EventManager::get()->getCurrentOnlineEvent();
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
    if (HUDLayer* hud = factoryHud())
        hud->hideAllButDonuts();
    Player::get()->addPopupWindow(this, 0);

    GxLayer* backdrop = GxLayerGradient::create(kBackdropTop, kBackdropBottom);
    backdrop->setOpacity(0);
    backdrop->runAction(GxFadeIn::create(kBackdropFadeSeconds));
    addChild(backdrop, -1);

    drawBox();
    drawButtons();
    drawLanguageFlag();
    drawSocialIcon();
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
    dialogBox_ = GxSpriteExt::useAliasTexParams(addIcon("dialogBox1.png", {0.5f, 0.5f}, kBoxScale));
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(dialogBox_);
    shadow->setOpacity(230);
    shadow->setPosition({2, -2});

    const GxSize box = dialogBox_->getContentSize();
    const GxSize barSize{box.width - 4, kTitleBarHeight};
    GxSprite* bar = GxSprite::createOrEmpty("whiteSquare.png", {{}, barSize});
    bar->setColor(kTitleBarColor);
    bar->setPosition({box.width * 0.5f, box.height - 8});
    dialogBox_->addChild(bar);

    GxSprite* title =
        GxSpriteExt::useAliasTexParams(GxLabelTTFUtil::createWithSize16(GxLocalize("title_menu_options")));
    title->setScale(0.5f);
    title->setPosition(barSize.center());
    GxSpriteExt::makeShadowSprite(title);
    bar->addChild(title);

    closeButton_ = GxSprite::createOrEmpty("closeButton.png");
    closeButton_->setScale(0.5f);
    closeButton_->setPosition({barSize.width - 5, barSize.height - 6});
    bar->addChild(closeButton_);

    const float barY = bar->getPosition().y;
    soundSwitch_ = drawSwitch("lbl_menu_options_sound", barY - 12, Player::get()->generalSoundIsOn());
    notificationSwitch_ =
        drawSwitch("lbl_menu_options_notifications", barY - 22, Player::get()->generalNotificationIsOn());
}

GxSprite* MenuOptions::drawSwitch(const char* captionKey, float y, bool on) {
    const float width = dialogBox_->getContentSize().width;
    const float fontSize = 12 * Player::get()->getFontSizeMultiplier("MenuSwitches");
    if (GxSprite* caption = GxSpriteExt::useAliasTexParams(GxLabelTTFUtil::create(GxLocalize(captionKey), fontSize))) {
        caption->setAnchorPoint({1, 0.5f});
        caption->setScale(0.5f);
        caption->setPosition({width * 0.72f, y});
        dialogBox_->addChild(caption);
    }

    GxSprite* control = GxSprite::createOrEmpty(switchPicture(on));
    control->setScale(0.25f);
    control->setPosition({width * 0.85f, y});
    dialogBox_->addChild(control);
    return control;
}

void MenuOptions::drawButtons() {
    constexpr float kFontSize = 8;
    const auto place = [this](GxSprite* button, float heightInBox, float captionScale) {
        const GxSize box = dialogBox_->getContentSize();
        button->setPosition({box.width * 0.5f, box.height * heightInBox});
        button->setScale(0.7f);
        if (GxNode* caption = button->getChildByTag(GxSpriteExt::kCaptionTag))
            caption->setScale(captionScale);
        dialogBox_->addChild(button);
        return button;
    };
    rateButton_ = place(GxSpriteExt::makeButton(GxLocalize("btn_menu_options_rate_game"), kFontSize, "greenButton.png"),
                        0.55f, 0.75f);
    problemReportButton_ = place(GxSpriteExt::makeButtonWithFrameSprite(GxLocalize("btn_menu_options_problem_report"),
                                                                        kFontSize, "orangeButton.png"),
                                 0.35f, 0.75f);
    creditsButton_ =
        place(GxSpriteExt::makeButton(GxLocalize("btn_menu_options_credits"), kFontSize, "blueButton.png"), 0.15f, 1);
}

void MenuOptions::drawLanguageFlag() {
    languageFlag_ = addIcon(flagOf(Player::get()->getLanguage()), {0.85f, 0.2f}, 1.5f);
    GxSpriteExt::makeShadowSprite(GxSpriteExt::useAliasTexParams(languageFlag_));
    addCaption(languageFlag_, GxLocalize("btn_menu_options_language"), /*fontSize*/ 8, /*y*/ -10, /*scale*/ 0.8f);
}

void MenuOptions::drawSocialIcon() {
    socialIcon_ = addIcon("facebookPixelIcon.png", {0.85f, 0.7f}, kIconScale);
    GxSpriteExt::makeShadowSprite(socialIcon_);

    const RHDict words = RHDict::create();
    words.setString("content", GxLocalize("msg_menu_options_like_us"));
    words.setString("type", "text");
    GxSprite* bubble = CustomerManager::get()->getBubbleContentForDic(words.data(), socialIcon_);
    if (!bubble)
        return;
    bubble->setScale(0.3f);
    bubble->setPosition({15, 25});
    bubble->setFlipX(true);
    GxSpriteExt::upscaleOwnTextureRect(bubble);
    bubble->stopAllActions(); // Else it would remove itself.
    GxSpriteExt::makeButtonScaleToAttract(bubble);
}

void MenuOptions::drawVersion() {
    GxSprite* label = GxLabelTTFUtil::createWithSize8("V." + PlatformInterface::appVersionString() + "/" +
                                                      PlatformInterface::appVersionCodeString());
    label->setColor(kVersionColor);
    label->setAnchorPoint({0, 0});
    label->setPosition({2, 2});
    addChild(label);
}

GxSprite* MenuOptions::addIcon(const std::string& picture, GxPoint place, float scale) {
    const GxSize screen = GxDirector::get()->getWinSize();
    GxSprite* icon = GxSprite::createOrEmpty(picture);
    icon->setPosition({screen.width * place.x, screen.height * place.y});
    icon->setScale(scale);
    addChild(icon);
    return icon;
}

void MenuOptions::addCaption(GxSprite* icon, const std::string& text, float fontSize, float y, float scale,
                             GxSize boxFactor) {
    const GxSize size = icon->getContentSize();
    GxNode* caption =
        Player::get()->getColoredLabelWithString(text, {size.width * boxFactor.width, size.height * boxFactor.height},
                                                 GxTextAlignment::Center, fontSize, kGxWhite, /*shadow*/ true);
    caption->setPosition({size.width * 0.5f, y});
    caption->setScale(scale);
    icon->addChild(caption);
}

// Coming and going

void MenuOptions::onEnter() {
    GxNode::onEnter(); // Without the back key.
    touchCapture_.capture();
}

void MenuOptions::onExit() {
    touchCapture_.release();
    RHMenuNode::onExit();
}

void MenuOptions::cleanup() {
    locker_.unlock();
    RHMenuNode::cleanup();
}

void MenuOptions::exitMenu() {
    if (HUDLayer* hud = factoryHud())
        hud->restoreAllBar();
    removeFromParent();
}

// The controls

void MenuOptions::onTouchEnded(const GxTouch& touch) {
    // The first press forbids clicks, so of two controls that overlap only the first one counts.
    const auto tap = [&](GxSprite* control, void (MenuOptions::*action)()) {
        if (GxSpriteExt::doStandardCheck(control, touch))
            GxSpriteExt::validateButton(control, this, action);
    };
    tap(socialIcon_, &MenuOptions::validateFBButton);
    tap(cloudBackupIcon_, &MenuOptions::validateUpLoad);
    tap(migrateIcon_, &MenuOptions::validateMigrate);
    if (GxSpriteExt::doCloseButtonCheck(closeButton_, touch)) {
        GxAudio::get()->playEffect("click.mp3");
        GxSpriteExt::validateButton(closeButton_, this, &MenuOptions::exitMenu);
    }
    tap(soundSwitch_, &MenuOptions::toggleSound);
    tap(notificationSwitch_, &MenuOptions::toggleNotif);
    tap(rateButton_, &MenuOptions::validateRateThisGame);
    tap(problemReportButton_, &MenuOptions::validateProblemReport);
    tap(creditsButton_, &MenuOptions::validateCreditsButton);
    tap(languageFlag_, &MenuOptions::validateLanguageButton);
    tap(socialLoginLabel_, &MenuOptions::validateLogOut);
    tap(gameServiceSignInIcon_, &MenuOptions::validateGooglePlayLogin);
    tap(gameServiceSignOutIcon_, &MenuOptions::validateGooglePlayLogout);
    if (GameManager::get()->isLogin())
        tap(profileIcon_, &MenuOptions::validateProfile);
}

void MenuOptions::toggleSound() {
    Player* player = Player::get();
    const bool on = !player->generalSoundIsOn();
    player->setGeneralSoundIsOn(on);
    player->setShallSavePlayerData(true);
    player->setBackgroundMusicVolume(on ? 1 : 0);
    GxAudio::get()->setEffectsVolume(on ? 1 : 0);
    showSwitch(soundSwitch_, on);
}

void MenuOptions::toggleNotif() {
    Player* player = Player::get();
    const bool on = !player->generalNotificationIsOn();
    player->setGeneralNotificationIsOn(on);
    player->setShallSavePlayerData(true);
    if (!on) {
        for (const char* type : kReminderTypes)
            GxLocalNotification::cancelAllWithType(type, "daveruruVidod.mp3");
    }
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
    EventManager::get()->displayCustomOffer("supportPage");
}

void MenuOptions::validateLanguageButton() {
    EventManager::get()->displayCustomOffer("languagePage");
}

void MenuOptions::validateCreditsButton() {
    MenuCredits::create();
}
