/*
 * Pushes SDL events through an offscreen window and checks what the game side hears of them. The
 * fixture is itself the touch, key and typing delegate, and every callback that records appends a
 * line to heard, so one list shows both what arrived and in which order. Touch points come out in
 * design units, half the window's pixels and with y counted from the bottom. A separate test
 * checks that language and DPI follow the settings.
 */
#include "base/GxSettings.h"
#include "ext/StringUtils.h"
#include "scene/GxDeviceFacts.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxTouchDispatcher.h"
#include "scene/GxView.h"
#include "scene/GxWindow.h"
#include "support/TestProcess.h"

#include <SDL.h>
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// Sends events through the window, and writes down what arrives.
class WindowTest : public testing::Test, public GxTouchDelegate, public GxKeyDelegate, public GxTypingDelegate {
protected:
    void SetUp() override {
        disableLeakCheck();
        window = GxWindow::open(GxWindow::Kind::Offscreen, 960, 640);
        ASSERT_TRUE(window);
        // Handles the events that opening the window has raised before the callbacks are set, so
        // they do not show up in heard.
        window->handleEvents();
        window->onFocusChanged = [this](bool focused) { heard.push_back(focused ? "focus" : "no focus"); };
        window->onCloseRequested = [this] { heard.push_back("close"); };
        // The frame is twice this size, so pixel (100, 40) becomes x = 50 and y = 320 - 20 = 300.
        GxView::get()->setDesignResolutionSize({480, 320});
        GxTouchDispatcher::get()->addDelegate(this, 0, true);
        GxKeyDispatcher::get()->addDelegate(this);
    }

    // SDL copies the event into its queue, so the local one may go away. Handling follows at once,
    // which keeps the order of heard equal to the order of the calls.
    void send(SDL_Event event) {
        SDL_PushEvent(&event);
        window->handleEvents();
    }

    // SDL_Event is a union, and filling in the position for both the button and the motion view
    // lets one helper serve presses, releases and moves.
    void mouse(Uint32 type, int x, int y, Uint8 button = SDL_BUTTON_LEFT) {
        SDL_Event event{type};
        event.button.button = button;
        event.button.x = event.motion.x = x;
        event.button.y = event.motion.y = y;
        send(event);
    }

    void key(SDL_Keycode code, bool repeated = false) {
        SDL_Event event{SDL_KEYDOWN};
        event.key.keysym.sym = code;
        event.key.repeat = repeated;
        send(event);
    }

    void windowEvent(SDL_WindowEventID id) {
        SDL_Event event{SDL_WINDOWEVENT};
        event.window.event = id;
        send(event);
    }

    bool onTouchBegan(const GxTouch& touch) override { return hear("began", touch); }
    void onTouchMoved(const GxTouch& touch) override { hear("moved", touch); }
    void onTouchEnded(const GxTouch& touch) override { hear("ended", touch); }
    void onTouchCancelled(const GxTouch& touch) override { hear("cancelled", touch); }
    void keyBackClicked() override { heard.push_back("back"); }
    void insertText(const std::string& text) override { heard.push_back(text); }
    void deleteBackward() override { heard.push_back("delete"); }
    // Nothing is recorded, so a call to this would not show in heard.
    void replaceText(const std::string& text) override {}

    // %g leaves out trailing zeros, which gives short lines such as "began 50,300". The constant
    // true is what onTouchBegan answers.
    bool hear(const char* step, const GxTouch& touch) {
        heard.push_back(StringUtils::format("%s %g,%g", step, touch.location.x, touch.location.y));
        return true;
    }

    std::unique_ptr<GxWindow> window;
    std::vector<std::string> heard;
};

TEST_F(WindowTest, OnlyTheLeftButtonIsAFinger) {
    mouse(SDL_MOUSEMOTION, 10, 10);
    mouse(SDL_MOUSEBUTTONDOWN, 10, 10, SDL_BUTTON_RIGHT);
    mouse(SDL_MOUSEBUTTONDOWN, 100, 40);
    mouse(SDL_MOUSEBUTTONUP, 10, 10, SDL_BUTTON_RIGHT);
    mouse(SDL_MOUSEMOTION, 30, 30);
    mouse(SDL_MOUSEMOTION, 200, 600); // In the same frame.
    mouse(SDL_MOUSEBUTTONUP, 200, 600);
    mouse(SDL_MOUSEMOTION, 10, 10);
    // Moves before the press and after the release are not heard, and the right button neither
    // starts nor ends a touch. The two moves of one frame merge into the last, (200, 600), which
    // is delivered before the end.
    EXPECT_THAT(heard, ElementsAre("began 50,300", "moved 100,20", "ended 100,20"));
}

TEST_F(WindowTest, LosingTheFocusCancelsTheTouchAndIsReportedOnce) {
    mouse(SDL_MOUSEBUTTONDOWN, 100, 40);
    windowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    // The focus is already lost, so minimizing must not report it a second time.
    windowEvent(SDL_WINDOWEVENT_MINIMIZED);
    // The touch was cancelled, so its release has no effect, and without focus a new press and
    // Escape are ignored too.
    mouse(SDL_MOUSEBUTTONUP, 100, 40);
    mouse(SDL_MOUSEBUTTONDOWN, 100, 40);
    key(SDLK_ESCAPE);
    // Restoring and regaining the focus together give a single "focus".
    windowEvent(SDL_WINDOWEVENT_RESTORED);
    windowEvent(SDL_WINDOWEVENT_FOCUS_GAINED);
    send({SDL_QUIT});
    EXPECT_THAT(heard, ElementsAre("began 50,300", "cancelled 50,300", "no focus", "focus", "close"));
}

TEST_F(WindowTest, KeysTypeAndAHeldEscapeIsOneBackKey) {
    // Typed text and deletions go to the attached delegate, while Escape still arrives as the back
    // key.
    GxKeyDispatcher::get()->attachKeyboard(this);
    SDL_Event text{SDL_TEXTINPUT};
    SDL_strlcpy(text.text.text, "é", sizeof text.text.text);
    send(text);
    // A held Backspace goes on deleting, unlike a held Escape, whose repeat is dropped. Return
    // adds nothing to heard.
    key(SDLK_BACKSPACE, true);
    key(SDLK_RETURN);
    key(SDLK_ESCAPE);
    key(SDLK_ESCAPE, true);
    EXPECT_THAT(heard, ElementsAre("é", "delete", "back"));
}

TEST(DeviceFacts, FollowTheSettings) {
    // Region, separator and encoding may vary, but the language code has to match as a whole:
    // "kok" must not pass for Korean because it starts with "ko". Unknown and empty settings fall
    // back to English.
    const std::pair<const char*, GxLanguage> cases[] = {{"fr-CA", GxLanguage::French},
                                                        {"zh_TW.UTF-8", GxLanguage::ChineseTraditional},
                                                        {"zh-CN", GxLanguage::ChineseSimplified},
                                                        {"jp", GxLanguage::Japanese},
                                                        {"kok-IN", GxLanguage::English},
                                                        {"", GxLanguage::English}};
    for (const auto& [locale, language] : cases) {
        GxSettings::set("lang", locale);
        EXPECT_EQ(GxDeviceFacts::getLanguage(), language) << locale;
    }

    GxView::get()->setFrameSize({960, 640});
    EXPECT_EQ(GxDeviceFacts::getDPI(), 192);
    // The frame size stays the same, so the setting alone lowers the DPI from 192 to 120.
    GxSettings::set("device", "tablet");
    EXPECT_EQ(GxDeviceFacts::getDPI(), 120);
}

} // namespace
