#pragma once

#include "base/GxGeometry.h"
#include "base/GxWeakRef.h"

#include <array>
#include <string>

class GxNode;
class GxSprite;

/// The left end of the factory, which carries the brand's logo. It only builds: its pictures belong to the scene.
class Room : public GxObject {
public:
    static constexpr int kExterior = 2;

    /// Puts the room at the end of the factory, whatever `position` says, and moves that end on.
    virtual bool init(GxNode* parent, GxPoint position, int roomType) = 0;
    virtual void updateLogo() = 0;
    /// A room that doesn't make the factory longer keeps to its end.
    virtual void update(float seconds);
    void moveAway(float unused, GxPoint offset) { slide(mover_, offset); }
    bool returnTrue() const { return true; }

    /// Moves a part of a room aside, in place of whatever it was doing. Null is skipped.
    static void slide(GxSprite* part, GxPoint offset);

protected:
    GxWeakRef<GxSprite> mover_;
    GxWeakRef<GxSprite> roomSprite_;
    GxWeakRef<GxSprite> walker_;
    GxWeakRef<GxSprite> exterior_;
    GxWeakRef<GxSprite> logo_;
    std::array<std::string, 3> slotStatus_;
    float tick_ = 0;
    int roomIndex_ = 0;
    int roomType_ = 0;
    bool growsFactory_ = false;
};
