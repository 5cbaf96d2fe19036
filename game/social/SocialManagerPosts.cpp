// Settings: `facebook_picture_server`, `facebook_app_link` and `download_link`.

#include "social/SocialManager.h"

#include "actions/GxActions.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "social/SocialRequest.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"
#include "ui/ListPanel.h"
#include "ui/Palette.h"

namespace {

constexpr const char* kGameIcon = "/imagesDino/RevhavenIcon4.png";
constexpr int kLabelTag = 2;

// The two parts are joined as they are, so the path has to begin with a slash, as kGameIcon does.
std::string addressOf(const std::string& picturePath) {
    return GxSettings::get("facebook_picture_server", "http://pictures.tulvex.example") + picturePath;
}

bool hasCodeToShare() {
    return GameManager::get()->referalCodeIsActivated() && GameManager::get()->isCurrentUserValid();
}

// The text behind the key gets the code as its only argument.
std::string withCode(const char* key) {
    return gxFormatText(GxLocalize(key), GameManager::get()->getReferalCodeString());
}

void advertiseReward(GxSprite* button) {
    Player* player = Player::get();
    const std::string reward =
        gxFormatText(GxLocalize("lbl_facebook_manager_get_free"), player->getFacebookConnectReward());
    addColoredText(button, reward, 8, ofParent(0.5f, 0.3f), 2 * button->getContentSize().width, {kBrightGreen})
        .z(1)
        .tag(kLabelTag)
        .scale(0.75f);
    gxAfter(button, 0, [button] { GxSpriteExt::makeButtonScaleToAttract(button); }); // Its owner scales it first.
    // Up by 2 and down by 2, half a second each, so the arrow is back at its start after every
    // second and doesn't drift.
    addSprite(button, "greenArrow.png", ofParent(0.5f, 2))
        .run(GxRepeatForever::create(
            GxSequence::create({GxMoveBy::create(0.5f, {0, 2}), GxMoveBy::create(0.5f, {0, -2})})));
}

} // namespace

// The reward is advertised until postStartPlaying has set the flag. A button that already exists
// isn't changed by that; it has to be made again.
GxSprite* SocialManager::getFacebookConnectButton() {
    GxSprite* button = GxSprite::createOrEmpty("blueButton.png");
    button->setScale(0.85f);
    button->setColor(ListPanel::kSideButtonShade);
    const float captionHeight = connectedMoreThanOnce_ ? 0.5f : 0.68f; // Above the reward.
    addLabel(button, GxLocalize("btn_scrolling_facebook_connect"), 12, ofParent(0.5f, captionHeight))
        .z(1)
        .tag(kLabelTag)
        .shadow()
        .scale(0.5f);
    if (!connectedMoreThanOnce_)
        advertiseReward(button);
    return button;
}

// Posts to the player's own feed, with the picture's address as the link. It doesn't look for a
// session itself, so callers that need one call ensureConnected first.
void SocialManager::postOnFeed(const std::string& picturePath, const std::string& message,
                               std::function<void(bool)> answered) {
    const RHDict post = RHDict::create();
    post.setString("app_id", getSharedAppId());
    post.setString("link", addressOf(picturePath));
    post.setString("message", message);
    // Most posts pass no callback, and calling an empty std::function throws. Both outcomes of the
    // request go through this check.
    const auto tell = [answered = std::move(answered)](bool isPosted) {
        if (answered)
            answered(isPosted);
    };
    SocialRequest::createForGraphPath(
        "me/feed", post, GxHttpMethod::Post, [=](GxDictionary*) { tell(true); }, [=] { tell(false); });
}

// Every call pays the reward: the flag is set here but not tested, so the caller decides whether
// it is due.
void SocialManager::postStartPlaying() {
    Player* player = Player::get();
    connectedMoreThanOnce_ = true;
    player->setShallSaveSocialData(true);
    player->addCash(player->getFacebookConnectReward());
    reportCashGain(player->getFacebookConnectReward(), "facebook connect reward");
    // With cheats on the player keeps the reward, and only the post is left out.
    if (player->cheatAreOn())
        return;
    // The referral text is used only when there is a code to put into it.
    postOnFeed(kGameIcon,
               hasCodeToShare() ? withCode("msg_facebook_start_body_referral") : GxLocalize("msg_facebook_start_body"));
}

void SocialManager::postShareReferalCode() {
    const bool shallConnect = Player::get()->shallConnectToSocialPlatform();
    gxLog("***shallConnectToSocialPlatform = %i", shallConnect);
    // Without a connection nothing is shared and no event is logged, and unlike postOnFacebookWall
    // this shows no prompt.
    if (!shallConnect)
        return;
    GameManager* backend = GameManager::get();
    shareLink(GxSettings::get("facebook_app_link", "https://social.example/dinoworks"), addressOf(kGameIcon),
              gxFormatText(GxLocalize("msg_facebook_referral_body"), backend->getReferalCodeString(),
                           backend->getCurrentUserNickname()));
    // Logged once sharing has been started. No callback is passed, so the event doesn't tell
    // whether the player went through with it.
    backend->logGameEvent("FriendCodeSharedBy" + getBuildAnalyticsPostfixLower());
}

// The picture is a full address, not a path on the picture server; an empty one is replaced by the
// game's icon. The code is added to the text only when it can be shared.
void SocialManager::postOnFacebookWall(const std::string& text, const std::string& picture) {
    if (Player::get()->shallConnectToSocialPlatform()) {
        shareLink(GxSettings::get("download_link", "https://tulvex.example/download"),
                  picture.empty() ? addressOf(kGameIcon) : picture,
                  hasCodeToShare() ? text + withCode("msg_facebook_post_on_wall_body") : text);
    } else {
        Player::get()->addPopupWindow(EventPrompt::createForNeedSocialLogin(), 0);
    }
    // Logged on both branches, so the event also counts attempts that ended at the login prompt.
    GameManager::get()->logGameEvent("POSTMESSAGEON" + getBuildAnalyticsPostfix());
}

void SocialManager::postLevelUp() {
    postOnFeed("/imagesDino/facebookLevelUpIcon.png",
               gxFormatText(GxLocalize("msg_facebook_level_up_body"), Player::get()->getGeneralPlayerLevel(),
                            BrandManager::get()->getBrandName()));
    GameManager::get()->logGameEvent("POSTLEVELUPON" + getBuildAnalyticsPostfix());
}

// The index picks both the picture and the description: 7 gives facebookNewDinoIcon7.png, so the
// picture server needs a file for each car that is posted.
void SocialManager::postNewCarDiscovered(int index) {
    ensureConnected();
    postOnFeed(gxFormat("/imagesDino/facebookNewDinoIcon%i.png", index),
               CarLockManager::get()->getDescriptionStringForCarIndex(index));
}

void SocialManager::postNewWorkerDiscovered(const RHDict& worker) {
    ensureConnected();
    // Only a crafted one has it.
    const RHDict model = worker.hasDictionary("workerModelData") ? worker.getDictionaryEx("workerModelData") : worker;
    postOnFeed(kGameIcon, model.getLocalizedString("infoText"));
}

// The order of the figures is part of the contract with the translated text: cars produced,
// employees, then coins. This is the one post here that passes its outcome on to the caller.
void SocialManager::postFinancialResult(GxDictionary* report, std::function<void(bool)> answered) {
    const RHDict figures = report;
    postOnFeed("/images/facebookFinancialResult.png",
               gxFormatText(GxLocalize("msg_facebook_financial_body"), figures.getInt("carProduction"),
                            figures.getInt("nbOfEmployee"), figures.getInt("coinResult")),
               std::move(answered));
}
