#include "workers/CategoryPanel.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "collection/CollectionManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "ui/Layout.h"

namespace {

constexpr GxSize kSize{60.5f, 50};
constexpr float kHeaderHeight = 10;
constexpr float kCardScale = 0.25f;
constexpr int kColumns = 2;
constexpr int kTooltipTag = 1000;

/// In the order of `Kind`.
constexpr struct {
    const char *key, *title;
    GxColor3B tint, titleColor, cardTint;
} kLooks[] = {{"strong", "lbl_worker_details_strong", {168, 230, 34}, {255, 255, 0}, {197, 238, 107}},
              {"weak", "lbl_worker_details_weak", {255, 0, 0}, {255, 127, 0}, {255, 94, 94}}};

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
    if (entries.count() == 0 || !initWithPicture("whiteSquare.png"))
        return false;
    setTextureRect({{}, kSize});
    setColor(look.tint);
    setOpacity(78);
    GxSprite* header = addBand(this, {kSize.width, kHeaderHeight}, look.tint, ofParent(0, 1)).anchor(0, 1);
    addLabel(header, GxLocalize(look.title), 16, {1, 0.5f})
        .anchor(0, 0)
        .scale(0.5f)
        .color(look.titleColor)
        .opacity(200)
        .shadow({1, -1}, 200);

    for (int index = 0; index < entries.count(); ++index) {
        GxSprite* card = makeCard(entries_.emplace_back(entries.getStringAt(index)->getText()));
        if (!card)
            continue;
        const GxSize size = card->getContentSize();
        const GxPoint cell(index % kColumns * size.width, -(index / kColumns) * size.height);
        addAt(this, card, ofParent(0, 1) + GxPoint(0, -kHeaderHeight) + cell * kCardScale)
            .anchor(0, 1)
            .scale(kCardScale)
            .color(look.cardTint)
            .tag(index);
    }
    return true;
}

GxSprite* CategoryPanel::makeCard(const std::string& entry) {
    if (!StringUtils::hasPrefix(entry, "chest"))
        return CollectionManager::get()->getcollectionSpriteForCar(StringUtils::parseInt(entry));
    GxSprite* card = GxSprite::createOrEmpty("collectionCardBG.png");
    addSprite(card, "chest2.png", centered()).scale(0.8f);
    addLabel(card, GxLocalize("lbl_worker_details_all"), 15, ofParent(0.15f, 0.875f)).z(1);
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
    card->removeChildByTag(kTooltipTag);
    GxSprite* tooltip = addBand(card, card->getContentSize(), kGxWhite, {0, 0})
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
        const float factor = ++piece < pieces.size() ? static_cast<float>(StringUtils::parseDouble(pieces[piece])) : 0;
        addLabel(tooltip, GxLocalize(name), 16, ofParent(0, y) + GxPoint(2, 0))
            .anchor(0, 0)
            .shrinkToWidth(halfWidth - 3)
            .color({0, 166, 227})
            .shadow();
        addLabel(tooltip, gxFormat("%i%%", gxSaturatedInt(factor * 100)), 16, ofParent(1, y) + GxPoint(-1, 0))
            .anchor(1, 0)
            .shrinkToWidth(halfWidth - 2)
            .color(factor < 1 ? GxColor3B{255, 60, 60} : GxColor3B{70, 195, 37});
    }
}
