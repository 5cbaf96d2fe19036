// Shows the picture that the setting `picture` names, from the device or the content server.

#include "base/GxSettings.h"
#include "play/TestScreen.h"
#include "screens/BarePlayer.h"
#include "ui/WebSprite.h"

namespace {

const TestScreen screen("WebPicture", [] {
    setUpBarePlayer();
    WebSprite* picture = WebSprite::create(GxSettings::get("picture"));
    picture->setPosition({240, 160});
    return picture;
});

} // namespace
