#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "ext/StringUtils.h"
#include "player/Player.h"

#include <cmath>

namespace {

constexpr float kLineSpacing = 2;
constexpr float kHeartScale = 5;
constexpr float kCashScale = 0.85f;
constexpr float kRevealInterval = 0.095f;
constexpr float kRevealSeconds = 0.1f;
constexpr float kVoiceInterval = 0.115f;
constexpr float kSilentPercent = 23;

struct Look {
    float fontSize;
    const std::string& fontName;
    bool shadow;
    GxColor4B shadowColor;
};

/// Sets words into lines, with a pen that moves in whole points.
class LineLayout {
public:
    LineLayout(float boxWidth, GxTextAlignment alignment, float fontSize)
        : boxWidth_(boxWidth), alignment_(alignment), lineHeight_(fontSize + kLineSpacing),
          gap_(static_cast<int>(fontSize)) {}

    void breakLine() { breakPending_ = true; }

    /// The test goes by the word's unscaled width, the pen by its scaled one.
    void place(GxSprite* word, bool mayWrap) {
        if (mayWrap && (breakPending_ || pen_ + word->getTextureRect().size.width >= boxWidth_)) {
            alignLine();
            ++line_;
            pen_ = 0;
            breakPending_ = false;
        }
        word->setTag(line_);
        word->setPosition({pen_, 0});
        pen_ = static_cast<int>(pen_ + word->getContentSize().width * word->getScale() + gap_);
        words_.push_back(word);
    }

    void finish() {
        alignLine();
        const float top = lineHeight_ * line_ / 2;
        for (GxSprite* word : words_)
            word->setPositionY(std::floor(top - word->getTag() * lineHeight_));
    }

private:
    void alignLine() {
        const float start = lineStart(pen_ - gap_);
        for (; aligned_ < words_.size(); ++aligned_)
            words_[aligned_]->setPositionX(words_[aligned_]->getPosition().x + start);
    }

    float lineStart(int lineWidth) const {
        switch (alignment_) {
        case GxTextAlignment::Left:
            return -boxWidth_ / 2;
        case GxTextAlignment::Center:
            return static_cast<float>(-lineWidth / 2);
        case GxTextAlignment::Right:
            return boxWidth_ / 2 - lineWidth;
        }
        return 0;
    }

    float boxWidth_;
    GxTextAlignment alignment_;
    float lineHeight_;
    int gap_;
    int pen_ = 0;
    int line_ = 1;
    bool breakPending_ = false;
    std::vector<GxSprite*> words_;
    std::size_t aligned_ = 0;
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

void decorate(GxSprite* sprite, const ColoredLabelWord& word, const Look& look) {
    sprite->setAnchorPoint({0, 0});
    GxSpriteExt::useAliasTexParams(sprite);
    if (word.pulse) {
        sprite->runAction(GxRepeatForever::create(
            GxSequence::create({GxScaleTo::create(0.2f, 1.3f), GxScaleTo::create(0.2f, 1), GxDelay::create(1)})));
    }
    if (look.shadow && !word.text.empty() && !word.picture) {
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
    if (GxNode* shadow = sprite->getChildByTag(GxSpriteExt::kShadowTag))
        fadeIn(shadow, shadowOpacity);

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
    const std::vector<std::string> pieces = StringUtils::split(fillSpecialOfferPrice(text), ' ');
    GxNode* label = GxNode::create();
    LineLayout layout(box.width, alignment, fontSize);

    for (const std::string& piece : pieces) {
        const ColoredLabelWord word = readColoredLabelWord(piece, color);
        GxSprite* sprite = makeWordSprite(word, look);
        if (!sprite) {
            if (word.lineBreak)
                layout.breakLine();
            continue;
        }
        decorate(sprite, word, look);
        if (typewriter)
            revealInTurn(sprite, label->getChildCount(), pieces.size(), shadowColor.a);
        label->addChild(sprite);
        layout.place(sprite, pieces.size() > 1);
    }
    layout.finish();
    return label;
}
