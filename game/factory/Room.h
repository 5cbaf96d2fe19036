#pragma once

#include "base/GxGeometry.h"
#include "base/GxWeakRef.h"

class GxNode;
class GxSprite;

/// The left end of the factory, which carries the brand's logo. It only builds: its pictures belong to the scene.
class Room : public GxObject {
public:
    static constexpr int kExterior = 2;

    /// Types 1 and 4 are halls of three and of two slots, 3 is the way out. Null for an unknown type.
    static Room* create(GxNode* parent, GxPoint position, int roomType);
    /// Puts the room at the end of the factory, whatever `position` says, and moves that end on.
    virtual bool init(GxNode* parent, GxPoint position, int roomType);
    virtual void updateLogo();
    /// A room that doesn't make the factory longer keeps to its end.
    virtual void update(float seconds);
    void moveAway(float unused, GxPoint offset) { slide(mover_, offset); }
    bool returnTrue() const { return true; }

    /// Moves a part of a room aside, in place of whatever it was doing. Null is skipped.
    static void slide(GxSprite* part, GxPoint offset);
    /// Lays a piece of the room's picture over the floor, so that products and workers pass behind it.
    static void addPieceBeforeTheFloor(const GxSprite* room, const GxRect& piece, GxPoint position);

protected:
    void showLogo(int width, int height, GxPoint position);
    /// Cuts the picture into strips, and adds all but the first behind the room's sprite.
    void addStrips();
    void addStrip(float x, float width, int zOrder);

    GxWeakRef<GxSprite> mover_;
    GxWeakRef<GxSprite> roomSprite_;
    GxWeakRef<GxSprite> exterior_;
    GxWeakRef<GxSprite> logo_;
    float tick_ = 0;
    bool growsFactory_ = false;

private:
    void buildHall(GxSprite* picture, int rooms, int slots);
    void buildExterior();
};
