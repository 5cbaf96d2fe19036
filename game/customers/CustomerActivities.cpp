/*
 * Walks a customer between the points of its shop and decides what it does next. A walk is planned
 * as timed steps from the present position; followPath plays them and ends in
 * shouldChangeActivity, which picks an activity and hands it to setActivity, whose methods plan
 * the next walk. The loop stops once the customer is dead, leaving or buying, as setActivity then
 * refuses. The shared currentActivity_ records the choice and tells other customers whether this
 * one may be drawn into a talk.
 */
#include "customers/Customer.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "ext/GxAfter.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "shops/CommercialShop.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr int kMoveActionTag = 99;
constexpr float kSecondsPerStep = 0.45f;
// The paces multiply a walk's time, so a value above 1 is slower: a walk of 2 seconds takes 2.2 at
// 1.1 and 1.6 at 0.8.
constexpr float kWalkInPace = 1.1f;
constexpr float kHurriedPace = 0.8f;
constexpr int kMostShopsVisited = 4;
constexpr float kPatienceOfAPartner = 9;
constexpr float kTalkingDistance = 30;
constexpr float kVisitSeconds = 2;
constexpr float kBuyersRunSeconds = 2;
/// From a paddock's lower left corner. The neighbour's meadow and the fence begin there.
constexpr float kGroundLeft = 40, kGroundTop = 105;

// Compared with a limit it gives the odds: a result above 70 comes up about 30 times in 100.
float drawPercent() {
    return 100 * gxRandomFraction();
}

} // namespace

// Walking

RHDict Customer::getLane() const {
    return shop_ ? shop_->getCustomerLaneDictionnary() : nullptr;
}

// Lane points are relative to the shop, hence the added position. Unlike getLane, this needs shop_
// to be set.
GxPoint Customer::getLanePoint(const char* path, const char* point) const {
    return getLane().getDictionaryEx(path).getPoint(point) + shop_->getPosition();
}

// The first distance is measured from the present position, so plan right before walking. At a
// speed of 50, a point 100 away and another 50 further on take 2 and 1 seconds.
std::vector<Customer::Step> Customer::planWalk(const std::vector<GxPoint>& points, float timeFactor) const {
    std::vector<Step> steps;
    GxPoint from = getPosition();
    for (const GxPoint to : points) {
        steps.push_back({to, (to - from).length() / speed_ * timeFactor});
        from = to;
    }
    return steps;
}

void Customer::goToPosition(const Step& step) {
    // The tag lets a new step replace the old move without ending the node's other actions.
    stopActionByTag(kMoveActionTag);
    if (getPosition().x < step.location.x)
        setDirectionRight();
    else
        setDirectionLeft();
    callStopAnim();
    runAction(GxMoveTo::create(step.duration, step.location), kMoveActionTag);
    callUpdateAnim(kSecondsPerStep);
}

// The first step starts at once and the others are delayed by the time of those before: steps of 2
// and 3 seconds start at 0 and 2.02, and the next choice falls at 5.05.
void Customer::followPath(const std::vector<Step>& steps) {
    float start = 0;
    for (const Step& step : steps) {
        if (start == 0)
            goToPosition(step);
        else
            gxAfter(this, start, [this, step] { goToPosition(step); });
        start += step.duration * 1.01f;
    }
    gxAfter(this, start, &Customer::shouldChangeActivity);
}

// For breaking into whatever is under way. An animation cut short could leave the body tilted and
// the legs in mid-step, so both are put straight.
void Customer::dropEverything() {
    stopAllActions();
    setOrbitAngle(0);
    resetLegPosition();
}

void Customer::update(float seconds) {
    reorderZ();
    if (currentActivity_ != kTalkedTo)
        return;
    // The timer runs for the one who was talked to. Its own walk was dropped for the talk, so no
    // walk's end will choose for it; after 9 seconds it goes strolling.
    talkTimer_ += seconds;
    if (talkTimer_ > kPatienceOfAPartner) {
        setActivity(kStroll);
        talkTimer_ = 0;
    }
}

// Choosing what to do

void Customer::makeAppear() {
    const RHDict lane = getLane();
    const GxPoint spread{gxRandomFraction() * lane.getDictionaryEx("entryPath").getInt("width"),
                         gxRandomFraction() * lane.getDictionaryEx("mainAlleyLimit").getInt("alleyWidth")};
    const std::vector<Step> walk = planWalk({getLanePoint("entryPath", "endPoint") + spread}, kWalkInPace);
    followPath(walk);
    // About 30 in 100 speak on arrival. In a parking 70% of those tell a wish, which makes 21
    // wishes and 9 shop talks in 100; elsewhere it is all shop talk.
    if (drawPercent() > 70) {
        const bool tellsWish = drawPercent() > 30 && shop_->isParking();
        gxAfter(this, walk[0].duration + 0.2f,
                tellsWish ? &Customer::displayCurrentDesire : &Customer::displayShopTalk);
    }
    // Keeps others from starting a talk with it on the way in; the choice at the walk's end
    // replaces it.
    currentActivity_ = kWalkIn;
}

// A choice starts at once, and a later one in the same call takes its place. In a full shop, half
// the customers try to move on whatever was chosen before.
void Customer::shouldChangeActivity() {
    if (!shop_)
        return;
    const int previous = currentActivity_;
    if (previous != kChangeShop) {
        if (shop_->getShopType() == "shop")
            chooseInShop();
        else if (shop_->isParking())
            chooseInParking();
        const bool isCrowded = RHArray(shop_->getCustomerLine()).count() >= shop_->getMaxNumberOfCustomer();
        if (isCrowded && drawPercent() > 50)
            setActivity(kChangeShop);
    }
    // Nothing new came out, so a visit follows: a stroll isn't followed by another stroll, for
    // example.
    if (currentActivity_ == previous)
        setActivity(kVisit);
}

void Customer::chooseInShop() {
    // The line includes this customer, so two means that there is somebody to talk to.
    const bool hasCompany = shop_->getCustomerLine()->count() >= 2;
    setActivity(drawPercent() <= 70 ? kVisit : hasCompany ? kTalk : kStroll);
}

// With products to see, 85 in 100 look at one. The rest talk or, when alone, choose nothing here,
// and shouldChangeActivity turns that into a visit.
void Customer::chooseInParking() {
    const bool hasCompany = shop_->getCustomerLine()->count() >= 2;
    if (shop_->getNumberOfOccupiedParkingSpot() == 0)
        setActivity(drawPercent() > 80 && hasCompany ? kTalk : kStroll);
    else if (drawPercent() > 15)
        setActivity(kLookAtProduct);
    else if (hasCompany)
        setActivity(kTalk);
}

// An activity that can't be carried out falls back to another: changing shop to a visit, and a
// visit, a look or a talk to a stroll. The stroll has no fallback, so the chain ends there. Codes
// without a case are just recorded.
void Customer::setActivity(int code) {
    if (!shop_ || isSpokenFor())
        return;
    currentActivity_ = code;
    switch (code) {
    case kStroll:
        return setIdleSequence();
    case kLookAtProduct: {
        auto* spot = dynamic_cast<GxDictionary*>(shop_->getAllOccupiedParkingSpotDic()->randomObject());
        return spot ? lookAtParkingSpot(spot) : setActivity(kStroll);
    }
    case kTalk:
        return lookForPartner();
    case kChangeShop:
        return isInFrontOfShop() ? changeShop() : setActivity(kVisit);
    case kVisit:
        return goToPointOfInterest();
    }
}

// Strolling and looking

void Customer::setIdleSequence() {
    constexpr float kSlack = 20;
    currentActivity_ = kStroll;
    idle_ = true;
    const GxPoint start = getLanePoint("mainAlleyLimit", "startPoint");
    const GxPoint end = getLanePoint("mainAlleyLimit", "endPoint");
    const float y = start.y - gxRandomAround(getLane().getDictionaryEx("mainAlleyLimit").getDouble("alleyWidth") / 2);
    // Half the strolls go from the alley's start to its end. The others go to the end and then
    // take a few steps around the spot reached.
    const bool walksWholeAlley = drawPercent() >= 50;
    const float firstX = (walksWholeAlley ? start.x : end.x) + gxRandomAround(kSlack);
    const float secondX = (walksWholeAlley ? end.x : firstX) + gxRandomAround(kSlack);
    followPath(planWalk({{firstX, y}, {secondX, y}}));
}

void Customer::lookAtParkingSpot(GxDictionary* spot) {
    std::vector<GxPoint> tour;
    GxPoint corner = RHDict(spot).getPoint("position") * CommercialShop::kScale;
    // The stretches add up to a tour around the spot. The limits apply to the points and not to
    // the running corner, so the later ones keep their shape: from (100, 80) the corners (0, 75),
    // (-20, 125), (200, 125) and (230, 75) become (40, 75), (40, 105), (200, 105) and (230, 75).
    for (const GxPoint stretch : {GxPoint{-100, -5}, {-20, 50}, {220, 0}, {30, -50}}) {
        corner += stretch;
        tour.push_back(shop_->getPosition() + GxPoint{std::max(corner.x, kGroundLeft), std::min(corner.y, kGroundTop)});
    }
    followPath(planWalk(tour));
}

void Customer::goToPointOfInterest() {
    // A choice made just before may already have started a walk, which has to end before this one
    // is planned.
    dropEverything();
    const GxArray* points = getLane().getArray("pointOfInterest");
    if (points->isEmpty())
        return setActivity(kStroll);
    const bool talks = drawPercent() > 90;
    const auto* text = dynamic_cast<GxString*>(points->randomObject());
    const GxPoint point = (text ? gxPointFromText(text->getText()) : GxPoint()) + shop_->getPosition();
    const Step walk = planWalk({point + GxPoint{gxRandomAround(3), -5 * gxRandomFraction()}}, kHurriedPace)[0];
    goToPosition(walk);
    gxAfter(this, walk.duration, [this] {
        callStopAnim();
        waitAnimationForDuration(1.8f);
    });
    // Counted from the start of the walk, so the customer stands there for 2 seconds before it
    // pays and chooses again.
    gxAfter(this, walk.duration + kVisitSeconds, [this] {
        giveMoney();
        shouldChangeActivity();
    });
    if (talks)
        displayShopTalk();
}

void Customer::waitAnimationForDuration(float seconds) {
    GxAction* rock = GxSequence::create({GxRotateTo::create(0.2f, 3), GxRotateTo::create(0.2f, -3)});
    // Whole seconds count, and one rock takes 0.4: 1.8 becomes 1, and 1 / 0.4 = 2.5 gives 2 rocks.
    const int times = static_cast<int>(static_cast<int>(seconds) / 0.4);
    visual_->runAction(GxSequence::create({GxRepeat::create(rock, times), GxRotateTo::create(0.1f, 0)}));
}

// Meeting

bool Customer::isFreeToTalk() const {
    const bool isBusy = currentActivity_ == kWalkIn || currentActivity_ == kChangeShop ||
                        currentActivity_ == kTalkedTo || currentActivity_ == kVisit;
    return !isBusy && !isSpokenFor();
}

// Draws at random, as many times as there are customers, so it may meet the same one twice or
// itself. With two on the line, only the first draw can lead to a talk.
void Customer::lookForPartner() {
    const GxArray* crowd = shop_->getCustomerLine();
    for (std::size_t draw = 1; draw <= crowd->count(); ++draw) {
        auto* other = dynamic_cast<Customer*>(crowd->randomObject());
        if (!other || !other->isFreeToTalk())
            continue;
        // Marked at once, so that nobody else picks it as a partner.
        other->setCurrentActivity(kTalkedTo);
        if (other != this && draw < crowd->count()) // One found at the last draw is stood up.
            return discussWithCustomer(other);
    }
    setActivity(kStroll);
}

void Customer::discussWithCustomer(Customer* other) {
    talkPartner_ = other;
    // Taking the other's height means that it just shifts sideways. With the two at x 100 and 200
    // the middle is 150, and they stand at 135 and 165.
    const GxPoint middle{(getPosition().x + other->getPosition().x) / 2, other->getPosition().y};
    const auto meet = [&](Customer* walker, float side, const Customer* partner) {
        const GxPoint place = middle + GxPoint{side * kTalkingDistance / 2, 0};
        walker->dropEverything();
        walker->goToPosition({place, (place - walker->getPosition()).length() / speed_ * kHurriedPace});
        walker->lookAtCustomer(partner);
    };
    meet(this, -1, other);
    meet(other, 1, this);
    askQuestion();
}

void Customer::lookAtCustomer(const Customer* other) {
    if (getPosition().x < other->getPosition().x)
        setDirectionRight();
    else
        setDirectionLeft();
    callStopAnim();
}

// Moving on

bool Customer::isInFrontOfShop() const {
    const float x = getPosition().x - shop_->getPosition().x;
    return shop_->getBg() && x > 0 && x < shop_->getBg()->getTextureRect().size.width;
}

void Customer::leaveCustomerLine() {
    if (shop_)
        shop_->getCustomerLine()->removeObject(this);
}

// The count includes the present attempt: with six shops, three changes succeed and the fourth
// call leaves the area. Getting past this check takes at least two shops, so index 1 exists below.
void Customer::changeShop() {
    const GxArray* shops = Player::get()->getCommercialShopLine();
    const int shopCount = static_cast<int>(shops->count());
    if (++shopChanges_ >= std::min(shopCount, kMostShopsVisited))
        return exitArea();
    dropEverything();
    const int neighbour = shopIndex_ < 1 ? 1 : shopIndex_ + (drawPercent() < 50 ? -1 : 1);
    shopIndex_ = std::min(neighbour, shopCount - 1);
    // Has to come before shop_ changes, or the customer would be taken off the wrong line.
    leaveCustomerLine();
    shop_ = shops->at<CommercialShop>(shopIndex_);
    shop_->getCustomerLine()->addObject(this);
    setActivity(kStroll);
}

void Customer::exitArea() {
    // Leaving the line or the street may give up the last reference while this method still runs.
    const GxPointer<Customer> keptAlive = this;
    if (!shop_ || !getParent())
        return killNow(); // Nobody would see it go.
    // From here on setActivity refuses and nobody can start a talk with it.
    leaving_ = true;
    dropEverything();
    leaveCustomerLine();
    if (shop_->isParking())
        displayCurrentEmotion();
    else
        giveMoney();
    const GxPoint gate = getLanePoint("entryPath", "startPoint") + GxPoint{gxRandomAround(20), gxRandomAround(5)};
    // The way in, reversed. followPath isn't used, because it would end in a new choice instead of
    // killNow.
    const std::vector<Step> walk = planWalk({getLanePoint("entryPath", "endPoint"), gate});
    goToPosition(walk[0]);
    gxAfter(this, walk[0].duration, [this, last = walk[1]] { goToPosition(last); });
    gxAfter(this, walk[0].duration + walk[1].duration, &Customer::killNow);
}

// Buying

void Customer::buyCar(GxNode* product) {
    if (dead_ || !product)
        return;
    // Marks the customer as spoken for, so no other activity can start during the run.
    sender_ = product;
    dropEverything();
    GxScaleBy* swell = GxScaleBy::create(0.4f, 2);
    addSprite(visual_, "customerHeart.png", {16, 38})
        .z(1)
        .run(GxRepeatForever::create(GxSequence::create({swell, swell->reverse()})));

    const GxPoint place = product->getPosition() + GxPoint{0.1f * product->getBoundingBox().size.width, -10};
    runAction(GxMoveTo::create(kBuyersRunSeconds, place));
    const float seconds = 0.5f + 0.5f * gxRandomFraction();
    const float height = 15 + 15 * gxRandomFraction();
    // One set of values is drawn per buyer, so its hops are alike but differ from another buyer's.
    // A fraction of 0.6 gives int(2.2) = 2 jumps. The delay in the loop holds back the first hop
    // until the run is over.
    GxAction* hop = GxJumpBy::create(seconds, {0, 0}, height, static_cast<int>(2 * gxRandomFraction() + 1));
    visual_->runAction(GxRepeatForever::create(GxSequence::create({GxDelay::create(2), hop})));
}
