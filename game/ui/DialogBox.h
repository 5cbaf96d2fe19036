#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxLayer.h"

#include <string>

class GxCallFunc;
class GxSprite;

/// A large character who says one thing over the dimmed screen. It takes every touch, but no GUI level and no back key.
class DialogBox : public GxLayer {
public:
    /// The texts are shown as they are. The continuation may be null. All variants look the same.
    static DialogBox* create(int variant, GxCallFunc* continuation, const std::string& title, const std::string& body,
                             const std::string& buttonText, const std::string& picture);
    DialogBox();
    ~DialogBox() override;
    using GxLayer::init;
    bool init(GxCallFunc* continuation, const std::string& title, const std::string& body,
              const std::string& buttonText, const std::string& picture);

    bool onTouchBegan(const GxTouch& touch) override { return true; }
    void onTouchEnded(const GxTouch& touch) override;
    /// Runs the continuation and closes the box.
    void eraseObject();

private:
    void addCharacter(const std::string& picture);
    void addBox(const std::string& title, const std::string& body, const std::string& buttonText);

    GxWeakRef<GxSprite> buttonSprite_;
    GxPointer<GxCallFunc> continuation_;
};
