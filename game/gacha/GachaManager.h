#pragma once

#include "ext/RHDict.h"
#include "storage/ManagerInterface.h"

#include <string>

class Gacha;

/// The gacha machines that this player is offered, their free tries, and when each was used.
class GachaManager : public ManagerInterface {
public:
    static GachaManager* get();
    bool init() override;

    /// Builds the machines anew, from the downloaded table or else the shipped one; they keep their tries.
    void loadGameData();
    void downloadGameData();
    void saveData() override;
    void loadData() override;

    /// The machines by their names.
    GxDictionary* getAllGachaData() const { return machines_; }
    // Both are null when there is none.
    Gacha* getGachaForName(const std::string& name) const;
    Gacha* searchGachaForWorker(const std::string& workerName) const;

    int countGachaUse() const;
    int countGachaUse(const std::string& machine) const;
    void setGachaUse(const std::string& name);
    /// The clock was moved.
    void moveUses(double seconds);
    /// Whether the machine's delay has passed.
    bool canUseGacha(const std::string& name) const;
    /// Takes a try or the price, draws, and shows the prize.
    void useGacha(Gacha* machine);

private:
    void collectTries();
    void handOutTries();

    RHDict machines_;
    // Both also hold machines that are no longer offered.
    RHDict uses_ = RHDict::create();
    RHDict tries_ = RHDict::create();
};
