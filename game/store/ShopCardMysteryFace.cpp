/*
 * Turns a mystery card face up and draws what it holds. changeTextureToRevealTexture is the way
 * in, both for a flip and for a card revealed earlier: it settles the definition, derives reward_
 * from it, swaps the frame and then draws rarity, reward and button. drawReward hands the larger
 * faces to methods of their own, which share the helpers for pictures, names and the rainbow. All
 * of them hang their parts on cardSprite_, so the new frame must be in place before they run. At
 * the end the record is marked as revealed, and the next tap collects the card.
 */
#include "store/ShopCardMystery.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "services/GameManager.h"
#include "ui/Flourishes.h"
#include "ui/Palette.h"
#include "ui/WebSprite.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace {

using Kind = MysteryReward::Kind;

constexpr float kJackpotTickets = 10'000'000;
constexpr float kWinningTicket = 121'981;
constexpr int kJackpotAfterWin = 1000;
// Caps the row of stars only; the name of the rarity still goes by the full number.
constexpr int kMostStars = 10;

// One step of a scale from amount to picture. The limit is exclusive, and a list must run from low
// to high for pictureOf to find the right step.
struct Heap {
    int below;
    const char* picture;
};
using Heaps = std::vector<Heap>;

const Heaps kCoinHeaps = {
    {1000, "coinsPile.png"}, {5000, "coinsChest.png"}, {20'000, "coinsBank.png"}, {INT_MAX, "coinsMontain.png"}};
const Heaps kCashHeaps = {{10, "smallStackOfCash.png"},
                          {50, "pileOfCash.png"},
                          {250, "boardOfCash.png"},
                          {800, "fatPileOfCash.png"},
                          {INT_MAX, "pyramidOfCash.png"}};
const Heaps kDonutHeaps = {{20, "donutsBox.png"}, {100, "donutsTower.png"}, {INT_MAX, "donutsCart.png"}};
const Heaps kFuelHeaps = {{31, "fuelBottle.png"}, {100, "fuel2Bottle.png"}, {INT_MAX, "fuel3bottle.png"}};

// The search leaves out the last entry, so when no limit fits, it ends on that entry and the
// result can always be dereferenced. This needs a list that isn't empty. For example, 999 coins
// give "coinsPile.png", while 1000 are no longer below the first limit and give "coinsChest.png".
const char* pictureOf(const Heaps& heaps, int amount) {
    return std::find_if(heaps.begin(), heaps.end() - 1, [=](const Heap& heap) { return amount < heap.below; })->picture;
}

// The order is part of the data: a part's reward value counts from 1 into this table, so 1 is the
// engine and 4 the wheels. Moving a row would change what existing cards show.
const struct {
    std::string (CarLockManager::*picture)(int);
    const char* nameKey;
} kParts[] = {{&CarLockManager::getEngineSpriteNameFor, "msg_engine"},
              {&CarLockManager::getChassisSpriteNameFor, "msg_frame"},
              {&CarLockManager::getPanelSpriteNameFor, "msg_panel"},
              {&CarLockManager::getWheelsSpriteNameFor, "msg_wheel"}};

// The kinds with a caption of their own are the ones for which collect() leaves the menu, so a new
// kind of that sort belongs in both places.
std::string useCaptionOf(Kind kind) {
    switch (kind) {
    case Kind::Car:
        return GxLocalize("btn_shop_mystery_use_now");
    case Kind::Zombies:
        return GxLocalize("btn_shop_mystery_unleash");
    case Kind::GoldenShower:
        return GxLocalize("btn_shop_mystery_start_now");
    default:
        return GxLocalize("btn_shop_mystery_collect");
    }
}

} // namespace

void ShopCardMystery::changeTextureToRevealTexture() {
    const RHArray shipped = Player::get()->getAllMysteryCardData();
    gxLog("Mystery Card Index : %i / %i", mysteryCardIndex_, shipped.count());
    // Card indices count from 1. One outside the shipped list, such as a saved index beyond its
    // end, becomes 1 and shows the first card.
    if (mysteryCardIndex_ < 1 || mysteryCardIndex_ > shipped.count())
        mysteryCardIndex_ = 1;
    // A card made from its own definition keeps it; otherwise index 7 reads entry 6 of the shipped
    // list.
    if (cardData_.isNull())
        cardData_ = shipped.getDictionaryAt(mysteryCardIndex_ - 1);
    // Needs cardData_ settled, and has to come before the drawing and the caption, which both read
    // reward_.
    reward_ = MysteryReward::ofDefinition(cardData_);
    record_.removeKeys({MysteryReward::kJackpotKey});

    // Without this the next tick of the animation would put a frame of the back over the face.
    stopAnim();
    setFrame(GxSprite::createOrEmpty("shopCardCar.png"), getScaleFactor(), 1, 15);
    drawRarity();
    drawReward();
    addUseButton(useCaptionOf(reward_.kind));
    markCardasRevealed();
}

void ShopCardMystery::markCardasRevealed() {
    // From now on hasBeenSelected collects the card instead of flipping it.
    isRevealed_ = true;
    // Kept in the player's record so that checkIsRevealed shows the face at once when the card is
    // built again.
    record_.setInt(MysteryReward::kRevealedKey, 1);
    Player::get()->setShallSavePlayerData(true);
}

// ---- Rarity

/// A rarity is a number, or a text with a number of stars beside it.
void ShopCardMystery::drawRarity() {
    // Without an entry the rarity is 1. The value 0 stands for a text, which brings its own name
    // and its own "stars"; a number such as 3 gives both "title_rarity3" and three stars.
    const int rarity = cardData_.getInt("rarity", 1);
    const std::string name =
        rarity == 0 ? cardData_.getLocalizedString("rarity") : GxLocalize(gxFormat("title_rarity%d", rarity));
    drawStars(std::min(rarity == 0 ? cardData_.getInt("stars") : rarity, kMostStars));
    addLabel(cardSprite_, name, 12, {std::floor(0.9f * size_.width), std::floor(0.75f * size_.height + 2)})
        .anchor(1, 0.5f)
        .shrinkToWidth(0.8f * size_.width)
        .color(kBrightGreen)
        .shadow();
}

void ShopCardMystery::drawStars(int count) {
    // The stars share a stretch of 30 units however many there are: 3 stand 10 apart, 10 stand 3
    // apart and overlap. A count of 0 skips the loop and with it the division.
    for (int star = 0; star < count; ++star)
        addSprite(cardSprite_, "stars2.png", {size_.width - 20 - 30.0f * star / count, 0.9f * size_.height})
            .color({255, 209, 0})
            .shadow({4, -4})
            .scale(0.25f)
            .rotation(35);
}

// ---- What all faces are made of

Placed<GxSprite> ShopCardMystery::addPicture(GxSprite* picture, float height) {
    // Anchored at the bottom centre, so the height is where the foot of the picture stands and
    // pictures of different sizes share a base line.
    return addAt(cardSprite_, picture, ofParent(0.5f, height)).anchor(0.5f, 0);
}

// The z of 101 keeps the name in front of the pictures, which go up to 100 for skills and workers.
Placed<HDLabelTTF> ShopCardMystery::addName(const std::string& name) {
    const auto label = addLabel(cardSprite_, name, 16, ofParent(0.5f, 0.7f) + GxPoint{0, -3});
    addColoredShadow(label, {22, 41, 74});
    return label.scale(0.6f).shrinkToWidth(0.85f * size_.width).color({255, 236, 150}).z(101);
}

Placed<GxNode> ShopCardMystery::addModelName(const std::string& name, Place place) {
    return addColoredText(cardSprite_, name, 8, place, 0.85f * size_.width,
                          {{255, 236, 150}, true, GxTextAlignment::Center, {22, 41, 74, 255}})
        .z(101);
}

// The clouds are children of the rainbow and are scaled along with it, so their 3 comes to 1.2 on
// the card. Their negative z puts them behind it.
Placed<GxSprite> ShopCardMystery::addRainbow(float height) {
    const auto rainbow = addPicture(GxSprite::createOrEmpty("rainbow.png"), height).scale(0.4f);
    addSprite(rainbow, "skyCloud1.png", ofParent(0.2f, 1) + GxPoint{0, 5}).scale(3).z(-1);
    addSprite(rainbow, "skyCloud1.png", ofParent(0.8f, 1) + GxPoint{0, -5}).scale(3).z(-1);
    return rainbow;
}

// ---- The faces

void ShopCardMystery::drawReward() {
    // The text may be stored under the plain key or under its localized form. With neither, the
    // line is a single space.
    const auto lineOf = [&](const char* key) {
        return cardData_.hasObject(key) || cardData_.hasObject(GxLocalizedKey(key)) ? cardData_.getLocalizedString(key)
                                                                                    : " ";
    };
    const int value = reward_.value;
    switch (reward_.kind) {
    case Kind::None:
        return;
    case Kind::Coins:
        return drawAmount(GxLocalize("msg_coins"), pictureOf(kCoinHeaps, value));
    case Kind::Cash:
        if (gxRandomFraction() * kJackpotTickets == kWinningTicket)
            drawJackpot();
        // Reads reward_.value again because drawJackpot may just have replaced it; the copy in
        // `value` would still hold the smaller prize from the definition.
        return drawAmount(GxLocalize(reward_.value == 1 ? "lbl_shop_mystery_cash" : "title_car_shop_cash"),
                          pictureOf(kCashHeaps, reward_.value));
    case Kind::Donuts:
        return drawAmount(GxLocalize("msg_donuts"), pictureOf(kDonutHeaps, value));
    case Kind::Fuel:
        return drawAmount(GxLocalize("msg_fuel"), pictureOf(kFuelHeaps, value));
    case Kind::Xp:
        return drawXp();
    case Kind::Items:
        addLines(GxLocalize("lbl_shop_mystery_booster"), GxLocalize("lbl_shop_mystery_items"), 8);
        addPicture(GxSprite::createOrEmpty("freeItems.png"), 0.22f).z(8);
        // The count, such as "3X", is anchored at its left end and starts a tenth of the way
        // across, so it grows to the right and not over the edge.
        addName(gxFormat("%iX", value)).anchor(0, 0.5f)->setPositionX(0.1f * size_.width);
        return;
    case Kind::Skill:
        addLines(GxLocalize("lbl_shop_mystery_skill"), GxLocalize("lbl_shop_mystery_item"));
        addPicture(WorkerManager::get()->getSpriteForSkillItemIndex(value)).scale(1.5f).z(100);
        // An item without a name still gets its picture and lines.
        if (const GxString* name = WorkerManager::get()->getLocalizedNameForSkillItemIndex(value))
            addName(name->getText());
        return;
    case Kind::Worker:
        return drawWorker();
    case Kind::Car:
        return drawCar();
    case Kind::Part:
        return createFreePartTexture();
    case Kind::GoldenShower:
        return drawGoldenShower();
    case Kind::Zombies:
        addLines(GxLocalize("lbl_shop_mystery_crazy"), GxLocalize("msg_event"), 8);
        addPicture(GxSprite::createOrEmpty("zombieCard.png"), 0.22f).z(8);
        return;
    case Kind::Consequence:
        addLines(lineOf("line1"), lineOf("line2"));
        addPicture(WebSprite::create(cardData_.getString("revealGfx")));
        return;
    }
}

void ShopCardMystery::drawAmount(const std::string& unit, const char* picture) {
    addLines(gxFormatText("%'i", reward_.value), unit);
    addPicture(GxSprite::createOrEmpty(picture));
}

// Puts the jackpot in place of the card's own amount. It runs before drawAmount, which then shows
// the new value, and collect() later grants the same reward_.
void ShopCardMystery::drawJackpot() {
    Player& player = *Player::get();
    GameManager::get()->logGameEvent("JACKPOT_WIN");
    // The jackpot must be read before it is set back to 1000 below, or the player would win just
    // that.
    reward_.value = player.getJackpotValue();
    record_.setInt(MysteryReward::kJackpotKey, reward_.value);
    player.setJackpotValue(kJackpotAfterWin);
    addLabel(cardSprite_, GxLocalize("lbl_shop_mystery_jackpot"), 8, ofParent(0.5f, 1) + GxPoint{0, -30})
        .color(kBrightGreen)
        .scale(0.75f)
        .shadow();
    player.makeRayOfLight2ForSprite(cardSprite_);
}

void ShopCardMystery::drawXp() {
    const std::string amount = gxFormatText("%'i", reward_.value);
    addLines(amount, GxLocalize("lbl_hud_expirience_upper"));
    addRainbow(0.26f);
    GxSprite* label = addLabel(cardSprite_, amount, 16, ofParent(0.5f, 0.58f) + GxPoint{-5, 0}).z(10);
    addColoredShadow(label, {0, 149, 194});
    label->setColor({0, 228, 255});
    // Hung on the label's lower right corner, so the symbol follows the amount however wide it is.
    addSprite(label, "xpSymbol.png", ofParent(1, 0)).anchor(0, 0);
}

void ShopCardMystery::drawGoldenShower() {
    addLines(GxLocalize("lbl_shop_mystery_gold_shower_line1"), GxLocalize("lbl_shop_mystery_gold_shower_line2"));
    // The face is stacked by z: rainbow 10, clover 11, coins 12, rider 13. The clover turns 10
    // degrees in 0.2 seconds, which makes a full turn in 7.2 seconds.
    addRainbow(0.36f).z(10);
    addSprite(cardSprite_, "fourLeaf.png", centered())
        .color(kBrightGreen)
        .z(11)
        .run(GxRepeatForever::create(GxRotateBy::create(0.2f, 10)));
    for (const float across : {0.3f, 0.7f})
        addSprite(cardSprite_, "coinsPile.png", ofParent(across, 0.25f)).anchor(0.5f, 0).scale(0.6f).z(12);
    addPicture(GxSprite::createOrEmpty("saintPatrickWheeling.png")).scale(1.5f).z(13).shadow();
}

void ShopCardMystery::drawWorker() {
    gxLog("CARD DATA %s", cardData_.prettyPrint().c_str());
    addLines(GxLocalize("lbl_shop_mystery_super"), GxLocalize("lbl_shop_mystery_worker"));
    WorkerManager& workers = *WorkerManager::get();
    GxSprite* picture = nullptr;
    // A worker described in the definition brings both sprite and name along. Otherwise
    // reward_.value picks one from the worker data, and its "characterIndex" leads to the picture
    // and to the name, so the two always belong together.
    if (const RHDict worker = cardData_.getObject<GxDictionary>("worker"); !worker.isNull()) {
        picture = workers.generateWorkerSpriteForDic(worker.getDictionary("spriteDic"));
        addName(worker.getLocalizedString("name"));
    } else {
        const RHDict model = RHDict(workers.getAllWorkerData()).getWorkerDictionary(reward_.value);
        picture = workers.getWorkerSpriteForCharacterIndex(model.getInt("characterIndex"));
        addName(CustomerManager::get()->getLocalizedNameForCharacterIndex(model.getInt("characterIndex")));
    }
    addAt(cardSprite_, picture, ofParent(0.5f, 0.44f) + GxPoint{0, 2}).anchor(0.5f, 0.5f).scale(1.3f).z(100);
}

void ShopCardMystery::drawCar() {
    addLines(GxLocalize("lbl_shop_mystery_bonus_car_line1"), GxLocalize("lbl_shop_mystery_bonus_car_line2"));
    CarLockManager& catalogue = *CarLockManager::get();
    const int model = reward_.value;
    GxSprite* avatar = CarRenderer::get()->renderAvatarOfCar(
        nullptr, model, catalogue.getMenuColorIndexForCarIndex(model), false, false);
    // Multiplies the scale the renderer has already given the avatar; setting 0.85 outright would
    // lose it.
    addAt(cardSprite_, avatar, centered() + GxPoint{0, -14}).anchor(0.5f, 0.5f).scale(0.85f * avatar->getScale());
    addModelName(catalogue.getLocalizedCarNameForIndex(model)->getText(), ofParent(0.5f, 0.65f));
}

// Kept apart from createFreePartTexture, which is virtual, so an override can draw another picture
// under the same lines.
void ShopCardMystery::addPartLines() {
    addLines(GxLocalize("lbl_shop_mystery_secret_part_line1"), GxLocalize("lbl_shop_mystery_secret_part_line2"));
}

void ShopCardMystery::createFreePartTexture() {
    addPartLines();
    // This picture and title remain when the reward value names none of the four parts.
    std::string picture = "newVidadOdore_engine";
    std::string title = GxLocalize("lbl_car_data_name_bendy_coupe");
    // Guards the table access below: only 1 to 4 are let through. The cast avoids comparing a
    // signed value with an unsigned size, where a negative one would count as huge.
    if (reward_.value >= 1 && reward_.value <= static_cast<int>(std::size(kParts))) {
        CarLockManager& catalogue = *CarLockManager::get();
        // Value 2 reads row 1, the chassis. The row's member pointer is then called for the model
        // in "carIndex", so picture and title speak of the same car.
        const auto& part = kParts[reward_.value - 1];
        const int model = cardData_.getInt("carIndex");
        picture = (catalogue.*part.picture)(model);
        title = catalogue.getLocalizedCarNameForIndex(model)->getText() + " " + GxLocalize(part.nameKey);
    }
    addSprite(cardSprite_, picture, ofParent(0.5f, 0.4f));
    addModelName(title, ofParent(0.5f, 0.6f));
}
