/*
 * Reads a campaign's prizes into a list of rank ranges, one for each usable key.
 */
#include "campaigns/RankBracket.h"

#include "campaigns/Campaign.h"
#include "ext/StringUtils.h"

std::vector<RankBracket> RankBracket::allOf(const RHDict& campaign) {
    const RHDict rewards = campaign.getDictionary(Campaign::kBrackets);
    std::vector<RankBracket> brackets;
    for (const std::string& key : rewards.getAllKeys()) {
        const std::vector<std::string> ranks = StringUtils::split(key, ':');
        // "4:10" gives first 4 and last 10; "5" has a single part and is skipped, and parts after
        // the second are ignored.
        if (ranks.size() >= 2) {
            brackets.push_back(
                {key, StringUtils::parseInt(ranks[0]), StringUtils::parseInt(ranks[1]), rewards.getDictionary(key)});
        }
    }
    return brackets;
}
