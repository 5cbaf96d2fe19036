#pragma once

#include "collection/CarDetailsBox.h"

/// The window with a species' details: its living figure, and the facts that suit a dinosaur.
class DinoDetailsBox : public CarDetailsBox {
public:
    static DinoDetailsBox* create(int carIndex);
    using CarDetailsBox::init;
    bool init(int carIndex) override;
    /// Empty for an unknown one.
    static std::string getCategoryString(int category);

protected:
    /// The rows keep the values that they opened with.
    void restoreCarStats() override { showFacts(); }

private:
    void drawFigure();
    HDLabelTTF* addSideNote(const std::string& text, float y);
    void drawRows();
    HDLabelTTF* createPerformanceRow(const char* titleKey, const std::string& value, GxPoint place);
};
