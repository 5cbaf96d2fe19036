/*
 * Checks how files are found, written and verified, and how property lists travel between
 * containers and XML. Each test builds its input in the temporary folder, runs the real reader or
 * writer on it and compares the bytes, the containers as JSON text, or the captured log. Plain
 * writes and property list saves both go through a neighbour named with "_temp" that is then moved
 * into place, which several failure tests rely on. A LogCapture must exist before the call whose
 * messages it is to count.
 */
#include "ext/GxJSONConverter.h"
#include "ext/RHArray.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "files/GxSAXParser.h"
#include "files/GxShippedFiles.h"
#include "files/GxUserSettings.h"
#include "support/Jvm.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

namespace {

using Plist = GxPropertyListSerialization;
using testing::ElementsAre;

// The folder's path has to end in a slash, as the name is simply appended.
std::string inTemp(const std::string& name) {
    return temporaryFolder() + name;
}

// Turns nested containers into one text, so that a single comparison covers keys, values and their
// order.
std::string json(const GxDictionary* dictionary) {
    return GxJSONConverter::getJSON(dictionary)->getText();
}

std::string repeated(const std::string& text, int count) {
    std::string result;
    while (count-- > 0)
        result += text;
    return result;
}

// Uses the same path each time, so a list must be read before the next one is made.
std::string listFile(const std::string& content) {
    writeFile(inTemp("list.plist"), "<plist>" + content + "</plist>");
    return inTemp("list.plist");
}

TEST(Files, NamesResolveAlongTheSearchPathsWithTheRootLast) {
    // Each file holds its own name, so the content tells which candidate was chosen. "fr/c/inner"
    // makes "fr/c" a folder.
    for (const std::string name : {"fr/a", "en/a", "en/b", "a", "b", "c", "fr/c/inner"})
        writeFile(inTemp(name), name);
    GxFileUtils* files = GxFileUtils::get();
    files->setResourceRoot(temporaryFolder());
    EXPECT_EQ(files->readFile("a"), "a");

    // Paths gain their closing slash, and the empty one, which stands for the root, moves to the
    // end. "b" is therefore looked for as "fr/b", then found as "en/b" before the root's own "b"
    // gets a turn.
    files->setSearchPaths({"fr", "", "en/"});
    EXPECT_THAT(files->getSearchPaths(), ElementsAre("fr/", "en/", ""));
    EXPECT_EQ(files->readFile("a"), "fr/a");
    EXPECT_EQ(files->readFile("b"), "en/b");
    EXPECT_EQ(files->readFile("c"), "c") << "a folder of that name is no file";
    EXPECT_EQ(files->fullPathForFilename("en/a"), inTemp("en/a"));
    for (const std::string& name : {std::string(), std::string("missing"), std::string("fr"), inTemp("fr")}) {
        EXPECT_FALSE(files->isFileExist(name)) << name;
        EXPECT_EQ(files->readFile(name), std::nullopt) << name;
    }
    // The last part of the second path is replaced; without a folder in it the name stays as it
    // is.
    EXPECT_EQ(GxFileUtils::fullPathFromRelativeFile("s.png", "dino/s.plist"), "dino/s.png");
    EXPECT_EQ(GxFileUtils::fullPathFromRelativeFile("s.png", "s.plist"), "s.png");
}

TEST(Files, AFailedWriteKeepsTheOldFile) {
    // The length is given because the text holds a zero byte, which must come through the file as
    // well.
    const std::string bytes("a\0b", 3);
    ASSERT_TRUE(GxFileUtils::writeFile(inTemp("save"), bytes));
    // Writing to /dev/full fails for lack of space, so the link makes the temporary file fail
    // while "save" itself stays writable.
    std::filesystem::create_symlink("/dev/full", inTemp("save_temp"));

    EXPECT_FALSE(GxFileUtils::writeFile(inTemp("save"), "new"));
    EXPECT_EQ(GxFileUtils::get()->readFile(inTemp("save")), bytes);
    // This can succeed only if the failed attempt took its temporary file away; a link left there
    // would lead to /dev/full again. An empty file reads as an empty text, not as a missing one.
    EXPECT_TRUE(GxFileUtils::writeFile(inTemp("save"), ""));
    EXPECT_EQ(GxFileUtils::get()->readFile(inTemp("save")), "");
}

TEST(Files, ThreadsThatWriteOnePathNeverMixTheirContents) {
    // The letter also sets the length: 'a' is 97 and gives 48,500 characters, 'z' is 122 and gives
    // 61,000. A mixture, or a file cut short, then disagrees with its first character. Either
    // thread may read what the other wrote, so both contents are accepted.
    const auto write = [](char letter) {
        for (int i = 0; i < 20; ++i) {
            EXPECT_TRUE(GxFileUtils::writeFile(inTemp("shared"), std::string(letter * 500, letter)));
            const std::string content = readFile(inTemp("shared"));
            EXPECT_TRUE(!content.empty() && content == std::string(content[0] * 500, content[0]));
        }
    };
    std::thread other(write, 'a');
    write('z');
    other.join();
}

TEST(Files, TheLogNamesWhatIsNotAsItWasShipped) {
    for (const char* name : {"good.png", "sounds/a good one.mp3", "changed.plist", "missing.plist"})
        writeFile(inTemp(name), "as shipped");
    // The list has to be made while all four files are still as shipped.
    ASSERT_EQ(std::system((sourceFolder() + "tools/list-shipped-files " + temporaryFolder()).c_str()), 0);
    // Only one letter differs and the length stays the same, so comparing sizes would not notice
    // it.
    writeFile(inTemp("changed.plist"), "As shipped");
    std::filesystem::remove(inTemp("missing.plist"));

    const LogCapture log;
    GxFileUtils::get()->setResourceRoot(temporaryFolder());
    GxShippedFiles::check();
    // Two lines in all means that the good files, one with spaces in a subfolder, are passed over
    // in silence.
    EXPECT_EQ(log.lines().size(), 2u);
    EXPECT_EQ(log.count("'changed.plist' is damaged"), 1);
    EXPECT_EQ(log.count("'missing.plist' is missing"), 1);
}

TEST(Files, UserSettingsComeBackOnlyAfterAFlush) {
    // Neither folder exists yet, so the flush can succeed only if they get created on the way.
    GxFileUtils::get()->setWritablePath(inTemp("new/documents"));
    GxUserSettings::get()->setStringForKey("colour", "green");
    // A fresh object knows just what is in the file, whereas the shared one already holds the new
    // value.
    EXPECT_EQ(GxUserSettings().getStringForKey("colour", "none"), "none");
    GxUserSettings::get()->flush();
    EXPECT_EQ(GxUserSettings().getStringForKey("colour", "none"), "green");
}

TEST(Sax, EachTextArrivesInOnePieceAndBrokenXmlNotAtAll) {
    struct : GxSAXDelegate {
        void startElement(const std::string& name) override { heard.push_back("<" + name); }
        void endElement(const std::string& name) override { heard.push_back(name + ">"); }
        void textHandler(const std::string& text) override { heard.push_back(text); }
        std::vector<std::string> heard;
    } delegate;

    // The one delegate listens to all three parses. Since the list at the end holds the third
    // one's events alone, a refused text reports nothing, not even the elements before its break.
    EXPECT_FALSE(GxSAXParser::parse("<List><Key>a</Key>", delegate));
    // Well-formed, yet refused for its 1000 attributes on one element. The quotation mark in the
    // text and each quoted '>' are there to mislead a count that does not tell text, tags and
    // values apart.
    std::string overloaded = "<List>=\"<Key";
    for (int attribute = 0; attribute < 1000; ++attribute)
        overloaded += " a" + std::to_string(attribute) + " = '>'";
    EXPECT_FALSE(GxSAXParser::parse(overloaded + "/></List>", delegate));
    // The entity, the comment and the CDATA section split the text for a parser, but it must
    // arrive joined. The blanks between the tags are not reported, and an empty element still
    // gives a start and an end.
    EXPECT_TRUE(GxSAXParser::parse("<List>\n <Key>a&amp;b<!-- -->c<![CDATA[<d>]]></Key><None/></List>", delegate));
    EXPECT_THAT(delegate.heard, ElementsAre("<List", "<Key", "a&bc<d>", "Key>", "<None", "None>", "List>"));
}

TEST(PropertyList, IsWrittenAsOneLineWithoutWhatItCannotHold) {
    const RHDict record = RHDict::create();
    record.setString("z", "a<&>b");
    // Numbers have no written form here: this one goes together with its key, and the one in the
    // array leaves no gap.
    record.data()->setObject("number", GxNumber::create(5));
    record.setDictionary("inner", RHDict::create());
    record.setArray("list", GxArray::create({GxString::create(""), GxNumber::create(1), GxArray::create()}));

    ASSERT_TRUE(Plist::serializeToXML(record, inTemp("out")));
    EXPECT_EQ(readFile(inTemp("out")),
              R"(<?xml version="1.0" encoding="UTF-8"?><!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" )"
              R"("http://www.apple.com/DTDs/PropertyList-1.0.dtd"><plist version="1.0"><dict>)"
              "<key>z</key><string>a&lt;&amp;&gt;b</string><key>inner</key><dict/>"
              "<key>list</key><array><string></string><array/></array></dict></plist>");
}

TEST(PropertyList, AwkwardTextsSurviveAsKeysAndValues) {
    const RHDict record = RHDict::create();
    // Each text serves as key and as value. XML would turn a bare "\r\n" into "\n" and does not
    // allow "\x01", so these survive only if the writer and the reader agree on a special form.
    for (const char* text : {"", " ", " \t\n", "\r\n", " a ", "a\r\nb", "]]>", "&amp;", "'\"", "\x01", "🦖 عربي"})
        record.setString(text, text);
    EXPECT_EQ(json(Plist::dictionaryFromXML(Plist::toXML(record), "")), json(record));

    // A zero byte is the exception, being dropped, so it is tested apart from the exact round
    // trip.
    record.setString("name", std::string("a\0b", 3));
    EXPECT_EQ(RHDict(Plist::dictionaryFromXML(Plist::toXML(record), "")).getString("name"), "ab");
}

TEST(PropertyList, ScalarsAreReadAsTextsAndOtherValuesTakeTheirKeysWithThem) {
    // A key waits for the element right after it. A value of an unsupported kind, another key or
    // the end of the dictionary uses it up, so "b" never slips under "a". Tag names are
    // case-sensitive, and a repeated key keeps its first place but takes the last value.
    const std::pair<const char*, const char*> cases[] = {
        {"<key>i</key><integer>5</integer><key>r</key><real>2.50</real><key>t</key><true/><key>f</key><false/>",
         R"({"i":"5","r":"2.50","t":"1","f":"0"})"},
        {"<key>a</key><date>2016</date><key>b</key><string>x</string>", R"({"b":"x"})"},
        {"<key>a</key><key>b</key><string>x</string><key>c</key>", R"({"b":"x"})"},
        {"<key>a</key><array><data/><STRING/><string/></array>", R"({"a":[""]})"},
        {"<key>a</key><true/><key>b</key><true/><!-- again --><key>a</key><false/>", R"({"a":"0","b":"1"})"},
    };
    for (const auto& [entries, wanted] : cases)
        EXPECT_EQ(json(Plist::deserializeDictFromXML(listFile(std::string("<dict>") + entries + "</dict>"))), wanted);
}

TEST(PropertyList, ListsOfTheUsualFormReadAsThroughTheXmlLibrary) {
    // Some bodies are broken on purpose: one is cut inside a text, another opens a second root.
    // Both ways of reading must agree on these as well.
    const std::string bodies[] = {
        "<dict/>",
        "<dict><key>a</key><string> b&amp;&lt;c&gt;&quot;&apos; </string><key> </key><string>\n</string></dict>",
        "<dict><!-- <key> --><key>a</key><!----><real>1.5</real>\n<key>b</key><true/><key>b</key><false/></dict>",
        "<dict><key>list</key><array><integer>1</integer><dict><key>&#65;</key><string>&unknown;</string></dict>"
        "<string></string></array><key>empty</key><array></array></dict>",
        "<dict><key>day</key><date>2024</date><key>next</key><string>kept</string></dict>",
        "<dict><key>a</key><string>b\r\nc</string><string>without a key</string></dict>",
        "<dict><key>a</key><string>cut",
        "<dict><key>a</key><string>b</string></dict></plist><plist>",
    };
    for (const std::string& body : bodies) {
        const std::string usual = "<?xml version=\"1.0\"?>\n<plist version=\"1.0\">" + body + "</plist>\n";
        // The extra attribute changes nothing in the content; it only takes the list out of the
        // usual form, so that the XML library reads it.
        const std::string unusual = "<?xml version=\"1.0\"?>\n<plist version=\"1.0\" also=\"\">" + body + "</plist>\n";
        EXPECT_EQ(json(Plist::dictionaryFromXML(usual, "")), json(Plist::dictionaryFromXML(unusual, ""))) << body;
    }
}

TEST(PropertyList, BadFilesAreLoggedAndGiveNullOrAnEmptyContainer) {
    const std::pair<std::string, const char*> cases[] = {
        {"<plist><dict><key>a</key>", "XML loading error #"},
        {"<!-- nothing -->", "no root element"},
        {"<plist/>", "no root child"},
        {"<plist><array/></plist>", "'dict' expected, got 'array'"},
        {"<plist>" + repeated("<dict><key>a</key>", 100000), "'XML_ELEMENT_DEPTH_...'"},
    };
    for (const auto& [content, message] : cases) {
        writeFile(inTemp("bad"), content);
        const LogCapture log;
        EXPECT_EQ(Plist::readDictionary(inTemp("bad")), nullptr) << message;
        // Counted before the next call, which reads the same bad file again and may log the
        // message a second time.
        EXPECT_EQ(log.count(message), 1) << message;
        EXPECT_TRUE(Plist::deserializeDictFromXML(inTemp("bad"))->isEmpty());
    }
    const LogCapture log;
    EXPECT_TRUE(Plist::deserializeArrayFromXML(inTemp("missing"))->isEmpty());
    EXPECT_EQ(log.count("missing', does it exists?"), 1);
}

TEST(PropertyList, AHugeContainerIsCutShort) {
    const LogCapture log;
    // 20,001 entries pass without a message, while of 20,003 the first 20,002 are kept and the cut
    // is logged once. The log runs on through both reads.
    EXPECT_EQ(Plist::readArray(listFile("<array>" + repeated("<true/>", 20001) + "</array>"))->count(), 20001u);
    EXPECT_EQ(log.count("Size limit"), 0);
    EXPECT_EQ(Plist::readArray(listFile("<array>" + repeated("<true/>", 20003) + "</array>"))->count(), 20002u);
    EXPECT_EQ(log.count("Size limit"), 1);
}

TEST(PropertyList, WhatCouldNotBeReadBackIsNotWritten) {
    GxArray* nested = GxArray::create({GxString::create("core")});
    int levels = 1;
    // Wraps the array once more after each successful save. When a save is refused, "nested" has
    // as many levels as "levels" says and the file still holds the last good one, a level less.
    for (; levels < 200 && Plist::serializeToXML(nested, inTemp("deep")); ++levels)
        nested = GxArray::create({nested});
    EXPECT_GT(levels, 90);

    RHArray read = Plist::readArray(inTemp("deep"));
    // With levels at 100 the file holds 99 arrays, and 98 steps lead from the outermost to the
    // innermost.
    for (int level = 2; level < levels; ++level)
        read = read.getArrayAt(0);
    EXPECT_EQ(read.getStringAt(0)->getText(), "core");
}

TEST(PropertyList, FailedSavesAreReportedAndLeaveNothingBehind) {
    const LogCapture log;
    writeFile(inTemp("folder/file"), "");
    // Two different stages fail: here the temporary file cannot be created, as its folder is
    // missing; below it is written, but cannot be moved onto a folder.
    EXPECT_FALSE(Plist::serializeToXML(RHDict::create(), inTemp("nowhere/save")));
    EXPECT_EQ(log.count("XML saving error #"), 1);
    EXPECT_FALSE(Plist::serializeToXML(RHDict::create(), inTemp("folder")));
    EXPECT_EQ(log.count("cannot move written file"), 1);
    EXPECT_FALSE(std::filesystem::exists(inTemp("folder_temp")));
}

TEST(PropertyList, ADictionaryIsConvertedAsACopyAndAnArrayInPlace) {
    // Replaces the platform's converter. It rewrites the file at the path it is given and returns
    // false for content without the "binary " mark, whose 7 characters it cuts off.
    Plist::setBinaryConverter([](const std::string& path) {
        const std::string content = readFile(path);
        return content.rfind("binary ", 0) == 0 &&
               GxFileUtils::writeFile(path, "<plist>" + content.substr(7) + "</plist>");
    });
    const std::string dictionary = "binary <dict><key>a</key><true/></dict>";
    writeFile(inTemp("dictionary"), dictionary);
    writeFile(inTemp("array"), "binary <array><true/></array>");
    writeFile(inTemp("rubbish"), "rubbish");

    EXPECT_EQ(json(Plist::readDictionary(inTemp("dictionary"))), R"({"a":"1"})");
    // The converter works in place, so unchanged bytes show that it was given a copy. The array's
    // own file is converted instead.
    EXPECT_EQ(readFile(inTemp("dictionary")), dictionary);
    EXPECT_EQ(Plist::deserializeArrayFromXML(inTemp("array"))->count(), 1u);
    EXPECT_EQ(readFile(inTemp("array")), "<plist><array><true/></array></plist>");
    EXPECT_EQ(Plist::readDictionary(inTemp("rubbish")), nullptr);
}

TEST(PropertyList, BinaryFilesAreReadOnceJavaHasLoadedTheLibrary) {
    const char binary[] = "bplist00\321\1\2\121\141\20\5\10\13\15"
                          "\0\0\0\0\0\0\1\1\0\0\0\0\0\0\0\3\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\17";
    // The bytes include zeros, so the length is passed; the minus one leaves out the zero that
    // ends the literal.
    writeFile(inTemp("binary"), std::string(binary, sizeof binary - 1));
    Jvm::start();
    EXPECT_EQ(json(Plist::deserializeDictFromXML(inTemp("binary"))), R"({"a":"5"})");
}

} // namespace
