// The screens that no road of this edition leads to, each over a game that has loaded its data.

#include "app/CrashLayer.h"
#include "app/DebugLayer.h"
#include "app/IntroLayer.h"
#include "app/LoadingLayer.h"
#include "app/StartGameLayer.h"
#include "base/GxSettings.h"
#include "factory/FrontRoom.h"
#include "files/GxFileUtils.h"
#include "online/GameTypes.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"
#include "probe/TestScreen.h"
#include "scene/GxDirector.h"
#include "screens/LoadedGame.h"
#include "services/GameManager.h"
#include "ui/Layout.h"

namespace {

// Numbers the names from 0: a count of 3 writes crash000 to crash002. A later call starts at 0
// again, so it uses the same names and adds new ones just beyond the former count. Zero writes
// nothing.
void leaveDumps(int count) {
    for (int dump = 0; dump < count; ++dump)
        GxFileUtils::writeFile(PlatformInterface::getDocumentPath(gxFormat("crash%03d-of-today.dmp", dump)), "MDMP");
}

/// The setting `dumps` says how many crashes there were, and `developer=yes` that a dump is sure to be sent.
GxNode* makeCrashScreen() {
    loadGameWithoutFactory();
    leaveDumps(gxToInt(GxSettings::get("dumps").c_str()));
    // The cheat flag is on just while the screen is built, and is off again before the screen
    // runs. It must be set after the load, which makes the player ready.
    Player::get()->setCheatOn(GxSettings::get("developer") == "yes");
    CrashLayer* screen = gxCreate<CrashLayer>();
    Player::get()->setCheatOn(false);
    return screen;
}

/// The base edition's factory, whole on one screen, and its halls above it.
GxNode* makePlainRooms() {
    loadGameWithoutFactory();
    GxNode* screen = GxNode::create();
    GxNode* factory = addAt(screen, GxNode::create(), {0, 40}).scale(0.27f);
    // The node and the factory are set up before the world node and its offsets are asked for
    // below.
    player().setRavo(GxNode::create());
    player().initFactory();
    addAt(factory, player().getWorldNode(), {player().getRavoOffSetX(), player().getRavoOffSetY()}).scale(2).z(30);
    Room::create(factory, {}, Room::kExterior)->updateLogo();
    for (const int type : {1, 1, 1, 1, 1, 4})
        FrontRoom::create(factory, {}, type);

    // The halls below overwrite the last room's x, so the factory's own end is kept here and put
    // back afterwards. Otherwise "factoryEnd" would report a place in the halls.
    const int end = player().getLastRoomX();
    GxNode* halls = addAt(screen, GxNode::create(), {0, 200}).scale(0.27f);
    for (const int type : {1, 4, 3}) {
        // Sets the place from the type, not from the order of the list: type 1 gives 0, type 4
        // gives 1200 and type 3 gives 800.
        player().setLastRoomX(400 * (type - 1));
        Room::create(halls, {}, type);
    }
    player().setLastRoomX(end);
    return screen;
}

// Screen needs a static create() whose result converts to GxNode*. It runs after the load, so the
// screen can use the player's data.
template <class Screen>
GxNode* makeOverLoadedGame() {
    loadGameWithoutFactory();
    return Screen::create();
}

const TestScreen screens[] = {
    {"Crash", makeCrashScreen},
    {"Intro", makeOverLoadedGame<IntroLayer>},
    {"NewGame", makeOverLoadedGame<StartGameLayer>},
    {"PlainRooms", makePlainRooms},
};

int countFiles(const char* ending) {
    return static_cast<int>(PlatformInterface::getDirectoryContent(PlatformInterface::getDocumentDir(), ending).size());
}

// A file name has just one of the three endings, so the sum counts no dump file twice.
const PlayValue values[] = {
    {"dumpFiles", [] { return countFiles(".dmp") + countFiles(".dmp.gz") + countFiles(".dmp.info"); }},
    {"factoryEnd", [] { return player().getLastRoomX(); }},
    {"productionSlots", [] { return player().getGeneralProductionLineSlot(); }},
};

// These act on the running game. The two scenes are pushed, so the one below stays and can come
// back. "loadingStep" needs a loading layer to be there, such as the one that "loadingOverlay"
// makes.
const PlayGift gifts[] = {
    {"dumps", leaveDumps},
    {"nickname", [](const std::string& name) { existing(GameManager::get()->getCurrentUser()).setNickname(name); }},
    {"crashScreen", [] { GxDirector::get()->pushScene(CrashLayer::scene()); }},
    {"debugScreen", [] { GxDirector::get()->pushScene(DebugLayer::scene()); }},
    {"loadingOverlay", [](int steps) { LoadingLayer::create(steps); }},
    {"loadingStep", [] { existing(LoadingLayer::sharedLoadingLayer()).nextStep(); }},
};

} // namespace
