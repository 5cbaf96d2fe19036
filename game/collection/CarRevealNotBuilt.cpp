/*
 * A CarReveal::scene that yields a null scene; it can't be linked together with the full one.
 */
#include "collection/CarReveal.h"

#include "base/GxLog.h"

GxScene* CarReveal::scene(int carIndex) {
    GX_NOT_BUILT();
    return {};
}
