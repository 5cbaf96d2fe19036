#pragma once

#include "storage/ManagerInterface.h"

#include <string>

class GxArray;
class GxDictionary;
class GxSprite;
class OnlineEventWindow;
class RHDict;

/// Runs the story and online events, with their variables and discounts.
class EventManager : public ManagerInterface {
public:
    static EventManager* get();

    void saveData() override;
    void loadData() override;

    GxArray* getAllDiscount() const;
    GxDictionary* getCurrentEventVariable();
    GxDictionary* getVariableForEventIdentifier(const std::string& identifier);

    // Time
    int getCurrentDayOfTheMonth() const;
    double getTotalPlayTime() const;
    double getTotalMenuTime() const;
    int getFullTimeSpent() const;
    int getGameQuarter() const;
    double getSecondLeftForCurrentEvent();
    bool isTimerStarted(const std::string& name);

    /// Whether the player is in the audience that the data's four group lists describe.
    bool isDataForCurrentUser(GxDictionary* data) const;

    // How the cloud's save compares with the local one (EventManagerSavePrompts.cpp)
    void displaySaveGameIsLessAdvanced();
    void displaySaveGameIsMoreAdvanced();
    void displaySaveGameVersionIsMoreAdvanced();
    void displayOldSaveGameIsMoreAdvanced();
    void displayOldSaveGameIsLessAdvanced();

    // Actions (EventManagerActions.cpp)
    /// `actionData` holds the actions' parameters and their origin. The window and the sprite may be null.
    void executeActions(GxArray* actions, OnlineEventWindow* window, const RHDict& actionData, GxSprite* pressed);

    // Custom events and offers
    GxDictionary* getCustomOfferData() const;
    GxArray* getAllCustomEvent() const;
    void addCustomEventByName(const std::string& name, const RHDict& source, bool stampStartDate = true);
    void displayCustomEventByName(const std::string& name, GxDictionary* source, const std::string& pageName);
    /// Shows the first page of an event of `getCustomOfferData`.
    void displayCustomOffer(const std::string& name) { displayCustomEventByName(name, getCustomOfferData(), "body"); }
    void addLocalOnlineEvent();
    /// In percent.
    float getDiscountForItemType(const std::string& type, int index);
    void displayNewCustomEvent();
    void makeOffersEvent();
    int getNumberOfActiveEvent() const;
    void checkMessageToOpen();
    GxDictionary* getCurrentOnlineEvent() const;
    void scheduleNotification(GxArray* notifications, const std::string& startDate, const std::string& owner);
    void initOnlineEvent();
    void checkTheHour(float elapsed = 0);
    void makeADailyFreeGift();
    void applyConsequence(GxDictionary* consequence);
};
