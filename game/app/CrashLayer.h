#pragma once

#include "graphics/GxSprite.h"
#include "scene/GxLayer.h"
#include "ui/TapTargets.h"

class GxScene;
class HDLabelTTF;

/// A button that is dimmed while it is off.
class CrashButton : public GxSprite {
public:
    /// Null without the picture.
    static CrashButton* create(const std::string& file);

    void setEnabled(bool enabled);
    bool isEnabled() const { return enabled_; }

private:
    bool enabled_ = true;
};

/// The screen for after a crash: it sends the dump, and the save files if the player agrees.
class CrashLayer : public GxLayer {
public:
    static GxScene* scene();
    bool init() override;

    void actionFinishedCrashUpload(const std::string& reportId, bool noConnection);
    void actionRunGame();
    void actionSendGameSave();
    void actionUpdateGameSaveUploadStatus();
    void actionFinishedGameSaveUpload();

    bool onTouchBegan(const GxTouch& touch) override { return taps_.isHit(touch); }
    void onTouchEnded(const GxTouch& touch) override { taps_.tap(touch); }

private:
    CrashButton* addButton(const char* picture, const std::string& text, float x, void (CrashLayer::*action)());
    void setButtonsEnabled(bool enabled);

    TapTargets taps_{this};
    GxWeakRef<HDLabelTTF> uploadMessageLabel_;
    GxWeakRef<HDLabelTTF> statusLabel_;
    GxWeakRef<CrashButton> playButton_;
    GxWeakRef<CrashButton> sendButton_;
    std::string reportId_;
    int uploadsStarted_ = 0;
    int uploadErrors_ = 0;
    int uploadsFinished_ = 0;
};
