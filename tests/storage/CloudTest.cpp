/*
 * Runs the S3 client against a test server whose objects are plain files that the tests can plant
 * and read back. The fixture turns an asynchronous call into one that returns its error, null on
 * success, by stepping the HTTP client until nothing is pending. Tests then compare the error, the
 * local file and the server's file, so a failed call is also checked for what it left untouched.
 * The last two tests need no server: one inspects a signed URL, the other feeds XML to the list
 * parser.
 */
#include "S3/GxCloud.h"

#include "S3/GxAmazon.h"
#include "S3/GxS3Utils.h"
#include "S3/S3BucketParser.h"
#include "S3/S3RequestRAII.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "net/GxHttpClient.h"
#include "storage/StorageFixture.h"
#include "support/Frames.h"
#include "support/TestServer.h"

#include <gmock/gmock.h>
#include <zlib.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::MatchesRegex;
using TestServer::Behaviour;

namespace {

using Error = GxPointer<GxCloudError>;

std::vector<std::string> keysOf(const GxArray* files) {
    std::vector<std::string> keys;
    for (GxCloudFile* file : GxForeach<GxCloudFile>(files))
        keys.push_back(file->getName());
    return keys;
}

class Cloud : public StorageFixture {
protected:
    Cloud() { TestServer::start(); }

    // Runs after each test of this fixture, so no request, failed or not, may write its signature
    // or the secret key to the log.
    void TearDown() override {
        EXPECT_EQ(log.count("Signature="), 0);
        EXPECT_EQ(log.count(GxSettings::get("storage_secret_key")), 0);
    }

    // The callback writes to locals of this function, so it must not return before the client has
    // nothing pending. Counting the answers catches a callback that is dropped as well as one that
    // is called twice.
    static Error outcomeOf(const std::function<void(GxCloudFile::Callback)>& operation) {
        int answers = 0;
        Error outcome;
        operation([&](GxCloudError* error) {
            ++answers;
            outcome = error;
        });
        EXPECT_TRUE(stepUntil([] { return GxHttpClient::get()->getPendingCount() == 0; }));
        EXPECT_EQ(answers, 1);
        return outcome;
    }

    static Error download(const std::string& key, const std::string& path) {
        return outcomeOf([&](auto done) { GxCloud::createFile("saves", key)->downloadFromCloud(path, done); });
    }

    static Error upload(const std::string& key, const std::string& path) {
        return outcomeOf([&](auto done) { GxCloud::createDir("saves")->createFile(key)->uploadToCloud(path, done); });
    }

    static Error remove(const std::string& key) {
        return outcomeOf([&](auto done) { GxCloud::createFile("saves", key)->deleteOnCloud(done); });
    }

    // The files are stored before done() is called, so listed is up to date once the error is
    // returned. A failed listing overwrites it too.
    Error list(const std::string& prefix) {
        return outcomeOf([&](auto done) {
            GxCloud::createDir("saves")->updateFilesListAsync(prefix,
                                                              [this, done](GxArray* files, GxCloudError* error) {
                                                                  listed = files;
                                                                  done(error);
                                                              });
        });
    }

    static std::string gzipped(const std::string& text) {
        const gzFile file = gzopen(document("gzip").c_str(), "w");
        gzwrite(file, text.data(), text.size());
        // Closing writes out the rest of the stream and its trailer, so it has to come before the
        // file is read back.
        gzclose(file);
        return readFile(document("gzip"));
    }

    GxPointer<GxArray> listed;
};

TEST_F(Cloud, AnObjectGoesUpIsListedComesDownAndIsDeleted) {
    // The explicit length keeps the zero byte: four letters, the zero, 0xff, CR and LF make 8.
    // Text handling or line end conversion on the way would change them.
    const std::string bytes("save\0\xff\r\n", 8);
    writeFile(document("local"), bytes);
    // The second key is full of characters that have a meaning in URLs or XML. Each key is deleted
    // again at the end of its round, because the next listing expects exactly one entry.
    for (const std::string key : {"MB1/message/a.req", "MB1/a b+c&d=e?%#<\"é>.dat"}) {
        SCOPED_TRACE(key);
        // The key goes up with a leading slash but is listed without one.
        ASSERT_FALSE(upload('/' + key, "local"));
        ASSERT_FALSE(list("MB1/"));
        ASSERT_THAT(keysOf(listed), ElementsAre(key));
        const GxPointer<GxCloudFile> file = listed->at<GxCloudFile>(0);
        EXPECT_THAT(file->getLastModified(), MatchesRegex("20..-..-..T..:..:..\\....Z"));

        EXPECT_FALSE(outcomeOf([&](auto done) { file->downloadFromCloud(temporaryFolder() + "copy", done); }));
        EXPECT_EQ(readFile(temporaryFolder() + "copy"), bytes);

        EXPECT_FALSE(remove(key));
        const Error gone = download(key, "local");
        ASSERT_TRUE(gone);
        EXPECT_EQ(gone->httpStatusCode, 404);
        EXPECT_THAT(gone->developerNote, HasSubstr("<Code>NoSuchKey</Code>"));
        // The failed download must leave the earlier local file alone instead of storing the
        // error's XML in it.
        EXPECT_EQ(readFile(document("local")), bytes);
    }
}

TEST_F(Cloud, AHouseRacersUnreadableListStopsNobodysMail) {
    const std::string rexRunner = "7ec9ec61-f369-348c-92d4-190bdc71db1b";
    const std::string mail = "/message/listMessages.plist";
    TestServer::put("saves/MB1" + mail, "mail");
    std::string opened, closed;
    // Both strings together hold 700000 * 7 = 4.9 million characters. A parser that called itself
    // once per level could run out of stack here.
    for (int depth = 0; depth < 700000; ++depth) {
        opened += "<a>";
        closed += "</a>";
    }
    for (const std::string& list : {std::string("<plist version=\"1.0\"/>"),
                                    "<plist><array><dict>" + opened + closed + "<b/></dict></array></plist>"}) {
        TestServer::put("saves/MB" + rexRunner + mail, list);
        // Prints the size only, since the list itself may be megabytes long.
        EXPECT_FALSE(download("MB1" + mail, "local")) << list.size();
        EXPECT_EQ(readFile(document("local")), "mail");
    }
}

TEST_F(Cloud, ListsPageAfterPage) {
    std::vector<std::string> keys;
    // Lies outside the prefix, so it must be missing from the listings of "many/" and appear in
    // the last one.
    writeFile(TestServer::pathOf("saves/other/x"), "x");
    for (const std::size_t count : {0, 1000, 2500}) {
        while (keys.size() < count) {
            // Padding to four digits makes the order of creation the alphabetical order too, so
            // the listing can be compared with keys directly.
            keys.push_back(gxFormat("many/%04zu", keys.size()));
            writeFile(TestServer::pathOf("saves/" + keys.back()), "x");
        }
        log.clear();
        ASSERT_FALSE(list("many/"));
        // A listing without matches gives an empty array, not null.
        ASSERT_TRUE(listed);
        EXPECT_EQ(keysOf(listed), keys);
        // Integer division gives the expected number of log lines: 0 for no files, 1 for exactly
        // 1000 and 2 for 2500.
        EXPECT_EQ(log.count("S3: MORE THAN 1000 FILES !"), static_cast<int>(count / 1000));
    }
    ASSERT_FALSE(list(""));
    EXPECT_EQ(listed->count(), 2501u);
}

TEST_F(Cloud, InflatesGzipAnswersButNotOnesThatEndEarly) {
    std::string text;
    // Appending the text's own length each time gives "0", "1", up to "10", "12", "14", which
    // repeats less than a constant filler would.
    while (text.size() < 5000)
        text += std::to_string(text.size());
    const std::string packed = gzipped(text);
    TestServer::put("saves/whole", packed);
    ASSERT_FALSE(download("whole", "local"));
    EXPECT_EQ(readFile(document("local")), text);

    // A valid stream that is refused for its size alone: 65 MiB of zeros from a small download.
    const std::string bomb = gzipped(std::string(65 << 20, 0));
    std::string altered = packed;
    // A gzip stream ends with four bytes of checksum and four of length, so the sixth byte from
    // the end belongs to the checksum. The data still inflate, but the sum no longer fits.
    altered[altered.size() - 6] ^= 1;
    for (const std::string& broken :
         {packed.substr(0, packed.size() / 2), packed.substr(0, packed.size() - 3), altered, bomb}) {
        writeFile(document("local"), "old");
        TestServer::put("saves/broken", broken);
        const Error error = download("broken", "local");
        ASSERT_TRUE(error);
        // The transfer itself succeeded, hence 200. Failing to inflate does not count as
        // postprocessing, while failing to write the target file does.
        EXPECT_EQ(error->httpStatusCode, 200);
        EXPECT_FALSE(error->didOccuredAtPostprocess);
        EXPECT_THAT(error->developerNote, testing::StartsWith("Error when uncompressing gzip data: "));
        EXPECT_EQ(readFile(document("local")), "old");
    }
}

TEST_F(Cloud, ABadLineOrAWrongKeyChangesNothingOnEitherSide) {
    TestServer::put("saves/object", "remote content");
    writeFile(document("local"), "local content");
    const auto expectAllToFail = [&](int status, const std::string& note) {
        for (const Error& error :
             {download("object", "local"), upload("object", "local"), remove("object"), list("")}) {
            ASSERT_TRUE(error) << note;
            EXPECT_EQ(error->httpStatusCode, status) << note;
            EXPECT_THAT(error->developerNote, HasSubstr(note));
            EXPECT_THAT(error->prettyPrint(), testing::Not(HasSubstr("AWSAccessKeyId=")));
        }
        EXPECT_FALSE(listed);
        EXPECT_EQ(readFile(document("local")), "local content");
        EXPECT_EQ(readFile(TestServer::pathOf("saves/object")), "remote content");
    };

    GxAmazon::get()->setSharedSecretAccessKey(std::string(40, 'x'));
    expectAllToFail(403, "SignatureDoesNotMatch");
    GxCloud::init();
    GxAmazon::get()->setSharedAccessKey(std::string(20, 'X'));
    expectAllToFail(403, "InvalidAccessKeyId");
    GxCloud::init();

    // Shortens the wait for a server that does not answer in time. Status 0 means that no HTTP
    // answer was completed. The empty note matches every text, so the wording is left open in
    // these cases.
    GxSettings::set("storage_timeout", "0.3");
    for (const Behaviour behaviour : {Behaviour::Cut, Behaviour::Dead, Behaviour::Slow}) {
        TestServer::setBehaviour(behaviour);
        expectAllToFail(0, "");
    }
}

TEST_F(Cloud, TheServerRefusesOldSignaturesAndKeysThatLeaveTheBucket) {
    // Signed by hand with the right key for second 1000 after the epoch, so only its age can be
    // the reason for the refusal.
    const std::string digest = GxS3Utils::HMACSHA1(GxSettings::get("storage_secret_key"), "GET\n\n\n1000\n/saves/");
    GxHttpRequest* request = GxHttpRequest::create(
        GxHttpMethod::Get, "http://saves." + GxSettings::get("storage_host") +
                               "/?AWSAccessKeyId=" + GxSettings::get("storage_access_key") + "&Signature=" +
                               GxS3Utils::replaceNotAllowed(gxEncodeToBase64(digest)) + "&Expires=1000");
    std::string answer;
    request->setResponseCallback([&](GxHttpClient*, GxHttpResponse* response) { answer = response->getBody(); });
    GxHttpClient::get()->send(request);
    ASSERT_TRUE(stepUntil([&] { return !answer.empty(); }));
    EXPECT_THAT(answer, HasSubstr("Request has expired"));

    const Error error = download("../keys", "stolen");
    ASSERT_TRUE(error);
    EXPECT_EQ(error->httpStatusCode, 400);
}

TEST_F(Cloud, ReportsLocalFilesThatCannotBeReadOrWritten) {
    TestServer::put("saves/empty", "");
    // Downloading an empty object succeeds and leaves the empty file that the first case below
    // tries to upload.
    ASSERT_FALSE(download("empty", "empty"));
    const std::pair<std::string, std::string> cases[] = {
        {"empty", "File is empty: "}, {"none", "File not found: "}, {"", "File not found: "}};
    for (const auto& [name, note] : cases) {
        Error error;
        // The error is checked without stepping the client, so the callback has to run before
        // uploadToCloud() returns. No request may be left pending either.
        GxCloud::createFile("saves", "up")->uploadToCloud(name, [&](GxCloudError* answer) { error = answer; });
        ASSERT_TRUE(error) << name;
        EXPECT_EQ(error->developerNote, note + '"' + document(name) + '"');
    }
    EXPECT_EQ(GxHttpClient::get()->getPendingCount(), 0u);

    const Error error = download("empty", "no/such/folder");
    ASSERT_TRUE(error);
    EXPECT_EQ(error->prettyPrint(), "error (url=\"http://saves." + GxSettings::get("storage_host") +
                                        "/empty\", httpStatusCode=200, didOccuredAtPostprocess=true)");
}

TEST_F(StorageFixture, ARequestIsAddressedAndSignedAsS3Expects) {
    GxAmazon::get()->setSharedAccessKey("ID");
    GxSettings::set("storage_host", "store.example");
    const GxPointer<S3RequestRAII> request = S3RequestRAII::create();
    request->setRequestType(GxHttpMethod::Put);
    request->headers["Content-Type"] = "a/b";
    request->addQueryItem("prefix", "x/y");
    // The missing file makes send() fail at once, and the error carries the finished URL. That
    // shows the signed address without any network.
    request->attachFile("missing");
    std::string url;
    request->onError = [&](GxCloudError* error) { url = error->url; };
    request->sign("bucket", "/a/b c");
    request->send();

    const std::string expires = request->timeString();
    EXPECT_NEAR(std::stoll(expires), std::time(nullptr) + 400, 30);
    EXPECT_EQ(request->stringToSign("bucket", "/a/b c"), "PUT\n\na/b\n" + expires + "\n/bucket/a%2Fb%20c");
    // An HMAC-SHA1 has 20 bytes, which Base64 turns into 27 characters and one '='. A '+' or '/'
    // among them counts as one unit in its escaped form. The first slash of the key separates it
    // from the host, later ones are escaped.
    EXPECT_THAT(url, MatchesRegex("https://bucket.store.example/a%2Fb%20c\\?AWSAccessKeyId=ID&prefix=x%2Fy"
                                  "&Signature=([A-Za-z0-9]|%2B|%2F){27}=&Expires=" +
                                  expires));
}

TEST(BucketParser, SkipsIncompleteEntries) {
    const std::string date = "<LastModified>now</LastModified>";
    const std::string good = "<Contents><Key>good</Key>" + date + "<Owner><Name>me</Name></Owner></Contents>";
    // An entry counts only if its key comes before its date, and entries count only after the
    // bucket's name. So "late" and the entry without a key are dropped, and in the second case
    // even the good entry is.
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"<Name>b</Name><Contents>" + date + "<Key>late</Key></Contents><Contents>" + date + "</Contents>" + good,
         {"good"}},
        {good + "<Name>b</Name>", {}},
    };
    for (const auto& [xml, keys] : cases) {
        S3BucketParser parser;
        EXPECT_EQ(keysOf(parser.parseFilesList("<ListBucketResult>" + xml + "</ListBucketResult>")), keys) << xml;
    }
    // An unclosed document, a foreign root and an empty answer give null, which callers can tell
    // from an empty list.
    for (const std::string& other : {"<ListBucketResult><Name>b</Name>" + good, std::string("<html/>"), std::string()})
        EXPECT_FALSE(S3BucketParser().parseFilesList(other)) << other;
}

} // namespace
