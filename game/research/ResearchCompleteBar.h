#pragma once

#include "ui/Window.h"

#include <string>

/// The banner that announces a finished research. It takes every touch, unless a window has opened over it.
class ResearchCompleteBar : public GxNode, public GxTouchDelegate {
public:
    /// Shows itself once earlier bars are gone, and no menu but the research list is open.
    static ResearchCompleteBar* create(const std::string& techName, const std::string& iconName);
    static void hideCurrentBar();
    using GxNode::init;
    bool init(const std::string& techName, const std::string& iconName);

    void eraseObject();
    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    bool onTouchBegan(const GxTouch& touch) override { return locker_.isLesserOrEqualGuiLevel(); }
    void onTouchEnded(const GxTouch& touch) override { taps_.tap(touch); }

private:
    void waitLayerZero();
    void drawAll();
    void addTitle();
    void addTechnology(bool offersNextResearch);
    void makeAllFireWorks();
    void displayGreenButton();

    std::string techName_, iconName_;
    GxWeakRef<GxSprite> background_;
    GUILevelLocker locker_{false};
    TargetedTouchHandlerCapture touchCapture_{this, -1000000, /*swallows*/ true};
    TapTargets taps_{this};
};
