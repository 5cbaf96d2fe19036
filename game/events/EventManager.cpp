#include "events/EventManager.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxLog.h"

EventManager* EventManager::get() {
    static auto* instance = new EventManager();
    return instance;
}

GxArray* EventManager::getAllDiscount() const {
    GX_NOT_BUILT();
    return GxArray::create();
}

GxDictionary* EventManager::getCurrentEventVariable() {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxDictionary* EventManager::getVariableForEventIdentifier(const std::string& identifier) {
    GX_NOT_BUILT();
    return GxDictionary::create();
}
