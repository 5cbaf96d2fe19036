/*
 * Interprets the script lines that come with online events. applyConsequence stores functions and
 * animations under the event's name and then hands the lines to applyEvents, which passes each to
 * runLine. That splits off the keyword, settles a condition if there is one, and calls the
 * matching element method. Those methods share the event's entry in scripts_, where variables are
 * kept as text, and callFunc leads back into applyEvents, so depth and line counts span nested
 * calls.
 */
#include "events/PelloController.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "storage/SharedManager.h"

#include <algorithm>
#include <optional>

namespace {

// Scripts come from the network: none may hang the game or eat its memory.
constexpr int kDeepestCall = 200;
// Counts the lines of an outermost call together with those of the functions it calls.
constexpr int kMostLinesPerRun = 10'000;
// In characters, for a text after its variables are replaced. Without it, a variable that
// repeatedly includes itself twice would double each time.
constexpr std::size_t kLongestText = 10'000;

// The getters share the type double, so values of different types fit one table. elementGetFunc
// brings the result into the range of an int.
const std::map<std::string, double (*)(Player&)> kGetters = {
    {"getCash", [](Player& p) -> double { return p.getGeneralCashValue(); }},
    {"getCoin", [](Player& p) -> double { return p.getGeneralCoinValue(); }},
    {"getDonut", [](Player& p) -> double { return p.getGeneralDonutValue(); }},
    {"getFuel", [](Player& p) -> double { return p.getGeneralFuelValue(); }},
    {"getPlayerLevel", [](Player& p) -> double { return p.getGeneralPlayerLevel(); }},
    {"getXp", [](Player& p) -> double { return p.getGeneralXpValue(); }},
    {"getDollarSpent", [](Player& p) -> double { return p.getDollarSpent(); }},
    {"getQualityFactory", [](Player& p) -> double { return p.getCurrentQualityFactor(); }},
    {"getTotalNumberOfCarBuilt", [](Player& p) -> double { return p.getTotalCarBuilt(); }},
    {"getMaxDonuts", [](Player& p) -> double { return p.getMaxDonut(); }},
    {"getNbWorker", [](Player& p) -> double { return RHArray(p.getWorkerPool()).count(); }},
};

const std::map<std::string, void (*)(Player&, int)> kSetters = {
    {"addCash", [](Player& p, int amount) { p.addCash(amount); }},
    {"addCoins", [](Player& p, int amount) { p.addCoins(amount); }},
    {"addDonuts", [](Player& p, int amount) { p.addFreeDonuts(amount); }},
    {"addFuel", [](Player& p, int amount) { p.addFreeFuel(amount); }},
};

// Gives a default value for an unknown name, which is null for function pointers. The result is a
// copy, not a reference into the table, so a running function doesn't depend on an entry that its
// own "clean" line may erase.
template <class Value>
Value lookUp(const std::map<std::string, Value>& table, const std::string& name) {
    const auto entry = table.find(name);
    return entry == table.end() ? Value() : entry->second;
}

struct Sides {
    std::string left, right;
};

/// The first two pieces; nothing when the separator is missing.
std::optional<Sides> sidesOf(const std::string& text, char separator) {
    // Pieces after the second are dropped: "a=b=c" gives a and b.
    const std::vector<std::string> pieces = StringUtils::split(text, separator);
    if (pieces.size() < 2)
        return std::nullopt;
    return Sides{pieces[0], pieces[1]};
}

// Works out the new size before touching the text. Replacing "a" by "100" in "a + a" gives 5 + 2 +
// 2 = 9. The name must not be empty, or the search would never advance.
void replaceWithinLimit(std::string& text, const std::string& name, const std::string& value) {
    std::size_t size = text.size();
    for (auto at = text.find(name); at != std::string::npos; at = text.find(name, at + name.size()))
        size = size + value.size() - name.size();
    // A text that is already over the limit may still be changed as long as it doesn't grow.
    if (size > std::max(kLongestText, text.size()))
        return gxLogOnce("A script's text grows without end");
    StringUtils::replace_all(text, name, value);
}

bool isComparison(const std::string& word) {
    return word == "==" || word == "!=" || word == ">" || word == "<" || word == ">=" || word == "<=";
}

// Needs at least three words, which conditionalTernary checks. Words on the same side of the
// comparison are joined without blanks.
bool holds(const std::vector<std::string>& words) {
    std::string left, comparison, right;
    for (const std::string& word : words) {
        if (isComparison(word))
            comparison = word;
        else
            (comparison.empty() ? left : right) += word;
    }
    // Unless the first and third words are both numbers, the sides are compared as text. Then only
    // "==" and "!=" can hold, and an ordering such as "<" is false.
    if (!PelloController::is_number(words[0]) || !PelloController::is_number(words[2]))
        return comparison == (left == right ? "==" : "!=");
    const int a = StringUtils::parseInt(left);
    const int b = StringUtils::parseInt(right);
    if (a == b)
        return comparison == "==" || comparison == ">=" || comparison == "<=";
    // The values differ here, so the first character decides: for 3 and 10, both "<" and "<="
    // hold.
    return comparison == "!=" || StringUtils::hasPrefix(comparison, a < b ? "<" : ">");
}

// Removes at most one blank from each end, so further blanks stay part of the text.
std::string withoutOuterBlanks(std::string text) {
    if (StringUtils::hasPrefix(text, " "))
        text.erase(0, 1);
    if (StringUtils::hasSuffix(text, " "))
        text.pop_back();
    return text;
}

} // namespace

PelloController* PelloController::get() {
    return SharedManager<PelloController>::get();
}

bool PelloController::init() {
    gxLog("INITIALIZE PELLOCONTROLLER");
    return GxNode::init();
}

// ---- Consequences

void PelloController::applyConsequence(const RHDict& consequence, const std::string& event) {
    gxLog("APPLYCONSEQUENCE PELLOCONTROLLER : %s", event.c_str());
    const auto listUnder = [&](const char* key) {
        if (consequence.hasObject(key))
            gxLog("Consequence %s", key);
        return consequence.getArray(key);
    };
    // Functions and animations are stored before the lines run, so that the lines can call what
    // the same consequence brings.
    for (const RHDict function : GxForeach<GxDictionary>(listUnder("AddEvents")))
        addEvents(function, event);
    for (const RHDict animation : GxForeach<GxDictionary>(listUnder("AddAnimations")))
        addAnimations(animation, event);
    applyEvents(listUnder("Events"), event);
    if (consequence.hasObject("Animations"))
        gxLog("Consequence Animations");
}

void PelloController::addEvents(const RHDict& definition, const std::string& event) {
    // A definition with a known id replaces the old one, and one without an id is dropped.
    if (definition.hasObject("id"))
        scripts_[event].functions[definition.getString("id")] = definition.getArray("Events");
}

void PelloController::addAnimations(const RHDict& definition, const std::string& event) {
    if (definition.hasObject("id"))
        scripts_[event].animations[definition.getString("id")] = definition.getArray("sequences");
}

// ---- Lines

void PelloController::applyEvents(const RHArray& lines, const std::string& event) {
    // Only the outermost call starts a new count. Resetting it in nested calls would let a
    // function that calls itself escape the limit.
    if (callDepth_ == 0)
        linesRun_ = 0;
    ++callDepth_;
    for (const GxString* line : GxForeach<GxString>(lines)) {
        // Past the line limit, the callers stop at their next line too, since the count stays up.
        // Past the depth limit, only the deepest call stops and its callers go on.
        if (callDepth_ > kDeepestCall || ++linesRun_ > kMostLinesPerRun) {
            gxLogOnce("The script of '%s' doesn't end", event.c_str());
            // Leaves the loop rather than the method, because the depth must be lowered again.
            // Otherwise later scripts would start too deep and never reset the line count.
            break;
        }
        runLine(line->getText(), event);
    }
    --callDepth_;
}

void PelloController::runLine(const std::string& line, const std::string& event) {
    struct Element {
        // Stays null for an unknown keyword, which makes runLine skip the line.
        void (PelloController::*run)(std::string&, const std::string&) = nullptr;
        // Whether an argument that opens with a parenthesis is a choice to settle before the
        // element runs.
        bool takesCondition = false;
    };
    static const std::map<std::string, Element> elements = {
        {"code", {&PelloController::elementCode, true}},
        {"text", {&PelloController::elementText, true}},
        {"getFunc", {&PelloController::elementGetFunc, true}},
        {"setFunc", {&PelloController::elementSetFunc, true}},
        {"callFunc", {&PelloController::elementCallFunc, true}},
        {"callAnim", {&PelloController::elementCallAnim, true}},
        {"variable", {&PelloController::elementVariable}},
        {"clean", {&PelloController::elementClean}},
        {"race", {&PelloController::elementRace}},
    };

    // Only the first colon separates, since a condition has another between its branches.
    // "code:score+=10" gives "code" and "score+=10".
    const std::size_t colon = line.find(':');
    const Element element = lookUp(elements, line.substr(0, colon));
    std::string argument = colon == std::string::npos ? line : line.substr(colon + 1);
    const bool isConditional = element.takesCondition && StringUtils::hasPrefix(argument, "(");
    if (element.run && (!isConditional || conditionalTernary(argument, event)))
        (this->*element.run)(argument, event);
}

// With score at 12, "(score > 10 ? a=1 : a=2)" loses its parentheses and splits into "score > 10 "
// and " a=1 : a=2". The condition becomes "12 > 10", which holds, so the argument ends as "a=1".
bool PelloController::conditionalTernary(std::string& argument, const std::string& event) {
    auto parts = argument.size() < 2 ? std::nullopt : sidesOf(argument.substr(1, argument.size() - 2), '?');
    if (!parts || parts->right.empty())
        return false;
    std::string& condition = parts->left;
    // Only the condition gets its values here. The branches keep their names, because the chosen
    // one may assign to a variable.
    elementVariable(condition, event);
    // A blank stands on each side of the question mark.
    const std::vector<std::string> words = StringUtils::split(condition.substr(0, condition.size() - 1), ' ');
    const auto branches = sidesOf(parts->right.substr(1), ':');
    if (words.size() < 3 || !branches)
        return false;
    argument = withoutOuterBlanks(holds(words) ? branches->left : branches->right);
    return true;
}

// For "bonus=level * 2" with level at 5, the right side becomes "5 * 2" and bonus is set to 10.
// The left side isn't replaced, as it names the target.
void PelloController::elementCode(std::string& argument, const std::string& event) {
    auto sides = sidesOf(argument, '=');
    if (!sides)
        return;
    elementVariable(sides->right, event);
    int value = 0;
    // The result is ignored on purpose of the contract: a malformed expression assigns what was
    // computed up to the error, or 0 if nothing was.
    evaluate(sides->right, value);
    assign(sides->left, value, event);
}

void PelloController::elementText(std::string& argument, const std::string& event) {
    auto sides = sidesOf(argument, '=');
    if (!sides)
        return;
    elementVariable(sides->right, event);
    // Stored as it stands, without arithmetic. Blanks around the equals sign stay part of the name
    // and the value.
    scripts_[event].variables[sides->left] = sides->right;
}

void PelloController::elementGetFunc(std::string& argument, const std::string& event) {
    const auto sides = sidesOf(argument, '=');
    if (!sides)
        return;
    const auto getter = lookUp(kGetters, sides->right);
    // "cash=getCash" stores the value and "total+=getCash" adds it to total. An unknown getter
    // counts as 0.
    assign(sides->left, getter ? gxSaturatedInt(getter(*Player::get())) : 0, event);
}

void PelloController::elementSetFunc(std::string& argument, const std::string& event) {
    const auto sides = sidesOf(argument, '=');
    // The setter stands on the left, as in "addCash=500". The right side is a number or a
    // variable, not an expression: "5+5" counts as 0.
    if (const auto setter = sides ? lookUp(kSetters, sides->left) : nullptr)
        setter(*Player::get(), numberOf(sides->right, event));
}

void PelloController::elementCallFunc(std::string& argument, const std::string& event) {
    applyEvents(lookUp(scriptOf(event).functions, argument), event);
}

void PelloController::elementCallAnim(std::string& argument, const std::string& event) {
    // "bounce.3" plays the animation "bounce" on the page element with the tag 3.
    if (const auto sides = sidesOf(argument, '.'))
        applyAnimations(lookUp(scriptOf(event).animations, sides->left), sides->right, event);
}

void PelloController::elementClean(std::string& argument, const std::string& event) {
    // An event that has stored nothing is left alone, whatever is to be cleaned.
    if (scripts_.count(event) == 0)
        return;
    const std::string what = argument.substr(0, argument.find('='));
    if (what == "variable") {
        // Takes the event's functions and animations along with its variables.
        scripts_.erase(event);
    } else if (what == "event") {
        EventManager& events = *EventManager::get();
        events.getAllCustomEvent()->removeObject(events.getEventForIdentifier(event));
        Player::get()->setShallSaveEventData(true);
    }
}

// ---- Variables

void PelloController::setVariable(int value, const std::string& name, const std::string& event) {
    scripts_[event].variables[name] = std::to_string(value);
}

void PelloController::elementVariable(std::string& text, const std::string& event) {
    const auto& variables = scriptOf(event).variables;
    // The words are split off before any replacement, so the loop isn't disturbed by the changing
    // text. Names are found only between blanks: "score*2" is one word and doesn't match "score".
    for (const std::string& word : StringUtils::split(text, ' ')) {
        const auto variable = variables.find(word);
        if (variable != variables.end() && !word.empty())
            replaceWithinLimit(text, word, variable->second);
    }
}

// "score+" with 10 reads score, adds 10 and stores the sum under "score". A variable that doesn't
// exist yet counts as 0.
void PelloController::assign(std::string target, int value, const std::string& event) {
    if (!target.empty() && isOperation(target.back())) {
        const char operation = target.back();
        target.pop_back();
        // Leaves the variable untouched. Going on would store 0 over one that holds text.
        if (operation == '/' && value == 0)
            return;
        value = combine(numberOf(target, event), operation, value);
    }
    setVariable(value, target, event);
}

int PelloController::numberOf(std::string text, const std::string& event) {
    elementVariable(text, event);
    // A stored negative value counts as 0 here, because its minus sign isn't a digit.
    return is_number(text) ? StringUtils::parseInt(text) : 0;
}

// Looks up without inserting, so reading never creates an entry, and elementClean can tell by the
// entry whether something was stored. The reference must not be used after the entry is erased.
const PelloController::Script& PelloController::scriptOf(const std::string& event) const {
    static const Script none;
    const auto script = scripts_.find(event);
    return script == scripts_.end() ? none : script->second;
}
