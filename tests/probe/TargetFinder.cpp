/*
 * Finds nodes of the shown scene by text, picture or class, and tells where on the screen they can
 * be tapped. `forEachShown` walks the tree in drawing order and leaves out hidden branches;
 * `namesOf` gives the names a node goes by, `matches` compares them with the pattern, and
 * `visibleMiddle` turns a node into a point or into nothing if it is off the screen. An empty name
 * means that a node has none of that kind, and callers skip it.
 */
#include "probe/TargetFinder.h"

#include "graphics/GxSprite.h"
#include "graphics/GxTextField.h"
#include "scene/GxDirector.h"
#include "scene/GxLayer.h"

#include <algorithm>
#include <cstdlib>
#include <cxxabi.h>
#include <optional>
#include <string_view>
#include <typeindex>
#include <unordered_map>

using TargetFinder::Kind;

namespace {

using Names = std::vector<std::string>;

/// Labels of one text that lie closer than this, in points, are one caption with its edge or shadow.
constexpr float kSameCaptionDistance = 5;

/// Scripts needn't know where a text has blanks that don't break.
std::string withoutBlanks(std::string text) {
    // In UTF-8 this blank takes two bytes, so it can't be removed character by character like the
    // others below. The search goes on from the same place after an erasure, which catches several
    // in a row.
    constexpr std::string_view kNoBreakSpace = "\u00a0";
    for (size_t place = 0; (place = text.find(kNoBreakSpace, place)) != std::string::npos;)
        text.erase(place, kNoBreakSpace.size());
    text.erase(std::remove_if(text.begin(), text.end(), [](char c) { return c == ' ' || c == '\n'; }), text.end());
    return text;
}

bool matches(std::string_view text, std::string_view pattern) {
    // Alternatives are split before any star is looked at, so each has its own: "Ok||Yes*" fits
    // "Ok" and "Yes!", but not "Ok!".
    if (const size_t bars = pattern.find("||"); bars != std::string_view::npos)
        return matches(text, pattern.substr(0, bars)) || matches(text, pattern.substr(bars + 2));
    const size_t star = pattern.find('*');
    if (star == std::string_view::npos)
        return text == pattern;
    if (text.substr(0, star) != pattern.substr(0, star))
        return false;
    // The star may stand for nothing, so the whole remainder is tried first, and the empty one at
    // the end too: "Twin*" fits "Twin" with `rest` at 4. The comparison above has made sure that
    // the text is at least `star` long, which keeps `substr` within its range.
    for (size_t rest = star; rest <= text.size(); ++rest) {
        if (matches(text.substr(rest), pattern.substr(star + 1)))
            return true;
    }
    return false;
}

/// An empty text field goes by its placeholder.
std::string textOf(const GxNode& node) {
    const auto* label = dynamic_cast<const GxTextProvider*>(&node);
    if (!label || !node.isVisible() || node.getOpacity() == 0)
        return {};
    const auto* field = dynamic_cast<const GxTextField*>(&node);
    return field && field->getString().empty() ? field->getPlaceholder() : label->getString();
}

/// A coloured text is a node with a label for each word.
std::string sentenceOf(const GxNode& node) {
    std::string sentence;
    int words = 0;
    for (size_t i = 0; i < node.getChildCount(); ++i) {
        const std::string word = textOf(*node.getChildAt(i));
        if (!word.empty())
            sentence += (words++ ? " " : "") + word;
    }
    // A single word is already found as the label itself. A layer's labels needn't belong
    // together, so they aren't joined.
    return words > 1 && !dynamic_cast<const GxLayer*>(&node) ? sentence : "";
}

void addClassAndBases(const std::type_info& type, Names& names) {
    char* qualified = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    const std::string name = qualified ? qualified : type.name();
    // The demangler allocates its result with `malloc`, so it is freed here, once the name has
    // been copied. On failure it is null, which `free` accepts, and the raw name is used.
    std::free(qualified);
    // "a::B" becomes "B". Without a colon, `rfind` gives `npos`, and adding 1 wraps to 0, which
    // keeps the whole name.
    names.push_back(name.substr(name.rfind(':') + 1));

    // The C++ ABI describes a class with one plain base by the first type and other derived
    // classes by the second; a class without bases is neither, which ends the recursion. A class
    // is added before its bases, and `classOf` and `visibleNames` rely on its own name being
    // first.
    if (const auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
        addClassAndBases(*single->__base_type, names);
    if (const auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
        const abi::__base_class_type_info* bases = several->__base_info;
        for (unsigned i = 0; i < several->__base_count; ++i)
            addClassAndBases(*bases[i].__base_type, names);
    }
}

const Names& classesOf(const GxNode& node) {
    static std::unordered_map<std::type_index, Names> known;
    // The key is the node's actual class, so the bases are worked out once for each class and not
    // for every node.
    Names& names = known[typeid(node)];
    if (names.empty())
        addClassAndBases(typeid(node), names);
    return names;
}

Names namesOf(const GxNode& node, Kind kind) {
    if (kind == Kind::Class)
        return classesOf(node);
    if (kind == Kind::Text)
        return {textOf(node), sentenceOf(node)};
    const auto* sprite = dynamic_cast<const GxSprite*>(&node);
    return {sprite && sprite->getOpacity() > 0 ? sprite->getPictureName() : ""};
}

bool isHidden(const GxNode& node) {
    // Opacity isn't looked at here but in `textOf` and `namesOf`, for the node alone, so the
    // children of a transparent node are still searched.
    return !node.isVisible() || node.getScaleX() == 0 || node.getScaleY() == 0;
}

/// A node without a size of its own reaches as far as its children do.
std::optional<GxRect> worldBox(const GxNode& node) {
    const GxRect content({}, node.getContentSize());
    if (!content.isEmpty()) {
        const GxNode* parent = node.getParent();
        // The bounding box is given in the parent's coordinates and already includes the node's
        // own position and scale. Only the parent's transform is left to apply.
        return parent ? parent->getNodeToWorldTransform().apply(node.getBoundingBox()) : node.getBoundingBox();
    }

    std::optional<GxRect> box;
    for (size_t i = 0; i < node.getChildCount(); ++i) {
        const GxNode& child = *node.getChildAt(i);
        if (const auto childBox = isHidden(child) ? std::nullopt : worldBox(child))
            box = box ? box->unionWith(*childBox) : *childBox;
    }
    return box;
}

std::optional<GxPoint> visibleMiddle(const GxNode& node) {
    const GxRect screen({}, GxDirector::get()->getWinSize());
    if (const auto box = worldBox(node)) {
        // A box from -40 to 60 across shows only 0 to 60, so its middle is taken at 30, a place
        // that can be touched.
        const GxRect visible = box->intersectionWith(screen);
        return visible.isEmpty() ? std::nullopt : std::optional(visible.center());
    }
    // Neither the node nor anything in it has a size, so its origin has to do.
    const GxPoint origin = node.convertToWorldSpace({});
    return screen.containsPoint(origin) ? std::optional(origin) : std::nullopt;
}

/// The launch splash hides the scene.
GxNode* topmostTree() {
    const GxDirector* director = GxDirector::get();
    return director->getOverlay() ? director->getOverlay() : director->getRunningScene();
}

template <class Visit>
void forEachShown(GxNode* node, const Visit& visit) {
    if (!node || isHidden(*node))
        return;
    size_t child = 0;
    // Children with a negative order are drawn behind their parent and so come before it. The loop
    // stops at the first that isn't negative, which needs the children to be sorted by order.
    for (; child < node->getChildCount() && node->getChildAt(child)->getZOrder() < 0; ++child)
        forEachShown(node->getChildAt(child), visit);
    visit(*node);
    for (; child < node->getChildCount(); ++child)
        forEachShown(node->getChildAt(child), visit);
}

} // namespace

std::vector<GxPoint> TargetFinder::find(Kind kind, const std::string& pattern) {
    const std::string wanted = withoutBlanks(pattern);
    const auto isWanted = [&](const std::string& name) {
        return !name.empty() && matches(withoutBlanks(name), wanted);
    };

    std::vector<GxPoint> places;
    forEachShown(topmostTree(), [&](const GxNode& node) {
        const Names names = namesOf(node, kind);
        const auto place = std::any_of(names.begin(), names.end(), isWanted) ? visibleMiddle(node) : std::nullopt;
        if (!place)
            return;
        const auto isSameCaption = [&](GxPoint other) { return (other - *place).length() < kSameCaptionDistance; };
        // Only texts are merged: a shadow 2 to the right and 2 down is about 2.8 away and isn't
        // counted again. Pictures and classes in one place remain separate matches.
        if (kind != Kind::Text || std::none_of(places.begin(), places.end(), isSameCaption))
            places.push_back(*place);
    });
    return places;
}

Names TargetFinder::visibleNames(Kind kind) {
    Names all;
    forEachShown(topmostTree(), [&](const GxNode& node) {
        Names names = namesOf(node, kind);
        if (kind == Kind::Class)
            names.resize(1); // Its own class says enough.
        for (const std::string& name : names) {
            if (!name.empty() && std::find(all.begin(), all.end(), name) == all.end() && visibleMiddle(node))
                all.push_back(name);
        }
    });
    return all;
}

std::string TargetFinder::classOf(const GxNode& node) {
    Names names;
    addClassAndBases(typeid(node), names);
    return names.front();
}

std::vector<GxNode*> TargetFinder::unhiddenNodes() {
    std::vector<GxNode*> nodes;
    forEachShown(topmostTree(), [&](GxNode& node) { nodes.push_back(&node); });
    return nodes;
}

std::optional<GxPoint> TargetFinder::placeOf(const GxNode& node) {
    const GxNode* root = &node;
    // The climb stops at a hidden ancestor, and the comparison below then fails if that lies
    // beneath the root. It also fails for a node in another tree, such as the scene while an
    // overlay is shown.
    while (!isHidden(*root) && root->getParent())
        root = root->getParent();
    return root == topmostTree() ? visibleMiddle(node) : std::nullopt;
}
