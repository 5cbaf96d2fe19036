/*
 * Shows a car that is still locked as a dark silhouette, with one plate for each condition that
 * unlocks it. drawBg ties every plate to its position in the list, and a tap makes
 * validateObjective read the condition at that position and open the place where it can be worked
 * on. A touch is judged when it begins: touchBeganOnControl_ then decides whether its end goes to
 * the controls or may close the window. eraseObject is the way out for this window alone, while
 * exitMenu also closes the shop and the album.
 */
#include "collection/CarIsLocked.h"

#include "base/GxText.h"
#include "collection/BreedingWindow.h"
#include "collection/CarDetailsBox.h"
#include "collection/CollectionLayer.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "factory/LayerBuilder.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "quests/ObjectiveType.h"
#include "quests/QuestManager.h"
#include "quests/TutorialMenu.h"
#include "scene/GxTouchDispatcher.h"
#include "services/GameManager.h"
#include "store/CarShopLayer.h"
#include "store/StoreCategory.h"
#include "ui/Plate.h"
#include "ui/ScrollingList.h"

#include <cmath>

namespace {

constexpr const char* kTutorial = "carIsLocked";
// Below this player level, a tap on an objective of type Model does nothing.
constexpr int kLevelForBreeding = 2;
constexpr int kResearchesToChoose = 1;
constexpr int kFriendsToChoose = 3;

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

// The stored number is cast unchecked; one that matches no case ends in the default branch of
// validateObjective, where the tap has no effect.
OBJECTIVE_TYPE typeOf(const RHDict& objective) {
    return OBJECTIVE_TYPE(objective.getInt("ObjectiveType"));
}

} // namespace

CarIsLocked* CarIsLocked::create(int carIndex) {
    return gxCreate<CarIsLocked>(carIndex);
}

bool CarIsLocked::init(int carIndex) {
    carIndex_ = carIndex;
    drawBg();
    Player* player = Player::get();
    // Unlike CarDetailsBox, this window also holds back its tutorial while another one is running.
    if (!player->isTutorialFinished(kTutorial) && !player->isRunningTutorial())
        player->addPopupWindowDelayed(TutorialMenu::create(kTutorial, 0, this), 1);
    return true;
}

void CarIsLocked::drawBg() {
    dialog_ = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f) + GxPoint(0, 8)).scale(2).softShadow().z(1);
    addSprite(dialog_, "modelShowcase.png", ofParent(0.5f, 0.56f)).anchor(0.5f, 0);
    addLabel(dialog_, gxFormat("%s %i", GxLocalize("title_mystery_car").c_str(), carIndex_), 16, ofParent(0.5f, 0.9f))
        .scale(0.5f);
    const int color = catalogue().getMenuColorIndexForCarIndex(carIndex_);
    // Painted black and half transparent, the car's own picture gives away no more than its
    // outline.
    GxSprite* silhouette =
        addAt(dialog_, CarRenderer::get()->renderAvatarOfCar(nullptr, carIndex_, color, false, false),
              ofParent(0.5f, 0.7f))
            .scale(0.5f)
            .color(kGxBlack)
            .opacity(120);
    addLabel(silhouette, "?", 24, centered());
    addLabel(dialog_, GxLocalize("lbl_car_details_how_to_unlock_it"), 8, ofParent(0.05f, 0.5f))
        .anchor(0, 0.5f)
        .scale(0.5f)
        .color({187, 245, 255});
    taps_.add(addFrameButton(dialog_, "greenButton.png", GxLocalize("btn_ok"), 16, ofParent(0.5f, 0) + GxPoint(0, 3))
                  .scale(0.5f),
              &CarIsLocked::eraseObject);

    // A plate's tap keeps only the position, not the condition, so the order of this list must not
    // change while the window is open. Without conditions, no plates are drawn.
    const RHArray objectives = catalogue().getConditionForCarIndex(carIndex_);
    for (int position = 0; position < objectives.count(); ++position) {
        taps_
            .add(makeObjectiveBoxForDic(objectives.getDictionaryAt(position), position, objectives.count()),
                 [this, position] { validateObjective(position); })
            .withoutPress(); // A plate's picture is drawn in parts.
    }
}

// The rows are 9 high and stand 10 apart, counted downwards from 0.4 of the dialog's height; more
// than three start 2 higher to make room for the last. In a dialog 100 high, three rows lie at 40,
// 30 and 20, four at 42, 32, 22 and 12.
GxSprite* CarIsLocked::makeObjectiveBoxForDic(const RHDict& objective, int position, int count) {
    const GxSize dialog = dialog_->getContentSize();
    const float y = std::floor(0.4f * dialog.height - 10 * position + (count > 3 ? 2 : 0));
    const auto bar = addPlate(dialog_, {0.9f * dialog.width, 9}, kGxWhite, {dialog.width / 2, y}).z(1);
    const auto wording = addAt(bar, QuestManager::get()->getStringForObjectiveDic(objective), {3, 4.5f})
                             .anchor(0, 0.5f)
                             .scale(0.5f)
                             .shrinkToWidth(bar->getContentSize().width - 4)
                             .color({51, 48, 68});
    // Only this type gets a count at the right end, such as 3/10 for three cars built out of ten.
    // The tag lets the label be found again among the plate's children.
    if (typeOf(objective) == OBJECTIVE_TYPE::ProductsOfModel) {
        const int built = catalogue().getNumberOfCarBuilt(objective.getInt("ObjectiveObjectIndex"));
        addLabel(bar, gxFormatText("%'i/%'i", built, objective.getInt("ObjectiveAmount")), 8,
                 ofParent(1, 0.5f) + GxPoint(-2, 0))
            .anchor(1, 0.5f)
            .scale(0.5f)
            .color({90, 100, 120})
            .tag(kProgressTag);
    }
    // Completion only greys the plate. drawBg registers it for taps like the others, so it still
    // leads somewhere.
    if (objective.getInt("ObjectiveIsComplete") == 1) {
        bar.color({100, 100, 100}).opacity(200);
        wording.color({200, 200, 200});
    }
    return bar;
}

// Where the objectives lead

void CarIsLocked::validateObjective(int position) {
    Player* player = Player::get();
    // Read anew from the catalogue on each tap, by the position that drawBg gave to the plate.
    const RHDict objective = RHArray(catalogue().getConditionForCarIndex(carIndex_)).getDictionaryAt(position);
    switch (typeOf(objective)) {
    case OBJECTIVE_TYPE::ProductsOfModel:
        // The objective names another model, so the window that opens is about that one and not
        // about carIndex_.
        return showModel(objective.getInt("ObjectiveObjectIndex"));
    case OBJECTIVE_TYPE::Model:
        if (player->getGeneralPlayerLevel() >= kLevelForBreeding)
            player->addPopupWindow(BreedingWindow::create(), 0);
        return;
    case OBJECTIVE_TYPE::Research:
        return player->addPopupWindow(ScrollingList::create("Research", kResearchesToChoose, this), 0);
    case OBJECTIVE_TYPE::ShopBuilding:
        return player->openShopOnCategory(kBuildingsCategory);
    case OBJECTIVE_TYPE::MysteryCard:
    case OBJECTIVE_TYPE::AmberParts:
    case OBJECTIVE_TYPE::BoneParts:
    case OBJECTIVE_TYPE::DnaParts:
    case OBJECTIVE_TYPE::EggParts:
        // Mystery cards and the four kinds of parts share one shop category.
        return player->openShopOnCategory(kMysteryCardsCategory);
    case OBJECTIVE_TYPE::RaceStake1:
    case OBJECTIVE_TYPE::RaceStake2:
        // Choosing friends needs a user id; without one, the tap is ignored.
        if (!GameManager::get()->getCurrentUserId().empty())
            player->addPopupWindow(ScrollingList::create("Friends", kFriendsToChoose, this), 0);
        return;
    case OBJECTIVE_TYPE::Referrals:
        return GameManager::get()->displayReferalCode();
    case OBJECTIVE_TYPE::OnlineVictories:
        return player->displayGrandPrix();
    default:
        return;
    }
}

void CarIsLocked::showModel(int carIndex) {
    // Being locked isn't enough: a model of which at least one car was built shows its details
    // even while it is locked.
    const bool isUnknown = catalogue().isCarIndexLocked(carIndex) && catalogue().getNumberOfCarBuilt(carIndex) == 0;
    if (GxNode* window = isUnknown ? LayerBuilder::get()->createCarIsLocked(carIndex) : CarDetailsBox::create(carIndex))
        addChild(window, 100);
}

// Touches and closing

bool CarIsLocked::onTouchBegan(const GxTouch& touch) {
    // During a press nothing counts as hit, and a second tap mustn't close the window under it.
    touchBeganOnControl_ = taps_.isHit(touch) || Player::get()->getForbidClicks();
    // Accepts touches beside the controls as well, since onTouchEnded needs them to close the
    // window. CarDetailsBox lets those go on instead.
    return acceptsTouches();
}

// Goes by where the touch began, not by where it ends: a press that started on a button and slid
// off it doesn't close the window. Neither does a drag, wherever it started. While clicks are
// forbidden, the flag is set for every touch, so that nothing closes then.
void CarIsLocked::onTouchEnded(const GxTouch& touch) {
    if (touchBeganOnControl_)
        taps_.tap(touch);
    else if (!GxTouchDispatcher::get()->isDrag())
        eraseObject();
}

// Keeps to the same two conditions as the touches, so the back key can't close the window while
// clicks are forbidden.
void CarIsLocked::keyBackClicked() {
    if (acceptsTouches() && !Player::get()->getForbidClicks())
        eraseObject();
}

// After eraseObject, nothing here uses the window's own members; shop and album are fetched from
// the player. Either may be null, when that scene isn't open.
void CarIsLocked::exitMenu() {
    eraseObject();
    if (CarShopLayer* store = Player::get()->getShopScene())
        store->exitMenu();
    if (CollectionLayer* album = Player::get()->getCollectionScene())
        album->exitMenu();
}

// The window hands itself to TutorialMenu as its delegate and so has to answer here, but it offers
// no actions and only logs the name.
void CarIsLocked::performTutorialActionByName(const std::string& action) {
    gxLog("CarIsLocked::performTutorialActionByName() does not support any action. Passed: %s", action.c_str());
}
