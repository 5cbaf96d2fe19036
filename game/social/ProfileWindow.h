#pragma once

#include "graphics/GxTextField.h"
#include "ui/Window.h"

#include <functional>

class HDLabelTTF;

/// Where the player sets the name and the picture that others see. A chosen picture is kept at once; it and the name
/// go to the backend when he confirms.
class ProfileWindow : public PopupWindow, public GxTextFieldDelegate {
public:
    /// For a player who is logged in.
    static ProfileWindow* create() { return gxCreate<ProfileWindow>(); }
    ProfileWindow() : PopupWindow(/*touchPriority*/ -10) {}
    bool init() override;
    void onExit() override;
    void refreshCurrentAvatar();
    /// Fetches the picture of the player's social account, if he wants that one. When it has come and he still does, it
    /// takes the place of the old one, and `replaced` is called.
    static void fetchSocialPicture(std::function<void()> replaced);

    bool onTextFieldAttach(GxTextField* field) override;
    bool onTextFieldDetach(GxTextField* field) override;

protected:
    enum PictureType { kSocialPicture = 1, kAvatarPicture = 2, kDevicePicture = 3 };

    static std::string picturePath();
    static void setPictureType(PictureType type);
    /// Ends it first. Nothing happens without one.
    static void shareManualRecording();
    void drawBg();
    void onPictureChosen();

private:
    void drawName(float x);
    void drawPictureChoices(float x);

    void showName(const std::string& name);
    void typeUsername();
    void updateUsername();
    void chooseAvatarAsPicture();
    void chooseFacebookPictureAsPicture();
    void updatePicture();
    void displayAvatarEditor();
    void validateUpdate();

    GxWeakRef<GxNode> container_;
    GxWeakRef<GxSprite> pictureBox_, pictureSprite_, avatarChoiceBox_;
    GxWeakRef<HDLabelTTF> nameLabel_;
    GxWeakRef<GxTextField> textField_;
    /// All that was typed, also beyond the longest name.
    std::string pendingName_;
    bool pictureChanged_ = false;
    bool confirmed_ = false;
};
