/*
 * Opens the streaming offer and lets the player pick a picture from the device, which is saved as
 * a small square before the profile switches to it.
 */
#include "events/StreamWindow.h"

#include "events/EventManager.h"
#include "graphics/GxRenderTexture.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

#include <algorithm>

namespace {

constexpr int kPictureSide = 128;

bool saveAsSquare(GxSprite* image, const std::string& path) {
    const float longSide = image ? std::max(image->getContentSize().width, image->getContentSize().height) : 0;
    if (longSide <= 0)
        return false;
    // The longer side fills the square: 512 by 256 shrinks to 128 by 64, centred.
    image->setScale(kPictureSide / longSide);
    image->setPosition({kPictureSide / 2, kPictureSide / 2});
    GxRenderTexture* canvas = GxRenderTexture::create(kPictureSide, kPictureSide, /*density*/ 1);
    // Transparent, so the strips beside the picture stay empty.
    canvas->beginWithClear(1, 1, 1, 0);
    canvas->draw(image);
    canvas->end();
    return canvas->saveToFile(path);
}

} // namespace

bool StreamWindow::init() {
    EventManager::get()->displayCustomOffer("streamYourself");
    shareManualRecording();
    return true;
}

void StreamWindow::chooseFileAsPicture() {
    PlatformInterface::pickImageFromLocalStorage([window = GxWeakRef<StreamWindow>(this)](GxSprite* image) {
        // The picker may answer after the window has gone. The type changes only once the file is
        // saved.
        if (!window || !window->getParent() || !saveAsSquare(image, picturePath()))
            return;
        setPictureType(kDevicePicture);
        window->onPictureChosen();
    });
}
