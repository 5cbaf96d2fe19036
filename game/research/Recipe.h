#pragma once

#include "base/GxArray.h"
#include "ext/RHDict.h"
#include "store/SpeedUpPrices.h"

#include <string>
#include <vector>

class Worker;

/// Turns workers that the player owns, its components, into a new one. Only one recipe is crafted at a time.
class Recipe : public GxObject {
public:
    /// Null for an entry without a usable result.
    static Recipe* create(GxDictionary* entry);
    bool init(GxDictionary* entry);

    const std::string& getKey() const { return key_; }
    const std::string& getName() const { return name_; }
    /// The components' descriptions. One that is named twice takes two workers.
    GxArray* getWorkers() const { return workers_; }
    GxDictionary* getWorkerResultData() const { return workerResultData_; }
    int getPriceInCash() const { return priceInCash_; }
    int getPriceInCoins() const { return priceInCoins_; }
    /// The result's tier, from 1 to 6.
    int getCategory() const { return category_; }
    bool visibleForCurrentUser() const;

    /// Who would be used up, in the order of the components: the weakest permanent worker of each name. Null for
    /// whoever is missing.
    std::vector<Worker*> pickComponents() const;
    int getNbWorkersNeeded() const { return static_cast<int>(workers_->count()); }
    int computeNbWorkersOwned();
    /// As last counted.
    int getNbWorkersOwned() const { return nbWorkersOwned_; }
    float getShareOwned() const;
    bool hasAllWorker() { return computeNbWorkersOwned() == getNbWorkersNeeded(); }

    bool canStartCrafting();
    /// Uses up the components. The caller has taken the price.
    bool startCrafting();
    /// A duration of 0 means the entry's.
    void resumeCrafting(int startDate, int duration);
    void computeRemainingTime();
    /// The caller has taken the cash.
    void speedUp();
    /// The reward of a video.
    void skipTime();
    /// The clock was moved.
    void moveStart(double seconds) { startDate_ += seconds; }
    void endCrafting();
    /// Stops the clock and tells nobody.
    void abandonCrafting();
    /// An entry that needs no components: from it the crafting goes on, whatever becomes of the recipe in the table.
    GxDictionary* describeCrafting() const;

    /// In seconds. While a crafting runs, less what was skipped.
    int getDuration() const { return started_ ? runningDuration_ : fullDuration_; }
    double getStartDate() const { return startDate_; }
    /// Negative once overdue.
    double getRemainingTime() const { return remainingTime_; }
    /// From 0 at the start to 1 at the end.
    float getProgress() const;
    /// Of finishing now, in cash.
    int getPriceOfRest() const { return SpeedUpPrices::ofCrafting(remainingTime_); }
    bool isStarted() const { return started_; }
    bool isFinished() const { return finished_; }

private:
    void runClock(double startDate, int duration);

    RHDict data_;
    std::string key_, name_;
    GxPointer<GxArray> workers_;
    RHDict workerResultData_;
    int fullDuration_ = 0;
    int priceInCash_ = 0;
    int priceInCoins_ = 0;
    int category_ = 1;
    int nbWorkersOwned_ = 0;

    int runningDuration_ = 0;
    double remainingTime_ = 0;
    double startDate_ = 0;
    bool started_ = false;
    bool finished_ = false;
};
