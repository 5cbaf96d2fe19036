/*
 * Sets up a player on a started Java machine and a temporary documents folder, then lets a test
 * kill and reload that player to see what reached the disk. The constructor does the work needed
 * once and ends in launch; restart is kill, a step of the clock, and launch again. The language is
 * kept in a static member because launch is static and needs it for every new player.
 */
#include "support/PlayerFixture.h"

#include "base/GxNotificationCenter.h"
#include "dino/DinoCommercialShopBuilder.h"
#include "dino/DinoPlayer.h"
#include "dino/DinoShopCardBuilder.h"
#include "files/GxFileUtils.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"
#include "support/Jvm.h"
#include "support/TestProcess.h"

PlayerFixture::PlayerFixture(const std::string& language) {
    language_ = language;
    Jvm::start();
    GxFileUtils::get()->setWritablePath(document(""));
    GxFileUtils::get()->setResourceRoot(resourceFolder());
    CommercialShopBuilder::initInstance<DinoCommercialShopBuilder>();
    ShopCardBuilder::initInstance<DinoShopCardBuilder>();
    launch();
    GxDirector::get()->stepFrame(0); // The first frame takes no time.
}

RHDict PlayerFixture::record(std::initializer_list<std::pair<const char*, std::string>> texts) {
    const RHDict result = RHDict::create();
    for (const auto& [key, text] : texts)
        result.setString(key, text);
    return result;
}

std::string PlayerFixture::document(const std::string& name) {
    return temporaryFolder() + "documents/" + name;
}

GxDictionary* PlayerFixture::saved(const std::string& name) {
    DiskDataManager::waitForWrites();
    return DiskDataManager::createWithContentsOfEncryptedFile(document(name));
}

void PlayerFixture::play(int seconds) {
    // A count of zero or less plays nothing. The clock moves before the frame, so code run by the
    // frame already sees the new second.
    while (seconds-- > 0) {
        Jvm::advance(1);
        GxDirector::get()->stepFrame(1);
    }
}

void PlayerFixture::restart(double secondsAway) {
    kill();
    Jvm::advance(secondsAway);
    launch();
}

void PlayerFixture::kill() {
    // Writes the player has already asked for still reach the disk, so launch can't read a
    // half-finished state.
    DiskDataManager::waitForWrites();
    player().cleanup();
    GxNotificationCenter::get()->removeAllObservers(Player::get());
}

void PlayerFixture::launch() {
    Player::initInstance<DinoPlayer>();
    player().setLanguage(language_);
    GxFileUtils::get()->setSearchPaths({language_});
    DiskDataManager::createInstance();
    player().init();
    player().loadGameData();
    player().setFrontRoomNode(GxNode::create()); // Restored shops need somewhere to stand.

    // What the factory scene does with the player when it is set up.
    if (player().saveFileExist()) {
        player().loadAllData();
        player().checkLastTimeYouPlayed();
    } else {
        // Without a save there is nothing to load, so the player is marked as loaded by hand.
        player().setPlayerLoaded(true);
        player().updateTimeSinceBoot();
    }
    player().setStartUpComplete(true);
}
