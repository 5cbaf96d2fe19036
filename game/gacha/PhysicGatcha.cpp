/*
 * Builds the capsule machine, works out its price and runs the crank from tap to payment to
 * falling ball. init draws the machine first, then useGatchaDic fills it from its dictionary and
 * settles what an earlier session left owed. A tap on the idle crank goes to rotateMolette, which
 * takes a free try or the price and hands over to rotateMoletteOkay, whose animation calls
 * getABall halfway. selectedBall_, darkBackground_ and turnInProgress_ decide what the next tap
 * means. The event variable under kOwedKey records the same debt in the player's saved data.
 */
#include "gacha/PhysicGatcha.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxLog.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "events/PelloController.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "factory/HUDLayer.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

constexpr int kTouchPriority = 1000;
constexpr int kArrowTag = 125;
constexpr int kStarsTag = 250;
constexpr int kSymbolTag = 2;
// Charged when a price names a variable whose value turns out not to be a number.
constexpr int kPriceOfUnreadableVariable = 30;
constexpr const char* kOwedKey = "turnOwed";
constexpr float kSecondsBetweenBannerChecks = 3;
constexpr float kSecondsBetweenSuperPrizeChecks = 2;

} // namespace

GxScene* PhysicGatcha::scene(GxDictionary* machine) {
    GxScene* scene = GxScene::create();
    scene->addChild(gxCreate<PhysicGatcha>(machine), 0, kTag);
    return scene;
}

PhysicGatcha::PhysicGatcha() : MenuScreen(kTouchPriority) {}

PhysicGatcha::~PhysicGatcha() = default;

bool PhysicGatcha::init(GxDictionary* machine) {
    DiskDataManager::addSpriteFramesWithEncryptedFile("interface_default.plist");
    addChild(HUDLayer::create(GxLayer::create(), "Gatcha"), 1'000'000, HUDLayer::kTag);
    machineNode_ = addAt(this, GxNode::create(), ofScreen(0.3f, 0.5f)).z(10'000);
    // The order matters: the parts hang on machineNode_, the walls take their width from
    // gachaMiddle_, and useGatchaDic comes last because it hangs the banner on the drawn machine
    // and may drop an owed ball into it at once.
    drawGacha();
    createGatchaShape();
    GxSprite* close = addSprite(this, "closeButton.png", ofScreen(1, 1) - GxPoint{10, 10}).anchor(1, 1).scale(2);
    taps_.add(close, &PhysicGatcha::exitMenu).withoutPress();
    schedule(&PhysicGatcha::tick);
    eventWindow_ = Player::get()->getCurrentOnlineEventWindow();
    useGatchaDic(machine);
    return true;
}

void PhysicGatcha::exitMenu() {
    if (!getParent())
        return;
    // The base class's exit takes the screen from its parent, which may drop the last reference,
    // yet eventWindow_ is read afterwards.
    const GxPointer<PhysicGatcha> keptAlive = this;
    // Taken while the balls still exist, but applied only at the end, once this scene has been
    // popped and the event window is current again.
    const RHDict owed = takeOwedPrize();
    MenuScreen::exitMenu();
    GxDirector::get()->popScene();
    if (eventWindow_)
        eventWindow_->becomeCurrent();
    if (!owed.isNull())
        EventManager::get()->applyConsequence(owed);
}

// Drawing

void PhysicGatcha::drawGacha() {
    // machineNode_ lies at z 10000, the back of the glass at -1 directly on the screen. The balls
    // join the screen at z 1500, and so appear between the two.
    gachaBottom_ = addSprite(machineNode_, "gachaBottom.png", ofScreen(0, -0.5f)).anchor(0.5f, 0).z(1000);
    molette_ = addSprite(gachaBottom_, "gachaMolette.png", {190, 50}).shadow();
    Player::get()->makeRotatingStarsForSprite(molette_);
    // Points out the crank until the first paid turn, when rotateMoletteOkay removes it by its
    // tag.
    addSprite(molette_, "greenArrow.png", ofParent(0, 0.5f) + GxPoint{120, 0})
        .z(1)
        .tag(kArrowTag)
        .rotation(90)
        .scale(2)
        .run(GxRepeatForever::create(
            GxSequence::create({GxMoveBy::create(0.5f, {2, 0}), GxMoveBy::create(0.5f, {-2, 0})})));
    metalPart_ = addSprite(gachaBottom_, "gachaMetalPart.png", {70, 34}).z(-1);

    const Place underGlass = ofParent(0.5f, 1) + GxPoint{0, -22};
    // Fully transparent, but still needed: it carries the top and the banner, and its width places
    // the side walls.
    gachaMiddle_ = addSprite(gachaBottom_, "gachaMiddle.png", underGlass).anchor(0.5f, 0).z(-1).opacity(0);
    addSprite(gachaBottom_, "gachaMiddleFront.png", underGlass).anchor(0.5f, 0).z(1000)->setBlendFunc(kGxBlendAdditive);
    addSprite(this, "gachaMiddleBack.png", {machineNode_->getPosition().x, 200})
        .z(-1)
        .color({60, 60, 60})
        .run(GxTintTo::create(2, kGxWhite));
    gachaTop_ = addSprite(gachaMiddle_, "gachaTop.png", ofParent(0.5f, 1) + GxPoint{0, -48}).anchor(0.5f, 0).z(1000);
}

void PhysicGatcha::useGatchaDic(GxDictionary* machine) {
    machineDictionary_ = machine;
    // Comes before the steps below, since getVariables looks up the event's variables by this id.
    gachaId_ = machineDictionary_.getString("gachaID");
    addChild(GxLayerGradient::create(machineDictionary_.getColor4B("gradientStartColor", {35, 43, 95, 255}),
                                     machineDictionary_.getColor4B("gradientEndColor", {159, 57, 140, 255})),
             -10);
    // Has to precede returnWhatIsOwed, which searches the pit for the owed ball.
    loadAllBall();
    customizeGacha();
    if (machineDictionary_.hasObject("superPrizeGfx"))
        displaySuperPrize();
    if (machineDictionary_.hasObject("messageToDisplay")) {
        gxLog("display Custom Message");
        addInfoButton();
    }
    readPrices();
    returnWhatIsOwed();
    // Last, because it shows the free tries, which returnWhatIsOwed may have raised, or else the
    // price from readPrices.
    refreshGatchaWheel();
}

/// The crank shows one price, and takes no other.
void PhysicGatcha::readPrices() {
    // The braces follow the order of the fields in Prices: cash, donuts, fuel, coins.
    prices_ = {readPrice("Cash"), readPrice("Donuts"), readPrice("Fuel"), readPrice("Coins")};
    bool hasPrice = false;
    for (int* price : {&prices_.donuts, &prices_.fuel, &prices_.coins, &prices_.cash}) {
        // exchange yields whether an earlier currency already had a price, and then notes this
        // one. With donuts 0, fuel 5 and coins 100, fuel keeps its 5 and coins drops to 0. The
        // list's order is therefore the precedence, with cash last.
        if (std::exchange(hasPrice, hasPrice || *price != 0))
            *price = 0;
    }
}

// For "Cash", priceInVarCash wins over priceInCash. It is an expression that elementVariable
// resolves in place, with the event's variables; the plain key holds the number itself.
int PhysicGatcha::readPrice(const std::string& currency) const {
    if (!machineDictionary_.hasObject("priceInVar" + currency))
        return machineDictionary_.getInt("priceIn" + currency);
    std::string price = machineDictionary_.getString("priceInVar" + currency);
    PelloController::get()->elementVariable(price, machineDictionary_.getString("eventIdentifier"));
    return PelloController::is_number(price) ? gxToInt(price.c_str()) : kPriceOfUnreadableVariable;
}

void PhysicGatcha::customizeGacha() {
    // The method calls itself again until the picture has arrived, so the banner of the last
    // attempt must go first or they would pile up.
    discard(banner_);
    if (!machineDictionary_.hasObject("banner"))
        return;
    const std::string picture = machineDictionary_.getString("banner");
    banner_ = addAt(gachaMiddle_, Player::get()->getOnlineSprite(picture), gachaTop_->getPosition() + GxPoint{0, 35})
                  .anchor(0.5f, 1)
                  .scale(0.25f)
                  .opacity(200);
    if (!DiskDataManager::isFileAvailable(picture))
        gxAfter(this, kSecondsBetweenBannerChecks, &PhysicGatcha::customizeGacha);
}

void PhysicGatcha::displaySuperPrize() {
    const std::string picture = machineDictionary_.getString("superPrizeGfx");
    GxSprite* prize = Player::get()->getOnlineSprite(picture); // Asks for the download too.
    if (DiskDataManager::isFileAvailable(picture)) {
        addAt(this, prize, ofScreen(0.78f, 0.6f)).scale(0.5f).opacity(0).run(GxFadeIn::create(1));
        return;
    }
    // The picture isn't on the device yet, so this sprite is never added to the screen; the next
    // attempt asks for a new one.
    prize->cleanup();
    gxAfter(this, kSecondsBetweenSuperPrizeChecks, &PhysicGatcha::displaySuperPrize);
}

void PhysicGatcha::addInfoButton() {
    GxSprite* button = addButton(this, "blueButtonRounded.png", GxLocalize("informations"), 16, ofScreen(0.78f, 0.2f))
                           .scale(0.5f)
                           .shadow({4, -4});
    taps_.add(button, &PhysicGatcha::displayMessage);
}

void PhysicGatcha::displayMessage() {
    EventManager::get()->displayCustomEventByName("messageToDisplay", machineDictionary_, "body");
}

// The crank

RHDict PhysicGatcha::getVariables() const {
    // Callers write through the result, as setOwed does, so it must stay the event's own
    // dictionary and not become a copy.
    return EventManager::get()->getVariableForEventIdentifier(gachaId_);
}

void PhysicGatcha::setOwed(int what) {
    // 0 means nothing, 1 a paid turn without a ball yet, and 2 or more a ball of entry what - 2.
    // The flag below marks the event data for saving; it doesn't save by itself.
    getVariables().setInt(kOwedKey, what);
    Player::get()->setShallSaveEventData(true);
}

void PhysicGatcha::returnWhatIsOwed() {
    const RHDict variables = getVariables();
    const int owed = variables.getInt(kOwedKey);
    if (owed == kOwesNothing)
        return;
    // A saved 5 asks for a ball of entry 3. A saved 1 asks for entry -1, which no ball is tagged
    // with, so a turn without a ball falls through to the free try. So does a ball whose entry is
    // no longer loaded for this player.
    if (const GxPointer<GxSprite> ball = pit_.takeOneOf(owed - kOwesBall))
        return dropIntoChute(ball);
    // The sum saturates, so a huge count of free tries can't wrap round.
    variables.setInt("freeTry", gxSaturatedSum(variables.getInt("freeTry"), 1));
    setOwed(kOwesNothing);
}

void PhysicGatcha::refreshGatchaWheel() {
    gxLog("freeTryDic %s", getVariables().prettyPrint().c_str());
    discard(wheelLabel_);
    gxLog("allBall Count %i", pit_.count());
    // Free tries hide the price, as rotateMolette uses them up first.
    if (const int freeTries = getVariables().getInt("freeTry"); freeTries != 0) {
        wheelLabel_ = addColoredText(molette_, gxFormatText(GxLocalize("lbl_physic_gatcha_try"), freeTries), 8,
                                     centered(), molette_->getContentSize().width, {kGxWhite, /*shadow*/ false});
        return;
    }
    const std::pair<const char*, int> prices[] = {
        {"donuts", prices_.donuts}, {"fuel", prices_.fuel}, {"coins", prices_.coins}, {"cash", prices_.cash}};
    // At most one price is left after readPrices, so the first that isn't 0 is the one that gets
    // charged. With none, the crank stays blank.
    for (const auto& [currency, price] : prices) {
        if (price == 0)
            continue;
        wheelLabel_ =
            addAt(molette_, Player::get()->getLabelForRessources(currency, price), centered() + GxPoint{3, -2});
        if (GxNode* symbol = wheelLabel_->getChildByTag(kSymbolTag))
            Placed(symbol).scale(1)->setPositionY(symbol->getPosition().y + 1);
        return;
    }
}

bool PhysicGatcha::isIdle() const {
    // The three conditions overlap on purpose: turnInProgress_ covers the time from payment to the
    // opening, selectedBall_ lasts until the prize is collected, and the crank may still be
    // swinging back after its ball has dropped.
    return !selectedBall_ && !turnInProgress_ && molette_->numberOfRunningActions() == 0;
}

void PhysicGatcha::onTouchEnded(const GxTouch& touch) {
    // The crank comes first, then a ball waiting in the chute, for which the whole lower part of
    // the machine takes the tap. Once darkBackground_ exists the ball is already being opened, and
    // taps reach only the buttons.
    if (isIdle() && GxSpriteExt::doStandardCheck(molette_, touch))
        rotateMolette();
    else if (selectedBall_ && !darkBackground_ && GxSpriteExt::doStandardCheck(gachaBottom_, touch))
        GxSpriteExt::validateButton(selectedBall_, this, &PhysicGatcha::collectBall);
    else
        taps_.tap(touch);
}

void PhysicGatcha::rotateMolette() {
    // Checked before any payment, so an empty machine takes neither a free try nor money.
    if (pit_.count() == 0)
        return gxLogError("The machine '%s' has no ball for this player", gachaId_.c_str());
    Player& player = *Player::get();
    const RHDict variables = getVariables();
    const int freeTries = variables.getInt("freeTry");
    gxLog("freeTry %i", freeTries);
    if (freeTries > 0)
        variables.setInt("freeTry", freeTries - 1);
    // The chain stops at the first success, so a free try spares every price. Without free tries
    // and with all prices at 0 nothing counts as paid, and the crank doesn't turn.
    const bool isPaid = freeTries > 0 || (prices_.cash > 0 && payInCash()) ||
                        (prices_.coins > 0 && player.substractCoins(prices_.coins)) ||
                        (prices_.donuts > 0 && player.substractDonuts(prices_.donuts)) ||
                        (prices_.fuel > 0 && player.substractFuel(prices_.fuel));
    gxLog("canTurn %i", isPaid);
    if (isPaid)
        rotateMoletteOkay();
}

bool PhysicGatcha::payInCash() {
    // When the cash falls short, this tap ends unpaid; the callback makes a fresh attempt later.
    // Only cash that was really taken is reported.
    if (!Player::get()->substractCash(prices_.cash, GxCallFunc::create(this, &PhysicGatcha::payInCashAndTurn)))
        return false;
    reportCashSpent(prices_.cash, "Gatcha use", "Gacha:" + gachaId_);
    return true;
}

/// After the player has bought the cash that he lacked.
void PhysicGatcha::payInCashAndTurn() {
    // Time has passed since the tap, so the screen may be closed, another turn may be running or
    // the pit may be empty. All of this is checked again before the cash is taken.
    if (getParent() && isIdle() && pit_.count() > 0 && payInCash())
        rotateMoletteOkay();
}

void PhysicGatcha::rotateMoletteOkay() {
    // Call only after payment. The debt is noted before the animation starts, so a screen closed
    // during the turn still pays out through takeOwedPrize, and a game that ends with the debt
    // saved gives a free try.
    turnInProgress_ = true;
    setOwed(kOwesTurn);
    for (const int hint : {kArrowTag, kStarsTag}) {
        if (GxNode* node = molette_->getChildByTag(hint))
            node->removeFromParent();
    }
    GameManager::get()->logGameEvent("GachaUsed", {{"gachaID", gachaId_}, {"cost", gxFormat("cost%i", prices_.cash)}});
    GxAudio::get()->playEffect("0047_ski_ball_game_2.mp3");
    GxAudio::get()->playEffect("0040_toaster_down.mp3");
    // The ball drops after one second, at the far end of the half turn; the crank then swings
    // back. The final 0 removes any rounding left by the two opposite turns.
    molette_->runAction(GxSequence::create({GxEase::exponentialOut(GxRotateBy::create(1, 180)),
                                            GxCallFunc::create(this, &PhysicGatcha::getABall),
                                            GxEase::bounceOut(GxRotateBy::create(0.5f, -180)),
                                            GxCallLambda::create([this] { molette_->setRotation(0); })}));
}
