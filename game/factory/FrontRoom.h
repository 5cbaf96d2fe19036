#pragma once

#include "factory/Room.h"
#include "graphics/GxSprite.h"

/// A section of the factory: the room of one production slot, or the way out. Only its picture is in the scene.
class FrontRoom : public GxNode {
public:
    /// Type 1 is a production room, 4 the way out. Null for any other.
    static FrontRoom* create(GxNode* parent, GxPoint position, int frontType);
    using GxNode::init;
    /// Puts the room at the end of the factory, whatever `position` says, and moves that end on.
    virtual bool init(GxNode* parent, GxPoint position, int frontType);

    GxSprite* getRoom() const { return room_; }
    void setRoom(GxSprite* picture) { room_ = picture; }
    void moveAway(float unused, GxPoint offset) { Room::slide(moverSprite_, offset); }

protected:
    void addProductionSlot();

    GxWeakRef<GxSprite> moverSprite_;

private:
    GxPointer<GxSprite> room_;
};
