/*
 * Shows quest messages as a banner across the HUD: a band, a title that slides through from left
 * to right, and a subtitle with an icon. The title's action sequence is the clock of the whole
 * banner, and its last step removes the root with all that hangs on it and then calls the caller
 * back. announce() serves starts and failures, while celebrate() serves finished quests and stages
 * and adds reward, light and sound. Tags on the roots let later calls find banners that are still
 * up, so that two don't show the same things twice.
 */
#include "factory/HUDLayer.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "events/EventManager.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr GxColor3B kBandColor{38, 120, 200};
constexpr GxColor3B kFailureColor{224, 62, 70};
constexpr int kAnnouncementTag = 3495;
constexpr int kCelebrationTag = 3496;
constexpr float kSlideSeconds = 0.6f;

/// A band across the screen. Its title bounces in, stays a while, and takes the rest along when it leaves.
struct Banner {
    // A Banner is only a handle. Its nodes belong to the HUD's tree and live on after it goes out
    // of scope, until the title's sequence has run.
    Banner(GxNode* hud, const std::string& titleText, float seconds, std::function<void()> onDone) {
        root = addAt(hud, GxNode::create(), {0, 0});
        band = addBand(root, {screenSize().width, 48}, kBandColor, ofScreen(0.5f, 0.5f)).z(-1);
        for (float edge : {0.0f, 1.0f})
            addBand(band, {screenSize().width, 2}, kBrightGold, ofParent(0.5f, edge));
        // The title starts half a screen width outside the left edge, and the sequence below takes
        // it a full width past the right one, so it enters and leaves out of sight.
        title = addLabel(root, titleText, 16, ofScreen(-0.5f, 0.5f))
                    .scale(2)
                    .shrinkToWidth(screenSize().width * 0.8f)
                    .shadow({1, -1}, 200);
        // The root is captured by value, not through this: the Banner object is long gone when the
        // sequence ends.
        const auto end = [root = root, onDone] {
            HUDLayer::killObject(root);
            if (onDone)
                onDone();
        };
        // The stay lies between two slides of 0.6 seconds, so an announcement of 3.5 seconds lasts
        // 4.7 in all and a celebration of 2.5 lasts 3.7.
        title->runAction(GxSequence::create(
            {GxEase::elasticOut(GxMoveTo::create(kSlideSeconds, ofScreen(0.5f, 0.5f))), GxDelay::create(seconds),
             GxEase::in(GxMoveTo::create(kSlideSeconds, ofScreen(2, 0.5f)), 2), GxCallLambda::create(end)}));
    }

    void addSubtitle(const std::string& text, GxSprite* icon) const {
        // The right end is fixed at 0.9 of the width, so a longer text grows to the left. The icon
        // is a child of the label and stays 15 points before its start.
        GxNode* label = addEdgedLabel(root, text, 16, ofScreen(0.9f, 0.38f)).anchor(1, 0.5f).z(10);
        addAt(label, icon, ofParent(0, 0.5f) + GxPoint{-15, 0});
    }

    GxNode* root;
    GxSprite* band;
    GxNode* title;
};

Banner announce(GxNode* hud, const std::string& title, const std::string& text, GxSprite* icon,
                std::function<void()> onDone = {}) {
    // Two would write over each other, as when a campaign's start fails a quest. The hidden one still runs to its end.
    for (GxNode* earlier : hud->getChildren()) {
        // Hiding leaves the actions running, so the earlier banner's onDone is still called;
        // removing the node would lose it.
        if (earlier->getTag() == kAnnouncementTag)
            earlier->setVisible(false);
    }
    const Banner banner(hud, title, 3.5f, std::move(onDone));
    banner.root->setTag(kAnnouncementTag);
    GxSpriteExt::makeShadowSprite(banner.band)->setPosition({3, -3});
    banner.addSubtitle(text, icon);
    // The stars are children of the title, 10 points beyond its ends, and so travel with it. At 45
    // degrees a second they turn once in 8 seconds.
    for (const Place& place : {ofParent(0, 0.5f) + GxPoint{-10, 0}, ofParent(1, 0.5f) + GxPoint{10, 0}})
        addSprite(banner.title, "stars2.png", place)
            .scale(0.25f)
            .color({240, 200, 0})
            .run(GxRepeatForever::create(GxRotateBy::create(1, 45)));
    return banner;
}

void celebrate(GxNode* hud, const std::string& title, GxPoint rewardPlace) {
    // This has to be asked before the new root gets the tag, or it would find itself.
    const bool isFirst = !hud->getChildByTag(kCelebrationTag); // A campaign's stage also ends a quest.
    const QuestManager* quests = QuestManager::get();
    const Banner banner(hud, title, 2.5f, {});
    banner.root->setTag(kCelebrationTag);
    banner.addSubtitle(quests->getLocalizedCurrentQuestName(), quests->getCurrentQuestIcon());
    // A second celebration shows its title and quest name only; reward, light, dark background and
    // sounds are already there from the first.
    if (!isFirst)
        return;
    if (const Quest quest = quests->getCurrentQuestData(); !quest.hasObject(Quest::kIsFriendRequest))
        addAt(banner.root, EventManager::get()->getAllLabelForRessourcesConsequence(quest.getConsequence()),
              rewardPlace)
            .scale(2)
            .z(-1);
    Player::get()->makeRayOfLight2ForSprite(banner.band);
    // At -2 the background lies behind the band, which is at -1.
    banner.root->addChild(GxSpriteExt::createDarkBackground(), -2);
    GxAudio::get()->playEffect("xpcollectsound.mp3");
    GxAudio::get()->playEffect("winSound.mp3");
}

} // namespace

void HUDLayer::drawMissionAccepted(const std::string& title, const std::string& text, GxSprite* icon,
                                   std::function<void()> onDone) {
    GxAudio::get()->playEffect("questSound.mp3");
    announce(this, title, text, icon, std::move(onDone));
}

void HUDLayer::missionAccepted() {
    const std::string name = QuestManager::get()->getLocalizedCurrentQuestName();
    // An empty name is replaced by a space, so the subtitle is never made from an empty text.
    drawMissionAccepted(GxLocalize("lbl_hud_quest_started"), name.empty() ? " " : name,
                        QuestManager::get()->getCurrentQuestIcon());
}

void HUDLayer::missionFailed() {
    const QuestManager* quests = QuestManager::get();
    GxAudio::get()->playEffect("loseSound.mp3");
    const Banner banner = announce(this, GxLocalize("lbl_hud_quest_failed"), quests->getLocalizedCurrentQuestName(),
                                   quests->getCurrentQuestIcon());
    // The band blinks between the failure colour and its own, so this needs the banner that
    // announce() returns.
    GxSpriteExt::makeSpriteBlink(banner.band, kFailureColor, kBandColor, 3, 0.2f);
}

void HUDLayer::missionCompleted() {
    celebrate(this, GxLocalize("lbl_hud_quest_finished"), ofScreen(0.75f, 0.45f));
}

void HUDLayer::stageCompleted() {
    celebrate(this, GxLocalize("lbl_hud_stage_finished"), ofScreen(0.75f, 0.5f));
}

bool HUDLayer::isCelebrating() const {
    // Covers all banners made here, also an announcement that a later one has hidden, since it
    // keeps its tag until it is removed.
    return getChildByTag(kCelebrationTag) || getChildByTag(kAnnouncementTag);
}

void HUDLayer::killObject(GxNode* node) {
    Player::get()->killSprite(node);
}
