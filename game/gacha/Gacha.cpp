#include "gacha/Gacha.h"

#include "base/GxLog.h"

int Gacha::getNbTry() const {
    GX_NOT_BUILT();
    return 0;
}
