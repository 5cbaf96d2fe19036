#include "dino/collection/DinoReveal.h"

#include "dino/racing/RacingDino.h"
#include "ext/GxAfter.h"
#include "ui/Layout.h"

GxScene* DinoReveal::scene(int carIndex) {
    return sceneWith(create(), carIndex);
}

DinoReveal* DinoReveal::create() {
    return gxCreate<DinoReveal>();
}

void DinoReveal::createCar(int carIndex, int colorIndex) {
    RacingDino* dino = RacingDino::createSimpleCar(carIndex, colorIndex, true, false);
    if (!dino)
        return;
    // The still picture behind the puppet takes the taps, and what is hidden is never hit.
    Placed(dino->getCarSprite()).visible(true).opacity(0);
    letFigureEnter(dino, 0.6f);
}

void DinoReveal::displayName() {
    drawNameAndLogo();
    gxAfter(this, kSecondsPerStep, [this] { displayButton(); });
}
