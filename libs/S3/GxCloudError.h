#pragma once

#include "base/GxObject.h"

#include <string>

/// Why a cloud operation failed. It lives for the callback's call; retain it to keep it.
class GxCloudError final : public GxObject {
public:
    /// One line for the log, valid until the end of the frame. The address is shown without its signed query.
    const char* prettyPrint() const;

    bool didOccuredAtPostprocess = false; // The answer arrived, but couldn't be used.
    bool isProven = false; // It is the store's own answer about the object: asking again changes nothing.
    int httpStatusCode = 0;
    std::string url;           // Signed: never log it.
    std::string developerNote; // The store's error document, or what went wrong here.
};
