// "Effects" starts every ready-made particle effect. "Widgets" shows the badges, prices and bars that screens share.

#include "ext/GxParticleEffects.h"
#include "ext/GxSpriteExt.h"
#include "ext/HDLabelTTF.h"
#include "platform/PlatformInterface.h"
#include "probe/TestScreen.h"
#include "screens/BarePlayer.h"

namespace {

// Sets the scale even when none is passed, so a scale given to a node beforehand is replaced by 1.
template <class Node>
Node* add(GxNode* parent, Node* node, GxPoint position, float scale = 1) {
    node->setPosition(position);
    node->setScale(scale);
    parent->addChild(node);
    return node;
}

// The effects stand apart in two rows, so that each can be watched by itself while all run
// together.
GxNode* makeEffects() {
    setUpBarePlayer(); // The paint colours come from the catalogue.
    GxNode* root = GxNode::create();
    add(root, GxParticleCoins::create(12), {60, 10});
    add(root, GxParticleHeart::create(20), {180, 40});
    add(root, GxParticleExplosionStars::create(30), {290, 40});
    add(root, GxParticleSpeedUpRay::create(), {410, 40});
    add(root, GxParticleSparkles::create(), {130, 220});
    add(root, GxParticleSmokeTrail::create(30), {250, 240});
    add(root, GxParticleMetalSparkles::create(40), {310, 240});
    add(root, GxParticleSparklesTrail::create(30), {370, 240});
    add(root, GxParticlePaint::create(2), {430, 240});
    return root;
}

// Cards are 80 wide, so the centres 70, 200 and 310 leave gaps of 50 and 30 between them for
// badges that reach over an edge.
GxSprite* addCard(GxNode* root, float x) {
    GxSprite* card = add(root, GxSprite::create("whiteSquare.png", {0, 0, 80, 90}), {x, 225});
    card->setColor({60, 110, 170});
    return card;
}

// Most of the player's helpers used here take a sprite and decorate it, so the cards and the coin
// exist just to carry them. The others return a node, which is added to the root here.
GxNode* makeWidgets() {
    // Has to come before Player::get(), as it creates the player. Each of the two screens calls it
    // for itself, so either can be opened alone.
    setUpBarePlayer();
    Player* player = Player::get();
    GxNode* root = GxNode::create();

    GxSprite* reduced = addCard(root, 70);
    // This circle has a negative percentage on the right and the next card a positive one on the
    // left, so both signs and both sides can be seen.
    player->makeDiscountCircleForSprite(reduced, -30, "right");
    player->makeDiscountedPriceForSprite(reduced, 12500, "coins");
    player->makeLimitedTimeOfferText(reduced);
    GxSprite* best = addCard(root, 200);
    player->makeDiscountCircleForSprite(best, 50, "left");
    player->makeBestValueLabel(best);
    GxSprite* fresh = addCard(root, 310);
    player->makeIsNewLabelForSprite(fresh, "top", 2);
    player->makeNotificationSpriteForSprite(fresh, 12, true);
    GxSprite* prize = add(root, GxSprite::create("JumpingCoin.png"), {420, 240}, 2);
    player->makeRayOfLight2ForSprite(prize);
    player->makeRotatingStarsForSprite(prize);

    // x is raised inside the call, before the label is placed, so the five labels stand at 50,
    // 140, 230, 320 and 410.
    float x = -40;
    for (const char* resource : {"coins", "cash", "donuts", "fuel", "reputation"})
        add(root, player->getLabelForRessources(resource, 4200), {x += 90, 125});
    add(root, player->getVariationLabelForPercentage(15), {40, 85});
    add(root, player->getVariationLabelForPercentage(-15), {100, 85});

    GxSprite* gauge =
        player->getProgressBarWitdh(140, 14, {30, 40, 60, 255}, {140, 230, 60, 255}, {40, 150, 30, 255}, {0, -1});
    // add() hands the bar back, so it is already in the scene when its level is set.
    player->updateBarPercentage(add(root, gauge, {90, 40}), 0.4f, 1);
    // The start lies 1500 before the current time, so the bar appears partly run, 1500 / 5400 or
    // about 28 percent, rather than empty.
    add(root, player->createProgressBar(PlatformInterface::getCurrentTime() - 1500, 5400), {260, 40}, 2);
    add(root, GxSpriteExt::makeOutlineSprite(GxSprite::create("fourLeaf.png")), {410, 55}, 2);
    return root;
}

const TestScreen effects("Effects", makeEffects);
const TestScreen widgets("Widgets", makeWidgets);

} // namespace
