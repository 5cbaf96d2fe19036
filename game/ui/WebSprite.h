#pragma once

#include "base/GxWeakRef.h"
#include "graphics/GxSprite.h"

#include <functional>

/// A picture that may not be on the device yet. Until it has arrived, a white square with a spinner stands in.
class WebSprite : public GxSprite {
public:
    /// Null when there is a local copy that can't be read. A name that isn't a plain file name shows nothing.
    static WebSprite* create(const std::string& name);
    bool initWithFile(const std::string& name);

    /// Runs once, when a downloaded picture is in place; never for a picture that was there already.
    void onFinishedDownload(std::function<void()> action) { finishAction_ = std::move(action); }
    void displayLoadingHUD(const std::string& text, GxColor3B color);
    void hideLoadingHUD();

    void cleanup() override;

private:
    void download(const std::string& name);
    void showDownloaded(const std::string& name);

    std::function<void()> finishAction_;
    GxWeakRef<GxNode> loadingLabel_; // The spinner is its child.
};
