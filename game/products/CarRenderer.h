#pragma once

#include "ext/QVNSingleton.h"

#include <cstdint>
#include <functional>
#include <string>

class GxNode;
class GxRenderTexture;
class GxScene;
class GxSprite;

/// Draws the picture of a model in a paint colour: its avatar. Avatars are kept as textures and as files.
class CarRenderer : public QVNSingleton<CarRenderer> {
public:
    /// The canvas on which parts are put together.
    static constexpr int kCanvasWidth = 110;
    static constexpr int kCanvasHeight = 54;

    virtual ~CarRenderer() = default;

    /// Adds the sprite to the parent, if there is one. `force` draws it anew.
    virtual GxSprite* renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force);
    virtual GxScene* createCarRevealScene(int carIndex);
    /// Forgets the model's avatars in every colour.
    void clearAvatarOfCar(int carIndex);

protected:
    /// Gives null when there is no canvas. It draws upside down when the canvas itself is going to be shown.
    using Painter = std::function<GxRenderTexture*(bool upsideDown)>;

    static std::string getAvatarName(int carIndex, int colorIndex, const std::string& version = {});
    /// The kept avatar of that name, or else what the painter draws, which is then kept.
    static GxSprite* findOrPaint(GxNode* parent, const std::string& name, bool force, const Painter& paint);
};

/// For everything below the node, not for the node itself.
void setOpacity(GxNode* node, std::uint8_t opacity);
