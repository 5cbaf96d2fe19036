#include "audio/GxSoundFile.h"
#include "ext/RHArray.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "skeleton/GxSkeleton.h"
#include "support/Graphics.h"
#include "support/TestProcess.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

namespace {

RHDict table(const std::string& name) {
    return GxPropertyListSerialization::readDictionary(resourceFolder() + name);
}

TEST(ShippedContent, EverySoundDecodesAndIsAudibleWithoutClipping) {
    int sounds = 0;
    for (const auto& entry : std::filesystem::directory_iterator(resourceFolder())) {
        if (entry.path().extension() != ".mp3")
            continue;
        SCOPED_TRACE(entry.path());
        const auto file = GxSoundFile::open(entry.path());
        ASSERT_TRUE(file);
        const GxSoundFile::Samples samples = file->read(60, true);
        ASSERT_FALSE(samples.empty());
        const auto [lowest, highest] = std::minmax_element(samples.begin(), samples.end());
        EXPECT_GT(std::min<int>(-*lowest, *highest), 2000);
        EXPECT_LT(std::max<int>(-*lowest, *highest), 30000);
        ++sounds;
    }
    EXPECT_GT(sounds, 0);
}

TEST(ShippedContent, EverySpeciesStandsOnItsOriginAndMovesWhenItWalks) {
    startGraphics();
    GxFileUtils::get()->setResourceRoot(resourceFolder());
    const RHDict species = table("dino/GD_data/Dino_data.plist").getDictionaryEx("CarPool");
    ASSERT_GT(species.count(), 0);
    for (const std::string& key : species.getAllKeys()) {
        SCOPED_TRACE(key);
        const RHDict adult = species.getDictionaryEx(key).getDictionaryEx("steps").getDictionaryEx("adult");
        const std::string file = adult.getString("skeleton");
        GxSkeleton* figure = GxSkeleton::create(file, file.substr(0, file.find('.')) + ".atlas");
        figure->setPosition({60, 10});
        const GxRect standing = paintedArea(drawNode(figure, 120, 100));
        EXPECT_NEAR(standing.origin.y, 10, 1);
        EXPECT_GT(standing.size.height, 40);
        EXPECT_LT(standing.size.width, 100) << "wider than a room";

        ASSERT_TRUE(figure->setAnimation("walk", true));
        figure->update(0.25f);
        EXPECT_NE(paintedArea(drawNode(figure, 120, 100)), standing);
    }
}

// Each of these slips would stop the game without a word in the log.

TEST(ShippedContent, EveryGrowthStepTakesWorkAndTheFirstSpeciesIsOpen) {
    const RHDict catalogue = table("dino/GD_data/Dino_data.plist");
    const RHArray shares = catalogue.getArrayEx("buildWaitTimes");
    ASSERT_EQ(shares.count(), 20);
    const int tutorialWork = catalogue.getDictionaryEx("TutorialCar").getDictionaryEx("TutorialWP_A").getInt("value");
    for (int step = 0; step < shares.count(); ++step) {
        const double work = std::stod(shares.getStringAt(step)->getText()) * tutorialWork;
        EXPECT_EQ(work >= 1, step >= 1 && step <= 16) << step;
    }

    const RHDict species = catalogue.getDictionaryEx("CarPool");
    EXPECT_FALSE(RHDict(species.getCarDictionary(1)).hasObject("Condition"));
    for (int number = 1; number <= species.count(); ++number) {
        const RHDict entry = species.getCarDictionary(number);
        EXPECT_GE(entry.getInt("totalWp"), tutorialWork) << number;
        EXPECT_GT(entry.getInt("SaleValue"), entry.getInt("PriceCoins")) << number;
    }
    // The album reckons with full rows of four.
    EXPECT_EQ(catalogue.getArrayEx("NumberOfCarPerRow").count() * 4, species.count());
}

TEST(ShippedContent, LevelsStartAtZeroAndRise) {
    const RHArray thresholds = table("LevelData.plist").getDictionaryEx("XpValue").getArrayEx("XpData");
    ASSERT_GE(thresholds.count(), 40);
    EXPECT_EQ(thresholds.getIntAt(0, -1), 0);
    for (int index = 1; index < thresholds.count(); ++index)
        EXPECT_GT(thresholds.getIntAt(index), thresholds.getIntAt(index - 1)) << index;
}

TEST(ShippedContent, TablesHoldWhatTheGameFindsByPosition) {
    EXPECT_GE(table("MysteryCard.plist").getArrayEx("CardPool").count(), 78);
    EXPECT_GE(table("DonutsData.plist").getArrayEx("DonutsPool").count(), 5);

    const RHArray cash = table("CashData.plist").getArrayEx("CashPool");
    for (int pack = 1; pack <= 6; ++pack)
        EXPECT_EQ(cash.getDictionaryExAt(pack + 1).getString("product"), "dinoCashPack" + std::to_string(pack));

    const RHDict firstShop = table("commercialShop.plist").getArrayEx("AllShop").getDictionaryExAt(0);
    EXPECT_EQ(firstShop.getDictionaryEx("generalData").getString("type"), "parking");
    EXPECT_GE(firstShop.getDictionaryEx("parkingSpotInfo").count(), 2);
}

TEST(ShippedContent, EveryTutorialPageHasAButtonToLeaveBy) {
    const RHDict tutorials = table("tutorialData.plist").getDictionaryEx("AllTutorialData");
    ASSERT_GT(tutorials.count(), 0);
    for (const std::string& name : tutorials.getAllKeys()) {
        const RHArray pages = tutorials.getArrayEx(name);
        EXPECT_GT(pages.count(), 0) << name;
        for (int page = 0; page < pages.count(); ++page)
            EXPECT_NE(pages.getDictionaryExAt(page).getLocalizedReference("buttonString"), "") << name << page;
    }
}

} // namespace
