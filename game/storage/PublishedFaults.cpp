/*
 * Looks through downloaded content for entries that the game would misread, and decides whether a
 * file may take the place of the last good copy. The first task walks nested lists and
 * dictionaries and only writes to the log. The second returns a verdict that the caller has to act
 * on.
 */
#include "storage/PublishedFaults.h"

#include "base/GxLog.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/PlayerGroups.h"

#include <algorithm>
#include <vector>

namespace {

// Each of these holds group names separated by commas.
const std::vector<std::string> kAudienceKeys = {"mustBeGroups", "mustBeOfAnyGroup", "mustNotBeOfAnyGroup",
                                                "mustNotBeGroups"};

/// With a single one, a list is easily forgotten.
const std::vector<std::string> kListKeys = {"discount", "notification", "eventDrivenActions"};

bool isAmong(const std::vector<std::string>& keys, const std::string& key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

// Holds references only, so it must not outlive the file name and the entry name.
struct Entry {
    const std::string& file;
    const std::string& name;

    void report(const char* what, const std::string& text) const {
        gxLogOnce("'%s', entry '%s': %s '%s'", file.c_str(), name.c_str(), what, text.c_str());
    }

    void checkValue(const std::string& key, const std::string& value) const {
        // An empty text names no group and isn't reported.
        if (isAmong(kAudienceKeys, key) && !value.empty()) {
            for (const std::string& group : StringUtils::split(value, ',')) {
                if (!isPlayerGroup(group))
                    report("there is no player group", group);
            }
        }
        // The empty dictionary serves only to call the date parser, whose 0 counts as unreadable.
        if (key == "startDate" && !value.empty() && RHDict(RHDict::create()).getDateImpl(value) == 0)
            report("this is no date as in 2024-06-01 12:00:", value);
    }

    // Descends recursively. A null pointer fails both casts and ends the walk.
    void check(const GxObject* data) const {
        if (const auto* list = dynamic_cast<const GxArray*>(data)) {
            for (const GxObject* element : *list)
                check(element);
        } else if (const auto* record = dynamic_cast<const GxDictionary*>(data)) {
            for (const auto& [key, value] : *record) {
                // A wrong type is reported, but its contents are still checked below.
                if (isAmong(kListKeys, key) && !dynamic_cast<const GxArray*>(value.data()))
                    report("this must be a list:", key);
                if (const auto* text = dynamic_cast<const GxString*>(value.data()))
                    checkValue(key, text->getText());
                else
                    check(value.data());
            }
        }
    }
};

} // namespace

void reportPublishedFaults(const std::string& file, const RHDict& content) {
    for (const std::string& name : content.getAllKeys())
        Entry{file, name}.check(content.getObject(name));
}

bool areSpeciesForThisGame(const RHDict& catalogue) {
    // Rounded to float because 1.1 as a double is less than 1.1f: against a float, equal versions
    // would otherwise fail.
    return static_cast<float>(catalogue.getDouble("version")) >= PlatformInterface::appVersion();
}

bool mayReplaceLastCopy(const std::string& file, const RHDict& content) {
    if (content.isNull())
        return false;
    // Other files need only be readable. For this one a TutorialCar is enough, whatever the
    // version.
    if (file != "Extra_Car_data.plist" || content.hasDictionary("TutorialCar"))
        return true;
    if (content.hasDictionary("CarPool") && areSpeciesForThisGame(content))
        return true;
    gxLogOnce("'%s' is ignored: it needs a CarPool, and a version of %g, the game's own, or higher", file.c_str(),
              PlatformInterface::appVersion());
    return false;
}
