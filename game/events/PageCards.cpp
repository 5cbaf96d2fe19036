/*
 * Turns the data of one button into cards on a page and returns the sprites that are to take taps.
 * addPageCards packs the button, the page and the point into a Slot and passes it to six drawers.
 * Each of them gives null when its card is not asked for or cannot be made, so one button may
 * yield no card or several. The drawers get their sprites and cards from the game's managers and
 * card classes, and shop cards are picked by the name of their kind. Some of this work changes the
 * player's data, so drawing a button is not always a mere reading.
 */
#include "events/PageCards.h"

#include "base/GxNumbers.h"
#include "base/GxTime.h"
#include "campaigns/CampaignManager.h"
#include "collection/CollectionManager.h"
#include "events/EventManager.h"
#include "events/PageLayout.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "research/WorkerComponentCard.h"
#include "social/FriendCard.h"
#include "storage/DiskDataManager.h"
#include "store/ShopCardBuilder.h"
#include "store/ShopCardCar.h"
#include "store/ShopCardCash.h"
#include "store/ShopCardChest.h"
#include "store/ShopCardCoins.h"
#include "store/ShopCardCommercial.h"
#include "store/ShopCardDonuts.h"
#include "store/ShopCardFuel.h"
#include "store/ShopCardMystery.h"
#include "store/ShopCardUpgrades.h"
#include "store/ShopCardWorker.h"
#include "workers/WorkerManager.h"

#include <algorithm>

using namespace PageLayout;

namespace {

constexpr int kSpecialOfferPack = 2;
constexpr int kCardFontSize = 16;

// What each drawer is given: the button's data, the page to add to, and the point for the card's
// middle before any "buttonOffset".
struct Slot {
    RHDict button;
    GxNode* page;
    GxPoint middle;

    float scale(float usual = 1) const { return static_cast<float>(button.getDouble("buttonScale", usual)); }
    /// With the button's offset and scale.
    template <class Node>
    Placed<Node> place(Node* card) const {
        // addAt is called for a null card too, and drawers such as addPictureCard count on getting
        // null back. The scale is touched only when the button names one; otherwise the card keeps
        // the scale it was made with.
        const Placed<Node> placed = addAt(page, card, middle + button.getPoint("buttonOffset"));
        return card && button.hasObject("buttonScale") ? placed.scale(scale()) : placed;
    }
    GxSprite* placeTagged(GxSprite* card) const {
        // applyTag writes to the node it is given, so a null card must not reach it.
        if (card)
            applyTag(card, button);
        return place(card);
    }
};

// ---- Cards of the team, the album and the laboratory

GxSprite* addTeamSlot(const Slot& slot) {
    return slot.placeTagged(WorkerManager::get()->getBattleWorkerBox(slot.button.getInt("battleWorkerBox")));
}

GxSprite* addCollectionCard(const Slot& slot) {
    CollectionManager& album = *CollectionManager::get();
    const int model = slot.button.getInt("collectionSprite");
    // Models count from 1 up to and including the size of the pool: with 40 cars, 0 and 41 give no
    // card.
    if (model < 1 || model > RHDict(album.getCarPool()).count())
        return nullptr;
    return slot.placeTagged(album.getcollectionSpriteForCar(model));
}

GxSprite* addComponentCard(const Slot& slot) {
    const std::string name = slot.button.getString("workerComponent");
    if (name.empty())
        return nullptr;
    const RHDict worker = WorkerManager::get()->getWorkerByName(name);
    const WorkerComponentCard* card = slot.place(WorkerComponentCard::create(slot.page, worker, /*available*/ false));
    // The background takes the taps, so it is returned in place of the card around it.
    return card ? card->getBackground() : nullptr;
}

// ---- A picture with texts on it

GxSprite* pictureOf(const RHDict& button) {
    const std::string image = button.getString("imageName");
    const std::string sprite = button.getString("spriteName");
    // The first source that the button names decides: a published picture, then a worker, then a
    // car. A picture that is named but has not arrived gives null and does not fall through to the
    // other two.
    if (!image.empty() || !sprite.empty()) {
        // With both names given, the image is what must have arrived and the sprite is what is
        // drawn.
        const bool hasArrived = isAvailable(image.empty() ? sprite : image);
        return hasArrived ? Player::get()->getOnlineSprite(sprite.empty() ? image : sprite) : nullptr;
    }
    if (const std::string name = button.getString("workerSprite"); !name.empty()) {
        const RHDict worker = WorkerManager::get()->getWorkerByName(name);
        // An unknown name gives an empty dictionary, for which no sprite is asked.
        return worker.count() > 0 ? WorkerManager::get()->getWorkerSpriteForWorkerData(worker, false) : nullptr;
    }
    const int model = button.getInt("carSprite");
    // Zero stands for no car, so a button without any picture ends here.
    if (model == 0)
        return nullptr;
    const int color = CarLockManager::get()->getMenuColorIndexForCarIndex(model);
    return CarRenderer::get()->renderAvatarOfCar(nullptr, model, color, false, false);
}

std::size_t componentsOf(const RHDict& data, const char* colorKey) {
    return StringUtils::split(data.getString(colorKey), ',').size();
}

void tint(GxSprite* card, const RHDict& data, const char* colorKey) {
    if (!data.hasObject(colorKey))
        return;
    const GxColor4B color = data.getColor4B(colorKey, kNoColor);
    card->setColor(color.rgb());
    // "10,20,30" changes the colour alone and keeps the card's opacity; "10,20,30,128" sets the
    // opacity to 128 as well.
    if (componentsOf(data, colorKey) >= 4)
        card->setOpacity(color.a);
}

GxNode* addCardIcon(GxSprite* card, const RHDict& line) {
    const GxTextAlignment alignment = alignmentOf(line, GxTextAlignment::Center);
    // The same number picks the point on the card and the anchor of the icon. At 0 the icon's left
    // edge meets the card's left edge, at 1 the right edges meet, and 0.5 centres it.
    const float side = alignment == GxTextAlignment::Left ? 0 : alignment == GxTextAlignment::Right ? 1 : 0.5f;
    const GxColor4B color = line.getColor4B("textColor", {255, 255, 255, 255});
    return addAt(card, Player::get()->getOnlineSprite(line.getString("sprite")),
                 ofParent(side, 0.5f) + line.getPoint("textOffset"))
        .anchor(side, 0.5f)
        .color(color.rgb())
        .opacity(componentsOf(line, "textColor") == 4 ? color.a : 255);
}

/// Null without a text.
GxNode* addCardText(GxSprite* card, const RHDict& line) {
    Player& player = *Player::get();
    std::string text = trimmed(line.getLocalizedString("textString"));
    // The countdown is added to the text, so a line without words of its own still shows its time.
    // A length of 2 hours is passed on as 7200 seconds.
    if (line.hasObject("startDate")) {
        const double seconds = line.getDouble("lengthInHours") * kSecondsPerHour;
        text += player.getLocalizedStringForStartDateWithOnlineDate(line.getStartDate(), seconds, {}, false);
    }
    if (text.empty())
        return nullptr;
    const int fontSize = line.getInt("fontSize");
    // The room for the text is the card's own size, enlarged only when the card is scaled up: a
    // scale of 1.5 gives half as much again, while 0.5 still gives the full size.
    GxNode* label = player.getColoredLabelWithString(
        text, card->getContentSize() * std::max(card->getScale(), 1.f), alignmentOf(line, GxTextAlignment::Center),
        static_cast<float>(fontSize > 0 ? fontSize : kCardFontSize), line.getColor3B("textColor", kGxWhite),
        /*shadow*/ true, line.getColor4B("shadowColor", {60, 60, 60, 60}), false, line.getString("fontName"));
    return addAt(card, label, centered() + line.getPoint("textOffset"));
}

GxSprite* addPictureCard(const Slot& slot) {
    // Pictures are stored at twice their shown size, so the scale asked for is half of
    // "buttonScale": 0.8 leads to 0.4. A null picture passes through the chain and is caught by
    // the test below.
    GxSprite* card = slot.place(pictureOf(slot.button)).scale(kPictureScale * slot.scale());
    if (!card)
        return nullptr;
    tint(card, slot.button, "buttonColor");
    for (const RHDict line : GxForeach<GxDictionary>(slot.button.getArray("textPool"))) {
        // A line meant for other players is dropped before it can change the colour of the card.
        if (!EventManager::get()->isDataForCurrentUser(line))
            continue;
        // This colours the whole card and not the line, so of several lines with a colour the last
        // one wins, also over "buttonColor". It works even for a line that draws nothing.
        tint(card, line, "changeButtonColor");
        if (GxNode* node = line.getString("sprite").empty() ? addCardText(card, line) : addCardIcon(card, line)) {
            node->setScale(static_cast<float>(line.getDouble("scale", 1)));
            applyTag(card, slot.button);
        }
    }
    return card;
}

// ---- Cards of the store

/// The kind is "monster:" and its name in the pool.
ShopCardInterface* createMonsterCard(const std::string& kind, int priceInCash) {
    std::vector<std::string> parts = StringUtils::split(kind, ':');
    // A kind without a name after the colon gets an empty one, so parts[1] can be read in any
    // case.
    parts.resize(2);
    gxLog("CARD FOR MONSTER %s", parts[1].c_str());
    const RHDict monsters = RHDict(WorkerManager::get()->getAllMonsterData()).getDictionary("MonsterPool");
    // The entry is copied because a price may be written into it below.
    const RHDict monster = monsters.getDictionaryEx(parts[1]).copy();
    // Zero means that the button sets no price and the one in the pool holds; anything else
    // replaces "PriceInCash" in the first price.
    if (priceInCash != 0)
        monster.getArrayEx("Price").getDictionaryExAt(0).setInt("PriceInCash", priceInCash);
    return monster.count() > 0 ? ShopCardWorker::create(monster) : nullptr;
}

ShopCardInterface* createWorkerCard(int model) {
    const WorkerManager& workers = *WorkerManager::get();
    // The limit itself counts as sold out: with 5 of 5 workers in the category there is no card.
    const bool isSoldOut =
        workers.getNumberOfWorkerSameCategory(model) >= workers.getMaxNumberOfWorkerPerCategory(model);
    return isSoldOut ? nullptr : ShopCardWorker::create(model);
}

ShopCardInterface* createChestCard(int number) {
    const int chests = DiskDataManager::get()->getTreasureData().getArrayEx("ChestPool").count();
    // Chests count from 1, so with 6 in the pool the numbers 1 to 6 give a card and 0 gives none.
    return number >= 1 && number <= chests ? ShopCardChest::create(number) : nullptr;
}

ShopCardInterface* createSpecialOfferCard(const RHDict& offer) {
    Player& player = *Player::get();
    const std::string id = offer.getString("id");
    // The card is asked for by its pack number alone, so the offer has to be stored under its id
    // and made the player's current one before the card is created. Both changes outlast the
    // drawing.
    RHDict(player.getCashFileData())
        .getDictionaryEx("SpecialOffer")
        .setDictionary(id, offer.getDictionary("offerData"));
    player.setSpecialOffer(id);
    return ShopCardCash::create(kSpecialOfferPack);
}

ShopCardInterface* createShopCard(const RHDict& button) {
    const std::string kind = button.getString("cardType");
    const int index = button.getInt("cardIndex");
    // Coins, cash and donuts count their packs from 1 while "cardIndex" counts from 0: index 0
    // asks for pack 1. The saturated sum keeps the largest int from overflowing.
    const int pack = gxSaturatedSum(index, 1);
    // Matched by its beginning, since the monster's name follows in the same string. The kinds in
    // the table must match exactly.
    if (StringUtils::hasPrefix(kind, "monster"))
        return createMonsterCard(kind, button.getInt("priceInCash"));

    using Card = ShopCardInterface*;
    // The entries are functions so that only the matching card is made. Building them all would
    // also carry out the special offer's changes to the player's data.
    const std::pair<const char*, std::function<Card()>> makers[] = {
        {"worker", [&] { return createWorkerCard(index); }},
        {"workerByData", [&] { return ShopCardWorker::create(button.getDictionary("workerData")); }},
        {"car", [&] { return ShopCardBuilder::get()->createShopCardCar(index); }},
        {"fuel", [&] { return ShopCardFuel::create(index); }},
        {"chest", [&] { return createChestCard(index); }},
        {"coins", [&] { return ShopCardCoins::create(pack); }},
        {"cash", [&] { return ShopCardCash::create(pack); }},
        {"specialOffer", [&] { return createSpecialOfferCard(button.getDictionary("specialOffer")); }},
        {"donuts", [&] { return ShopCardDonuts::create(pack); }},
        {"upgrades", [&] { return ShopCardUpgrades::create(index); }},
        {"buildings", [&] { return ShopCardCommercial::create(index); }},
        {"mystery", [&] { return ShopCardBuilder::get()->createShopCardMystery(0); }},
    };
    for (const auto& [name, make] : makers) {
        if (kind == name)
            return make();
    }
    // An unknown kind gives no card, as does a button without a "cardType".
    return nullptr;
}

GxSprite* addShopCard(const Slot& slot) {
    ShopCardInterface* card = createShopCard(slot.button);
    if (!card)
        return nullptr;
    // Stops whatever movement the card began with and turns it back to 0, so that it stands still
    // on the page.
    card->stopAllActions();
    card->setOrbitAngle(0);
    slot.page->addChild(card);
    // The card is on the page even if it has no face; the button then merely gets nothing to tap.
    GxSprite* face = card->getCardSprite();
    if (face) {
        // The face is placed and not the card, at the plain middle: "buttonOffset" and
        // "buttonScale" have no effect on shop cards.
        face->setPosition(slot.middle);
        // Cancels the store's own scale: a factor of 2 gives the face 0.5.
        face->setScale(1 / ShopCardInterface::getScaleFactor());
    }
    return face;
}

// ---- Cards of other players

FriendCard* createFriendCard(const RHDict& button) {
    const std::string kind = button.getString("friendCard");
    const std::string board = button.getString("leaderboard");
    const std::string statistic = button.getString("displayString");
    // This is the key of the text and not its translation, in the same form as "msg_race_points"
    // below.
    const std::string caption = button.getLocalizedReference("displayString");
    const int rank = button.getInt("rankingNumber");
    if (kind == "leaderboard")
        return FriendCard::createForLeaderboard(board, rank, statistic, caption);
    if (kind == "helper")
        return FriendCard::createWithUserId(button.getString("userId"), button.getInt("value"), statistic, caption,
                                            rank);
    // Any other kind gives no card, so the code after this serves race opponents alone.
    if (kind != "tournamentRacer")
        return nullptr;
    // A button that names no board takes the one of the current campaign. Statistic and caption
    // are fixed here, whatever "displayString" says.
    return FriendCard::createForMatchMaking(
        button.hasObject("leaderboard") ? board : CampaignManager::get()->getCurrentCampaignId(), rank, " race points",
        "msg_race_points");
}

GxSprite* addFriendCard(const Slot& slot) {
    gxLog("DRAW FRIEND CARD");
    FriendCard* card = createFriendCard(slot.button);
    if (!card)
        return nullptr;
    card->checkIsOnScreen();
    // Uses addAt directly, so "buttonOffset" is not applied, and the card is scaled to half even
    // when the button gives no "buttonScale".
    addAt(slot.page, card, slot.middle).scale(kPictureScale * slot.scale());
    return card->getBg();
}

} // namespace

std::vector<GxSprite*> addPageCards(const RHDict& button, GxNode* page, GxPoint middle) {
    const Slot slot{button, page, middle};
    // The braces are evaluated from first to last, which fixes the order of drawing and of the
    // result. The drawers behind a test of their key do not check for it themselves; the other
    // three find out on their own whether they are wanted.
    std::vector<GxSprite*> cards{
        button.hasObject("battleWorkerBox") ? addTeamSlot(slot) : nullptr,
        button.hasObject("collectionSprite") ? addCollectionCard(slot) : nullptr,
        addPictureCard(slot),
        addComponentCard(slot),
        addShopCard(slot),
        button.hasObject("friendCard") ? addFriendCard(slot) : nullptr,
    };
    // Takes out the drawers that gave nothing, so callers get a list without nulls, possibly an
    // empty one.
    cards.erase(std::remove(cards.begin(), cards.end(), nullptr), cards.end());
    return cards;
}
