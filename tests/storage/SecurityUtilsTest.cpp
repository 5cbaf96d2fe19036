/*
 * Tests archives whose password is derived from a salt and the file name, and the gzip helpers.
 * The fixture sets the salt first, since passwords and saving depend on it. The tests then save,
 * reopen, damage or cut files and check that failure gives nullopt or false.
 */
#include "storage/SecurityUtils.h"

#include "base/GxSettings.h"
#include "support/TestProcess.h"

#include <gtest/gtest.h>

namespace {

class Archives : public testing::Test {
protected:
    Archives() {
        GxSettings::set("archive_salt", "testsalt");
        // Each number ends in a zero byte, so code that treats the data as a C string would lose
        // most of it.
        for (int i = 0; i < 3000; ++i)
            bytes += std::to_string(i * i) + '\0';
    }

    const std::string folder = temporaryFolder();
    std::string bytes;
};

TEST_F(Archives, ThePasswordFollowsFromSaltNameAndAlphabet) {
    GxSettings::set("archive_alphabet", "0123456");
    EXPECT_EQ(SecurityUtils::getFilePassword("any/folder/save.dat"), "00261662224253216135");
    // With seven characters 9 wraps round to index 2, and the 3 after the 0 leaves no trace.
    EXPECT_EQ(SecurityUtils::generatePassword({1, 9, 0, 3}), "12");
}

TEST_F(Archives, OpenOnlyUnderTheirOwnName) {
    ASSERT_EQ(SecurityUtils::getFilePassword("save112.dat"), "");
    for (const std::string name : {"save.dat", "save112.dat"}) {
        ASSERT_TRUE(SecurityUtils::saveData(bytes, folder + name));
        EXPECT_EQ(SecurityUtils::getFileData(folder + name), bytes);
        // Only the last part of the path counts, so another folder still opens the archive.
        EXPECT_EQ(SecurityUtils::getFileData(folder + name, "elsewhere/" + name), bytes);
        EXPECT_EQ(SecurityUtils::getFileData(folder + name, "other.dat"), std::nullopt);
    }
}

TEST_F(Archives, DamageAndFailedSavesAreNoticed) {
    ASSERT_TRUE(SecurityUtils::saveData(bytes, folder + "save.dat"));
    std::string archive = readFile(folder + "save.dat");
    // A single flipped bit must be enough to refuse the archive.
    archive[archive.size() / 2] ^= 1;
    for (const std::string& damaged : {archive, archive.substr(0, 100), std::string()})
        EXPECT_EQ(SecurityUtils::getMemData(damaged, "", "save.dat"), std::nullopt);

    EXPECT_FALSE(SecurityUtils::saveData(bytes, folder + "nowhere/save.dat"));
    GxSettings::set("archive_salt", "");
    EXPECT_FALSE(SecurityUtils::saveData(bytes, folder + "save.dat"));
}

TEST_F(Archives, ACutGzipFileDoesNotReplaceItsDestination) {
    writeFile(folder + "plain", bytes);
    EXPECT_FALSE(SecurityUtils::gzCompressFile(folder + "missing", folder + "packed"));
    ASSERT_TRUE(SecurityUtils::gzCompressFile(folder + "plain", folder + "packed"));
    const std::string packed = readFile(folder + "packed");
    EXPECT_LT(packed.size(), bytes.size());
    ASSERT_TRUE(SecurityUtils::gzDecompressFile(folder + "packed", folder + "back"));

    writeFile(folder + "cut", packed.substr(0, packed.size() / 2));
    // "back" still holds the complete result from before, which a failed run must leave as it was.
    EXPECT_FALSE(SecurityUtils::gzDecompressFile(folder + "cut", folder + "back"));
    EXPECT_EQ(readFile(folder + "back"), bytes);
}

} // namespace
