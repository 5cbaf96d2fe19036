/*
 * Lowers a machine into its parent node, with sweeping beams and tinted outlines of the given
 * sprites as its children, and takes it up again. `launchScan` must come before `endScan`, which
 * works on the machine, flash and beam list stored there. Each beam keeps its delay and far point,
 * so that the closing movement can be staggered as the sweeping was.
 */
#include "dino/growth/DinoScanner.h"

#include "actions/GxActions.h"
#include "dino/growth/HungMachine.h"
#include "ext/GxAfter.h"
#include "ui/Layout.h"

namespace {

constexpr GxPoint kStart{30, 300};
constexpr float kTravel = 225;
constexpr float kTravelSeconds = 0.5f;
/// The middle of the machine's window.
constexpr GxPoint kBeamPoint{55, 22};
constexpr float kBeamStroke = 16;
constexpr float kStrokeSeconds = 0.4f;
constexpr int kTrailLength = 3;
constexpr int kUp = 1;
constexpr int kDown = -1;

} // namespace

void DinoScanner::launchScan(GxNode* parent, const std::vector<GxSprite*>& sprites,
                             const std::vector<GxPoint>& offsets) {
    machine_ = addAt<GxSprite>(parent, HungMachine::create("trail3Step01a.png"), kStart)
                   .run(GxMoveBy::create(kTravelSeconds, {0, -kTravel}));
    for (int direction : {kUp, kDown})
        createTrail(direction);
    for (int direction : {kUp, kDown})
        launchScanAnim(255, 0, direction);
    // The offsets may be fewer than the sprites: with two sprites and one offset, the second
    // outline gets a zero offset.
    for (std::size_t index = 0; index < sprites.size(); ++index)
        addOutline(*sprites[index], index < offsets.size() ? offsets[index] : GxPoint());
    flash_ = addSprite(machine_, "trail3Step01c.png", kBeamPoint).opacity(0);
}

void DinoScanner::createTrail(int direction) {
    for (int index = 0; index < kTrailLength; ++index)
        launchScanAnim(255 - 255 * (index + 1) / kTrailLength, 0.1f * index, direction);
}

void DinoScanner::launchScanAnim(std::uint8_t opacity, float delay, int direction) {
    GxSprite* sprite = addSprite(machine_, "trail3Step01b.png", kBeamPoint).opacity(opacity);
    const GxPoint farPoint = kBeamPoint + GxPoint(0, kBeamStroke * direction);
    gxAfter(sprite, delay, [sprite, farPoint] {
        sprite->runAction(GxRepeatForever::create(GxSequence::create(
            {GxMoveTo::create(kStrokeSeconds, farPoint), GxMoveTo::create(kStrokeSeconds, kBeamPoint)})));
    });
    beams_.push_back({sprite, delay, farPoint});
}

// The copy takes only the texture and the scale from the source, which therefore needs no place in
// the scene.
void DinoScanner::addOutline(const GxSprite& source, GxPoint offset) {
    GxSprite* copy = GxSprite::createWithTexture(source.getTexture());
    copy->setScale(source.getScaleX(), source.getScaleY());
    addAt(machine_, GxSpriteExt::makeOutlineSprite(copy), kBeamPoint + offset).color({216, 226, 255});
}

void DinoScanner::endScan() {
    machine_->stopAllActions();
    for (const Beam& beam : beams_)
        scanEndAnim(beam);
    flash_->runAction(GxFadeIn::create(0.2f));
    // The slowest beam needs 0.2 + 0.2 = 0.4 seconds to reach its far point, so all of them are
    // there before the machine rises at 0.7.
    machine_->runAction(GxSequence::create(
        {GxDelay::create(0.7f), GxMoveBy::create(kTravelSeconds, {0, kTravel}), GxRemoveSelf::create()}));
}

void DinoScanner::scanEndAnim(const Beam& beam) {
    // The endless sweep has to stop first, or it would go on moving the beam against the last
    // move.
    beam.sprite->stopAllActions();
    beam.sprite->runAction(GxSequence::create({GxDelay::create(beam.delay), GxMoveTo::create(0.2f, beam.farPoint)}));
}
