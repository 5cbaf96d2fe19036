/*
 * Plays the end of an adult's growth: polishing, the quality verdict and the walk off the line.
 * The three steps share the figure registered under Dino::STEP_ADULT, and each init has
 * rebuildIfMissing called for it. The quality is computed only when the check starts afresh; a
 * restored check just shows it. The last step takes the adult out of the registry when the walk is
 * over.
 */
#include "dino/growth/AdultSteps.h"

#include "actions/GxActions.h"
#include "dino/figure/DinoPuppet.h"
#include "dino/growth/Dino.h"
#include "dino/growth/TeenagerSteps.h"
#include "dino/scene/SaurworksQualityScreen.h"
#include "ext/GxCallLambda.h"
#include "player/Player.h"

namespace {

constexpr float kPolisherTravel = 180;
constexpr float kTravelSeconds = 0.2f;
/// The way out passes in front of the exit wall and its pier.
constexpr int kWayOutZ = 501;

const std::vector<std::string> kBufferFrames = {"trail5Step02b.png", "trail5Step02c.png", "trail5Step02d.png",
                                                "trail5Step02e.png", "trail5Step02f.png", "trail5Step02g.png",
                                                "trail5Step02h.png"};

} // namespace

// ---- AdultPolishStep

void AdultPolishStep::init() {
    rebuildIfMissing<TeenagerFeedStep>(Dino::STEP_ADULT);
    sparkles_.init({getCarNode(), {40, 20}, {100, 40}, 20});
    leftPolisher_ = addPolisher(0, -1);
    rightPolisher_ = addPolisher(100, 1);
}

// A side of -1 mirrors the picture, so both machines come from the same files.
GxSprite* AdultPolishStep::addPolisher(float x, float side) {
    GxSprite* machine = hang("trail5Step02a.png", x).scale(side, 1);
    addAt(machine, createFlipBook(kBufferFrames, 0.08f), {0, 0}).anchor(0, 0);
    lower(machine, kTravelSeconds, kPolisherTravel, [this] { sparkles_.addParticles("trail3Step04a.png"); });
    return machine;
}

void AdultPolishStep::launchAnim() {
    DinoBuildStep::launchAnim();
    for (GxSprite* machine : {leftPolisher_, rightPolisher_})
        sendAway(machine, kTravelSeconds, kPolisherTravel, [this] { sparkles_.clearParticles(); });
}

void AdultPolishStep::end() {
    DinoBuildStep::end();
    leftPolisher_->removeFromParent();
    rightPolisher_->removeFromParent();
    sparkles_.clearParticles();
}

// ---- AdultCheckStep

void AdultCheckStep::init() {
    settleQuality();
    showVerdict();
}

// The saved quality is settled already, and has had its consequences.
void AdultCheckStep::restore() {
    showVerdict();
    end();
}

void AdultCheckStep::settleQuality() {
    dino_.applyQualityConsequences();
    // A quality of 50 with a factor of 20 becomes 50 * 120 / 100 = 60, and a factor of 0 leaves it
    // alone.
    dino_.setCurQuality(dino_.getCurQuality() * (Player::get()->getCurrentQualityFactor() + 100.0) / 100);
}

void AdultCheckStep::showVerdict() {
    rebuildIfMissing<TeenagerFeedStep>(Dino::STEP_ADULT);
    GxNode* screen = SaurworksQualityScreen::create(static_cast<int>(dino_.getCurQuality()), {40, kRafters},
                                                    GxSprite::createOrEmpty("trail5Step01a.png"));
    dino_.addQualityScreen(screen);
    lower(screen, kTravelSeconds, 190);
}

// ---- GoToParkStep

void GoToParkStep::init() {
    rebuildIfMissing<TeenagerFeedStep>(Dino::STEP_ADULT);
}

void GoToParkStep::launchAnim() {
    DinoBuildStep::launchAnim();
    auto* adult = registered<DinoPuppet>(Dino::STEP_ADULT);
    dino_.setZOrder(kWayOutZ);
    const auto setOff = [adult] {
        adult->setShadowVisible(true);
        adult->walk();
    };
    // Whether it goes to the truck is read now, not on arrival. Dino and registry are captured
    // instead of the step, which may be over by then.
    const auto arrive = [adult, &dino = dino_, &registry = registry_, toTruck = dino_.getIsQuestCar()] {
        const GxPointer<Dino> keepAlive(&dino); // Handing it over may erase it.
        adult->removeFromParent();
        registry.unregisterObject(Dino::STEP_ADULT);
        if (toTruck)
            dino.goToTruck();
        else
            dino.waitForNextFreeParkingSpot();
    };
    // Down 32 in half a second, then 150 to the right in 1.5, so arrival comes two seconds after
    // the launch.
    getCarNode()->runAction(GxSequence::create({GxMoveBy::create(0.5f, {0, -32}), GxCallLambda::create(setOff),
                                                GxMoveBy::create(1.5f, {150, 0}), GxCallLambda::create(arrive)}));
    dino_.setClickArrowVisible(false);
    // The step is done at once, without waiting for the walk.
    setAnimFinished();
}
