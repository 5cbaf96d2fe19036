// A hand that does anything at all: it looks for crashes, and for screens without a way out.

#include "probe/PlayHand.h"
#include "probe/TargetFinder.h"

#include "base/GxSettings.h"
#include "platform/PlatformInterface.h"
#include "scene/GxKeyDispatcher.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"

#include <random>

namespace {

/// Not the game's own chance. The clock keeps him from repeating himself after a restart.
int below(std::size_t limit) {
    static std::mt19937 dice(gxToInt(GxSettings::get("seed").c_str()) +
                             static_cast<unsigned>(PlatformInterface::getCurrentTime()));
    return static_cast<int>(dice() % limit);
}

std::string anywhere() {
    return PlayHand::place({below(screenSize().width), below(screenSize().height)});
}

/// What is drawn last is likeliest: it lies on top.
std::string onSomething(TargetFinder::Kind kind, const char* pattern) {
    const std::vector<GxPoint> places = TargetFinder::find(kind, pattern);
    return places.empty() ? anywhere() : PlayHand::place(places.rbegin()[below(below(places.size()) + 1)]);
}

std::string oneOf(std::initializer_list<const char*> choices) {
    return choices.begin()[below(choices.size())];
}

struct Move {
    int weight;
    std::string (*make)();
};

using TargetFinder::Kind;

const Move kMoves[] = {
    {250, [] { return "tap " + onSomething(Kind::Picture, "*"); }},
    {150, [] { return "tap " + onSomething(Kind::Picture, "*utton*"); }},
    {150, [] { return "tap " + onSomething(Kind::Text, "*"); }},
    {80, [] { return "tap " + anywhere(); }},
    {20, [] { return "hold " + onSomething(Kind::Picture, "*") + " 1"; }},
    {90,
     [] {
         return "drag " + anywhere() + " " + anywhere() + oneOf({" 0.1", " 0.4"});
     }},
    {45, [] { return oneOf({"back"}); }},
    {200,
     [] {
         return "wait " + oneOf({"0.1", "0.3", "0.3", "0.6", "0.6", "2"});
     }},
    {4,
     [] {
         return "pause\nwait " + oneOf({"0.1", "1", "20"}) + "\nresume";
     }},
    {3,
     [] {
         return "java network " + oneOf({"on", "on", "off"}) + "\nstep 1";
     }},
    {1,
     [] {
         return "clock " + oneOf({"+600", "+90000", "-4000"}) + "\nstep 1";
     }},
    {1,
     [] {
         return oneOf({"lose context", "kill"});
     }},
};

std::string move() {
    if (GxKeyDispatcher::get()->getTypingDelegate() && below(2))
        return "type \"" + oneOf({"", " ", "Rex", "%s%n", "../é🦖 a very long name indeed"}) + "\"\nenter";
    int total = 0;
    for (const Move& move : kMoves)
        total += move.weight;
    const Move* chosen = kMoves;
    for (int lot = below(total); lot >= chosen->weight; ++chosen)
        lot -= chosen->weight;
    return chosen->make();
}

/// He takes the back key, or else whatever may be an answer. In the factory that key would ask whether he leaves.
std::string moveHomeward() {
    if (GuiInfo::get() && GuiInfo::get()->getIsInMenuLevel() == 0)
        return "wait 0.5";
    switch (below(6)) {
    case 0:
        return "tap " + onSomething(Kind::Picture, "*utton*") + "\nwait 0.5";
    case 1:
        return "tap " + onSomething(Kind::Text, "*") + "\nwait 0.5";
    case 2:
        return "tap " + onSomething(Kind::Picture, "*") + "\nwait 0.5";
    default:
        return "back\nwait 0.5";
    }
}

const PlayHand monkey("monkey", move);
const PlayHand tiredMonkey("tiredMonkey", moveHomeward);

} // namespace
