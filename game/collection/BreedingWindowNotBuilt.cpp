/*
 * Gives two BreedingWindow methods bodies that consist of nothing but GX_NOT_BUILT.
 */
#include "collection/BreedingWindow.h"

#include "base/GxLog.h"

void BreedingWindow::assignCarIndex(int carIndex) {
    GX_NOT_BUILT();
}

void BreedingWindow::cancelCarSelection() {
    GX_NOT_BUILT();
}
