#pragma once

#include "ui/Window.h"

#include <string>

/// The banner that announces a finished research. It leaves by itself, or stays with a button that leads to the next.
class ResearchCompleteBar : public PopupWindow {
public:
    /// At once in the research list, else as a notice.
    static void announce(const std::string& techName, const std::string& iconName);
    static void hideCurrentBar();

    ResearchCompleteBar() : PopupWindow(/*touchPriority*/ -1000000) {}
    using PopupWindow::init;
    bool init(const std::string& techName, const std::string& iconName);
    void onTouchEnded(const GxTouch& touch) override;

private:
    void addTitle();
    void addTechnology(const std::string& techName, const std::string& iconName, bool offersNextResearch);
    void makeAllFireWorks();
    void displayGreenButton();
    void openList();

    GxWeakRef<GxSprite> background_, greenButton_;
};
