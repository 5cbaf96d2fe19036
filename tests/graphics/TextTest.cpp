/*
 * Checks how text is measured, painted, shown in labels, edited in a field and set in bitmap
 * fonts. Most checks compare one text with another, or the painted area with its box, so that they
 * do not depend on the exact shapes of a font. The fixture's measure asks the rasterizer for a
 * size alone, while paint takes the texture through a sprite into an image whose pixels can be
 * read. The label tests that look at the screen call startGraphics first, the others draw single
 * nodes.
 */
#include "files/GxFileUtils.h"
#include "graphics/GxFontLibrary.h"
#include "graphics/GxImage.h"
#include "graphics/GxLabelBMFont.h"
#include "graphics/GxTextField.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxView.h"
#include "support/Frames.h"
#include "support/Graphics.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <cmath>

namespace {

using Across = GxTextAlignment;
using Down = GxVerticalTextAlignment;

class Text : public testing::Test {
protected:
    // The real resources, because the fonts have to be found.
    void SetUp() override { GxFileUtils::get()->setResourceRoot(resourceFolder()); }

    // A box side of 0 sets no limit, so {150, 0} wraps at 150 and grows as high as it needs.
    static GxSize measure(const std::string& text, float size = 20, GxSize box = {}, const std::string& font = "") {
        return GxTextRasterizer::measure(text, {font, size, box});
    }
    static GxImage* paint(const std::string& text, const GxTextStyle& style) {
        GxSprite* sprite = GxSprite::createWithTexture(GxTextRasterizer::createTexture(text, style));
        // With the anchor in the corner the sprite fills the image exactly, so painted areas are
        // in the text's own coordinates.
        sprite->setAnchorPoint({});
        return drawNode(sprite, sprite->getContentSize().width, sprite->getContentSize().height);
    }
};

// The answer true means no: attaching or detaching is refused, and inserted text is swallowed.
// Detaching is counted before it is answered, so refused attempts count as well.
struct FieldJudge : GxTextFieldDelegate {
    bool onTextFieldAttach(GxTextField*) override { return refuses; }
    bool onTextFieldDetach(GxTextField*) override { return ++detaches, refuses; }
    bool onTextFieldInsertText(GxTextField*, const std::string& text) override { return text == "#"; }

    bool refuses = false;
    int detaches = 0;
};

} // namespace

TEST_F(Text, SizesFollowTheTextTheFontSizeAndTheBox) {
    const GxSize line = measure("Dinosaur factory");
    EXPECT_NEAR(measure("Dinosaur factory", 40).width, 2 * line.width, 2);
    EXPECT_NEAR(measure("Dinosaur\nfactory").height, 2 * line.height, 1);
    // A box exactly as wide as the line must not wrap it. The next check takes 10 points away,
    // which breaks the line at its space and gives the height of two lines.
    EXPECT_EQ(measure("Dinosaur factory", 20, {line.width, 0}), line);
    EXPECT_EQ(measure("Dinosaur factory", 20, {line.width - 10, 0}).height, measure("Dinosaur\nfactory").height);
    EXPECT_EQ(measure("Dinosaur factory", 20, {100, 80}), GxSize(100, 80));
    // Spaces at the end count, so that a text does not stand still while a space is typed.
    EXPECT_GT(measure("Dinosaur ").width, measure("Dinosaur").width);
}

TEST_F(Text, BadRequestsGiveNoTextureOrTheDefaultFont) {
    LogCapture log;
    // Sizes that are zero, not a number or far too large, for the letters as well as for either
    // side of the box, and a line too long for a texture.
    const std::pair<std::string, GxTextStyle> refused[] = {{"", {"", 20}},
                                                           {"a", {"", 0}},
                                                           {"a", {"", NAN}},
                                                           {"a", {"", 1e9}},
                                                           {"a", {"", 20, {1e9, 0}}},
                                                           {"a", {"", 20, {10, 1e9}}},
                                                           {std::string(100000, 'W'), {"", 20}}};
    for (const auto& [text, style] : refused)
        EXPECT_FALSE(GxTextRasterizer::createTexture(text, style)) << style.fontSize;
    // Neither byte is valid UTF-8 here: ff never occurs in it and c3 lacks its second byte. They
    // still take up room and do not spoil the rest.
    EXPECT_GT(measure("a\xff\xc3").width, measure("a").width);
    // Wrapping all of such a word would take minutes.
    EXPECT_EQ(measure(std::string(100000, 'W'), 5, {500, 0}), measure(std::string(5000, 'W'), 5, {500, 0}));

    writeFile(temporaryFolder() + "broken.ttf", "no font");
    for (const std::string& font : {std::string("absent.ttf"), temporaryFolder() + "broken.ttf"}) {
        EXPECT_EQ(measure("Egg", 20, {}, font), measure("Egg"));
        // Asks for the same bad font with another text, which must not log it again.
        measure("Another egg", 20, {}, font);
        EXPECT_EQ(log.count(font), 1);
    }
    // A font name that is no file among the resources gives the default font as well. The check
    // after it proves that a font which is found does make a difference.
    EXPECT_EQ(measure("Egg", 20, {}, "DejaVu Serif"), measure("Egg"));
    EXPECT_NE(measure("Dinosaur factory", 20, {}, "fonts/NotoSans-Bold.ttf"), measure("Dinosaur factory"));
}

TEST_F(Text, EveryScriptHasItsOwnLettersWrapsAndAlignsAsAsked) {
    const struct {
        const char *word, *otherWord, *sentence;
    } scripts[] = {{"œuf", "été", "L’œuf du dinosaure va bientôt éclore à l’usine"},
                   {"ệ", "ữ", "Quả trứng khủng long sắp nở rồi đấy"},
                   {"بيضة", "مصنع", "بيضة الديناصور سوف تفقس قريبا في المصنع"},
                   {"กา", "นา", "ไข่ไดโนเสาร์กำลังจะฟักในโรงงานของเรา"},
                   {"恐竜", "工場", "恐竜の卵がもうすぐ工場でかえります"},
                   {"공룡", "공장", "공룡 알이 곧 공장에서 부화합니다"}};
    constexpr int kWidth = 150;
    for (const auto& [word, otherWord, sentence] : scripts) {
        SCOPED_TRACE(word);
        // Missing letters are drawn as numbered boxes, which all cover the same area.
        EXPECT_NE(paintedArea(paint(word, {"", 100})), paintedArea(paint(otherWord, {"", 100})));
        // Letters may come from different fonts, but none may stretch a line of size 20 beyond 33
        // points.
        EXPECT_LE(measure(word).height, 33);
        // At least two lines. Thai and Japanese have no spaces in these sentences, so they must
        // also break between words or letters.
        EXPECT_GT(measure(sentence, 20, {kWidth, 0}).height, 1.9f * measure(word).height);

        // Left and right are meant literally, also for Arabic, which is written from right to
        // left. The 3 points allow for the blank margin of a letter.
        EXPECT_NEAR(paintedArea(paint(word, {"", 20, {kWidth, 0}, Across::Left})).minX(), 0, 3);
        EXPECT_NEAR(paintedArea(paint(word, {"", 20, {kWidth, 0}, Across::Center})).center().x, kWidth / 2, 3);
        EXPECT_NEAR(paintedArea(paint(word, {"", 20, {kWidth, 0}, Across::Right})).maxX(), kWidth, 3);
    }
}

// Heights count from the bottom, so the top of a box of 100 gives a middle of 88 and the bottom
// one of 12. Three lines of size 20 do not fit into 44 points, and the last check finds the third
// one only if the text was shrunk instead of cut off.
TEST_F(Text, BoxesPlaceTheTextVerticallyAndShrinkWhatIsTooTall) {
    auto middle = [](Down down) { return paintedArea(paint("H", {"", 20, {40, 100}, Across::Left, down})).center().y; };
    EXPECT_NEAR(middle(Down::Top), 88, 3);
    EXPECT_NEAR(middle(Down::Center), 50, 3);
    EXPECT_NEAR(middle(Down::Bottom), 12, 3);

    // Only the last line reaches the right half.
    EXPECT_GT(paintedArea(paint("I\nI\nWWWWWWW", {"", 20, {160, 44}})).maxX(), 80);
}

TEST_F(Text, EdgedLettersAreWhiteWithinADarkEdgeThatIsNotCutOff) {
    const GxImage* plain = paint("H", {"", 100});
    const GxImage* edged = paint("H", {kGxEdgedFont, 100});
    const GxRect letter = paintedArea(plain), withEdge = paintedArea(edged);
    // The edge adds 11 points on each side at size 100. A texture measured for the bare letter
    // would cut it off and give less.
    EXPECT_NEAR(withEdge.size.width, letter.size.width + 22, 2);
    EXPECT_NEAR(withEdge.size.height, letter.size.height + 22, 2);
    // 5 points in is the middle of the edge, 17 points in is 6 points inside the left stem. At a
    // height of 30 the bottom edge is passed and the crossbar not yet reached.
    EXPECT_THAT(colorAt(edged, {withEdge.minX() + 5, withEdge.minY() + 30}), IsColor({43, 33, 51, 255}));
    EXPECT_THAT(colorAt(edged, {withEdge.minX() + 17, withEdge.minY() + 30}), IsColor({255, 255, 255, 255}));
}

TEST_F(Text, EmojiKeepTheirColorsAndTheTextsSize) {
    const GxImage* apple = paint("🍎", {"", 40});
    EXPECT_NEAR(apple->getWidth(), 48, 8);
    const GxColor4B color = colorAt(apple, {apple->getWidth() / 2, apple->getHeight() / 3});
    // A letter painted in white or grey would have as much blue as red.
    EXPECT_GT(color.r, color.b + 100);
}

TEST_F(Text, LabelsAreAsSharpAsTheScreenAndSurviveItsContext) {
    startGraphics();
    GxLabel* label = GxLabel::create("I", "", 100);
    // The screen has 2 pixels a point, so size 100 is rasterized like size 200 and shown at half
    // the size.
    EXPECT_EQ(label->getTexture()->getPixelsHigh(), measure("I", 200).height);
    EXPECT_EQ(label->getContentSize(), measure("I", 200) * 0.5f);
    const GxTexture* texture = label->getTexture();
    label->setString("I");
    // The same string again must not cost a new texture.
    EXPECT_EQ(label->getTexture(), texture);

    label->setPosition({100, 100});
    label->setColor({255, 128, 0});
    showScene(label);
    EXPECT_THAT(screenColorAt({100, 100}), IsColor({255, 128, 0, 255}));
    loseGraphicsContext();
    // The texture died with the context, so the same color means that it was made again.
    EXPECT_THAT(screenColorAt({100, 100}), IsColor({255, 128, 0, 255}));

    label->setString("");
    EXPECT_FALSE(label->getTexture());
    EXPECT_EQ(label->getContentSize(), GxSize());
    EXPECT_FALSE(GxLabel::create("I", "", -1));
}

TEST_F(Text, ALabelThatIsShownLargerKeepsItsSizeAndItsSharpEdges) {
    startGraphics();
    GxLabel* label = GxLabel::create("O", "", 20);
    const GxSize size = label->getContentSize();
    label->setPosition({100, 100});
    label->setScale(6);
    showScene(label);

    const GxImage* screen = drawScreen();
    // The row of pixels runs through the middle of the letter, as 100 points are 200 pixels. It
    // crosses the ring twice, which makes four edges. A small texture stretched 6 times would show
    // wide grey ramps there. The white ones prove that the row met the letter at all.
    int white = 0, grey = 0;
    for (int x = 0; x < 400; ++x) {
        const int brightness = colorAt(screen, {x, 200}).r;
        white += brightness == 255;
        grey += brightness > 0 && brightness < 255;
    }
    EXPECT_GT(white, 20);
    EXPECT_LE(grey, 8); // Two pixels at each of the four edges.
    // The finer texture still reports the original size, or the label would grow in its layout.
    EXPECT_EQ(label->getTexture()->getContentSize(), size);
}

TEST_F(Text, AFieldEditsByCharactersAndObeysItsDelegate) {
    GxKeyDispatcher* keys = GxKeyDispatcher::get();
    GxTextField* field = GxTextField::create("Your name", {}, Across::Left, "", 20);
    FieldJudge judge;
    field->setDelegate(&judge);
    showScene(field);
    const GxSize placeholderSize = field->getContentSize();
    EXPECT_EQ(field->getString(), "");
    judge.refuses = true;
    EXPECT_FALSE(field->attachKeyboard());
    judge.refuses = false;
    ASSERT_TRUE(field->attachKeyboard());

    // The judge swallows the "#". Each é has two bytes, and deleting must take both of them, which
    // leaves "Zoé".
    for (const char* key : {"Zo", "#", "éé"})
        keys->insertText(key);
    keys->deleteBackward();
    EXPECT_EQ(field->getString(), "Zoé");
    EXPECT_LT(field->getContentSize().width, placeholderSize.width);
    keys->replaceText("");
    // Deleting in an empty field does nothing, and the placeholder is back with its size.
    keys->deleteBackward();
    EXPECT_EQ(field->getContentSize(), placeholderSize);

    // The line break ends the input: what follows it is dropped and the keyboard is given up.
    keys->insertText("Rex\nmore");
    EXPECT_EQ(field->getString(), "Rex");
    EXPECT_FALSE(field->hasKeyboard());
    EXPECT_EQ(judge.detaches, 1);

    field->attachKeyboard();
    judge.refuses = true;
    // Keeps the field alive after it has left its parent. There the delegate's refusal no longer
    // counts, since a field that is gone must not hold the keyboard.
    const GxPointer<GxTextField> kept = field;
    field->removeFromParent();
    EXPECT_FALSE(field->hasKeyboard());
}

TEST_F(Text, BitmapFontsPlaceLettersByTheirMetrics) {
    constexpr GxColor4B kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255};
    writePicture("small font.png", 20, 10, {{kRed, kBlue}});
    // The lines end in both common ways, and the picture's name holds a space and is looked up
    // beside the font file.
    writeFile(temporaryFolder() + "small.fnt", "common lineHeight=12 base=10\r\npage id=0 file=\"small font.png\"\r\n"
                                               "char id=65 x=0 y=0 width=10 height=10 xoffset=0 yoffset=0 xadvance=11\n"
                                               "char id=233 x=10 y=0 width=6 height=4 xoffset=1 yoffset=6 xadvance=8\n"
                                               "kerning first=65 second=233 amount=2\n");
    // Split in two because \xffA would be read as one long hex number. The question mark has no
    // glyph and ff is no letter, so both are left out.
    GxLabelBMFont* label = GxLabelBMFont::create("Aé?\n\xff"
                                                 "A",
                                                 temporaryFolder() + "small.fnt");
    ASSERT_TRUE(label);
    // The first line is 11 + 2 + 8 = 21 wide with the kerning, and two lines of 12 make 24.
    EXPECT_EQ(label->getContentSize(), GxSize(21, 24));
    label->setAnchorPoint({});
    const GxImage* image = drawNode(label, 30, 30);
    // The é starts at 11 + 2 + 1 = 14 and ends at 20. The first line hangs from 24: its A covers
    // 14 to 24, and the é, 6 lower and 4 high, covers 14 to 18. The second A covers 2 to 12.
    EXPECT_EQ(paintedArea(image), GxRect(0, 2, 20, 22));
    EXPECT_EQ(colorAt(image, {16, 15}), kBlue);
    EXPECT_EQ(colorAt(image, {16, 19}).a, 0);
    EXPECT_EQ(colorAt(image, {5, 5}), kRed);

    EXPECT_FALSE(GxLabelBMFont::create("A", "absent.fnt"));
    EXPECT_FALSE(GxLabelBMFont::create("A", temporaryFolder() + "small font.png"));
}
