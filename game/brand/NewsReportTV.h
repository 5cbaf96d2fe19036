#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/RHArray.h"
#include "ui/Window.h"

/// The television news: a welcome, a trend, a funny story and a good-bye from ReportData.plist. A segment may change
/// the game when it begins. Whoever closes it skips the rest.
class NewsReportTV : public PopupWindow, public FrameBufferOwner {
public:
    static NewsReportTV* create() { return gxCreate<NewsReportTV>(); }
    bool init() override;

    /// Skips what is left.
    void exitMenu() override;
    void refreshTexture() override;

private:
    void buildBG();
    void makeReporter();
    void buildReportData();
    void updateText();
    void eraseObject();
    void showPicture(const RHDict& segment);
    void showCharacter(const RHDict& segment);
    void showProduct(const RHDict& segment);
    void showConsequence(const RHDict& segment);

    GxWeakRef<GxSprite> tv_;
    GxWeakRef<GxSprite> picture_;
    GxWeakRef<GxSprite> character_;
    RHDict characterLook_;
    GxWeakRef<GxSprite> product_;
    GxWeakRef<GxNode> consequenceLabel_;
    GxWeakRef<GxNode> textLabel_;
    RHArray segments_;
    int segmentIndex_ = 0;
};

/// The news as a paper. There is none yet.
class NewsReportPaper : public GxNode {};
