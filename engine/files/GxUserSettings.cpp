/*
 * Keeps texts in a dictionary that is loaded from a property list on first use. Changes stay in
 * memory until flush writes the whole dictionary back.
 */
#include "files/GxUserSettings.h"

#include "base/GxString.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"

namespace {

std::string settingsPath() {
    // Files without ".dat" count as downloads, which the game clears now and then.
    return GxFileUtils::get()->getWritablePath() + "UserSettings.dat";
}

} // namespace

GxUserSettings* GxUserSettings::get() {
    static auto* instance = new GxUserSettings();
    return instance;
}

std::string GxUserSettings::getStringForKey(std::string_view key, const std::string& fallback) {
    const GxString* value = values().get<GxString>(key);
    return value ? value->getText() : fallback;
}

void GxUserSettings::setStringForKey(std::string_view key, std::string text) {
    values().setText(key, std::move(text));
    changed_ = true;
}

void GxUserSettings::flush() {
    // A failed write leaves the flag set, so the next flush tries again.
    if (changed_)
        changed_ = !GxPropertyListSerialization::serializeToXML(values_, settingsPath());
}

GxDictionary& GxUserSettings::values() {
    if (!values_) {
        const std::string path = settingsPath();
        // The check keeps a first run, which has no file yet, from logging an unreadable one.
        // Neither branch gives null, so the dereference below holds.
        values_ = GxFileUtils::get()->isFileExist(path) ? GxPropertyListSerialization::deserializeDictFromXML(path)
                                                        : GxDictionary::create();
    }
    return *values_;
}
