/*
 * Checks the player's products on a timer that init starts, and moves on those that have finished
 * a step, have another one to come and find enough free workers. Nothing is remembered between
 * checks; each one judges the products afresh.
 */
#include "workers/WorkerMaster.h"

#include "actions/GxActions.h"
#include "customers/CustomerManager.h"
#include "graphics/GxSprite.h"
#include "player/Player.h"
#include "products/Car.h"
#include "workers/WorkerRules.h"

namespace {

constexpr int kHelpersNeeded = 4;
constexpr float kSecondsBetweenChecks = 0.5f;

bool canGoOn(Car* product) {
    if (!product->isFinishBuilding() || product->getCarBuildingStep() >= product->getFinalBuildingStep())
        return false;
    int helpers = 0;
    for (const Worker* worker : roster())
        helpers += worker->canGoToCar(product);
    return helpers >= kHelpersNeeded;
}

} // namespace

WorkerMaster* WorkerMaster::create() {
    return gxCreate<WorkerMaster>();
}

bool WorkerMaster::init() {
    schedule(&WorkerMaster::checkCarAlert, kSecondsBetweenChecks);
    addChild(CustomerManager::get()->getARandomCustomerSprite());
    setPosition({100, -30});
    return true;
}

void WorkerMaster::checkCarAlert() {
    for (Car* product : GxForeach<Car>(Player::get()->getCarArray())) {
        if (!canGoOn(product))
            continue;
        product->validateClick(product);
        // Only x follows the product; y stays at the walker's own height.
        runAction(GxMoveTo::create(0.5f, {product->getMasterNode()->getPosition().x, getPosition().y}));
    }
}
