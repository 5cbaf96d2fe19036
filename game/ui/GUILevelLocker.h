#pragma once

/// A menu's hold on the GUI level: raises it once, lowers it once, and knows whether its menu is the top one.
class GUILevelLocker {
public:
    explicit GUILevelLocker(bool lockNow);
    GUILevelLocker(const GUILevelLocker&) = delete;
    GUILevelLocker& operator=(const GUILevelLocker&) = delete;
    ~GUILevelLocker() { unlock(); }

    // Both are safe to repeat.
    void lock();
    void unlock();
    /// For when a layer beneath this one has closed.
    void subALayer();

    bool isLocked() const { return locked_; }
    /// 0 while unlocked.
    int getMenuLevel() const { return menuLevel_; }

    // All three are false while unlocked.
    bool acceptsTouches() const;
    /// Whether the GUI level is at least, or at most, this menu's.
    bool isGreaterOrEqualGuiLevel() const;
    bool isLesserOrEqualGuiLevel() const;

private:
    int menuLevel_ = 0;
    bool locked_ = false;
    int resetCountAtLock_ = 0;
};
