// What the ad networks, the attribution service and opened notifications tell the game, from any Java thread.

#include "Jni/JavaBridge.h"
#include "audio/GxAudio.h"
#include "dino/store/DinoShopLayer.h"
#include "ext/GxThreadExecutor.h"
#include "platform/AdjustAnalytics.h"
#include "platform/AdsService.h"
#include "platform/JavaAdjust.h"
#include "platform/NotificationBridge.h"
#include "player/Player.h"
#include "services/GameManager.h"

#include <deque>
#include <mutex>

namespace {

/// The executor runs the newest task first. No frame runs behind a video, so its callbacks would be turned round and
/// leave the music paused; here each turn that the executor gives goes to the oldest one.
void queueInOrder(GxTask task) {
    // Both are static, so the lambda below reaches them without a capture and all threads share
    // one queue.
    static std::mutex mutex;
    static auto& waiting = *new std::deque<GxTask>(); // Java's threads may still call while the process ends.
    {
        // The task is stored before its turn is asked for, so a turn always finds something at the
        // front. The block ends the lock before the executor is called.
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(task));
    }
    // A turn doesn't belong to the task queued with it. If an opening and a closing wait, the
    // closing's turn comes first but runs the opening; the other turn then runs the closing.
    GxThreadExecutor::get()->runOnMainThread([] {
        std::unique_lock lock(mutex);
        const GxTask oldest = std::move(waiting.front());
        waiting.pop_front();
        // Unlocked before the task runs: the mutex isn't recursive, so a task that queues another
        // would block itself, and Java's threads would have to wait for the whole task.
        lock.unlock();
        oldest();
    });
}

// Both networks end here, each with its own event name. Completing the video comes first because
// it yields the category that the event reports.
void rewardVideo(const char* event) {
    const int category = Player::get()->completeRewardedVideo();
    GameManager::get()->logGameEvent(event, {{"CATEGORY", DinoShopLayer::getCategoryString(category)}});
}

// The pause lasts until closeVideo, so the two must run in that order.
void openVideo() {
    GxAudio::get()->pauseMusic();
    GameManager::get()->logGameEvent("REWARDEDVIDED_DISPLAY", nullptr);
}

void closeVideo() {
    GxAudio::get()->resumeMusic();
    GameManager::get()->logGameEvent("REWARDEDVIDED_CLOSED", nullptr);
}

// Unlike a rewarded video, an interstitial also reports to AdsService, before the event is logged.
void openInterstitial() {
    GxAudio::get()->pauseMusic();
    AdsService::get()->onInterstitialAdOpened();
    GameManager::get()->logGameEvent("INTERSTITIAL_DISPLAY", nullptr);
}

void closeInterstitial() {
    GxAudio::get()->resumeMusic();
    AdsService::get()->onInterstitialAdClosed();
    GameManager::get()->logGameEvent("INTERSTITIAL_CLOSED", nullptr);
}

// The payload becomes text here, on Java's thread: the jstring is a local reference, valid only on
// that thread and only until the call returns.
void queueOpenedNotification(JNIEnv* env, jstring payload) {
    queueInOrder(
        [type = JavaBridge::toText(env, payload)] { NotificationBridge::get()->setPendingNotification(type); });
}

} // namespace

extern "C" {

// Java finds these functions by their names, made of package, class and method, so a rename on one
// side alone breaks the link.
JNIEXPORT void Java_com_tulvex_revhavengearmill_jniAdinCube_onRewardedVideoAdRewarded(JNIEnv*, jclass) {
    queueInOrder([] { rewardVideo("REWARDEDVIDED_CLICKED"); });
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniAdinCube_onRewardedVideoAdOpened(JNIEnv*, jclass) {
    queueInOrder(openVideo);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniAdinCube_onRewardedVideoAdClosed(JNIEnv*, jclass) {
    queueInOrder(closeVideo);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniAdinCube_onInterstitialVideoAdOpened(JNIEnv*, jclass) {
    queueInOrder(openInterstitial);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniAdinCube_onInterstitialVideoAdClosed(JNIEnv*, jclass) {
    queueInOrder(closeInterstitial);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniSupersonic_onRewardedVideoAdRewarded(JNIEnv*, jclass) {
    queueInOrder([] { rewardVideo("REWARDEDVIDEO_DISPLAY"); });
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniSupersonic_onRewardedVideoAdOpened(JNIEnv*, jclass) {
    queueInOrder(openVideo);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniSupersonic_onRewardedVideoAdClosed(JNIEnv*, jclass) {
    queueInOrder(closeVideo);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniSupersonic_onInterstitialVideoAdOpened(JNIEnv*, jclass) {
    queueInOrder(openInterstitial);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniSupersonic_onInterstitialVideoAdClosed(JNIEnv*, jclass) {
    queueInOrder(closeInterstitial);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniAdjust_setAttributionDataJNI(JNIEnv* env, jclass, jstring network,
                                                                                jstring adGroup, jstring campaign,
                                                                                jstring creative) {
    using JavaBridge::toText;
    gxLogTagged(GxLogPriority::Debug, JavaAdjust::kLogTag, "___%s START", __func__);
    // All four strings are copied in the capture list, while env and the references are still
    // valid. The task itself needs nothing from Java.
    queueInOrder([network = toText(env, network), adGroup = toText(env, adGroup), campaign = toText(env, campaign),
                  creative = toText(env, creative)] {
        AdjustAnalytics::get()->saveAttributionData(network, adGroup, campaign, creative);
    });
    // Marks the end of the queueing, not of the saving.
    gxLogTagged(GxLogPriority::Debug, JavaAdjust::kLogTag, "___%s STOP", __func__);
}

JNIEXPORT void Java_com_tulvex_revhavengearmill_jniOneSignal_notificationOpenedHandler(JNIEnv* env, jclass,
                                                                                       jstring payload) {
    gxLog("Jni_com_tulvex_revhavengearmill_jniOneSignal_notificationOpenedHandler");
    queueOpenedNotification(env, payload);
}

// Takes the same path as jniOneSignal's handler, so nothing but the payload tells the two apart
// later.
JNIEXPORT void Java_com_tulvex_revhavengearmill_GearmillBox2D_onLocalNotifReceived(JNIEnv* env, jclass,
                                                                                   jstring payload) {
    gxLog("%s", __func__);
    queueOpenedNotification(env, payload);
}

} // extern "C"
