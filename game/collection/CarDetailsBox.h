#pragma once

#include "ext/RHDict.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <array>

class HDLabelTTF;

/// The window with a model's details. Below its picture stand either the facts or the stage kits, of which the next
/// one can be bought.
class CarDetailsBox : public PopupWindow, public TutorialMenuDelegate {
public:
    // ---- The facts (CarDetailsBox.cpp)

    /// Null for a model without a name.
    static CarDetailsBox* create(int carIndex);
    CarDetailsBox();
    using PopupWindow::init;
    virtual bool init(int carIndex);
    void eraseObject() { exitMenu(); }
    /// Takes along the donut that may lie on it.
    void exitMenu() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void performTutorialActionByName(const std::string& action) override;

    GxSprite* getCarSprite() const { return carSprite_; }
    void setCarSprite(GxSprite* sprite) { carSprite_ = sprite; }

protected:
    static constexpr GxColor3B kPanelColor{18, 60, 96};
    static constexpr GxColor3B kCaptionColor{69, 204, 255};
    static constexpr GxColor3B kStageColor{23, 59, 93};

    // The steps of `init`, for an edition with a layout of its own
    /// False, with nothing drawn, for a model without a name.
    bool drawDialog(int carIndex);
    /// A place in the dialog, counted in halves of its size: (1, 1) is the middle.
    GxPoint atHalves(float x, float y) const;
    HDLabelTTF* drawName();
    void drawDescription(float width);
    std::string getStageText() const;
    int getPerformance(int level) const;
    std::string getProductionText() const;
    /// With the cheats on, a tap on that row builds and sells.
    void allowCheatOn(GxNode* productionRow);
    void drawButtons();
    void drawDarkBg();
    void offerTutorial();

    /// Shows the facts again, with the values of a kit that was bought meanwhile.
    virtual void restoreCarStats();
    void showFacts();

    int carIndex_ = 0;
    RHDict carData_;
    int stageKit_ = 0;
    GxWeakRef<GxSprite> dialog_;
    /// Holds the description and the rows.
    GxWeakRef<GxNode> facts_;
    GxWeakRef<HDLabelTTF> stageLabel_, productionLabel_;

private:
    /// The kits above the plain model: levels 2 to 4.
    static constexpr int kKitCount = 3;

    void drawFacts();
    HDLabelTTF* addFactRow(GxPoint place, const std::string& value, const char* captionKey, float width = 25,
                           float fontSize = 14);
    void buildAndSellForCheater();
    void hideCarStats();
    void labelUpgradeButton(const char* picture, const char* captionKey);

    // ---- The stage kits (CarDetailsBoxStageKits.cpp)

    void showStageStats();
    void restoreStageStats();
    void hideStageStats();
    void drawUpgradePanel();
    void updateStageKit();
    void updateStageLabel();
    void buyStageKit();
    void celebrateStageKit();

    bool isInUpgrade_ = false;
    GxWeakRef<GxSprite> carSprite_, upgradeButton_;
    GxWeakRef<HDLabelTTF> upgradeLabel_, performanceLabel_, co2Label_;

    /// Holds all of the upgrade view. Null until that is first shown.
    GxWeakRef<GxNode> kits_;
    std::array<GxWeakRef<HDLabelTTF>, kKitCount> kitNotes_;
    /// The offer, which lies on the next kit's panel.
    GxWeakRef<GxNode> upgradePanel_;
    struct Preview {
        GxWeakRef<HDLabelTTF> current, next;
    } performancePreview_, co2Preview_;
    GxWeakRef<HDLabelTTF> requirementLabel_, priceLabel_;
};
