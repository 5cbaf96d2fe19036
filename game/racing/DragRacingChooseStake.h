#pragma once

#include "ui/Window.h"

class DragRacing;

/// Asks what a challenge is played for, charges that, and opens the first round.
class DragRacingChooseStake : public PopupWindow {
public:
    /// The caller adds it to the screen.
    static DragRacingChooseStake* createChallengeForUniqueID(const std::string& opponentId,
                                                             const std::string& friendType,
                                                             const std::string& opponentName = {});
    using PopupWindow::init;
    bool init(const std::string& opponentId, const std::string& friendType, const std::string& opponentName);
    /// For a rematch: that race is left for the new one.
    void setRaceSceneAs(DragRacing* race);
    void exitMenu() override;

private:
    void makeBarForString(GxSprite* box, const char* nameKey, int stakeIndex, float height);
    void validateRaceStake(int stakeIndex);

    std::string opponentId_;
    std::string friendType_;
    std::string opponentName_;
    GxWeakRef<DragRacing> raceBehind_;
};
