#include "scene/GxKeyDispatcher.h"

#include <algorithm>

namespace {

/// Keeps a delegate alive for a call, if it is an engine object.
template <class Delegate>
GxPointer<const GxObject> keep(const Delegate* delegate) {
    return gxObjectOf(delegate);
}

} // namespace

GxKeyDispatcher* GxKeyDispatcher::get() {
    static auto* dispatcher = new GxKeyDispatcher;
    return dispatcher;
}

void GxKeyDispatcher::addDelegate(GxKeyDelegate* delegate) {
    if (delegate && std::find(delegates_.begin(), delegates_.end(), delegate) == delegates_.end())
        delegates_.emplace_back(delegate);
}

void GxKeyDispatcher::removeDelegate(const GxKeyDelegate* delegate) {
    const auto goes = [&](const GxKeyDelegate* other) { return !other || other == delegate; };
    delegates_.erase(std::remove_if(delegates_.begin(), delegates_.end(), goes), delegates_.end());
}

bool GxKeyDispatcher::attachKeyboard(GxTypingDelegate* field) {
    if (!field)
        return false;
    if (field == field_)
        return true;
    const auto kept = keep(field);
    if ((field_ && !detachKeyboard(field_)) || !field->onKeyboardAttach())
        return false;
    field_ = field;
    return true;
}

bool GxKeyDispatcher::detachKeyboard(GxTypingDelegate* field) {
    if (!field || field != field_)
        return false;
    // Taken away first: the field's delegate often closes its window, which detaches again.
    const auto kept = keep(field);
    field_ = nullptr;
    if (field->onKeyboardDetach())
        return true;
    field_ = field;
    return false;
}

void GxKeyDispatcher::backKeyPressed() {
    if (field_) {
        closeKeyboard();
        return;
    }
    // All stay alive until the last was asked: a menu that died now would make the one below it the top one.
    const auto asked = delegates_;
    std::vector<GxPointer<const GxObject>> kept;
    for (const GxKeyDelegate* delegate : asked)
        kept.push_back(keep(delegate));
    for (GxKeyDelegate* delegate : asked)
        if (delegate && std::find(delegates_.begin(), delegates_.end(), delegate) != delegates_.end())
            delegate->keyBackClicked();
}

void GxKeyDispatcher::insertText(const std::string& text) {
    if (const auto kept = keep(field_.data()); field_)
        field_->insertText(text);
}

void GxKeyDispatcher::deleteBackward() {
    if (const auto kept = keep(field_.data()); field_)
        field_->deleteBackward();
}

void GxKeyDispatcher::replaceText(const std::string& text) {
    if (const auto kept = keep(field_.data()); field_)
        field_->replaceText(text);
}

void GxKeyDispatcher::closeKeyboard() {
    detachKeyboard(field_);
}
