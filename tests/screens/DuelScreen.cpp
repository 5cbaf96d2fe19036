// Two fighters attack in turn until one is down, under the places of the battle team; two dogs watch.

#include "probe/PlayValue.h"
#include "probe/TestScreen.h"
#include "screens/BarePlayer.h"
#include "ui/Layout.h"
#include "workers/WorkerDog.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>
#include <array>

namespace {

constexpr int kRookie = 1;

// The results live outside the scene because the play values at the end of the file read them
// without a Duel at hand.
std::vector<float> hits;
bool knockedOut = false;

// init() sets up the player first, since the workers and the team boxes are built on it. From then
// on update() both measures the fight and keeps it going, by watching the stamina and state of the
// fighters.
class Duel : public GxNode {
public:
    bool init() override {
        setUpBarePlayer();
        addBand(this, screenSize(), {150, 205, 170}, ofScreen(0.5f, 0.5f));
        // Scaled by two, so the fighters' 60 and 180 become 120 and 360 across the screen.
        GxNode* arena = addAt(this, GxNode::create(), {0, 100}).scale(2);
        fighters_ = {addFighter(arena, 60, 5), addFighter(arena, 180, 7)};
        fighters_[1]->flipX();
        Player::get()->setRavo(arena);
        WorkerDog::create(1)->sniffAtPosition({30, 0});
        WorkerDog::create(2);
        addTeamBoxes();
        scheduleUpdate();
        return true;
    }

    void update(float) override {
        for (int side : {0, 1}) {
            // Only a drop counts as a hit: 300 to 260 records 40. life_ starts at zero, so the
            // first update gives a negative loss and merely stores the starting stamina.
            if (const float loss = life_[side] - fighters_[side]->getStamina(); loss > 0)
                hits.push_back(loss);
            life_[side] = fighters_[side]->getStamina();
            // Stays true once set, even if the fighter later leaves that state.
            knockedOut |= fighters_[side]->getCurState() == Worker::kHungry;
        }
        // The next attack waits until both are idle, so attacks never overlap. A fighter in
        // kHungry is not idle, which stops the exchange.
        if (fighters_[0]->getCurState() == Worker::kIdle && fighters_[1]->getCurState() == Worker::kIdle) {
            fighters_[turn_]->goToCar(fighters_[1 - turn_], 1);
            // Swaps 0 and 1, so the one just attacked strikes next.
            turn_ = 1 - turn_;
        }
    }

private:
    // Both fighters get the same strength and stamina figures; `character` only selects the sprite
    // dictionary.
    static Worker* addFighter(GxNode* arena, float x, int character) {
        const RHDict model = RHDict::create(), record = RHDict::create();
        model.setInt("wpMin", 100);
        model.setInt("staminaMin", 300);
        record.setDictionary("workerModelData", model);
        record.setDictionary("spriteDic", WorkerManager::get()->getWorkerDicForCharacterIndex(character));
        Worker* fighter = addAt(arena, Worker::createWithModel(kRookie, {}, true, record, true), {x, 0});
        // Reads the position that addAt has just set, so it has to follow the placing.
        fighter->setBattlePosition(fighter->getPosition());
        fighter->setBattleScene(nullptr);
        return fighter;
    }

    void addTeamBoxes() {
        WorkerManager* workers = WorkerManager::get();
        // Hidden, since it is wanted only as the worker assigned to the first place.
        Worker* member = addAt(this, Worker::create(kRookie, {}, false), {0, 0}).visible(false);
        workers->assignBattleWorker(member, 1);
        // Slots count from 1, which puts the boxes at 120, 240 and 360.
        for (int slot = 1; slot <= 3; ++slot)
            addAt(this, workers->getBattleWorkerBox(slot), {120 * slot, 255});
    }

    std::array<GxPointer<Worker>, 2> fighters_;
    std::array<float, 2> life_{};
    int turn_ = 0;
};

const TestScreen screen("Duel", [] { return gxCreate<Duel>(); });

// Both extremes give 0 before the first hit, because the algorithms return end() for an empty list
// and that must not be dereferenced.
const PlayValue values[] = {
    {"duelHits", [] { return hits.size(); }},
    {"duelLightestHit", [] { return hits.empty() ? 0 : *std::min_element(hits.begin(), hits.end()); }},
    {"duelHardestHit", [] { return hits.empty() ? 0 : *std::max_element(hits.begin(), hits.end()); }},
    {"duelKnockedOut", [] { return knockedOut; }},
};

} // namespace
