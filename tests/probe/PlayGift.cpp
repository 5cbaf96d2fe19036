/*
 * Turns the JSON of a script's line into a dictionary for the gifts that need more than a word or
 * a number. Every apostrophe becomes a double quote, so a text inside can't contain one.
 */
#include "probe/PlayGift.h"

#include "base/GxDictionary.h"
#include "ext/GxJSONConverter.h"

#include <algorithm>
#include <stdexcept>

GxDictionary* parseJson(std::string json) {
    std::replace(json.begin(), json.end(), '\'', '"');
    GxDictionary* data = GxJSONConverter::getDictionary(json);
    if (data->isEmpty())
        throw std::invalid_argument("that is no dictionary");
    return data;
}
