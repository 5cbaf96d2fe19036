/*
 * Turns the text of an action into effects by comparing it with three tables of keywords.
 * EventAction::run makes two passes over all tables, first for the ordinary keywords and then for
 * the late ones, and between them reports an event and finishes a tutorial if the data asks for
 * it. A match does not end the search, so one text can set off several keywords, in table order.
 * The flags of a keyword decide how it matches and whether the window is required or closed.
 */
#include "events/EventAction.h"

#include "ext/StringUtils.h"
#include "player/Player.h"
#include "services/GameManager.h"

namespace {

// kAnywhere is tested first and wins over kPrefix. With kPrefix, "assignBattleWorker:2" matches
// "assignBattleWorker"; without a flag the added argument would prevent the match.
bool matches(const ActionKeyword& keyword, std::string_view text) {
    if (keyword.flags & ActionKeyword::kAnywhere)
        return text.find(keyword.name) != std::string_view::npos;
    return keyword.flags & ActionKeyword::kPrefix ? StringUtils::hasPrefix(text, keyword.name) : text == keyword.name;
}

void takeEffect(const ActionKeyword& keyword, const EventAction& action) {
    // Lets effects with this flag use action.window without a test of their own.
    if (keyword.flags & ActionKeyword::kNeedsWindow && !action.window)
        return;
    gxLog("Event action: %s", std::string(keyword.name).c_str());
    // The action still holds its pointer to the window afterwards, so the effect can read it even
    // though the window has been told to close.
    if (keyword.flags & ActionKeyword::kClosesWindowFirst)
        action.closeWindow();
    if (keyword.effect)
        keyword.effect(action);
    if (keyword.flags & ActionKeyword::kClosesWindowAfter)
        action.closeWindow();
}

void runKeywords(const EventAction& action, bool late) {
    for (const auto* vocabulary : {&getPageKeywords(), &getGameKeywords(), &getOnlineKeywords()}) {
        for (const ActionKeyword& keyword : *vocabulary) {
            // Each keyword belongs to exactly one pass: kLate must agree with the pass that is
            // running.
            if (late == ((keyword.flags & ActionKeyword::kLate) != 0) && matches(keyword, action.text))
                takeEffect(keyword, action);
        }
    }
}

/// "NAME" or "NAME:key=value,key=value"
void report(const std::string& description) {
    const std::vector<std::string> pieces = StringUtils::split(description, ':');
    // Stays null for a plain "NAME", so the event is logged without parameters.
    RHDict parameters;
    if (pieces.size() > 1) {
        parameters = RHDict::create();
        for (const std::string& parameter : StringUtils::split(pieces[1], ',')) {
            // A part without a value is skipped: "NAME:a=1,b" passes on a = 1 and nothing for b.
            if (const std::vector<std::string> pair = StringUtils::split(parameter, '='); pair.size() > 1)
                parameters.setString(pair[0], pair[1]);
        }
    }
    GameManager::get()->logGameEvent(pieces[0], parameters);
}

} // namespace

void EventAction::run() const {
    runKeywords(*this, /*late*/ false);
    if (data.hasObject("eventToReport"))
        report(data.getString("eventToReport"));
    if (data.hasObject("finishTutorial"))
        Player::get()->finishTutorial(data.getString("finishTutorial"));
    // Comes last because a late effect may end the process, as "resetSave" does; the report and
    // the tutorial are handled by then.
    runKeywords(*this, /*late*/ true);
}

// "openLiveEvent:rodeo:x" gives "rodeo", and a text without a colon gives nullopt, so callers can
// tell a missing argument.
std::optional<std::string> EventAction::argument() const {
    const std::vector<std::string> pieces = StringUtils::split(text, ':');
    return pieces.size() > 1 ? std::optional(pieces[1]) : std::nullopt;
}
