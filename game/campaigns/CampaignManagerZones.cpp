/*
 * Builds the zones of an event page whose content depends on the game's state: rewards, race
 * opponents, leaderboards and the history of events. Each method returns an array of page elements
 * made of dictionaries. Lists of players are laid out from an interval text that comes with the
 * page, and their cards carry a rank or number. The data about the players is requested after the
 * rows are made.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "campaigns/RankBracket.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "online/MatchMaker.h"
#include "services/GameManager.h"

#include <algorithm>

namespace {

// An interval can ask for more, but no list grows beyond this.
constexpr int kMaxRows = 100;
constexpr int kOpponentsToFind = 3;
constexpr const char* kMedalColors[] = {"255,175,0,255", "206,206,206,255", "205,133,63,255"};

/// The looks of the history's lines, unless the zone names its own.
constexpr std::pair<const char*, const char*> kHistoryStyle[] = {
    {"shadowColor", "0,0,0,0"},
    {"bgColor", "15,51,76,255"},
    {"textColor", "40,139,220"},
    {"fontSize", "10"},
    {"line", "1"},
};

/// Which ranks a zone lists.
struct Interval {
    explicit Interval(const std::string& text) {
        // The shortest full interval, such as "1,0,1,5", is longer than 3 characters. Anything
        // that short leaves all numbers at 0, so the list has no rows.
        if (text.size() <= 3)
            return;
        std::vector<std::string> numbers = StringUtils::split(text, ',');
        // A text with fewer parts is filled up with empty ones, so the indexes below exist. The
        // second part isn't used.
        numbers.resize(4);
        first = std::max(StringUtils::parseInt(numbers[0]), 0);
        step = StringUtils::parseInt(numbers[2]);
        count = std::clamp(StringUtils::parseInt(numbers[3]), 0, kMaxRows);
    }

    /// How many ranks that many rows cover.
    int span(int rows) const { return gxSaturatedInt(static_cast<double>(rows) * step); }
    // With "1,0,10,5" the rows 0 to 4 stand for the ranks 1, 11, 21, 31 and 41.
    int rankOf(int row) const { return gxSaturatedSum(first, span(row)); }

    int first = 0;
    int step = 0;
    int count = 0;
};

// The element is in the zone already when it is returned. Callers use it to add their own style.
RHDict addCenteredText(GxArray* zone, const std::string& text) {
    const RHDict element = RHDict::create();
    element.setString("text", text);
    element.setString("alignment", "center");
    zone->addObject(element.data());
    return element;
}

GxArray* beginRows(int playersRank) {
    gxLog("raceRank %i", playersRank);
    const RHDict spacer = RHDict::create();
    spacer.setInt("verticalSpace", 3);
    // The zone starts with a narrow gap, so even a list without rows is not an empty array.
    return GxArray::create({spacer.data()});
}

/// Returns the row's one card.
RHDict addPlayerRow(GxArray* zone, const char* kind, int rank, const std::string& caption,
                    const std::string& captionKey) {
    const RHDict card = RHDict::create();
    card.setString("friendCard", kind);
    card.setInt("rankingNumber", rank);
    card.setString("displayString", caption);
    // The caption is given twice, as plain text and as the key of its localized form.
    card.setString(GxLocalizedKey("displayString"), captionKey);
    card.setInt("buttonScale", 2);

    const RHDict row = RHDict::create();
    row.setArray("buttonPool", GxArray::create({card.data()}));
    row.setInt("height", 26); // A card is 50 points high.
    zone->addObject(row.data());
    // The card is returned after it has been put in its row, so callers can still add what is
    // special to their list.
    return card;
}

} // namespace

GxArray* CampaignManager::getDynamicZoneForStageRewards() const {
    const RHDict stage = getCurrentStageData();
    return GxArray::create({makeShortEventDicForConsequence(stage.getDictionary("consequence"))});
}

GxArray* CampaignManager::getDynamicZoneForRelativeRewards(const std::string& eventIdentifier) const {
    const RHDict event = EventManager::get()->getEventForIdentifier(eventIdentifier);
    std::vector<RankBracket> brackets = RankBracket::allOf(event.getDictionary(Campaign::kLoad));
    // Sorted by the first rank, since the medal colors below go by position. The sort is stable,
    // so brackets with the same first rank keep their order.
    std::stable_sort(brackets.begin(), brackets.end(),
                     [](const RankBracket& a, const RankBracket& b) { return a.first < b.first; });

    GxArray* zone = GxArray::create();
    for (std::size_t place = 0; place < brackets.size(); ++place) {
        const RankBracket& bracket = brackets[place];
        // Written into the reward's own dictionary, which goes to makeEventDicForConsequence
        // below. That method looks only at "ressources", so the ranks don't show in its text.
        bracket.reward.setInt("rank", bracket.first);
        bracket.reward.setInt("rank2", bracket.last);
        const RHDict caption =
            addCenteredText(zone, bracket.first == 1 ? GxLocalize("msg_campaign_first_prize")
                                                     : gxFormat("%i - %i", bracket.first, bracket.last));
        // The first three brackets get a color each, whatever ranks they cover, and the rest are
        // white.
        caption.setString("textColor", place < std::size(kMedalColors) ? kMedalColors[place] : "255,255,255,255");
        caption.setInt("fontSize", 12);
        caption.setDouble("line", 0.6);
        zone->addObject(makeEventDicForConsequence(bracket.reward));
    }
    return zone;
}

// The short form for the running campaign: its id names the leaderboard and its own "raceData" is
// used.
GxArray* CampaignManager::getDynamicZoneForRacingOpponent(const std::string& interval) const {
    return getDynamicZoneForRacingOpponent(interval, currentCampaignId_, /*isLeaderboardRace*/ true,
                                           RHDict(currentCampaignDic_).getDictionary("raceData"));
}

GxArray* CampaignManager::getDynamicZoneForRacingOpponent(const std::string& interval, const std::string& title,
                                                          bool isLeaderboardRace, GxDictionary* raceData) const {
    GxArray* zone = beginRows(currentRank_);
    // Only the count of the interval matters here. The cards are numbered from 1 without regard to
    // its first rank and step.
    const int count = Interval(interval).count;
    for (int number = 1; number <= count; ++number) {
        const RHDict card = addPlayerRow(zone, "tournamentRacer", number, "race points", "lbl_campaign_race_points");
        if (!title.empty())
            card.setString("leaderboard", title);
        // The title is part of the action's text, so a race for a leaderboard knows where its
        // result belongs.
        card.setString("buttonAction", isLeaderboardRace ? "startRaceForLeaderboard:" + title : "startRaceTournament");
        if (isLeaderboardRace)
            card.setDictionary("raceData", raceData);
    }
    // The number of opponents asked for doesn't depend on the number of rows.
    GameManager::get()->getMatchMaker()->requestForOpponents(kOpponentsToFind);
    return zone;
}

GxArray* CampaignManager::getDynamicZoneForLeaderboard(const std::string& title, const std::string& interval,
                                                       const std::string& displayText,
                                                       const std::string& localizedDisplayText) const {
    gxLog("getDynamicZoneForLeaderboard");
    const Interval ranks(interval);
    GxArray* zone = beginRows(currentRank_);
    for (int row = 0; row < ranks.count; ++row) {
        const RHDict card = addPlayerRow(zone, "leaderboard", ranks.rankOf(row), displayText, localizedDisplayText);
        card.setString("leaderboard", title);
    }
    // The request covers the whole range and not just the ranks shown: "1,0,10,5" asks for 50
    // ranks from 1 on, though only 5 rows exist.
    GameManager::get()->fetchLeaderboardForRequests(title, ranks.first, ranks.span(ranks.count));
    return zone;
}

GxArray* CampaignManager::getDynamicZoneForEventHistory(const RHDict& placeholder) const {
    GxArray* zone = GxArray::create();
    for (const RHDict entry : GxForeach<GxDictionary>(allEventHistory_)) {
        const RHDict line =
            addCenteredText(zone, gxFormat("%s &W%s &W%i", entry.getLocalizedString(Campaign::kTitle).c_str(),
                                           GxLocalize("lbl_campaign_rank").c_str(), entry.getInt(kRank)));
        // A style that the placeholder names wins over the usual one, key by key, so a page can
        // change just the color and keep the rest.
        for (const auto& [key, usual] : kHistoryStyle)
            line.setString(key, placeholder.hasObject(key) ? placeholder.getString(key) : usual);
    }
    // Without any past event the zone holds one line of text instead, so it is never empty.
    if (zone->isEmpty())
        addCenteredText(zone, GxLocalize("msg_campaign_play_event_rank")).setInt("line", 1);
    return zone;
}
