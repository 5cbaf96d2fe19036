// Shows one text of the table and one tuning value of the player, and fetches both from the server.

#include "S3/GxCloud.h"
#include "base/GxText.h"
#include "player/Player.h"
#include "probe/TestScreen.h"
#include "screens/TestButton.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteLanguageManager.h"

namespace {

class RemoteContentLayer : public GxLayer {
public:
    // The singletons must exist before the first update reads them. The captions start empty and
    // get their text there.
    bool init() override {
        GxCloud::init();
        Player::initInstance<Player>();
        DiskDataManager::createInstance();
        Player::get()->init();

        text_ = addCaption(this, "", {240, 240});
        tuning_ = addCaption(this, "", {240, 200});
        TestButton::add(this, "Fetch", {240, 80}, fetch);
        scheduleUpdate();
        return true;
    }

    // Asks for both values in each frame, so no answer from the server has to find its way to this
    // layer.
    void update(float seconds) override {
        text_->setString(DiskDataManager::get()->getLocalizedString("msg_waiting_data"));
        tuning_->setString(gxFormat("A donut every %d s", Player::get()->getSecondsForFreeDonuts()));
    }

private:
    // Being static, it holds no layer: an answer that comes after the screen has closed touches
    // just the singletons. The two requests are independent, and a failed text download leaves the
    // strings as they are.
    static void fetch() {
        RemoteLanguageManager::get()->cacheDictionary("server-localized-messages.plist", [](bool arrived) {
            if (arrived)
                DiskDataManager::get()->updateLocalizedStrings();
        });
        Player::get()->loadGameValueFromServer();
    }

    GxPointer<GxLabel> text_;
    GxPointer<GxLabel> tuning_;
};

const TestScreen screen("RemoteContent", [] { return gxCreate<RemoteContentLayer>(); });

} // namespace
