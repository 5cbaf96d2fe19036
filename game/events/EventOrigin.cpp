/*
 * Marks event data that came as a message and refuses certain actions to it. Marking walks the
 * nested arrays and dictionaries and writes the origin into the event itself and into those
 * dictionaries that hold an action key. The check later looks at just the one dictionary handed
 * over with the action, so the marking has to come before parts of the event are handed on.
 */
#include "events/EventOrigin.h"

#include "ext/RHDict.h"
#include "ext/StringUtils.h"

#include <algorithm>

namespace {

constexpr const char* kOriginKey = "eventOrigin";
constexpr const char* kMessage = "message";

/// Dictionaries without any of these stay as they are: some are tables in which every key counts.
constexpr const char* kKeysThatStartActions[] = {"action", "actions", "buttonAction", "buttonActions", "consequence"};

constexpr const char* kRefusedActions[] = {"setQVID",
                                           "resetQVID",
                                           "linkGame",
                                           "resetSave",
                                           "migrateOldData",
                                           "downloadSaveGameOnServer",
                                           "uploadSaveGameOnServer",
                                           "forceUploadSaveGameOnServer",
                                           "checkIfSaveGameOnServerIsMoreAdvanced",
                                           "disableCheat",
                                           "resetDollarSpent"};

bool startsActions(const RHDict& data) {
    return std::any_of(std::begin(kKeysThatStartActions), std::end(kKeysThatStartActions),
                       [&](const char* key) { return data.hasObject(key); });
}

void markSourcesOfActions(GxObject* object) {
    if (auto* array = dynamic_cast<GxArray*>(object)) {
        for (GxObject* element : *array)
            markSourcesOfActions(element);
    } else if (auto* dictionary = dynamic_cast<GxDictionary*>(object)) {
        for (const auto& [key, value] : *dictionary)
            markSourcesOfActions(value);
        // Written after the walk, so that the dictionary does not grow while it is iterated. The
        // key's presence is enough, whatever its value.
        if (startsActions(dictionary))
            dictionary->setText(kOriginKey, kMessage);
    }
}

} // namespace

void EventOrigin::markAsMessage(GxDictionary* event) {
    gxLog("Event marked as a message");
    markSourcesOfActions(event);
    // The event itself gets the mark even when it holds no action key.
    RHDict(event).setString(kOriginKey, kMessage);
}

bool EventOrigin::isMessage(const RHDict& data) {
    return data.getString(kOriginKey) == kMessage;
}

// Unmarked data may start anything. For a message, "resetSave:1" is refused like "resetSave", and
// so is a longer name that begins the same way.
bool EventOrigin::allows(const RHDict& actionData, std::string_view action) {
    // By prefix, because an action can carry an argument.
    return !isMessage(actionData) ||
           std::none_of(std::begin(kRefusedActions), std::end(kRefusedActions),
                        [&](const char* refused) { return StringUtils::hasPrefix(action, refused); });
}
