// A game state without the factory, with buttons for the outside services.

#include "addons/GxLocalNotification.h"
#include "platform/AdsService.h"
#include "platform/OneSignalService.h"
#include "player/Player.h"
#include "probe/PlayValue.h"
#include "probe/TestScreen.h"
#include "screens/TestButton.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr double kReminderDelay = 3600;

// Lives outside the layer, so it can be read without one, and it counts from 0 for the whole
// process.
int rewards = 0;

struct PlainPlayer : Player {};

class ServicesLayer : public GxLayer {
public:
    // The player and the data manager must both exist before the player's init. The caption is
    // made before any button, since the actions write to it.
    bool init() override {
        Player::initInstance<PlainPlayer>();
        DiskDataManager::createInstance();
        Player::get()->init();
        GameManager::get()->initAnalyticsService();

        news_ = addCaption(this, "No news", {240, 230});
        TestButton::add(this, "Video", {60, 40}, [this] { watchVideo(); });
        TestButton::add(this, "Push", {180, 40}, [this] { sendPush(); });
        TestButton::add(this, "Remind", {300, 40}, [] {
            GxLocalNotification::createAndSendMissedYou(kReminderDelay, "Come back", "social_gift");
        });
        TestButton::add(this, "Ready", {420, 40}, [] { Player::get()->setStartUpComplete(true); });
        TestButton::add(this, "Milestone", {60, 100}, [] { GameManager::get()->logGameEvent("endTutorial"); });
        return true;
    }

private:
    // Looks for a video right after asking for one. If it arrives later, this press still says "No
    // video", and the next press can show it. The reward counts when the player calls back, not at
    // the press.
    void watchVideo() {
        AdsService::get()->requestRewardedVideo("");
        if (AdsService::get()->isRVAvailable())
            Player::get()->watchRewardedVideo("FinishNow", [] { ++rewards; });
        else
            news_->setString("No video");
    }

    // The answer may come after the layer has gone. The callback therefore holds its own reference
    // to the label, and not `this`.
    void sendPush() {
        OneSignalService::get()->postNotification(
            "friend", "", "A gift for you 🎁", "spring", "dino://gift",
            [news = news_](bool sent) { news->setString(sent ? "Push sent" : "Push failed"); });
    }

    GxPointer<GxLabel> news_;
};

const TestScreen screen("Services", [] { return gxCreate<ServicesLayer>(); });
const PlayValue rewardCount("rewards", [] { return rewards; });

} // namespace
