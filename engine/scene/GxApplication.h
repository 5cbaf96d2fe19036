#pragma once

/// What the platform tells the game about its life. The one instance is the game's application delegate.
class GxApplication {
public:
    /// Null until the delegate is made.
    static GxApplication* get();
    GxApplication();
    virtual ~GxApplication();

    virtual bool applicationDidFinishLaunching() = 0;
    virtual void applicationDidEnterBackground() = 0;
    virtual void applicationWillEnterForeground() = 0;
    /// The player leaves the game. It ends the director.
    virtual void applicationWillTerminate() = 0;
    /// The graphics context was lost, and there is a new one.
    virtual void refreshObjects() = 0;
};
