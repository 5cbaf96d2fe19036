// For scripts that follow a dinosaur along the line.

#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "player/Player.h"
#include "ui/Layout.h"

namespace {

void lookAtSlot(int slot) {
    GxNode& camera = existing(player().getCameraNode());
    const GxPoint place =
        existing(player().getWorldNode()).convertToWorldSpace({slot * player().getCarTransferDistance(), 0});
    // A camera move still under way would otherwise carry on and undo the new position.
    camera.stopAllActions();
    // Shifts by what the slot lacks to the middle: with the camera at -100, the slot at 700 and a
    // width of 480, it goes to -560.
    camera.setPositionX(camera.getPosition().x + screenSize().width / 2 - place.x);
}

const PlayGift gifts[] = {
    {"viewOfSlot", lookAtSlot},
};

} // namespace
