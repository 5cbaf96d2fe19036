/*
 * Creates the spy, whose `init` begins his visit to a room.
 */
#include "dino/scene/DinoSpyPhotographer.h"

DinoSpyPhotographer* DinoSpyPhotographer::create(int roomIndex) {
    return gxCreate<DinoSpyPhotographer>(roomIndex);
}
