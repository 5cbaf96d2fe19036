/*
 * Checks text labels and the coloured labels built from them, first by properties and layout, then
 * in places by the pixels they draw. A text with codes is split at its blanks; each piece becomes
 * a word with text, colour, size step, icon or picture, and the words become child nodes placed
 * line by line. The tests read this result back from the children: their order is that of the
 * text, their tag is the line, counted from 1, and their positions are relative to the middle of
 * the box. Pictures of known width replace words where exact positions matter.
 */
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxImage.h"
#include "support/Graphics.h"
#include "support/StageFixture.h"
#include "ui/MarkupCodes.h"

#include <cmath>
#include <map>

using testing::ElementsAre;
using testing::FloatNear;

namespace {

// A colour that none of the codes below gives, so a word that kept the base colour can be
// recognised.
constexpr GxColor3B kBase{1, 2, 3};

using Label = StageFixture;

TEST_F(Label, RendersAtTheScreensDensityAndKeepsItsSizeInPoints) {
    const HDLabelTTF* plain = GxLabelTTFUtil::create("Saurworks", {100, 25}, GxTextAlignment::Left, 10);
    // A label asked for size 10 uses a font of 10 * 1.2 = 12. The texture has two pixels per point
    // here, 200 for a width of 100, and an upscale of 2 doubles that again, while the size in
    // points stays the same.
    EXPECT_FLOAT_EQ(plain->getFontSize(), 12);
    EXPECT_EQ(plain->getTexture()->getContentSize(), GxSize(200, 50));
    EXPECT_EQ(plain->getContentSize(), GxSize(100, 25));

    const HDLabelTTF* fine = GxLabelTTFUtil::createUpscaled("Saurworks", {100, 25}, GxTextAlignment::Left, 10, 2);
    EXPECT_EQ(fine->getTexture()->getContentSize(), GxSize(400, 100));
    EXPECT_EQ(fine->getContentSize(), GxSize(100, 25));
    EXPECT_EQ(fine->getRealSizeSprite()->getBoundingBox(), GxRect(0, 0, 100, 25));
}

TEST_F(Label, BadArgumentsGiveNoLabelAndAnEmptyTextNoPicture) {
    // NaN needs its own case, since it fails each ordered comparison and so slips past a plain
    // "size <= 0".
    for (const float size : {0.0f, -8.0f, NAN})
        EXPECT_EQ(GxLabelTTFUtil::create("x", size), nullptr) << size;
    // The cast picks the overload that takes a GxString.
    EXPECT_EQ(GxLabelTTFUtil::create(static_cast<const GxString*>(nullptr), 8), nullptr);
    EXPECT_EQ(log.count("Passed null GxString to GxLabelTTFUtil"), 1);

    HDLabelTTF* label = GxLabelTTFUtil::createWithSize8("Gone");
    label->setString("");
    EXPECT_EQ(label->getTexture(), nullptr);
    EXPECT_EQ(label->getContentSize(), GxSize());
}

TEST_F(Label, OnlyEqualSmallTextsShareATexture) {
    GxLabelOptions options;
    options.text = "42";
    HDLabelTTF* first = GxLabelTTFUtil::create(options);
    // Held strongly, so its address can't be given to a new texture, which would make the
    // comparisons below meaningless.
    const GxPointer<GxTexture> shared = first->getTexture();
    // Naming the default font must find the same entry as leaving the name empty.
    options.fontName = GxLabelTTFUtil::getDefaultFont();
    EXPECT_EQ(GxLabelTTFUtil::create(options)->getTexture(), shared);

    // Each entry changes one option. If the cache ignored that option, the changed label would get
    // the wrong picture; the index printed on failure tells which one it was.
    const std::function<void(GxLabelOptions&)> differences[] = {
        [](GxLabelOptions& other) { other.text = "43"; },
        [](GxLabelOptions& other) { other.fontName = GxLabelTTFUtil::getKoreanFont(); },
        [](GxLabelOptions& other) { other.fontSize = 9; },
        [](GxLabelOptions& other) {
            other.size = {30, 0};
        },
        [](GxLabelOptions& other) { other.upscale = 2; },
        [](GxLabelOptions& other) { other.hAlignment = GxTextAlignment::Right; },
        [](GxLabelOptions& other) { other.vAlignment = GxVerticalTextAlignment::Bottom; },
    };
    for (const auto& change : differences) {
        GxLabelOptions other = options;
        change(other);
        EXPECT_NE(GxLabelTTFUtil::create(other)->getTexture(), shared) << &change - differences;
    }

    // The first label has to take another texture for its new text. Drawing into the shared one
    // would change the other labels that show "42".
    first->setString("44");
    EXPECT_EQ(GxLabelTTFUtil::create(options)->getTexture(), shared);
    // A new frame size changes the density, so textures made for the old one no longer fit.
    GxView::get()->setFrameSize({1440, 960});
    EXPECT_NE(GxLabelTTFUtil::create(options)->getTexture(), shared);
}

TEST_F(Label, TheCacheHoldsTheLast40TextsUnder8000Pixels) {
    const auto boxed = [](float height) {
        return GxLabelTTFUtil::create("x", {50, height}, GxTextAlignment::Left, 8)->getTexture();
    };
    // At two pixels per point a box of 50 x 40 has 100 * 80 = 8000 pixels, just too many to be
    // kept. With a height of 39.5 it has 100 * 79 = 7900 and is shared.
    EXPECT_NE(boxed(40), boxed(40));
    EXPECT_EQ(boxed(39.5f), boxed(39.5f));

    const auto number = [](int value) { return GxLabelTTFUtil::createWithSize8(std::to_string(value))->getTexture(); };
    std::vector<GxTexture*> textures;
    for (int value = 0; value < 40; ++value)
        textures.push_back(number(value));
    // Asking for 0 makes it the most recently used, so 1 is now the oldest and is the one that 40
    // pushes out. The check of 1 comes last because making it anew pushes out another entry.
    EXPECT_EQ(number(0), textures[0]);
    number(40);
    EXPECT_EQ(number(0), textures[0]);
    EXPECT_EQ(number(2), textures[2]);
    EXPECT_NE(number(1), textures[1]);
}

TEST_F(Label, ColourOpacityAndShadowReachThePictureAlsoAfterANewText) {
    startGraphics();
    HDLabelTTF* label = GxLabelTTFUtil::createWithSize32(".");
    label->setAnchorPoint({0, 0});
    label->setColor({255, 0, 0});
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(label);
    // The shadow was made for "." and must follow to the new, much wider text.
    GxSpriteExt::updateShadowedLabelText(label, "HIM");

    shadow->setVisible(false);
    label->setOpacity(128);
    const GxImage* image = drawNode(label, 120, 60);
    const GxRect text = paintedArea(image);
    EXPECT_THAT(colorAt(image, {text.minX() + 2, text.center().y}), IsColor({255, 0, 0, 128}, 4));

    shadow->setVisible(true);
    shadow->setOpacity(128);
    // With the text itself invisible, the painted area is the shadow's alone, so its offset of one
    // point right and down can be measured. The label's opacity must not reach the shadow for this
    // to work.
    label->setOpacity(0);
    const GxRect shade = paintedArea(drawNode(label, 120, 60));
    EXPECT_NEAR(shade.minX(), text.minX() + 1, 0.6);
    EXPECT_NEAR(shade.minY(), text.minY() - 1, 0.6);
    EXPECT_NEAR(shade.size.width, text.size.width, 1);
}

using Markup = StageFixture;

TEST_F(Markup, CodesColourSizeAndReplaceTheirWord) {
    // The values differ from each other, so a code that reads the wrong one is noticed.
    player->setRaceWithStrangerWon(17);
    player->setRandomGroup(63);
    player->setDollarSpent(9);
    player->setNumberOfReferee(4);
    player->setMaxFuel(12);
    player->setGeneralFuelValue(7);
    constexpr GxColor3B kGreen{142, 227, 107}, kYellow{255, 216, 0}, kOrange{255, 127, 0};
    // Of two colour codes the first counts, and the same size code counts once: &2&1 gives 2 + 1 =
    // 3, but the second &2 stays as text. A colour code found later in the word still cuts two
    // characters off the front, so "Gold&G" gives "ld&G"; these are characters, not bytes, as
    // "aé!&G" shows. Value codes such as &LV& replace the whole piece, brackets included, whereas
    // &IOS& replaces only itself. Unknown or incomplete codes stay as typed.
    const struct {
        const char* piece;
        const char* text;
        GxColor3B color = kBase;
        int sizeStep = 0;
        const char* icon = "";
    } cases[] = {
        {"plain", "plain"},
        {"", " "},
        {"&Z", "&Z"},
        {"&Y100", "100", kYellow},
        {"&DGx", "x", {0, 187, 26}},
        {"&Bx", "x", {0, 174, 239}},
        {"&Px", "x", {255, 0, 255}},
        {"&Kx", "x", {255, 111, 236}},
        {"&G&2Gold", "Gold", kGreen, 2},
        {"&2&1x", "x", kBase, 3},
        {"&2&2x", "&2x", kBase, 2},
        {"&W&Gx", "x", kGxWhite},
        {"Gold&G", "ld&G", kGreen},
        {"aé!&G", "!&G", kGreen},
        {"&CS&", "", kBase, 0, "coinSymbol.png"},
        {"&MCS&", "", kBase, 0, "playCoinSymbol.png"},
        {"&LS&", "", kGxWhite, 0, "customerHeart.png"},
        {"&FS&!", "!", kBase, 0, "fuelSymbol.png"},
        {"(&LV&)", "17", kYellow},
        {"&G&randomGroup&", "63", kOrange},
        {"&dollarSpent&", "9", kOrange},
        {"&NBRFCD&", "4"},
        {"&G&FuelValue&", "7/12", kGreen},
        {"&PR&", "0", kOrange},
        {"&QVID&", "Not signed in", kOrange},
        {"v&IOS&!", "vANDROID!"},
        {"&scoreForWeeklyLeaderboard", "&scoreForWeeklyLeaderboard"},
        {"&scoreForWeeklyLeaderboard:races", "0", kOrange},
        {"&eventVariable:easter", "&eventVariable:easter"},
        {"&discountTimeLeftForItem:car", "&discountTimeLeftForItem:car"},
        {"&discountTimeLeftForItem:car:3", "None"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.piece);
        const ColoredLabelWord word = readColoredLabelWord(expected.piece, kBase);
        EXPECT_EQ(word.text, expected.text);
        EXPECT_EQ(word.color, expected.color);
        EXPECT_EQ(word.sizeStep, expected.sizeStep);
        EXPECT_EQ(word.icon, expected.icon);
    }
    // One call fills in the first price code only.
    EXPECT_EQ(fillSpecialOfferPrice("&SOPRICE& &SOPRICE&"),
              DiskDataManager::get()->getLocalizedString("msg_waiting_with_dots") + " &SOPRICE&");
}

TEST_F(Markup, ANamedPictureComesFromTheDocumentsFirstAndNeverFromElsewhere) {
    const std::string outside = writePicture("outside.png", 7, 5, {{{9, 9, 9, 255}}});
    // The odd size of 7 x 5 shows that the picture found is this copy in the documents folder.
    writeFile(document("smiley.png"), readFile(outside));

    const ColoredLabelWord downloaded = readColoredLabelWord("&sprite:smiley.png:0.5", kBase);
    ASSERT_NE(downloaded.picture, nullptr);
    EXPECT_EQ(downloaded.picture->getContentSize(), GxSize(7, 5));
    EXPECT_EQ(downloaded.pictureScale, 0.5f);
    EXPECT_NE(readColoredLabelWord("&sprite:rainbow.png", kBase).picture, nullptr);

    // Neither a path that climbs out of the folder nor an absolute one may add a child, although
    // the file exists and is a good picture.
    for (const std::string& name : {std::string("../outside.png"), outside}) {
        GxNode* label = GxSpriteExt::makeColoredLabel("&sprite:" + name, {}, GxTextAlignment::Left, 8, kBase, false);
        EXPECT_EQ(label->getChildCount(), 0u) << name;
    }
}

/// Pictures stand in for words, since their widths don't depend on a font.
class Layout : public StageFixture {
protected:
    Layout() { writeFile(document("w"), readFile(writePicture("w.png", 30, 10, {{{9, 9, 9, 255}}}))); }

    /// "w" is a word of 30 points; the gap is the font's blank of 3, and the line 12.
    static std::string places(std::string text, float boxWidth, GxTextAlignment alignment) {
        // Eight characters are put in front of each w; stepping over them and the w itself makes
        // 9, or the same w would be found again.
        for (std::size_t at = 0; (at = text.find('w', at)) != std::string::npos; at += 9)
            text.insert(at, "&sprite:");
        const GxNode* label = GxSpriteExt::makeColoredLabel(text, {boxWidth, 1}, alignment, 10, kBase, false);
        std::string result;
        for (const GxNode* word : label->getChildren())
            result += gxFormat("%d(%g,%g)", word->getTag(), word->getPosition().x, word->getPosition().y);
        return result;
    }
};

TEST_F(Layout, WordsWrapAndAlignAboutTheOrigin) {
    using Align = GxTextAlignment;
    // Two words need 30 + 3 + 30 = 63 points; they share a line in a box of 64 but not in one of
    // 63. Aligned right in 90, the line starts at 45 - 63 = -18. The lines are centred as a block:
    // one stands at -6, two at 0 and -12. Breaks in a row move on by one line, and a break at the
    // end adds none. A scale counts in the width: after w:3 the next word starts at -100 + 90 + 3
    // = -7.
    const struct {
        const char* text;
        float boxWidth;
        Align alignment;
        const char* places;
    } cases[] = {
        {"w w", 101, Align::Left, "1(-50.5,-6)1(-17.5,-6)"},
        {"w w", 100, Align::Center, "1(-31,-6)1(2,-6)"},
        {"w w w", 90, Align::Right, "1(-18,0)1(15,0)2(15,-12)"},
        {"w w", 64, Align::Center, "1(-31,-6)1(2,-6)"},
        {"w w", 63, Align::Center, "1(-15,0)2(-15,-12)"},
        {"w", 5, Align::Center, "1(-15,-6)"},
        {"w &G", 5, Align::Center, "2(-15,-12)"},
        {"w &BR& &BR& w w &BR&", 200, Align::Center, "1(-15,0)2(-31,-12)2(2,-12)"},
        {"w:3 w", 200, Align::Left, "1(-100,-6)1(-7,-6)"},
        {"w:-1e30 w", 200, Align::Center, "1(1.5e+31,-6)1(-1.5e+31,-6)"},
        {"w w:3", 80, Align::Left, "1(-40,-6)1(-7,-6)"},
    };
    for (const auto& expected : cases)
        EXPECT_EQ(places(expected.text, expected.boxWidth, expected.alignment), expected.places) << expected.text;
}

TEST_F(Layout, ANumberMovesOnWithThePictureOfWhatItCounts) {
    for (int boxWidth = 300; boxWidth > 0; --boxWidth) {
        const GxNode* label = GxSpriteExt::makeColoredLabel("You get 10 &LS&", {static_cast<float>(boxWidth), 1},
                                                            GxTextAlignment::Left, 20, kBase, false);
        if (label->getChildAt(3)->getTag() == 1)
            continue;
        EXPECT_EQ(label->getChildAt(2)->getTag(), 2);
        EXPECT_EQ(label->getChildAt(1)->getTag(), 1);
        EXPECT_LT(label->getChildAt(2)->getPosition().x, label->getChildAt(3)->getPosition().x);
        return;
    }
    FAIL() << "The picture never wrapped";
}

TEST_F(Layout, TextWordsGetColourSizeAndShadowAndIconsTheirScale) {
    GxNode* label = GxSpriteExt::makeColoredLabel("&R&2big small &LS& &AZI&go", {400, 1}, GxTextAlignment::Left, 20,
                                                  kBase, true, {4, 5, 6, 70});
    ASSERT_EQ(label->getChildCount(), 4u);
    const auto* big = dynamic_cast<HDLabelTTF*>(label->getChildAt(0));
    EXPECT_EQ(big->getColor(), (GxColor3B{255, 0, 0}));
    // The size step of 2 is added before the font factor: (20 + 2) * 1.2 = 26.4.
    EXPECT_FLOAT_EQ(big->getFontSize(), 22 * 1.2f);
    EXPECT_EQ(label->getChildAt(1)->getColor(), kBase);

    const GxNode* shadow = big->getChildByTag(GxSpriteExt::kShadowTag);
    EXPECT_EQ(shadow->getPosition(), GxPoint(2, -2));
    EXPECT_EQ(shadow->getColor(), (GxColor3B{4, 5, 6}));
    EXPECT_EQ(shadow->getOpacity(), 70);
    EXPECT_EQ(label->getChildAt(2)->getScale(), 5);
    // Icons get no shadow, though shadows are switched on for this label.
    EXPECT_EQ(label->getChildAt(2)->getChildCount(), 0u);

    show(label);
    stepSeconds(0.2);
    // The code before "go" makes that word alone swell; "big" keeps its scale.
    EXPECT_NEAR(label->getChildAt(3)->getScale(), 1.3, 0.03);
    EXPECT_EQ(big->getScale(), 1);
}

std::vector<const HDLabelTTF*> wordsOf(const std::string& text, float boxWidth) {
    std::vector<const HDLabelTTF*> words;
    const GxNode* label = GxSpriteExt::makeColoredLabel(text, {boxWidth, 1}, GxTextAlignment::Left, 10, kBase, false);
    // A child that isn't a text label gives a null entry, so callers may use the result unchecked
    // only for texts without pictures.
    for (const GxNode* child : label->getChildren())
        words.push_back(dynamic_cast<const HDLabelTTF*>(child));
    return words;
}

TEST_F(Layout, AnEscapedNameLooksAsItWasTyped) {
    const auto onlyWordOf = [](const std::string& text) {
        return dynamic_cast<HDLabelTTF*>(
            GxSpriteExt::makeColoredLabel(text, {200, 0}, GxTextAlignment::Left, 8, kBase, false)->getChildAt(0));
    };
    // Names that contain codes. Once escaped they must give one word in the base colour, about as
    // wide as the same name in a plain label, which reads no codes.
    for (const char* name : {"Tom&Bob", "&sprite:whiteSquare.png:99", "&&QVID&"}) {
        SCOPED_TRACE(name);
        const HDLabelTTF* word = onlyWordOf(escapeColoredLabelCodes(name));
        ASSERT_TRUE(word);
        EXPECT_EQ(word->getColor(), kBase);
        EXPECT_EQ(word->getPosition(), onlyWordOf("Tom")->getPosition());
        const GxSize typed = GxLabelTTFUtil::createWithSize8(name)->getContentSize();
        EXPECT_NEAR(word->getContentSize().width, typed.width, 1);
        EXPECT_EQ(word->getContentSize().height, typed.height);
    }
}

TEST_F(Layout, ASentenceWithoutBlanksFillsTheLinesOfItsBox) {
    constexpr float kWidth = 100;
    for (const std::string sentence :
         {"工場は留守の間に、たくさんの「コイン」を稼ぎました。", "โรงงานของคุณได้รับเหรียญมากมายในขณะที่คุณไม่อยู่"}) {
        // The text before takes up part or all of the first line, or ends it with a break; the
        // number is the line on which the sentence has to begin.
        for (const auto& [before, firstLine] : {std::pair{"", 1}, {"12 ", 1}, {"1234567890123 ", 2}, {"1 &BR& ", 2}}) {
            SCOPED_TRACE(before + sentence);
            std::string joined;
            int line = firstLine;
            // The sentence is red, so words in the base colour belong to the text before and are
            // skipped.
            for (const HDLabelTTF* word : wordsOf(before + ("&R" + sentence), kWidth)) {
                if (word->getColor() == kBase)
                    continue;
                joined += word->getString();
                // Each line holds a single piece of the sentence, and no line is left out.
                EXPECT_EQ(word->getTag(), line++);
                EXPECT_LE(word->getBoundingBox().maxX(), kWidth / 2);
                // Closing punctuation must stay on the line of the character it follows.
                EXPECT_THAT(word->getString(), testing::Not(testing::ContainsRegex("^(、|。|」)")));
            }
            // Breaking may neither lose nor add a character.
            EXPECT_EQ(joined, sentence);
            EXPECT_LE(line - firstLine, 4);
        }
    }
    // A box without width asks for no breaking, and a long hyphenated word in Latin letters stays
    // whole.
    EXPECT_EQ(wordsOf("購入する", 0).size(), 1u);
    EXPECT_EQ(wordsOf("Tyrannosaurus-Triceratops-Zucht", kWidth).size(), 1u);
}

TEST_F(Layout, ASentenceWithoutBlanksLeavesNoLineNearlyEmptyWhereverItBegins) {
    constexpr float kWidth = 100;
    for (int before = 1; before < kWidth; ++before) {
        SCOPED_TRACE(before);
        std::map<int, float> lineEnds;
        // The picture is 30 points wide, so a scale of before / 30 makes it exactly "before"
        // points, and the sentence is tried from each starting point between 1 and 99.
        const GxNode* label = GxSpriteExt::makeColoredLabel(
            gxFormat("&sprite:w:%f 工場は留守の間にたくさんのコインを稼ぎました", before / 30.0), {kWidth, 1},
            GxTextAlignment::Left, 10, kBase, false);
        // Later words of a line overwrite earlier ones, which leaves the end of its last word,
        // measured from the box's left edge.
        for (const GxNode* word : label->getChildren())
            lineEnds[word->getTag()] = word->getBoundingBox().maxX() + kWidth / 2;
        for (const auto& [line, end] : lineEnds) {
            EXPECT_LE(end, kWidth);
            // The last line may be short; the others must fill more than 70 of the 100 points.
            EXPECT_TRUE(end > 0.7 * kWidth || line == lineEnds.rbegin()->first)
                << "line " << line << " ends at " << end;
        }
    }
}

TEST_F(Layout, ArabicRunsFromTheRightAndForeignWordsKeepTheirOrder) {
    const struct {
        const char* text;
        // Indexes in text order, listed as the words stand from left to right. Numbers and Latin
        // words keep their own order within an Arabic line. The first word doesn't decide the
        // direction: the line that begins with "Dino Works" still runs from the right, and the one
        // that begins with an Arabic name runs from the left.
        std::vector<std::size_t> fromTheLeft;
    } cases[] = {
        {"ربح مصنعك الآن", {2, 1, 0}},
        {"ربح 12 500 الآن", {3, 1, 2, 0}},
        {"Dino Works معك كل يوم", {4, 3, 2, 0, 1}},
        {"أحمد علي sent you a gift", {1, 0, 2, 3, 4, 5}},
        {"ربح مصنعك &BR& كل يوم", {1, 0, 3, 2}},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.text);
        const auto words = wordsOf(expected.text, 400);
        ASSERT_EQ(words.size(), expected.fromTheLeft.size());
        const HDLabelTTF* previous = nullptr;
        for (const std::size_t index : expected.fromTheLeft) {
            const HDLabelTTF* word = words[index];
            const bool beginsLine = !previous || previous->getTag() != word->getTag();
            // The first word of a line starts at the left edge, -400 / 2; each following one
            // starts a blank of 3 points after its neighbour.
            EXPECT_NEAR(word->getPosition().x, beginsLine ? -200 : previous->getBoundingBox().maxX() + 3, 0.6);
            previous = word;
        }
    }
}

TEST_F(Layout, WordsInOtherFontsStandOnTheSameBaseline) {
    startGraphics();
    const auto bottomOfInk = [](const std::string& text) {
        GxNode* label = GxSpriteExt::makeColoredLabel(text, {100, 1}, GxTextAlignment::Center, 30, kGxWhite, false);
        label->setPosition({50, 50});
        // The lowest painted row stands for the baseline, since the letters compared have nothing
        // below it.
        return paintedArea(drawNode(label, 100, 100)).minY();
    };
    for (const char* letter : {"Ể", "ا", "ม"})
        EXPECT_NEAR(bottomOfInk(letter), bottomOfInk("H"), 1) << letter;
    // -6 is the height of a single line in these layouts, and accents must not shift a word away
    // from it.
    for (const HDLabelTTF* word : wordsOf("Ägypten Été façade Йод", 400))
        EXPECT_EQ(word->getPosition().y, -6) << word->getString();
}

TEST_F(Layout, TheTypewriterFadesWordsInOneAfterTheOtherAndMostOfThemSpeak) {
    std::string text = "a";
    for (int word = 1; word < 20; ++word)
        text += " a";
    const GxNode* label =
        show(GxSpriteExt::makeColoredLabel(text, {400, 1}, GxTextAlignment::Left, 8, kBase, true, {0, 0, 0, 60}, true));
    const auto opacity = [&](int word) { return static_cast<float>(label->getChildAt(word)->getOpacity()); };

    stepSeconds(0.25);
    // The fades overlap: after a quarter of a second two words are complete, the third is halfway
    // and the fourth hasn't begun.
    EXPECT_THAT((std::vector{opacity(0), opacity(1), opacity(2), opacity(3)}),
                ElementsAre(255, 255, FloatNear(150, 45), 0));
    // A shadow fades up to its own opacity of 60, not to 255, and starts together with its word.
    EXPECT_EQ(label->getChildAt(0)->getChildByTag(GxSpriteExt::kShadowTag)->getOpacity(), 60);
    EXPECT_EQ(label->getChildAt(3)->getChildByTag(GxSpriteExt::kShadowTag)->getOpacity(), 0);

    stepSeconds(2.5);
    EXPECT_EQ(opacity(19), 255);
    const std::vector<GxEffect>& voices = GxAudio::get()->getRecentEffects();
    // Between 11 and 19 sounds for 20 words: most words speak, but not all.
    EXPECT_THAT(voices.size(), testing::AllOf(testing::Gt(10u), testing::Lt(20u)));
    for (const GxEffect& voice : voices)
        EXPECT_THAT(voice.file, testing::MatchesRegex("miniVoice[1-8]\\.mp3"));
}

} // namespace
