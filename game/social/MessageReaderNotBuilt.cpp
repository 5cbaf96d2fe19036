/*
 * Gives a `create` that builds no window and returns null.
 */
#include "social/MessageReader.h"

#include "base/GxLog.h"

MessageReader* MessageReader::create(GxDictionary* message, bool reading) {
    GX_NOT_BUILT();
    return {};
}
