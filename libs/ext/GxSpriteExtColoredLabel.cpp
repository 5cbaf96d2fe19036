/*
 * Turns a text with codes into a node of word sprites. The prepared text is split at blanks; each
 * piece is read into a ColoredLabelWord, made into a label, an icon or a ready picture, decorated,
 * added as a child and placed by ColoredLabelLines, which keeps the pen through the whole loop. A
 * piece too wide for the box, in a script without blanks, is broken up and goes the same way part
 * by part.
 */
#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "ext/ColoredLabelLines.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "ext/StringUtils.h"
#include "player/Player.h"

#include <cmath>
#include <map>

namespace {

constexpr float kHeartScale = 5;
constexpr float kCashScale = 0.85f;
constexpr float kRevealInterval = 0.095f;
constexpr float kRevealSeconds = 0.1f;
constexpr float kVoiceInterval = 0.115f;
constexpr float kSilentPercent = 23;
constexpr float kNarrowestBoxInLetters = 4; // Captions of one word come with any box, also with an empty one.
constexpr float kRoundingRoom = 1;          // A label's width is rounded, and must stay below the box's.

struct Look {
    float fontSize;
    // A reference, so a Look must not outlive the font name given to makeColoredLabel.
    const std::string& fontName;
    bool shadow;
    GxColor4B shadowColor;
};

GxSprite* makeIcon(const std::string& picture) {
    GxSprite* icon = GxSprite::create(picture);
    if (icon && picture == "customerHeart.png")
        icon->setScale(kHeartScale);
    if (icon && picture == "cashSymbol.png")
        icon->setScale(kCashScale);
    return icon;
}

/// Null for a word that shows nothing.
GxSprite* makeWordSprite(const ColoredLabelWord& word, const Look& look) {
    // A ready picture goes before an icon, and an icon before text.
    if (word.picture) {
        word.picture->setScale(word.pictureScale);
        return word.picture;
    }
    if (!word.icon.empty())
        return makeIcon(word.icon);
    if (word.text.empty())
        return nullptr;

    GxLabelOptions options;
    options.text = word.text;
    options.fontName = look.fontName;
    options.fontSize = look.fontSize + word.sizeStep;
    HDLabelTTF* label = GxLabelTTFUtil::create(options);
    if (label)
        label->setColor(word.color);
    return label;
}

int widthOfBlank(const Look& look) {
    // Taking "ii" from "i i" leaves the blank alone: 10.4 less 7.2 is 3.2, which is kept as 4. It
    // is measured once for each font and size.
    const auto widthOf = [&look](const char* text) {
        ColoredLabelWord word;
        word.text = text;
        const GxSprite* label = makeWordSprite(word, look);
        return label ? label->getContentSize().width : 0;
    };
    static std::map<std::pair<std::string, float>, int> known;
    const auto [entry, isNew] = known.try_emplace({look.fontName, look.fontSize});
    if (isNew) // Rounded up, since the pen drops the fractions of the words.
        entry->second = gxSaturatedInt(std::ceil(widthOf("i i") - widthOf("ii")));
    return entry->second;
}

/// In a script without blanks a whole sentence is one word. When that is too wide for the box, these are its lines.
std::vector<std::string> linesOfLongWord(const GxSprite* sprite, const ColoredLabelLines& lines, float fontSize) {
    const auto* label = dynamic_cast<const HDLabelTTF*>(sprite);
    const float width = lines.getBoxWidth();
    // The word stays whole when it is no label, when it is narrower than the box, when the box is
    // narrower than four letters (80 points at size 20) or when its script has blanks. The empty
    // list tells the caller so.
    if (!label || label->getContentSize().width < width || width < kNarrowestBoxInLetters * fontSize ||
        !GxWritingSystem::of(label->getString()).goesWithoutBlanks)
        return {};
    return label->breakIntoLines(width - kRoundingRoom, lines.getPen());
}

void decorate(GxSprite* sprite, const ColoredLabelWord& word, const Look& look) {
    sprite->setAnchorPoint({0, 0});
    GxSpriteExt::useAliasTexParams(sprite);
    if (word.pulse) {
        sprite->runAction(GxRepeatForever::create(
            GxSequence::create({GxScaleTo::create(0.2f, 1.3f), GxScaleTo::create(0.2f, 1), GxDelay::create(1)})));
    }
    if (look.shadow && !word.text.empty() && !word.picture) {
        // The shadow moves away as the letters grow: 1 point at size 8, 2 at 20 and 3 at 32.
        const float distance = (look.fontSize - 8) / 12 + 1;
        GxSprite* shadow = GxSpriteExt::makeShadowSprite(sprite);
        shadow->setOpacity(look.shadowColor.a);
        shadow->setColor(look.shadowColor.rgb());
        shadow->setPosition({distance, -distance});
    }
}

void revealInTurn(GxSprite* sprite, std::size_t turn, std::size_t wordCount, std::uint8_t shadowOpacity) {
    const auto fadeIn = [turn](GxNode* node, std::uint8_t opacity) {
        node->setOpacity(0);
        node->runAction(
            GxSequence::create({GxDelay::create(turn * kRevealInterval), GxFadeTo::create(kRevealSeconds, opacity)}));
    };
    fadeIn(sprite, 255);
    // The shadow needs a fade of its own, which stops at its own opacity; 255 would leave it
    // darker than decorate made it.
    if (GxNode* shadow = sprite->getChildByTag(GxSpriteExt::kShadowTag))
        fadeIn(shadow, shadowOpacity);

    // About 77 words in 100 get a voice. It falls behind the fade: turn 10 starts to show at 0.95
    // s and sounds at 1.15 s.
    if (gxRandomFraction() * 100 > kSilentPercent) {
        GxAction* voice = Player::get()->makeActionPlayWordSound(static_cast<float>(turn) / wordCount);
        sprite->runAction(GxSequence::create({GxDelay::create(turn * kVoiceInterval), voice}));
    }
}

} // namespace

GxNode* GxSpriteExt::makeColoredLabel(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize,
                                      GxColor3B color, bool shadow, GxColor4B shadowColor, bool typewriter,
                                      const std::string& fontName) {
    const Look look{fontSize, fontName, shadow, shadowColor};
    const std::vector<std::string> pieces = StringUtils::split(ColoredLabelMarkup::get().prepareText(text), ' ');
    GxNode* label = GxNode::create();
    ColoredLabelLines lines(box.width, alignment, fontSize, widthOfBlank(look));
    const auto add = [&](GxSprite* sprite, const ColoredLabelWord& word, bool mayWrap) {
        if (!sprite)
            return;
        // Must come before revealInTurn, which looks for the shadow that is added here.
        decorate(sprite, word, look);
        // The children are counted before this one is added, so the first word has turn 0 and
        // starts at once.
        if (typewriter)
            revealInTurn(sprite, label->getChildCount(), pieces.size(), shadowColor.a);
        label->addChild(sprite);
        lines.place(sprite, mayWrap);
    };

    for (const std::string& piece : pieces) {
        ColoredLabelWord word = readColoredLabelWord(piece, color);
        GxSprite* sprite = makeWordSprite(word, look);
        if (!sprite && word.lineBreak)
            lines.breakLine();

        const std::vector<std::string> parts = linesOfLongWord(sprite, lines, fontSize);
        if (parts.empty())
            add(sprite, word, pieces.size() > 1);
        for (const std::string& part : parts) {
            // The first part goes on the current line, behind what is already there, and each
            // later one starts a new line. The wide sprite made above has only served for
            // measuring and isn't added.
            if (&part != &parts.front())
                lines.breakLine();
            word.text = part;
            add(makeWordSprite(word, look), word, true);
        }
    }
    lines.finish();
    return label;
}
