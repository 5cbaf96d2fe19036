/*
 * Puts the truck that collects a quest's products on the factory floor, in two pieces with room
 * between them for a product. A product that reaches it goes through loadCar, which shakes the
 * truck and a second later has checkCar decide. If the quest still needs that model, the product
 * is erased and counted by the quest manager, and otherwise it is sent on. The back piece belongs
 * to the floor and not to the truck, so exitZone removes it separately.
 */
#include "quests/QuestTruck.h"

#include "campaigns/CampaignManager.h"
#include "ext/GxThreadExecutor.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "products/Car.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "ui/Layout.h"

namespace {

constexpr const char* kPicture = "truckQuest.png";
constexpr GxRect kBackPart{0, 0, 48, 65};
// Begins at 48, where the back part ends.
constexpr GxRect kFrontPart{48, 0, 138, 65};
constexpr int kBackZ = 1;
constexpr int kFrontZ = 1500;
constexpr float kLoadingSeconds = 1;
constexpr std::size_t kLongName = 11;
constexpr float kPaintedWidth = 74;

} // namespace

QuestTruck* QuestTruck::create(GxDictionary* quest) {
    return gxCreate<QuestTruck>(quest);
}

// Without a shop it is 0, which puts the truck at 0 / 2 + 60 = 60; a first shop at 200 puts it at
// 160.
float QuestTruck::getFirstShopX() {
    const GxNode* shop = Player::get()->getCommercialShopLine()->at<GxNode>(0);
    return shop ? shop->getPosition().x : 0;
}

bool QuestTruck::init(GxDictionary* quest) {
    frontSprite_ = addAt(this, GxSprite::createOrEmpty(kPicture, kFrontPart), {0, 0});
    frontSprite_->setVertexZ(5);
    // Has to be set before the painting, which reads the name and the line from it.
    questData_ = quest;
    customizeTruckForQuest();

    if (GxNode* floor = Player::get()->getWorldNode()) {
        addAt(floor, this, {getFirstShopX() / 2 + 60, -30}).z(kFrontZ);
        backSprite_ =
            addAt(floor, GxSprite::createOrEmpty(kPicture, kBackPart), getPosition() - GxPoint{90, 0}).z(kBackZ);
    }
    return true;
}

void QuestTruck::customizeTruckForQuest() {
    std::string name = Quest(questData_).getName();
    // A quest without a name borrows the campaign's title, where "none" means that there isn't
    // one. With neither, the truck stays unpainted.
    if (name.empty() && CampaignManager::get()->getCampaignTitle() != "none")
        name = CampaignManager::get()->getCampaignTitle();
    if (name.empty())
        return;
    // A name of 10 bytes gets size 16 and one of 11 gets size 12, before both are shrunk to the
    // painted width if need be.
    addLabel(frontSprite_, name, name.size() < kLongName ? 16 : 12, ofParent(0.3f, 0.6f) + GxPoint{0, -3})
        .scale(0.5f)
        .shrinkToWidth(kPaintedWidth)
        .color({226, 65, 79})
        .shadow({1, -1}, 50);
    addLabel(frontSprite_, questData_.getLocalizedString("truckLine"), 8, ofParent(0.3f, 0.45f) + GxPoint{0, -5})
        .scale(0.5f)
        .shrinkToWidth(kPaintedWidth)
        .color({0, 159, 211});
}

void QuestTruck::loadCar(Car* product) {
    Player::get()->shakeSprite(frontSprite_, 2);
    Player::get()->shakeSprite(backSprite_, 2);
    // Not an action of the truck's, which may leave meanwhile.
    const auto count = [truck = GxPointer<QuestTruck>(this), product = GxWeakRef<Car>(product)] {
        truck->checkCar(product);
    };
    GxThreadExecutor::get()->runOnMainThread(count, kLoadingSeconds);
}

void QuestTruck::checkCar(Car* product) {
    if (!product)
        return;
    QuestManager* quests = QuestManager::get();
    // Read now, because the product is erased before its delivery is counted.
    const int model = product->getCarToBuild();
    // Another may have been the last that it needed.
    if (quests->getCurrentQuestTruck() != this ||
        !quests->checkIfIsQuestItemForConditionType(OBJECTIVE_TYPE::ProductsOfModel, model))
        return product->goToTruck(); // Which finds the way to the paddock, if no other truck wants it.
    product->leaveLine();
    product->eraseObject();
    // Can finish the quest, so it comes after the product has left the line.
    quests->checkQuestConditionForType(OBJECTIVE_TYPE::ProductsOfModel, model);
    saveAfterThisAction();
}

void QuestTruck::exitZone() {
    discard(backSprite_);
    // Comes last, as the floor may have held the last reference to the truck.
    removeFromParent();
}
