/*
 * Computes the player's grand prix ranking from the offer table and packs it with the race wins
 * into the match maker's parameters. findStanding ends without a value when no user is logged in,
 * before the table is loaded.
 */
#include "racing/RaceStanding.h"

#include "base/GxNumbers.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>

int race::getRanking() {
    const RHDict offers = DiskDataManager::loadTable("CustomOfferEvent.plist");
    const GxArray* page = offers.getDictionaryEx("grandPrix").getArray("gpRaceSelectOppenent");
    double best = 0;
    for (const RHDict element : GxForeach<GxDictionary>(page)) {
        // The second part names the board: "grandPrixRaceOpponents:cup:2" yields "cup". A zone
        // without a colon is skipped, and best starts at 0, so an empty page ranks 0.
        const std::vector<std::string> zone = StringUtils::split(element.getString("dynamicZone"), ':');
        if (zone.size() >= 2)
            best = std::max(best, GameManager::get()->getScoreForWeeklyLeaderboard(zone[1]));
    }
    return gxSaturatedInt(best);
}

std::optional<tulvex::MatchMakerParams> race::findStanding() {
    const GameManager* services = GameManager::get();
    if (!services->getCurrentUser())
        return std::nullopt;
    tulvex::MatchMakerParams standing{services->getCurrentUserId(), {}};
    standing.properties.setRanking(getRanking());
    standing.properties.setTrophees(Player::get()->getRaceWithStrangerWon());
    return standing;
}
