/*
 * Simulates round balls under gravity in a Box2D world and copies the result onto their sprites.
 * addWall and add put bodies into the world, step moves them and places the sprites, and the take
 * methods remove a ball again. The world owns the bodies; balls_ pairs them with their sprites in
 * the order of adding.
 */
#include "gacha/BallPit.h"

#include "base/GxRandom.h"
#include "graphics/GxSprite.h"

#include <algorithm>
#include <box2d/box2d.h>

namespace {

constexpr float kPointsPerMetre = 32;
constexpr float kDegreesPerRadian = 57.29578f;
constexpr float kGravity = -9;
constexpr int kIterations = 10;

b2Vec2 inMetres(GxPoint point) {
    return {point.x / kPointsPerMetre, point.y / kPointsPerMetre};
}

} // namespace

BallPit::BallPit() : world_(std::make_unique<b2World>(b2Vec2(0, kGravity))) {}

BallPit::~BallPit() = default;

void BallPit::addWall(GxPoint from, GxPoint to) {
    const b2BodyDef fixed;
    b2EdgeShape edge;
    edge.SetTwoSided(inMetres(from), inMetres(to));
    world_->CreateBody(&fixed)->CreateFixture(&edge, /*density*/ 0);
}

void BallPit::add(GxSprite* ball) {
    b2BodyDef place;
    place.type = b2_dynamicBody;
    place.position = inMetres(ball->getPosition());
    b2CircleShape circle;
    // A sprite 40 points wide at scale 0.5 gets a radius of 10 points, or 0.3125 m. The least is 1
    // point, so the radius can't be zero.
    circle.m_radius = std::max(ball->getContentSize().width * ball->getScale() / 2, 1.0f) / kPointsPerMetre;
    b2FixtureDef material;
    material.shape = &circle;
    material.density = 1;
    material.friction = 0.1f;
    material.restitution = 0.8f;
    balls_.push_back({ball, world_->CreateBody(&place)});
    balls_.back().body->CreateFixture(&material);
}

GxPointer<GxSprite> BallPit::takeAny() {
    return balls_.empty() ? nullptr : take(gxRandomBelow(balls_.size()));
}

GxPointer<GxSprite> BallPit::takeOneOf(int tag) {
    for (std::size_t index = 0; index < balls_.size(); ++index) {
        if (balls_[index].sprite->getTag() == tag)
            return take(index);
    }
    return nullptr;
}

GxPointer<GxSprite> BallPit::take(std::size_t index) {
    // The copy comes first: its GxPointer holds the sprite, and the body can still be reached,
    // once the entry is erased.
    const Ball taken = balls_[index];
    balls_.erase(balls_.begin() + static_cast<std::ptrdiff_t>(index));
    world_->DestroyBody(taken.body);
    return taken.sprite;
}

void BallPit::step(float seconds) {
    world_->Step(seconds, kIterations, kIterations);
    for (const Ball& ball : balls_) {
        ball.sprite->setPosition(GxPoint{ball.body->GetPosition().x, ball.body->GetPosition().y} * kPointsPerMetre);
        // Box2D counts radians counterclockwise, hence the minus. Bodies start at angle 0, so the
        // first step overwrites a rotation the sprite had before.
        ball.sprite->setRotation(-ball.body->GetAngle() * kDegreesPerRadian);
    }
}
