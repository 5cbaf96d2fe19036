/*
 * Prepares what a card shows of a worker: two lines of name, a score and the figure with his
 * hammer beside him. A description may be a bare model or a record that wraps one, and the name
 * may come from several places; these functions settle both, so that callers needn't care.
 */
#include "workers/WorkerPortrait.h"

#include "customers/CustomerManager.h"
#include "customers/FigureParts.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "graphics/GxSprite.h"
#include "ui/Layout.h"
#include "workers/WorkerManager.h"

WorkerNameLines readWorkerNameLines(const RHDict& description) {
    // Read as text so that an index of 0 also marks a character.
    const bool isCharacter = !description.getString("characterIndex").empty();
    WorkerNameLines lines;
    if (!isCharacter)
        lines = {description.getLocalizedString("title1"), description.getLocalizedString("title2")};
    // A plain worker without a name keeps his two titles.
    if (!isCharacter && !description.hasObject("name"))
        return lines;

    const RHDict look = description.getDictionary("spriteDic");
    // A name in the look wins over the character's name and over the description's own.
    const std::string name = StringUtils::trim(
        look.hasObject("name") ? look.getLocalizedString("name")
        : isCharacter ? CustomerManager::get()->getLocalizedNameForCharacterIndex(description.getInt("characterIndex"))
                      : description.getLocalizedString("name"));
    // Splits at the first blank: "Big Bad Bob" gives "Big" and "Bad Bob". A single word replaces
    // just the first line, so a plain worker's second title stays.
    const std::size_t blank = name.find(' ');
    if (!name.empty())
        lines.first = name.substr(0, blank);
    if (blank != std::string::npos)
        lines.second = StringUtils::trim(name.substr(blank));
    return lines;
}

int computeWfOfDescription(const RHDict& description) {
    return WorkerManager::computeWfForData(
        description.hasObject("workerModelData") ? description.getDictionaryEx("workerModelData") : description);
}

GxPointer<GxNode> takeHammer(const GxSprite* figure) {
    const GxNode* arm = figure->getChildByTag(FigurePart::kLeftArm);
    // The GxPointer holds on to the hammer while it has no parent.
    const GxPointer<GxNode> hammer = arm ? arm->getChildByTag(FigurePart::kHammer) : nullptr;
    if (hammer)
        hammer->removeFromParentAndCleanup(false);
    return hammer;
}

GxNode* standOnCard(GxSprite* card, GxSprite* worker) {
    constexpr float kScale = 1.35f; // Hats mustn't reach the captions.
    const float scale = kScale * worker->getScale();
    addAt(card, worker, ofParent(0.5f, 0.48f) + GxPoint{0, 8}).scale(scale).z(4);
    const GxPointer<GxNode> hammer = takeHammer(worker);
    // Uses the figure's scale so that both match, and a lower z, which puts the hammer behind him.
    return addAt(card, hammer.data(), ofParent(0.95f, 0.38f)).anchor(1, 0).scale(scale).z(2);
}
