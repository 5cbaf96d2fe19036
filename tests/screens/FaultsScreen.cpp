// Goes wrong on request, to show that a script notices.

#include "probe/TestScreen.h"
#include "screens/TestButton.h"

#include <cstdlib>
#include <unistd.h>

namespace {

// The volatile pointer is read anew for each call, so the second call really goes through the
// address after its release.
void useFreedNode() {
    GxNode* volatile node = new GxNode();
    node->release();
    node->setPosition({1, 1});
}

const TestScreen screen("Faults", [] {
    GxLayer* layer = GxLayer::create();
    TestButton::add(layer, "Use freed", {120, 220}, useFreedNode);
    // _exit skips the atexit handlers and gives status 0, so the exit status alone tells nothing.
    TestButton::add(layer, "Vanish", {360, 220}, [] { _exit(0); });
    TestButton::add(layer, "Leak", {120, 100}, [] { GxNode::create()->retain(); });
    // The abort comes when the process exits normally, not at the press.
    TestButton::add(layer, "Abort at exit", {360, 100}, [] { std::atexit(std::abort); });
    return layer;
});

} // namespace
