#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHArray.h"
#include "scene/GxNode.h"

#include <map>

/// Runs the script lines of online events, such as "code:score+=10" (docs/events.md). Each event has variables,
/// functions and animations of its own; none of them is saved. A malformed line is skipped. Main thread only.
class PelloController : public GxNode {
public:
    /// A page element with the tag n is registered as n plus this.
    static constexpr int kFirstNodeIdentifier = 1000;

    static PelloController* get();
    bool init() override;

    /// Stores the consequence's functions and animations, then runs its lines.
    void applyConsequence(const RHDict& consequence, const std::string& event);
    void addEvents(const RHDict& definition, const std::string& event);
    void addAnimations(const RHDict& definition, const std::string& event);
    void applyEvents(const RHArray& lines, const std::string& event);

    void setVariable(int value, const std::string& name, const std::string& event);
    /// Replaces the names of the event's variables in the text by their values.
    void elementVariable(std::string& text, const std::string& event);
    /// Rewrites "(score > 10 ? a : b)" into the branch that holds; false when it is malformed.
    bool conditionalTernary(std::string& argument, const std::string& event);

    // Numbers (PelloExpressions.cpp)
    /// Digits only: a negative value is no number.
    static bool is_number(const std::string& text);
    /// Strictly from left to right. When the text is malformed, the value is what was computed up to there.
    static bool evaluate(const std::string& text, int& value);
    /// Wraps around at 32 bits. A division by zero gives `left`.
    static int combine(int left, char operation, int right);
    static bool isOperation(char character);

    // Animations (PelloAnimations.cpp)
    /// The node isn't kept alive.
    void addNode(GxNode* node, int identifier);
    /// Plays the steps on the page element whose tag `target` names.
    void applyAnimations(const RHArray& steps, const std::string& target, const std::string& event);

private:
    struct Script {
        std::map<std::string, std::string> variables;
        std::map<std::string, RHArray> functions;
        std::map<std::string, RHArray> animations;
    };

    void runLine(const std::string& line, const std::string& event);
    void elementCode(std::string& argument, const std::string& event);
    void elementText(std::string& argument, const std::string& event);
    void elementGetFunc(std::string& argument, const std::string& event);
    void elementSetFunc(std::string& argument, const std::string& event);
    void elementCallFunc(std::string& argument, const std::string& event);
    void elementCallAnim(std::string& argument, const std::string& event);
    void elementClean(std::string& argument, const std::string& event);
    void elementRace(std::string& argument, const std::string& event) {}
    /// The target is a name, or a name and an operation as in "score+".
    void assign(std::string target, int value, const std::string& event);
    /// 0 unless the text, with its variables replaced, is a number.
    int numberOf(std::string text, const std::string& event);
    /// An empty one when the event has none.
    const Script& scriptOf(const std::string& event) const;

    std::map<std::string, Script> scripts_;
    std::map<int, GxWeakRef<GxNode>> nodes_;
    int callDepth_ = 0;
    int linesRun_ = 0;
};
