#pragma once

#include <memory>
#include <string>

class GxString;

/// A tweet that the player sends with the device's own program. Java keeps its parts until `show`.
class GxTweetComposer {
public:
    static std::unique_ptr<GxTweetComposer> create() { return std::make_unique<GxTweetComposer>(); }

    static bool canSendTweet();
    void setText(const std::string& text);
    void setText(const GxString* text);
    /// False when the picture isn't accepted.
    bool setImage(const std::string& path);
    void show();
};
