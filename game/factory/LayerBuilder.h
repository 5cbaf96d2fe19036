#pragma once

#include "base/GxGeometry.h"
#include "ext/QVNSingleton.h"

class FrontRoom;
class GxNode;
class GxScene;
class Room;
class Sky;

/// Makes the edition's backdrop and screens. Rooms put their own pictures into `parent`.
class LayerBuilder : public QVNSingleton<LayerBuilder> {
public:
    virtual ~LayerBuilder() = default;

    virtual Sky* createSky() = 0;
    virtual Room* createRoom(GxNode* parent, GxPoint position, int roomType) = 0;
    virtual FrontRoom* createFrontRoom(GxNode* parent, GxPoint position, int index) = 0;
    virtual GxScene* createShopLayer() = 0;
    virtual GxScene* createCollectionLayer() = 0;
    virtual GxNode* createCarIsLocked(int carIndex) = 0;
};
