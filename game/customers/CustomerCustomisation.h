#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/RHDict.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <vector>

class HDLabelTTF;
class TutorialMenu;

/// The avatar editor. The look that it edits is its own until the window is closed.
class CustomerCustomisation : public PopupWindow, public TutorialMenuDelegate, public FrameBufferOwner {
public:
    static CustomerCustomisation* create() { return gxCreate<CustomerCustomisation>(); }
    CustomerCustomisation() : PopupWindow(/*touchPriority*/ -11) {}
    bool init() override;
    /// The hub and the profile window show the avatar too, and are told when it is finished.
    void setSenderAs(GxNode* sender) { sender_ = sender; }
    void onEnter() override;
    /// Keeps the look.
    void exitMenu() override;
    void performTutorialActionByName(const std::string& action) override;
    void refreshTexture() override;

private:
    struct Category {
        GxWeakRef<HDLabelTTF> label;
        /// The part last chosen here, which a random look doesn't change.
        int partSelected = 0;
    };

    void drawBg();
    void addSexButton(const char* sex, const char* captionKey, GxColor3B color, float x);
    void drawArrows();
    void drawCategories();
    void refreshAvatarSprite();
    void updateArrowNode();

    void selectCategory(int index);
    /// Forth or back in the category's list, round and round.
    void stepPart(int step);
    void randomize(const std::string& sex);

    RHDict avatar_;
    std::vector<Category> categories_;
    int currentCategory_ = 0;
    GxWeakRef<GxNode> sender_;
    GxWeakRef<GxSprite> dialog_, avatarPicture_, band_, hand_;
    GxWeakRef<GxNode> arrows_;
    GxWeakRef<TutorialMenu> tutorial_;
};
