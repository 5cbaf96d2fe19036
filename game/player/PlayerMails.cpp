// Settings: `support_mail`, `club_mail`, `download_link`, `package_name`, `store_app_link` and `store_web_link`.

#include "player/Player.h"

#include "addons/GxMailComposer.h"
#include "addons/GxMessageComposer.h"
#include "base/GxSafeName.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "platform/OneSignalService.h"
#include "platform/PlatformInterface.h"
#include "player/SpendingTier.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"

namespace {

/// Shows the no-mail prompt when the answer is no.
bool checkCanSendMail(Player& player, int promptZOffset) {
    if (GxMailComposer::canSendMail())
        return true;
    // The offset comes from the caller: 1 for the referral mail and 0 for the reports.
    player.addPopupWindow(EventPrompt::createForNoMail(), promptZOffset);
    return false;
}

// Opens the composer with an HTML body. Without a recipient none is set, which leaves the choice
// to the player, as the referral mail does.
void showMail(const std::string& subject, const std::string& htmlBody, const std::string& recipient = {}) {
    const auto mail = GxMailComposer::create();
    mail->setSubject(subject);
    mail->setMessageBody(htmlBody, /*isHTML*/ true);
    if (!recipient.empty())
        mail->addRecipient(recipient);
    mail->show();
}

std::string playTimeText(const Player& player) {
    // Read once, so that both arguments below are the same moment.
    const double now = PlatformInterface::getCurrentTime();
    return player.getLocalizedStringForStartDate(now, EventManager::get()->getFullTimeSpent(), {}, false, now);
}

std::string versionText() {
    return "V." + PlatformInterface::appVersionString();
}

// Takes keys, not texts: both are translated here, because sendReportMailForCategory passes its
// arguments on as they are.
void sendReport(Player& player, const char* subjectKey, const char* firstLineKey) {
    player.sendReportMailForCategory(GxLocalize(subjectKey), GxLocalize(firstLineKey));
}

} // namespace

// Puts together a report from the player's state and opens it in the mail composer. When the
// device can't send mail, nothing is built and the player sees a prompt instead. The subject and
// first line must already be translated.
void Player::sendReportMailForCategory(const std::string& subject, const std::string& firstLine) {
    if (!checkCanSendMail(*this, 0))
        return;
    const std::string userId = GameManager::get()->getCurrentUserId();
    // The values fill the translated text in this order, so a change here needs the same change in
    // each translation. The user id is given twice, after the cheater probability and at the end.
    const std::string body = gxFormatText(
        GxLocalize("msg_send_report_mail_for_category_body"), firstLine, generalPlayerLevel_, generalCashValue_,
        generalDonutValue_, generalFuelValue_, checkCheaterProbability(), userId, OneSignalService::get()->getUserId(),
        SocialManager::get()->getPlayerID(), playTimeText(*this), versionText(), PlatformInterface::platformName(),
        PlatformInterface::systemVersion(), spendingTierOf(dollarSpent_).letter, dollarSpent_, userId);

    // With the subject Bug and the nickname Ann this becomes [RHSW Bug] Ann; without a nickname it
    // ends at the bracket.
    std::string fullSubject = "[RHSW " + subject + ']';
    if (const std::string nickname = GameManager::get()->getCurrentUserNickname(); !nickname.empty())
        fullSubject += ' ' + nickname;
    showMail(fullSubject, body, GxSettings::get("support_mail", "support@tulvex.example"));
}

void Player::sendReportMail() {
    sendReport(*this, "msg_send_report_mail_subject", "msg_send_report_mail_first_line");
}

void Player::sendReportMailEvent() {
    sendReport(*this, "msg_send_report_mail_event_subject", "msg_send_report_mail_event_first_line");
}

void Player::sendReportMailData() {
    sendReport(*this, "msg_send_report_mail_data_subject", "msg_send_report_mail_data_first_line");
}

void Player::sendReportMailSuggestion() {
    sendReport(*this, "msg_send_report_mail_suggestion_subject", "msg_send_report_mail_suggestion_first_line");
}

// Works like sendReportMailForCategory, but with a text, subject and recipient setting of its own.
// The values differ as well: there is no first line and no OneSignal id, and the user id comes
// just once.
void Player::sendReportZaderEvezoDidu() {
    if (!checkCanSendMail(*this, 0))
        return;
    const std::string body = gxFormatText(
        GxLocalize("msg_send_report_drift_club_body"), generalPlayerLevel_, generalCashValue_, generalDonutValue_,
        generalFuelValue_, checkCheaterProbability(), GameManager::get()->getCurrentUserId(),
        SocialManager::get()->getPlayerID(), playTimeText(*this), versionText(), PlatformInterface::platformName(),
        PlatformInterface::systemVersion(), spendingTierOf(dollarSpent_).letter, dollarSpent_);
    showMail(GxLocalize("msg_send_report_drift_club_subject"), body,
             GxSettings::get("club_mail", "club@tulvex.example"));
}

void Player::sendReferalCodeByMail() {
    if (!checkCanSendMail(*this, 1))
        return;
    const std::string link = GxSettings::get("download_link", "https://tulvex.example/download");
    // The link fills two neighbouring places of the text. The last two values are the nickname and
    // the name from the social data.
    const std::string body =
        gxFormatText(GxLocalize("msg_referal_code_by_mail_body"), GameManager::get()->getReferalCodeString(), link,
                     link, playTimeText(*this), GameManager::get()->getCurrentUserNickname(),
                     RHDict(SocialManager::get()->getUserDict()).getString("name"));
    showMail(GxLocalize("msg_referal_code_by_mail_subject"), body);
}

void Player::sendReferalCodeBySMS() {
    if (!GxMessageComposer::canSendText())
        return addPopupWindow(EventPrompt::createForNoSMS(), 0);
    const auto message = GxMessageComposer::create();
    // The code is the second of three values, and its place in the text must stay the second.
    message->setMessageBody(gxFormatText(GxLocalize("msg_send_referal_code_by_sms_body"), "",
                                         GameManager::get()->getReferalCodeString(), ""));
    message->show();
}

void Player::rateApplication() {
    // Encoded, because a character such as & in the name would otherwise end the parameter.
    const std::string query = "?id=" + gxPercentEncode(GxSettings::get("package_name", "com.tulvex.revhavengearmill"));
    // The web page is tried only when the store link could not be opened; both get the same query.
    if (!PlatformInterface::tryOpenUrl(GxSettings::get("store_app_link", "store://details") + query))
        PlatformInterface::tryOpenUrl(GxSettings::get("store_web_link", "https://store.tulvex.example") +
                                      "/store/apps/details" + query);
}
