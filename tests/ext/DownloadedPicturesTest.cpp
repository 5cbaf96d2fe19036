/*
 * Downloads pictures from servers run by the test and checks what is saved, shown, reported and
 * asked for again. The first half drives the image queue, which stores a picture under a file name
 * and answers through a callback. The second half drives WebSprite, which shows a spinner until
 * its picture has come and uses the local copy afterwards. Both rely on waitForAnswers() to step
 * the program until no request is pending, because answers arrive only while it runs.
 */
#include "addons/GxImageLoadQueue.h"
#include "graphics/GxImage.h"
#include "net/GxHttpClient.h"
#include "support/Graphics.h"
#include "support/Jvm.h"
#include "support/LoopbackServer.h"
#include "support/StageFixture.h"
#include "support/TestServer.h"
#include "ui/WebSprite.h"

#include <filesystem>

namespace {

std::string picture(int width) {
    // The left half is red and the right half fully transparent; for a width of 20 the border is
    // at x = 10.
    return readFile(writePicture("made.png", width, 12, {{{255, 0, 0, 255}, {}}}));
}

void waitForAnswers() {
    // A failing ASSERT leaves this function only; the calling test goes on.
    ASSERT_TRUE(stepUntil([] { return GxHttpClient::get()->getPendingCount() == 0; }));
}

class ImageQueue : public StageFixture {
protected:
    ImageQueue() { Jvm::start(); }

    /// "yes", "no", or empty when the callback wasn't called.
    std::string fetch(const std::string& path, const std::string& file = "friend.png") {
        std::string answer;
        GxImageLoadQueue::sharedQueue()->maybeAddImageToQueue(server.url(path), file,
                                                              [&](bool success, const std::string& localPath) {
                                                                  EXPECT_EQ(localPath, file);
                                                                  // Appending makes a second call visible as "yesyes".
                                                                  // The callback writes to a local variable, so the
                                                                  // answers must be in before fetch() returns.
                                                                  answer += success ? "yes" : "no";
                                                              });
        waitForAnswers();
        return answer;
    }

    LoopbackServer server;
};

TEST_F(ImageQueue, APictureIsSavedWithoutAlphaAndFetchedOnce) {
    server.answer("/a", {200, picture(20)});
    EXPECT_EQ(fetch("/a"), "yes");
    // Answered from the saved file, so the server still counts one request.
    EXPECT_EQ(fetch("/a"), "yes");
    EXPECT_EQ(server.requests().size(), 1u);

    const GxImage* saved = GxImage::createWithFile(document("friend.png"));
    EXPECT_THAT(saved->getPixel(2, 5), IsColor({255, 0, 0, 255}));
    // This pixel was transparent in the download and is opaque in the saved file.
    EXPECT_EQ(saved->getPixel(17, 5).a, 255);
}

TEST_F(ImageQueue, WhatIsNoWholePictureFailsAndLeavesNoFile) {
    // Each case is wrong in one way: the 403 carries a good picture, and the endless one begins
    // with a good picture followed by 9 MiB of blanks.
    const std::pair<const char*, LoopbackAnswer> cases[] = {
        {"/forbidden", {403, picture(20)}},
        {"/empty", {200, ""}},
        {"/text", {200, "<html>"}},
        {"/cut", LoopbackAnswer::cut(picture(20))},
        {"/endless", {200, picture(20) + std::string(9 << 20, ' ')}},
    };
    for (const auto& [path, answer] : cases) {
        server.answer(path, answer);
        // All cases use one file name, so a file left by one would be taken for the next one's
        // picture. The query must not show up in the log either.
        EXPECT_EQ(fetch(path + std::string("?token=secret")), "no") << path;
        EXPECT_FALSE(GxImageLoadQueue::sharedQueue()->isCached("friend.png")) << path;
    }
    EXPECT_EQ(log.count("status code: 403"), 1);
    EXPECT_EQ(log.count("secret"), 0);
}

TEST_F(ImageQueue, AFileThatCannotOrMustNotBeWrittenIsAFailure) {
    server.answer("/a", {200, picture(20)});
    // From the documents folder this path leads one level up, into the temporary folder.
    EXPECT_EQ(fetch("/a", "../escaped.png"), "no");
    EXPECT_FALSE(std::filesystem::exists(temporaryFolder() + "escaped.png"));

    writeFile(document("taken"), "a file, not a folder");
    // A "no" instead of an empty answer shows that the refusal above didn't put the address to
    // rest.
    EXPECT_EQ(fetch("/a", "taken/friend.png"), "no");
}

TEST_F(ImageQueue, AFailedAddressRestsFor20Seconds) {
    // The server has no answer for this path yet, so the first request fails and the rest begins.
    // After 19 seconds the callback isn't even called; after 19 + 2 = 21 a new request is sent,
    // the second that the server sees.
    EXPECT_EQ(fetch("/late"), "no");
    server.answer("/late", {200, picture(20)});
    Jvm::advance(19);
    EXPECT_EQ(fetch("/late"), "");
    Jvm::advance(2);
    EXPECT_EQ(fetch("/late"), "yes");
    EXPECT_EQ(server.requests().size(), 2u);
}

TEST_F(ImageQueue, AnUnreadableGifBecomesTheDefaultAvatar) {
    server.answer("/gif", {200, "GIF89a broken"});
    // The answer counts as a success because a usable file is there: the default avatar,
    // recognised here by its width.
    EXPECT_EQ(fetch("/gif"), "yes");
    EXPECT_EQ(GxImage::createWithFile(document("friend.png"))->getWidth(),
              GxImage::createWithFile("facebook.png")->getWidth());
}

class WebPicture : public StageFixture {
protected:
    WebPicture() { TestServer::start(); }

    static bool spins(const GxNode* sprite) {
        for (const GxNode* label : sprite->getChildren()) {
            // The spinner is recognised by its structure: a child of the sprite that has children
            // of its own.
            if (label->getChildCount() > 0)
                return true;
        }
        return false;
    }
};

TEST_F(WebPicture, TheLanguagesPictureWinsAndTheGeneralOneStandsIn) {
    // The widths 20, 30 and 40 tell which file was used.
    TestServer::put("gamedata/active/_en/both.png", picture(20));
    TestServer::put("gamedata/active/both.png", picture(30));
    TestServer::put("gamedata/active/general.png", picture(40));
    WebSprite* both = show(WebSprite::create("both.png"));
    WebSprite* general = show(WebSprite::create("general.png"));
    WebSprite* missing = show(WebSprite::create("missing.png"));
    std::vector<float> widthsAtFinish;
    // The width is read inside the callback, so the picture must already be in place when it is
    // called, and the callback must come once.
    general->onFinishedDownload([&] { widthsAtFinish.push_back(general->getContentSize().width); });
    EXPECT_TRUE(spins(general));

    waitForAnswers();
    EXPECT_EQ(both->getContentSize(), GxSize(20, 12));
    EXPECT_THAT(widthsAtFinish, testing::ElementsAre(40));
    EXPECT_FALSE(spins(general));
    EXPECT_TRUE(spins(missing));

    // Now the file is local: the size is right at once and no request starts.
    WebSprite* again = WebSprite::create("general.png");
    EXPECT_EQ(again->getContentSize(), GxSize(40, 12));
    EXPECT_EQ(GxHttpClient::get()->getPendingCount(), 0u);
}

TEST_F(WebPicture, ASpriteThatLeavesBeforeItsPictureComesIsFreedAfterwards) {
    TestServer::put("gamedata/active/card.png", picture(20));
    const GxWeakRef<WebSprite> sprite = show(WebSprite::create("card.png"));
    // Nothing but the download may still need the sprite now. The answer must arrive without harm,
    // the file must be kept for later, and the sprite must be gone a frame afterwards.
    sprite->removeFromParent();
    waitForAnswers();
    stepFrames(1);
    EXPECT_TRUE(sprite.isNull());
    EXPECT_TRUE(DiskDataManager::isFileAvailable("card.png"));
}

TEST_F(WebPicture, ABrokenLocalCopyGivesNoSpriteAndAPathShowsNothing) {
    writeFile(document("broken.png"), "no picture");
    // A local file that can't be decoded gives no sprite, and no download is tried in its place.
    EXPECT_EQ(WebSprite::create("broken.png"), nullptr);

    // A good picture, so that the path alone can be the reason for showing nothing.
    writeFile(temporaryFolder() + "outside.png", picture(20));
    EXPECT_EQ(WebSprite::create("../outside.png")->getTexture(), nullptr);
    EXPECT_EQ(GxHttpClient::get()->getPendingCount(), 0u);
}

} // namespace
