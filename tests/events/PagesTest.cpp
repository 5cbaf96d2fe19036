/*
 * Opens event pages in real windows and checks which elements they show, what they pay and which
 * page comes next. Zones and forced pages may refer to one another or to themselves, so several
 * cases make sure that following them ends. The current window is shared through the player, so a
 * test closes its window before it opens the next, unless it is about stacked pages.
 */
#include "events/EventsFixture.h"

#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"

namespace {

class Pages : public EventsFixture {
protected:
    ~Pages() override { close(); }

    static OnlineEventWindow* window() { return player().getCurrentOnlineEventWindow(); }
    static void close() {
        // Closes the current window alone. If another lies below, that one becomes current and
        // needs a further call, which the destructor makes at the end of a test.
        if (window())
            window()->cleanup();
    }
    static void open(const RHDict& event) { OnlineEventWindow::createForData(event, "body", false, {}, false); }

    /// The "id" of each element.
    static std::string idsOf(GxArray* page) {
        std::string ids;
        for (const RHDict element : GxForeach<GxDictionary>(page))
            ids += element.getString("id");
        return ids;
    }
    /// An element that pays so much whenever it is drawn.
    static std::string paying(int coins) {
        return "{'forceApply':'1','consequence':{'ressources':{'coins':'" + std::to_string(coins) + "'}}}";
    }
};

TEST_F(Pages, ZonesAreExpandedBehindTheirPlaceholdersAndEnd) {
    // A placeholder stays, and its zone's elements follow it: A, x, y, B, C, x, y. If its group
    // isn't met, it stays without them. A zone that leads back to itself is expanded once, so body
    // within body gives A, then A and B, then B.
    const std::pair<const char*, const char*> cases[] = {
        {"'body':[{'id':'A','dynamicZone':'event:self:two'},{'id':'B'},{'id':'C','dynamicZone':'event:self:two'}],"
         "'two':[{'id':'x'},{'id':'y'}]",
         "AxyBCxy"},
        {"'body':[{'id':'A','dynamicZone':'event:self:two','mustBeGroups':'minLevel90'}],'two':[{'id':'x'}]", "A"},
        {"'body':[{'id':'A','dynamicZone':'event:self:body'},{'id':'B'}]", "AABB"},
        {"'body':[{'id':'A','dynamicZone':'event:self:p'}],'p':[{'id':'p','dynamicZone':'event:self:q'}],"
         "'q':[{'id':'q','dynamicZone':'event:self:p'}]",
         "Apq"},
        {"'body':[{'id':'A','dynamicZone':'event:'},{'id':'B','dynamicZone':'campaignRelativeRewards'}]", "AB"},
    };
    for (const auto& [json, expanded] : cases) {
        SCOPED_TRACE(json);
        const RHDict event = data("{" + std::string(json) + "}");
        const std::string before = event.prettyPrint();
        open(event);
        window()->drawBody();
        EXPECT_EQ(event.prettyPrint(), before) << "a page only draws its event";
        // The expansion inserts into the array it is given, so it gets a copy here and the event
        // keeps its own body.
        GxArray* page = GxArray::createWithArray(event.getArray("body"));
        events().getAllDynamicZoneForDic(page);
        EXPECT_EQ(idsOf(page), expanded);
        close();
    }
}

TEST_F(Pages, AZoneShiftsItsElements) {
    events().setCustomOfferData(data("{'other':{'body':[{'offSet':'{10,5}'}]}}"));
    const RHDict event = data("{'body':[{'dynamicZone':'event:other:body','offSet':'{0,-20}'}]}");
    GxArray* page = event.getArray("body");
    events().getAllDynamicZoneForDic(page);
    // The placeholder stays at index 0, so the shifted element is at 1. Both offsets add up: 10 +
    // 0 and 5 - 20 give {10, -15}.
    EXPECT_EQ(RHArray(page).getDictionaryExAt(1).getPoint("offSet"), (GxPoint{10, -15}));
}

TEST_F(Pages, ForcedPagesChainAndEnd) {
    const std::string pages = ",'a':[" + paying(1) + "],'b':[{'forcePage':'c'}],'c':[" + paying(10) +
                              "],'loop':[{'forcePage':'loop'}," + paying(100) + "]}";
    // Page b leads on to c, which pays 10. Of two forced pages the last one wins, so a pays its 1
    // and c nothing. The page that forces itself is drawn once, for 100.
    const std::pair<const char*, int> cases[] = {
        {"{'forcePage':'b'}", 10},
        {"{'forcePage':'b'},{'forcePage':'a'}", 1},
        {"{'forcePage':'a','mustBeGroups':'minLevel90'}", 0},
        {"{'forcePage':'loop'}", 100},
        {"{'forcePage':'missing'}", 0},
    };
    for (const auto& [body, paid] : cases) {
        player().setGeneralCoinValue(0);
        open(data("{'body':[" + std::string(body) + "]" + pages));
        EXPECT_EQ(coins(), paid) << body;
        close();
    }
}

TEST_F(Pages, ThePageBelowIsTheCurrentOneAgain) {
    const RHDict first = data("{'body':[{}]}");
    open(first);
    OnlineEventWindow* below = window();
    open(data("{'body':[{}]}"));
    ASSERT_NE(window(), below);
    close();
    EXPECT_EQ(window(), below);
    EXPECT_EQ(events().getCurrentOnlineEvent(), first.data());
}

TEST_F(Pages, NewEventsComeInOrderAndThenTheLast) {
    events().addCustomEventToPool(data("{'eventIdentifier':'a sale without a page'}"));
    for (const char* more : {"'A'", "'later','startDate':'9999999999.0'", "'B','name':'offer'", "'C'"})
        events().addCustomEventToPool(data("{'body':[{}],'eventIdentifier':" + std::string(more) + "}"));
    const auto next = [] {
        events().displayNewCustomEvent();
        const std::string shown = window() ? window()->getCurrentEventIdentifier() : "nothing";
        close();
        return shown;
    };
    // Five events are in the pool but three count: one has no body, and one starts far in the
    // future.
    EXPECT_EQ(events().getNumberOfActiveEvent(), 3);
    events().setOnlyOffers(true);
    EXPECT_EQ(next(), "B");
    events().setOnlyOffers(false);
    EXPECT_EQ(next(), "A");
    EXPECT_EQ(next(), "C");
    // Nothing new is left after C, so the last page is shown again.
    EXPECT_EQ(next(), "C");

    for (const char* erased : {"A", "B", "C"})
        events().eraseEvent(events().getEventForIdentifier(erased));
    EXPECT_EQ(next(), "nothing");
}

} // namespace
