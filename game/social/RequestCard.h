#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "racing/RacingManager.h"
#include "ui/ListCard.h"

#include <string>

class GxSprite;
class ScrollingList;

/// One request in the requests list. The social manager carries out what it asks; the card adds the stake of a race,
/// the gift in return, and the answer to a challenge that is declined.
class RequestCard : public ListCard {
public:
    /// The gift that the hub shows a new player, and whom it is from.
    static constexpr const char* kExampleId = "fakeRequest1";
    static constexpr const char* kExampleSenderId = "Vadov";

    /// Null for null.
    static RequestCard* create(GxDictionary* request) { return gxCreate<RequestCard>(request); }
    RequestCard() : ListCard(/*top*/ 280, /*bottom*/ -30) {}
    using ListCard::init;
    bool init(GxDictionary* request);
    /// The list makes its cards anew after an answer.
    void setMenuSenderAs(ScrollingList* list);
    void checkIsOnScreen() override;
    int getTextureHeight() const override;

    GxSprite* getAcceptButton() const { return acceptButton_; }
    /// Only a challenge has one.
    GxSprite* getDeclineButton() const { return declineButton_; }
    // What the buttons do
    bool hasBeenAccepted();
    bool hasBeenDeclined();

    static std::string describeAge(double seconds);

private:
    RHDict getPayload() const { return request_.getDictionaryEx("data"); }
    void drawCard();
    void acceptChallenge();
    void withdrawChallenge();
    std::function<void(RacingManager::Verdict)> awaitVerdict(std::function<void(bool isYes)> task);
    void acceptOtherRequest();
    void offerToReturnFavor(const std::string& caption);
    void returnFavor();
    void sendRefusal() const;
    void eraseRequest();
    /// And its card.
    void dropRequest();
    void refreshList();

    RHDict request_;
    std::string userId_;
    int type_ = 0;
    bool pending_ = true;
    bool pictureRequested_ = false;
    GxWeakRef<ScrollingList> list_;
    GxWeakRef<GxSprite> bg_, acceptButton_, declineButton_;
};
