#pragma once

#include "base/GxWeakRef.h"
#include "dino/figure/WindAnimator.h"
#include "scene/GxNode.h"

#include <string>
#include <vector>

class GxSprite;

/// The decor of a shop: its picture, to which subclasses add trees and things that move.
/// What they add is drawn from the picture's lower left corner.
class DinoShop : public GxNode {
public:
    virtual void initWithParams(const std::string& gfxFile);
    GxSprite* getBg() const { return background_; }

protected:
    struct Tree {
        const char* trunk;
        const char* crown;
    };

    void addTrees(const std::string& sheet, const std::vector<Tree>& trees);
    GxSprite* initSprite(GxSprite* sprite, GxPoint offset = {});
    /// Plays the frames for ever, with a pause after each pass.
    void addAnimation(const std::vector<std::string>& frames, float secondsPerFrame, float pause = 0);

private:
    void initTree(const std::string& frame, WindAnimator::LAYER layer);

    GxWeakRef<GxSprite> background_;
};
