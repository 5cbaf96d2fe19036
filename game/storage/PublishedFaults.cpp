#include "storage/PublishedFaults.h"

#include "base/GxLog.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "player/PlayerGroups.h"

#include <algorithm>

namespace {

constexpr const char* kAudienceKeys[] = {"mustBeGroups", "mustBeOfAnyGroup", "mustNotBeOfAnyGroup", "mustNotBeGroups"};

struct Entry {
    const std::string& file;
    const std::string& name;

    void report(const char* what, const std::string& text) const {
        gxLogOnce("'%s', entry '%s': %s '%s'", file.c_str(), name.c_str(), what, text.c_str());
    }

    void checkValue(const std::string& key, const std::string& value) const {
        const bool isAudience =
            std::find(std::begin(kAudienceKeys), std::end(kAudienceKeys), key) != std::end(kAudienceKeys);
        if (isAudience && !value.empty()) {
            for (const std::string& group : StringUtils::split(value, ',')) {
                if (!isPlayerGroup(group))
                    report("there is no player group", group);
            }
        }
        if (key == "startDate" && !value.empty() && RHDict(RHDict::create()).getDateImpl(value) == 0)
            report("this is no date as in 2024-06-01 12:00:", value);
    }

    void check(const GxObject* data) const {
        if (const auto* list = dynamic_cast<const GxArray*>(data)) {
            for (const GxObject* element : *list)
                check(element);
        } else if (const auto* record = dynamic_cast<const GxDictionary*>(data)) {
            for (const auto& [key, value] : *record) {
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
