/*
 * Builds the popup that presents a customer like a player's profile. Creation copies out the
 * customer's data, draws the box and shows a short loading label; when its timer ends, either the
 * figures with a friend button or a notice about the missing connection takes its place. The
 * window works from data_ and box_ from then on, so both must be set before the later drawing
 * steps. Touches inside the box go to taps_, which starts the friend request, and a touch beside
 * it closes the window.
 */
#include "customers/customerDetails.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "customers/Customer.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingText.h"
#include "graphics/GxLayerGradient.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "scene/GxTouchDispatcher.h"
#include "ui/Layout.h"

namespace {

constexpr GxColor3B kOrange{255, 158, 0};
constexpr GxColor3B kLightBlue{60, 220, 255};
constexpr GxColor3B kYellow{255, 242, 34};
constexpr float kBlinkSeconds = 0.4f;

// The label is drawn at half its font size: 8 appears as 4 and 16 as 8, in the units of the box.
Placed<HDLabelTTF> addText(GxNode* box, const std::string& text, Place place, float fontSize = 8) {
    return addLabel(box, text, fontSize, place).scale(0.5f);
}

void addCaption(GxNode* box, const char* key, float y) {
    addText(box, GxLocalize(key), ofParent(0.1f, y)).anchor(0, 0.5f).shadow();
}

// The caption starts at 10% of the width and the value ends at 85%, so a longer number grows to
// the left, towards the caption.
Placed<HDLabelTTF> addRow(GxNode* box, const char* captionKey, const std::string& value, float y) {
    addCaption(box, captionKey, y);
    return addText(box, value, ofParent(0.85f, y)).anchor(1, 0.5f).shadow();
}

std::string grouped(int number) {
    return ReputationManager::returnAmericanString(gxFormat("%i", number));
}

} // namespace

// Returns null when there is no customer.
customerDetails* customerDetails::createForCustomer(Customer* customer) {
    auto* window = gxAutorelease(new customerDetails());
    return window->initForCustomer(customer) ? window : nullptr;
}

bool customerDetails::initForCustomer(Customer* customer) {
    if (!customer)
        return false;
    // Taken before drawBG, which already needs "spriteDic". The window keeps this data and not the
    // customer, who may leave while it is open.
    data_ = customer->getLocalCustomerData();
    drawBG();
    displayLoading();
    return true;
}

void customerDetails::drawBG() {
    addChild(GxSpriteExt::createDarkBackground(), -1);
    // The box is scaled by 2, and its children are placed in its own unscaled units.
    box_ = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(2).softShadow();
    GxSprite* picture = CustomerManager::get()->generateCustomerFrame(data_.getDictionary("spriteDic"));
    // Remembered so that refreshTexture can fill the same sprite again.
    picture_ = addAt(box_, picture, ofParent(0.15f, 0.9f));
    addBand(box_, {box_->getContentSize().width - 4, 28}, {20, 54, 94}, centered() + GxPoint{0, -3});
}

void customerDetails::displayLoading() {
    // Either 0 or 1. With 0 the label is replaced without a wait; with 1 it fades down and up once
    // in 0.2 + 0.2 = 0.4 seconds, while the circle makes two turns of 30 degrees in the same time.
    const int blinks = static_cast<int>(gxRandomBelow(2));
    GxAction* blink =
        GxSequence::create({GxFadeTo::create(kBlinkSeconds / 2, 128), GxFadeTo::create(kBlinkSeconds / 2, 255)});
    HDLabelTTF* label = addText(box_, GxLocalize("lbl_customer_details_loading"), centered() + GxPoint{0, -8})
                            .run(GxRepeat::create(blink, blinks));
    addSprite(label, "loadingCircle.png", ofParent(1, 0.5f) + GxPoint{16, 0})
        .scale(0.5f)
        .run(GxRepeat::create(GxRotateBy::create(kBlinkSeconds / 2, 30), 2 * blinks));
    // The connection is checked when the lambda is made, not when it runs, so a change during the
    // wait has no effect. Removing the label takes the circle with it, as that is its child.
    gxAfter(this, blinks * kBlinkSeconds, [this, label, isOnline = PlatformInterface::isConnectedToNet()] {
        label->removeFromParent();
        if (isOnline)
            displayInfo();
        else
            displayNoInternet();
    });
}

void customerDetails::displayNoInternet() {
    // The text may take 90% of the box's width.
    const GxSize textBox{0.9f * box_->getContentSize().width, 0};
    addLabel(box_, GxLocalize("lbl_customer_details_no_internet"), 8, centered(), textBox).scale(0.5f);
}

void customerDetails::displayInfo() {
    drawHeading();
    drawFigures();
    displayButtonZone();
}

void customerDetails::drawHeading() {
    // While zombie mode is on, a general title replaces the name; the rest of the heading stays
    // the customer's own.
    const std::string title =
        CustomerManager::get()->zombieOn() ? GxLocalize("lbl_customer_details_zombie") : data_.getString("name");
    addText(box_, title, ofParent(0.3f, 0.89f), 16).anchor(0, 0.5f);

    const HDLabelTTF* caption = addText(box_, GxLocalize("lbl_customer_details_level"), ofParent(0.7f, 0.78f))
                                    .anchor(0, 0.5f)
                                    .color(kOrange)
                                    .shadow();
    // The width of the caption depends on the language, so the level is placed by the caption's
    // measured right edge, 2 units further and 1 lower.
    const GxPoint afterCaption{caption->getBoundingBox().maxX() + 2, caption->getPosition().y - 1};
    addText(box_, gxFormat("%i", data_.getInt("customerLevel")), afterCaption, 16).anchor(0, 0.5f).shadow();
    addText(box_, data_.getLocalizedString("levelName"), ofParent(0.3f, 0.78f))
        .anchor(0, 0.5f)
        .shrinkToWidth(0.39f * box_->getContentSize().width)
        .color(kLightBlue)
        .shadow();
    addText(box_, data_.getLocalizedString("countryName"), ofParent(0.3f, 0.72f))
        .anchor(0, 0.5f)
        .color(kOrange)
        .shadow();
}

void customerDetails::drawFigures() {
    addCaption(box_, "lbl_customer_details_reputation", 0.55f);
    // This label comes ready made and not from addText, so it needs the half scale set here to
    // match the other rows.
    addAt(box_, ReputationManager::getReputationLabel(data_.getDouble("reputation"), 8), ofParent(0.85f, 0.55f))
        .anchor(1, 0.5f)
        .scale(0.5f);
    addRow(box_, "lbl_customer_details_car_sold", grouped(data_.getInt("carBuiltTotal")), 0.5f).color(kLightBlue);
    GxSprite* money =
        addRow(box_, "lbl_customer_details_money_earned", grouped(data_.getInt("moneyEarned")), 0.45f).color(kYellow);
    // The coin hangs on the number's right edge as its child, so it follows the number whatever
    // its length.
    addSprite(money, "coinSymbol.png", ofParent(1, 0.5f) + GxPoint{5, -3}).anchor(0, 0.25f);
    const GxString* time = Player::get()->convertTimeIntervalInString(data_.getInt("timePlayed"));
    addRow(box_, "lbl_customer_details_time_played", time->getText(), 0.4f);
}

void customerDetails::displayButtonZone() {
    button_ = addButton(box_, "greenButton.png", GxLocalize("btn_customer_details_add_friend"), 8, ofParent(0.5f, 0.2f))
                  .scale(0.5f);
    // The button reacts through taps_, which gets only the touches that onTouchEnded finds inside
    // the box.
    taps_.add(button_, &customerDetails::validateAddFriend);
}

// The button's position is read for the message before the button is removed. With the button
// gone, a second request cannot be sent from this window.
void customerDetails::validateAddFriend() {
    JumpingText* sent = JumpingText::createWithText(GxLocalize("msg_customer_details_request_sent"), "mailIcon.png",
                                                    button_->getPosition() + GxPoint{0, -20});
    box_->addChild(sent, 10);
    button_->removeFromParent();
    drawPendingFriendRequest();
    Player::get()->addFriend(data_);
}

void customerDetails::drawPendingFriendRequest() {
    addText(box_, GxLocalize("lbl_customer_details_request_sent"), ofParent(0.5f, 0.3f));
    // Fades to full and then to half opacity, 0.4 seconds each way, for as long as the label
    // exists.
    GxAction* blink = GxSequence::create({GxFadeTo::create(kBlinkSeconds, 255), GxFadeTo::create(kBlinkSeconds, 128)});
    addText(box_, GxLocalize("lbl_customer_details_waiting_approval"), ofParent(0.5f, 0.25f))
        .color(kLightBlue)
        .run(GxRepeatForever::create(blink));
}

void customerDetails::onTouchEnded(const GxTouch& touch) {
    if (box_->getBoundingBox().containsPoint(convertTouchToNodeSpace(touch)))
        taps_.tap(touch);
    else if (!GxTouchDispatcher::get()->isDrag())
        eraseObject();
}

void customerDetails::refreshTexture() {
    gxLog("%s : %s", "refreshTexture", "Start customerDetails");
    CustomerManager::get()->reloadTexture(picture_, data_.getObject<GxDictionary>("spriteDic"));
}
