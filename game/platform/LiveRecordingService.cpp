/*
 * Passes calls for screen recording, sharing and the front camera on to static Java methods. One
 * flag, manual_, decides who owns a recording: the automatic start and stop check it before they
 * do anything, and the manual pair sets and clears it. Both kinds of start end in startRecording,
 * which also logs the event. Whether a recording runs isn't remembered here; that question goes to
 * Java as well.
 */
#include "platform/LiveRecordingService.h"

#include "Jni/JavaConverter.h"
#include "Jni/JavaObject.h"
#include "ext/RHDict.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniEveryplay";
constexpr int kFramesPerSecond = 60;

} // namespace

LiveRecordingService* LiveRecordingService::get() {
    static LiveRecordingService instance;
    return &instance;
}

bool LiveRecordingService::isRecordingSupported() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isRecordingSupported", "()Z");
}

bool LiveRecordingService::isCurrentlyRecording() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isRecording", "()Z");
}

void LiveRecordingService::startReplayRecording() {
    if (!manual_)
        startRecording("auto");
}

void LiveRecordingService::stopReplayRecording() {
    if (!manual_)
        JavaObject::CallStaticMethod(kJavaClass, "stopRecording", "()V");
}

void LiveRecordingService::startManualReplayRecording() {
    // startRecording is called directly, because startReplayRecording returns at once while the
    // flag is set.
    manual_ = true;
    startRecording("manual");
}

void LiveRecordingService::stopManualReplayRecording() {
    // The flag is cleared first, or stopReplayRecording would find it set and leave the recording
    // running.
    manual_ = false;
    stopReplayRecording();
}

void LiveRecordingService::displaySharingReplayModal() {
    // The service wants a score and a level with each replay; this game has neither.
    const RHDict properties = RHDict::create();
    properties.setInt("score", 42);
    properties.setString("level_name", "Factory");
    // When the conversion gives no object the properties are skipped, yet the sharing window still
    // opens.
    if (const JavaObject* json = JavaConverter::convert(properties.data()))
        JavaObject::CallStaticMethod(kJavaClass, "setUserProperties", "(Lorg/json/JSONObject;)V", json->getObject());
    JavaObject::CallStaticMethod(kJavaClass, "showEveryplaySharingModal", "()V");
}

void LiveRecordingService::startFrontCameraDisplay() {
    JavaObject::CallStaticMethod(kJavaClass, "startFrontCameraDisplay", "()V");
}

bool LiveRecordingService::isFrontCameraActive() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isFrontCameraActive", "()Z");
}

void LiveRecordingService::stopFrontCameraDisplay() {
    JavaObject::CallStaticMethod(kJavaClass, "stopFrontCameraDisplay", "()V");
}

void LiveRecordingService::startRecording(const std::string& type) {
    JavaObject::CallStaticMethod(kJavaClass, "setTargetFPS", "(I)V", kFramesPerSecond);
    JavaObject::CallStaticMethod(kJavaClass, "startRecording", "()V");
    GameManager::get()->logGameEvent("REPLAY_RECORDING_START", {{"type", type}});
}
