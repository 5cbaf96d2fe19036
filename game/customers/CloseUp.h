#pragma once

#include "ext/RHDict.h"

/// A copy of a look, or of a worker's description, whose figure is drawn fine enough to be shown large.
inline RHDict inCloseUp(const RHDict& look) {
    if (look.isNull())
        return look;
    const RHDict copy = look.copy();
    copy.setBool("closeUp", true);
    return copy;
}
