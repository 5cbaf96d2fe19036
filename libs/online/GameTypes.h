#pragma once

// The online services' data, as the rest of the game sees them. The backend's client implements them.

#include "Jni/JavaObject.h"

#include <functional>
#include <string>

class GxArray;
namespace tulvex {
class QVUser;
}

namespace game {

class SocialUser;

/// What may stand for a Java object.
class GameBaseObject : public JavaObject {
public:
    using JavaObject::JavaObject;
};

class Error : public GameBaseObject {
public:
    using GameBaseObject::GameBaseObject;
    /// Null for null.
    static Error* create(jobject object);

    virtual int code() = 0;
    virtual std::string description() = 0;
    virtual bool isUnauthorized() { return false; }
    virtual bool isBadRequest() { return false; }
    virtual bool isPermissionDenided() { return false; }
    virtual bool isRecordNotFound() { return false; }
    virtual bool isLoginFailed() { return false; }
};

/// How an online operation answers. The error is always null: the flag tells what happened.
template <class... Results>
using Callback = std::function<void(bool success, Error* error, Results...)>;

class User : public GameBaseObject {
public:
    static User* create(tulvex::QVUser* user);

    virtual std::string uid() const = 0;
    virtual std::string nickname() const = 0;
    virtual std::string thumbnailUrl() const = 0;
    virtual std::string referalCode() const = 0;
    virtual void setReferalCode(const std::string& code) = 0;
    virtual int grade() const = 0;
    /// Writes the record back to the backend.
    virtual void updateUser(Callback<> callback) = 0;
    virtual void setNickname(const std::string& name) = 0;
    virtual void setThumbnailUrl(const std::string& url) = 0;
    virtual SocialUser* getSocialUser() const = 0;
    virtual void setSocialUser(SocialUser* user) = 0;
};

/// One row of a leaderboard.
class Score : public GameBaseObject {
public:
    virtual std::string userId() const = 0;
    /// His id, when his record couldn't be had.
    virtual std::string userNickname() const = 0;
    virtual double scoreValue() const = 0;
    virtual std::string displayValue() const;
    virtual int rank() const = 0;
    virtual bool isEmpty() const { return false; }
};

class GameLeaderboard : public GameBaseObject {
public:
    // Both answer before they return.
    static void getAllLeaderboards(const Callback<GxArray*>& callback);
    static void getLeaderboardForId(const std::string& boardId, const Callback<GameLeaderboard*>& callback);

    /// The best rows below that score.
    virtual void getScoresByScore(int count, int score, Callback<GxArray*> callback) = 0;
    /// Ranks count from 1.
    virtual void getScores(int count, int firstRank, Callback<GxArray*> callback) = 0;
    // Who isn't on the board has rank 0.
    virtual void getUserScore(User* user, Callback<Score*> callback) = 0;
    virtual void getUserScore(const std::string& userId, Callback<Score*> callback) = 0;
    /// Before the login nothing is sent, and no answer comes.
    virtual void updateCurrentUserScore(double value, Callback<Score*> callback) = 0;
    virtual std::string title() const = 0;
    virtual std::string uid() const = 0;
};

/// One real-money product, as the store describes it.
class ItemData : public GameBaseObject {
public:
    using GameBaseObject::GameBaseObject;
    /// Null for null.
    static ItemData* create(jobject object);

    /// The store's own price text, with its currency.
    virtual std::string ww_originPriceLabel() const = 0;
    virtual std::string itemId() const = 0;
    virtual std::string description() const = 0;
    virtual std::string name() const = 0;
    virtual std::string imageUrl() const = 0;
    /// In US dollars.
    virtual double price() const = 0;
    virtual double usdStorePrice() const = 0;
    virtual double usdConvertedPrice() const = 0;
    virtual double localPrice() const = 0;
    virtual std::string currency() const = 0;
};

} // namespace game
