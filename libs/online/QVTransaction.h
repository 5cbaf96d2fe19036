#pragma once

#include "base/GxObject.h"

#include <string>

namespace tulvex {

/// One purchase in the store, with the store's proof of it.
class QVTransaction : public GxObject {
public:
    std::string getReceipt() const;
    std::string getSignature() const;
};

} // namespace tulvex
