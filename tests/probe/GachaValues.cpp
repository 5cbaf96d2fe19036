// The capsule cards and the machine of balls.

#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "gacha/DuplicateWorkerScene.h"
#include "gacha/Gacha.h"
#include "gacha/GachaManager.h"
#include "gacha/PhysicGatcha.h"
#include "scene/GxDirector.h"
#include "workers/WorkerManager.h"

namespace {

int countBalls() {
    // A scene without such a child gives null, and so does a child of another type after the cast.
    // In both cases existing() turns it into a refusal for the script.
    GxNode* layer = GxDirector::get()->getRunningScene()->getChildByTag(PhysicGatcha::kTag);
    return existing(dynamic_cast<PhysicGatcha*>(layer)).countBalls();
}

// An empty dictionary makes parseJson throw before any scene is pushed.
void openBallMachine(const std::string& json) {
    GxDirector::get()->pushScene(PhysicGatcha::scene(parseJson(json)));
}

void showDuplicate(const std::string& name) {
    GxDirector::get()->pushScene(DuplicateWorkerScene::scene(WorkerManager::get()->getWorkerByName(name)));
}

const PlayValue values[] = {
    {"crewTries", [] { return existing(GachaManager::get()->getGachaForName("crew")).getNbTry(); }},
    {"gachaUses", [] { return GachaManager::get()->countGachaUse(); }},
    {"balls", countBalls},
};

// Both functions take the rest of the command's line as it is, one as JSON and the other as a
// worker's name.
const PlayGift gifts[] = {
    {"ballMachine", openBallMachine},
    {"duplicateWorker", showDuplicate},
};

} // namespace
