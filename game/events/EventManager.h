#pragma once

#include <string>

class GxArray;
class GxDictionary;

/// Runs the story and online events, with their variables and discounts.
class EventManager {
public:
    static EventManager* get();

    GxArray* getAllDiscount() const;
    GxDictionary* getCurrentEventVariable();
    GxDictionary* getVariableForEventIdentifier(const std::string& identifier);
};
