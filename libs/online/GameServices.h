#pragma once

// The online services, as the rest of the game asks them.

#include "base/GxGeometry.h"
#include "online/GameTypes.h"

class GxString;

namespace game {

class BankInventory {
public:
    static void getItems(Callback<GxArray*> callback);
};

class People {
public:
    /// As `getUser`, but the look-ups of one frame share one request. Any thread may ask.
    static void getAllUser(GxString* userId, Callback<User*> callback);
    static void getUser(GxString* userId, Callback<User*> callback);
    static void getUsers(GxArray* userIds, Callback<GxArray*> callback);
    static void getUserByFriendCode(const std::string& code, Callback<User*> callback);

    // This backend has none of these: they never answer.
    static void getCurrentUser(Callback<User*>) {}
    static void getFriendsForUser(User*, int, int, Callback<GxArray*, int, int>) {}
    static void getFriendsWithGameForUser(User*, int, int, Callback<GxArray*, int, int>) {}
    static void sendFriendInviteIfPossible(const std::string&, Callback<>) {}
};

// This backend has nothing of what follows: no operation does anything, and none answers.

enum class CancelableAPIStatus { Success, Cancelled, Failed };

class AnalyticsEvent {};

class Transaction {
public:
    static Transaction* create(jobject) { return nullptr; }
};

class BillingItem {
public:
    static BillingItem* create(jobject) { return nullptr; }
};

class BalanceButton : public GameBaseObject {
public:
    static BalanceButton* create(jobject) { return nullptr; }

    virtual void setShown(bool shown) = 0;
    virtual bool isShown() const = 0;
};

class Auth {
public:
    static void authorize(const std::string&, Callback<GxString*>) {}
    static void executeUserUpgrade(Callback<>) {}
};

class BankPurchase {
public:
    static void getUnfinishedTransactions(Callback<GxArray*>) {}
    static void createTransaction(BillingItem*, int, const std::string&, Callback<>) {}
    static void continueTransaction(Transaction*, std::function<void(CancelableAPIStatus, Error*, Transaction*)>) {}
    static void closeTransaction(Transaction*, const std::string&, Callback<>) {}
    static void closeTransaction(Transaction*, Callback<>) {}
    static void openTransaction(Transaction*, Callback<>) {}
    static void getTransaction(const std::string&, Callback<>) {}
};

class Core {
public:
    enum class Environment { Sandbox, Production };

    static void init(Environment, const std::string&, const std::string&, const std::string&, const std::string&) {}
    static void pause() {}
    static void resume() {}
    static void analyticsReport(AnalyticsEvent*) {}
};

class SocialService {
public:
    static void getBalanceButton(const GxRect&, std::function<void(Error*, BalanceButton*)>) {}
    static void showCommunityUI() {}
    static void openBankDialog(Callback<>) {}
    static void openPlayerInviter(Callback<>) {}
    static void executeLoginWithKeys(const std::string&, const std::string&,
                                     std::function<void(CancelableAPIStatus, Error*)>) {}
};

} // namespace game
