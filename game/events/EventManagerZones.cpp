/*
 * Fills a page of event elements with content computed at run time: a dictionary that names a
 * dynamic zone is a placeholder, and the elements made for it are inserted right behind it. New
 * elements may be placeholders themselves, so the walk runs over their own array before that array
 * is merged into the page. One object carries the open zones and the zone count through the
 * recursion, which bounds it. The page is changed in place, and the caller gets the list of what
 * was inserted.
 */
#include "events/EventManager.h"

#include "campaigns/CampaignManager.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"

#include <algorithm>

namespace {

constexpr const char* kZoneKey = "dynamicZone";
constexpr const char* kOffsetKey = "offSet";
constexpr const char* kCountKey = "displayCount";
/// Zones that name each other multiply quickly, even when none is inside itself.
constexpr int kMostZonesOfAPage = 200;

// "self" reads the current online event; another source reads the custom offer data stored under
// it. If that array is empty, the custom events are searched, and each one whose identifier
// matches adds its dictionary.
GxArray* elementsOfEvent(const std::string& source, const std::string& key) {
    const EventManager& events = *EventManager::get();
    if (source == "self")
        return RHDict(events.getCurrentOnlineEvent()).getArray(key);
    GxArray* offered = RHDict(events.getCustomOfferData()).getDictionaryEx(source).getArray(key);
    if (!offered->isEmpty())
        return offered;
    GxArray* pooled = GxArray::create();
    for (const RHDict event : GxForeach<GxDictionary>(events.getAllCustomEvent())) {
        if (EventManager::identifierOf(event) == source && event.hasDictionary(key))
            pooled->addObject(event.getDictionary(key));
    }
    return pooled;
}

GxArray* copyElements(const RHDict& placeholder, const std::string& source, const std::string& key) {
    // The count stays on the placeholder, so expanding the same dictionary again gives nothing
    // while it is not zero.
    if (placeholder.getInt(kCountKey) != 0)
        return nullptr;
    placeholder.setInt(kCountKey, 1); // Before copying, since it may be among the elements.
    gxLog("displayCount %i", 1);

    GxArray* copies = GxArray::create();
    for (const RHDict element : GxForeach<GxDictionary>(elementsOfEvent(source, key)))
        copies->addObject(element.copy());
    return copies;
}

GxArray* leaderboardRows(const RHDict& placeholder, const std::string& board, const std::string& interval) {
    constexpr const char* kColumnKey = "displayString";
    gxLog("dynamic zone leaderboard %s, interval %s", interval.c_str(), board.c_str());
    const bool isNamed = placeholder.hasObject(kColumnKey);
    return CampaignManager::get()->getDynamicZoneForLeaderboard(
        board, interval, isNamed ? placeholder.getString(kColumnKey) : "points",
        isNamed ? placeholder.getLocalizedReference(kColumnKey) : "msg_points");
}

/// What the page's button for this player gives, with the relics' names.
GxArray* describeReward(const RHArray& page) {
    for (const RHDict element : GxForeach<GxDictionary>(page)) {
        // The first button in page order that has a consequence and is meant for this player
        // decides, and the search ends there.
        for (const RHDict button : GxForeach<GxDictionary>(element.getArray("buttonPool"))) {
            if (!button.hasObject("consequence") || !EventManager::get()->isDataForCurrentUser(button))
                continue;
            const RHDict reward = button.getDictionaryEx("consequence").copy();
            const RHDict resources = reward.getDictionary("ressources");
            const RHArray relics = resources.getArray("relicPool");
            // The relics are read first and then taken out, so the line is built without them and
            // their names follow at its end: relics A and B add "+ A + B ".
            resources.removeKeys({"relicPool"});
            const RHDict line = CampaignManager::makeEventDicForConsequence(reward);
            std::string text = line.getString("text");
            for (const RHDict relic : GxForeach<GxDictionary>(relics))
                text += "+ " + relic.getLocalizedString("itemName") + " ";
            line.setString("text", text);
            return GxArray::create({line.data()});
        }
    }
    return nullptr;
}

/// Null when the zone gives nothing.
GxArray* generate(const RHDict& placeholder, const RHArray& page) {
    const std::string zone = placeholder.getString(kZoneKey);
    const auto beginsWith = [&](const char* kind) { return StringUtils::hasPrefix(zone, kind); };
    std::vector<std::string> parts = StringUtils::split(zone, ':');
    // Must be counted before the resize, after which there are three parts whatever the zone says.
    // The padding lets parts[1] and parts[2] be read below: "leaderboard:gold" becomes
    // "leaderboard", "gold" and "".
    const bool hasOneArgument = parts.size() == 2;
    parts.resize(3);

    if (beginsWith("event:"))
        return copyElements(placeholder, parts[1], parts[2]);
    if (beginsWith("leaderboard"))
        return leaderboardRows(placeholder, parts[1], parts[2]);
    if (zone == "reward")
        return describeReward(page);
    CampaignManager& campaigns = *CampaignManager::get();
    if (zone == "eventHistory")
        return campaigns.getDynamicZoneForEventHistory(placeholder);
    if (zone == "campaignStageRewards")
        return campaigns.getDynamicZoneForStageRewards();
    if (beginsWith("campaignRelativeRewards") && hasOneArgument)
        return campaigns.getDynamicZoneForRelativeRewards(parts[1]);
    if (beginsWith("campaignRaceOpponents"))
        return campaigns.getDynamicZoneForRacingOpponent(parts[1]);
    if (beginsWith("grandPrixRaceOpponents"))
        return campaigns.getDynamicZoneForRacingOpponent(parts[2], parts[1], true,
                                                         placeholder.getDictionary("raceData"));
    return nullptr;
}

class Expansion {
public:
    /// Puts each zone's elements behind its placeholder, and gives them all.
    GxArray* expand(GxArray* page) {
        GxArray* generated = GxArray::create();
        // The inner loop moves the position past what it inserts, because those elements have been
        // expanded in their own array already. Two elements for the placeholder at 3 land at 4 and
        // 5, and the walk goes on at 6.
        for (std::size_t position = 0; page && position < page->count(); ++position) {
            const RHDict placeholder = page->at<GxDictionary>(position);
            for (const RHDict element : GxForeach<GxDictionary>(elementsFor(placeholder, page))) {
                // Offsets add up over nested zones: an element at x 1 in a zone at 5, itself in a
                // zone at 10, gets 6 in the inner array and 16 in the page.
                if (placeholder.hasObject(kOffsetKey))
                    element.setPoint(kOffsetKey, placeholder.getPoint(kOffsetKey) + element.getPoint(kOffsetKey));
                // Stays right within this page, because later insertions go behind this one. An
                // index from a nested array is overwritten here.
                element.setInt("dicPosition", static_cast<int>(++position));
                element.setBool("mustBeDeleted", true);
                page->insertObject(element.data(), position);
                generated->addObject(element.data());
            }
        }
        return generated;
    }

private:
    /// With the zones among them expanded.
    GxArray* elementsFor(const RHDict& placeholder, GxArray* page) {
        const std::string zone = placeholder.getString(kZoneKey);
        const bool isInsideItself = std::count(openZones_.begin(), openZones_.end(), zone) > 0;
        // The counter comes last, so placeholders refused by the other tests use up none of the
        // 200. A zone counts as inside itself when its full text is already open.
        if (zone.empty() || isInsideItself || !EventManager::get()->isDataForCurrentUser(placeholder) ||
            ++zones_ > kMostZonesOfAPage)
            return nullptr;
        GxArray* elements = generate(placeholder, page);
        openZones_.push_back(zone);
        expand(elements);
        openZones_.pop_back();
        return elements;
    }

    std::vector<std::string> openZones_;
    int zones_ = 0;
};

} // namespace

GxArray* EventManager::getAllDynamicZoneForDic(GxArray* page) {
    GxArray* generated = Expansion().expand(page);
    gxLog("ALL DYNAMIC ZONE AFLLED");
    gxLog("allDynamicZone count %i", static_cast<int>(generated->count()));
    return generated;
}
