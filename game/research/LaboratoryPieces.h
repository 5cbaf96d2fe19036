#pragma once

#include "ui/Layout.h"
#include "ui/Window.h"

class GxProgressTimer;
class GxScene;

// What the laboratory's screens have in common.

/// A screen that has a scene to itself.
class LaboratoryScreen : public MenuScreen {
public:
    /// Closes the popups above it too, and returns to the scene before. Safe to repeat.
    void exitMenu() override;

protected:
    static GxScene* sceneAround(LaboratoryScreen* screen);
    void addCloseButton(int zOrder);
    /// The player's purse, along the top.
    void drawHud(int zOrder);
};

/// A close button in the top right corner, given in the parent's coordinates.
Placed<GxSprite> addCornerButton(GxNode* parent, GxPoint corner);

/// A bar that is filled to that share.
Placed<GxSprite> addShareBar(GxNode* parent, float share, Place place);

/// A bar with two turning gears, which tells the time left.
class CountdownBar : public GxNode {
public:
    bool init() override;
    void show(float progress, double startDate, double duration);

private:
    GxWeakRef<GxSprite> frame_, fill_;
    GxWeakRef<HDLabelTTF> timeLabel_;
};

/// Pours green liquid into a picture of a test tube.
GxProgressTimer* fillTube(GxSprite* tube);
/// The liquid rises to the brim and falls back.
void boil(GxProgressTimer* liquid);
/// A puff of that paint leaves the tube.
void makeSmokeColor(GxSprite* tube, int paintIndex);
/// There and back again.
GxAction* createNudge(GxPoint offset, float secondsEachWay);
