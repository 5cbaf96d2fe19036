/*
 * Holds text settings in two tables, one for values set outright and one for defaults, and asks
 * the process environment between the two. A loaded file only feeds the defaults, line by line, so
 * it gives way to both other sources. One mutex guards both tables; a file takes it anew for each
 * entry, so another thread may see a file half loaded.
 */
#include "base/GxSettings.h"

#include "base/GxLog.h"

#include <cstdlib>
#include <fstream>
#include <map>
#include <mutex>

namespace {

struct Store {
    std::mutex mutex;
    std::map<std::string, std::string> values;
    std::map<std::string, std::string> defaults;
};

// Never freed, so that settings can still be read while static objects are destroyed at exit.
Store& store() {
    static auto* instance = new Store;
    return *instance;
}

// Only a to z are raised, so keys that differ in case alone share one variable.
std::string environmentName(const std::string& key) {
    std::string name = "DINO_";
    for (const char letter : key)
        name += letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A') : letter;
    return name;
}

std::string trimmed(const std::string& text) {
    constexpr const char* kBlanks = " \t\r";
    const std::size_t first = text.find_first_not_of(kBlanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

} // namespace

std::string GxSettings::get(const std::string& key, const std::string& fallback) {
    std::lock_guard lock(store().mutex);
    if (const auto value = store().values.find(key); value != store().values.end())
        return value->second;
    // A variable that is set but empty counts as well, and hides the default.
    if (const char* value = std::getenv(environmentName(key).c_str()))
        return value;
    const auto value = store().defaults.find(key);
    return value == store().defaults.end() ? fallback : value->second;
}

void GxSettings::set(const std::string& key, const std::string& value) {
    std::lock_guard lock(store().mutex);
    store().values[key] = value;
}

void GxSettings::setDefault(const std::string& key, const std::string& value) {
    std::lock_guard lock(store().mutex);
    store().defaults[key] = value;
}

bool GxSettings::loadFile(const std::string& path) {
    std::ifstream file(path);
    if (!file)
        return false;
    std::string line;
    for (int number = 1; std::getline(file, line); ++number) {
        line = trimmed(line);
        if (line.empty() || line.front() == '#')
            continue;
        // The first '=' parts the line, so a value may hold more of them: `a = b=c` gives `a` the
        // value `b=c`.
        const std::size_t equals = line.find('=');
        if (equals == line.npos) // The line may hold a secret, so only its number is told.
            gxLogOnce("GxSettings: line %d of '%s' is not 'key = value'", number, path.c_str());
        else
            setDefault(trimmed(line.substr(0, equals)), trimmed(line.substr(equals + 1)));
    }
    return true;
}
