#pragma once

#include "base/GxGeometry.h"
#include "graphics/GxWritingSystem.h"

#include <vector>

class GxSprite;

/// Sets the words of a coloured text into lines about the origin.
class ColoredLabelLines {
public:
    ColoredLabelLines(float boxWidth, GxTextAlignment alignment, float fontSize, int gap);

    float getBoxWidth() const { return boxWidth_; }
    /// Where the next word begins if it fits.
    float getPen() const { return breakPending_ ? 0 : pen_; }

    void breakLine() { breakPending_ = true; }
    /// The word is anchored at its lower left corner, and must live until `finish`. It gets its line number as its tag.
    void place(GxSprite* word, bool mayWrap);
    void finish();

private:
    struct Word {
        GxSprite* sprite;
        GxWritingSystem writing;
        float left;
        float width;
    };
    struct Line {
        std::vector<Word> words;
        float width;
    };
    using Words = std::vector<Word>::iterator;

    void beginLine(bool withNumber);
    bool readsRightToLeft() const;
    static void putInReadingOrder(Words begin, Words end, bool rightToLeft);
    static void mirror(Words begin, Words end);
    float lineStart(float lineWidth) const;

    float boxWidth_;
    GxTextAlignment alignment_;
    float lineHeight_;
    int gap_;
    float pen_ = 0;
    bool breakPending_ = false;
    std::vector<Line> lines_ = {Line()};
};
