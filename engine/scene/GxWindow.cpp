/*
 * Opens an SDL window with an OpenGL ES 2 context and turns its events into calls to the touch and
 * key dispatchers and to the owner's callbacks. The left mouse button plays the finger:
 * `fingerDown_` lets moves and releases through only after a press that was passed on.
 * `handleEvents` empties the queue, and `swap` finishes a picture. The renderer is detached before
 * a context goes and attached once the next one exists.
 */
#include "scene/GxWindow.h"

#include "base/GxLog.h"
#include "graphics/GxDevice.h"
#include "graphics/GxRenderer.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxTouchDispatcher.h"
#include "scene/GxView.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <csignal>
#include <pthread.h>
#include <string_view>
#include <sys/prctl.h>
#include <utility>

namespace {

constexpr int kSmallestWidth = 240;
constexpr int kSmallestHeight = 160;

// The hints come before the start of video, which is when SDL reads them. The off-screen driver is
// forced even against the environment; the other list is a mere default, tried from left to right.
// Without its signal handlers SDL doesn't turn Ctrl-C into a quit event.
bool startVideo(GxWindow::Kind kind) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (kind == GxWindow::Kind::Offscreen)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    else if (!SDL_getenv("WAYLAND_DISPLAY")) // Trying Wayland in vain prints an error.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,offscreen");
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

// To be called before the window is created, since SDL chooses the window's pixel format by these
// values. No depth buffer is asked for, as drawing goes by z-order.
void askForGles2() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(channel, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

GxPoint pointAt(int x, int y) {
    return GxView::get()->pixelToPoint({x, y});
}

/// While text input is on, an input method may swallow keys and show its own window.
void followKeyboard() {
    // Compared with SDL's own state, so that input is started and stopped only when something
    // changes.
    const bool typing = GxKeyDispatcher::get()->getTypingDelegate() != nullptr;
    if (typing && !SDL_IsTextInputActive())
        SDL_StartTextInput();
    else if (!typing && SDL_IsTextInputActive())
        SDL_StopTextInput();
}

} // namespace

std::unique_ptr<GxWindow> GxWindow::open(Kind kind, int width, int height, const char* title) {
    // Owned from the start, so that an early return also destroys whatever has been made by then.
    std::unique_ptr<GxWindow> window(new GxWindow());
    window->kind_ = kind;
    if (startVideo(kind)) {
        askForGles2();
        window->window_ = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                           SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    }
    if (!window->window_) {
        gxLogError("Cannot open a window: %s", SDL_GetError());
        return nullptr;
    }
    if (!window->recreateContext())
        return nullptr;

    if (kind == Kind::OnScreen)
        SDL_SetWindowMinimumSize(window->window_, kSmallestWidth, kSmallestHeight);
    window->updateFrameSize();
    return window;
}

bool GxWindow::hasDisplay() {
    if (!startVideo(Kind::OnScreen))
        return false;
    // A successful start proves little, because the driver list falls back to `offscreen`. The
    // name belongs to SDL, so it is compared before video is shut down.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    const bool seen = driver != "offscreen" && driver != "dummy";
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return seen;
}

void GxWindow::showProblem(const std::string& title, const std::string& message) {
    if (!hasDisplay())
        return;
    // The box is a process of its own. Both end at Ctrl-C, for there is nothing to save, and the box with this one.
    for (const int number : {SIGHUP, SIGINT, SIGTERM})
        std::signal(number, SIG_DFL);
    // The handler runs in the child right after the fork, and the setting outlasts an exec. It
    // stays registered, so later forks of this process get it too.
    pthread_atfork(nullptr, nullptr, [] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), message.c_str(), nullptr);
}

GxWindow::~GxWindow() {
    // The context goes before its window, and both before video.
    deleteContext();
    if (window_)
        SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void GxWindow::handleEvents(float waitSeconds) {
    followKeyboard();
    // With a null event SDL waits but leaves the event in the queue, so the loop below gets it
    // too. Waits under a millisecond round down to 0.
    if (waitSeconds > 0)
        SDL_WaitEventTimeout(nullptr, static_cast<int>(waitSeconds * 1000));
    for (SDL_Event event; SDL_PollEvent(&event);)
        handleEvent(event);
}

void GxWindow::swap() {
    // Off the screen there is nothing to show, so this just waits until the drawing is done.
    if (kind_ == Kind::OnScreen)
        SDL_GL_SwapWindow(window_);
    else
        glFinish();
}

// The old context goes first, so a failure leaves the window with none and `context_` null.
bool GxWindow::recreateContext() {
    deleteContext();
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) {
        gxLogError("Cannot make an OpenGL ES 2 context: %s", SDL_GetError());
        return false;
    }
    // Applies to the current context, which the new one has become by its creation.
    SDL_GL_SetSwapInterval(kind_ == Kind::OnScreen ? 1 : 0);
    GxDevice::get()->finishEachTarget(kind_ != Kind::OnScreen);
    GxRenderer::get()->attachContext();
    return true;
}

void GxWindow::deleteContext() {
    if (!context_)
        return;
    // The renderer lets go while the context still exists.
    GxRenderer::get()->detachContext();
    SDL_GL_DeleteContext(std::exchange(context_, nullptr));
}

void GxWindow::handleEvent(const SDL_Event& event) {
    GxTouchDispatcher* touches = GxTouchDispatcher::get();
    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
        // A click without focus starts no touch, and its moves and release are then ignored as
        // well.
        if (event.button.button == SDL_BUTTON_LEFT && focused_) {
            fingerDown_ = true;
            touches->touchBegan(pointAt(event.button.x, event.button.y));
        }
        break;
    case SDL_MOUSEMOTION:
        if (fingerDown_)
            touches->touchMoved(pointAt(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONUP:
        // The button is tested first, so that releasing another one doesn't lift the finger.
        if (event.button.button == SDL_BUTTON_LEFT && std::exchange(fingerDown_, false))
            touches->touchEnded(pointAt(event.button.x, event.button.y));
        break;
    case SDL_KEYDOWN:
        if (focused_)
            handleKey(event);
        break;
    case SDL_TEXTINPUT:
        GxKeyDispatcher::get()->insertText(event.text.text);
        break;
    case SDL_WINDOWEVENT:
        handleWindowEvent(event);
        break;
    case SDL_QUIT:
        if (onCloseRequested)
            onCloseRequested();
        break;
    }
}

void GxWindow::handleWindowEvent(const SDL_Event& event) {
    switch (event.window.event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
    case SDL_WINDOWEVENT_MINIMIZED:
        setFocused(false);
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_RESTORED:
        setFocused(true);
        break;
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        // The size is brought up to date before the callback, which thus finds the new one. A
        // resize costs the picture just as an exposure does.
        updateFrameSize();
        [[fallthrough]];
    case SDL_WINDOWEVENT_EXPOSED:
        if (onPictureLost)
            onPictureLost();
        break;
    }
}

void GxWindow::handleKey(const SDL_Event& event) {
    GxKeyDispatcher* keys = GxKeyDispatcher::get();
    const SDL_Keycode key = event.key.keysym.sym;
    // Held down, backspace goes on deleting, while escape and back count once a press.
    if (key == SDLK_BACKSPACE)
        keys->deleteBackward();
    else if (key == SDLK_RETURN || key == SDLK_KP_ENTER)
        keys->closeKeyboard();
    else if ((key == SDLK_ESCAPE || key == SDLK_AC_BACK) && !event.key.repeat)
        keys->backKeyPressed();
}

void GxWindow::setFocused(bool focused) {
    // Minimising may report both a lost focus and a minimised window; the callback hears of one
    // change.
    if (focused == focused_)
        return;
    focused_ = focused;
    // The release may never arrive here once the focus is gone, so the touch is cancelled now. A
    // release that does come later finds no finger down.
    if (std::exchange(fingerDown_, false))
        GxTouchDispatcher::get()->touchCancelled();
    if (onFocusChanged)
        onFocusChanged(focused);
}

void GxWindow::updateFrameSize() {
    int width = 0;
    int height = 0;
    // Asks for the size in pixels that GL draws to, as `GxView` needs, which need not be the size
    // the window was opened with.
    SDL_GL_GetDrawableSize(window_, &width, &height);
    GxView::get()->setFrameSize({width, height});
}
