/*
 * Plays shared skeleton data on a private set of bones. `dress` picks one attachment for each
 * slot; `update` lets the timelines write each bone's `animated` pose, and `placeBones` joins it
 * with the setup into world transforms. Drawing and the bounding box only read those transforms,
 * so a changed pose shows nowhere until the bones are placed again.
 */
#include "skeleton/GxSkeleton.h"

#include "graphics/GxRenderer.h"
#include "graphics/GxTextureCache.h"

#include <cmath>

namespace {

constexpr const char* kDefaultSkin = "default";

GxColor4F operator*(GxColor4F a, GxColor4F b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

// Looks in this one skin only; the fallback to the default skin is up to `dress`.
const GxSkeletonData::Attachment* findAttachment(const GxSkeletonData& data, const std::string& skinName,
                                                 const GxSkeletonData::Slot& slot) {
    const auto skin = data.skins.find(skinName);
    if (skin == data.skins.end())
        return nullptr;
    const auto found = skin->second.find({slot.name, slot.attachment});
    return found == skin->second.end() ? nullptr : &found->second;
}

// The result is false throughout, so that callers can return it as their own.
bool reportUnknown(const GxSkeletonData& data, const char* kind, const std::string& name) {
    if (!data.bones.empty()) // A skeleton that couldn't be loaded has been reported already.
        gxLogOnce("GxSkeleton: %s has no %s %s", data.file.c_str(), kind, name.c_str());
    return false;
}

} // namespace

GxSkeleton::GxSkeleton() = default;
GxSkeleton::~GxSkeleton() = default;

GxSkeleton* GxSkeleton::create(const std::string& jsonFile, const std::string& atlasFile, float scale) {
    return gxCreate<GxSkeleton>(jsonFile, atlasFile, scale);
}

bool GxSkeleton::init(const std::string& jsonFile, const std::string& atlasFile, float scale) {
    data_ = GxSkeletonData::load(jsonFile, atlasFile, scale);
    // The data is shared and const, so each skeleton moves a copy of the bones.
    bones_ = data_->bones;
    for (const std::string& page : data_->pages)
        pages_.emplace_back(GxTextureCache::get()->addImage(page));
    // The pages must be filled by now, since `dress` looks at them. Placing the bones afterwards
    // gives a valid pose before the first `update`.
    dress(kDefaultSkin);
    placeBones();
    return GxNode::init();
}

// Not in `init`: a timer would keep alive a skeleton that is drawn once and never enters a scene.
void GxSkeleton::onEnter() {
    GxNode::onEnter();
    scheduleUpdate();
}

bool GxSkeleton::setSkin(const std::string& name) {
    if (!hasSkin(name))
        return reportUnknown(*data_, "skin", name);
    dress(name);
    return true;
}

// The pictures point into `data_`, which this skeleton holds on to. Following the slots keeps the
// drawing order. Attachments that are fully transparent or whose page has no texture are dropped
// here, so `draw` can use the page without a check.
void GxSkeleton::dress(const std::string& skinName) {
    pictures_.clear();
    for (const GxSkeletonData::Slot& slot : data_->slots) {
        const auto* attachment = findAttachment(*data_, skinName, slot);
        if (!attachment)
            attachment = findAttachment(*data_, kDefaultSkin, slot);
        if (attachment && attachment->color.a > 0 && pages_[attachment->page])
            pictures_.push_back({&slot, attachment});
    }
}

bool GxSkeleton::setAnimation(const std::string& name, bool loop) {
    const auto found = data_->animations.find(name);
    if (found == data_->animations.end())
        return reportUnknown(*data_, "animation", name);
    // Timelines write only to the bones they name. Without this reset, a bone moved by the last
    // animation and absent from the new one would stay where it was.
    setToSetupPose();
    animation_ = &found->second;
    loop_ = loop;
    time_ = 0;
    // Shows the first frame at once, even before the node enters a scene.
    update(0);
    return true;
}

// The empty pose adds nothing and has scale 1, so it leaves the setup as it is. The animation
// stays set and goes on from its current time.
void GxSkeleton::setToSetupPose() {
    for (GxBone& bone : bones_)
        bone.animated = {};
    placeBones();
}

void GxSkeleton::update(float seconds) {
    if (animation_) {
        time_ += seconds * timeScale_;
        // Wraps the time into the animation: with a duration of 2, a time of 5 becomes 5 - 2 * 2 =
        // 1. Rounding down also serves a negative time scale, where -0.5 becomes 1.5. A duration
        // of 0 is left out, as it would divide by zero.
        if (loop_ && animation_->duration > 0)
            time_ -= std::floor(time_ / animation_->duration) * animation_->duration;
        for (const GxTimeline& timeline : animation_->timelines)
            timeline.apply(static_cast<float>(time_), bones_[timeline.bone].animated);
    }
    placeBones();
}

// One pass is enough because parents stand before their children: a parent's `world` is already
// new when a child uses it.
void GxSkeleton::placeBones() {
    for (GxBone& bone : bones_) {
        const GxBonePose pose{bone.setup.position + bone.animated.position,
                              bone.setup.rotation + bone.animated.rotation,
                              {bone.setup.scale.x * bone.animated.scale.x, bone.setup.scale.y * bone.animated.scale.y}};
        bone.world = pose.toTransform();
        if (bone.parent != GxBone::kNoParent)
            bone.world = bone.world.then(bones_[bone.parent].world);
    }
}

GxBone* GxSkeleton::findBone(const std::string& name) {
    for (GxBone& bone : bones_)
        if (bone.name == name)
            return &bone;
    return nullptr;
}

GxRect GxSkeleton::getBoundingBox() const {
    const GxTransform nodeToParent = getNodeToParentTransform();
    // The box starts inside out, so the first corner sets both ends.
    GxPoint low(INFINITY, INFINITY);
    GxPoint high = -low;
    for (const auto& [slot, attachment] : pictures_) {
        const GxTransform boneToParent = bones_[slot->bone].world.then(nodeToParent);
        // All four corners count, since a turned picture can reach furthest with any of them.
        for (GxPoint corner : attachment->corners) {
            const GxPoint point = boneToParent.apply(corner);
            low = {std::fmin(low.x, point.x), std::fmin(low.y, point.y)};
            high = {std::fmax(high.x, point.x), std::fmax(high.y, point.y)};
        }
    }
    // Without pictures the ends are still infinite, so the node's position stands in with an empty
    // size.
    return pictures_.empty() ? GxRect(getPosition(), {}) : GxRect(low, {high.x - low.x, high.y - low.y});
}

void GxSkeleton::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (!renderer->isDrawing())
        return;
    const GxColor4F tint{getColor().r / 255.0f, getColor().g / 255.0f, getColor().b / 255.0f, getOpacity() / 255.0f};
    for (const Picture& picture : pictures_) {
        const GxSkeletonData::Attachment& attachment = *picture.attachment;
        GxTexture* page = pages_[attachment.page];
        const GxTransform boneToTarget = bones_[picture.slot->bone].world.then(nodeToTarget);
        // The node's, the slot's and the attachment's colours multiply: an opacity of 0.5 on a
        // slot with alpha 0.5 draws at 0.25.
        const GxColor4B color = gxPremultiplied(tint * picture.slot->color * attachment.color);
        const auto vertex = [&](int corner) {
            return GxVertex{boneToTarget.apply(attachment.corners[corner]),
                            page->toTexCoords(attachment.pageCorners[corner]), color};
        };
        // An additive slot keeps its own blending, whatever `setBlendFunc` was given.
        renderer->drawQuad({vertex(0), vertex(1), vertex(2), vertex(3)}, page,
                           picture.slot->additive ? kGxBlendAdditive : blend_);
    }
}
