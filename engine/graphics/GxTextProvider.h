#pragma once

#include <string>

/// Every kind of label answers its text through this, so that a play script can find it.
class GxTextProvider {
public:
    virtual ~GxTextProvider() = default;

    virtual const std::string& getString() const = 0;
};
