/*
 * Runs a particle effect from settings that are filled in by code or read from a property list.
 * Each update first emits what the rate has earned, then moves all particles, removes the dead
 * and, if asked to, takes a finished system out of its parent. Random values are drawn once, at
 * birth; drawing blends between a particle's start and end values by its age. Size, spin and
 * colour therefore depend on age alone, while position is built up step by step.
 */
#include "graphics/GxParticleSystem.h"

#include "base/GxDictionary.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxRenderer.h"
#include "graphics/GxSpriteFrame.h"

#include <algorithm>
#include <cmath>

// A living particle with its values already drawn. Update removes particles as soon as their age
// reaches their life, so those that get drawn have a life above 0 and between can divide by it.
struct GxParticleSystem::Particle {
    GxPoint position; // From the system's origin.
    GxPoint velocity;
    GxPoint birthplace; // The system's origin in the world when the particle was born.
    float radialAcceleration, tangentialAcceleration;
    float age, life;
    float startSize, endSize;
    float startSpin, endSpin;
    GxColor4F startColor, endColor;

    void advance(float seconds, GxPoint gravity);
    /// Along the way from its birth to its death.
    float between(float start, float end) const { return start + (end - start) * (age / life); }
};

namespace {

// The ceiling for setTotalParticles, whatever a file or caller asks for.
constexpr int kMaxParticles = 10000;

float pick(float value, float variance) {
    return variance == 0 ? value : value + variance * (2 * gxRandomFraction() - 1);
}

float pick(const GxVarying<float>& varying) {
    return pick(varying.value, varying.variance);
}

GxPoint pick(const GxVarying<GxPoint>& varying) {
    return {pick(varying.value.x, varying.variance.x), pick(varying.value.y, varying.variance.y)};
}

GxColor4F pick(const GxVarying<GxColor4F>& varying) {
    const auto& [value, variance] = varying;
    return {pick(value.r, variance.r), pick(value.g, variance.g), pick(value.b, variance.b), pick(value.a, variance.a)};
}

GxParticleSettings readSettings(const GxDictionary& file) {
    auto number = [&](const std::string& key) { return file.valueForKey(key)->floatValue(); };
    auto point = [&](const std::string& key) { return GxPoint(number(key + "X"), number(key + "Y")); };
    auto color = [&](const std::string& key) {
        return GxColor4F{number(key + "Red"), number(key + "Green"), number(key + "Blue"), number(key + "Alpha")};
    };
    // Builds both key names from one base and takes the value type from the reader. With point and
    // "source" it reads sourceX, sourceY, sourceVarianceX and sourceVarianceY.
    auto varying = [](auto read, const std::string& key) {
        return GxVarying<decltype(read(key))>{read(key), read(key + "Variance")};
    };

    GxParticleSettings settings;
    settings.duration = number("duration");
    settings.emissionRate = number("emissionRate");
    settings.gravity = point("gravity");
    settings.source = varying(point, "source");
    settings.life = varying(number, "life");
    settings.speed = varying(number, "speed");
    settings.angle = varying(number, "angle");
    settings.radialAcceleration = varying(number, "radialAcceleration");
    settings.tangentialAcceleration = varying(number, "tangentialAcceleration");
    settings.startSize = varying(number, "startSize");
    settings.endSize = varying(number, "endSize");
    settings.startSpin = varying(number, "startSpin");
    settings.endSpin = varying(number, "endSpin");
    settings.startColor = varying(color, "startColor");
    settings.endColor = varying(color, "endColor");
    if (file.valueForKey("grouped")->boolValue())
        settings.positionType = GxParticlePositionType::Grouped;
    return settings;
}

} // namespace

// Radial acceleration pushes away from the system's origin, tangential acceleration a quarter turn
// counter-clockwise from that. At (3, 4) the two directions are (0.6, 0.8) and (-0.8, 0.6); at the
// origin itself both are zero and gravity acts alone. Velocity changes before position, so the new
// velocity already counts in this step.
void GxParticleSystem::Particle::advance(float seconds, GxPoint gravity) {
    const float distance = position.length();
    const GxPoint outward = distance > 0 ? position / distance : GxPoint();
    const GxPoint around(-outward.y, outward.x);
    velocity += (gravity + outward * radialAcceleration + around * tangentialAcceleration) * seconds;
    position += velocity * seconds;
    age += seconds;
}

GxParticleSystem* GxParticleSystem::createWithTotalParticles(int total) {
    auto* system = gxCreate<GxParticleSystem>();
    system->initWithTotalParticles(total);
    return system;
}

GxParticleSystem* GxParticleSystem::create(const std::string& file) {
    auto* system = gxCreate<GxParticleSystem>();
    return system->initWithFile(file) ? system : nullptr;
}

// Constructor and destructor are defined here because the vector needs the complete Particle,
// which the header only declares.
GxParticleSystem::GxParticleSystem() = default;

GxParticleSystem::~GxParticleSystem() = default;

bool GxParticleSystem::initWithTotalParticles(int total) {
    setTotalParticles(total);
    return true;
}

bool GxParticleSystem::initWithFile(const std::string& file) {
    const GxDictionary* content = GxPropertyListSerialization::readDictionary(file);
    if (!content || !content->objectForKey("totalParticles")) {
        gxLogOnce("The particle file %s is missing or broken", file.c_str());
        return false;
    }
    setTotalParticles(content->valueForKey("totalParticles")->intValue());
    settings_ = readSettings(*content);
    // Births then make up for deaths: 100 particles that live 2 seconds need 50 a second. This
    // relies on total_ having been set and clamped above.
    if (settings_.emissionRate == 0 && settings_.life.value > 0)
        settings_.emissionRate = total_ / settings_.life.value;
    setBlendAdditive(content->valueForKey("additive")->boolValue());

    const std::string picture = content->valueForKey("textureFileName")->getText();
    // A picture next to the particle file comes first. Otherwise the plain name is used, which may
    // also be a frame of a loaded sheet.
    const std::string beside = GxFileUtils::fullPathFromRelativeFile(picture, file);
    setPicture(GxFileUtils::get()->isFileExist(beside) ? beside : picture);
    return true;
}

void GxParticleSystem::setTotalParticles(int total) {
    total_ = std::clamp(total, 0, kMaxParticles);
    // Resizes only downwards, as growing would add blank particles that were never emitted. The
    // newest are at the back and go first.
    if (getParticleCount() > total_)
        particles_.resize(total_);
}

void GxParticleSystem::setTexture(GxTexture* texture) {
    texture_ = texture;
    // Back to the whole texture, since the old part belonged to the old picture.
    texCoords_ = {0, 0, 1, 1};
}

void GxParticleSystem::setPicture(const std::string& name) {
    const GxSpriteFrame* frame = GxSpriteFrame::create(name);
    // setTexture resets texCoords_, so the frame's part has to be set after it. An unknown picture
    // clears the texture, and the system then runs unseen.
    setTexture(frame ? frame->getTexture() : nullptr);
    if (frame)
        texCoords_ = texture_->toTexCoords(frame->getRect());
}

void GxParticleSystem::stopSystem() {
    active_ = false;
}

void GxParticleSystem::resetSystem() {
    particles_.clear();
    active_ = true;
    elapsed_ = 0;
    due_ = 0;
}

int GxParticleSystem::getParticleCount() const {
    return particles_.size();
}

void GxParticleSystem::onEnter() {
    GxNode::onEnter();
    scheduleUpdate();
}

void GxParticleSystem::update(float seconds) {
    // Emitting comes before moving, so newborn particles take a full step at once. It can also
    // clear active_, which the check at the end then sees in the same update.
    if (active_)
        emit(seconds);
    for (Particle& particle : particles_)
        particle.advance(seconds, settings_.gravity);
    // Written as a negation so that a particle whose age or life is not a number goes too.
    particles_.erase(std::remove_if(particles_.begin(), particles_.end(),
                                    [](const Particle& particle) { return !(particle.age < particle.life); }),
                     particles_.end());
    // Must stay the last step, because leaving the parent may destroy the system.
    if (autoRemove_ && !active_ && particles_.empty())
        removeFromParent();
}

void GxParticleSystem::emit(float seconds) {
    // Without the allowance, rounding would cost a burst its last particle.
    constexpr float kRoundingAllowance = 0.01f;

    // The last step is cut to the time that is left: with a duration of 1 and 0.9 elapsed, a step
    // of 0.25 counts as 0.1. A duration below 0 skips this, so the system runs until it is
    // stopped.
    if (settings_.duration >= 0 && elapsed_ + seconds >= settings_.duration) {
        seconds = std::max(0.0f, settings_.duration - elapsed_);
        active_ = false;
    }
    elapsed_ += seconds;
    // A rate below 0 earns nothing and doesn't eat into what is already due.
    if (const float earned = settings_.emissionRate * seconds; earned > 0)
        due_ += earned;

    const GxPoint worldOrigin = convertToWorldSpace({});
    // Fractions carry over between updates: 30 a second at 60 updates a second earns 0.5 each
    // time, so one particle is born every second update.
    for (; due_ + kRoundingAllowance >= 1 && getParticleCount() < total_; --due_)
        particles_.push_back(makeParticle(worldOrigin));
    due_ = std::min(due_, 1.0f); // A full system saves nothing up.
}

GxParticleSystem::Particle GxParticleSystem::makeParticle(GxPoint worldOrigin) const {
    Particle particle{};
    particle.life = pick(settings_.life);
    particle.position = pick(settings_.source);
    // Recorded for both position types, as the type can be changed through settings() while
    // particles are alive.
    particle.birthplace = worldOrigin;
    const float angle = gxRadians(pick(settings_.angle));
    // An angle of 90 with speed 100 gives (0, 100), straight up.
    particle.velocity = GxPoint(std::cos(angle), std::sin(angle)) * pick(settings_.speed);
    particle.radialAcceleration = pick(settings_.radialAcceleration);
    particle.tangentialAcceleration = pick(settings_.tangentialAcceleration);
    particle.startSize = std::max(0.0f, pick(settings_.startSize));
    // The marker is compared before variance is applied. The particle then ends at the start size
    // it has drawn itself, not at a fresh random one.
    const bool keepsSize = settings_.endSize.value == GxParticleSettings::kSameAsStartSize;
    particle.endSize = keepsSize ? particle.startSize : std::max(0.0f, pick(settings_.endSize));
    particle.startSpin = pick(settings_.startSpin);
    particle.endSpin = pick(settings_.endSpin);
    particle.startColor = pick(settings_.startColor);
    particle.endColor = pick(settings_.endColor);
    return particle;
}

void GxParticleSystem::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (!renderer->isDrawing() || !texture_ || nodeToTarget.isFlat())
        return;
    const bool isFree = settings_.positionType == GxParticlePositionType::Free;
    const GxTransform worldToNode = getNodeToWorldTransform().inverted();

    for (const Particle& particle : particles_) {
        // A free particle's birthplace is brought into the node's present space, which cancels the
        // system's movement. Born with the system at 100 and drawn with it at 130, unscaled and
        // unturned, it is shifted by -30.
        const GxPoint place = isFree ? particle.position + worldToNode.apply(particle.birthplace) : particle.position;
        const float size = particle.between(particle.startSize, particle.endSize);
        const float spin = gxRadians(particle.between(particle.startSpin, particle.endSpin));
        const float cosine = size * std::cos(spin);
        const float sine = size * std::sin(spin);
        // Carries a unit square around the origin to its place. Size is already part of cosine and
        // sine, and the signs make a positive spin turn clockwise.
        const GxTransform toNode{cosine, -sine, sine, cosine, place.x, place.y};

        const GxColor4F &from = particle.startColor, &to = particle.endColor;
        const GxColor4F color{particle.between(from.r, to.r), particle.between(from.g, to.g),
                              particle.between(from.b, to.b), particle.between(from.a, to.a) * getOpacity() / 255};
        renderer->drawQuad(
            gxMakeQuad(toNode.then(nodeToTarget), {-0.5f, -0.5f, 1, 1}, texCoords_, gxPremultiplied(color)), texture_,
            blend_);
    }
}
