/*
 * Draws one entry of the player's items, skills or relics as a card and carries out a tap on it.
 * `init` draws the card and, for a new entry, starts a spin that swaps name and picture until it
 * settles on the real one. The kind, the target and the window are set after `create` and before
 * the tap. A tap either uses the entry, drawing on the pool that matches its kind, or, once
 * `setAsGetMoreCard` has turned the card into an offer, fetches one more.
 */
#include "workers/ItemCard.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "battle/Battle.h"
#include "ext/GxAfter.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "store/StoreCategory.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "ui/ScrollingList.h"
#include "workers/Celebrations.h"
#include "workers/EmployeesMenu.h"
#include "workers/WorkerDetails.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

namespace {

constexpr float kTopOfBand = 235;
constexpr GxPoint kShadowOffset{1, -1};
constexpr std::uint8_t kShadowOpacity = 120;
// Compared with the length in bytes, so in UTF-8 a name with accented or Asian letters gets the
// smaller type at fewer letters. The quantity counts too: "12x " adds four.
constexpr std::size_t kBytesOfALongName = 20;
constexpr int kCashForAnItem = 1;

// The spin of a new entry slows down with each turn.
constexpr float kFirstSpinDelay = 0.05f;
// The delay is multiplied before it is compared. It runs 0.065, 0.0845, 0.110 and so on to 0.530,
// nine turns in about two seconds; the tenth call reaches 0.689, past the last delay, and settles.
constexpr float kSpinSlowing = 1.3f;
constexpr float kLastSpinDelay = 0.65f;

} // namespace

ItemCard* ItemCard::create(GxDictionary* entry) {
    return gxCreate<ItemCard>(entry);
}

ItemCard::ItemCard() : ListCard(kTopOfBand) {}

bool ItemCard::init(GxDictionary* entry) {
    itemData_ = entry;
    gxLog("itemData %s", itemData_.prettyPrint().c_str());
    drawCard();
    // The flag is cleared in the pool's own entry, so the next card made for it doesn't spin.
    // Drawing has to come first, because the spin works on the background and the name label.
    if (itemData_.getInt("isNew") == 1) {
        itemData_.setInt("isNew", 0);
        makeIsNewAnimation();
    }
    return true;
}

int ItemCard::getTextureHeight() const {
    // The background is drawn at scale 2, but its content size is the unscaled one. A picture 30
    // points high gives 61.
    return static_cast<int>(2 * bg_->getContentSize().height + 1);
}

void ItemCard::setTargetWorker(Worker* worker) {
    targetWorker_ = worker;
}

// Drawing

void ItemCard::drawCard() {
    std::string name = itemData_.getLocalizedString("itemName");
    if (const int quantity = itemData_.getInt("quantity"); quantity > 1)
        name = gxFormat("%ix %s", quantity, name.c_str());

    // Everything on the card is a child of this sprite and inherits its scale of 2. Hence the 0.5
    // on the children, which brings them back to their nominal size.
    bg_ = addSprite(this, "rankingCard.png", {0, 0}).scale(2);
    nameLabel_ = addLabel(bg_, name, name.size() >= kBytesOfALongName ? 8 : 10, ofParent(0.2f, 0.65f))
                     .anchor(0, 0.5f)
                     .scale(0.5f)
                     .shadow(kShadowOffset, kShadowOpacity);
    drawEffect(itemData_.getBool("displayConsequence"));
    drawDuration();
    drawPicture();
}

// Replaces the node of the call before, since the spin calls this on each turn. An effect not yet
// revealed shows question marks; an entry without its own text gets a label made from its
// consequence.
void ItemCard::drawEffect(bool revealed) {
    discard(effectNode_);
    const std::string text = itemData_.getLocalizedString("effectString");
    if (!revealed) {
        effectNode_ = addLabel(bg_, "?????", 8, ofParent(0.2f, 0.25f)).anchor(0, 0.5f).scale(0.5f).get();
    } else if (text.empty()) {
        effectNode_ = addAt(bg_, WorkerManager::getAllConsequenceLabel(itemData_.getDictionary("consequence")),
                            ofParent(0.2f, 0.25f));
    } else {
        // The width is doubled because the text is then halved: on a background 200 wide, 400
        // comes out as 200 again.
        effectNode_ = addColoredText(bg_, text, 8, ofParent(0.7f, 0.3f), 2 * bg_->getContentSize().width,
                                     {kTipBlue, true, GxTextAlignment::Left})
                          .scale(0.5f);
    }
}

void ItemCard::drawDuration() {
    const RHDict effect = workerConsequenceOf(itemData_);
    const int seconds = effect.getInt("duration");
    // Neither timed nor permanent means an effect without a duration, which gets no label. When
    // both are set, the seconds win.
    if (seconds == 0 && effect.getInt("isPermanent") == 0)
        return;
    const std::string text = seconds != 0 ? std::to_string(seconds) : GxLocalize("ibi_item_card_duration_permanent");
    HDLabelTTF* label = addLabel(bg_, text, 8, ofParent(1, 0.65f) + GxPoint(-10, 0))
                            .anchor(1, 0.5f)
                            .scale(0.5f)
                            .color({255, 180, 84})
                            .shadow(kShadowOffset, kShadowOpacity);
    if (seconds != 0) {
        addLabel(label, GxLocalize("msg_second_prefix"), 8, ofParent(1, 0) + GxPoint(2, 0))
            .anchor(0, 0)
            .shadow(kShadowOffset, kShadowOpacity);
    }
}

// Also called again after the spin and after a download, so the old picture goes first. An online
// picture takes precedence over a frame from the sprite sheets.
void ItemCard::drawPicture() {
    discard(picture_);
    const Place place = ofParent(0.1f, 0.45f) + GxPoint(0, 1);
    if (const std::string file = itemData_.getString("itemSprite"); !file.empty()) {
        picture_ = addAt(bg_, Player::get()->getOnlineSprite(file), place)
                       .scale(0.5f * static_cast<float>(itemData_.getDouble("scale", 1)));
        // Until the file has arrived, `refreshItemSprite` looks for it once a second.
        if (!DiskDataManager::isFileAvailable(file))
            schedule(&ItemCard::refreshItemSprite, 1);
    } else if (itemData_.hasObject("itemSpriteFrameName")) {
        picture_ = addSprite(bg_, itemData_.getString("itemSpriteFrameName"), place).scale(0.5f);
    }
}

void ItemCard::refreshItemSprite() {
    if (!DiskDataManager::isFileAvailable(itemData_.getString("itemSprite")))
        return;
    // Stopped before drawing, as `drawPicture` starts the check itself if the file is needed.
    unschedule(&ItemCard::refreshItemSprite);
    drawPicture();
}

void ItemCard::setAsGetMoreCard(int price, const std::string& type) {
    const bool isForSkills = type == "skill";
    getMoreType_ = type;
    // The given price counts only for relics. An item costs the fixed amount, and skills cost
    // nothing here because their button leads to the shop.
    price_ = type == "item" ? kCashForAnItem : isForSkills ? 0 : price;
    const char* title = type == "item" ? "btn_item_card_get_item"
                        : isForSkills  ? "btn_item_card_win_more_skills"
                                       : "btn_item_card_get_relic";
    // `create` has already drawn the card as an entry, and may have started a spin or the wait for
    // a picture. Both must end before the children go, or they would go on drawing the entry over
    // the offer.
    stopAllActions();
    unscheduleAllSelectors();
    bg_->stopAllActions();
    bg_->removeAllChildren();
    bg_->setColor({100, 255, 100});
    setZOrder(200);

    nameLabel_ =
        addLabel(bg_, GxLocalize(title), 10, ofParent(0.3f, 0.5f)).scale(0.5f).shadow(kShadowOffset, kShadowOpacity);
    GxSprite* button = addSprite(bg_, "greenButton.png", ofParent(0.8f, 0.5f)).scale(0.5f).attract();
    addSmallStars(button);
    if (isForSkills) {
        addLabel(button, GxLocalize("btn_item_card_get_now"), 8, centered());
        addColoredText(bg_, GxLocalize("lbl_item_card_buy_mystery_cards"), 8, ofParent(0.5f, 0) + GxPoint(0, -15),
                       1.9f * bg_->getContentSize().width)
            .scale(0.5f);
    } else {
        addAt(button, Player::get()->getLabelForRessources("cash", price_), centered()).scale(2).color(kGxWhite);
    }
}

// The spin of a new entry

void ItemCard::makeIsNewAnimation() {
    spinDelay_ = kFirstSpinDelay;
    GxAudio::get()->playEffect("itemSlotArpegio.mp3");
    updateRandomCard();
}

// One turn of the spin, which books the next one itself. The last turn leaves `face` at the card's
// own entry, so the lines after the branch write the real name and reveal the effect if the entry
// allows it.
void ItemCard::updateRandomCard() {
    const RHArray faces = WorkerManager::get()->getAllItemData();
    spinDelay_ *= kSpinSlowing;
    RHDict face = itemData_;
    // Also settles at once when there are fewer than two entries to draw from.
    if (spinDelay_ >= kLastSpinDelay || faces.count() < 2) {
        celebrate();
        drawPicture();
    } else {
        face = faces.getDictionaryAt(static_cast<int>(gxRandomBelow(faces.count() - 1)));
        // The blink gets a quarter of the delay, so it slows down along with the spin.
        GxSpriteExt::makeSpriteBlink(bg_, {64, 64, 64}, kGxWhite, 2, spinDelay_ / 4);
        GxSpriteExt::makeSpriteBlink(nameLabel_, kBrightGold, kGxWhite, 2, spinDelay_ / 4);
        // A face without a frame name leaves the picture of the turn before, while the name still
        // changes.
        if (picture_ && face.hasObject("itemSpriteFrameName"))
            picture_->setDisplayFrame(
                GxSprite::createOrEmpty(face.getString("itemSpriteFrameName"))->getDisplayFrame());
        gxAfter(this, spinDelay_, &ItemCard::updateRandomCard);
    }
    GxSpriteExt::updateShadowedLabelText(nameLabel_, face.getLocalizedString("itemName"));
    drawEffect(face.getBool("displayConsequence"));
}

void ItemCard::celebrate() {
    addSparkles(bg_, centered());
    // Swells by a tenth and ends at 2, the scale at which `drawCard` set the background.
    bg_->runAction(GxSequence::create({GxEase::elasticOut(GxScaleTo::create(0.2f, 2.2f)), GxScaleTo::create(0.1f, 2)}));
    Player::get()->makeRayOfLight2ForSprite(bg_)->setScale(0.5f);
    GxAudio::get()->playEffect("slotMachineMusicalDitty06.mp3");
}

// Use and purchase

bool ItemCard::hasBeenClicked() {
    if (!getIsGetMoreCard())
        return use();
    getMore();
    return true;
}

bool ItemCard::use() {
    // Refreshing the list or closing the menu can remove this card while the method is still
    // running.
    const GxPointer<ItemCard> keptAlive = this;
    GameManager::get()->logGameEvent("ITEMCARD_USED");
    const bool worked = applyAndTakeFromPool();
    // The window may be of either kind, or none; the cast then gives null and its step is skipped.
    if (auto* details = dynamic_cast<WorkerDetails*>(menuSender_.data()))
        details->updateLabelValue(true);
    // A relic that the battle refused leaves the menu open, so that the player can choose again.
    if (auto* employees = dynamic_cast<EmployeesMenu*>(menuSender_.data()); employees && worked) {
        if (auto* list = dynamic_cast<ScrollingList*>(employees->getParent()))
            list->refreshAllCard();
        employees->exitMenu();
    }
    GxAudio::get()->playEffect("spellSound.mp3");
    return worked;
}

bool ItemCard::applyAndTakeFromPool() {
    WorkerManager* workers = WorkerManager::get();
    // The relic flag is asked first here and below, so it outweighs the skill flag if both are
    // set.
    GxArray* pool = isRelic_ ? workers->getRelicPool() : isSkill_ ? workers->getSkillPool() : workers->getItemPool();
    // Not the card's place in the list: a gift reorders the pool, also while the list is open.
    const auto takeOne = [&] {
        workers->removeItemQuantityAtIndex(static_cast<int>(pool->indexOfObject(itemData_.data())), pool);
        Player::get()->setShallSaveWorkerData(true);
    };
    if (!isRelic_) {
        // Applied first and taken afterwards: the index is looked up only once the consequence has
        // run, so changes that it makes to the pool don't lead to the wrong entry.
        workers->applyItemConsequence(itemData_, targetWorker_);
        takeOne();
    } else if (Battle* battle = Player::get()->getCurrentBattleScene()) {
        // A refused relic stays in the pool. Outside a battle a relic is neither applied nor
        // taken, and the result is still true.
        if (!battle->applyItemConsequence(itemData_))
            return false;
        takeOne();
    }
    return true;
}

void ItemCard::getMore() {
    if (getMoreType_ == "item") {
        WorkerManager::get()->addRandomItem();
        GameManager::get()->logGameEvent("ITEMCARD_BOUGHT");
    } else if (getMoreType_ == "relic") {
        WorkerManager::get()->addRandomRelic();
        GameManager::get()->logGameEvent("RELIC_BOUGHT");
    } else {
        // Reached for "skill". Nothing is handed out or logged as bought here, as the purchase is
        // left to the shop.
        Player::get()->openShopOnCategory(kMysteryCardsCategory);
    }
}
