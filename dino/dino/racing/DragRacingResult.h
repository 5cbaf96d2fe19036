#pragma once

#include "dino/racing/RacingPopup.h"

struct PlayerResultParam {
    double raceTime = 0;
    /// Below 0 there is no such racer.
    int carIndex = -1;
    /// Miles an hour.
    int maxSpeed = 0;
    std::string name;
    bool isWinner = false;
};

struct ResultParams : RacingPopupParams {
    std::string title;
    PlayerResultParam player;
    PlayerResultParam opponent;
};

/// A column for each racer: name, time, top speed and dinosaur. It takes `ResultParams`.
class DragRacingResult : public RacingPopup {
public:
    static DragRacingResult* create() { return gxCreate<DragRacingResult>(); }

private:
    GxSprite* createBg() override;
    void internalInit(GxNode* content, const RacingPopupParams& params) override;
};
