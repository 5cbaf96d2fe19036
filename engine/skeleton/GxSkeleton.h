#pragma once

#include "graphics/GxQuad.h"
#include "scene/GxNode.h"
#include "skeleton/GxSkeletonData.h"

class GxTexture;

/// A figure of pictures on bones, out of a Spine JSON file and its atlas. The node's origin is the skeleton's.
/// Colour, opacity and blend function reach all its pictures. It plays one animation at a time, as long as it is in
/// the running scene; `pauseSchedulerAndActions` freezes it.
class GxSkeleton : public GxNode {
public:
    /// Never null: missing or broken files are logged once and give a skeleton without bones, which shows nothing.
    static GxSkeleton* create(const std::string& jsonFile, const std::string& atlasFile, float scale = 1);
    GxSkeleton();
    ~GxSkeleton() override;
    using GxNode::init;
    bool init(const std::string& jsonFile, const std::string& atlasFile, float scale);

    /// The size that the file records for the figure.
    GxSize getRecordedSize() const { return data_->size; }
    bool hasSkin(const std::string& name) const { return data_->skins.count(name) != 0; }
    /// What the skin lacks comes from the default one. An unknown name is logged once and changes nothing.
    bool setSkin(const std::string& name);
    void setBlendFunc(GxBlendFunc blend) { blend_ = blend; }

    /// Plays from the beginning. An unknown name is logged once and changes nothing.
    bool setAnimation(const std::string& name, bool loop);
    /// Holds until a running animation's next `update`.
    void setToSetupPose();
    void setTimeScale(float factor) { timeScale_ = factor; }
    /// Advances the animation and places the bones; with 0 it only places them.
    void update(float seconds) override;

    /// Null when there is none of that name.
    GxBone* findBone(const std::string& name);
    /// Around the pictures, as they lie in the parent; empty without any.
    GxRect getBoundingBox() const override;

    void onEnter() override;
    void draw(const GxTransform& nodeToTarget) override;

private:
    struct Picture {
        const GxSkeletonData::Slot* slot;
        const GxSkeletonData::Attachment* attachment;
    };

    void dress(const std::string& skinName);
    void placeBones();

    std::shared_ptr<const GxSkeletonData> data_;
    std::vector<GxPointer<GxTexture>> pages_;
    std::vector<GxBone> bones_;
    std::vector<Picture> pictures_; // In drawing order.
    const GxSkeletonData::Animation* animation_ = nullptr;
    bool loop_ = false;
    double time_ = 0;
    float timeScale_ = 1;
    GxBlendFunc blend_;
};
