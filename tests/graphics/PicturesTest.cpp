// Picture files, textures, sheets and sprites, as far as they work without a GL context.

#include "files/GxFileUtils.h"
#include "graphics/GxImage.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxSprite.h"
#include "graphics/GxSpriteFrameCache.h"
#include "graphics/GxTextureCache.h"
#include "support/Frames.h"
#include "support/Graphics.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <zlib.h>

using namespace std::string_literals;

namespace {

// The translucent green tells whether colors are read back as written: multiplied by its alpha,
// 200 would become 78.
constexpr GxColor4B kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255}, kPaleGreen{0, 200, 0, 100};

// The suffix s keeps the zero bytes, at the first of which a plain C string would end.
const std::string kRedGif = "GIF89a\x01\0\x01\0\x80\0\0\xff\0\0\0\0\0!\xf9\x04\0\0\0\0\0"
                            ",\0\0\0\0\x01\0\x01\0\0\x02\x02\x44\x01\0;"s;

class Pictures : public testing::Test {
protected:
    // Lets the tests name the files they write by short names, as a game names its resources.
    void SetUp() override { GxFileUtils::get()->setResourceRoot(temporaryFolder()); }

    // What is passed as rest lands beside the frames, which is the place for the metadata. Without
    // metadata the sheet's picture is the one with the sheet's own name, pets.png for pets.plist.
    static void writeSheet(const std::string& name, const std::string& frames, const std::string& rest = "") {
        writeFile(temporaryFolder() + name,
                  "<plist><dict><key>frames</key><dict>" + frames + "</dict>" + rest + "</dict></plist>");
    }
    static std::string frame(const std::string& name, const std::string& rect) {
        return "<key>" + name + "</key><dict><key>frame</key><string>" + rect + "</string></dict>";
    }

    GxTextureCache* textures_ = GxTextureCache::get();
    GxSpriteFrameCache* frames_ = GxSpriteFrameCache::get();
    // Made anew for each test, so the counts cover only messages of that test.
    LogCapture log_;
};

/// The checksum is right, so only the size can give it away.
std::string claimingGiantSize(std::string png) {
    // A PNG keeps its width and height in bytes 16 to 23, the highest byte first. Both become
    // 65536 here.
    png.replace(16, 8, "\0\1\0\0\0\1\0\0"s);
    // The checksum covers the chunk's 4 letters and 13 bytes of data, 17 from byte 12 on, and is
    // stored right behind them at 12 + 17 = 29.
    const std::uint32_t sum = crc32(0, reinterpret_cast<const Bytef*>(&png[12]), 17);
    return png.replace(29, 4, {char(sum >> 24), char(sum >> 16), char(sum >> 8), char(sum)});
}

} // namespace

TEST_F(Pictures, DensePicturesAreMeasuredAndReadInPoints) {
    // Four pixels a point make a file of 8 x 16 pixels. Sprites and images are measured in points,
    // only the texture tells its pixels.
    const std::string path = writePicture("dense.png", 2, 4, {{kRed, kPaleGreen}, {kBlue, kRed}}, 4);

    EXPECT_EQ(GxSprite::create("dense.png")->getContentSize(), GxSize(2, 4));
    EXPECT_EQ(textures_->addImage(path)->getPixelsHigh(), 16);
    const GxImage* image = GxImage::createWithFile("dense.png");
    EXPECT_EQ(image->getHeight(), 4);
    // Each of the 2 x 2 colors covers 1 x 2 points, and rows count from the top: row 1 still
    // belongs to the first pair of colors, row 2 to the second.
    EXPECT_EQ(image->getPixel(1, 1), kPaleGreen);
    EXPECT_EQ(image->getPixel(0, 2), kBlue);
    // Column 2 is just outside, which gives the empty color and no failure.
    EXPECT_EQ(image->getPixel(2, 0), GxColor4B());
}

TEST_F(Pictures, FormatsAreToldByContentAndWrittenByExtension) {
    const GxImage* image = GxImage::createWithFile(writePicture("half.png", 32, 16, {{kRed, {0, 0, 0, 0}}}));
    ASSERT_TRUE(image->saveToFile(temporaryFolder() + "photo.JPG"));
    ASSERT_TRUE(image->saveToFile(temporaryFolder() + "flat.png", false));
    // half.png is a file, so nothing can be created below it.
    EXPECT_FALSE(image->saveToFile(temporaryFolder() + "half.png/below.png"));

    const std::string jpeg = readFile(temporaryFolder() + "photo.JPG");
    EXPECT_EQ(jpeg.substr(0, 2), "\xff\xd8");
    writeFile(temporaryFolder() + "disguised.png", jpeg);
    // Neither file has any alpha, so the transparent half was laid on white. The points are far
    // from the seam at x = 16, where JPEG may blur, and the tolerance of 4 allows for its losses.
    for (const char* name : {"disguised.png", "flat.png"}) {
        const GxImage* read = GxImage::createWithFile(name);
        ASSERT_TRUE(read) << name;
        EXPECT_THAT(read->getPixel(4, 8), IsColor(kRed, 4)) << name;
        EXPECT_THAT(read->getPixel(28, 8), IsColor({255, 255, 255, 255}, 4)) << name;
    }
    EXPECT_EQ(GxSprite::create("disguised.png")->getContentSize(), GxSize(32, 16));
    EXPECT_EQ(GxImage::createWithData(kRedGif)->getPixel(0, 0), kRed);
}

TEST_F(Pictures, AGifMayBeInterlacedAndHaveATransparentColor) {
    // One column. The file holds red, red, blue, transparent, which are the rows 0, 2, 1, 3.
    const GxImage* image =
        GxImage::createWithData("GIF89a\x01\0\x04\0\x81\0\0\xff\0\0\0\0\xff\0\xff\0\0\0\0!\xf9\x04\x01\0\0\x02\0"
                                ",\0\0\0\0\x01\0\x04\0\x40\x02\x04\x04\xc1\x50\x05\0;"s);
    ASSERT_TRUE(image);
    // An interlaced GIF sends every 8th row from 0, every 8th from 4, every 4th from 2 and every
    // 2nd from 1. With 4 rows that is 0, then none, then 2, then 1 and 3. Ignoring this would give
    // red, red, blue.
    EXPECT_THAT(image->getBitmap().pixels, testing::ElementsAre(kRed, kBlue, kRed, GxColor4B()));
}

TEST_F(Pictures, APngMayBeInterlacedAndHaveAPalette) {
    // The same column as the GIF's.
    const GxImage* image = GxImage::createWithData(
        "\x89\x50\x4e\x47\x0d\x0a\x1a\x0a\x00\x00\x00\x0d\x49\x48\x44\x52\x00\x00\x00\x01\x00\x00\x00\x04\x08"
        "\x03\x00\x00\x01\x0f\x01\x95\x9e\x00\x00\x00\x09\x50\x4c\x54\x45\x00\x00\x00\xff\x00\x00\x00\x00\xff"
        "\x4a\xa5\xad\x81\x00\x00\x00\x01\x74\x52\x4e\x53\x00\x40\xe6\xd8\x66\x00\x00\x00\x10\x49\x44\x41\x54"
        "\x78\x9c\x63\x60\x64\x60\x64\x60\x62\x60\x00\x00\x00\x1a\x00\x05\x90\x57\x6d\x63\x00\x00\x00\x00\x49"
        "\x45\x4e\x44\xae\x42\x60\x82"s);
    ASSERT_TRUE(image);
    // PNG has seven passes, but in a single column of 4 rows only three of them hold pixels: the
    // first has row 0, the fifth row 2, the last rows 1 and 3.
    EXPECT_THAT(image->getBitmap().pixels, testing::ElementsAre(kRed, kBlue, kRed, GxColor4B()));
}

TEST_F(Pictures, BadFilesGiveNothingAndAreLoggedOnce) {
    const std::string png = readFile(writePicture("good.png", 8, 8, {{kRed, kBlue}}));
    std::string damaged = png;
    // The length stays the same, so only a checksum can reveal the flipped bit. The end chunk
    // takes the last 12 bytes, which puts this one in front of it.
    damaged[png.size() - 20] ^= 1;
    const std::pair<std::string, std::string> files[] = {
        {"empty.png", ""},
        {"page.png", "<html>Not found</html>"},
        {"cut.png", png.substr(0, png.size() - 20)},
        {"damaged.png", damaged},
        {"giant.png", claimingGiantSize(png)},
        {"giant.gif", std::string(kRedGif).replace(kRedGif.find(',') + 5, 4, "\xff\x7f\xff\x7f")},
        {"cut.gif", kRedGif.substr(0, kRedGif.size() - 4)},
        {"looping-codes.gif", "GIF89a\x0a\0\x0a\0\x91\0\0\xff\xff\xff\0\0\0\xff\0\0\0\0\xff"
                              ",\0\0\0\0\x0a\x04\x0a\0\0\x02\x16\x8c\x2d\x99\x87\x2a\x1c\xdc\x33\xa0\x8b\x75"
                              "\xec\x95\xfa\xa8\xde\x60\x5a\xe2\x88\x91\x02\0;"s},
        {"giant.jpg", "\xff\xd8\xff\xc0\0\x0b\x08\xf0\0\xf0\0\x01\x01\x11\0"s},
        {"cut.jpg", "\xff\xd8\xff\xe0\xff"},
    };
    // The same bytes go through all three ways in. The first must give null, the second a sprite
    // without a texture, and although the file is asked for twice by name, it is logged once.
    for (const auto& [name, bytes] : files) {
        writeFile(temporaryFolder() + name, bytes);
        EXPECT_FALSE(GxSprite::create(name)) << name;
        EXPECT_FALSE(GxSprite::createOrEmpty(name)->getTexture()) << name;
        EXPECT_FALSE(GxImage::createWithData(bytes)) << name;
        EXPECT_EQ(log_.count(name), 1) << name;
    }
    EXPECT_FALSE(GxSprite::create("absent.png"));
    // With nothing to load, the requested rectangle still gives the sprite its size, so a layout
    // does not collapse.
    EXPECT_EQ(GxSprite::createOrEmpty("absent.png", {0, 0, 30, 5})->getContentSize(), GxSize(30, 5));
    EXPECT_EQ(log_.count("absent.png"), 1);
}

TEST_F(Pictures, TexturesAreSharedUntilDroppedOrReloaded) {
    const std::string path = writePicture("face.png", 2, 2, {{kRed}});
    const GxPointer<GxTexture> first = textures_->addImage("face.png");
    writePicture("face.png", 3, 3, {{kRed}});
    // The short name and the full path lead to one entry. The file has changed meanwhile, but it
    // is not read again.
    EXPECT_EQ(textures_->addImage(path), first);
    EXPECT_EQ(first->getPixelsWide(), 2);

    textures_->reloadAllTextures();
    // Reloading changes the texture in place, so everyone who holds it sees the new size. If the
    // file has become unreadable, the old picture stays.
    EXPECT_EQ(first->getContentSize(), GxSize(3, 3));
    writeFile(path, "broken meanwhile");
    textures_->reloadAllTextures();
    EXPECT_EQ(first->getContentSize(), GxSize(3, 3));

    writePicture("face.png", 4, 4, {{kRed}});
    // Only the cache forgets the texture. The pointer still owns the old one of 3 pixels, while
    // the next request makes a new one.
    textures_->removeTextureForKey("face.png");
    EXPECT_EQ(textures_->addImage(path)->getPixelsWide(), 4);
    EXPECT_EQ(first->getPixelsWide(), 3);
}

TEST_F(Pictures, BackgroundLoadsAnswerOnceOnTheNextFrame) {
    writePicture("late.png", 2, 2, {{kRed}});
    std::vector<GxTexture*> answers;
    for (const char* name : {"late.png", "absent.png"})
        textures_->addImageAsync(name, [&](GxTexture* texture) { answers.push_back(texture); });
    // Even the absent file is not answered from within the call.
    EXPECT_TRUE(answers.empty());

    // More frames than needed, so that a second answer would show up. The failure comes as null.
    stepFrames(3);
    EXPECT_THAT(answers, testing::ElementsAre(textures_->addImage("late.png"), nullptr));
}

TEST_F(Pictures, SheetFramesComeBeforeFilesAndKeepTheirNames) {
    // Three entries: a good one, one with half a rectangle and one that is no dictionary. The bad
    // ones are left out without spoiling the good one.
    writeSheet("ui/sheet.plist",
               frame("button.png", "{{10,20},{30,8}}") + frame("bad.png", "{{1,2}}") + "<key>odd.png</key><true/>",
               "<key>metadata</key><dict><key>textureFileName</key><string>all.png</string></dict>");
    writePicture("ui/all.png", 64, 32, {{kRed}}, 4);
    writePicture("button.png", 5, 5, {{kBlue}});
    frames_->addSpriteFramesWithFile("ui/sheet.plist");

    GxSprite* sprite = GxSprite::create("button.png");
    EXPECT_EQ(sprite->getTextureRect(), GxRect(10, 20, 30, 8));
    // A rectangle given with a frame's name counts from the frame's corner: 10 + 1 and 20 + 2.
    EXPECT_EQ(GxSprite::create("button.png", {1, 2, 3, 4})->getTextureRect(), GxRect(11, 22, 3, 4));
    EXPECT_FALSE(frames_->spriteFrameByName("bad.png"));
    EXPECT_FALSE(frames_->spriteFrameByName("odd.png"));

    // This one counts from the texture's corner instead, so it is read back unchanged.
    sprite->setTextureRect({10, 20, 15, 8});
    EXPECT_EQ(sprite->getContentSize(), GxSize(15, 8));
    EXPECT_EQ(sprite->getPictureName(), "button.png");
    sprite->setTexture(textures_->addImage(writePicture("other.png", 1, 1, {{kRed}})));
    EXPECT_EQ(sprite->getPictureName(), "other.png");
    // A new texture leaves the rectangle alone, even where the picture is only 1 x 1.
    EXPECT_EQ(sprite->getTextureRect(), GxRect(10, 20, 15, 8));
}

TEST_F(Pictures, ASheetIsReadOnceButAFailedOneIsTriedAgain) {
    frames_->addSpriteFramesWithFile("pets.plist");
    frames_->addSpriteFramesWithFile("pets.plist");
    EXPECT_EQ(log_.count("The sheet pets.plist"), 1);
    writeSheet("pets.plist", frame("cat.png", "{{0,0},{2,2}}"));
    // The sheet can be read now, but a sheet without its picture does not count as loaded, so the
    // next call tries again.
    frames_->addSpriteFramesWithFile("pets.plist");
    EXPECT_FALSE(frames_->spriteFrameByName("cat.png")) << "its picture is still missing";

    writePicture("pets.png", 4, 4, {{kRed}});
    frames_->addSpriteFramesWithFile("pets.plist");
    EXPECT_TRUE(frames_->spriteFrameByName("cat.png"));
    writeSheet("pets.plist", frame("dog.png", "{{0,0},{2,2}}"));
    frames_->addSpriteFramesWithFile("pets.plist");
    // Once loaded, the sheet is not opened again, so the rewritten file goes unnoticed.
    EXPECT_FALSE(frames_->spriteFrameByName("dog.png"));
}

TEST_F(Pictures, WithoutAContextOffScreenTargetsHaveTheirSizeButSaveNothing) {
    GxRenderTexture* canvas = GxRenderTexture::create(32, 56);
    canvas->beginWithClear(1, 0, 0, 1);
    canvas->draw(GxSprite::create(writePicture("part.png", 8, 8, {{kRed}})));
    canvas->end();

    EXPECT_EQ(canvas->getTexture()->getContentSize(), GxSize(32, 56));
    // The image has the right size even though nothing could be drawn, so its size does not tell
    // whether saving will work.
    EXPECT_EQ(canvas->createImage()->getHeight(), 56);
    EXPECT_FALSE(canvas->saveToFile(temporaryFolder() + "blank.png"));
    EXPECT_FALSE(GxRenderTexture::create(0, 10));
    // The product is 2^60, which would wrap to 0 in 32 bits and pass for a small size.
    EXPECT_FALSE(GxRenderTexture::create(1 << 30, 1 << 30));
}
