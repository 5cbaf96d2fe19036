#pragma once

#include "base/GxGeometry.h"
#include "base/GxWeakRef.h"

class GxNode;
class GxSprite;

/// The left end of the factory, which carries the brand's logo. It only builds: its pictures belong to the scene.
class Room : public GxObject {
public:
    static constexpr int kExterior = 2;

    /// Puts the room at the end of the factory, whatever `position` says, and moves that end on.
    virtual bool init(GxNode* parent, GxPoint position, int roomType) = 0;
    virtual void updateLogo() = 0;

protected:
    GxWeakRef<GxSprite> roomSprite_;
    GxWeakRef<GxSprite> logo_;
    int roomType_ = 0;
};
