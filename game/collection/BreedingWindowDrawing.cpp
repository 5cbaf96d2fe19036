/*
 * Draws the breeding window and changes its picture between choosing, waiting and the result.
 * makeCard builds the lasting parts once; the slots, the centre button, the time display and the
 * tip are thrown away and made again as the state changes. displayTimeLabel and resetInterface
 * belong together: the first raises the question marks and starts their strobe, the second undoes
 * both. Most sizes are given in the box's own coordinates, which appear doubled on screen. What
 * can be tapped follows from the parents and the breeding state kept by the window's other half.
 */
#include "collection/BreedingWindow.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "customers/CloseUp.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "graphics/GxLayerGradient.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "store/ShopCardBuilder.h"
#include "store/ShopCardCar.h"
#include "ui/Flourishes.h"
#include "ui/Palette.h"
#include "ui/Plate.h"
#include "ui/RHCloseButton.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr GxColor3B kBandColor{28, 50, 90};
constexpr GxColor3B kHeartColor{245, 105, 160};
constexpr GxColor3B kMarkColor{240, 118, 43};

constexpr std::uint8_t kShadowOpacity = 80;
constexpr int kGuideCharacter = 4;
/// Any larger, and his hat hides the right parent.
constexpr float kGuideScale = 3.5f;

GxPoint guidePlace(const GxNode& box) {
    // Half of the width beyond 480 is added, so the guide keeps his distance from the centred box:
    // on a screen 568 wide he stands 44 further right.
    return {box.getContentSize().width * 2.45f + (screenSize().width - 480) / 2, 105};
}

void addParent(GxSprite* slot, int carIndex, bool isRight) {
    const int color = CarLockManager::get()->getMenuColorIndexForCarIndex(carIndex);
    addAt(slot, CarRenderer::get()->renderAvatarOfCar(nullptr, carIndex, color, false, false),
          ofParent(isRight ? 0.58f : 0.48f, 0.53f))
        .shadow()
        .scale(isRight ? -0.5f : 0.5f, 0.5f)
        .shrinkToWidth(slot->getContentSize().width * 0.75f);
}

void nudge(GxNode* node, GxPoint offset) {
    // The second move is the exact opposite of the first, so the node ends where it began.
    node->runAction(GxSequence::create({GxMoveBy::create(0.2f, offset), GxMoveBy::create(0.2f, -offset)}));
}

} // namespace

// What is always there

void BreedingWindow::makeCard() {
    drawDarkBg();
    // Because of this scale, a label of size 16 inside the box is given scale 0.5 to appear at 16.
    // The floor keeps the centre on a whole vertical coordinate.
    box_ = addSprite(this, "dialogBox2.png", {screenSize().width / 2, std::floor(screenSize().height * 0.46f)})
               .scale(2)
               .softShadow();
    const GxSize size = box_->getContentSize();
    GxSprite* titleBar = addPlate(box_, {size.width - 8, size.height * 0.12f}, kBandColor,
                                  {size.width / 2, std::floor(size.height * 0.9f) + 1.5f});
    titleLabel_ = addLabel(titleBar, GxLocalize("title_car_breeding"), 16, centered()).scale(0.5f);
    showHint();
    makeBreedSlotForCar(leftBreedCar_, Slot::Left);
    makeBreedSlotForCar(rightBreedCar_, Slot::Right);
    drawHeartSquare();

    RHCloseButton* close = RHCloseButton::create(this, kUsualTouchPriority);
    closeButton_ = addAt(box_, close, ofParent(1, 1) + GxPoint(-12, -11.5f)).z(10).scale(0.7f);
    // Applies the same rule as canExit, and also refuses while the window doesn't accept touches.
    close->setTouchPredicate([this](const GxTouch&) { return canExit() && acceptsTouches(); });

    taps_
        .add(titleLabel_,
             [] {
                 CarLockManager::get()->unlockAllCar();
                 CarLockManager::get()->buildOneOfAll();
             })
        .when([] { return Player::get()->cheatAreOn(); })
        .withoutPress();
}

void BreedingWindow::showHint() {
    // Called again after each breeding, since the result may have been the last one and the text
    // then changes.
    discard(hintLabel_);
    hintLabel_ = addLabel(box_, GxLocalize(isEveryPairBred() ? "msg_breeding_all_bred" : "msg_breeding_window_hint"), 8,
                          ofParent(0.5f, 0.81f))
                     .scale(0.5f)
                     .color({201, 244, 255});
}

void BreedingWindow::drawDarkBg() {
    addChild(GxLayerGradient::create({1, 1, 1, 255}, {1, 1, 1, 50}), -1);
}

void BreedingWindow::drawHeartSquare() {
    heartSquare_ = addPlate(box_, {47, 42}, kHeartColor, ofParent(0.5f, 0.58f), 7);
    addSprite(heartSquare_, "breedNest.png", centered());
    const auto addMark = [this](float x, float y) { return addLabel(heartSquare_, "?", 24, ofParent(x, y)); };
    // The three marks live as long as the heart square; later steps move and recolour them but
    // don't make new ones.
    centreMark_ = addMark(0.5f, 0.46f).scale(0.8f).color(kMarkColor);
    leftMark_ = addMark(0.15f, 0.55f).scale(0.6f).color({255, 200, 225}).rotation(-20);
    rightMark_ = addMark(0.85f, 0.55f).scale(0.6f).color({255, 200, 225}).rotation(20);
}

void BreedingWindow::setTitle(const std::string& title) {
    GxSpriteExt::updateShadowedLabelText(titleLabel_, title);
}

// The parents

/// Takes the place of the slot that was there. Model 0 gives an empty one.
void BreedingWindow::makeBreedSlotForCar(int carIndex, Slot slot) {
    const bool isRight = slot == Slot::Right;
    // A reference to the member itself, so discarding the old slot and storing the new one both
    // reach the right field.
    GxWeakRef<GxSprite>& frame = isRight ? rightSlot_ : leftSlot_;
    discard(frame);
    frame = addSprite(box_, "breedSlot.png", ofParent(isRight ? 0.8f : 0.2f, 0.58f))
                .flipX(isRight)
                .shadow({isRight ? -1 : 1, -1}, kShadowOpacity);
    // The shadow is a child with a flip of its own. It exists once shadow() has run above, and
    // without this it would keep the unmirrored outline on the right side.
    static_cast<GxSprite*>(frame->getChildByTag(GxSpriteExt::kShadowTag))->setFlipX(isRight);

    const GxPoint outwards{isRight ? 3 : -3, 0};
    const std::string name = carIndex >= 1 ? CarLockManager::get()->getLocalizedCarNameForIndex(carIndex)->getText()
                                           : GxLocalize(isRight ? "lbl_breeding_second_car" : "lbl_breeding_first_car");
    addLabel(frame, name, 8, ofParent(0.5f, 0.92f) + outwards)
        .scale(0.5f)
        .shrinkToWidth(frame->getContentSize().width - 7)
        .color(kBrightGold)
        .z(1);

    // The right slot opens after the left parent is chosen, because its list of partners depends
    // on that parent. Until then its button is dimmed and no tap is registered.
    const bool canChoose = (!isRight || leftBreedCar_ != 0) && !isEveryPairBred();
    if (carIndex >= 1) {
        addParent(frame, carIndex, isRight);
    } else {
        const auto button = addSprite(frame, "greenButton.png", centered() + outwards).scale(0.5f).z(1);
        const auto caption = addLabel(button, GxLocalize("lbl_breeding_select_car"), 16, centered()).scale(0.5f);
        caption.shrinkToWidth(button->getContentSize().width - 8);
        canChoose ? button.attract() : button.opacity(100);
    }
    // The slots aren't redrawn when a breeding starts here, so the condition looks at the present
    // state and closes them for the wait.
    if (canChoose)
        taps_.add(frame, [this, slot] { makeSelectCard(slot); }).when([this] { return !isBreeding(); });
}

void BreedingWindow::makeCenterButton(Offer offer) {
    const bool starts = offer == Offer::Start;
    setTitle(GxLocalize(starts ? "btn_breeding_start" : "btn_breeding_finish"));
    discard(centreButtonNode_);
    // The button and its labels share this node, so the attracting animation scales them together
    // and one discard removes them all.
    centreButtonNode_ = addAt(box_, GxNode::create(), ofParent(0.5f, 0.315f)).z(2);
    centreButton_ = addSprite(centreButtonNode_, "greenButton.png", {0, 0}).scale(0.55f, 0.65f);
    const float height = centreButton_->getContentSize().height;
    // The start button has a price below its caption, so the caption is moved up to make room; the
    // other offer has a single centred line.
    addLabel(centreButtonNode_, GxLocalize(starts ? "btn_breed_now" : "btn_finish_now"), 8,
             {0, starts ? height * 0.15f : 0})
        .scale(0.5f);
    Player::get()->makeButtonScaleToAttract(centreButtonNode_);

    if (starts) {
        // The price is fixed when the button is made, so the button has to be made after both
        // parents are set. 0, as in the tutorial, is shown as a word without the coin.
        const int coins = getBreedPrice();
        const std::string text = coins > 0 ? gxFormatText("%'i", coins) : GxLocalize("msg_free");
        GxNode* price =
            addLabel(centreButtonNode_, text, 8, {coins > 0 ? 3.0f : 0, height * -0.1f}).scale(0.8f).shadow();
        if (coins > 0)
            addSprite(price, "coinSymbol.png", ofParent(0, 0.5f) + GxPoint(-3, 0)).anchor(1, 0.5f).shrinkToWidth(9);
        // Goes without the usual press, because payForBreeding plays it itself once the coins are
        // paid.
        taps_.add(centreButton_, &BreedingWindow::payForBreeding).withoutPress().rank(-1);
    } else {
        taps_.add(centreButton_, &BreedingWindow::offerSpeedUp)
            .when([this] { return !tutorialMenu_; })
            .withoutPress()
            .rank(-1);
    }
}

void BreedingWindow::showPairIsUsedUp() {
    const std::string text = GxLocalize("msg_breeding_combination_bred");
    // There may be no bubble, and then nothing is shown. Otherwise it is raised by half the
    // button's height.
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(text, centreButton_)) {
        bubble->setPositionY(bubble->getPosition().y + centreButton_->getContentSize().height / 2);
        bubble->setScale(1.5f);
    }
}

// The wait

void BreedingWindow::displayTimeLabel() {
    const Place place = ofParent(0.5f, 0) + GxPoint(0, 4);
    progressBarBack_ = addSprite(heartSquare_, "loadBarBack.png", place).scale(0.75f, 0.9f).z(4);
    progressBar_ = addSprite(progressBarBack_, "loadBar.png", {0, 0}).anchor(0, 0);
    addEdgedLabel(progressBarBack_, GxLocalize("lbl_ready_in"), 8, ofParent(0.5f, 1))
        .anchor(0.5f, 0)
        .scale(0.66f, 0.55f)
        .z(100);
    // The text is a filler: watchBreeding goes on to computeRemainingTime, which puts in the real
    // time.
    timeLabel_ = addLabel(heartSquare_, "15", 8, place).scale(0.6f).z(10).color(kBandColor);
    // Shifts the marks relative to where they are, so each rise needs exactly one matching fall in
    // resetInterface.
    raiseQuestionMarks(1);
    Player::get()->makeStrobeAction(centreMark_, kMarkColor, kHeartColor);
}

void BreedingWindow::showRemainingTime(const std::string& text) {
    GxSpriteExt::updateShadowedLabelText(timeLabel_, text);
    const double elapsed = PlatformInterface::getCurrentTime() - startDate_;
    // After 150 of 600 seconds the bar is a quarter full. A length of 0, left by skipTime, counts
    // as full and avoids a division by zero, and the clamp covers a clock that was set back before
    // the start.
    const double fill = breedingLength_ > 0 ? std::clamp(elapsed / breedingLength_, 0.0, 1.0) : 1;
    const GxSize size = progressBarBack_->getContentSize();
    // Cuts the picture to its left part instead of scaling it, so the drawing isn't squeezed while
    // the bar is short.
    GxSpriteExt::setTextureRectForUpscaled(progressBar_, {0, 0, size.width * fill, size.height});
}

void BreedingWindow::raiseQuestionMarks(float direction) {
    // The centre mark moves by 2 and the outer ones by 5; direction 1 lifts them and -1 brings
    // them back.
    for (const auto& [mark, points] : {std::pair{centreMark_.data(), 2}, {leftMark_.data(), 5}, {rightMark_.data(), 5}})
        mark->setPositionY(mark->getPosition().y + direction * points);
}

/// Back to two empty slots.
void BreedingWindow::resetInterface() {
    // The strobe would go on after the wait and may stop between two colours, so the colour is set
    // again as well.
    centreMark_->stopAllActions();
    centreMark_->setColor(kMarkColor);
    raiseQuestionMarks(-1);
    // The bar and its caption are children of this sprite and go with it; the time label hangs on
    // the heart square and is discarded by itself.
    discard(progressBarBack_);
    discard(timeLabel_);
    discard(centreButtonNode_);
    makeBreedSlotForCar(0, Slot::Left);
    makeBreedSlotForCar(0, Slot::Right);
    setTitle(GxLocalize("title_car_breeding"));
    showHint();
    // Renews a tip that is already there, as its text changes after the last pair; it doesn't
    // bring one in during the tutorial.
    if (tip_)
        showTip();
}

// Effects

void BreedingWindow::playStartEffects() {
    GxAudio::get()->playEffect("spellSound.mp3");
    nudge(leftSlot_, {4, 0});
    nudge(rightSlot_, {-4, 0});
    heartSquare_->runAction(
        GxSequence::create({GxTintTo::create(0.1f, kGxWhite), GxTintTo::create(0.1f, kHeartColor)}));
    // Runs beside the tint above, not after it: the square is squeezed for 0.2 seconds and then
    // bounces back for another 0.2. The heart appears at 0.3, in the middle of that bounce.
    heartSquare_->runAction(
        GxSequence::create({GxScaleTo::create(0.2f, 0.8f, 1.2f), GxEase::bounceOut(GxScaleTo::create(0.2f, 1))}));
    gxAfter(this, 0.3f, &BreedingWindow::makeHeart);
}

void BreedingWindow::makeHeart() {
    addAt(heartSquare_, GxParticleHeart::create(30), centered()).scale(0.5f).z(10);
    addAt(heartSquare_, GxParticleExplosionStars::create(40), centered()).scale(1.5f).z(10);
}

void BreedingWindow::showResult(int carIndex) {
    Player* player = Player::get();
    addAt(box_, player->makeRayOfLight(), centered());
    ShopCardCar* card = ShopCardBuilder::get()->createShopCardCar(carIndex);
    // Without a card the rays of light are all that is shown here.
    if (!card)
        return;
    // The heart square and the card are both children of the box, so this position can be used as
    // it is. The card starts at twice the box's height, falls for half a second and removes itself
    // 3 seconds later.
    GxAction* drop = GxEase::bounceOut(GxMoveTo::create(0.5f, heartSquare_->getPosition() - GxPoint(0, 7)));
    addAt(box_, card, ofParent(0.5f, 2))
        .z(1000)
        .scale(0.5f)
        .run(GxSequence::create({drop, GxDelay::create(3), GxRemoveSelf::create()}));
    player->makeRayOfLight2ForSprite(card->getCardSprite())->setScale(1);
}

// The guide

void BreedingWindow::displayCharacter() {
    GxSprite* guide = addGuide();
    if (!guide)
        return;
    // addGuide has already put him in his final place, so he is moved out to the right and hidden
    // before he slides in.
    guide->setPositionX(box_->getContentSize().width * 2.45f * 2);
    guide->setVisible(false);
    guide->runAction(
        GxSequence::create({GxDelay::create(0.15f), GxShow::create(), GxMoveTo::create(0.2f, guidePlace(*box_))}));
    showTip();
}

void BreedingWindow::showTip() {
    discard(tip_);
    const GxSize size = box_->getContentSize();
    GxSprite* bubble = addPlate(box_, {size.width * 0.9f, size.height * 0.15f}, kBandColor, ofParent(0.5f, 0.15f));
    // The text wraps at 0.82 * 2 of the box's width and is then halved, so it takes up to 82 of a
    // plate 90 wide when the box measures 100.
    addColoredText(
        bubble,
        Player::get()->getLocalizedTipsStringForCategory(isEveryPairBred() ? "breedingDone" : "breeding")->getText(), 8,
        centered(), size.width * 0.82f * 2, {kTipBlue, /*shadow*/ true, GxTextAlignment::Left})
        .scale(0.5f);
    tip_ = bubble;
}

/// At the right of the box, which he faces.
GxSprite* BreedingWindow::addGuide() {
    discard(guide_);
    CustomerManager& people = *CustomerManager::get();
    const RHDict look = inCloseUp(people.generateDictionaryForCharacterIndex(kGuideCharacter));
    guide_ = addAt(this, people.generateCustomerFrame(look), guidePlace(*box_)).scale(-kGuideScale, kGuideScale);
    return guide_;
}

void BreedingWindow::refreshTexture() {
    // Draws him anew straight in his place, without the entrance and with the tip left alone.
    // Where no guide is present, as during the tutorial, none is added.
    if (guide_)
        addGuide();
}
