/*
 * Lays out small cards in two columns on a tinted plate, one for each entry of the model's list,
 * and shows an entry's factors over its card when that is tapped. init() keeps the entry texts in
 * entries_ and tags each card with its index there; tap() goes back from tag to text. An entry is
 * text split by colons: first what the card stands for, then up to four factors that the tooltip
 * uses.
 */
#include "workers/CategoryPanel.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "collection/CollectionManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "ui/Plate.h"

namespace {

constexpr float kWidth = 60.5f;
constexpr float kRowHeight = 20;
constexpr float kMargin = 2.5f;
constexpr float kHeaderHeight = 10;
constexpr float kCardScale = 0.25f;
constexpr int kColumns = 2;
constexpr int kTooltipTag = 1000;

/// In the order of `Kind`.
constexpr struct {
    const char *key, *title;
    GxColor3B tint, cardTint;
} kLooks[] = {{"strong", "lbl_worker_details_strong", {63, 174, 73}, {235, 255, 225}},
              {"weak", "lbl_worker_details_weak", {226, 65, 79}, {255, 215, 215}}};

/// In the order of an entry's factors.
constexpr std::pair<const char*, float> kTooltipRows[] = {{"msg_working_point", 0.75f},
                                                          {"lbl_worker_details_stamina_short", 0.525f},
                                                          {"lbl_worker_details_quality_short", 0.3f},
                                                          {"lbl_worker_details_speed_short", 0.05f}};

} // namespace

CategoryPanel* CategoryPanel::create(const RHDict& model, Kind kind) {
    return gxCreate<CategoryPanel>(model, kind);
}

bool CategoryPanel::init(const RHDict& model, Kind kind) {
    const auto& look = kLooks[kind];
    const RHArray entries = model.getArray(look.key);
    if (entries.count() == 0)
        return false;
    // Rounds up, so that an odd last card gets a row: 5 entries make (5 + 1) / 2 = 3 rows and a
    // height of 10 + 60 + 2.5 = 72.5.
    const int rows = (entries.count() + kColumns - 1) / kColumns;
    setContentSize({kWidth, kHeaderHeight + rows * kRowHeight + kMargin});
    addPlate(this, getContentSize(), look.tint, centered(), 4);
    addLabel(this, GxLocalize(look.title), 13, ofParent(0.5f, 1) + GxPoint(0, -kHeaderHeight / 2))
        .scale(0.5f)
        .shrinkToWidth(kWidth - 2 * kMargin)
        .shadow();

    for (int index = 0; index < entries.count(); ++index) {
        // The entry is stored even when no card can be made for it, which keeps the later indices
        // and tags in step.
        GxSprite* card = makeCard(entries_.emplace_back(entries.getStringAt(index)->getText()));
        if (!card)
            continue;
        const GxSize size = card->getContentSize();
        // A last card without a neighbour is centred between the columns: index 4 of 5 gets column
        // 0.5 instead of 0.
        const bool isAloneInRow = index % kColumns == 0 && index + 1 == entries.count();
        const float column = isAloneInRow ? (kColumns - 1) / 2.0f : static_cast<float>(index % kColumns);
        // Cells are measured in unscaled card sizes and count downwards from the top. Index 3 is
        // column 1, row 1, so it lies one card to the right and one down before kCardScale is
        // applied.
        const GxPoint cell(column * size.width, -(index / kColumns) * size.height);
        addAt(this, card, ofParent(0, 1) + GxPoint(kMargin, -kHeaderHeight) + cell * kCardScale)
            .anchor(0, 1)
            .scale(kCardScale)
            .color(look.cardTint)
            .tag(index);
    }
    return true;
}

// Entries that begin with "chest" get a card composed here; the others are read as a number for
// the collection. The result may be null, and init() then leaves a gap.
GxSprite* CategoryPanel::makeCard(const std::string& entry) {
    if (!StringUtils::hasPrefix(entry, "chest"))
        return CollectionManager::get()->getcollectionSpriteForCar(StringUtils::parseInt(entry));
    GxSprite* card = GxSprite::createOrEmpty("collectionCardBG.png");
    addSprite(card, "chest2.png", centered()).scale(0.8f);
    addLabel(card, GxLocalize("lbl_worker_details_all"), 15, ofParent(0.15f, 0.875f)).shrinkToWidth(25).z(1);
    addLabel(card, GxLocalize("lbl_worker_details_chest"), 8, ofParent(0.55f, 0.08f)).z(2);
    return card;
}

void CategoryPanel::tap(const GxTouch& touch) {
    for (int index = 0; index < static_cast<int>(entries_.size()); ++index) {
        auto* card = dynamic_cast<GxSprite*>(getChildByTag(index));
        if (GxSpriteExt::doStandardCheck(card, touch))
            displayDetailsForSprite(card, entries_[index]);
    }
}

void CategoryPanel::displayDetailsForSprite(GxSprite* card, const std::string& entry) {
    gxLog("sprite.tag %i", card->getTag());
    // A tooltip still showing is replaced, so another tap starts its time again. One runs for 0.2
    // + 5 + 0.3 = 5.5 seconds and then removes itself.
    card->removeChildByTag(kTooltipTag);
    GxSprite* tooltip = addPlate(card, card->getContentSize(), kGxWhite, {0, 0}, 6)
                            .anchor(0, 0)
                            .z(1000)
                            .tag(kTooltipTag)
                            .opacity(0)
                            .run(GxSequence::create({GxFadeTo::create(0.2f, 255), GxDelay::create(5),
                                                     GxFadeOut::create(0.3f), GxRemoveSelf::create()}));
    const std::vector<std::string> pieces = StringUtils::split(entry, ':');
    const float halfWidth = card->getContentSize().width / 2;
    std::size_t piece = 0;
    for (const auto& [name, y] : kTooltipRows) {
        // The increment comes first because piece 0 is no factor. "7:1.5:0.5" shows 150% and 50%
        // in the first two rows; the missing factors count as 0 and show 0%.
        const float factor = ++piece < pieces.size() ? static_cast<float>(StringUtils::parseDouble(pieces[piece])) : 0;
        // The two width limits keep name and value apart. On a card 80 wide the name ends at 39 at
        // the latest, and the value starts at 41 at the earliest.
        addLabel(tooltip, GxLocalize(name), 16, ofParent(0, y) + GxPoint(2, 0))
            .anchor(0, 0)
            .shrinkToWidth(halfWidth - 3)
            .color({24, 96, 150});
        addLabel(tooltip, std::to_string(gxSaturatedInt(factor * 100)) + GxLocalize("lbl_percent_sign"), 16,
                 ofParent(1, y) + GxPoint(-1, 0))
            .anchor(1, 0)
            .shrinkToWidth(halfWidth - 2)
            .color(factor < 1 ? GxColor3B{255, 60, 60} : GxColor3B{40, 150, 50});
    }
}
