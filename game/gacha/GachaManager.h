#pragma once

#include "storage/ManagerInterface.h"

#include <string>

class Gacha;
class GxDictionary;

/// The gacha machines and how often they were used.
class GachaManager : public ManagerInterface {
public:
    static GachaManager* get();

    void saveData() override;
    void loadData() override;

    int countGachaUse() const;
    int countGachaUse(const std::string& machine) const;
    GxDictionary* getAllGachaData() const;
    /// Null when there is none.
    Gacha* getGachaForName(const std::string& name) const;
    Gacha* searchGachaForWorker(const std::string& workerName) const;
    void setGachaUse(const std::string& name);
    bool canUseGacha(const std::string& name) const;
    void useGacha(Gacha* machine);
};
