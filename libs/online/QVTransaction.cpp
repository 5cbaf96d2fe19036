/*
 * Defines receipt and signature getters that give empty text after GX_NOT_BUILT().
 */
#include "online/QVTransaction.h"

#include "base/GxLog.h"

namespace tulvex {

std::string QVTransaction::getReceipt() const {
    GX_NOT_BUILT();
    return {};
}

std::string QVTransaction::getSignature() const {
    GX_NOT_BUILT();
    return {};
}

} // namespace tulvex
