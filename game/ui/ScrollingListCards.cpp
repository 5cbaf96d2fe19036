/*
 * Builds the column of cards from the records that the managers hold. `refreshAllCard` empties the
 * column, then `callAllCard` picks the records by mode and category, and each one passes through
 * `callCard`, `createCard` and `placeCard`. `cards_` and `cardCursor_` grow together with every
 * placed card, so a fill that doesn't start from an empty column would continue below the old
 * cards. In Friends mode a timer goes on adding cards after the first fill, counting with
 * `nextPendingIndex_`.
 */
#include "ui/ScrollingList.h"

#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "research/ResearchCard.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/RequestCard.h"
#include "social/SocialManager.h"
#include "ui/Layout.h"
#include "ui/Rest.h"
#include "workers/ItemCard.h"
#include "workers/WorkerManager.h"

#include <algorithm>

namespace {

constexpr int kCardZ = 5;
constexpr float kSecondsOfRest = 0.6f;

// The rows of these tables are the categories.

const struct {
    // A pointer to the getter, so that `callAllCard` can fetch the records by row number. The rows
    // have to stay in the order of `ItemCategory`.
    GxArray* (WorkerManager::*pool)() const;
    const char* kind;
    // Handed to `setAsGetMoreCard` by `addGetMoreCard`: one more relic is offered for 39, one more
    // skill for 0.
    int cashForOneMore;
} kItemCategories[] = {{&WorkerManager::getItemPool, "item", 1},
                       {&WorkerManager::getSkillPool, "skill", 0},
                       {&WorkerManager::getRelicPool, "relic", 39}};

const struct {
    GxArray* (ResearchManager::*items)() const;
    const char* kind;
} kResearchCategories[] = {{&ResearchManager::getCurrentLevelCarSearch, ResearchManager::kCarResearch},
                           {&ResearchManager::getCurrentLevelFactorySearch, ResearchManager::kFactoryResearch},
                           {&ResearchManager::getCurrentLevelShopSearch, ResearchManager::kShopResearch}};

/// All, gifts, jobs, races and mails.
const std::vector<int> kRequestTypes[] = {{}, {2}, {1, 3, 6}, {4, 5, 302, 303}, {8}};

template <class Table>
bool hasRow(const Table& table, int category) {
    // The size is made signed so that a category of -1 is compared as -1 and not as a huge number.
    // With three rows, 0 to 2 pass and 3 fails.
    return category >= 0 && category < static_cast<int>(std::size(table));
}

GxArray* requestsOf(int category) {
    const std::vector<int>& types = kRequestTypes[category];
    GxArray* requests = GxArray::create();
    for (const RHDict request : GxForeach<GxDictionary>(SocialManager::get()->getRequestPool())) {
        // An empty type list lets every request through. Category 2 keeps those whose "RT" is 1, 3
        // or 6.
        if (types.empty() || std::count(types.begin(), types.end(), request.getDictionaryEx("data").getInt("RT")) > 0)
            requests->addObject(request.data());
    }
    return requests;
}

GxDictionary* describeOwnCompany() {
    constexpr std::pair<const char*, const char*> kBrandKeys[] = {
        {"name", "brandName"}, {"logoItem", "brandLogoItem"}, {"color1", "colorIndex1"}, {"color2", "colorIndex2"}};
    const RHDict brand = BrandManager::get()->getCurrentBrandInfo();
    const RHDict company = RHDict::create();
    for (const auto& [key, brandKey] : kBrandKeys) {
        // A key the brand doesn't have is left out of the record instead of being written with a
        // made-up value.
        if (brand.hasObject(brandKey))
            company.setString(key, brand.getString(brandKey));
    }
    company.setDouble("reputation", ReputationManager::get()->getGeneralReputation());
    company.setInt("carBuiltTotal", Player::get()->getTotalCarBuilt());
    company.setBool("isPlayer", true);
    return company;
}

bool holdsFriend(const GxArray* friends, const RHDict& person) {
    for (const RHDict each : GxForeach<GxDictionary>(friends)) {
        // People are compared by id and not by pointer, so two separate records of one friend
        // still match.
        if (each.getString("id") == person.getString("id"))
            return true;
    }
    return false;
}

} // namespace

void ScrollingList::initData() {
    brandList_ = GxArray::createWithArray(RHDict(BrandManager::get()->getAllBrandData()).getArray("brand"));
    brandList_->addObject(describeOwnCompany());
}

void ScrollingList::refreshAllCard() {
    emptyAllCard();
    callAllCard(shownCategory_);
    letRest(cardNode_, kSecondsOfRest);
}

void ScrollingList::callAllCard(int category) {
    shownCategory_ = category;
    if (mode_ == Mode::Friends) {
        callFriendCards();
    } else if (mode_ == Mode::Items && hasRow(kItemCategories, category)) {
        callCards((WorkerManager::get()->*kItemCategories[category].pool)(), "none");
        addGetMoreCard();
    } else if (mode_ == Mode::Research && hasRow(kResearchCategories, category)) {
        const auto& [items, kind] = kResearchCategories[category];
        callCards((ResearchManager::get()->*items)(), kind);
    } else if (mode_ == Mode::Requests && hasRow(kRequestTypes, category)) {
        callCards(requestsOf(category), "none");
    }
    scrollTo(cardNode_->getPosition().y); // The column may have become shorter.
    updateCatButtonVisual();
}

void ScrollingList::callFriendCards() {
    // The friends start at the top again after each fill, while the other modes keep their scroll
    // position as far as the new column allows.
    cardNode_->setPositionY(0);
    RHArray friends;
    if (shownCategory_ == kPlayingFriends) {
        friends = GameManager::get()->getAllGamePlayingFriends();
        // Looks at all the social network's friends, not just those who play: having no playing
        // friends is no reason to wait.
        if (RHArray(SocialManager::get()->getAllFBFriends()).count() == 0)
            waitForFriends();
    }
    gxLog("***number_friends=%i", friends.count());
    // In the invitation category nothing was fetched, so this leaves the column with the get-more
    // card alone.
    if (friends.count() == 0)
        return addGetMoreFriend();
    pendingCards_ = sortArray(friends, "name");
    // Has to be reset before `callCards`, since `callCard` counts it up for each record.
    nextPendingIndex_ = 0;
    callCards(pendingCards_, "playing");
    schedule(&ScrollingList::loadNextFriendCard);
}

void ScrollingList::callCards(const GxArray* records, const std::string& displayString) {
    for (GxDictionary* record : GxForeach<GxDictionary>(records))
        callCard(record, displayString);
}

void ScrollingList::callCard(GxDictionary* record, const std::string& displayString) {
    if (!record)
        return;
    // Counted before the card is made, so a record that yields no card is passed over and not
    // tried again by `loadNextFriendCard`.
    ++nextPendingIndex_;
    // The number of cards so far is the index of the new one, 0 for the first. It is written
    // before `createCard`, which builds the card from this record.
    RHDict(record).setInt("itemIndex", static_cast<int>(cards_->count()));
    RHDict(record).setString("displayString", displayString);
    CardInterface* card = createCard(record);
    GX_ASSERT(card, "tempCard == nullptr");
    if (!card)
        return;
    placeCard(card, kCardZ);
    // `loadNextFriendCard` adds cards long after `scrollTo` has checked the column, so each new
    // card needs a check of its own.
    card->checkIsOnScreen();
}

CardInterface* ScrollingList::createCard(GxDictionary* record) {
    if (mode_ == Mode::Friends)
        return createFriendCard(record);
    if (mode_ == Mode::Research)
        return ResearchCard::create(record);
    if (mode_ == Mode::Requests)
        return RequestCard::create(record);
    ItemCard* card = ItemCard::create(record);
    if (shownCategory_ == kSkills)
        card->setAsSkill();
    if (shownCategory_ == kRelics)
        card->setAsRelic();
    return card;
}

CardInterface* ScrollingList::createFriendCard(GxDictionary* record) {
    FriendCard* card = FriendCard::createWithCompanyData(record, this);
    if (!card)
        return nullptr;
    // The picks in `selectedFriends_` outlive the cards, so after a refill the new card of a
    // picked friend is clicked on the player's behalf.
    if (holdsFriend(selectedFriends_, card->getFriendData()))
        card->hasBeenClicked();
    const std::string letter = card->getFirstLetter();
    // The exchange stands first so that the letter is stored for every card. Ann, Ben and Bob mark
    // Ann and Ben. The letter survives `emptyAllCard`, so the test for an empty column is what
    // marks the top card when a refill starts with the letter the last one ended on.
    if (std::exchange(lastFirstLetter_, letter) != letter || cards_->isEmpty())
        card->setAsFirstLetterCard();
    return card;
}

void ScrollingList::addGetMoreCard() {
    ItemCard* card = ItemCard::create(RHArray(WorkerManager::get()->getAllItemData()).getDictionaryAt(0));
    placeGetMoreCard(card);
    // Reads the table without a range check; `callAllCard` has made it with `hasRow`.
    card->setAsGetMoreCard(kItemCategories[shownCategory_].cashForOneMore, kItemCategories[shownCategory_].kind);
}

// Goes around `callCard`, so neither "itemIndex" nor `nextPendingIndex_` is touched.
void ScrollingList::placeGetMoreCard(CardInterface* card) {
    card->setScale(1);
    placeCard(card, 0);
}

void ScrollingList::placeCard(CardInterface* card, int zOrder) {
    // `cardNode_` is at scale 0.5 inside the panel, so the panel's height counts double here. With
    // `halfHeight_` at 400 the top is 697, and cards 100 high get their centres at 647, 547 and so
    // on.
    const float top = 2 * halfHeight_ * 0.87f + 1;
    const auto height = static_cast<float>(card->getTextureHeight());
    const float y = top - cardCursor_ - height / 2;
    addAt(cardNode_, card, {0, y}).z(zOrder);
    card->setOriginPositionY(static_cast<int>(y));
    cardCursor_ += height;
    cards_->addObject(card);
}

void ScrollingList::emptyAllCard() {
    // `cards_` is already the new array while the old cards are erased, so nothing that runs
    // meanwhile finds them in the column.
    for (CardInterface* card : GxForeach<CardInterface>(std::exchange(cards_, GxArray::create())))
        card->eraseObject();
    cardCursor_ = 0;
}

void ScrollingList::scrollTo(double y) {
    const auto* first = cards_->at<CardInterface>(0);
    // The furthest scroll puts the last card where the first one started. Cards take up half their
    // texture height in the panel, and all are taken to be as high as the first: ten cards of 100
    // allow 9 * 50 = 450, so 600 becomes 450 and -20 becomes 0. An empty column stays at 0.
    const double lastCardAtTop = first ? static_cast<int>(cards_->count() - 1) * (first->getTextureHeight() / 2) : 0;
    cardNode_->setPositionY(static_cast<float>(std::clamp(y, 0.0, lastCardAtTop)));
    onlyDrawCardOnScreen();
}

void ScrollingList::onlyDrawCardOnScreen() {
    for (CardInterface* card : GxForeach<CardInterface>(cards_))
        card->checkIsOnScreen();
}
