/*
 * Fills the album one model at a time: displayNextCar advances cursor_, draws a card for each
 * model that isn't hidden, and closes a row once it holds as many cards as rows_ grants it.
 * Heights of rows come from getRowTop, so cardSize_, barHeight_ and rows_ must be set before a
 * card is placed. A tapped card drops its marks as new and then opens either the details or the
 * notice for a locked model. The card's tag carries its model number throughout.
 */
#include "collection/CollectionLayer.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "collection/CarDetailsBox.h"
#include "collection/CollectionCard.h"
#include "collection/DetailBoxBuilder.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingIcon.h"
#include "factory/LayerBuilder.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "ui/Flourishes.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

namespace {

constexpr int kNewLabelTag = 98;
constexpr GxColor3B kTitleColor{255, 236, 150};

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

int modelCount() {
    return static_cast<int>(catalogue().getTotalNumberOfCar());
}

/// The model's entries in the list of those that the player hasn't looked at yet.
std::vector<GxString*> findAmongNewModels(int carIndex) {
    std::vector<GxString*> entries;
    for (GxString* entry : GxForeach<GxString>(Player::get()->getCarCollectionPool())) {
        if (entry->intValue() == carIndex)
            entries.push_back(entry);
    }
    return entries;
}

/// False when the card's model wasn't new.
bool markAsSeen(GxSprite* card) {
    const std::vector<GxString*> entries = findAmongNewModels(card->getTag());
    // The entries were gathered beforehand, because removing from the pool while walking it would
    // upset the iteration. Duplicates go too, or the model would still count as new.
    for (GxString* entry : entries)
        Player::get()->getCarCollectionPool()->removeObject(entry);
    card->getChildByTag(CollectionCard::kPictureTag)->removeChildByTag(MarkTags::kStars);
    card->removeChildByTag(kNewLabelTag);
    Player::get()->setShallSaveCarLockData(true);
    return !entries.empty();
}

void welcomeNewModel(GxSprite* picture) {
    GxSpriteExt::flash(picture);
    Player::get()->makeRayOfLight2ForSprite(picture)->setScale(0.75f);
    if (JumpingIcon* donut = JumpingIcon::create(picture, {100, 40}, JumpingIcon::kDonuts, 1))
        donut->setScale(2);
}

// Counts bytes, so an accented letter can weigh more than one. 15 give size 8, 16 to 19 give 7,
// and 20 or more give 6.
float nameFontSize(const std::string& name) {
    return name.size() < 16 ? 8 : name.size() < 20 ? 7 : 6;
}

/// For a model that has a row to itself: a word and a turning star on each side.
void addHonors(GxSprite* card, bool isBike) {
    constexpr GxColor3B kGrey{200, 160, 110};
    const auto addSide = [card, kGrey](const char* word, float side) {
        addLabel(card, GxLocalize(word), 32,
                 ofParent(0.5f + side / 4, 0.5f) + GxPoint(side * screenSize().width / 4, 0))
            .color(kGrey)
            .scale(0.7f, 1);
        addSprite(card, "stars2.png", ofParent(0.5f + side / 2, 0.5f) + GxPoint(side * 20, 0))
            .color(kGrey)
            .scale(0.5f)
            .run(GxRepeatForever::create(GxRotateBy::create(1, 45)));
    };
    addSide("title_collection_super", -1);
    addSide(isBike ? "title_collection_bike" : "title_collection_car", 1);
}

} // namespace

/// A title takes half a row, above the reward bar of its own row.
float CollectionLayer::getRowTop(int row) const {
    // Only titles of the rows below count, as a row's own title lies above its cards. With cards
    // 100 high and bars 20 high, row 1 has its top at 20 + 120 * 0.5 = 80 and row 2 at 200, or at
    // 260 when row 1 has a title.
    return barHeight_ + (cardSize_.height + barHeight_) * (row + 0.5f * countTitlesUpTo(row - 1) - 0.5f);
}

int CollectionLayer::countTitlesUpTo(int row) const {
    int titles = 0;
    for (; row >= 1; --row)
        titles += rows_.hasTitle(row);
    return titles;
}

void CollectionLayer::drawHeader(int discovered) {
    GxSprite* rim = addPlate(content_, {300, 66}, {246, 197, 131}, {screenSize().width / 2, -47}, 12);
    GxSprite* plate = addPlate(rim, {294, 60}, {44, 88, 140}, centered(), 9.5f);
    const auto addLine = [plate](const std::string& text, float fontSize, float y, GxColor3B color) {
        addLabel(plate, text, fontSize, ofParent(0.5f, y)).shrinkToWidth(280).color(color).shadow();
    };
    addLine(gxFormat("%s %i/%i", GxLocalize("title_collection").c_str(), discovered, modelCount()), 20, 0.75f,
            kGxWhite);
    addLine(GxLocalize("lbl_collection_total_cars_built") + gxFormatText("%'i", catalogue().getTotalNumberOfCarBuilt()),
            11, 0.42f, kTitleColor);
    addLine(GxLocalize(discovered < modelCount() ? "lbl_collection_gotta" : "lbl_collection_complete"), 10, 0.17f,
            kTipBlue);
}

// The cards

/// One model a frame, since each needs its picture rendered.
void CollectionLayer::displayNextCar() {
    // Reached one call after the last model. A last row that isn't full still gets its title here;
    // after a full one, finishRow finds no cards and draws none. The alerts are viewed only now,
    // when the cards have added theirs.
    if (cursor_.nextModel > modelCount()) {
        unschedule(&CollectionLayer::displayNextCar);
        finishRow();
        return viewAllAlert();
    }
    const int model = cursor_.nextModel++;
    const RHDict entry = catalogue().getCarData(model);
    // A hidden model uses up a frame, but neither a place in the row nor a share in the title's
    // count.
    if (entry.getBool("hidden"))
        return;
    drawCard(model, entry);
    ++cursor_.cardsSinceTitle;
    cursor_.discoveredSinceTitle += catalogue().getNumberOfCarBuilt(model) != 0;
    if (++cursor_.cardsInRow == rows_.getSize(cursor_.row))
        finishRow();
}

void CollectionLayer::drawCard(int carIndex, const RHDict& entry) {
    const int rowSize = rows_.getSize(cursor_.row);
    // Centres the row: on a screen 320 wide, three cards 80 wide start at 40, 120 and 200.
    const float x = (screenSize().width - cardSize_.width * rowSize) / 2 + cardSize_.width * cursor_.cardsInRow;
    GxSprite* card = addAt(content_, CollectionCard::createBlank(carIndex), {x, getRowTop(cursor_.row)})
                         .anchor(0, 1)
                         .z(2)
                         .tag(carIndex);
    cards_.emplace_back(card);

    // An override must give its picture CollectionCard::kPictureTag, because markAsNew and
    // markAsSeen find it by that tag.
    GxSprite* picture = initCarSprite(card, carIndex, entry.getInt("menuColorIndex"));
    const std::string name = entry.getLocalizedString("Name");
    CollectionCard::finish(card, carIndex, name, nameFontSize(name), 0.51f);
    if (rowSize == 1)
        addHonors(card, entry.getInt("isBike") != 0);
    if (!findAmongNewModels(carIndex).empty())
        markAsNew(card);
    taps_.add(card, [this, card, picture] { GxSpriteExt::pressButton(picture, [this, card] { validateCard(card); }); })
        .withoutPress();
}

GxSprite* CollectionLayer::initCarSprite(GxSprite* card, int carIndex, int colorIndex) {
    return CollectionCard::addPicture(card, carIndex, colorIndex);
}

void CollectionLayer::markAsNew(GxSprite* card) {
    addAlertType(AlertType::NewModel, card);
    addEdgedLabel(card, GxLocalize("lbl_collection_new"), 12, ofParent(0.8f, 0.875f))
        .shrinkToWidth(cardSize_.width * 0.32f)
        .z(100)
        .tag(kNewLabelTag)
        .color(kBrightGreen)
        .run(GxRepeatForever::create(
            GxSequence::create({GxTintTo::create(0.2f, kGxWhite), GxTintTo::create(0.2f, kBrightGreen)})));

    auto* picture = static_cast<GxSprite*>(card->getChildByTag(CollectionCard::kPictureTag));
    addAt(picture, GxParticleExplosionStars::create(40), centered()).scale(2);
    Player::get()->makeRayOfLight2ForSprite(picture)->setScale(1);
    Placed(Player::get()->makeRotatingStarsForSprite(picture))
        .opacity(200)
        .scale(0.9f)
        ->setBlendFunc({kGxOne, kGxOneMinusSrcAlpha});
}

void CollectionLayer::validateCard(GxSprite* card) {
    const int model = card->getTag();
    // Comes before the lock is checked, so a locked model loses its marks as new too.
    const bool wasNew = markAsSeen(card);
    // A locked model that was built at least once passes this test and shows its details.
    if (catalogue().isCarIndexLocked(model) && catalogue().getNumberOfCarBuilt(model) == 0)
        return addChild(LayerBuilder::get()->createCarIsLocked(model), 2);

    CarDetailsBox* details = DetailBoxBuilder::get()->createCarDetailBox(model);
    if (!details)
        return;
    addChild(details, 100);
    if (wasNew) {
        welcomeNewModel(details->getCarSprite());
        // Alerts are matched by type and height. The cards of one row share their top edge, so the
        // height tells the row and not the model.
        removeAlert({AlertType::NewModel, card->getPosition().y});
    }
}

// The titles

/// A title counts the cards from the title before it to the end of its own row.
void CollectionLayer::finishRow() {
    // Rows without a title leave the counts running: if only the second of two rows of four has a
    // title, it reports a total of 8.
    if (const std::string title = rows_.getTitle(cursor_.row); !title.empty() && cursor_.cardsInRow > 0) {
        displaySetTitleWithString(title, getRowTop(cursor_.row), cursor_.discoveredSinceTitle, cursor_.cardsSinceTitle);
        cursor_.cardsSinceTitle = cursor_.discoveredSinceTitle = 0;
    }
    ++cursor_.row;
    cursor_.cardsInRow = 0;
}

void CollectionLayer::displaySetTitleWithString(const std::string& title, float y, int discovered, int total) {
    gxLog("totalCar %i", total);
    const GxPoint middle{screenSize().width / 2, y + 50};
    GxSprite* bar = addSprite(content_, "setTitleBar.png", middle);
    // At least 1, so that the division below works for an empty picture too. A bar 200 wide on a
    // screen of 320 is stretched by 1.6; one that already fills the screen gets 1.5.
    const float width = std::max(bar->getContentSize().width, 1.0f);
    bar->setScaleX(width < screenSize().width ? screenSize().width / width : 1.5f);

    HDLabelTTF* label = addLabel(content_, title, 24, middle).color(kTitleColor);
    addColoredShadow(label, {18, 78, 104}, {0, -2});
    addLabel(label, gxFormat("%i/%i", discovered, total), 10, ofParent(1, 0) + GxPoint(8, 0))
        .anchor(0, 0)
        .color(kTitleColor)
        .opacity(220);
}
