// Its button shows "poster.png" anew, from the device or the content server.

#include "S3/GxCloud.h"
#include "probe/TestScreen.h"
#include "screens/BarePlayer.h"
#include "screens/TestButton.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"
#include "ui/WebSprite.h"

namespace {

constexpr int kPosterTag = 1;

const TestScreen screen("WebPicture", [] {
    setUpBarePlayer();
    GxCloud::init();
    // A first request fetches the folder lists, so that a script can break the picture's own transfer.
    RemoteLanguageManager::get()->cacheImage("none.png", nullptr);
    RemoteAssetsManager::get()->cacheImage("none.png", nullptr);

    GxNode* root = GxNode::create();
    TestButton::add(root, "Show", {240, 40}, [root] {
        WebSprite* poster = WebSprite::create("poster.png");
        poster->setPosition({240, 180});
        root->removeChildByTag(kPosterTag);
        root->addChild(poster, 0, kPosterTag);
    });
    return root;
});

} // namespace
