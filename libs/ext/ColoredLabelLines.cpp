#include "ext/ColoredLabelLines.h"

#include "ext/HDLabelTTF.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kLineSpacing = 2;

} // namespace

ColoredLabelLines::ColoredLabelLines(float boxWidth, GxTextAlignment alignment, float fontSize, int gap)
    : boxWidth_(boxWidth), alignment_(alignment), lineHeight_(fontSize + kLineSpacing), gap_(gap) {}

void ColoredLabelLines::place(GxSprite* word, bool mayWrap) {
    // The test goes by the word's unscaled width, the pen by its scaled one.
    const auto* label = dynamic_cast<const HDLabelTTF*>(word);
    if (mayWrap && (breakPending_ || pen_ + word->getTextureRect().size.width >= boxWidth_))
        beginLine(/*withNumber*/ !breakPending_ && !label);
    // A label's own size may be rounded to whole points, which would make the gaps uneven.
    const GxSize size = label ? label->getRealSizeSprite()->getBoundingBox().size : word->getContentSize();
    const float width = size.width * word->getScale();
    Line& line = lines_.back();
    line.words.push_back({word, GxWritingSystem::of(label ? label->getString() : ""), pen_, width});
    word->setTag(static_cast<int>(lines_.size()));
    line.width = pen_ + width;
    pen_ = line.width + gap_;
}

/// A number moves on with the picture of what it counts.
void ColoredLabelLines::beginLine(bool withNumber) {
    Line next{};
    Line& full = lines_.back();
    if (withNumber && full.words.size() > 1 && full.words.back().writing.hasDigits) {
        Word number = full.words.back();
        full.words.pop_back();
        full.width = full.words.back().left + full.words.back().width;
        number.left = 0;
        number.sprite->setTag(static_cast<int>(lines_.size()) + 1);
        next = {{number}, number.width};
    }
    pen_ = next.words.empty() ? 0 : next.width + gap_;
    breakPending_ = false;
    lines_.push_back(std::move(next));
}

void ColoredLabelLines::finish() {
    const bool rightToLeft = readsRightToLeft();
    const float top = lineHeight_ * lines_.size() / 2;
    for (Line& line : lines_) {
        putInReadingOrder(line.words.begin(), line.words.end(), rightToLeft);
        for (const Word& word : line.words) {
            const auto* label = dynamic_cast<const HDLabelTTF*>(word.sprite);
            const float bottom = std::floor(top - word.sprite->getTag() * lineHeight_);
            word.sprite->setPosition(
                {word.left + lineStart(line.width), bottom - (label ? label->getBaselineRise() : 0)});
        }
    }
}

/// Most words decide, so that an Arabic name doesn't turn an English sentence round; with as many, the first one.
bool ColoredLabelLines::readsRightToLeft() const {
    int balance = 0;
    int first = 0;
    for (const Line& line : lines_) {
        for (const Word& word : line.words) {
            const int vote = word.writing.hasRightToLeftLetters ? 1 : -word.writing.hasLeftToRightLetters;
            balance += vote;
            first = first ? first : vote;
        }
    }
    return (balance ? balance : first) > 0;
}

/// Neighbours that run against the text, such as a foreign name or the groups of a number, keep their own order.
void ColoredLabelLines::putInReadingOrder(Words begin, Words end, bool rightToLeft) {
    const auto runsAgainstText = [rightToLeft](const Word& word) {
        if (word.writing.hasRightToLeftLetters)
            return !rightToLeft;
        return rightToLeft && (word.writing.hasLeftToRightLetters || word.writing.hasDigits);
    };
    if (rightToLeft)
        mirror(begin, end);
    while ((begin = std::find_if(begin, end, runsAgainstText)) != end) {
        const Words runEnd = std::find_if_not(begin, end, runsAgainstText);
        mirror(begin, runEnd);
        begin = runEnd;
    }
}

/// The words change places within the stretch that they cover.
void ColoredLabelLines::mirror(Words begin, Words end) {
    if (begin == end)
        return;
    const Word& last = end[-1];
    const float edges = std::min(begin->left, last.left) + std::max(begin->left + begin->width, last.left + last.width);
    for (; begin != end; ++begin)
        begin->left = edges - begin->left - begin->width;
}

float ColoredLabelLines::lineStart(float lineWidth) const {
    switch (alignment_) {
    case GxTextAlignment::Left:
        return -boxWidth_ / 2;
    case GxTextAlignment::Center:
        return -std::floor(lineWidth / 2);
    case GxTextAlignment::Right:
        return boxWidth_ / 2 - lineWidth;
    }
    return 0;
}
