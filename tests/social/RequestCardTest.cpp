#include "social/RequestCard.h"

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
    for (const auto& [seconds, count, unit] : cases)
        EXPECT_EQ(RequestCard::describeAge(seconds), count + (" " + GxLocalize(unit)) + " " + GxLocalize("msg_ago"));
    for (const double seconds : {-1.0, std::nan("")})
        EXPECT_EQ(RequestCard::describeAge(seconds), GxLocalize("msg_request_card_in_future"));
}

TEST_F(RequestCards, ARefusalCanOnlyNameThePlayersOwnRequest) {
    EXPECT_TRUE(RequestCard::isKeyOfSentRequest("MBb2/message/20240601120000_froma1.req", "MB", "a1"));
    for (const char* forged :
         {"", "MBa1/PlayerSaveData.dat", "MBb2/message/listMessages.plist", "MBb2/message/1_fromc3.req",
          "MBb2/message/1_fromxa1.req", "MBb2/saves/1_froma1.req", "MBb2/message/../1_froma1.req",
          "XXb2/message/1_froma1.req", "MBb2/message/deeper/1_froma1.req"})
        EXPECT_FALSE(RequestCard::isKeyOfSentRequest(forged, "MB", "a1")) << forged;
    EXPECT_FALSE(RequestCard::isKeyOfSentRequest("MBb2/message/1_from.req", "MB", ""));
}

} // namespace
