/*
 * Keeps the battle team, sums up its strength and draws the boxes for its slots. There is no
 * separate team list: a worker is a member while his record holds a slot number under kSlotKey,
 * and each query scans the roster for it. Changes to a single slot go through assignBattleWorker,
 * which also asks for the data to be saved. Automatic assignment empties the team first and then
 * fills the slots from 0 up with the strongest worker still free.
 */
#include "workers/WorkerManager.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "customers/FigureParts.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "workers/BattleForce.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerRules.h"

#include <algorithm>
#include <numeric>

namespace {

constexpr const char* kSlotKey = "battleWorkerIndex";

bool isInTeam(const Worker* worker) {
    // The key's presence decides, not its value, because 0 is a valid slot.
    return recordOf(worker).hasObject(kSlotKey);
}

void addPortrait(GxSprite* box, const RHDict& look) {
    GxSprite* figure = WorkerManager::get()->generateWorkerSpriteForDic(look);
    if (!figure)
        return;
    // The figure's own scale is a factor in both sizes below, so figure and hammer stay in
    // proportion: at 0.5 they get 0.75 and 1.
    const float scale = figure->getScale();
    addAt(box, figure, ofParent(0.35f, 0.8f)).scale(1.5f * scale);
    const WorkerFigure::Part hammer(WorkerFigure::Part(figure, FigurePart::kLeftArm).sprite, FigurePart::kHammer);
    // The hammer has to leave the arm first, since the same sprite is then added to the box.
    hammer->removeFromParentAndCleanup(false);
    addAt(box, hammer.sprite.data(), ofParent(0.95f, 0.4f)).anchor(1, 0).scale(2 * scale).z(2);
}

GxSprite* createMemberBox(const Worker* worker) {
    GxSprite* box = Placed(GxSprite::createOrEmpty("battleWorkerBackgroundButton.png")).shadow();
    addPortrait(box, recordOf(worker).getDictionary("spriteDic"));
    GxLabelOptions look;
    look.fontSize = 12;
    addAt(box, createBattleForceLabel(*worker, look), ofParent(0.62f, 0.17f));
    const std::string level =
        gxFormat("%s %i", GxLocalize("lbl_worker_manager_lvl").c_str(), recordOf(worker).getInt("level"));
    addLabel(box, level, 8, ofParent(0.93f, 0.92f)).anchor(1, 1).color({255, 207, 84});
    return box;
}

GxSprite* createFreeBox() {
    GxSprite* box = GxSprite::createOrEmpty("selectBattleWorkerButton.png");
    HDLabelTTF* call = addLabel(box, GxLocalize("lbl_worker_manager_assign"), 13, ofParent(0.5f, 0.22f))
                           .shrinkToWidth(box->getContentSize().width - 12)
                           .color(kBrightGreen);
    GxSpriteExt::makeSpriteBlink(call, kGxWhite, kBrightGreen, 10, 1);
    return box;
}

GxSprite* createLockedBox() {
    GxSprite* box = GxSprite::createOrEmpty("battleDungeonGreyBox.png");
    addLabel(box, GxLocalize("lbl_worker_manager_locked"), 13, ofParent(0.5f, 0.22f))
        .shrinkToWidth(box->getContentSize().width - 12)
        .color({170, 175, 190});
    return box;
}

} // namespace

bool WorkerManager::isBattleWorkerAssigned(int slot) const {
    gxLog("IS BATTLE WORKER ASSIGNED %i", slot);
    return getAssignedWorkerAtIndex(slot);
}

Worker* WorkerManager::getAssignedWorkerAtIndex(int slot) const {
    for (Worker* worker : roster()) {
        if (isInTeam(worker) && recordOf(worker).getInt(kSlotKey) == slot)
            return worker;
    }
    return nullptr;
}

void WorkerManager::assignBattleWorker(Worker* worker, int slot) {
    // The old holder gives up the slot first, so that two workers never share it. A null worker
    // just empties the slot. A worker who already had another slot moves, because setInt
    // overwrites his old number.
    if (const Worker* holder = getAssignedWorkerAtIndex(slot))
        recordOf(holder).removeKeys({kSlotKey});
    if (worker)
        recordOf(worker).setInt(kSlotKey, slot);
    Player::get()->setShallSaveWorkerData(true);
}

void WorkerManager::resetAllBattleWorker() {
    for (const Worker* worker : roster())
        recordOf(worker).removeKeys({kSlotKey});
}

void WorkerManager::autoAssignBattleWorker() {
    // With fewer workers than slots, the surplus slots aren't visited and stay empty after the
    // reset.
    const int slots =
        std::min(ResearchManager::get()->getMaxBattleSlot(), static_cast<int>(Player::get()->getWorkerPool()->count()));
    // Must come before the loop: assignBestWorkerToIndex passes over anyone still in the team.
    resetAllBattleWorker();
    for (int slot = 0; slot < slots; ++slot)
        assignBestWorkerToIndex(slot);
}

void WorkerManager::assignBestWorkerToIndex(int slot) {
    Worker* best = nullptr;
    std::pair<int, int> bestScore;
    for (Worker* worker : roster()) {
        const std::pair score(worker->getBattleForce(), worker->getCurXp());
        // Pairs compare by force first and by experience on a tie: (40, 10) beats (39, 900) but
        // loses to (40, 12). On a full tie the earlier worker in the roster stays. Without the
        // test for force above 0, a worker with (0, 50) would beat the empty start value.
        if (!isInTeam(worker) && score.first > 0 && score > bestScore) {
            best = worker;
            bestScore = score;
        }
    }
    // If nobody qualified, best is null and the slot ends up empty.
    assignBattleWorker(best, slot);
}

// Members come in roster order, not in slot order.
GxArray* WorkerManager::getBattleTeamArray() const {
    GxArray* team = GxArray::create();
    for (Worker* worker : roster()) {
        if (isInTeam(worker))
            team->addObject(worker);
    }
    return team;
}

// With Min 10 and Max 30 a member adds 10 + 30 - 10 * 5 / 10 = 35 at level 5 and 30 at level 10.
// The total goes back to an int after each member, so fractions don't carry over to the next.
int WorkerManager::computeTeamDataForString(const std::string& stat) const {
    int total = 0;
    for (const Worker* member : GxForeach<Worker>(getBattleTeamArray())) {
        const RHDict model = recordOf(member).getDictionary("workerModelData");
        // Not the member's own stat: this falls as he rises, and event pages are tuned to it.
        const double value = model.getInt(stat + "Min") + model.getDouble(stat + "Max") -
                             model.getDouble(stat + "Min") * member->getCurLevel() / 10;
        total = gxSaturatedInt(static_cast<float>(total) + static_cast<float>(value));
    }
    return total;
}

int WorkerManager::getTeamSpeed() const {
    return computeTeamDataForString("speed");
}

int WorkerManager::getTeamStamina() const {
    return computeTeamDataForString("stamina");
}

int WorkerManager::getTeamQuality() const {
    return computeTeamDataForString("quality");
}

int WorkerManager::getTeamWP() const {
    return computeTeamDataForString("wp");
}

// Unlike the four totals above, this one uses the level-scaled score of each member and so grows
// with his level.
int WorkerManager::getTeamWF() const {
    int total = 0;
    for (const Worker* member : GxForeach<Worker>(getBattleTeamArray()))
        total = gxSaturatedSum(total, computeWfForWorker(member));
    return total;
}

int WorkerManager::computeBattleForce(const RHDict& record) {
    // A record without a level counts as level 1.
    const int level = record.getInt("level", 1);
    // The sum is capped before it is halved, and the half is cut to a whole number: 41 and 20 give
    // 30.
    return gxSaturatedSum(getStaminaForWorker(record, level), getWorkingPointsForWorker(record, level)) / 2;
}

int WorkerManager::computeTeamBattleForce(int count) const {
    std::vector<int> forces;
    for (const Worker* worker : roster())
        forces.push_back(std::max(worker->getBattleForce(), 0));
    // Sorting through reverse iterators puts the highest force first, so the cut below keeps the
    // strongest workers.
    std::sort(forces.rbegin(), forces.rend());
    // The clamp turns a negative count into 0 and stops at the roster's size, so resize never pads
    // the list with zeros.
    forces.resize(std::clamp<int>(count, 0, forces.size()));
    // The start value 0.0 makes the sum run in double, which can't overflow as an int would before
    // the final cap.
    return gxSaturatedInt(std::accumulate(forces.begin(), forces.end(), 0.0));
}

int WorkerManager::computeAverageTeamBattleForce(int count) const {
    // Divides by the count asked for, even if the roster is smaller: forces of 60 and 30 with a
    // count of 3 give 90 / 3 = 30.
    return count > 0 ? computeTeamBattleForce(count) / count : 0;
}

GxSprite* WorkerManager::getBattleWorkerBox(int slot) {
    // A member is shown even in a slot beyond the researched number, since this test comes first.
    if (const Worker* member = getAssignedWorkerAtIndex(slot))
        return createMemberBox(member);
    // Slots count from 0: with a maximum of 3, slots 0 to 2 are free and slot 3 is locked.
    return slot < ResearchManager::get()->getMaxBattleSlot() ? createFreeBox() : createLockedBox();
}
