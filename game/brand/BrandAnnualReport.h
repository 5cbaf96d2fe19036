#pragma once

#include "ext/RHArray.h"
#include "ui/Window.h"

/// The newest annual report: a chart of up to seven years' coins, then the year's figures, then the buttons.
class BrandAnnualReport : public PopupWindow {
public:
    /// The reports are all there are, oldest first. One that isn't shown must be cleaned up.
    static BrandAnnualReport* create(GxArray* annualReports) { return gxCreate<BrandAnnualReport>(annualReports); }
    using PopupWindow::init;
    bool init(GxArray* annualReports);

private:
    void initData();
    void drawBg();
    void drawBarBoard();
    void drawAxes();
    GxSprite* drawBarValue(int column, int value, int previousValue, double maximum);
    void growNewestBar(GxSprite* bar, int change);
    void callProgression(GxSprite* bar, int change);
    void addLine(int row, const std::string& title, const std::string& value);
    void callCongrats();
    void validateBlueButton();
    void showAnswer(bool isPosted);

    GxWeakRef<GxSprite> box_;
    GxWeakRef<GxSprite> board_;
    GxWeakRef<GxSprite> shareButton_;
    bool isSharing_ = false;
    RHArray reports_;
    RHDict report_;
};
