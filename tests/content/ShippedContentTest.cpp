/*
 * Checks the content that ships with the game for values the game depends on, and in one test the
 * published files too. table() reads a property list straight from the resource folder, and most
 * tests walk through its dictionaries and arrays. The tests for sound, skeletons and smoke load
 * the real assets, so they set the shared resource root first. Inside loops the file, key or index
 * goes into the failure text, so that the bad entry can be found.
 */
#include "audio/GxAudio.h"
#include "audio/GxSoundFile.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxParticleSystem.h"
#include "skeleton/GxSkeleton.h"
#include "storage/PublishedFaults.h"
#include "support/Graphics.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

namespace {

// Goes by the full path and doesn't depend on the resource root, so tests that only read tables
// needn't set it.
RHDict table(const std::string& name) {
    return GxPropertyListSerialization::readDictionary(resourceFolder() + name);
}

TEST(ShippedContent, EverySoundPlaysAndIsAudibleWithoutClipping) {
    GxFileUtils::get()->setResourceRoot(resourceFolder());
    int sounds = 0;
    // Looks at the folder itself and not at those inside it.
    for (const auto& entry : std::filesystem::directory_iterator(resourceFolder())) {
        if (entry.path().extension() != ".mp3")
            continue;
        SCOPED_TRACE(entry.path());
        const auto file = GxSoundFile::open(entry.path());
        ASSERT_TRUE(file);
        const GxSoundFile::Samples samples = file->read(60, true);
        // Also guards the next lines, since the lowest and highest of nothing can't be read.
        ASSERT_FALSE(samples.empty());
        const auto [lowest, highest] = std::minmax_element(samples.begin(), samples.end());
        // The weaker side of the wave must pass 2000 and the stronger side stay under 30000.
        // Samples from -1500 to 9000 fail the first, samples from -31000 to 9000 the second.
        EXPECT_GT(std::min<int>(-*lowest, *highest), 2000);
        EXPECT_LT(std::max<int>(-*lowest, *highest), 30000);
        // The bare name is enough here because the resource root is set.
        EXPECT_NE(GxAudio::get()->playEffect(entry.path().filename()), GxAudio::kNoEffect);
        // Stopped at once, so that the sounds don't pile up while the loop goes on.
        GxAudio::get()->stopAllEffects();
        ++sounds;
    }
    GxAudio::get()->shutDown();
    // A wrong or empty folder would skip the loop and pass without this.
    EXPECT_GT(sounds, 0);
}

TEST(ShippedContent, EverySpeciesStandsOnItsOriginAndMovesWhenItWalks) {
    startGraphics();
    GxFileUtils::get()->setResourceRoot(resourceFolder());
    const RHDict species = table("dino/GD_data/Dino_data.plist").getDictionaryEx("CarPool");
    // Without species the loop would test nothing.
    ASSERT_GT(species.count(), 0);
    for (const std::string& key : species.getAllKeys()) {
        SCOPED_TRACE(key);
        const RHDict adult = species.getDictionaryEx(key).getDictionaryEx("steps").getDictionaryEx("adult");
        const std::string file = adult.getString("skeleton");
        // The atlas shares the name of the skeleton up to the first dot: a.json goes with a.atlas.
        GxSkeleton* figure = GxSkeleton::create(file, file.substr(0, file.find('.')) + ".atlas");
        // Halfway across the canvas of 120 and 10 above its lower edge, so that ink to either side
        // or below the origin still shows and can be measured.
        figure->setPosition({60, 10});
        const GxRect standing = paintedArea(drawNode(figure, 120, 100));
        // The lowest ink must be within one pixel of the origin, or the animal would float or
        // sink.
        EXPECT_NEAR(standing.origin.y, 10, 1);
        EXPECT_GT(standing.size.height, 30);
        EXPECT_LT(standing.size.width, 100) << "wider than a room";

        ASSERT_TRUE(figure->setAnimation("walk", true));
        // A quarter of a second into the walk the outline must differ from the standing one. Only
        // the painted rectangle is compared, so the pose has to change its extent.
        figure->update(0.25f);
        EXPECT_NE(paintedArea(drawNode(figure, 120, 100)), standing);
    }
}

TEST(ShippedContent, TheBulldozersSmokeShows) {
    startGraphics();
    GxFileUtils::get()->setResourceRoot(resourceFolder());
    GxParticleSystem* smoke = GxParticleSystem::create("dino/shop/empty_lot/smoke.plist");
    ASSERT_TRUE(smoke);
    smoke->setPosition({100, 20});
    // No scene is running, so the smoke is moved on by hand: 180 steps of a sixtieth make 3
    // seconds.
    for (int frame = 0; frame < 180; ++frame)
        smoke->update(1 / 60.f);
    EXPECT_GT(paintedArea(drawNode(smoke, 200, 200)).size.height, 60);
}

// Each of these slips would stop the game without a word in the log.

TEST(ShippedContent, EveryGrowthStepTakesWorkAndTheFirstSpeciesIsOpen) {
    const RHDict catalogue = table("dino/GD_data/Dino_data.plist");
    const RHArray shares = catalogue.getArrayEx("buildWaitTimes");
    ASSERT_EQ(shares.count(), 20);
    // The least work that a growth is split from; the loop over the species below holds the others
    // to at least this.
    const int tutorialWork = catalogue.getDictionaryEx("TutorialCar").getDictionaryEx("TutorialWP_A").getInt("value");
    for (int step = 0; step < shares.count(); ++step) {
        // The shares are stored as text. One that isn't a number makes stod throw, which fails the
        // test.
        const double work = std::stod(shares.getStringAt(step)->getText()) * tutorialWork;
        // Steps 1 to 16 must get at least one whole unit of work and the others less than one.
        // With 50 units a share of 0.02 just suffices, while 0.01 gives half a unit and fails.
        EXPECT_EQ(work >= 1, step >= 1 && step <= 16) << step;
    }

    const RHDict species = catalogue.getDictionaryEx("CarPool");
    // A condition on the first species would leave a new player with nothing to build.
    EXPECT_FALSE(RHDict(species.getCarDictionary(1)).hasObject("Condition"));
    // Species are numbered from 1 without gaps, so a missing number shows up as an entry without
    // its values.
    for (int number = 1; number <= species.count(); ++number) {
        const RHDict entry = species.getCarDictionary(number);
        EXPECT_GE(entry.getInt("totalWp"), tutorialWork) << number;
        EXPECT_GT(entry.getInt("SaleValue"), entry.getInt("PriceCoins")) << number;
    }
    // More than four in a row of the album don't fit on the screen, and its last row is always judged as one of four.
    const RHArray rows = catalogue.getArrayEx("NumberOfCarPerRow");
    // Rounded up, so that the last species get a row as well: 8 species need 2 rows and 9 need 3.
    EXPECT_EQ(rows.count(), (species.count() + 3) / 4);
    for (int row = 0; row < rows.count(); ++row)
        EXPECT_EQ(rows.getDictionaryExAt(row).getInt("NumberOfCarPerRow"), 4) << row;
}

TEST(ShippedContent, LevelsStartAtZeroAndRise) {
    const RHArray thresholds = table("LevelData.plist").getDictionaryEx("XpValue").getArrayEx("XpData");
    ASSERT_GE(thresholds.count(), 40);
    // The default of -1 keeps a missing value from passing as the 0 that is expected.
    EXPECT_EQ(thresholds.getIntAt(0, -1), 0);
    // Two equal thresholds fail too, since a level between them would take no experience.
    for (int index = 1; index < thresholds.count(); ++index)
        EXPECT_GT(thresholds.getIntAt(index), thresholds.getIntAt(index - 1)) << index;
}

TEST(ShippedContent, TablesHoldWhatTheGameFindsByPosition) {
    EXPECT_GE(table("MysteryCard.plist").getArrayEx("CardPool").count(), 78);
    EXPECT_GE(table("DonutsData.plist").getArrayEx("DonutsPool").count(), 5);

    const RHArray cash = table("CashData.plist").getArrayEx("CashPool");
    // The packs stand at positions 2 to 7, one further than their number. Moving or inserting an
    // entry before them would sell the wrong pack.
    for (int pack = 1; pack <= 6; ++pack)
        EXPECT_EQ(cash.getDictionaryExAt(pack + 1).getString("product"), "dinoCashPack" + std::to_string(pack));

    EXPECT_GE(table("ItemData.plist").getArrayEx("ItemPool").count(), 7);
    EXPECT_GE(table("ItemData.plist").getArrayEx("SkillPool").count(), 2);

    const RHArray shops = table("commercialShop.plist").getArrayEx("AllShop");
    // The building tutorial stops all sales until this one is bought.
    EXPECT_EQ(shops.getDictionaryExAt(2).getDictionaryEx("generalData").getArrayEx("price").getIntAt(0, -1), 0);
    const RHDict firstShop = shops.getDictionaryExAt(0);
    EXPECT_EQ(firstShop.getDictionaryEx("generalData").getString("type"), "parking");
    EXPECT_GE(firstShop.getDictionaryEx("parkingSpotInfo").count(), 2);
}

TEST(ShippedContent, EveryTutorialIsThereAndHasButtonsToLeaveBy) {
    const RHDict tutorials = table("tutorialData.plist").getDictionaryEx("AllTutorialData");
    // Other screens stay shut until these are finished.
    for (const char* name : {"firstCar", "carIsReadyToSale", "selectTunerShop", "playnetConnect", "lab", "breeding",
                             "research", "collectionEnd", "worldMap", "cloudSaving", "linkGame", "grandPrix"})
        EXPECT_TRUE(tutorials.hasObject(name)) << name;
    // Covers the tutorials that aren't in the list above as well.
    for (const std::string& name : tutorials.getAllKeys()) {
        const RHArray pages = tutorials.getArrayEx(name);
        EXPECT_GT(pages.count(), 0) << name;
        for (int page = 0; page < pages.count(); ++page)
            EXPECT_NE(pages.getDictionaryExAt(page).getLocalizedReference("buttonString"), "") << name << page;
        // The last page can't lead to another one. Its index relies on the page count just
        // checked, as an empty tutorial has no last page.
        EXPECT_FALSE(pages.getDictionaryExAt(pages.count() - 1).hasObject("buttonDisplayNextPage")) << name;
    }
}

TEST(ShippedContent, EventPagesShowTheirTextsAndTakeTaps) {
    for (const char* file :
         {"CustomOfferEvent.plist", "deeplinkRewardCash.plist", "deeplinkRewardMysteryCards.plist"}) {
        const RHDict events = table(file);
        ASSERT_GT(events.count(), 0) << file;
        for (const std::string& name : events.getAllKeys()) {
            SCOPED_TRACE(name);
            // Counted over the whole body, because one button anywhere is enough to leave by.
            int buttons = 0;
            for (const RHDict element : GxForeach<GxDictionary>(events.getDictionaryEx(name).getArray("body"))) {
                // The game knows a code's field by its English text, and fills in a code and a message itself.
                const std::string text = element.getString("text");
                if (!element.hasObject("editableTextZone") && text != "&RFCD&" && text != "...") {
                    // The two come together or not at all: a text without its translation fails,
                    // and so does a translation without the text.
                    EXPECT_EQ(text.empty(), !element.hasObject("localizedText"));
                }
                for (const RHDict button : GxForeach<GxDictionary>(element.getArray("buttonPool"))) {
                    EXPECT_NE(button.getString("buttonAction"), "");
                    EXPECT_TRUE(button.hasObject("buttonImageName") || button.hasObject("battleWorkerBox"));
                    ++buttons;
                }
            }
            // A page without buttons is accepted only while its close button still works.
            EXPECT_TRUE(buttons > 0 || !events.getDictionaryEx(name).hasObject("disableCloseButton")) << "no way out";
        }
    }
}

TEST(ShippedContent, EveryAudienceNamesGroupsThatExist) {
    // Has to exist before the files are read, because the faults are reported through the log
    // alone.
    const LogCapture log;
    int files = 0;
    for (const std::string& folder : {resourceFolder(), sourceFolder() + "host/published/"}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (entry.path().extension() != ".plist")
                continue;
            reportPublishedFaults(entry.path().filename(), GxPropertyListSerialization::readDictionary(entry.path()));
            ++files;
        }
    }
    // Guards against a walk that finds few or no files and therefore no faults.
    EXPECT_GT(files, 40);
    // Other faults may be logged here; only an unknown group fails this test.
    for (const GxLogLine& line : log.lines())
        EXPECT_EQ(line.text.find("there is no player group"), std::string::npos) << line.text;
}

TEST(ShippedContent, AnOfferThatIsDeliveredAfterARestartIsTheOneThatWasShown) {
    const RHDict delivered = table("CashData.plist").getDictionaryEx("SpecialOffer");
    for (const char* name : {"welcomeKitOffer", "donutOffer", "doubleComboOffer", "mysteryCardOffer"}) {
        SCOPED_TRACE(name);
        const RHArray page = table("CustomOfferEvent.plist").getDictionaryEx(name).getArrayEx("body");
        // The offer hangs on the first button of the last element of the page, so a new element
        // after it would break this lookup.
        const RHDict button = page.getDictionaryExAt(page.count() - 1).getArrayEx("buttonPool").getDictionaryExAt(0);
        const RHDict shown = button.getDictionaryEx("specialOffer");
        // The id must be the name under which the offer is filed among the special offers, since
        // that is where it is looked up after a restart.
        ASSERT_EQ(shown.getString("id"), name);
        // The two are separate dictionaries, so their contents are compared as text.
        EXPECT_EQ(GxPropertyListSerialization::toXML(shown.getDictionary("offerData")),
                  GxPropertyListSerialization::toXML(delivered.getDictionary(name)));
    }
}

} // namespace
