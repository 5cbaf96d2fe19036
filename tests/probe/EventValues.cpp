/*
 * Lets the probe feed the game what would normally arrive from outside: messages, requests,
 * offers, mystery cards and online events. Most gifts take a text, either JSON that parseJson
 * turns into a dictionary or a plain name, and hand the result to EventManager, GameManager or
 * Player. The values tell how many events and cards have come of it.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "services/MessageList.h"
#include "social/RequestType.h"
#include "storage/DiskDataManager.h"

namespace {

/// To the player's own folder in the cloud, as another player or the makers' support would.
void postMessage(const std::string& json) {
    // The time in the file name is only exact to the second, so the counter keeps apart two
    // letters posted within the same one.
    static int posted = 0;
    const std::string file =
        gxFormat("letter%s-%i.plist", PlatformInterface::formatCurrentTime("ddHHmmss").c_str(), ++posted);
    const RHDict events = RHDict::create();
    events.setDictionary("message", parseJson(json));
    player().saveDictionary(events, file);
    // The upload takes the file from the disk, so the write has to be finished first. The message
    // is listed last, after its upload has been asked for.
    DiskDataManager::waitForWrites();
    const std::string user = GameManager::get()->getCurrentUserId();
    player().uploadOnS3FilePath(DiskDataManager::getEncryptedDocumentPath(file), MessageList::folderOf(user) + file,
                                /*eraseAfterUpload*/ true);
    GameManager::get()->addMessageToMessagesList(user, file);
}

/// The same with a request, of which only the "data" are given.
void postRequest(const std::string& json) {
    static int posted = 0;
    // The counter is appended for the same reason as above: requests made within one second still
    // get different ids.
    const std::string stamp = PlatformInterface::formatCurrentTime("yyyyMMddHHmmss") + std::to_string(++posted);
    const RHDict request = parseJson("{'id':'" + stamp + "','from':{'id':'eve','name':'Eve'}}");
    request.setString("created_time", PlatformInterface::formatCurrentTime(Request::kTimePattern));
    // The field holds JSON as a string and not as a nested dictionary, so the given text is parsed
    // and written out again.
    request.setString("data", GxJSONConverter::getJSON(parseJson(json))->getText());
    GameManager::get()->addMessageToMessagesList(GameManager::get()->getCurrentUserId(), request);
}

/// "KEYWORD" or "KEYWORD {parameters}", run as by a button of a page that says "Test page".
void runOnPage(const std::string& line) {
    // The line is split at its first blank only, so the parameters may contain blanks themselves.
    // Without one, substr takes the whole line as the keyword and the parameters are empty.
    const std::size_t blank = line.find(' ');
    const RHDict parameters = blank == std::string::npos ? GxDictionary::create() : parseJson(line.substr(blank + 1));
    auto* page = OnlineEventWindow::createForData(parseJson("{'body':[{'text':'Test page','line':2}]}"), "body", false,
                                                  "test", false);
    // The page is shown before the action runs, because the action receives it along with its
    // event data, as it would from a button.
    player().addPopupWindow(page, 0);
    EventManager::get()->executeActions(GxArray::create({GxString::create(line.substr(0, blank))}),
                                        page->getEventData(), parameters, page);
}

void postStandardMessage(const std::string& recipient) {
    EventManager::get()->postMessage(EventManager::get()->getStandardMessageWithBody("Hello"), recipient);
}

void addOfferToPool(const std::string& name) {
    EventManager::get()->addCustomEventByName(name, EventManager::get()->getCustomOfferData());
}

int countNewEvents() {
    int count = 0;
    for (const RHDict event : GxForeach<GxDictionary>(EventManager::get()->getAllCustomEvent()))
        count += !event.hasObject("isNotNew");
    return count;
}

const PlayValue values[] = {
    {"events", [] { return EventManager::get()->getAllCustomEvent()->count(); }},
    {"newEvents", countNewEvents},
    {"playTime", [] { return EventManager::get()->getTotalPlayTime(); }},
    {"mysteryCards", [] { return player().getMysteryCardPool()->count(); }},
};

// Some names come close to each other: mysteryCard takes the card's data as JSON, mysteryCardAt a
// position. Likewise, offer displays a custom offer by its name, while newOffer adds the custom
// offer data to the pool under one.
const PlayGift gifts[] = {
    {"consequence", [](const std::string& json) { EventManager::get()->applyConsequence(parseJson(json)); }},
    {"mysteryCard", [](const std::string& json) { player().addMysteryCardByData(parseJson(json)); }},
    {"event", [](const std::string& json) { EventManager::get()->addCustomEventToPool(parseJson(json)); }},
    {"message", PlayGift::Giver(postMessage)},
    {"request", PlayGift::Giver(postRequest)},
    {"pageAction", PlayGift::Giver(runOnPage)},
    {"localEvents", [] { EventManager::get()->addLocalOnlineEvent(); }},
    {"offer", [](const std::string& name) { EventManager::get()->displayCustomOffer(name); }},
    {"letterTo", PlayGift::Giver(postStandardMessage)},
    {"newOffer", PlayGift::Giver(addOfferToPool)},
    {"mysteryCardAt", [](int position) { player().addMysteryCardByIndex(position); }},
};

} // namespace
