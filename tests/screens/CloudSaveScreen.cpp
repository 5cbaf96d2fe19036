// The real game for the backend user of the setting `user`, with buttons over the factory. "Backup" does what the
// options screen's cloud icon does, which only a login brings up.

#include "S3/GxCloud.h"
#include "app/StartUpLayer.h"
#include "base/GxSettings.h"
#include "player/CloudFolder.h"
#include "player/Player.h"
#include "probe/PlayValue.h"
#include "probe/TestScreen.h"
#include "scene/GxDirector.h"
#include "scene/GxScheduler.h"
#include "screens/LoadedGame.h"
#include "screens/TestButton.h"
#include "services/GameManager.h"
#include "ui/EventPrompt.h"

namespace {

/// Outlives the scenes, since a restore replaces the factory.
class CloudSaveButtons : public GxNode {
public:
    bool init() override {
        loadGameWithoutFactory();
        GameManager::get()->setCurrentUserId(GxSettings::get("user"));
        GxScheduler::get()->schedule(this, &CloudSaveButtons::followScene);
        return true;
    }

private:
    static constexpr int kPanelTag = 9000;

    void followScene() {
        GxScene* scene = GxDirector::get()->getRunningScene();
        if (scene && scene == Player::get()->getGameScene() && !scene->getChildByTag(kPanelTag))
            scene->addChild(createPanel(), 1, kPanelTag);
    }

    GxNode* createPanel() {
        GxNode* panel = GxNode::create();
        TestButton::add(panel, "Backup", {40, 220}, EventPrompt::compareWithCloudSave);
        // The two halves of a restore, for cutting the line between them.
        TestButton::add(panel, "List", {40, 180}, [this] {
            GxCloud::createDir(GxCloud::saveBucket())
                ->updateFilesListAsync(CloudFolder::ofPlayer(),
                                       [this](GxArray* files, GxCloudError*) { files_ = files; });
        });
        TestButton::add(panel, "Fetch", {40, 140}, [this] { Player::get()->finishedDownListOfSaveFile(files_); });
        return panel;
    }

    GxPointer<GxArray> files_;
};

const TestScreen screen("CloudSave", [] {
    gxCreate<CloudSaveButtons>();
    return gxCreate<StartUpLayer>();
});
const PlayValue cardCount("mysteryCards", [] { return Player::get()->getNumberOfUnrevealedMysteryCard(); });

} // namespace
