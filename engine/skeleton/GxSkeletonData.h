#pragma once

#include "skeleton/GxTimeline.h"

#include <array>
#include <map>
#include <memory>

/// What the skeletons of one pair of files share.
///
/// The files are Spine JSON (version 3) and its atlas. Read are bones, slots, skins, region attachments, and the
/// rotate, translate and scale timelines. Meshes, constraints, shear, events and slot timelines are left out.
struct GxSkeletonData {
    /// A picture on a bone. Corners go bottom left, bottom right, top left, top right.
    struct Attachment {
        std::size_t page = 0;
        std::array<GxPoint, 4> corners;     // In the bone's coordinates.
        std::array<GxPoint, 4> pageCorners; // In points from the top left of the page.
        GxColor4F color;
    };

    struct Slot {
        std::string name;
        std::size_t bone = 0;
        std::string attachment;
        GxColor4F color;
        bool additive = false;
    };

    struct Animation {
        float duration = 0;
        std::vector<GxTimeline> timelines;
    };

    /// By the slot's name and the attachment's.
    using Skin = std::map<std::pair<std::string, std::string>, Attachment>;

    /// The files are read once for as long as somebody holds the result. Missing or broken ones are logged once and
    /// give data without bones.
    static std::shared_ptr<const GxSkeletonData> load(const std::string& jsonFile, const std::string& atlasFile,
                                                      float scale);

    std::string file;
    GxSize size; // As the file records it.
    std::vector<std::string> pages;
    std::vector<GxBone> bones; // Parents before their children.
    std::vector<Slot> slots;   // In drawing order.
    std::map<std::string, Skin> skins;
    std::map<std::string, Animation> animations;
};
