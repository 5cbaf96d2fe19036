/*
 * Finds its way through the two hubs by the titles on their cards. `openCard` does the common
 * part: open the menu, wait for the card's label, browse if it lies beside the screen, and tap it.
 * A mission then also waits for its page. The helpers below it search and scroll such lists by the
 * text on a card.
 */
#include "probe/evening/Hubs.h"

#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "research/LaboratoryMenu.h"
#include "ui/Layout.h"

#include <algorithm>

namespace evening {
namespace {

constexpr double kSecondsToReadPage = 2;

void openCard(HUDLayer::MenuSlot hub, const std::string& title) {
    openMenu(hub);
    expectWindow<LaboratoryMenu>();
    // Finds the label beside the screen too, while `sees` needs it on the screen; the difference
    // decides whether he has to browse.
    const auto label = [&] { return first<GxNode>([&](const GxNode& node) { return reads(node, title); }); };
    expect(title, label);
    if (!sees(title))
        browse(label);
    tap(title);
}

} // namespace

bool hubsAreOpen() {
    return player().isTutorialFinished("carIsReadyToSale");
}

bool isAmongMissions(const std::string& event) {
    for (const RHDict offered : GxForeach<GxDictionary>(EventManager::get()->getAllCustomEvent())) {
        // Compares only the beginning, so "rodeo" also matches an identifier such as "rodeo_2".
        if (offered.getString("eventIdentifier").rfind(event, 0) == 0)
            return hubsAreOpen();
    }
    return false;
}

void openLaboratory(const std::string& card) {
    openCard(HUDLayer::kLaboratory, card);
}

void openMission(const std::string& card) {
    openCard(HUDLayer::kQuests, card);
    readPage();
}

void readPage() {
    expectWindow<OnlineEventWindow>();
    wait(kSecondsToReadPage);
}

void scrollTo(const GxWeakRef<GxNode>& card) {
    constexpr float kNearEnough = 70, kLongestSwipe = 160, kScrollFactor = 2;
    const GxPoint middle = ofScreen(0.45f, 0.5f);
    // An offset of 200 makes a swipe of 100, from 50 below the middle to 50 beyond it; one of 500
    // would make 250 and is cut to 160. An offset that the last swipe left unchanged means that
    // the list has ended. Starting from 0 is harmless, since 0 is near enough anyway. The loop
    // also ends when the card dies.
    for (float before = 0; card;) {
        const float offset = middle.y - card->convertToWorldSpace({}).y;
        if (std::abs(offset) < kNearEnough || offset == std::exchange(before, offset))
            return;
        const GxPoint half{0, std::clamp(offset / kScrollFactor, -kLongestSwipe, kLongestSwipe) / 2};
        drag(middle - half, middle + half);
    }
}

bool bears(const GxNode& node, const std::string& text) {
    // Searches the parts to any depth, as a card's text may sit on a label inside another node.
    const auto parts = node.getChildren();
    return reads(node, text) ||
           std::any_of(parts.begin(), parts.end(), [&](const GxNode* part) { return bears(*part, text); });
}

} // namespace evening
