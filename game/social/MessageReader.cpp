/*
 * Shows a message in a bubble beside a figure, either to read it or to write one. `init` picks the
 * avatar and the text for the mode, `drawCharacter` draws the figure and the bubble, and
 * `displayReplyBubble` adds the buttons after a wait that grows with the text. In writing mode a
 * tap on the bubble opens a hidden text field; while it has the keyboard, `updateTextZone` copies
 * its content to `text_` and the bubble. The letter is then built from `text_`.
 */
#include "social/MessageReader.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxAfter.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxTextFieldTTFUtils.h"
#include "ext/StringUtils.h"
#include "graphics/GxWritingSystem.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/RequestType.h"
#include "ui/ListPanel.h"

namespace {

constexpr float kReadingSecondsPerByte = 0.028f;
constexpr float kBubbleMoveSeconds = 0.2f;
// Shares of the screen's height
constexpr float kBubbleHeight = 0.56f, kBubbleHeightOverKeyboard = 0.7f;

std::string writingPrompt() {
    return GxLocalize("msg_message_reader_tap_to_write");
}

Place underBubble(float share) {
    return ofParent(share, 0) + GxPoint{0, -22};
}

void moveTo(GxNode* bubble, float height) {
    bubble->runAction(GxMoveTo::create(kBubbleMoveSeconds, {bubble->getPosition().x, height * screenSize().height}));
}

void turnLeft(GxSprite* figure) {
    figure->setFlipX(true);
    // A flip mirrors a sprite's own picture but not its children, so each is flipped and moved by
    // itself.
    for (GxNode* child : figure->getChildren()) {
        Placed(dynamic_cast<GxSprite*>(child)).flipX();
        child->setPositionX(child->getPosition().x - 4);
    }
}

/// Measured in parts: a picture of the whole word could be too large.
float widthOf(const std::string& word, float fontSize) {
    constexpr std::size_t kMeasuredBytes = 40;
    const std::string part = gxCutText(word, kMeasuredBytes);
    const float width = GxLabelTTFUtil::create(part, fontSize)->getContentSize().width;
    // An empty cut would never shorten the rest, so it ends the recursion as well.
    const bool isAll = part.empty() || part.size() == word.size();
    return isAll ? width : width + widthOf(word.substr(part.size()), fontSize);
}

/// A long laugh, or a row of hearts, has no blank where it could wrap.
std::string withBlanks(const std::string& word, float fontSize, float lineWidth) {
    const float width = widthOf(word, fontSize);
    if (width < lineWidth || GxWritingSystem::of(word).goesWithoutBlanks)
        return word;
    // A first guess by proportion: 100 bytes that are 600 wide, on a line of 332, give 55. Letters
    // differ in width, so the loop then takes off what is still too much.
    std::string line = gxCutText(word, static_cast<std::size_t>(word.size() * lineWidth / width));
    while (widthOf(line, fontSize) >= lineWidth)
        line = gxCutText(line, line.size() - 1);
    // If not even one letter fits, the word stays whole, or the recursion would never end.
    return line.empty() ? word : line + " " + withBlanks(word.substr(line.size()), fontSize, lineWidth);
}

GxAction* hopToAndFro() {
    // One round takes 0.5 + 2 + 0.5 + 2 = 5 seconds, so the figure stops after 100. The reversed
    // hop brings it back to where it stood, so it does not drift.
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
        // The message carries a short form of the avatar as JSON; `avatar_` keeps the full one,
        // which `refreshTexture` needs again.
        avatar_ = CustomerManager::get()->getFullCustomerDictionaryFromShortDic(
            GxJSONConverter::getDictionary(payload.getString("avatarDic")));
        text_ = gxCutText(payload.getLocalizedString("text"), Request::kLongestText);
    } else {
        avatar_ = Player::get()->getPlayerAvatarDic();
        text_ = writingPrompt();
    }

    Player::get()->addPopupWindow(this, 0);
    ListPanel::addCurtain(this);
    taps_
        .add(addSprite(this, "closeButton.png", ofScreen(1, 1) + GxPoint{-20, -20}).scale(2).shadow(),
             &MessageReader::exitMenu)
        .asCloseButton();
    drawCharacter();
    return true;
}

void MessageReader::exitMenu() {
    // A friend chosen in `validateAddFriend` is added only now. The flag is cleared in the same
    // step, so a second call does not add again.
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
    // Without a figure there is no bubble either, and no button but the one that closes.
    if (!figure)
        return;
    // The figure stands 160 to one side of the middle and the bubble 60 to the other: the figure
    // is on the left for reading, with `side` at -1, and on the right for writing.
    const float side = reading_ ? -1 : 1;
    bubble_ = addSprite(this, "messageBubble.png", ofScreen(0.5f, kBubbleHeight) + GxPoint{-60 * side, 0}).z(10);
    const GxPoint place = ofScreen(0.5f, kBubbleHeight) + GxPoint{160 * side, -42};
    character_ = addAt(this, figure, place).scale(4).z(20).run(hopToAndFro());
    if (!reading_)
        turnLeft(figure);

    addSprite(this, "workerShadowBig.png", place + GxPoint{0, -92}).scale(2).z(1);
    const std::string name = reading_ ? getAuthor().getString("name") : GameManager::get()->getCurrentUserNickname();
    gxLog("characterName %s", name.c_str());
    addLabel(this, gxCutText(name, 30), 12, place + GxPoint{0, -112}).shrinkToWidth(140).z(2);
    displayTextBubble();
}

void MessageReader::displayTextBubble() {
    bubble_->setFlipX(reading_);
    if (!reading_) {
        GxSpriteExt::makeSpriteBlink(bubble_, kGxWhite, {220, 255, 220}, 50, 0.5f);
        taps_.add(bubble_, &MessageReader::editTextZone).when([this] { return !isEditing(); }).rank(1);
    }
    showInBubble(text_, text_.size() <= 47 ? 28 : text_.size() <= 63 ? 26 : 22, /*wordByWord*/ true);
    // A text of 50 bytes waits 50 * 0.028 = 1.4 seconds. In writing mode it is the prompt's length
    // that counts.
    gxAfter(this, static_cast<float>(text_.size()) * kReadingSecondsPerByte, &MessageReader::displayReplyBubble);
}

void MessageReader::showInBubble(const std::string& text, float fontSize, bool wordByWord) {
    discard(bubbleLabel_);
    // The label is laid out at twice its size and then halved: in a bubble 200 wide, lines of 332
    // take up 166.
    const float width = 1.66f * bubble_->getContentSize().width;
    std::vector<std::string> pieces = StringUtils::split(text, ' ');
    for (std::string& piece : pieces)
        piece = withBlanks(piece, fontSize, width);
    GxNode* words = GxSpriteExt::makeColoredLabel(escapeColoredLabelCodes(StringUtils::join(pieces, ' ')) + " ",
                                                  {width, 0}, GxTextAlignment::Left, fontSize, {16, 84, 140}, false,
                                                  GxSpriteExt::kWordShadowColor, wordByWord);
    bubbleLabel_ = addAt(bubble_, words, centered() + GxPoint{0, 2}).scale(0.5f);
}

void MessageReader::displayReplyBubble() {
    // Both the timer and `onTextFieldDetach` lead here, so the second to come must not add the
    // buttons again.
    if (sendButton_)
        return;
    const RHDict knownFriend = Player::get()->getDictionaryOfFriendNumber(getAuthor().getString("id"),
                                                                          GameManager::get()->getBuildFriendType());
    // Only a sender who is not among the friends brings two buttons, side by side at 0.32 and
    // 0.68; otherwise the single one sits in the middle.
    const bool isFromStranger = reading_ && knownFriend.count() == 0;
    if (isFromStranger) {
        addFriendButton_ =
            addButton(bubble_, "blueButton.png", GxLocalize("btn_message_reader_add_friend"), 10, underBubble(0.32f));
        taps_.add(addFriendButton_, &MessageReader::validateAddFriend);
    }
    const std::string caption = GxLocalize(reading_ ? "btn_message_reader_reply" : "btn_message_reader_send");
    sendButton_ = addButton(bubble_, "greenButton.png", caption, 10, underBubble(isFromStranger ? 0.68f : 0.5f));
    taps_.add(sendButton_, &MessageReader::validateSendButton);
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
    if (StringUtils::trim(text_).empty())
        return editTextZone();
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
    if (isEditing())
        return;
    discard(textField_); // It lost its keyboard when another screen came in front.
    // The field only takes the keys: the bubble shows what is typed.
    textField_ = addAt(this, GxTextFieldTTFUtils::createWithSize({}), {0, 0}).visible(false);
    textField_->setDelegate(this);
    // The prompt is not a draft, so typing starts from an empty field; any other text is taken up
    // again.
    textField_->setString(text_ == "Tap to write" || text_ == writingPrompt() ? "" : text_);
    textField_->attachKeyboard();
}

bool MessageReader::onTextFieldAttach(GxTextField*) {
    moveTo(bubble_, kBubbleHeightOverKeyboard);
    schedule(&MessageReader::updateTextZone);
    return false;
}

void MessageReader::updateTextZone() {
    text_ = gxCutText(textField_->getString(), Request::kLongestText);
    // Cut in the field as well, or it would go on growing beyond what `text_` takes.
    if (text_ != textField_->getString())
        textField_->setString(text_);
    // `exchange` hands back the text shown before, so the label is rebuilt only when the text has
    // changed. The underscore is only drawn, as a cursor, and does not get into `text_`.
    if (std::exchange(shownText_, text_) != text_)
        showInBubble(text_ + "_", 22, /*wordByWord*/ false);
}

bool MessageReader::onTextFieldDetach(GxTextField*) {
    if (!textField_)
        return false;
    moveTo(bubble_, kBubbleHeight);
    // A last copy, for keys typed since the previous call. It reads the field, as the scheduled
    // calls do, so both must be over before `textField_` is emptied.
    updateTextZone();
    unschedule(&MessageReader::updateTextZone);
    displayReplyBubble();
    std::exchange(textField_, nullptr)->runAction(GxRemoveSelf::create()); // Not at once: it is still detaching.
    return false;
}
