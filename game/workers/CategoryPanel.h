#pragma once

#include "graphics/GxSprite.h"

#include <string>
#include <vector>

class RHArray;
class RHDict;

/// The kinds of work at which a worker's model is strong, or weak: a small card for each dinosaur, and one for chests.
class CategoryPanel : public GxSprite {
public:
    enum Kind { kStrong, kWeak };

    /// Null when the model has no entry of that kind.
    static CategoryPanel* create(const RHDict& model, Kind kind);
    using GxSprite::init;
    bool init(const RHDict& model, Kind kind);

    /// A touched card shows its factors for some seconds.
    void tap(const GxTouch& touch);

private:
    static GxSprite* makeCard(const std::string& entry);
    static void displayDetailsForSprite(GxSprite* card, const std::string& entry);

    /// Each card's tag is its place here.
    std::vector<std::string> entries_;
};
