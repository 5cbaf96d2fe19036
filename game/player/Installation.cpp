/*
 * Reads the id from the user settings; while none is stored, draws two random numbers as
 * zero-padded hex and flushes them before returning the id.
 */
#include "player/Installation.h"

#include "base/GxRandom.h"
#include "base/GxText.h"
#include "files/GxUserSettings.h"

std::string getInstallationId() {
    constexpr const char* kSetting = "racingFactory"; // Races were the first to need it.
    GxUserSettings* settings = GxUserSettings::get();
    std::string id = settings->getStringForKey(kSetting);
    if (id.empty()) {
        id = gxFormat("%08x%08x", gxRandom(), gxRandom());
        settings->setStringForKey(kSetting, id);
        settings->flush();
    }
    return id;
}
