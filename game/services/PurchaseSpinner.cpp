/*
 * Puts a turning circle and a text on a sprite while its purchase runs, and takes them off again.
 * Nothing is remembered between calls: the children are found again by their tags.
 */
#include "services/PurchaseSpinner.h"

#include "actions/GxActions.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

constexpr int kSpinnerTag = 500;
constexpr int kTextTag = 400;
constexpr int kBubbleTag = 600;
constexpr float kPlateSize = 34;

} // namespace

void PurchaseSpinner::addTo(GxSprite* sprite) {
    if (!sprite)
        return;
    if (GxNode* wordOnLastPurchase = sprite->getChildByTag(kBubbleTag))
        wordOnLastPurchase->removeFromParent();
    // Grows with the sprite up to double size: a height of 51 gives 1.5, and 68 or more gives 2.
    const float scale = std::min(2.f, sprite->getContentSize().height / kPlateSize);
    GxAction* turning = GxRepeatForever::create(GxRotateBy::create(0.2f, 15));
    GxSprite* spinner = addSprite(sprite, "loadingCircle.png", centered())
                            .z(10)
                            .tag(kSpinnerTag)
                            .scale(scale)
                            .color(kBrightGreen)
                            .run(turning);
    addSprite(spinner, "spinnerPlate.png", centered()).z(-1); // The cash under it is green too.
    const std::string text = GxLocalize("msg_event_upload_connecting");
    if (GxNode* label = Player::get()->displayLoadingOnTopOfSprite(sprite, text, kBrightGreen, 0.5f)) {
        label->setPositionY(-10);
        label->setScale(1);
        const GxSize size = label->getContentSize();
        // The plate is larger than the text, so 100 by 20 gets 128 by 24, and lies behind it.
        addPlate(label, {size.width + 28, size.height + 4}, {12, 20, 40}, centered() + GxPoint{10, 0})
            .opacity(220)
            .z(-1);
    }
}

void PurchaseSpinner::removeFrom(GxSprite* sprite) {
    // The bubble isn't in this list: a word on how the purchase ended outlives the spinner, until
    // the next addTo takes it off.
    for (const int tag : {kSpinnerTag, kTextTag}) {
        if (GxNode* child = sprite ? sprite->getChildByTag(tag) : nullptr)
            child->removeFromParent();
    }
}

void PurchaseSpinner::say(GxSprite* sprite, const char* textKey) {
    GxSprite* bubble = sprite ? CustomerManager::get()->getBubbleContentForText(GxLocalize(textKey), sprite) : nullptr;
    if (!bubble)
        return;
    // By this tag the next addTo finds it.
    bubble->setTag(kBubbleTag);
    bubble->setZOrder(100);
    bubble->setPosition(bubble->getPosition() + GxPoint{0, 50});
    bubble->setScale(1.5f);
}
