#pragma once

#include "scene/GxNode.h"

#include <memory>
#include <string>

/// A short message at the bottom of the screen. Once shown, it belongs to the running scene.
class Toast {
public:
    /// Null when the text can't be drawn.
    static std::unique_ptr<Toast> create(const std::string& text, float duration, float fontSize);
    bool init(const std::string& text, float duration, float fontSize);

    void show();

private:
    GxPointer<GxNode> label_;
    float duration_ = 0;
};
