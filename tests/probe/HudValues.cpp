// What a script can't tell from the names of the factory's HUD: the number it shows, and how its pictures look.

#include "probe/PlayValue.h"

#include "ext/GxSpriteExt.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"

#include <stdexcept>

namespace {

const HUDLayer& hud() {
    // Asks Player::get() and not player(), so that a missing player, factory or HUD all give the
    // same message.
    const MainGameLayer* factory = Player::get() ? Player::get()->getMainGameLayer() : nullptr;
    if (!factory || !factory->getMainHud())
        throw std::invalid_argument("the game has no HUD yet");
    return *factory->getMainHud();
}

int countShown(const GxNode& node, bool (*fits)(const GxNode&)) {
    // The test is made just for a node that is shown. The children are visited in any case, and
    // each answers isShown() for itself.
    int count = node.isShown() && fits(node);
    for (const GxNode* child : node.getChildren())
        count += countShown(*child, fits);
    return count;
}

bool isGlow(const GxNode& node) {
    return node.getTag() == GxSpriteExt::kGlowTag && node.getOpacity() > 0;
}

bool isGreyedOut(const GxNode& node) {
    const GxColor3B color = node.getColor();
    // Equal channels make a grey, but so do white and black, which are left out: (128, 128, 128)
    // counts, (255, 255, 255) doesn't.
    const bool isGrey = color.r == color.g && color.g == color.b && color != kGxWhite && color != kGxBlack;
    return isGrey && node.getOpacity() > 0;
}

// The two counts start at the HUD's own node and take in everything below it.
const PlayValue values[] = {
    {"shownCoins", [] { return hud().getCurCoins(); }},
    {"hudFlashes", [] { return countShown(hud(), isGlow); }},
    {"greyButtons", [] { return countShown(hud(), isGreyedOut); }},
};

} // namespace
