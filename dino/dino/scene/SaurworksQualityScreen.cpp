/*
 * Supplies the offsets of title, bar and note; the bar runs from 0.05 to 0.95, with equal side
 * margins.
 */
#include "dino/scene/SaurworksQualityScreen.h"

SaurworksQualityScreen* SaurworksQualityScreen::create(int quality, GxPoint position, GxSprite* tv) {
    return gxCreate<SaurworksQualityScreen>(quality, position, tv);
}

void SaurworksQualityScreen::initOffsets() {
    titleOffset_ = {0.5, 0.25};
    barOffset_ = {0.05, 0.135};
    barSize_ = {0.9, 0.08};
    noteOffset_ = {0.5, 0.13};
}
