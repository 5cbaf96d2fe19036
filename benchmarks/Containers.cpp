/*
 * Compares look-up by text in the engine's dictionary with std::unordered_map at three sizes. Both
 * sides take their keys from makeKeys and run the loop of lookUpInTurn, so they differ only in the
 * container and the lambda that asks it.
 */
#include "Figure.h"

#include "base/GxDictionary.h"
#include "base/GxString.h"

#include <unordered_map>

namespace {

std::vector<std::string> makeKeys(int count) {
    const char* const stems[] = {"id", "price", "workerLevel", "lastCollectedRewardDate"};
    std::vector<std::string> keys;
    // The number keeps keys apart when a stem comes round again: index 1 gives "price1", index 5
    // "price5".
    for (int index = 0; index < count; ++index)
        keys.push_back(stems[index % std::size(stems)] + std::to_string(index));
    return keys;
}

template <class LookUp>
void lookUpInTurn(benchmark::State& state, const std::vector<std::string>& keys, LookUp lookUp) {
    std::size_t next = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(lookUp(keys[next]));
        // Wraps by comparison, which spares the loop a division. There must be at least one key.
        next = next + 1 == keys.size() ? 0 : next + 1;
    }
}

template <int kCount>
void lookUpInDictionary(benchmark::State& state) {
    const auto keys = makeKeys(kCount);
    GxDictionary* dictionary = GxDictionary::create();
    for (const std::string& key : keys)
        dictionary->setText(key, "1");
    lookUpInTurn(state, keys, [&](const std::string& key) { return dictionary->objectForKey(key); });
}

template <int kCount>
void lookUpInMap(benchmark::State& state) {
    const auto keys = makeKeys(kCount);
    std::unordered_map<std::string, GxObject*> map;
    for (const std::string& key : keys)
        map[key] = GxString::create("1");
    // Each key asked for was inserted above, so find can't return end().
    lookUpInTurn(state, keys, [&](const std::string& key) { return map.find(key)->second; });
}

const Figure kSmall("dictionary look-up, 8 keys", lookUpInDictionary<8>, 1.5, lookUpInMap<8>);
const Figure kMedium("dictionary look-up, 50 keys", lookUpInDictionary<50>, 1.5, lookUpInMap<50>);
const Figure kLarge("dictionary look-up, 5,000 keys", lookUpInDictionary<5000>, 1.5, lookUpInMap<5000>);

} // namespace
