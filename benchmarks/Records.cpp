/*
 * Measures what the typed getters of a record cost beyond the bare look-up. readEachKey stores one
 * text under ten keys and reads them all through the lambda it is given. lookUp goes straight to
 * the dictionary behind the record and is the yardstick for all four getters, each of which may
 * take twice as long.
 */
#include "Figure.h"

#include "ext/RHDict.h"

namespace {

const std::string kKeys[] = {"name",           "level", "price", "numberOfCarBuilt",    "isUnlocked", "rarity",
                             "lastTimeOfPlay", "speed", "paint", "localizedDescription"};

template <class Read>
void readEachKey(benchmark::State& state, const char* value, Read read) {
    const RHDict record = RHDict::create();
    for (const std::string& key : kKeys)
        record.setString(key, value);
    // One round is ten reads, on both sides of the ratio.
    for (auto _ : state) {
        for (const std::string& key : kKeys)
            benchmark::DoNotOptimize(read(record, key));
    }
}

void lookUp(benchmark::State& state) {
    readEachKey(state, "1",
                [](const RHDict& record, std::string_view key) { return record.data()->objectForKey(key); });
}

void getInt(benchmark::State& state) {
    readEachKey(state, "1200", [](const RHDict& record, std::string_view key) { return record.getInt(key); });
}

// The value is stored as text, so this getter has the conversion to do on top of the look-up.
void getDouble(benchmark::State& state) {
    readEachKey(state, "2.500000", [](const RHDict& record, std::string_view key) { return record.getDouble(key); });
}

void getBool(benchmark::State& state) {
    readEachKey(state, "1", [](const RHDict& record, std::string_view key) { return record.getBool(key); });
}

void getString(benchmark::State& state) {
    readEachKey(state, "head_2.png", [](const RHDict& record, std::string_view key) { return record.getString(key); });
}

const Figure kInt("record getter: integer", getInt, 2, lookUp);
const Figure kDouble("record getter: double", getDouble, 2, lookUp);
const Figure kBool("record getter: boolean", getBool, 2, lookUp);
const Figure kString("record getter: text", getString, 2, lookUp);

} // namespace
