#pragma once

#include <memory>
#include <string>

/// A short message at the bottom of the screen.
class Toast {
public:
    static std::unique_ptr<Toast> create(const std::string& text, float duration, float fontSize);

    void show();
};
