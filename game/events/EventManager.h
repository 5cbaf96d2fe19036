#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHArray.h"
#include "storage/ManagerInterface.h"

#include <string>
#include <vector>

class EventPrompt;
class RewardObjectInterface;
class GxCallFunc;
class GxSprite;
class HDLabelTTF;
class OnlineEventWindow;

/// The event engine: the events that the player has, with their rules, timers, variables and discounts, the clock of
/// the built-in events, and the one interpreter of rewards. The data formats are in docs/events.md. Main thread only.
/// Each topic below names the source file that holds it.
class EventManager : public ManagerInterface {
public:
    // ---- Life and sources (EventManager.cpp)

    static EventManager* get();
    bool init() override;
    /// Reads the named offers anew; downloaded ones are laid over them.
    void initCustomOfferData(GxDictionary* extra);

    // ---- Published files (EventManagerDownloads.cpp)

    /// Fetches the published texts, then events and reports. It begins with the login: by then the factory stands.
    void initOnlineEvent();
    /// Downloads the events when the published list of versions names one that is new.
    void checkDownloadOnlineEvent();
    void downloadOnlineEvent();

    // ---- Rewards (EventManagerConsequences.cpp, EventManagerLabels.cpp)

    /// Grants all that the consequence names, and then runs the rules that have come true.
    void applyConsequence(GxDictionary* consequence);
    /// A jumping text for each resource, one after the other. The caller places the node.
    GxNode* getAllLabelForRessourcesConsequence(GxDictionary* consequence);
    /// Words with arrows for the changes of demand, image and quality.
    GxNode* getAllLabelForConsequence(GxDictionary* consequence);
    HDLabelTTF* getLabelConsequence(const std::string& kind, bool positive);
    /// Both kinds of labels, on the button that has paid. Null is skipped.
    void showRewardOn(GxSprite* button, GxDictionary* consequence);

    // ---- Loot (EventManagerLoot.cpp). Null when nothing appears; without a parent it lands in the factory.

    RewardObjectInterface* makeLootAppear(const RHDict& loot, GxPoint point, GxNode* parent);
    RewardObjectInterface* makeRandomLootsAppear(GxArray* loots, GxPoint point, GxNode* parent);
    RewardObjectInterface* makeRandomLootsAppearForCar(GxArray* loots, GxPoint point, int carIndex, GxNode* parent);

    // ---- Mystery cards (EventManagerMysteryCards.cpp)

    /// Turns all cards face up; when they all are, pays them.
    void collectAllMysteryCard();
    void flipAllMysteryCard();

    // ---- Audience and dates of any record (EventManagerTargeting.cpp)

    /// Whether the player is in the audience that the four group lists describe. Null is for everybody.
    bool isDataForCurrentUser(GxDictionary* data) const;
    /// With a date but no length it is always 1000; without a date, the time since Sunday began.
    double getSecondLeftForDic(GxDictionary* data, bool useOnlineTime) const;
    double getSecondLeftForCurrentEvent() const;
    bool checkIfTimeIsValid(GxDictionary* data) const;
    bool isStartDatePast(const RHDict& data) const;
    /// Despite its name, true while the start is still ahead.
    bool checkifStartDateIsNotInFuture(const RHDict& data) const;
    /// Not before its start. Never without a logged-in user, since only the server's clock is trusted.
    bool isEventOutdated(GxDictionary* event) const;

    // ---- The pool of events (EventManagerPool.cpp)

    /// Ignores what is for others, outdated, or no newer than its twin in the pool. A higher version takes the place of
    /// the one that the player has, and one that isn't for him, or not now, withdraws it. The event isn't copied.
    void addCustomEventToPool(const RHDict& event);
    void addCustomEventByName(const std::string& name, const RHDict& source, bool stampStartDate = true);
    /// For development: the events of the resource "OnlineEvent.plist".
    void addLocalOnlineEvent();
    GxArray* getAllCustomEvent() const { return allCustomEvent_; }
    /// Null when the pool has none.
    GxDictionary* getEventForIdentifier(const std::string& identifier) const;
    /// Whether its version is higher than that which the player has, or has had.
    bool isMoreRecent(GxDictionary* event) const;
    /// Shows a copy of the event, which doesn't enter the pool.
    OnlineEventWindow* displayCustomEventByName(const std::string& name, GxDictionary* source,
                                                const std::string& pageName);
    /// Shows the first page of an event of `getCustomOfferData`.
    void displayCustomOffer(const std::string& name) { displayCustomEventByName(name, getCustomOfferData(), "body"); }
    void displayPageFromCurrentEvent(const std::string& pageName);
    void addImagesFromSpriteArray(const RHArray& names);
    /// The player is done with it, and with its twin in the pool if another version came meanwhile. Its rules and
    /// timers go too. What else it left behind stays for its time.
    void eraseEvent(GxDictionary* event);
    void eraseCurrentOnlineEvent();
    GxCallFunc* callerForEraseCurrentOnlineEvent();
    /// Ends what is over, with all that it left behind. Whether the pool has lost any.
    bool checkIfNeedToEraseSomeOutDatedEvent();
    /// Withdraws the event "eventID" when its version is below "bellowVersion".
    void flushEventDic(const RHDict& entry);
    void flushEventID(const std::string& identifier, float belowVersion);
    void callEventButton();

    // ---- What an event leaves behind in the game (EventManagerTraces.cpp)

    /// Takes the event back, with its rules, timers, variables, discounts and reminders.
    void withdrawEvent(const std::string& identifier);

    // ---- Rules that wait for a situation (EventManagerRules.cpp)

    /// Runs those that have come true. One check runs each rule once, though their rewards ask for further checks.
    void checkAllEventDrivenAction();

    // ---- Actions (EventManagerActions.cpp; the keywords are in EventAction.h)

    /// The event is that which they belong to, and `actionData` holds their parameters. All else may be null.
    void executeActions(GxArray* actions, const RHDict& event, const RHDict& actionData,
                        OnlineEventWindow* window = nullptr, GxSprite* pressed = nullptr);
    /// With the window whose button asked for it, the event's page closes too.
    void eraseEventAction(GxDictionary* event, OnlineEventWindow* window);

    // ---- Discounts, offers and announcements (EventManagerOffers.cpp)

    /// Start and length serve the discounts that name none of their own. They replace their owner's for the same items;
    /// those of a reward have no owner.
    void addDiscountDic(GxArray* discounts, const std::string& startDate, float lengthInHours,
                        const std::string& owner = {});
    /// Removes its owner's stored discounts of the same item.
    void checkForOldDiscountForThisItem(const RHDict& discount);
    /// Of the item's running discounts the one that began last; null when there is none.
    GxDictionary* findDiscount(const std::string& type, int index) const;
    /// In percent, and signed: -20 makes a price a fifth lower. 0 without a running discount.
    float getDiscountForItemType(const std::string& type, int index) const;
    void makeOffersEvent();
    /// While the player has switched notifications off, it only cancels.
    void scheduleNotification(GxArray* notifications, const std::string& startDate, const std::string& owner);
    static void cancelNotifications(GxArray* notifications, const std::string& owner);

    // ---- The named timers of the current event (EventManagerTimers.cpp)

    void startTimer(const std::string& name, const RHDict& timer);
    void pauseTimer(const std::string& name);
    void resumeTimer(const std::string& name);
    void removeTimer(const std::string& name);
    /// Negative when it is overdue, 0 when there is no such timer.
    double getRemainingTime(const std::string& name) const;
    bool isTimerStarted(const std::string& name) const;
    void checkAllTimers();

    // ---- Variables (EventManagerVariables.cpp)

    /// The stored dictionary itself; never null.
    GxDictionary* getVariableForEventIdentifier(const std::string& identifier);
    GxDictionary* getCurrentEventVariable();
    /// Applies the texts of "changeVariable", such as "add:score:10".
    void applyChangeVariableForEventIdentifier(const std::string& identifier, const RHDict& changes);

    // ---- The clock (EventManagerClock.cpp)

    void makeAllCheck();
    void updateSessionLengthOfPlay();
    void checkTheHour();
    /// Play time and menu time, in seconds.
    int getFullTimeSpent() const;
    int getGameQuarter() const;

    // ---- The event log (EventManagerSaving.cpp)

    void saveData() override;
    void loadData() override;
    void setEventLog(bool keep);

    // ---- How the cloud's save compares with the local one (EventManagerSavePrompts.cpp)

    void displaySaveGameIsLessAdvanced();
    void displaySaveGameIsMoreAdvanced();
    /// On a yes the caller loads it.
    void askWhetherToLoadSaveGame(std::function<void(int answer)> callback);
    void displaySaveGameVersionIsMoreAdvanced();
    void displayOldSaveGameIsMoreAdvanced();
    void displayOldSaveGameIsLessAdvanced();

    // ---- Showing the pool's events (EventManagerDisplay.cpp)

    /// Ignores an index outside the pool, for which `displayOnlineEventAtIndex` shows a new event.
    void callDisplayOnlineEventAtIndex(GxString* index);
    void displayOnlineEventAtIndex(int index);
    /// The first that wasn't shown yet, else the last.
    void displayNewCustomEvent();
    /// Unless an event's window is open.
    void displayCurrentOnlineEvent();
    void makeNewOnlineEvent(GxArray* page);
    /// It has begun and has a page. One without only leaves a sale, a reminder or rules in the game.
    bool canBeShown(const RHDict& event) const;
    int getNumberOfActiveEvent() const;
    /// The event whose first page is that very object; null when there is none.
    GxDictionary* getEventForBody(const GxObject* page) const;
    /// The name under which analytics know the offer; empty when it is none.
    std::string getOfferKeyOfCurrentEvent() const;

    // ---- Parts of a page that are made when it is drawn (EventManagerZones.cpp)

    /// Inserts the elements of each "dynamicZone" into the page, and gives them.
    GxArray* getAllDynamicZoneForDic(GxArray* page);

    // ---- Built-in events (EventManagerBuiltIn.cpp)

    // These come by play time.
    void makeAFindCustomerEvent();
    void makeATVReport();
    void makeASpyShot();
    void makeBigEvent();
    void makeBrandReport();
    void makeSaintPatrick();

    void makeARandomBigEvent();
    void makeAnnualReport();
    void makeStageKitUnlock(int carIndex);
    void checkIfFirstCarIsBuilt();
    /// Two products between two checks end these prompts until the next start.
    void checkIfNewCarInCollectionIsBuilt(int carIndex);
    void makeADailyFreeGift();
    /// One that was never opened, and isn't waiting to be.
    void bringBackDailyGift();

    // ---- The zombie attack (EventManagerZombies.cpp)

    /// Does nothing during an attack, or without a factory.
    void makeZombieAttack();
    /// Until its outcome has been read.
    static bool isZombieAttackOn();
    /// For one that the player has won: it comes when the factory is free and no other attack runs.
    void oweZombieAttack();
    void addZombieShot();
    void displayZombieIsFinish();

    // ---- Messages and friends (EventManagerMessages.cpp)

    /// Opens the newest event when any has "forceOpenAtLaunch".
    void checkMessageToOpen();
    /// A copy of the named offer "standardMessage" with that text.
    GxDictionary* getStandardMessageWithBody(const std::string& text) const;
    void postMessage(GxDictionary* message, const std::string& recipientId);
    /// Confirms one pending friend whose time has come.
    void checkPendingInvitation();
    void makeAFriendAcceptedRequestEvent(const std::string& friendId);
    void makeAFriendErrorRequestEvent(const std::string& text);
    void makeAFriendAlreadyAddedError(const std::string& friendId);

    // ---- State. The containers are shared, not copied.

    /// The built-in big events.
    GxArray* getAllEventPool() const { return allEventPool_; }
    void setAllEventPool(GxArray* array) { allEventPool_ = array; }
    GxArray* getAllDiscount() const { return allDiscount_; }
    void setAllDiscount(GxArray* array) { allDiscount_ = array; }
    /// The offers and pages that the game opens by name.
    GxDictionary* getCustomOfferData() const { return customOfferData_; }
    void setCustomOfferData(GxDictionary* dictionary) { customOfferData_ = dictionary; }
    GxDictionary* getAllEventVariable() const { return allEventVariable_; }
    void setAllEventVariable(GxDictionary* dictionary) { allEventVariable_ = dictionary; }
    GxDictionary* getAllTimers() const { return allTimers_; }
    void setAllTimers(GxDictionary* dictionary) { allTimers_ = dictionary; }
    /// The event that is shown, or was shown last.
    GxDictionary* getCurrentOnlineEvent() const { return currentOnlineEvent_; }
    void setCurrentOnlineEvent(GxDictionary* event) { currentOnlineEvent_ = event; }
    std::string getCurrentEventIdentifier() const { return identifierOf(currentOnlineEvent_); }
    static std::string identifierOf(const RHDict& event) { return event.getString(kIdentifierKey); }

    /// Seconds without an open window or a tutorial; the rest is menu time.
    double getTotalPlayTime() const { return totalPlayTime_; }
    void setTotalPlayTime(double seconds) { totalPlayTime_ = seconds; }
    double getTotalMenuTime() const { return totalMenuTime_; }
    void setTotalMenuTime(double seconds) { totalMenuTime_ = seconds; }
    double getLastTimeOfPlay() const { return lastTimeOfPlay_; }
    void setLastTimeOfPlay(double time) { lastTimeOfPlay_ = time; }
    int getCurrentDayOfTheMonth() const { return currentDayOfTheMonth_; }
    void setCurrentDayOfTheMonth(int day) { currentDayOfTheMonth_ = day; }
    /// In the last attack.
    int getTotalZombieShot() const { return totalZombieShot_; }
    void setTotalZombieShot(int count) { totalZombieShot_ = count; }
    int getLifeTimeZombieShot() const { return lifeTimeZombieShot_; }
    void setLifeTimeZombieShot(int count) { lifeTimeZombieShot_ = count; }
    /// The model whose stage kit waits to be announced; 0 for none.
    int getmustMakeCarStageKitUpgrade() const { return mustMakeCarStageKitUpgrade_; }
    void setmustMakeCarStageKitUpgrade(int carIndex) { mustMakeCarStageKitUpgrade_ = carIndex; }
    bool getOnlyOffers() const { return onlyOffers_; }
    void setOnlyOffers(bool on) { onlyOffers_ = on; }

private:
    static constexpr const char* kIdentifierKey = "eventIdentifier";
    // In the event log
    static constexpr const char* kBuiltInEventsKey = "dailyEventLog";
    static constexpr const char* kPlaySecondsKey = "totalSessionLengthOfPlay";
    static constexpr const char* kMenuSecondsKey = "totalSessionLengthOfMenu";

    void initData();
    void scheduleWork();
    void onLoadCheckUpdate();
    void onLoadOnlineComplete();
    void onLoadExtraComplete();
    void onLoadReportComplete();

    void showPreviewOf(const RHDict& event) const;

    bool makeWayFor(const RHDict& event);
    RHDict findKnownEvent(const std::string& identifier) const;
    void leaveTraces(const RHDict& event);
    void removeAnnouncementsOf(const RHDict& event);
    void rememberPastEvent(const RHDict& event);
    void endEvent(const RHDict& event);
    void endPastEvents();

    void checkEventDrivenActionForEvent(const std::string& identifier);
    void runRule(const RHDict& rule, const RHDict& event);

    RHDict getCurrentTimers() const;
    /// Null when the current event has none of that name.
    RHDict findTimer(const std::string& name) const;
    double nowFor(const RHDict& timer) const;
    void checkTimer(const std::string& name, const RHDict& timer);
    void fireTimer(const std::string& name, const RHDict& timer, double secondsOverdue);
    void hideTimer(const std::string& name);

    void checkNewProducts();
    /// Once in the minute of midnight.
    void makeNightlyZombieAttack(bool isMidnight);
    void makeOwedZombieAttack();
    void checkBuiltInEvents();
    void noteRun(const char* key);
    void checkWelcomeKit();

    void restoreFromEventLog();
    void checkIfNeedToFlush();

    GxPointer<GxArray> allEventPool_ = GxArray::create();
    GxPointer<GxArray> allDiscount_ = GxArray::create();
    GxPointer<GxDictionary> customOfferData_ = GxDictionary::create();
    GxPointer<GxDictionary> allEventVariable_ = GxDictionary::create();
    GxPointer<GxDictionary> allTimers_ = GxDictionary::create();
    GxPointer<GxDictionary> currentOnlineEvent_ = GxDictionary::create();
    double totalPlayTime_ = 0;
    double totalMenuTime_ = 0;
    double lastTimeOfPlay_ = 0;
    int totalZombieShot_ = 0;
    int zombieAttacksOwed_ = 0;
    int currentDayOfTheMonth_ = 0;
    int mustMakeCarStageKitUpgrade_ = 0;
    int lifeTimeZombieShot_ = 0;
    bool onlyOffers_ = false;
    /// How many products the new-product prompts have dealt with.
    int totalCarBuiltSeen_ = 0;
    double startDateOfPlay_ = 0;
    RHArray allCustomEvent_ = GxArray::create();
    RHDict eventLog_;
    bool hasExtraCustomOffer_ = false;
    RHDict activeEventDrivenActions_ = RHDict::create();
    /// By identifier: what must be known of events that left the pool before their time.
    RHDict pastEvents_ = RHDict::create();
    /// Those that the current check has run.
    std::vector<GxPointer<GxDictionary>> rulesOfThisCheck_;
    bool mustCheckRulesAgain_ = false;
    std::string displayedTimer_;
    bool isMidnight_ = false;
    GxWeakRef<EventPrompt> dailyGift_;
};
