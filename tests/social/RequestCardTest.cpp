/*
 * Checks how an age in seconds becomes the text of a request card: a whole count of one unit, or a
 * fixed message for an age that makes no sense.
 */
#include "social/RequestCard.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "support/StageFixture.h"

#include <cmath>

namespace {

using RequestCards = StageFixture;

TEST_F(RequestCards, TheAgeTakesTheLargestUnitThatFits) {
    const struct {
        double seconds;
        const char* count;
        const char* unit;
    } cases[] = {{0, "0", "msg_seconds"},     {59.9, "59", "msg_seconds"}, {60, "1", "msg_minute"},
                 {7200, "2", "msg_hours"},    {2591999, "29", "msg_days"}, {2592000, "1", "msg_month"},
                 {3.2e8, "123", "msg_months"}};
    // Counts are cut, not rounded: 3.2e8 / 2592000 is 123.4, so 123 months.
    for (const auto& [seconds, count, unit] : cases)
        EXPECT_EQ(RequestCard::describeAge(seconds),
                  gxFormatText(GxLocalize("msg_ago"), std::atoi(count), GxLocalize(unit)));
    for (const double seconds : {-1.0, std::nan("")})
        EXPECT_EQ(RequestCard::describeAge(seconds), GxLocalize("msg_request_card_in_future"));
}

} // namespace
