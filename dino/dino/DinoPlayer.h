#pragma once

#include "dino/figure/WindAnimator.h"
#include "player/Player.h"

/// The dinosaur edition's player: its products are dinosaurs, and its factory stands among trees in the wind.
class DinoPlayer : public Player {
public:
    bool init() override;
    void update(float seconds) override;
    void initFactory() override;
    Car* createCar(int slot, bool restored) override;

    WindAnimator& getWindAnimator() { return windAnimator_; }

private:
    WindAnimator windAnimator_;
};
