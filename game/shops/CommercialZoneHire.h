#pragma once

#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <string>

class CommercialShop;
class HDLabelTTF;
class RHDict;

/// The window with a shop's jobs. A free one opens the friends list, which reads the offer from this window.
class CommercialZoneHire : public PopupWindow, public TutorialMenuDelegate {
public:
    static CommercialZoneHire* create(CommercialShop* shop);

    using PopupWindow::init;
    bool init(CommercialShop* shop);
    void performTutorialActionByName(const std::string& action) override;

    // The job on offer
    int getShopLineIndex() const { return shopLineIndex_; }
    int getShopTypeIndex() const { return shopTypeIndex_; }
    int getJobIndex() const { return jobIndex_; }
    const std::string& getShopName() const { return shopName_; }
    /// Of the text table, for a friend who plays in another language.
    const std::string& getShopNameKey() const { return shopNameKey_; }

private:
    void drawBG();
    void makeEmployeesButton();
    GxSprite* createBoxForDic(const RHDict& job, int jobIndex);
    void refreshCollectLabel();
    void chooseJob(int jobIndex, GxSprite* hireButton);
    void validateHire();

    int shopLineIndex_ = 0;
    int shopTypeIndex_ = 0;
    int jobIndex_ = 0;
    std::string shopName_, shopNameKey_;
    GxWeakRef<CommercialShop> shop_;
    GxWeakRef<GxSprite> windowSprite_;
    GxWeakRef<HDLabelTTF> collectLabel_;
};
