#pragma once

#include "graphics/GxBitmap.h"
#include "graphics/GxQuad.h"

#include <mutex>
#include <optional>
#include <unordered_map>

class GxTexture;

/// The only class that talks to GL. It owns what exists in the present context, and is driven by the renderer.
class GxDevice {
public:
    /// As many as 16-bit indexes reach.
    static constexpr std::size_t kMaxQuads = 16384;

    static GxDevice* get();

    void attach();
    /// Rescues the off-screen pictures.
    void detach();
    bool isAttached() const { return attached_; }
    /// Without a window, nothing waits for a picture, so the driver may work off each target before the next.
    void finishEachTarget(bool finishes) { finishesEachTarget_ = finishes; }
    /// Any thread may let go of a texture.
    void forget(GxTexture* texture);

    /// Of a frame that is shown. A picture file that neither it nor the last one drew may have to make room.
    void beginFrame() { ++frame_; }
    /// Null is the screen. `viewport` is in pixels and shows `size` points. False when GL can't draw there.
    bool setTarget(GxTexture* texture, const GxRect& viewport, GxSize size);
    /// In pixels.
    void setScissor(const std::optional<GxRect>& box);
    void clear(GxColor4B premultiplied);
    void draw(const std::vector<GxQuad>& quads, GxTexture* texture, GxBlendFunc blend);
    /// Of the present target, the bottom row first.
    GxBitmap readPixels(int width, int height, float density);
    void finish();

private:
    struct Upload {
        bool isFile = false; // Texts and off-screen pictures always stay.
        int width = 0;       // In pixels, as stored.
        int height = 0;
        bool mayNeedMipmaps = false;
        bool hasMipmaps = false;
        long lastFrame = 0;

        std::size_t countBytes() const;
    };

    void createProgram();
    void createBuffers();
    void dropContext();
    /// `quads` are about to be drawn with it.
    void bind(GxTexture* texture, const std::vector<GxQuad>& quads = {});
    void upload(GxTexture* texture, const std::vector<GxQuad>& quads);
    bool isShrunk(const std::vector<GxQuad>& quads, const Upload& upload) const;
    void makeMipmapsIfShrunk(const std::vector<GxQuad>& quads, GxTexture* texture);
    void makeRoom(std::size_t bytes);
    void deleteForgotten();

    bool attached_ = false;
    bool finishesEachTarget_ = false;
    bool canMakeMipmaps_ = false;
    int maxTextureSide_ = 0;
    unsigned whiteTexture_ = 0;
    unsigned framebuffer_ = 0;
    unsigned buffers_[2] = {};
    long frame_ = 0;
    float targetScale_ = 1; // Pixels a point.
    int projection_ = -1;   // The place of the shader's matrix.

    std::recursive_mutex texturesMutex_;
    std::unordered_map<GxTexture*, Upload> textures_;
    std::vector<unsigned> forgottenTextures_;
};
