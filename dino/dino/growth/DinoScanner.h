#pragma once

#include "graphics/GxSprite.h"

/// The machine that comes down and shows outlines between sweeping beams. It belongs to the scene, and may outlive
/// this object.
class DinoScanner {
public:
    /// The sprites are only read. Outlines without an offset stand in the middle of the window.
    void launchScan(GxNode* parent, const std::vector<GxSprite*>& sprites, const std::vector<GxPoint>& offsets = {});
    /// The machine flashes, rises and removes itself.
    void endScan();

private:
    struct Beam {
        GxPointer<GxSprite> sprite;
        float delay;
        GxPoint farPoint;
    };

    void launchScanAnim(std::uint8_t opacity, float delay, int direction);
    void createTrail(int direction);
    void addOutline(const GxSprite& source, GxPoint offset);
    static void scanEndAnim(const Beam& beam);

    GxPointer<GxSprite> machine_;
    GxPointer<GxSprite> flash_;
    std::vector<Beam> beams_; // With their trails.
};
