#pragma once

#include "ui/RHMenuNode.h"

/// The list of the workers.
class EmployeesMenu : public RHMenuNode {
public:
    static EmployeesMenu* createWithItems();
};
