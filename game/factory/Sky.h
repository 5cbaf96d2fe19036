#pragma once

#include "base/GxArray.h"
#include "base/GxWeakRef.h"
#include "graphics/GxSprite.h"

/// The backdrop of a scene that scrolls sideways: a skyline, drifting clouds, boats and planes. Only its children draw.
class Sky : public GxSprite {
public:
    /// Null when its pictures are missing.
    static Sky* create() { return gxCreate<Sky>(); }
    bool init() override;

    GxSize getSkySize() const { return background_->getTextureRect().size; }
    GxSprite* getBuilding() const { return building_; }
    virtual void changeScale(float scale);
    /// Each depth moves by its own share of the distance.
    virtual void moveScrolling(float distance);
    static void scrollNodeAlongX(GxNode* node, float distance);
    /// Clouds, boats and planes that are there already keep their colour.
    void changeSkyColor(GxColor3B color);

    /// Every two seconds: what has left the window goes, and something new comes.
    virtual void updateCloud(float seconds);
    virtual void spawnCloud();
    void spawnBoat();
    void spawnPlane();

protected:
    static constexpr std::size_t kFewClouds = 4;

    /// Makes the background from the sheet; false when that has none.
    bool loadBackground(const std::string& sheet);
    /// Scales the sky to the window and starts the clouds.
    void start();
    /// The cloud fades in and drifts to the right; small ones are far away, and slower.
    void addCloud(GxSprite* cloud, GxNode* parent, int zOrder, float scale);
    static float randomScale();

    GxWeakRef<GxSprite> background_;
    GxPointer<GxArray> clouds_ = GxArray::create();

private:
    void addSkylines();
    /// Its height is (`lowest` + 0 to 1) times `heightStep` of the sky's.
    void spawnTraveller(const std::string& picture, float heightStep, float lowest, float speedFactor);
    void fadeInAndDrift(GxSprite* sprite, float distancePerTick) const;

    GxWeakRef<GxSprite> building_;
    GxWeakRef<GxSprite> farBuilding_;
    GxPointer<GxArray> travellers_ = GxArray::create();
    GxWeakRef<GxNode> cloudLayer_;
    GxWeakRef<GxNode> travellerLayer_;
    GxColor3B skyColour_ = kGxWhite;
};
