#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/RHDict.h"
#include "graphics/GxTextField.h"
#include "ui/Window.h"

/// A message between players, in the speech bubble of its author: one that has come, or one that the player writes.
class MessageReader : public PopupWindow, public GxTextFieldDelegate, public FrameBufferOwner {
public:
    /// It shows itself. For reading, the message is a request; for writing it only has a "to", with "id" and "name".
    static MessageReader* create(GxDictionary* message, bool reading);
    MessageReader() : PopupWindow(/*touchPriority*/ -1100) {}
    using PopupWindow::init;
    bool init(GxDictionary* message, bool reading);
    void exitMenu() override;
    void refreshTexture() override;

    bool onTextFieldAttach(GxTextField* field) override;
    bool onTextFieldDetach(GxTextField* field) override;

private:
    RHDict getAuthor() const { return message_.getDictionaryEx("from"); }
    void drawCharacter();
    void displayTextBubble();
    void showInBubble(const std::string& text, float fontSize, bool wordByWord);
    void displayReplyBubble();

    void validateAddFriend();
    void validateSendButton();
    void editTextZone();
    void updateTextZone();
    bool isEditing() const { return textField_ && textField_->hasKeyboard(); }

    RHDict message_;
    RHDict avatar_;
    bool reading_ = false;
    bool addsAuthorAsFriend_ = false;
    std::string text_;
    /// What the bubble last showed of the typing.
    std::string shownText_;

    GxWeakRef<GxSprite> character_, bubble_, sendButton_, addFriendButton_;
    GxWeakRef<GxNode> bubbleLabel_;
    GxWeakRef<GxTextField> textField_;
};
