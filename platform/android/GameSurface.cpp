// The entry points of the Java class GameSurface. The thread that calls them is the game's main thread.

#include "Jni/JavaObject.h"
#include "app/AppDelegate.h"
#include "base/GxLog.h"
#include "base/GxSettings.h"
#include "ext/GxSpriteExt.h"
#include "ext/GxThreadExecutor.h"
#include "files/GxFileUtils.h"
#include "files/GxWriteQueue.h"
#include "platform/PlatformJava.h"
#include "scene/GxDirector.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxTouchDispatcher.h"
#include "scene/GxWindow.h"

#define SURFACE_METHOD(Result, name) extern "C" JNIEXPORT Result Java_com_tulvex_revhavengearmill_GameSurface_##name

using JavaBridge::toText;

namespace {

constexpr const char* kTitle = "Dino Works";
/// In the background a frame only waits for events, but it returns now and then so that Java can end the game.
constexpr float kBackgroundWaitSeconds = 0.25f;

GxWindow* window = nullptr; // Not left to static destruction, which runs on another thread.
bool terminated = false;

void terminate() {
    if (!std::exchange(terminated, true))
        GxApplication::get()->applicationWillTerminate();
}

void reportFocus(bool focused) {
    JavaObject::CallStaticMethod(PlatformJava::kActivityClass, "onWindowFocusChanged", "(Z)V", focused);
}

/// The game chooses its design size while this is shown, so it fits itself to the window whenever it is drawn.
class LaunchSplash : public GxNode {
public:
    explicit LaunchSplash(GxSprite* picture) : picture_(picture) { addChild(picture); }

    void visit(const GxTransform& parentToTarget) override {
        GxSpriteExt::coverWindow(picture_);
        GxNode::visit(parentToTarget);
    }

private:
    GxPointer<GxSprite> picture_;
};

void showSplash(GxWindow::Kind kind) {
    GxSprite* picture = GxSprite::create("mirel_logo_splash.png");
    if (!picture)
        return;
    GxDirector::get()->setOverlay(gxAutorelease(new LaunchSplash(picture)));
    if (kind == GxWindow::Kind::OnScreen) { // The first frame comes only after the launch.
        GxDirector::get()->drawScreen();
        window->swap();
    }
}

void launch(GxWindow::Kind kind) {
    // A test screen brings an application of its own. Either lives as long as the process.
    if (!GxApplication::get()) {
        showSplash(kind);
        new AppDelegate();
    }
    const bool launched = GxApplication::get()->applicationDidFinishLaunching();
    gxLogTagged(GxLogPriority::Debug, "main", "Native renderer init %d", launched);
}

} // namespace

SURFACE_METHOD(void, setFolders)(JNIEnv* env, jclass, jstring resources, jstring writable) {
    GxFileUtils::get()->setResourceRoot(toText(env, resources));
    GxFileUtils::get()->setWritablePath(toText(env, writable));
}

SURFACE_METHOD(void, setSetting)(JNIEnv* env, jclass, jstring key, jstring value) {
    GxSettings::set(toText(env, key), toText(env, value));
}

SURFACE_METHOD(void, loadSettings)(JNIEnv* env, jclass, jstring file) {
    GxSettings::loadFile(toText(env, file));
}

SURFACE_METHOD(jstring, getSetting)(JNIEnv* env, jclass, jstring key, jstring fallback) {
    return JavaBridge::toJavaString(env, GxSettings::get(toText(env, key), toText(env, fallback)));
}

SURFACE_METHOD(jboolean, hasDisplay)(JNIEnv*, jclass) {
    return GxWindow::hasDisplay();
}

SURFACE_METHOD(void, showProblem)(JNIEnv* env, jclass, jstring title, jstring message) {
    GxWindow::showProblem(toText(env, title), toText(env, message));
}

SURFACE_METHOD(jboolean, open)(JNIEnv*, jclass, jboolean onScreen, jint width, jint height) {
    const auto kind = onScreen ? GxWindow::Kind::OnScreen : GxWindow::Kind::Offscreen;
    window = GxWindow::open(kind, width, height, kTitle).release();
    if (!window)
        return false;
    window->onFocusChanged = reportFocus;
    window->onPictureLost = [] {
        if (GxDirector::get()->isAnimating())
            return; // The next frame draws it.
        GxDirector::get()->drawScreen();
        window->swap();
    };
    window->onCloseRequested = terminate;
    launch(kind);
    return true;
}

SURFACE_METHOD(void, hideSplash)(JNIEnv*, jclass) {
    GxDirector::get()->setOverlay(nullptr);
}

SURFACE_METHOD(jboolean, drawFrame)(JNIEnv*, jclass) {
    GxDirector* director = GxDirector::get();
    window->handleEvents(director->isAnimating() ? 0 : kBackgroundWaitSeconds);
    director->runFrame();
    if (director->hasEnded())
        return false;
    if (director->isAnimating())
        window->swap();
    return true;
}

SURFACE_METHOD(jboolean, stepFrame)(JNIEnv*, jclass) {
    GxDirector::get()->stepFrame();
    return !GxDirector::get()->hasEnded();
}

SURFACE_METHOD(void, touchBegan)(JNIEnv*, jclass, jfloat x, jfloat y) {
    GxTouchDispatcher::get()->touchBegan({x, y});
}

SURFACE_METHOD(void, touchMoved)(JNIEnv*, jclass, jfloat x, jfloat y) {
    GxTouchDispatcher::get()->touchMoved({x, y});
}

SURFACE_METHOD(void, touchEnded)(JNIEnv*, jclass, jfloat x, jfloat y) {
    GxTouchDispatcher::get()->touchEnded({x, y});
}

SURFACE_METHOD(void, backKey)(JNIEnv*, jclass) {
    GxKeyDispatcher::get()->backKeyPressed();
}

SURFACE_METHOD(jboolean, replaceText)(JNIEnv* env, jclass, jstring text) {
    if (!GxKeyDispatcher::get()->getTypingDelegate())
        return false;
    GxKeyDispatcher::get()->replaceText(toText(env, text));
    return true;
}

SURFACE_METHOD(void, closeKeyboard)(JNIEnv*, jclass) {
    GxKeyDispatcher::get()->closeKeyboard();
}

SURFACE_METHOD(void, pause)(JNIEnv*, jclass) {
    // A closing window loses the focus. The game has saved and ended its session by then.
    if (!terminated)
        GxApplication::get()->applicationDidEnterBackground();
}

SURFACE_METHOD(void, resume)(JNIEnv*, jclass) {
    if (!terminated)
        GxApplication::get()->applicationWillEnterForeground();
}

SURFACE_METHOD(jboolean, recreateContext)(JNIEnv*, jclass) {
    if (!window->recreateContext())
        return false;
    GxApplication::get()->refreshObjects();
    return true;
}

SURFACE_METHOD(void, terminate)(JNIEnv*, jclass) {
    terminate();
}

SURFACE_METHOD(void, close)(JNIEnv*, jclass) {
    gxWaitAllTasksDone();
    GxWriteQueue::get()->waitForAll();
    delete std::exchange(window, nullptr);
}
