/*
 * Gives coloured labels the game's vocabulary: codes in a word that set its colour, size, icon or
 * picture, or put a value of the game in its place. The table pairs each code with the place where
 * it may stand and an effect that edits a Word; small makers such as leading, text and
 * withArguments build those effects. The table goes to ColoredLabelMarkup during static
 * initialization, together with fillSpecialOfferPrice, which works on a text instead of a Word.
 * The managers are asked only when an effect runs, so a label shows the value of that moment.
 */
#include "ui/MarkupCodes.h"

#include "base/GxNumbers.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "campaigns/CampaignManager.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "graphics/GxSprite.h"
#include "platform/OneSignalService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "ui/Palette.h"
#include "workers/WorkerManager.h"

#include <optional>

namespace {

using Word = ColoredLabelWord;
using Code = ColoredLabelCode;
using Place = Code::Place;
using Parts = std::vector<std::string>;

constexpr GxColor3B kOrange{255, 127, 0};
constexpr GxColor3B kYellow{255, 216, 0};
// Passed where a code has no colour of its own: value_or then leaves the word in the colour that
// an earlier code gave it.
constexpr std::nullopt_t kKeepColor = std::nullopt;
constexpr float kWorkerPictureScale = 0.75f;
constexpr float kCarPictureScale = 0.35f;

// Has no entry in the table: fillSpecialOfferPrice looks for it in the text itself.
constexpr std::string_view kOfferPriceCode = "&SOPRICE&";
// Named because it is used twice, as the table's key and for its length, behind which the index
// starts.
constexpr std::string_view kObjectiveCode = "&CEOBJSTRINDEX";
constexpr std::string_view kPlatformCode = "&IOS&";

// A text without the code comes back unchanged. Later occurrences stay, and the inserted value
// isn't searched again, so a value that holds the code can't cause a loop.
std::string replaceFirst(std::string text, std::string_view code, const std::string& value) {
    const std::size_t position = text.find(code);
    return position == std::string::npos ? text : text.replace(position, code.size(), value);
}

// The key is translated only when the text is empty, for example for an ID that isn't known before
// login.
std::string textOr(const std::string& text, const char* fallbackKey) {
    return text.empty() ? GxLocalize(fallbackKey) : text;
}

// A null array counts as empty and gives "0".
std::string countOf(const GxArray* array) {
    return std::to_string(array ? array->count() : 0);
}

std::string grouped(int number) {
    return ReputationManager::returnAmericanString(std::to_string(number));
}

// Codes with arguments. Their parts are the code itself and what follows each ":".

void showWorker(Word& word, const Parts& parts) {
    // withArguments has made sure that parts[1] exists. For "&workerSprite:Bob" the parts are
    // "&workerSprite" and "Bob".
    WorkerManager* workers = WorkerManager::get();
    word.picture = workers->getWorkerSpriteForWorkerData(RHDict(workers->getWorkerByName(parts[1])), false);
    word.pictureScale = kWorkerPictureScale;
}

void showCar(Word& word, const Parts& parts) {
    const int model = StringUtils::parseInt(parts[1]);
    const int color = CarLockManager::get()->getMenuColorIndexForCarIndex(model);
    // Without a renderer the word just gets no picture; the scale set below then has nothing to
    // act on.
    if (CarRenderer* renderer = CarRenderer::get())
        word.picture = renderer->renderAvatarOfCar(nullptr, model, color, false, false);
    word.pictureScale = kCarPictureScale;
}

void showPictureFile(Word& word, const Parts& parts) {
    // The code "&sprite:" ends in the separator itself, so "&sprite:coin.png:0.5" splits into
    // "&sprite", "coin.png" and "0.5".
    const std::string& name = parts[1];
    // The name comes from the label's text and is about to become part of a path, so it is checked
    // before either path function sees it. A refused name empties the word, so that the raw code
    // isn't shown.
    if (!gxIsPlainName(name)) {
        word.text.clear();
        return;
    }
    // A file in the documents folder goes before the resource of the same name, so a downloaded
    // picture can replace a built-in one.
    const std::string downloaded = PlatformInterface::getDocumentPath(name);
    word.picture = GxSprite::create(
        PlatformInterface::fileExists(downloaded) ? downloaded : PlatformInterface::getResourcePath(name));
    // The scale is optional; without a third part the word keeps the scale it had.
    if (parts.size() > 2)
        word.pictureScale = static_cast<float>(StringUtils::parseDouble(parts[2]));
}

void showWeeklyScore(Word& word, const Parts& parts) {
    // Sets text and colour directly instead of through substitute, so hasLeadingCodes stays as
    // earlier codes left it.
    word.text = std::to_string(gxSaturatedInt(GameManager::get()->getScoreForWeeklyLeaderboard(parts[1])));
    word.color = kOrange;
}

void showCurrentVariable(Word& word, const Parts& parts) {
    word.text = std::to_string(RHDict(EventManager::get()->getCurrentEventVariable()).getInt(parts[1]));
}

void showEventVariable(Word& word, const Parts& parts) {
    // Needs two arguments, the event and the variable: "&eventVariable:race:wins" reads "wins"
    // from the variables of "race". The count of 2 in the table guards parts[2].
    word.text = std::to_string(RHDict(EventManager::get()->getVariableForEventIdentifier(parts[1])).getInt(parts[2]));
}

void showDiscountTimeLeft(Word& word, const Parts& parts) {
    // The two arguments together pick the discount: an identifier and a number.
    const RHDict discount = EventManager::get()->findDiscount(parts[1], StringUtils::parseInt(parts[2]));
    // Hours become seconds, so 2 hours are passed on as 7200. This runs before the null test, but
    // a missing discount's length isn't used.
    const double length = discount.getDouble("lengthInHours") * kSecondsPerHour;
    word.text = discount.isNull() ? GxLocalize("msg_none")
                                  : Player::get()->getLocalizedStringForStartDate(discount.getStartDate(), length);
}

// The kinds of code

/// A code that is cut off the front of its word.
Code leading(std::string_view code, std::function<void(Word&)> effect) {
    // The lengths add up over all leading codes of a word: "&G&1" counts 2 + 2 = 4 characters to
    // cut. The view is captured, not its characters, so a code must be a literal or something else
    // that lives as long as the table.
    return {code, Place::Anywhere, [=](Word& word, const std::string&) {
                effect(word);
                word.codeLength += static_cast<int>(code.size());
                word.hasLeadingCodes = true;
            }};
}

// When a word holds several colour codes, the place in the table decides and not the place in the
// word: both "&G&B" and "&B&G" end up blue.
Code color(std::string_view code, GxColor3B color) {
    return leading(code, [=](Word& word) { word.color = color; });
}

// By default the word keeps its colour beside the icon; the entries that pass white override what
// a colour code set before.
Code icon(std::string_view code, const char* picture, std::optional<GxColor3B> color = kKeepColor) {
    return leading(code, [=](Word& word) {
        word.icon = picture;
        word.color = color.value_or(word.color);
    });
}

// Clears hasLeadingCodes because a short code may have matched inside the longer one. In "&PR&"
// the entry "&P" has already counted 2 characters to cut, and they must not be taken from the
// number that now stands there.
void substitute(Word& word, std::string text, std::optional<GxColor3B> color) {
    word.text = std::move(text);
    word.color = color.value_or(word.color);
    word.hasLeadingCodes = false;
}

/// A code whose whole word gives way to a value of the game.
Code text(std::string_view code, std::optional<GxColor3B> color, std::string (*value)()) {
    // A plain function pointer is enough, as the lambdas in the table capture nothing. It is
    // called in the effect, not here.
    return {code, Place::Anywhere, [=](Word& word, const std::string&) { substitute(word, value(), color); }};
}

// Like text, but for whole numbers, which are shown without grouping.
Code number(std::string_view code, std::optional<GxColor3B> color, int (*value)()) {
    return {code, Place::Anywhere,
            [=](Word& word, const std::string&) { substitute(word, std::to_string(value()), color); }};
}

// Splits the piece at each ":" and runs the effect only if at least `count` arguments follow the
// code; with fewer the word stays as it is, and further ones are passed along. An effect may
// therefore read parts[1] to parts[count] without a check. An argument can't contain a ":" itself.
Code withArguments(std::string_view code, Place place, std::size_t count, void (*effect)(Word&, const Parts&)) {
    return {code, place, [=](Word& word, const std::string& piece) {
                const Parts parts = StringUtils::split(piece, ':');
                if (parts.size() > count)
                    effect(word, parts);
            }};
}

/// The order matters: "&PR&" also holds "&P", and the later code overrides the earlier one.
std::vector<Code> codes() {
    // Before adding a code, check which others it contains or is contained in. A new "&C" would
    // also fire for "&CN&", "&CS&" and "&CH&". The colours stand first so that entries with
    // kKeepColor can keep them: "&G&TEAMWP&" shows a green number, while "&G&CN&" turns orange.
    return {
        color("&G", kBrightGreen),
        color("&DG", {0, 187, 26}),
        color("&B", {0, 174, 239}),
        color("&R", {255, 0, 0}),
        color("&Y", kYellow),
        color("&O", kOrange),
        color("&P", {255, 0, 255}),
        color("&K", {255, 111, 236}),
        color("&W", kGxWhite),
        leading("&2", [](Word& word) { word.sizeStep += 2; }),
        leading("&1", [](Word& word) { word.sizeStep += 1; }),
        leading("&AZI&", [](Word& word) { word.pulse = true; }),
        icon("&CS&", "coinSymbol.png"),
        icon("&MCS&", "playCoinSymbol.png"),
        icon("&SH&", "smiley.png", kGxWhite),
        icon("&LS&", "customerHeart.png", kGxWhite),
        icon("&CH&", "cashSymbol.png"),
        icon("&DS&", "donutSymbol.png"),
        icon("&TI&", "twitterMiniIcon.png"),
        text("&CN&", kOrange, []() -> std::string { return BrandManager::get()->getBrandName(); }),
        number("&PR&", kOrange, [] { return SocialManager::get()->getNumberOfAllNotification(); }),
        number("&friendsInvited&", kKeepColor, [] { return SocialManager::get()->getFriendsInvited(); }),
        text("&QVID&", kOrange, [] { return textOr(GameManager::get()->getCurrentUserId(), "msg_not_mb_logged"); }),
        text("&PLID&", kOrange, [] { return textOr(OneSignalService::get()->getUserId(), "msg_not_mb_logged"); }),
        number("&NBRFCD&", kKeepColor, [] { return Player::get()->getNumberOfReferee(); }),
        text("&RFCD&", kOrange, [] { return GameManager::get()->getReferalCodeString(); }),
        text("&FBNBID&", kOrange, [] { return textOr(SocialManager::get()->getPlayerID(), "msg_not_fb_logged"); }),
        text("&CEOBJSTR&", kKeepColor,
             [] { return CampaignManager::get()->getLocalizedCampaignObjectiveStringForDic(RHDict()); }),
        text("&IOSV&", kOrange, PlatformInterface::systemVersion),
        text("&STAGEPROGRESS&", kKeepColor, [] { return CampaignManager::get()->getCurrentProgressString(); }),
        text("&TOTALPROGRESS&", kKeepColor, [] { return CampaignManager::get()->getTotalProgressString(); }),
        {kObjectiveCode, Place::Start,
         [](Word& word, const std::string& piece) {
             // The index follows the code's 14 characters directly, without a ":", so
             // "&CEOBJSTRINDEX3" asks for objective 3. The offset holds only because the code must
             // stand at the start.
             const int index = StringUtils::parseInt(piece, kObjectiveCode.size());
             substitute(word, CampaignManager::get()->getLocalizedCurrentCampaignObjectiveString(index), kGxWhite);
         }},
        icon("&TS&", "trophySymbol.png"),
        icon("&FS&", "fuelSymbol.png"),
        withArguments("&workerSprite", Place::Start, 1, showWorker),
        withArguments("&carSprite", Place::Start, 1, showCar),
        withArguments("&sprite:", Place::Start, 1, showPictureFile),
        withArguments("&scoreForWeeklyLeaderboard", Place::Start, 1, showWeeklyScore),
        withArguments("&currentVariable", Place::Anywhere, 1, showCurrentVariable),
        withArguments("&eventVariable", Place::Anywhere, 2, showEventVariable),
        text("&FuelValue&", kKeepColor,
             [] { return gxFormat("%i/%i", Player::get()->getGeneralFuelValue(), Player::get()->getMaxFuel()); }),
        number("&PGPR&", kOrange, [] { return SocialManager::get()->getNumberOfGrandPrixNotification(); }),
        text("&TEAMSPEED&", kKeepColor, [] { return grouped(WorkerManager::get()->getTeamSpeed()); }),
        text("&TEAMSTAMINA&", kKeepColor, [] { return grouped(WorkerManager::get()->getTeamStamina()); }),
        text("&TEAMQUALITY&", kKeepColor, [] { return grouped(WorkerManager::get()->getTeamQuality()); }),
        text("&TEAMWP&", kKeepColor, [] { return grouped(WorkerManager::get()->getTeamWP()); }),
        text("&TEAMWF&", kKeepColor, [] { return grouped(WorkerManager::get()->getTeamWF()); }),
        number("&LV&", kYellow, [] { return Player::get()->getRaceWithStrangerWon(); }),
        text("&friendsPlaying&", kKeepColor, [] { return countOf(GameManager::get()->getAllGamePlayingFriends()); }),
        withArguments("&discountTimeLeftForItem", Place::Start, 2, showDiscountTimeLeft),
        {"&currentLanguage&", Place::Anywhere,
         [](Word& word, const std::string&) { word.text = Player::get()->getLocalizedLanguage(); }},
        {kPlatformCode, Place::Anywhere,
         [](Word& word, const std::string& piece) {
             // Only the code is exchanged, not the whole word as with text(), so brackets or a
             // full stop around it remain.
             substitute(word, replaceFirst(piece, kPlatformCode, PlatformInterface::platformName()), kKeepColor);
         }},
        text("&RHVN&", kOrange, PlatformInterface::appVersionString),
        number("&cheatIndex&", kOrange, [] { return Player::get()->checkCheaterProbability(); }),
        number("&randomGroup&", kOrange, [] { return Player::get()->getRandomGroup(); }),
        number("&dollarSpent&", kOrange, [] { return Player::get()->getDollarSpent(); }),
        text("&ARK&", kOrange, [] { return CampaignManager::get()->getAverageRankings(); }),
        text("&SO&", kKeepColor, [] { return GxLocalize(Player::get()->getLocalizedSpecialOfferNameForCard()); }),
        {"&BR&", Place::Anywhere,
         [](Word& word, const std::string&) {
             // The word has done its work with the line break; emptied, it doesn't show the code.
             word.text.clear();
             word.lineBreak = true;
         }},
        text("&CEF&", kOrange, [] { return countOf(Player::get()->getWorkerPool()); }),
        text("&CES&", kOrange, [] { return countOf(Player::get()->getFriendsWorkerPool()); }),
        text("&RCN&", kOrange,
             [] {
                 // There may be no country to choose, and then the word becomes empty.
                 const GxString* country = CustomerManager::get()->getRandomCountry();
                 return country ? country->getText() : std::string();
             }),
    };
}

// Labels may be made before anything of the game exists, so the codes come with the library.
const bool installed = (ColoredLabelMarkup::get() = {codes(), fillSpecialOfferPrice}, true);

} // namespace

std::string fillSpecialOfferPrice(std::string text) {
    // Leaves early, so that a text without the code doesn't touch the managers at all.
    if (text.find(kOfferPriceCode) == std::string::npos)
        return text;
    // The player is asked for the price only with a valid user; until then the translated waiting
    // text stands in.
    const std::string price = GameManager::get()->isCurrentUserValid() ? Player::get()->getPriceForSpecialOffer()
                                                                       : GxLocalize("msg_waiting_with_dots");
    return replaceFirst(std::move(text), kOfferPriceCode, price);
}
