#include "ui/AwaitedPicture.h"

#include "actions/GxActions.h"
#include "ext/GxCallLambda.h"
#include "player/Player.h"

namespace {

constexpr float kSecondsBetweenAttempts = 5;

} // namespace

void keepAskingForPicture(GxNode* standIn, const std::string& picture) {
    // Captures the name by value, since the repeating action outlives this call.
    const auto ask = [picture] { Player::get()->addImageToLoadingQue(picture); };
    ask(); // Also for a node that is never shown.
    standIn->runAction(GxRepeatForever::create(
        GxSequence::create({GxDelay::create(kSecondsBetweenAttempts), GxCallLambda::create(ask)})));
}
