#pragma once

#include "graphics/GxTextField.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

class HDLabelTTF;
class MarketingMenu;
class TutorialMenu;

/// The editor of the brand's name, symbol and colours. Every change goes to the brand manager at once.
class BrandDetailsBox : public PopupWindow, public GxTextFieldDelegate, public TutorialMenuDelegate {
public:
    static BrandDetailsBox* create() { return gxCreate<BrandDetailsBox>(); }
    bool init() override;
    /// The hub shows the logo too.
    void setSenderAs(MarketingMenu* sender);

    void performTutorialActionByName(const std::string& action) override;
    void exitMenu() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    bool onTextFieldAttach(GxTextField* field) override;
    bool onTextFieldDetach(GxTextField* field) override;

private:
    void drawInfo();
    GxSprite* addBox(int row, const char* captionKey, const std::string& value);
    /// Its left half steps the brand's value under that key back, its right half forward, round and round.
    GxSprite* addSwitch(int row, const char* captionKey, const char* infoKey, int count);
    void addColorSwitch(int row, const char* captionKey, const char* infoKey);
    void showDesign();

    void specifyCompanyName();
    void updateBrandName();
    bool isEditingName() const { return nameField_ && nameField_->hasKeyboard(); }

    GxWeakRef<GxSprite> dialogBox_;
    GxWeakRef<GxSprite> logo_;
    GxWeakRef<HDLabelTTF> nameLabel_;
    GxWeakRef<HDLabelTTF> symbolLabel_;
    /// With the keys of their colours.
    std::vector<std::pair<GxWeakRef<GxSprite>, const char*>> swatches_;
    GxWeakRef<GxTextField> nameField_;
    GxWeakRef<MarketingMenu> sender_;
    GxWeakRef<TutorialMenu> tutorial_;
    GxPoint lastTouch_;
    bool isWaitingTutorialName_ = false;
};
