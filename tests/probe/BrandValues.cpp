// The brand: its reports, its editor, the news, the fans and their map.

#include "PlayGift.h"
#include "PlayValue.h"
#include "brand/BrandDetailsBox.h"
#include "brand/BrandManager.h"
#include "brand/NewsReportTV.h"
#include "brand/ReputationManager.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "worldmap/WorldMapLayer.h"

namespace {

const PlayValue blots("blots", [] { return ReputationManager::get()->getAllSpot().size(); });
const PlayValue fansOnMap("fansOnMap", [] { return ReputationManager::get()->getLastUpdatedGeneralReputation(); });

const PlayGift fans("fans", [](int count) { ReputationManager::get()->setGeneralReputation(count); });
const PlayGift report("report", [] { BrandManager::get()->makeCurrentBrandReport(); });
const PlayGift pastMonths("pastMonths", [](int count) {
    for (int month = 0; month < count; ++month)
        BrandManager::get()->buildNewBrandReport();
});
const PlayGift news("news", [] { GxDirector::get()->getRunningScene()->addChild(NewsReportTV::create(), 100); });
const PlayGift editor("brandEditor",
                      [] { GxDirector::get()->getRunningScene()->addChild(BrandDetailsBox::create(), 100); });
const PlayGift map("worldMap", [] { GxDirector::get()->pushScene(WorldMapLayer::scene()); });

} // namespace
