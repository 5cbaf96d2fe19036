/*
 * Builds the details window of one car model and switches it between the facts and the stage kits.
 * The steps of init depend on order: drawDialog fills carData_, stageKit_, dialog_ and facts_,
 * which the later steps read without checking. A tap on the upgrade button calls hideCarStats or
 * hideStageStats, depending on isInUpgrade_. Both views stay in the dialog once made and are
 * hidden by scaling their holder, facts_ or kits_, to 0. Since stageKit_ can rise while the kits
 * are shown, restoreCarStats writes the affected values anew on the way back.
 */
#include "collection/CarDetailsBox.h"

#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "quests/TutorialMenu.h"
#include "services/GameManager.h"
#include "ui/Plate.h"

#include <cmath>

namespace {

constexpr int kTouchPriority = -100000;
constexpr const char* kTutorial = "carDetails";
constexpr std::size_t kLongName = 13;
constexpr std::size_t kLongFuel = 7;

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

} // namespace

CarDetailsBox* CarDetailsBox::create(int carIndex) {
    return gxCreate<CarDetailsBox>(carIndex);
}

CarDetailsBox::CarDetailsBox() : PopupWindow(kTouchPriority) {}

// The icons on the window are collected before the base class closes it. The OK button comes here
// too, through eraseObject.
void CarDetailsBox::exitMenu() {
    JumpingIcon::collectAllOn(this);
    PopupWindow::exitMenu();
}

// Only drawDialog can make it fail, and it does so before anything is drawn, so no half-built
// window has to be cleared away.
bool CarDetailsBox::init(int carIndex) {
    if (!drawDialog(carIndex))
        return false;
    drawName();
    GxSprite* picture =
        CarRenderer::get()->renderAvatarOfCar(nullptr, carIndex, carData_.getInt("menuColorIndex"), false, false);
    setCarSprite(addAt(dialog_, picture, atHalves(1, 1.5f)).shadow({2, -2}).scale(0.5f).z(1));
    drawDescription(110);
    stageLabel_ = addLabel(dialog_, getStageText(), 8, atHalves(1.6f, 1.65f)).scale(0.5f).color(kStageColor);
    drawFacts();
    drawButtons();
    drawDarkBg();
    offerTutorial();
    return true;
}

// The picture

bool CarDetailsBox::drawDialog(int carIndex) {
    GameManager::get()->logNavigationEvent("CAR_DETAILS_MENU");
    carIndex_ = carIndex;
    carData_ = RHDict(catalogue().getCarData(carIndex)).copy();
    // The level of the kit in use; 0 means that no car of the model was built, which later leaves
    // the upgrade button grey and without a tap.
    stageKit_ = catalogue().getStageKitForCarIndex(carIndex);
    if (carData_.getLocalizedString("Name").empty()) {
        GX_ASSERT(false, "nameStr is empty, car title cannot be created");
        return false;
    }
    setPosition(ofScreen(0.5f, 0.5f));
    dialog_ = addSprite(this, "dialogBox1.png", {0, 16}).scale(2).softShadow().z(1);
    addSprite(dialog_, "modelShowcase.png", atHalves(1, 1.22f)).anchor(0.5f, 0);
    // The holder lies at the dialog's origin, so places from atHalves, which are counted in the
    // dialog, hold unchanged for its children. The same goes for kits_.
    facts_ = addAt(dialog_, GxNode::create(), {0, 0}).z(4);
    return true;
}

// Halves turn into fractions of the dialog: (1.5, 0) becomes (0.75, 0), three quarters along the
// bottom edge, where the OK button sits.
GxPoint CarDetailsBox::atHalves(float x, float y) const {
    return ofParent(x / 2, y / 2).within(*dialog_);
}

// The length is counted in bytes, not letters, so a name with accented or non-Latin letters in
// UTF-8 gets the smaller scale sooner. 12 bytes still give 0.5, 13 give 0.4.
HDLabelTTF* CarDetailsBox::drawName() {
    const std::string name = carData_.getLocalizedString("Name");
    return addLabel(dialog_, name, 16, atHalves(1, 1.88f)).scale(name.size() < kLongName ? 0.5f : 0.4f).z(2);
}

// The text is laid out at double size and then halved, so its line width is 1.9 times the plate's:
// a width of 110 gives 209, shown as 104.5, which leaves a narrow margin within the plate.
void CarDetailsBox::drawDescription(float width) {
    addPlate(facts_, {width, 21}, kPanelColor, atHalves(1, 1));
    addColoredText(facts_, carData_.getLocalizedString("Description"),
                   8 * Player::get()->getFontSizeMultiplier("Description"), atHalves(1, 1), std::floor(1.9f * width),
                   {kGxWhite, /*shadow*/ true, GxTextAlignment::Left})
        .scale(0.5f);
}

void CarDetailsBox::drawFacts() {
    const RHDict facts = carData_.getDictionaryEx("Performance");
    const std::string fuel = facts.getLocalizedString("fuel");
    performanceLabel_ =
        addFactRow(atHalves(0.3f, 0.7f), std::to_string(getPerformance(stageKit_)), "msg_hit_points_upper");
    co2Label_ = addFactRow(atHalves(0.3f, 0.52f), std::to_string(facts.getInt("co2")), "lbl_simple_car_co2_title");
    addFactRow(atHalves(0.3f, 0.34f), facts.getString("seat"), "lbl_simple_car_seats");
    addFactRow(atHalves(1.3f, 0.7f), facts.getLocalizedString("layout"), "lbl_simple_car_layout");
    addFactRow(atHalves(1.3f, 0.52f), facts.getLocalizedString("engine"), "lbl_simple_car_engine");
    // This row has no caption, and its plate is wider than the default 25 to make room for the
    // text. Six bytes of fuel text still get font size 14, seven get 12.
    addFactRow(atHalves(1.45f, 0.34f), fuel, nullptr, /*width*/ 44, /*fontSize*/ fuel.size() < kLongFuel ? 14 : 12);
    productionLabel_ = addFactRow(atHalves(0.3f, 0.16f), getProductionText(), "lbl_simple_car_total_production");
    // The label's parent is the plate behind it, so the whole plate takes the tap and not just the
    // digits.
    allowCheatOn(productionLabel_->getParent());
}

/// Gives the label of its value.
HDLabelTTF* CarDetailsBox::addFactRow(GxPoint place, const std::string& value, const char* captionKey, float width,
                                      float fontSize) {
    // The caption hangs to the right of the plate, outside it, while the value is centred within
    // and shrunk to leave 3 units free: at most 22 in a default plate of 25.
    GxSprite* box = addPlate(facts_, {width, 8}, kPanelColor, place);
    if (captionKey)
        addLabel(box, GxLocalize(captionKey), 8, ofParent(1, 0.5f) + GxPoint(1, 0))
            .anchor(0, 0.5f)
            .scale(0.5f)
            .color(kCaptionColor);
    return addLabel(box, value, fontSize, centered()).scale(0.35f).shrinkToWidth(width - 3);
}

void CarDetailsBox::drawButtons() {
    const auto addCaptioned = [this](const char* picture, float x, const char* key, float fontSize) {
        GxSprite* button = addSprite(dialog_, picture, atHalves(x, 0) + GxPoint(0, -4)).scale(0.5f).z(5);
        return std::pair{button, addLabel(button, GxLocalize(key), fontSize, centered()).z(2).get()};
    };
    taps_.add(addCaptioned("blueButton.png", 1.5f, "btn_ok", 12).first, &CarDetailsBox::eraseObject)
        .sound("click.mp3")
        .withoutPress();

    // Picture and label are kept apart because labelUpgradeButton later changes both, while the OK
    // button's label is never touched again.
    std::tie(upgradeButton_, upgradeLabel_) = addCaptioned("greenButton.png", 0.5f, "lbl_car_details_upgrage", 12);
    // Returning here leaves the button out of taps_, so the upgrade view can't be opened at level
    // 0.
    if (stageKit_ == 0) { // None was built yet.
        upgradeButton_->setColor({40, 40, 40});
        upgradeButton_->setOpacity(200);
        upgradeLabel_->setOpacity(100);
        return;
    }
    Player::get()->makeButtonScaleToAttract(upgradeButton_);
    // The flag is read at the time of the tap, so this one entry serves both directions.
    taps_.add(upgradeButton_, [this] { isInUpgrade_ ? hideStageStats() : hideCarStats(); }).sound("click.mp3");
}

void CarDetailsBox::drawDarkBg() {
    addBand(this, screenSize(), kGxBlack, {0, 0}).opacity(180).z(-1);
}

std::string CarDetailsBox::getStageText() const {
    return gxFormat("%s %i", GxLocalize("msg_stage").c_str(), stageKit_);
}

// Takes the kit's level as it is, unlike getCo2ForCarIndex, which is asked for one less.
int CarDetailsBox::getPerformance(int level) const {
    return catalogue().getPerformanceForCarIndex(carIndex_, level);
}

std::string CarDetailsBox::getProductionText() const {
    return gxFormatText("%'i", catalogue().getNumberOfCarBuilt(carIndex_));
}

// Switching between the two views

void CarDetailsBox::hideCarStats() {
    isInUpgrade_ = true;
    facts_->setScale(0);
    kits_ ? restoreStageStats() : showStageStats();
    labelUpgradeButton("blueButton.png", "lbl_car_details_info");
    upgradeButton_->stopAllActions();
    upgradeButton_->setScale(0.5f);
}

// Only the two values that depend on the kit are rewritten. With kit 2 the performance is asked
// for level 2 and the CO2 for index 1. The index can't fall below 0, as updateStageKit has raised
// stageKit_ to at least 1 before the kits can be left.
void CarDetailsBox::restoreCarStats() {
    showFacts();
    performanceLabel_->setString(std::to_string(getPerformance(stageKit_)));
    co2Label_->setString(std::to_string(catalogue().getCo2ForCarIndex(carIndex_, stageKit_ - 1)));
}

// Leaves performanceLabel_ and co2Label_ alone, which only drawFacts fills, so a layout that does
// without those rows can call it as well.
void CarDetailsBox::showFacts() {
    isInUpgrade_ = false;
    facts_->setScale(1);
    labelUpgradeButton("greenButton.png", "lbl_car_details_upgrage");
}

void CarDetailsBox::labelUpgradeButton(const char* picture, const char* captionKey) {
    // The new sprite serves only to look up the frame and is never added to the window.
    upgradeButton_->setDisplayFrame(GxSprite::createOrEmpty(picture)->getDisplayFrame());
    upgradeLabel_->setString(GxLocalize(captionKey));
}

// Touches and the tutorial

/// Other touches go on, to a reward that may lie on the window.
bool CarDetailsBox::onTouchBegan(const GxTouch& touch) {
    return acceptsTouches() && taps_.isHit(touch);
}

void CarDetailsBox::allowCheatOn(GxNode* productionRow) {
    // The condition is handed over as a function, so it reads the cheat switch whenever it is
    // asked and not once while the window is built.
    taps_.add(productionRow, &CarDetailsBox::buildAndSellForCheater)
        .when([] { return Player::get()->cheatAreOn(); })
        .withoutPress();
}

void CarDetailsBox::buildAndSellForCheater() {
    catalogue().addCarToBuildData(carIndex_);
    catalogue().addCarToBuildData(carIndex_);
    // Refreshed before the price is asked, so the row agrees with the build data even if
    // substractCoins refuses and the sale, the XP and the consequence are left out.
    productionLabel_->setString(getProductionText());
    Player* player = Player::get();
    if (!player->substractCoins(catalogue().getCoinsPriceForCarIndex(carIndex_)))
        return;
    player->addCoins(catalogue().getSalePriceForCarIndex(carIndex_));
    player->addXp(catalogue().getXpReward(carIndex_));
    EventManager::get()->applyConsequence(catalogue().getConsequenceDic(carIndex_));
}

void CarDetailsBox::offerTutorial() {
    if (!Player::get()->isTutorialFinished(kTutorial))
        Player::get()->addPopupWindowDelayed(TutorialMenu::create(kTutorial, 0, this), 1);
}

void CarDetailsBox::performTutorialActionByName(const std::string& action) {
    gxLog("CarDetailsBox does not support any action in performTutorialActionByName(). Passed action: %s",
          action.c_str());
}
