// Shows what the game hears from the device, and sends texts, files and requests through it.

#include "base/GxNotificationCenter.h"
#include "files/GxFileUtils.h"
#include "graphics/GxTextField.h"
#include "platform/PlatformInterface.h"
#include "probe/TestScreen.h"
#include "screens/TestButton.h"

namespace {

// Two ways of hearing from the device meet here. The date and the connection are asked for again
// in each update, while changes of clock and time zone arrive as notifications and go to the news
// label, which the buttons share.
class DeviceLayer : public GxLayer {
public:
    bool init() override {
        date_ = addCaption(this, "", {240, 290});
        network_ = addCaption(this, "", {240, 260});
        news_ = addCaption(this, "No news", {240, 230});
        note_ = GxTextField::create("A note", {400, 30}, GxTextAlignment::Center, kGxDefaultFont, 16);
        note_->setPosition({240, 190});
        addChild(note_);

        TestButton::add(this, "Write", {60, 40}, [this] { note_->attachKeyboard(); });
        TestButton::add(this, "Save", {180, 40}, [this] { saveNote(); });
        TestButton::add(this, "Read", {300, 40}, [this] { readNote(); });
        TestButton::add(this, "Pick", {420, 40}, [this] { pickPicture(); });

        GxNotificationCenter::get()->addObserver(this, &DeviceLayer::onTimeChanged, kEventTimeChanged);
        GxNotificationCenter::get()->addObserver(this, &DeviceLayer::onTimeZoneChanged, kEventTimeZoneChanged);
        // The date and network labels start out empty and get their text only in update(), so
        // without this call they would stay blank.
        scheduleUpdate();
        return true;
    }

    void update(float seconds) override {
        date_->setString(PlatformInterface::formatCurrentTime("EEE yyyy-MM-dd HH:mm"));
        network_->setString(PlatformInterface::isConnectedToNet() ? "Online" : "Offline");
    }

private:
    // Save and Read both take the path from here, so they always mean the same file.
    static std::string notePath() { return PlatformInterface::getDocumentPath("Note.dat"); }

    void onTimeChanged() { news_->setString("The clock was set"); }
    void onTimeZoneChanged() { news_->setString("The time zone changed"); }

    void saveNote() {
        const std::string text = note_->getString();
        // The note becomes the only string in the array under "notes".
        GxFileUtils::writeFile(notePath(), "<plist><dict><key>notes</key><array><string>" + text +
                                               "</string></array></dict></plist>");
        PlatformInterface::showAlert("Saved", text, "OK");
    }

    /// Both the pattern and the file come back from Java.
    void readNote() {
        // Quotes mark literal text in a date pattern, so a note such as Hello passes through the
        // formatter as Hello instead of being read as pattern letters.
        const std::string echo = PlatformInterface::formatCurrentTime("'" + note_->getString() + "'");
        // The file is searched as raw text, not parsed, so part of the saved note also counts as
        // kept. After saving "milk", a field changed to "mil" gives "Kept: mil", and one changed
        // to "tea" gives "Lost: tea".
        const bool inFile = PlatformInterface::getFileContent(notePath()).find(echo) != std::string::npos;
        news_->setString((inFile ? "Kept: " : "Lost: ") + echo);
    }

    // The picture arrives in a callback. Each pick adds another sprite at the same place, and
    // earlier ones stay beneath it.
    void pickPicture() {
        PlatformInterface::pickImageFromLocalStorage([this](GxSprite* picture) {
            picture->setPosition({240, 120});
            addChild(picture);
            news_->setString("Picked a picture");
        });
    }

    GxPointer<GxLabel> date_;
    GxPointer<GxLabel> network_;
    GxPointer<GxLabel> news_;
    GxPointer<GxTextField> note_;
};

const TestScreen screen("Device", [] { return gxCreate<DeviceLayer>(); });

} // namespace
