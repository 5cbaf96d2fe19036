#pragma once

#include "base/GxWeakRef.h"
#include "graphics/GxLabel.h"
#include "scene/GxKeyDelegate.h"

class GxTextField;

/// Each call comes before the change. False allows it, true refuses.
class GxTextFieldDelegate {
public:
    virtual bool onTextFieldAttach(GxTextField* field) { return false; }
    virtual bool onTextFieldDetach(GxTextField* field) { return false; }
    virtual bool onTextFieldInsertText(GxTextField* field, const std::string& text) { return false; }
    virtual bool onTextFieldDeleteBackward(GxTextField* field, const std::string& text) { return false; }
};

/// One line to type into. While it is empty it shows its placeholder, paler.
class GxTextField : public GxLabel, public GxTypingDelegate {
public:
    static GxTextField* create(const std::string& placeholder, GxSize box, GxTextAlignment alignment,
                               const std::string& fontName, float fontSize);

    void setDelegate(GxTextFieldDelegate* delegate) { delegate_ = delegate; }
    /// False when it was refused.
    bool attachKeyboard();
    bool detachKeyboard();
    bool hasKeyboard() const;

    /// The typed text, never the placeholder.
    void setString(const std::string& text) override;
    const std::string& getString() const override { return typed_; }
    void setPlaceholder(const std::string& text);
    const std::string& getPlaceholder() const { return placeholder_; }

    void insertText(const std::string& text) override;
    void deleteBackward() override;
    void replaceText(const std::string& text) override;
    bool onKeyboardAttach() override;
    bool onKeyboardDetach() override;

    void onExit() override;
    void draw(const GxTransform& nodeToTarget) override;

private:
    void typeAfter(std::string kept, const std::string& text);

    std::string typed_;
    std::string placeholder_;
    GxWeakRef<GxTextFieldDelegate> delegate_;
    bool leaving_ = false;
};
