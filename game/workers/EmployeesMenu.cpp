#include "workers/EmployeesMenu.h"

#include "base/GxLog.h"

EmployeesMenu* EmployeesMenu::createWithItems() {
    GX_NOT_BUILT();
    return nullptr;
}
