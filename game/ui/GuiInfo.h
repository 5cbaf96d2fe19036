#pragma once

#include "storage/GuiStateRecord.h"

#include <vector>

class GuiLevelChangeListener {
public:
    /// Unregisters the listener.
    virtual ~GuiLevelChangeListener();

    virtual void onChangedGuiLevel() = 0;
};

/// The GUI level: how many modal layers are open above the factory. Only the topmost one takes touches.
/// The player holds the one instance.
class GuiInfo : public GuiStateRecord {
public:
    GuiInfo() { instance_ = this; }
    ~GuiInfo() override { instance_ = nullptr; }
    /// Null before the player exists.
    static GuiInfo* get() { return instance_; }
    /// For a game that starts anew: back to level 0, which undoes every rise so far. No listener is told.
    void reset();
    int getResetCount() const { return resetCount_; }

    /// Returns the new level.
    static int pushGui();
    static void popGui();
    static bool isOnGuiLevel(int level) { return get()->getIsInMenuLevel() == level; }
    static bool isGreaterOrEqualGuiLevel(int level) { return get()->getIsInMenuLevel() >= level; }
    static bool isLesserOrEqualGuiLevel(int level) { return get()->getIsInMenuLevel() <= level; }

    static void registerChangeListener(GuiLevelChangeListener* listener);
    static void unregisterChangeListener(GuiLevelChangeListener* listener);

private:
    bool isRegistered(const GuiLevelChangeListener* listener) const;
    void changeLevel(int level);

    static inline GuiInfo* instance_ = nullptr;

    std::vector<GuiLevelChangeListener*> listeners_;
    int resetCount_ = 0;
};
