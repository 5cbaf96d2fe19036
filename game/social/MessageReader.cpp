#include "social/MessageReader.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxAfter.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxLocalize.h"
#include "ext/GxTextFieldTTFUtils.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/Layout.h"

namespace {

constexpr std::size_t kLongestText = 198;
constexpr float kReadingSecondsPerByte = 0.028f;
constexpr float kBubbleMoveSeconds = 0.2f;

std::string writingPrompt() {
    return GxLocalize("msg_message_reader_tap_to_write");
}

Place underBubble(float share) {
    return ofParent(share, 0) + GxPoint{0, -10};
}

void turnLeft(GxSprite* figure) {
    figure->setFlipX(true);
    for (GxNode* child : figure->getChildren()) {
        Placed(dynamic_cast<GxSprite*>(child)).flipX();
        child->setPositionX(child->getPosition().x - 4);
    }
}

GxAction* hopToAndFro() {
    GxJumpBy* hop = GxJumpBy::create(0.5f, {4, 0}, 10, 2);
    return GxRepeat::create(GxSequence::create({hop, GxDelay::create(2), hop->reverse(), GxDelay::create(2)}), 20);
}

} // namespace

MessageReader* MessageReader::create(GxDictionary* message, bool reading) {
    return gxCreate<MessageReader>(message, reading);
}

bool MessageReader::init(GxDictionary* message, bool reading) {
    message_ = RHDict(message).copy();
    reading_ = reading;
    if (reading) {
        const RHDict payload = message_.getDictionaryEx("data");
        avatar_ = CustomerManager::get()->getFullCustomerDictionaryFromShortDic(
            GxJSONConverter::getDictionary(payload.getString("avatarDic")));
        text_ = gxCutText(payload.getLocalizedString("text"), kLongestText);
    } else {
        avatar_ = Player::get()->getPlayerAvatarDic();
        text_ = writingPrompt();
    }

    Player::get()->addPopupWindow(this, 0);
    addChild(GxSpriteExt::createDarkBackground());
    taps_
        .add(addSprite(this, "closeButton.png", ofScreen(1, 1) + GxPoint{-20, -20}).scale(2).shadow(),
             &MessageReader::exitMenu)
        .asCloseButton();
    drawCharacter();
    return true;
}

void MessageReader::exitMenu() {
    if (std::exchange(addsAuthorAsFriend_, false))
        GameManager::get()->addFriendByID(getAuthor().getString("id"), GameManager::get()->getBuildFriendType());
    if (textField_)
        textField_->detachKeyboard();
    PopupWindow::exitMenu();
}

void MessageReader::refreshTexture() {
    gxLog("%s : %s", "refreshTexture", "Start MessageReader");
    CustomerManager::get()->reloadTexture(character_, avatar_);
}

// Drawing

void MessageReader::drawCharacter() {
    GxSprite* figure = CustomerManager::get()->generateCustomerFrame(avatar_);
    if (!figure)
        return;
    bubble_ = addSprite(this, "questBubble.png", ofScreen(0.5f, 0.5f)).z(10);
    const float margin = (screenSize().width - bubble_->getContentSize().width) / 3;
    const GxPoint place{reading_ ? margin : screenSize().width - margin, 0.43f * screenSize().height};
    character_ = addAt(this, figure, place).scale(4).z(20).run(hopToAndFro());
    if (!reading_)
        turnLeft(figure);

    GxSprite* shadow = addSprite(this, "workerShadowBig.png", place + GxPoint{0, -110}).scale(2).z(1);
    const std::string name = reading_ ? getAuthor().getString("name") : GameManager::get()->getCurrentUserNickname();
    gxLog("characterName %s", name.c_str());
    addColoredText(shadow, escapeColoredLabelCodes(gxCutText(name, 30)), 8, ofParent(0.5f, 0) + GxPoint{0, -1},
                   shadow->getContentSize().width, {{166, 166, 166}, /*shadow*/ false})
        .scale(0.5f);
    displayTextBubble();
}

void MessageReader::displayTextBubble() {
    Placed(bubble_.data()).flipX(reading_).shadow({4, -4}, 230);
    Placed(dynamic_cast<GxSprite*>(bubble_->getChildByTag(GxSpriteExt::kShadowTag))).flipX(reading_);
    if (!reading_) {
        GxSpriteExt::makeSpriteBlink(bubble_, kGxWhite, {220, 255, 220}, 50, 0.5f);
        taps_.add(bubble_, &MessageReader::editTextZone).when([this] { return !isEditing(); }).rank(1);
    }
    showInBubble(text_, text_.size() <= 47 ? 20 : text_.size() <= 63 ? 18 : 16, /*wordByWord*/ true);
    gxAfter(this, static_cast<float>(text_.size()) * kReadingSecondsPerByte, &MessageReader::displayReplyBubble);
}

void MessageReader::showInBubble(const std::string& text, float fontSize, bool wordByWord) {
    discard(bubbleLabel_);
    const GxSize size = bubble_->getContentSize();
    GxNode* words = GxSpriteExt::makeColoredLabel(" " + escapeColoredLabelCodes(text) + " ",
                                                  {1.76f * size.width, size.height}, GxTextAlignment::Left, fontSize,
                                                  {0, 142, 187}, true, GxSpriteExt::kWordShadowColor, wordByWord);
    bubbleLabel_ = addAt(bubble_, words, ofParent(0.5f, 0.7f) + GxPoint{0, -3}).scale(0.5f);
}

void MessageReader::displayReplyBubble() {
    if (sendButton_)
        return;
    const RHDict knownFriend = Player::get()->getDictionaryOfFriendNumber(getAuthor().getString("id"),
                                                                          GameManager::get()->getBuildFriendType());
    const bool isFromStranger = reading_ && knownFriend.count() == 0;
    if (isFromStranger) {
        addFriendButton_ =
            addButton(bubble_, "blueButton.png", GxLocalize("btn_message_reader_add_friend"), 8, underBubble(0.35f));
        taps_.add(addFriendButton_, &MessageReader::validateAddFriend);
    }
    const std::string caption = GxLocalize(reading_ ? "btn_message_reader_reply" : "btn_message_reader_send");
    sendButton_ = addButton(bubble_, "greenButton.png", caption, 12, underBubble(isFromStranger ? 0.65f : 0.5f));
    taps_.add(sendButton_, &MessageReader::validateSendButton).when([this] { return !isEditing(); });
}

// The buttons

void MessageReader::validateAddFriend() {
    GameManager::get()->logGameEvent("FriendAddedByMessage");
    discard(addFriendButton_);
    addsAuthorAsFriend_ = true;
    sendButton_->setPosition(underBubble(0.5f).within(*bubble_));
}

void MessageReader::validateSendButton() {
    if (reading_) {
        exitMenu();
        GameManager::get()->openWriteMessageToUserId(getAuthor().getString("id"), getAuthor().getString("name"));
        return;
    }
    gxLog("Button SEND hit");
    const RHDict letter = RHDict::create();
    letter.setDictionary("to", message_.getDictionary("to"));
    letter.setDictionary("avatarDic", avatar_.copy());
    letter.setString("text", text_);
    GxAudio::get()->playEffect("casinoPositiveSound.mp3");
    GameManager::get()->sendMessage(letter);
    exitMenu();
}

// Writing

void MessageReader::editTextZone() {
    // The field only takes the keys: the bubble shows what is typed.
    textField_ = addAt(this, GxTextFieldTTFUtils::createWithSize({}), {0, 0}).visible(false);
    textField_->setDelegate(this);
    textField_->setString(text_ == "Tap to write" || text_ == writingPrompt() ? "" : text_);
    textField_->attachKeyboard();
}

bool MessageReader::onTextFieldAttach(GxTextField*) {
    bubble_->runAction(GxMoveTo::create(kBubbleMoveSeconds, ofScreen(0.5f, 0.625f)));
    schedule(&MessageReader::updateTextZone);
    return false;
}

void MessageReader::updateTextZone() {
    text_ = gxCutText(textField_->getString(), kLongestText);
    if (text_ != textField_->getString())
        textField_->setString(text_);
    if (std::exchange(shownText_, text_) != text_)
        showInBubble(text_ + "_", 16, /*wordByWord*/ false);
}

bool MessageReader::onTextFieldDetach(GxTextField*) {
    if (!textField_)
        return false;
    bubble_->runAction(GxMoveTo::create(kBubbleMoveSeconds, ofScreen(0.5f, 0.5f)));
    updateTextZone();
    unschedule(&MessageReader::updateTextZone);
    displayReplyBubble();
    std::exchange(textField_, nullptr)->runAction(GxRemoveSelf::create()); // Not at once: it is still detaching.
    return false;
}
