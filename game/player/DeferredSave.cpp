#include "player/DeferredSave.h"

#include "player/Player.h"
#include "scene/GxScheduler.h"

namespace {

struct DeferredSave : GxObject {
    void run() {
        // Forced, since the action may have been a race's stake, and the race has begun by now.
        if (Player* player = Player::get())
            player->saveAllData(/*force*/ true);
    }
};

} // namespace

void saveAfterThisAction() {
    if (!Player::get()->isPauseActions())
        GxScheduler::get()->schedule(gxAutorelease(new DeferredSave), &DeferredSave::run, 0, /*repeat*/ 0);
}
