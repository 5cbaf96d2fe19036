#pragma once

#include "scene/GxNode.h"

#include <string>

class OnlineEventWindow;
class RHDict;

/// Holds the two texts of a ranking and draws nothing: pages get their rows from `CampaignManager`'s zones.
class CampaignRankingBox : public GxNode {
public:
    /// The caller holds its one reference.
    static CampaignRankingBox* create(const std::string& first, const std::string& second) {
        auto* box = new CampaignRankingBox();
        box->init(first, second);
        return box;
    }
    using GxNode::init;
    bool init(const std::string& first, const std::string& second) {
        texts_ = {first, second};
        return true;
    }

    void refreshDataForOnlineWindow(OnlineEventWindow* window, const RHDict& data) {}
    void fetchData() {}
    void refresh() {}

private:
    std::pair<std::string, std::string> texts_;
};
