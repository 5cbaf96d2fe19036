/*
 * Runs small event scripts, whose lines pair a command with its text, and checks the variables,
 * coins, pool and scene nodes they leave behind. Lines go in either as a plain list through run()
 * or inside JSON consequences, which can also define named functions. Results are mostly read back
 * by letting the script controller fill a variable's name in a text. Variables belong to an event,
 * "fair" unless a test says otherwise. The controller is a single shared object, so what one run
 * sets is still there for the next until a "clean" line removes it.
 */
#include "events/EventsFixture.h"
#include "events/PelloController.h"
#include "support/Frames.h"

namespace {

class Scripts : public EventsFixture {
protected:
    static PelloController& scripts() { return *PelloController::get(); }

    static void run(const std::vector<std::string>& lines, const std::string& event = "fair") {
        GxArray* list = GxArray::create();
        for (const std::string& line : lines)
            list->addObject(GxString::create(line));
        scripts().applyEvents(list, event);
    }
    // elementVariable() rewrites the text in place, so this works on a copy. A name that isn't set
    // stays as it is, which is why "x" coming back means there is no x.
    static std::string filled(std::string text, const std::string& event = "fair") {
        scripts().elementVariable(text, event);
        return text;
    }
};

TEST_F(Scripts, LinesComputeTheirVariable) {
    player().setGeneralCoinValue(100.9);
    // Operators apply strictly from left to right: 2+3*4 is 5*4 = 20, and only brackets change
    // that. Dividing by zero leaves the left side, so 7/0+1 is 7+1 = 8. Sums wrap at 32 bits.
    // getCoin drops the fraction of 100.9, hence 7+100 = 107. Conditions compare numbers by value
    // (09 equals 9), while >= between two words is false even when they are equal.
    const struct {
        std::vector<std::string> lines;
        const char* x; // "x" when it isn't set.
    } cases[] = {
        {{"code:x=2+3*4"}, "20"},
        {{"code:x=2 + (3*4)"}, "14"},
        {{"code:x=10/3"}, "3"},
        {{"code:x=-3"}, "0"},
        {{"code:x=7 apples"}, "7"},
        {{"code:x=2+(3*"}, "2"},
        {{"code:y=4", "code:x=y * 2", "code:x-=3"}, "5"},
        {{"code:x=0-10", "code:x+=5"}, "5"},
        {{"code:x=7/0+1"}, "8"},
        {{"code:x=0-7", "code:x/=0"}, "-7"},
        {{"code:x=2147483647+1"}, "-2147483648"},
        {{"code:x=2147483648/(0-1)"}, "-2147483648"},
        {{"code:x=" + std::string(100'000, '(')}, "0"},
        {{"code:a=5", "text:x=a + ab"}, "5 + 5b"},
        {{"code:x=7", "getFunc:x+=getCoin"}, "107"},
        {{"getFunc:x=getNothing"}, "0"},
        {{"code:score=12", "code:(score > 10 ? x=5 : x=0)"}, "5"},
        {{"code:score=9", "code:(score >= 10 ? x=5 : x=0)"}, "0"},
        {{"code:(9 <= 9 ? x=1 : x=2)"}, "1"},
        {{"code:(09 != 9 ? x=1 : x=2)"}, "2"},
        {{"text:mode=hard", "code:(mode == hard ? x=1 : x=2)"}, "1"},
        {{"text:mode=hard", "code:(mode >= hard ? x=1 : x=2)"}, "2"},
        {{"code:x=4", "clean:variable=", "code:x+=1"}, "1"},
        {{"code", "code:x", "code:(", "code:(?)", "code:(1 ? x=1 : x=2)", "code:(1 < 2 ? x=1)",
          "text:", "getFunc:", "setFunc:", "callAnim:", "callFunc:missing", "race:x=1", "variable:x", "other:x=1", ""},
         "x"},
    };
    for (const auto& c : cases) {
        // Without this, x from the previous case would survive, and the last case, whose malformed
        // lines must set nothing, couldn't show "x".
        run({"clean:variable="});
        run(c.lines);
        EXPECT_EQ(filled("x"), c.x) << c.lines.back().substr(0, 60);
    }
}

TEST_F(Scripts, AConsequenceDefinesAndCallsFunctionsForTheCurrentEvent) {
    events().setCurrentOnlineEvent(data("{'eventIdentifier':'fair'}"));
    events().applyConsequence(
        data("{'AddEvents':[{'id':'pay','Events':['code:never=1']},{'Events':[]},"
             "{'id':'pay','Events':['code:n+=1','setFunc:addCoins=n','callFunc:(n < 4 ? pay : end)']}],"
             "'Events':['callFunc:pay','setFunc:addCoins=-5']}"));
    // The second 'pay' replaces the first, so never=1 doesn't run. It calls itself while n < 4 and
    // adds n each time, for n = 1 to 4; the -5 takes nothing off.
    EXPECT_EQ(coins(), 1 + 2 + 3 + 4);
    // Names are replaced inside longer words too: the n of "never" becomes 4.
    EXPECT_EQ(filled("n never"), "4 4ever");
    EXPECT_EQ(filled("n", "other"), "n");
}

TEST_F(Scripts, NoScriptRunsOrGrowsWithoutEnd) {
    // Each call of f doubles t and calls f twice more, so both the text and the number of calls
    // would explode. Growth has to stop at 10,000 characters, the endless script is reported once,
    // and a later script must still run.
    scripts().applyConsequence(data("{'AddEvents':[{'id':'f','Events':['text:t=t t','callFunc:f','callFunc:f']}],"
                                    "'Events':['text:t=word','callFunc:f']}"),
                               "fair");
    EXPECT_LE(filled("t").size(), 10'000u);
    EXPECT_EQ(log.count("The script of 'fair' doesn't end"), 1);
    run({"code:x=1"});
    EXPECT_EQ(filled("x"), "1");
}

TEST_F(Scripts, AScriptTakesItsEventOutOfThePool) {
    events().addCustomEventToPool(data("{'eventIdentifier':'fair'}"));
    run({"clean:event="});
    EXPECT_NE(events().getEventForIdentifier("fair"), nullptr); // It has no script data yet.
    run({"code:x=1", "clean:event="});
    EXPECT_EQ(events().getEventForIdentifier("fair"), nullptr);
}

TEST_F(Scripts, AnAnimationPlaysItsStepsInTurnOnALivingElement) {
    const GxWeakRef<GxNode> element = GxNode::create();
    showScene(element);
    scripts().addNode(element, 1003);
    // The two moves end after 1 second and the fade at 1.5. So the element is still opaque at 0.9
    // and has reached 128 and vanished at 1.7; the 9 seconds of 'Hide' don't delay the hiding.
    scripts().addAnimations(data("{'id':'wave','sequences':[{'type':'MoveBy','duration':0.5,'x':10,'repeat':2},"
                                 "{'type':'Dance'},{'type':'FlipX','value':true},{'type':'Blink'},"
                                 "{'type':'FadeTo','duration':0.5,'opacity':128},{'type':'Hide','duration':9}]}"),
                            "fair");
    run({"callAnim:wave.4", "callAnim:bow.3", "callAnim:wave.3"});
    stepSeconds(0.9);
    EXPECT_EQ(element->getOpacity(), 255);
    stepSeconds(0.8);
    EXPECT_FLOAT_EQ(element->getPosition().x, 20);
    EXPECT_EQ(element->getOpacity(), 128);
    EXPECT_FALSE(element->isVisible());

    element->removeFromParent();
    // The weak reference doesn't keep the node alive. The last call must really meet a freed
    // element, hence the ASSERT.
    ASSERT_TRUE(element.isNull());
    run({"callAnim:wave.3"});
}

} // namespace
