/*
 * Plays quests, tutorials, level-ups and achievements on a running factory. Quests are accepted by
 * name, advanced by reporting products and checked again after a restart or a hand-written save.
 * Tutorial tests open windows, step frames and look at the camera, the window order and which
 * lesson has its turn. The quest manager and the player are shared, so each test builds on what
 * its earlier calls have paid, finished or saved.
 */
#include "quests/QuestManager.h"

#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "products/CarLockManager.h"
#include "quests/AchievementChecker.h"
#include "quests/LevelUpLayer.h"
#include "quests/Quest.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "shops/CommercialShop.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/LogCapture.h"
#include "ui/GuiInfo.h"
#include "workers/Worker.h"

#include <set>

namespace {

class QuestsTest : public GameFixture {
protected:
    void SetUp() override {
        startFactory();
        player().addXp(1); // Quests are saved from then on.
    }

    static QuestManager& quests() { return *QuestManager::get(); }
    static Quest running() { return quests().getCurrentQuestData(); }
    // Reports one finished product of the model, as far as quests are concerned.
    static void deliver(int model) { quests().checkQuestConditionForType(OBJECTIVE_TYPE::ProductsOfModel, model); }

    static void accept(const std::string& name) {
        // The search runs over levels and quests until the manager returns null for an index, so
        // no counts are needed.
        for (int level = 0; quests().getQuestData(level, 0); ++level) {
            for (int index = 0; const RHDict quest = quests().getQuestData(level, index); ++index) {
                if (quest.getString("line1String") != name)
                    continue;
                if (level != quests().getCurQuestLevel()) {
                    quests().setCurQuestLevel(level);
                    // The saved progress belongs to one level. After a jump it has to be set up
                    // anew before a quest of the new level is accepted.
                    quests().initCurrentQuestLevelSave();
                }
                return quests().acceptQuest(index);
            }
        }
        // Reached only if no quest has that name. FAIL() leaves this helper but not the calling
        // test, which goes on and may report further failures.
        FAIL() << "no quest " << name;
    }

    // Stores numbers as text, so loading them also checks that they are parsed.
    static RHDict record(std::initializer_list<std::pair<const char*, std::string>> texts) {
        const RHDict result = RHDict::create();
        for (const auto& [key, text] : texts)
            result.setString(key, text);
        return result;
    }

    static void loadSave(const RHDict& file) {
        // Uses the name of the manager's own save file, so that loadData() reads this content
        // instead of the real progress.
        player().saveDictionary(file, "QuestSaveData.dat");
        quests().loadData();
    }
};

TEST_F(QuestsTest, ALevelEndsWithItsLastQuestAndEachPaysOnce) {
    accept("School pets");
    // The quest asks for model 1, so this product doesn't count, and the progress after the
    // restart is 1.
    deliver(2);
    deliver(1);
    reloadFactory();
    EXPECT_EQ(running().getObjective(0).getProgress(), 1);
    ASSERT_TRUE(quests().getCurrentQuestTruck());
    const double coins = player().getGeneralCoinValue();
    deliver(1);
    // The quest is already won by the product before; this one must not pay a second time.
    deliver(1);
    EXPECT_EQ(player().getGeneralCoinValue(), coins + 640);
    // The single point from SetUp() plus 80 for the quest.
    EXPECT_EQ(player().getGeneralXpValue(), 81);
    EXPECT_FALSE(quests().getCurrentQuestTruck());
    EXPECT_EQ(quests().getNumberOfUnfinishedQuest(), quests().getNumberOfQuest() - 1);

    accept("Piggy bank");
    player().addCoins(2000);
    quests().questSuccessed();
    // The 2000 coins added by the test stay, and the reward of 800 is paid exactly once.
    EXPECT_EQ(player().getGeneralCoinValue(), coins + 640 + 2000 + 800);
    EXPECT_EQ(player().getGeneralCashValue(), 12);
    // The level is part of the condition because winning the last open quest switches to level 1
    // at once, where the loop must not go on.
    for (int index = 0; quests().getCurQuestLevel() == 0 && index < quests().getNumberOfQuest(); ++index) {
        if (quests().checkIfQuestIsComplete(index))
            continue;
        quests().acceptQuest(index);
        quests().questSuccessed();
    }
    EXPECT_EQ(quests().getCurQuestLevel(), 1);
    EXPECT_GT(quests().getNumberOfNewQuest(), 0);
    // No quest of the fresh level has been seen yet, so all of them count as new.
    EXPECT_EQ(quests().getNumberOfNewQuest(), quests().getNumberOfQuest());
}

// What completes it may be half done, such as a dinosaur that has left one slot and isn't in the next yet.
TEST_F(QuestsTest, AQuestsEndIsSavedOnlyWhenTheActionThatBroughtItIsOver) {
    accept("School pets");
    // Created after accept(), so that only messages caused by the deliveries are counted.
    const LogCapture passes;
    deliver(1);
    deliver(1);
    // The quest is over in memory straight away; the pass that the log message belongs to follows
    // with the next frame.
    ASSERT_FALSE(quests().questIsActive());
    EXPECT_EQ(passes.count("QuestManager begin"), 0);
    GxDirector::get()->stepFrame();
    EXPECT_EQ(passes.count("QuestManager begin"), 1);
}

TEST_F(QuestsTest, AnObjectiveStaysCompleteOverARestartButNotIntoTheNextTry) {
    accept("Parade");
    deliver(3);
    deliver(3);
    reloadFactory();
    EXPECT_TRUE(quests().checkIfObjectiveIsCompleteForObjective(0));
    // A complete objective needs nothing more, so model 3 is no longer marked as wanted, though
    // the quest still runs.
    EXPECT_FALSE(quests().checkIfIsQuestItemForConditionType(OBJECTIVE_TYPE::ProductsOfModel, 3));

    quests().failQuest();
    accept("Parade");
    deliver(4);
    // Failing clears the progress: the two products of the first try no longer count.
    EXPECT_TRUE(quests().checkIfIsQuestItemForConditionType(OBJECTIVE_TYPE::ProductsOfModel, 3));
    deliver(3);
    reloadFactory();
    // One of model 4 and two of model 3 complete the second try, even with a restart between the
    // last two.
    deliver(3);
    EXPECT_TRUE(quests().checkIfQuestIsComplete(0));
}

TEST_F(QuestsTest, TheLastLevelStaysDone) {
    const int last = RHArray(quests().getAllQuestData()).count() - 1;
    // The quests done so far give the index of the first open one, as they are won in order. The
    // limit of 200 only stops the loop if a level should fail to move on; normally it ends when
    // the last level has nothing left.
    for (int guard = 0; guard < 200 && quests().getNumberOfUnfinishedQuest() > 0; ++guard)
        quests().acceptAndSuccessQuest(quests().getNumberOfQuest() - quests().getNumberOfUnfinishedQuest());
    EXPECT_EQ(quests().getCurQuestLevel(), last);
    EXPECT_EQ(quests().getNumberOfUnfinishedQuest(), 0);
}

TEST_F(QuestsTest, EveryShippedQuestCanBeWon) {
    for (const GxArray* level : GxForeach<GxArray>(quests().getAllQuestData())) {
        for (const Quest quest : GxForeach<GxDictionary>(level)) {
            // Begins empty for every quest, so a type may come back in another quest but not
            // within the same one.
            std::set<OBJECTIVE_TYPE> gains;
            for (const QuestObjective& objective : quest.getObjectives()) {
                if (objective.getType() == OBJECTIVE_TYPE::DragRace) {
                    EXPECT_EQ(objective.getArrayEx("carIndex").getIntAt(0), 1) << "the others may be locked";
                    continue;
                }
                // A product objective needs a model that exists. The other kinds must be of a type
                // from CoinsEarned on and may occur once per quest: insert() reports false for a
                // repeated type.
                const bool canAdvance =
                    objective.getType() == OBJECTIVE_TYPE::ProductsOfModel
                        ? objective.getObjectIndex() <= int(CarLockManager::get()->getTotalNumberOfCar())
                        : objective.getType() == OBJECTIVE_TYPE::DragRace ||
                              (objective.getType() >= OBJECTIVE_TYPE::CoinsEarned &&
                               gains.insert(objective.getType()).second);
                EXPECT_TRUE(canAdvance) << quest.getName();
            }
        }
    }
}

TEST_F(QuestsTest, OlderAndAbsurdSavesAreSurvived) {
    const RHDict progress = RHDict::create();
    progress.setArray("questCondition", GxArray::create({record({{"currentObjectiveAmount", "2"}}).data()}));
    const RHDict older = record({{"curQuestLevel", "1"}, {"curQuestIndex", "0"}, {"isQuestActive", "1"}});
    // This save keeps the progress apart from the quest's own data; loading has to bring the two
    // together, so the running quest shows 2.
    older.setDictionary("currentQuestIndexData", progress);
    loadSave(older);
    EXPECT_TRUE(quests().questIsActive());
    EXPECT_EQ(running().getName(), "Farm hands");
    EXPECT_EQ(running().getObjective(0).getProgress(), 2);

    // Neither the level nor the index exists. The game starts without an active quest and with the
    // whole level open, and logs one message for each of the two values.
    loadSave(record({{"curQuestLevel", "-7"}, {"curQuestIndex", "99"}, {"isQuestActive", "1"}}));
    EXPECT_FALSE(quests().questIsActive());
    EXPECT_EQ(quests().getNumberOfUnfinishedQuest(), quests().getNumberOfQuest());
    EXPECT_EQ(log.count("QuestSaveData.dat names"), 2);
}

TEST_F(QuestsTest, ObjectivesShowTheirValueWhereTheSentenceHasRoomForIt) {
    const struct {
        const char* type;
        const char* amount;
        // The amount alone for products and levels, but progress over goal for things still to be
        // collected. The word follows the goal, 1 friend but 3 friends, and an unknown type shows
        // nothing.
        const char* value;
    } cases[] = {{"1", "3", "3 × Compy"},
                 {"2", "7", "level 7"},
                 {"11", "5", "0/5 zombies"},
                 {"12", "1", "0/1 friend"},
                 {"12", "3", "0/3 friends"},
                 {"19", "2", "0/2 online races"},
                 {"30", "9", ""}};
    for (const auto& [type, amount, value] : cases) {
        const HDLabelTTF* sentence = quests().getStringForObjectiveDic(record({{"ObjectiveType", type},
                                                                               {"ObjectiveAmount", amount},
                                                                               {"ObjectiveObjectIndex", "1"},
                                                                               {"textObjective", "Get %s"}}));
        const auto* inset = dynamic_cast<HDLabelTTF*>(sentence->getChildAt(1));
        EXPECT_EQ(inset->getString(), value);
        // The value is a label of its own, laid over the gap that %s leaves in the sentence. These
        // bounds keep it behind the first word.
        EXPECT_GT(inset->getPosition().x, 12);
        EXPECT_LT(inset->getPosition().x, 24);
    }
}

// Tutorials and levels

TEST_F(QuestsTest, ATutorialWithoutPagesClosesItself) {
    player().addPopupWindow(TutorialMenu::create("noSuchTutorial", 0, &factory()), 0);
    // The window has to close on its own within a few frames; otherwise the game would count as
    // being in a tutorial with nothing to tap.
    stepFrames(3);
    EXPECT_EQ(log.count("no page 0 of the tutorial noSuchTutorial"), 1);
    EXPECT_FALSE(player().isRunningTutorial());
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));
}

TEST_F(QuestsTest, SavingWaitsForTheOutermostTutorialHoweverThatEnds) {
    // Strong references keep both windows valid after they have left the screen, as they are still
    // used then.
    const GxPointer<TutorialMenu> outer = TutorialMenu::create("lab", 0, &factory());
    const GxPointer<TutorialMenu> inner = TutorialMenu::create("items", 0, &factory());
    player().addPopupWindow(outer, 0);
    player().addPopupWindow(inner, 0);
    inner->exitMenu();
    EXPECT_TRUE(player().isRunningTutorial());
    // Removed without exitMenu(), so leaving the screen must end the tutorial too. It then no
    // longer counts as running, but isn't marked as finished either.
    outer->removeFromParent();
    EXPECT_FALSE(player().isRunningTutorial());
    EXPECT_FALSE(player().isTutorialFinished("lab"));
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));
}

TEST_F(QuestsTest, TheNextPageLiesAboveTheWindowThatItIsAbout) {
    const GxPointer<TutorialMenu> lesson = TutorialMenu::create("restRoom", 0, &factory());
    player().addPopupWindow(lesson, 0);
    lesson->hideCharacter();
    constexpr int kEventCardZ = 100000;
    // Stands for a card with a very high z order, present before the window comes, so the order is
    // tested with large values in play.
    factory().addChild(GxNode::create(), kEventCardZ);
    const GxPointer<GxNode> window = GxNode::create();
    player().addPopupWindow(window, 0);
    // The window was opened after the lesson and lies above it; turning the page has to lift the
    // lesson over it again.
    lesson->displayNextPage();
    stepFrames(2);
    EXPECT_GT(lesson->getZOrder(), window->getZOrder());
}

TEST_F(QuestsTest, TheCameraIsLockedWhereTheTutorialWaits) {
    factory().tutorialDisplayFirstBuilding();
    stepSeconds(4);
    const float atPlot = player().getCameraNode()->getPosition().x;
    // Moves the camera well away, so that the return to the plot must come from the tutorial step.
    factory().SetCamX(atPlot + 900, 0);
    factory().performTutorialActionByName("tutorialWaitFirstShopToBeSelected");
    stepSeconds(1);
    EXPECT_TRUE(factory().isLockCamera());
    EXPECT_NEAR(player().getCameraNode()->getPosition().x, atPlot, 0.1);
}

TEST_F(QuestsTest, AWaitingTutorialKeepsItsTurn) {
    player().resetTutorial("donuts");
    player().getWorkerPool()->at<Worker>(0)->makeWorkerHungry();
    stepSeconds(3); // The lesson waits for a quiet moment.
    ASSERT_NE(factory().getCurrentTutorial(), nullptr);
    factory().performTutorialActionByName("tutorialWaitFeedWorker");
    auto* paddock = player().getCommercialShopLine()->at<CommercialShop>(0);
    // Puts food on sale, so that the hungry worker can be fed.
    paddock->generateStaticSprite(1, 0, paddock->stockProduct(1, 0, 10));
    player().resetTutorial("carOptions");
    // Asks for a second lesson while the first waits for the player. It must neither replace the
    // first nor release the camera.
    factory().tutorialCarOptions();
    stepSeconds(7);
    ASSERT_EQ(factory().getCurrentTutorial()->getTutorialName(), "donuts");
    EXPECT_TRUE(factory().isLockCamera());

    factory().tutorialWorkerHasBeenFeed();
    EXPECT_FALSE(factory().isLockCamera());
    // A name that no action has must not stall the queue: the postponed lesson still gets its
    // turn.
    factory().performTutorialActionByName("somethingUnknown");
    stepSeconds(7); // Notices leave some time to play.
    ASSERT_NE(factory().getCurrentTutorial(), nullptr);
    EXPECT_EQ(factory().getCurrentTutorial()->getTutorialName(), "carOptions");
}

TEST_F(QuestsTest, SomeLevelsBringOffers) {
    const auto offersAfter = [](int level) {
        player().setGeneralPlayerLevel(level);
        // Emptied for each level, so the returned names are only those that this level has
        // brought.
        EventManager::get()->getAllCustomEvent()->removeAllObjects();
        player().displayLevelUp();
        stepFrames(2);
        // The cast to a reference throws if something other than the level-up screen is on top, so
        // the test can't go on with the wrong layer.
        dynamic_cast<LevelUpLayer&>(*GxDirector::get()->getRunningScene()->getChildAt(0)).exitMenu();
        stepFrames(2);
        std::string names;
        for (const RHDict event : GxForeach<GxDictionary>(EventManager::get()->getAllCustomEvent()))
            names += event.getString("eventIdentifier") + " ";
        return names;
    };
    // Marked as finished beforehand, so that these hints don't come up at the levels visited
    // below.
    for (const char* hint : {"rate5Stars", "followTwitter", "firstBuilding"})
        player().finishTutorial(hint);
    EXPECT_EQ(offersAfter(4), "");
    EXPECT_EQ(offersAfter(6), "promoteReferralCode ");
    EXPECT_EQ(offersAfter(7), "");
    EXPECT_EQ(offersAfter(19), "amazingProgress ");
    EXPECT_EQ(offersAfter(44), "amazingProgress amazingProgress+ amazingProgress++ superDiscount2 ");
    EXPECT_EQ(offersAfter(66), "amazingProgress amazingProgress+ superDiscount3 ");
}

TEST_F(QuestsTest, APostedAchievementIsNotAskedAboutAgain) {
    AchievementChecker before;
    before.savePostedAchievement("first");
    before.savePostedAchievement("second");

    // A second object knows only what the first has stored, so this also shows that saving the
    // second name keeps the first.
    AchievementChecker checker;
    checker.loadCompletedAchievements();
    for (const char* name : {"first", "second", "third"})
        checker.registerSaveDataAchievement(name, [](const std::string&) { return true; });
    EXPECT_FALSE(checker.checkAchievementCompleted("first"));
    EXPECT_FALSE(checker.checkAchievementCompleted("second"));
    EXPECT_TRUE(checker.checkAchievementCompleted("third"));
}

} // namespace
