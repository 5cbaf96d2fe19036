#pragma once

#include "base/GxWeakRef.h"

#include <map>
#include <vector>

class GxNode;

/// Sways the trees of the decor in gusts, to one side and the other in turn.
class WindAnimator {
public:
    enum class LAYER { Crowns, Trunks };

    WindAnimator();

    void clearLayers();
    /// The n-th crown and the n-th trunk are one tree. Nodes aren't kept alive.
    void addToLayer(GxNode* node, LAYER layer);
    void update(float seconds);
    void setNextUpdateTime();
    void updateNode(LAYER layer, float angle, int index);

private:
    std::map<LAYER, std::vector<GxWeakRef<GxNode>>> layers_;
    float elapsed_ = 0;
    float nextUpdateTime_ = 0;
    float swayDirection_ = -1;
    int nodeCount_ = 0;
};
