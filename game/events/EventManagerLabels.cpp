/*
 * Builds the nodes that show what an event's consequence gives or changes. One path reads the
 * resources and makes jumping texts that appear one after another in three rotating rows; the
 * other reads demand, image and quality and makes a centred row of arrow labels. Both start from
 * an empty node and use its child count as the running index, so children have to be added in
 * display order. showRewardOn hangs both nodes on one button.
 */
#include "events/EventManager.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingText.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <optional>

namespace {

constexpr float kSecondsBetweenTexts = 0.5f;
/// A text lasts until the third after it appears, so they take three rows in turn.
constexpr int kRowsOfTexts = 3;
constexpr int kRowHeight = 14;
constexpr float kArrowLabelSpacing = 60;
constexpr const char* kImageValues[] = {"Sport", "Confort", "Safety", "Luxury", "Innovation"};

using Tint = std::optional<GxColor3B>;

// The child count before adding gives both the row and the delay: the first text sits at 0 after
// 0.5 seconds, the third at 28 after 1.5, and the fourth returns to 0 after 2.
void addText(GxNode* texts, const std::string& text, const char* icon, Tint tint) {
    const int index = static_cast<int>(texts->getChildCount());
    JumpingText* label = JumpingText::createWithTextDelayed(text, icon, GxPoint(0, kRowHeight * (index % kRowsOfTexts)),
                                                            kSecondsBetweenTexts * static_cast<float>(index + 1));
    if (label && tint)
        label->setColor(*tint);
    texts->addChild(label);
}

// Zero adds no child, so it takes up neither a row nor a half-second wait. Negative amounts are
// shown.
void addAmount(GxNode* texts, int amount, const char* icon, Tint tint = {}) {
    if (amount != 0)
        addText(texts, gxFormatText("%'i", amount), icon, tint);
}

void addThings(GxNode* texts, int count, const std::string& name) {
    if (count != 0)
        addText(texts, gxFormat("+ %i %s", count, name.c_str()), "", GxColor3B{100, 100, 240});
}

// The leading 0.0 makes the whole sum a double, so large counts cannot overflow an int before the
// final conversion. With 1, 2 and 3 in the number fields and two guaranteed loots the result is 8.
int countMysteryCards(const RHDict& resources) {
    const RHDict byData = resources.getDictionary("mysteryCardByData");
    return gxSaturatedInt(0.0 + resources.getInt("mysteryCard") +
                          resources.getDictionaryEx("mysteryCardByIndex").getInt("amount") +
                          byData.getInt("nbOfItems") + byData.getArrayEx("guaranteedLoot").count());
}

} // namespace

GxNode* EventManager::getAllLabelForRessourcesConsequence(GxDictionary* consequence) {
    const RHDict resources = RHDict(consequence).getDictionary("ressources");
    GxNode* texts = GxNode::create();
    addAmount(texts, resources.getInt("coins"), "coinSymbol.png");
    addAmount(texts, resources.getInt("cash"), "cashSymbol.png");
    addAmount(texts, resources.getInt("xp"), "xpSymbol.png");
    addAmount(texts, resources.getInt("donuts"), "donutSymbol.png");
    addAmount(texts, resources.getInt("reputation"), "reputationSymbol.png", GxColor3B{255, 128, 0});
    addAmount(texts, countMysteryCards(resources), "jumpingMysteryCard.png", GxColor3B{255, 0, 252});
    addThings(texts, resources.hasObject("worker") ? 1 : 0, GxLocalize("msg_worker"));
    addThings(texts, resources.getArrayEx("relicPool").count(), GxLocalize("msg_relic"));
    addAmount(texts, resources.getInt("fuel"), "fuelSymbol.png", GxColor3B{255, 127, 0});
    return texts;
}

GxNode* EventManager::getAllLabelForConsequence(GxDictionary* consequence) {
    const RHDict changes = consequence;
    GxNode* labels = GxNode::create();
    const auto add = [&](const char* kind, double change) {
        const int index = static_cast<int>(labels->getChildCount());
        labels->addChild(getLabelConsequence(kind, change > 0), 1, index);
    };

    if (const int demand = changes.getDictionaryEx("generalDemand").getInt("demandChange"))
        add("demand", demand);
    // Kept apart from the sum because opposite changes cancel out: Sport 5 and Luxury -5 add up to
    // 0, yet the label still appears. It then gets the negative arrow, as only sums above 0 count
    // as positive.
    bool imageChanges = false;
    double image = 0;
    for (const char* key : kImageValues) {
        const int change = changes.getDictionaryEx("image").getInt(key);
        imageChanges |= change != 0;
        image += change;
    }
    if (imageChanges)
        add("image", image);
    if (const int quality = changes.getDictionaryEx("quality").getInt("qualityChange"))
        add("quality", quality);

    // Centres the row around 0: three labels stand at -60, 0 and 60, two at -30 and 30. This comes
    // after the adding, since the start depends on their number.
    float x = -kArrowLabelSpacing / 2 * (static_cast<float>(labels->getChildCount()) - 1);
    for (GxNode* label : labels->getChildren()) {
        label->setPositionX(x);
        x += kArrowLabelSpacing;
    }
    return labels;
}

void EventManager::showRewardOn(GxSprite* button, GxDictionary* consequence) {
    if (!button)
        return;
    addAt(button, getAllLabelForConsequence(consequence), centered());
    addAt(button, getAllLabelForRessourcesConsequence(consequence), centered() + GxPoint{0, 10}).scale(2);
}

HDLabelTTF* EventManager::getLabelConsequence(const std::string& kind, bool positive) {
    const GxColor3B color = positive ? kBrightGreen : GxColor3B{255, 120, 105};
    HDLabelTTF* label = GxLabelTTFUtil::create(GxLocalize("lbl_event_change_of_" + kind), 8);
    GxSprite* arrow = addSprite(label, "switchBoxArrow.png", ofParent(1, 0.5f) + GxPoint{6, 0}).shadow();
    // The two moves cancel out, so the endless loop does not drift from its place.
    arrow->runAction(
        GxRepeatForever::create(GxSequence::create({GxMoveBy::create(0.2f, {0, 4}), GxMoveBy::create(0.2f, {0, -4})})));
    GxSpriteExt::makeShadowSprite(label);
    arrow->setColor(color);
    arrow->setRotation(positive ? 90 : -90);
    GxSpriteExt::makeSpriteBlink(label, kGxWhite, color, 8, 0.1f);
    return label;
}
