#pragma once

#include "base/GxGeometry.h"

#include <functional>
#include <memory>

struct SDL_Window;
union SDL_Event;

/// The surface that the game draws on, with its OpenGL ES 2 context, and the mouse and keyboard that belong to it.
/// It keeps the frame size of `GxView` up to date. Use it on the thread that opened it.
class GxWindow {
public:
    enum class Kind { OnScreen, Offscreen };

    /// Null, and logged, when it can't be opened. The context is current and the renderer attached to it.
    static std::unique_ptr<GxWindow> open(Kind kind, int width, int height, const char* title = "");
    /// Whether a window would be seen by anybody.
    static bool hasDisplay();
    /// Returns when the player has closed it. Does nothing without a display.
    static void showProblem(const std::string& title, const std::string& message);
    ~GxWindow();

    /// Hands what the player did to the dispatchers: the left button is the finger, Escape the back key.
    /// Waits up to `waitSeconds` when nothing has happened.
    void handleEvents(float waitSeconds = 0);
    /// Shows what was drawn. Offscreen it waits for the drawing to end, or Mesa's queue would grow without bound.
    void swap();
    /// Every texture, buffer and shader is gone afterwards, as when a phone takes the context away.
    bool recreateContext();

    /// False when the window is minimised or another one has the keyboard.
    std::function<void(bool focused)> onFocusChanged;
    std::function<void()> onCloseRequested;
    /// The window was uncovered or resized.
    std::function<void()> onPictureLost;

private:
    GxWindow() = default;

    void deleteContext();
    void handleEvent(const SDL_Event& event);
    void handleWindowEvent(const SDL_Event& event);
    void handleKey(const SDL_Event& event);
    void setFocused(bool focused);
    void updateFrameSize();

    Kind kind_ = Kind::Offscreen;
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    bool focused_ = true;
    bool fingerDown_ = false;
};
