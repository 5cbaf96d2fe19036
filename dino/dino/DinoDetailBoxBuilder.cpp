/*
 * Answers a request for a details window with a DinoDetailsBox.
 */
#include "dino/DinoDetailBoxBuilder.h"

#include "dino/collection/DinoDetailsBox.h"

CarDetailsBox* DinoDetailBoxBuilder::createCarDetailBox(int carIndex) {
    return DinoDetailsBox::create(carIndex);
}
