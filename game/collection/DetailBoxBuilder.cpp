/*
 * Creates the details window behind a virtual call, so that a derived builder can supply another.
 */
#include "collection/DetailBoxBuilder.h"

#include "collection/CarDetailsBox.h"

CarDetailsBox* DetailBoxBuilder::createCarDetailBox(int carIndex) {
    return CarDetailsBox::create(carIndex);
}
