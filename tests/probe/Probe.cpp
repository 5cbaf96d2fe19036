// The native methods of the Java class Probe.

#include "Jni/JavaBridge.h"
#include "base/GxRandom.h"
#include "ext/GxThreadExecutor.h"
#include "ext/StringUtils.h"
#include "files/GxWriteQueue.h"
#include "graphics/GxImage.h"
#include "graphics/GxRenderer.h"
#include "graphics/GxSpriteFrameCache.h"
#include "graphics/GxTextureCache.h"
#include "net/GxHttpClient.h"
#include "probe/PlayGift.h"
#include "probe/PlayHand.h"
#include "probe/PlayValue.h"
#include "probe/Stopwatch.h"
#include "probe/TargetFinder.h"
#include "probe/TestScreen.h"
#include "scene/GxDirector.h"

#include <stdexcept>
#include <thread>

// JNI finds a native method by this very symbol, made of package, class and method, so renaming
// any of them in Java means renaming it here.
#define PROBE_METHOD(Result, name) extern "C" JNIEXPORT Result Java_com_tulvex_revhavengearmill_play_Probe_##name

using JavaBridge::toText;
using namespace std::chrono_literals;

namespace {

constexpr auto kPatienceForAnswers = 10s;

// ThrowNew just marks the exception as pending, and Java sees it after the native method has
// returned. Callers should therefore return at once, without further calls into env.
void refuse(JNIEnv* env, const std::string& reason) {
    env->ThrowNew(env->FindClass("java/lang/IllegalArgumentException"), reason.c_str());
}

TargetFinder::Kind kindOf(JNIEnv* env, jstring name) {
    using TargetFinder::Kind;
    const std::string kind = toText(env, name);
    // Any word other than "text" and "picture" means a class.
    return kind == "text" ? Kind::Text : kind == "picture" ? Kind::Picture : Kind::Class;
}

// The reference points into the registry, which lives as long as the program. An unknown name
// throws with all known ones, in alphabetical order because the map is sorted.
template <class Entry>
const Entry& lookUp(const std::map<std::string, Entry>& entries, const std::string& name, const std::string& kind) {
    if (const auto entry = entries.find(name); entry != entries.end())
        return entry->second;
    std::string reason = "no such " + kind + "; there are";
    for (const auto& entry : entries)
        reason += " " + entry.first;
    throw std::invalid_argument(reason);
}

/// Stepped frames outrun any server, so answers get their real time here. A line that never falls quiet gets it once.
void awaitAnswers() {
    // Outlives the call: once a wait has ended with requests still open, the next calls skip the
    // loop.
    static bool gaveUp = false;
    GxHttpClient* client = GxHttpClient::get();
    const auto deadline = std::chrono::steady_clock::now() + kPatienceForAnswers;
    // The count is read again in each round, since handling one answer may send another request.
    while (client->getPendingCount() > 0 && !gaveUp && std::chrono::steady_clock::now() < deadline) {
        std::this_thread::sleep_for(1ms);
        // The answers are handled on this thread. The sleep stays outside the stopwatch, so it
        // isn't booked as work.
        Stopwatch::timeAnswer([client] { client->dispatchResponses(); });
    }
    // Also lifts the ban: as soon as a call finds nothing pending, the next one has its full ten
    // seconds again.
    gaveUp = client->getPendingCount() > 0;
}

} // namespace

PROBE_METHOD(void, launchScreen)(JNIEnv* env, jclass, jstring name) {
    if (!TestScreen::prepareLaunch(toText(env, name)))
        refuse(env, "no such screen; there are " + StringUtils::join(TestScreen::names(), ' '));
}

PROBE_METHOD(void, pinRandomSeed)(JNIEnv*, jclass, jlong seed) {
    gxPinRandomSeed(seed);
}

// Tasks come before the write queue, so that files which a task still hands to the queue are
// waited for too.
PROBE_METHOD(void, settle)(JNIEnv*, jclass, jboolean waitForAnswers) {
    gxWaitAllTasksDone();
    GxWriteQueue::get()->waitForAll();
    // While the director stands still, no answers are awaited or handed out here.
    if (waitForAnswers && GxDirector::get()->isAnimating())
        awaitAnswers();
}

PROBE_METHOD(void, startWatch)(JNIEnv*, jclass) {
    Stopwatch::start();
}

PROBE_METHOD(void, stopWatch)(JNIEnv*, jclass) {
    Stopwatch::stop();
}

PROBE_METHOD(void, finishFrame)(JNIEnv*, jclass) {
    Stopwatch::finishFrame();
}

PROBE_METHOD(jfloatArray, find)(JNIEnv* env, jclass, jstring kind, jstring name) {
    std::vector<jfloat> coordinates;
    // Java gets a flat list of pairs: places at (10, 20) and (30, 40) become 10, 20, 30, 40.
    // Nothing found gives an empty array, not an exception.
    for (GxPoint place : TargetFinder::find(kindOf(env, kind), toText(env, name)))
        coordinates.insert(coordinates.end(), {place.x, place.y});

    const auto count = static_cast<jsize>(coordinates.size());
    jfloatArray array = env->NewFloatArray(count);
    env->SetFloatArrayRegion(array, 0, count, coordinates.data());
    return array;
}

PROBE_METHOD(jstring, describe)(JNIEnv* env, jclass, jstring kind) {
    std::string list;
    for (const std::string& name : TargetFinder::visibleNames(kindOf(env, kind)))
        list += (list.empty() ? "" : " | ") + name;
    return JavaBridge::toJavaString(env, list.empty() ? "nothing of the kind" : list);
}

PROBE_METHOD(jdouble, value)(JNIEnv* env, jclass, jstring name) {
    try {
        // The second pair of brackets calls the reader that was found. Both the search and the
        // reader may throw, and either message reaches the script.
        return lookUp(PlayValue::all(), toText(env, name), "value")();
    } catch (const std::invalid_argument& problem) {
        refuse(env, problem.what());
    }
    // Java never sees this 0, because the exception is pending by then.
    return 0;
}

// A giver has to report failure as std::invalid_argument, the one type that is caught and passed
// on to Java.
PROBE_METHOD(void, give)(JNIEnv* env, jclass, jstring what, jstring argument) {
    try {
        lookUp(PlayGift::all(), toText(env, what), "gift")(toText(env, argument));
    } catch (const std::invalid_argument& problem) {
        refuse(env, problem.what());
    }
}

PROBE_METHOD(jboolean, spend)(JNIEnv* env, jclass, jstring currency, jint amount) {
    try {
        // False says that the player is short, while an unknown currency ends as an exception.
        return chargePlayer(toText(env, currency), amount);
    } catch (const std::invalid_argument& problem) {
        refuse(env, problem.what());
        return false;
    }
}

// Asks the hand for one move and returns its script lines, which may be several, parted by line
// breaks.
PROBE_METHOD(jstring, nextMove)(JNIEnv* env, jclass, jstring hand) {
    try {
        return JavaBridge::toJavaString(env, lookUp(PlayHand::all(), toText(env, hand), "hand")());
    } catch (const std::invalid_argument& problem) {
        refuse(env, problem.what());
        return nullptr;
    }
}

PROBE_METHOD(jboolean, saveScreen)(JNIEnv* env, jclass, jstring file) {
    // Draws first, so that the picture shows the present state and not that of the last frame.
    GxDirector::get()->drawScreen();
    const GxImage* picture = GxRenderer::get()->captureScreen();
    return picture && picture->saveToFile(toText(env, file), false);
}

// Empties whatever may rightly keep objects before it counts, so it belongs at the very end of a
// run. The pool is drained last, to catch what the steps before it put there.
PROBE_METHOD(jint, countSurvivors)(JNIEnv*, jclass) {
    GxThreadExecutor::cleanupOnExit();
    GxSpriteFrameCache::get()->removeSpriteFrames();
    GxTextureCache::get()->removeAllTextures();
    GxAutoreleasePool::drain();
    constexpr int kLibrarysOwnObjects = 1; // The NotificationBridge.
    // With 4 objects alive it returns 3, and 0 means that nothing was left behind.
    return static_cast<jint>(GxObject::getLiveCount()) - kLibrarysOwnObjects;
}
