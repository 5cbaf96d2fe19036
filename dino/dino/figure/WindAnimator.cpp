/*
 * Bends trees by small skews at random intervals. update collects time until the calm is over,
 * then goes through the trees with a gust of random strength for each and reverses the direction
 * for the next round. Crowns and trunks are kept in separate lists and matched by index.
 */
#include "dino/figure/WindAnimator.h"

#include "actions/GxShapeActions.h"
#include "base/GxRandom.h"

namespace {

constexpr float kShortestCalm = 5;
constexpr float kLongestCalm = 10;
constexpr float kGustSeconds = 2.5f;
constexpr float kCrownDegrees = 0.7f;
constexpr float kTrunkDegrees = 0.2f;

} // namespace

WindAnimator::WindAnimator() {
    setNextUpdateTime();
}

void WindAnimator::clearLayers() {
    swayDirection_ = -1;
    layers_.clear();
    nodeCount_ = 0;
    setNextUpdateTime();
}

void WindAnimator::addToLayer(GxNode* node, LAYER layer) {
    std::vector<GxWeakRef<GxNode>>& nodes = layers_[layer];
    nodes.emplace_back(node);
    nodeCount_ = static_cast<int>(nodes.size());
}

void WindAnimator::update(float seconds) {
    elapsed_ += seconds;
    if (elapsed_ < nextUpdateTime_)
        return;

    setNextUpdateTime();
    for (int tree = 0; tree < nodeCount_; ++tree) {
        // Crown and trunk share one strength, so a tree bends as a whole: 0.5 gives 0.35 and 0.1
        // degrees.
        const float strength = gxRandomFraction();
        updateNode(LAYER::Crowns, swayDirection_ * kCrownDegrees * strength, tree);
        updateNode(LAYER::Trunks, swayDirection_ * kTrunkDegrees * strength, tree);
    }
    swayDirection_ = -swayDirection_;
}

void WindAnimator::setNextUpdateTime() {
    elapsed_ = 0;
    // A fraction of 0.5 gives a calm of 5 + 0.5 * 5 = 7.5 seconds.
    nextUpdateTime_ = kShortestCalm + gxRandomFraction() * (kLongestCalm - kShortestCalm);
}

void WindAnimator::updateNode(LAYER layer, float angle, int index) {
    const std::vector<GxWeakRef<GxNode>>& nodes = layers_[layer];
    GxNode* node = static_cast<std::size_t>(index) < nodes.size() ? nodes[index].data() : nullptr;
    // On a node outside the running scene the gusts would pile up, and keep it alive.
    if (node && node->isRunning())
        node->runAction(GxSkewBy::create(kGustSeconds, angle, 0));
}
