/*
 * Keeps the typed text apart from the text that the label shows, which is the placeholder while
 * nothing is typed. Typing and replacing meet in typeAfter, deleting has its own path, and each
 * asks the delegate before it changes the text through setString.
 */
#include "graphics/GxTextField.h"

#include "base/GxText.h"
#include "scene/GxKeyDispatcher.h"

GxTextField* GxTextField::create(const std::string& placeholder, GxSize box, GxTextAlignment alignment,
                                 const std::string& fontName, float fontSize) {
    auto* field = gxCreate<GxTextField>("", GxTextStyle{fontName, fontSize, box, alignment});
    if (field)
        field->setPlaceholder(placeholder);
    return field;
}

bool GxTextField::attachKeyboard() {
    return GxKeyDispatcher::get()->attachKeyboard(this);
}

bool GxTextField::detachKeyboard() {
    return GxKeyDispatcher::get()->detachKeyboard(this);
}

bool GxTextField::hasKeyboard() const {
    return GxKeyDispatcher::get()->getTypingDelegate() == this;
}

void GxTextField::setString(const std::string& text) {
    typed_ = text;
    GxLabel::setString(typed_.empty() ? placeholder_ : typed_);
}

void GxTextField::setPlaceholder(const std::string& text) {
    placeholder_ = text;
    // Runs the choice between text and placeholder again, so that an empty field shows the new
    // placeholder at once.
    setString(typed_);
}

void GxTextField::insertText(const std::string& text) {
    typeAfter(typed_, text);
}

void GxTextField::replaceText(const std::string& text) {
    typeAfter("", text);
}

void GxTextField::typeAfter(std::string kept, const std::string& text) {
    // The delegate may let go of the field during its call, and members are used after that.
    const GxPointer<GxTextField> keepAlive(this);
    const std::size_t lineEnd = text.find('\n');
    const std::string line = text.substr(0, lineEnd);
    // Just the part before the first newline is typed: "ab\ncd" adds "ab" and then gives up the
    // keyboard, even if the delegate refused "ab". An empty line doesn't ask the delegate, so
    // replacing with "" clears the field.
    if (line.empty() || !delegate_ || !delegate_->onTextFieldInsertText(this, line))
        setString(kept + line);
    if (lineEnd != std::string::npos)
        detachKeyboard();
}

void GxTextField::deleteBackward() {
    if (typed_.empty())
        return;
    const GxPointer<GxTextField> keepAlive(this);
    const std::string kept = gxCutText(typed_, typed_.size() - 1);
    if (!delegate_ || !delegate_->onTextFieldDeleteBackward(this, typed_.substr(kept.size())))
        setString(kept);
}

bool GxTextField::onKeyboardAttach() {
    // The delegate's true means refusal, while true here means consent.
    return !delegate_ || !delegate_->onTextFieldAttach(this);
}

bool GxTextField::onKeyboardDetach() {
    return leaving_ || !delegate_ || !delegate_->onTextFieldDetach(this);
}

void GxTextField::onExit() {
    // The delegate isn't asked: its screen is going away too, and would take this for the end of an entry.
    leaving_ = true;
    detachKeyboard();
    leaving_ = false;
    GxLabel::onExit();
}

void GxTextField::draw(const GxTransform& nodeToTarget) {
    const std::uint8_t opacity = getOpacity();
    // Halved for this one drawing, 255 to 127, and put back below, or it would fade further with
    // each frame.
    if (typed_.empty())
        GxNode::setOpacity(opacity / 2);
    GxLabel::draw(nodeToTarget);
    GxNode::setOpacity(opacity);
}
