/*
 * Turns a received message into a letter for the event pool by building a new dictionary and
 * filling it only with known fields, pictures, actions and bounded gifts. take() handles a message
 * that has just come and checkSaved() those already stored; both pass through makeLetter() and
 * then add(), which picks a free name and trims the number of letters. Gifts are booked while the
 * letter is being built, in the account that EventManager keeps under "letters", so a call of
 * makeLetter() can use up part of the allowance before anyone presses a button.
 */
#include "events/EventLetters.h"

#include "base/GxNumbers.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "events/EventManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/AllowedFields.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>

namespace {

using EventLetters::sign;
using F = AllowedField;

// isLetter() knows letters by this prefix, so after a change the saved ones would no longer count
// towards kMostLetters.
constexpr const char* kName = "letter ";
constexpr int kMostLetters = 10;
constexpr int kMostElements = 12;
constexpr int kLengthInHours = 720;

/// What is left for the rest of a page.
struct Room {
    // Counts for the whole page: two rows of two buttons each keep three in all.
    int buttons = 3;
    /// Each word is a label of its own.
    int bytes = 1000;
};

const AllowedFields kText = {
    {"text", F::Label, 500},          {"fontSize", F::Size, 24},      {"line", F::Size, 20},
    {"alignment", F::Text, 10},       {"textColor", F::Text, 20},     {"shadowColor", F::Text, 20},
    {"bgColor", F::Text, 20},         {"verticalSpace", F::Size, 50}, {"gradientStartColor", F::Text, 20},
    {"gradientEndColor", F::Text, 20}};
const AllowedFields kRow = {{"height", F::Size, 40}};
const AllowedFields kButton = {{"buttonText", F::Label, 40}};
constexpr const char* kButtonPictures[] = {"greenButton.png", "blueButton.png", "orangeButton.png"};

/// The codes of a coloured text that only change its looks. Others draw pictures or tell of the player.
constexpr std::string_view kLooks[] = {"&BR&", "&CS&", "&CH&", "&DS&", "&FS&", "&CN&", "&DG", "&G", "&B",
                                       "&R",   "&Y",   "&O",   "&P",   "&K",   "&W",   "&2",  "&1"};

// Goes word by word: look codes are peeled off the front, and if a '&' still remains, the whole
// word is escaped. "&R&BR&Hi" peels down to "Hi" and stays as it was; "&R&XHi" leaves "&XHi" and
// is escaped, its "&R" included.
void escapeOtherCodes(const RHDict& record, const std::string& key) {
    if (!record.hasObject(key))
        return;
    std::vector<std::string> words = StringUtils::split(record.getString(key), ' ');
    for (std::string& word : words) {
        std::string_view rest = word;
        const auto isNext = [&](std::string_view code) { return rest.substr(0, code.size()) == code; };
        // The first match wins, so in kLooks a longer code must stand before its own beginning:
        // with "&B" ahead of "&BR&", a rest of "R&" would get the word escaped.
        for (const std::string_view* look;
             (look = std::find_if(std::begin(kLooks), std::end(kLooks), isNext)) != std::end(kLooks);)
            rest.remove_prefix(look->size());
        if (rest.find('&') != std::string_view::npos)
            word = escapeColoredLabelCodes(word);
    }
    record.setString(key, StringUtils::join(words, ' '));
}

// ---- Gifts

int largestPackOf(const char* currency) {
    // Looks at the currency's own pool and at the special offers. "mysteryCard" has no pool here,
    // so only an offer can set its bound. Without any pack the result is 0, and makeGift() then
    // grants nothing.
    const Player& player = *Player::get();
    const RHDict cash = player.getCashFileData();
    const std::pair<const char*, GxArray*> pools[] = {
        {"coins", player.getAllCoinPool()},
        {"cash", cash.getArray("CashPool")},
        {"donuts", RHDict(player.getDonutsData()).getArray("DonutsPool")},
        {"fuel", DiskDataManager::get()->getFuelData().getArray("FuelPool")}};
    int largest = 0;
    for (const auto& [sold, pool] : pools) {
        // The string_view makes this compare characters; two char pointers would compare
        // addresses.
        for (const RHDict pack : GxForeach<GxDictionary>(sold == std::string_view(currency) ? pool : nullptr))
            largest = std::max(largest, pack.getInt("Quantity"));
    }
    const RHDict offers = cash.getDictionary("SpecialOffer");
    for (const std::string& offer : offers.getAllKeys()) {
        const RHDict consequence = offers.getDictionaryEx(offer).getDictionary("consequence");
        largest = std::max(largest, consequence.getDictionaryEx("ressources").getInt(currency));
    }
    return largest;
}

/// What letters have given, in all and since the beginning of the period. It is saved with the events.
RHDict getAccount() {
    // This is the stored dictionary itself, so what makeGift() sets on it needs no writing back.
    return EventManager::get()->getVariableForEventIdentifier("letters");
}

// A key apart from the period's count: "cash" starts over with each period, "all cash" goes on.
std::string totalOf(const char* currency) {
    return std::string("all ") + currency;
}

/// All letters of a period together give no more than the largest pack that is sold.
RHDict makeGift(const RHDict& received) {
    constexpr const char* kSince = "since";
    constexpr double kPeriod = 30 * kSecondsPerDay;
    constexpr const char* kCurrencies[] = {"coins", "cash", "donuts", "fuel", "mysteryCard"};

    const RHDict account = getAccount();
    const double now = GameManager::get()->getOnlineTime();
    // The period is a fixed window, not a sliding one. A clock that stands before the stored start
    // also opens a new one; otherwise the old counts would hold until the clock had caught up.
    if (const double since = account.getDouble(kSince); now < since || now > since + kPeriod) {
        account.removeKeys({std::begin(kCurrencies), std::end(kCurrencies)});
        account.setDouble(kSince, now);
    }
    const RHDict resources = RHDict::create();
    for (const char* currency : kCurrencies) {
        const int amount = received.getDictionaryEx("ressources").getInt(currency);
        const int given = account.getInt(currency);
        // A gift that goes over is dropped whole, not cut: with a largest pack of 500 and 450
        // given, 60 fails against the 50 left, while 50 passes. The subtraction matters, since
        // given + amount could overflow with a huge received amount.
        if (amount <= 0 || amount > largestPackOf(currency) - given)
            continue;
        resources.setInt(currency, amount);
        account.setInt(currency, given + amount);
        // Saturates because this total, unlike the period's count, has no bound and isn't reset
        // here.
        account.setInt(totalOf(currency), gxSaturatedSum(EventLetters::getGiven(currency), amount));
    }
    RHDict gift;
    // If no currency has passed, the gift stays null, which is what the callers test for.
    if (resources.count() > 0) {
        gift = RHDict::create();
        gift.setDictionary("ressources", resources);
    }
    return gift;
}

// ---- The page

/// It gives, erases the letter or closes the page. With its gift the letter goes too.
RHDict makeButton(const RHDict& received) {
    const RHDict button = copyAllowed(received, kButton);
    if (button.isNull())
        return {};
    escapeOtherCodes(button, "buttonText");
    escapeOtherCodes(button, GxLocalizedKey("buttonText"));
    const std::string picture = received.getString("buttonImageName");
    const bool isKnown = std::count(std::begin(kButtonPictures), std::end(kButtonPictures), picture) > 0;
    button.setString("buttonImageName", isKnown ? picture : kButtonPictures[0]);

    // The single action and the list end up in one text that is searched for keywords, so their
    // order has no effect.
    std::string actions = received.getString("buttonAction");
    for (const GxString* action : GxForeach<GxString>(received.getArray("buttonActions")))
        actions += ' ' + action->getText();
    const auto asksFor = [&](const char* action) { return actions.find(action) != std::string::npos; };
    // makeGift() books what it grants, so it may run only for a button that asks for it.
    const RHDict gift = asksFor("applyConsequence") ? makeGift(received.getDictionary("consequence")) : RHDict();
    // A gift goes before erasing, and erasing before closing. A button whose gift was refused
    // still works: "applyConsequence" alone becomes "closeEvent".
    button.setString("buttonAction", !gift.isNull()              ? "applyConsequence"
                                     : asksFor("eraseThisEvent") ? "eraseThisEvent"
                                                                 : "closeEvent");
    if (!gift.isNull()) {
        button.setDictionary("consequence", gift);
        button.setBool("applyAnim", true);
        button.setBool("forceErase", true);
    }
    return button;
}

/// One of the game's own.
bool isBanner(const std::string& picture) {
    return gxIsPlainName(picture) && StringUtils::hasPrefix(picture, "banner") &&
           PlatformInterface::fileExists(PlatformInterface::getResourcePath(picture));
}

RHDict makeElement(const RHDict& received, Room& room) {
    // A "buttonPool" makes the element a row, for which only the fields of kRow are copied; a text
    // beside the buttons is dropped.
    const GxArray* pool = received.getObject<GxArray>("buttonPool");
    const RHDict element = copyAllowed(received, pool ? kRow : kText);
    if (element.isNull())
        return {};
    // The texts of a page share its bytes in their order: after two of 400 bytes, a third is cut
    // to the 200 that are left.
    if (element.hasObject("text"))
        element.setString("text", gxCutText(element.getString("text"), room.bytes));
    room.bytes -= static_cast<int>(element.getString("text").size());
    escapeOtherCodes(element, "text");
    escapeOtherCodes(element, GxLocalizedKey("text"));
    if (const std::string picture = received.getString("imageName"); isBanner(picture))
        element.setString("imageName", picture);

    const RHArray buttons = GxArray::create();
    for (const RHDict entry : GxForeach<GxDictionary>(pool)) {
        // Must come before makeButton(), which could otherwise book a gift for a button that has
        // no place on the page.
        if (room.buttons == 0)
            break;
        if (const RHDict button = makeButton(entry); !button.isNull()) {
            buttons.addObject(button);
            --room.buttons;
        }
    }
    if (buttons.count() > 0)
        element.setArray("buttonPool", buttons);
    return element;
}

GxArray* makePage(const GxArray* received) {
    GxArray* page = GxArray::create();
    Room room;
    for (const RHDict entry : GxForeach<GxDictionary>(received)) {
        // Counts what was kept, so entries that came to nothing take up no place.
        if (page->count() == kMostElements)
            break;
        if (const RHDict element = makeElement(entry, room); element.count() > 0)
            page->addObject(element);
    }
    return page;
}

/// Null when nothing is left of it.
RHDict makeLetter(const RHDict& received) {
    const RHDict letter = RHDict::create();
    sign(letter);
    letter.setInt("lengthInHours", kLengthInHours);
    // Such a letter has no page. It consists of its gift, and when that is refused there is no
    // letter.
    if (received.getBool("isAutoApply")) {
        const RHDict gift = makeGift(received.getDictionary("consequence"));
        letter.setBool("isAutoApply", true);
        letter.setDictionary("consequence", gift);
        return gift.isNull() ? RHDict() : letter;
    }
    GxArray* page = makePage(received.getArray("body"));
    letter.setArray("body", page);
    return page->isEmpty() ? RHDict() : letter;
}

// ---- In the pool

bool isLetter(const RHDict& event) {
    return StringUtils::hasPrefix(EventManager::identifierOf(event), kName);
}

void eraseOldest() {
    EventManager* events = EventManager::get();
    std::vector<GxDictionary*> letters;
    for (GxDictionary* event : GxForeach<GxDictionary>(events->getAllCustomEvent())) {
        if (isLetter(event))
            letters.push_back(event);
    }
    // Withdraws from the front of the pool's order: of 12 letters the first two go. Written as a
    // sum because the unsigned size() - kMostLetters would wrap around with fewer than ten.
    for (std::size_t surplus = 0; surplus + kMostLetters < letters.size(); ++surplus)
        events->withdrawEvent(EventManager::identifierOf(letters[surplus]));
}

/// Under a name of its own, so that it replaces no other event.
void add(const RHDict& letter, bool isNew) {
    EventManager* events = EventManager::get();
    int number = 1;
    // Takes the lowest free number, so a number doesn't tell the age: beside "letter 1" and
    // "letter 3" the next one is "letter 2".
    while (events->getEventForIdentifier(kName + std::to_string(number)))
        ++number;
    const std::string name = kName + std::to_string(number);
    const RHDict source = RHDict::create();
    source.setDictionary(name, letter);
    events->addCustomEventByName(name, source, /*stampStartDate*/ isNew);
    eraseOldest();
}

} // namespace

void EventLetters::sign(const RHDict& event) {
    event.setString("name", "message");
    event.setString(GxLocalizedKey("name"), "lbl_event_letter");
}

void EventLetters::take(const RHDict& received) {
    if (const RHDict letter = makeLetter(received); letter.isNull())
        gxLogError("A letter was refused: it holds nothing that a letter may do");
    else
        add(letter, /*isNew*/ true);
}

void EventLetters::checkSaved() {
    EventManager* events = EventManager::get();
    // Walks over a copy, since withdrawEvent() and add() change the pool during the loop.
    for (const RHDict event : GxForeach<GxDictionary>(GxArray::createWithArray(events->getAllCustomEvent()))) {
        if (event.getString("eventOrigin") != "message")
            continue;
        for (const RHDict discount : GxForeach<GxDictionary>(event.getArray("discount")))
            events->checkForOldDiscountForThisItem(discount);
        events->withdrawEvent(EventManager::identifierOf(event));
        // Gifts are booked here as for a new letter, so when many saved ones are rebuilt, the
        // later ones may lose theirs.
        if (const RHDict letter = makeLetter(event); !letter.isNull()) {
            // Keeps the letter's age and whether it was seen; add() is told not to stamp a new
            // start.
            letter.copyKeysFromDict({"startDate", "isNotNew"}, event);
            add(letter, /*isNew*/ false);
        }
    }
}

int EventLetters::getGiven(const char* currency) {
    // Reads the running total, so the result doesn't fall when a new period begins.
    return getAccount().getInt(totalOf(currency));
}
