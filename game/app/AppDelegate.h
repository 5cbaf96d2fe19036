#pragma once

#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxApplication.h"

#include <functional>
#include <set>
#include <string>

class FrameBufferOwner;

/// Through this the platform hands control to the game. Main thread only.
class AppDelegate : public GxApplication, public GxTouchDelegate {
public:
    /// Null while the application is none, or another one.
    static AppDelegate* get() { return dynamic_cast<AppDelegate*>(GxApplication::get()); }

    // Launch
    bool applicationDidFinishLaunching() override;
    /// Installs the player and the edition's builders.
    static void initSingletons();
    /// One call in fifty sends a crash dump, as every call of a developer does; all other dumps are deleted.
    /// The callback comes once: with the dump's name when it was sent, else with the empty text.
    static void uploadRecentCrashMinidumps(std::function<void(const std::string& reportId)> callback);
    double getLaunchTime() const { return launchTime_; }

    // The screen (AppDelegateDevice.cpp)
    /// Decides between phone and tablet, and stretches that design size to the shape of the screen.
    static void enableMultiresolutionByNormalizationToPhoneOrTablet();
    /// The phone's design size on any screen. It records no kind of device.
    static void enableMultiresolutionByNormalizationToIPhone();
    static double getDPI();

    // Languages, by the game's own codes, which also name the resource folders (AppDelegateDevice.cpp)
    /// Empty without a readable save file.
    static std::string getSavedLanguage();
    static std::string getDeviceLanguage();
    static std::string getPlayerLanguage();
    static bool isGrantLanguage(const std::string& code);
    /// The player's language first, then English.
    static void setLanguageSearchPaths();

    // Leaving the screen and coming back
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
    void applicationWillTerminate() override;
    static void resumeAfterReport();
    bool isAppPaused() const { return appPaused_; }
    void setAppPaused(bool paused) { appPaused_ = paused; }
    /// Hears only the first touch after a return, which brings the music back.
    bool onTouchBegan(const GxTouch& touch) override;

    // A new graphics context
    void addRefreshObject(FrameBufferOwner* owner) { frameBufferOwners_.insert(owner); }
    void deleteRefreshObject(FrameBufferOwner* owner) { frameBufferOwners_.erase(owner); }
    void refreshObjects() override;
    /// Whether the reload with that number is still the latest.
    bool isCountPause(int generation) const { return generation == refreshGeneration_; }

private:
    static constexpr int kBeforeEveryScreen = -1'000'000;

    void suspendGame();
    static void resumeGame();

    bool appPaused_ = false;
    double launchTime_ = 0;
    int refreshGeneration_ = 0;
    bool focusAtPause_ = false;
    std::set<FrameBufferOwner*> frameBufferOwners_;
    TargetedTouchHandlerCapture touchCapture_{this, kBeforeEveryScreen, /*swallows*/ false};
};

/// Posted when the graphics context has been made anew.
inline constexpr const char* kEventComeToForeground = "event_come_to_foreground";
