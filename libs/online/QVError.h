#pragma once

#include "online/GameTypes.h"

namespace tulvex {

/// An error object of the Java layer.
class QVError : public game::Error {
public:
    using Error::Error;
    /// Null for null.
    static QVError* create(jobject object);

    int code() override;
    std::string description() override;
};

} // namespace tulvex
