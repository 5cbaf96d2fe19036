/*
 * Builds the battle scene, leads it from wave to wave and takes it down. init sets up the nodes
 * and passes the dictionary to useBattleDic, which loads both teams and starts the intro; when a
 * banner has gone, checkIfStartUpMessage shows the wave's message and brings in the panel.
 * loadNextWave swaps the monsters or, after the last wave, draws the reward. currentWave_ selects
 * the record that getWave reads, and so decides the monsters, titles, sky and arena. exitMenu ends
 * it all and returns to the scene below.
 */
#include "battle/Battle.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "factory/HUDLayer.h"
#include "factory/JumpingIcon.h"
#include "factory/Sky.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

namespace {

constexpr int kTagInScene = 100;
/// Everything else on the screen is asked first.
constexpr int kTouchPriority = 1000;
constexpr float kSecondsBetweenPictureChecks = 3;
constexpr float kSecondsOfArenaFade = 1.5f;

} // namespace

GxScene* Battle::scene(const RHDict& battle) {
    GxScene* scene = GxScene::create();
    scene->addChild(create(battle), 0, kTagInScene);
    return scene;
}

Battle* Battle::create(const RHDict& battle) {
    return gxCreate<Battle>(battle);
}

Battle::Battle() : MenuScreen(kTouchPriority) {}

Battle::~Battle() = default;

bool Battle::init(const RHDict& battle) {
    Player* player = Player::get();
    hudLayer_ = addAt(this, HUDLayer::create(GxLayer::create(), "BattleScene"), {0, 0})
                    .z(1000)
                    .tag(HUDLayer::kTag)
                    .visible(false);
    randomNumber_ = static_cast<float>(gxRandomBelow(100));
    GxAudio::get()->playMusic("447359_DarkTidings.mp3");
    winSize_ = screenSize();
    onlineEventWindow_ = player->getCurrentOnlineEventWindow();
    player->setCurrentBattleScene(this);

    // The order matters from here: drawLoading hangs the arena on cameraNode_ and the fighters'
    // node on the arena, and useBattleDic then needs both of them and interfaceNode_.
    cameraNode_ = addAt(this, GxNode::create(), {0, 0});
    interfaceNode_ = addAt(this, GxNode::create(), {0, 0}).z(10);
    loadPaidRevivals();
    drawLoading();
    useBattleDic(battle);
    return true;
}

void Battle::drawLoading() {
    gxLog("LOADING");
    addColoredText(cameraNode_, GxLocalize("lbl_battle_title_battle_mode"), 16, ofScreen(0.5f, 1.2f), 500,
                   {kGxWhite, /*shadow*/ false});
    // The camera starts 100 too low and rises into place within a second, which carries the title
    // out of sight: on a screen 320 high it stands at 384 - 100 = 284 first and ends at 384, above
    // the edge.
    cameraNode_->setPosition({0, -100});
    cameraNode_->runAction(GxMoveTo::create(1, {0, 0}));
    makeBackground();
}

void Battle::makeBackground() {
    if (Sky* sky = Sky::create()) {
        const float lift = (winSize_.height - sky->getSkySize().height * sky->getScale()) / 2;
        sky_ = addAt(this, sky, ofScreen(0.5f, 0.5f) + GxPoint(0, lift)).z(-2);
    }
    GxSprite* arena = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty("arenaLab.png"));
    // The arena is fitted to the width of the screen: a picture 960 wide on a screen of 480 gets
    // scale 0.5, and its foot stands at 42 * 0.5 = 21. The lower limit of 1 avoids a division by
    // zero when the picture is empty.
    const float scale = winSize_.width / std::max(arena->getContentSize().width, 1.0f);
    background_ = addAt(cameraNode_, arena, {winSize_.width / 2, 42 * scale}).anchor(0.5f, 0).scale(scale).z(-10000);
    // As a child of the arena this node shares its scale and position, and so do the fighters on
    // it.
    battleNode_ = addAt(background_, GxNode::create(), {50, -60.000004f * scale});
}

void Battle::useBattleDic(const RHDict& battle) {
    battleDic_ = battle;
    loadBattleDic();
    if (!battleDic_.hasObject("dungeonID"))
        return;
    GameManager::get()->logGameEvent(
        "DUNGEON_START", {{"dungeonID", gxFormat("%s_%i", battleDic_.getString("dungeonID").c_str(), getStarCount())}});
}

void Battle::loadBattleDic() {
    loadSupportCar(kTeamA, battleDic_.getDictionary("carSupport"));
    loadTeam(kTeamA, battleDic_.getArray("teamA"));
    addWorkers(WorkerManager::get()->getBattleTeamArray());
    loadSupportCar(kTeamB, getWave().getDictionary("carSupport"));
    loadTeam(kTeamB, getWave().getArray("teamB"));

    drawInterface();
    // The panel waits below its place, hidden, until checkIfStartUpMessage schedules its return.
    interfaceNode_->setPosition({0, -70 * background_->getScale()});
    hideInterface();
    drawIntro();
    checkIfNeedToChangeBackground();
}

void Battle::exitMenu() {
    // A second call must not get through, since it would pop another scene.
    if (std::exchange(closed_, true))
        return;
    // Popping the scene may drop the last reference to the battle, while the lines after it still
    // use its members.
    const GxPointer<Battle> keptAlive = this;
    useUpRevivals();
    touchCapture_.release();
    unscheduleAllSelectors();
    if (hudLayer_)
        hudLayer_->exitMenu();
    selectedTarget_ = nullptr;
    JumpingIcon::collectAllOn(battleNode_); // What the monsters have dropped.
    dismiss(teamA_);
    dismiss(teamB_);
    stopAllActions();
    removeAllChildren();
    locker_.unlock();
    GxDirector::get()->popScene();

    if (onlineEventWindow_ && onlineEventWindow_->getParent()) {
        onlineEventWindow_->becomeCurrent();
        onlineEventWindow_->drawBody();
    }
    Player::get()->setCurrentBattleScene(nullptr);
    EventManager::get()->checkAllEventDrivenAction();
    GxAudio::get()->stopMusic();
}

float Battle::getCurrentRandomNumber() const {
    gxLog("battle random number %f", randomNumber_);
    return randomNumber_;
}

// The key is "stars" and the identifier without its first two characters: "ab12" gives "stars12".
// The limit on the start keeps substr from throwing for a shorter identifier, which gives plain
// "stars".
int Battle::getStarCount() const {
    const std::string dungeon = battleDic_.getString("dungeonID");
    const std::string key = "stars" + dungeon.substr(std::min<std::size_t>(2, dungeon.size()));
    gxLog("-> %s", key.c_str());
    return RHDict(EventManager::get()->getVariableForEventIdentifier("dungeonMenu")).getInt(key);
}

// Waves

RHDict Battle::getWave() const {
    // Valid only while currentWave_ is below getWaveCount(); after the last wave the two are
    // equal.
    return battleDic_.getArrayEx("enemyWave").getDictionaryAt(currentWave_);
}

int Battle::getWaveCount() const {
    return battleDic_.getArrayEx("enemyWave").count();
}

void Battle::drawIntro() {
    const std::string title = getWave().getLocalizedString("title");
    HDLabelTTF* banner = showBanner(title.empty() ? GxLocalize("lbl_battle_title_super_battle") : title, {400, 100}, 24,
                                    GxEase::bounceOut(GxScaleTo::create(0.5f, 1)), &Battle::checkIfStartUpMessage);
    banner->setPosition(ofScreen(0.5f, 0.7f));
    banner->setScale(0);
    drawCurrentProgress();
}

void Battle::checkIfStartUpMessage() {
    const RHDict wave = getWave();
    if (wave.hasObject("messageToDisplay"))
        EventManager::get()->displayCustomEventByName("messageToDisplay", wave, "body");
    if (wave.hasObject("consequence"))
        EventManager::get()->applyConsequence(wave.getDictionary("consequence"));
    scheduleOnce(&Battle::unHideInterface, 2);
}

void Battle::loadNextWave() {
    battleOver_ = false;
    // Indices start at 0, so with three waves the third call raises currentWave_ to 3 and leads to
    // the reward. The banner adds 1, and the wave at index 1 is announced as number 2.
    if (++currentWave_ >= getWaveCount()) {
        drawRewardScene();
        drawCurrentProgress();
        return;
    }
    scheduleOnce(&Battle::unHideInterface, 3);
    const RHDict wave = getWave();
    const std::string title = wave.getLocalizedString("title");
    dropBanner(title.empty() ? gxFormatText(GxLocalize("lbl_battle_wave_number"), currentWave_ + 1) : title, {500, 50},
               32, &Battle::checkIfStartUpMessage);

    dropTarget();
    dismiss(teamB_);
    gxLog("[teamB count] %i", static_cast<int>(teamB_.size()));
    loadTeam(kTeamB, wave.getArray("teamB"));
    eraseCarB();
    loadSupportCar(kTeamB, wave.getDictionary("carSupport"));
    checkIfNeedToChangeBackground();
    drawCurrentProgress();
}

// Also runs as its own timer: while the picture isn't on the disk it asks for it and looks again
// every three seconds. Each look reads the current wave afresh, so a check that began in one wave
// may finish with the arena of the next.
void Battle::checkIfNeedToChangeBackground() {
    gxLog("checkIfNeedToChangeBackground");
    if (currentWave_ >= getWaveCount())
        return;
    const RHDict wave = getWave();
    if (sky_ && !wave.getString("skyColor").empty())
        sky_->changeSkyColor(wave.getColor3B("skyColor", kGxBlack));
    const std::string arena = wave.getString("arenaGFX");
    gxLog("arenaGFX %s, currentWave %i", arena.c_str(), currentWave_);
    if (!gxIsPlainPath(arena))
        return;
    if (!DiskDataManager::isFileAvailable(arena)) {
        gxLog("arenaGFX %s is NOT Available", arena.c_str());
        Player::get()->getOnlineSprite(arena)->cleanup(); // Only for the download.
        schedule(&Battle::checkIfNeedToChangeBackground, kSecondsBetweenPictureChecks);
        return;
    }
    gxLog("arenaGFX %s is Available", arena.c_str());
    unschedule(&Battle::checkIfNeedToChangeBackground);
    discard(nextBackground_);
    // The negative z puts the new picture behind the arena, where it shows through as the old one
    // fades.
    nextBackground_ = addAt(background_, Player::get()->getOnlineSprite(arena), {0, 0}).anchor(0, 0).z(-100);
    // The first wave has nothing to fade from and changes at once. Later ones fade for 1.5
    // seconds, and the texture is exchanged after 2, when the fade is over.
    if (currentWave_ == 0)
        return changeBgTexture();
    nextBackground_->runAction(GxFadeIn::create(kSecondsOfArenaFade));
    background_->runAction(GxFadeOut::create(kSecondsOfArenaFade));
    gxAfter(background_, 2, [this] { changeBgTexture(); });
}

// Only the texture changes hands. The arena's node has to stay, because battleNode_ with all the
// fighters hangs on it. Its opacity is set back, as the fade has left it at zero.
void Battle::changeBgTexture() {
    if (nextBackground_)
        background_->setTexture(nextBackground_->getTexture());
    background_->setOpacity(255);
    discard(nextBackground_);
}
