#pragma once

#include "storage/ManagerInterface.h"

/// How much the market wants each model.
class DemandManager : public ManagerInterface {
public:
    static DemandManager* get();

    void saveData() override;
    void loadData() override;
};
