/*
 * Lets tests write dictionaries as single-quoted JSON, with an empty result counted as a failure.
 */
#pragma once

#include "ext/GxJSONConverter.h"
#include "ext/RHDict.h"

#include <gtest/gtest.h>

#include <algorithm>

/// JSON with single quotes.
inline RHDict parse(std::string json) {
    // Apostrophes within a text are replaced too, so a text can't hold one.
    std::replace(json.begin(), json.end(), '\'', '"');
    const RHDict parsed = GxJSONConverter::getDictionary(json);
    EXPECT_GT(parsed.count(), 0) << json;
    return parsed;
}
