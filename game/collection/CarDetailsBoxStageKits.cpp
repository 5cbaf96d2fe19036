/*
 * Builds and runs the upgrade view of CarDetailsBox. showStageStats draws one panel for each kit
 * and a single offer, which updateStageKit moves onto the panel of the next level. What the view
 * shows follows from stageKit_, so a change of that level has to be followed by updateStageKit.
 * buyStageKit raises it, either by taking over a level earned meanwhile or by payment, and stores
 * a bought level in the player's data. hideStageStats hides the view and hands over to
 * restoreCarStats.
 */
#include "collection/CarDetailsBox.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

// Levels run from 2 to 4, which makes three kits; kKitCount and the rows of kKits must agree with
// that. A kit's position in the arrays is its level minus 2.
constexpr int kFirstKit = 2;
constexpr int kTopKit = 4;
// Shared by the panels and the offer, so that the offer's fractions of its own size fall on the
// same spots of whichever panel it covers.
constexpr GxSize kKitPanel{116, 14};
constexpr GxColor3B kGainColor = kBrightGreen;
constexpr GxPoint kBuyScale{0.35f, 0.45f};

/// From the first kit on. The note stands on a kit that is still out of reach.
constexpr struct {
    // Counted in halves of the dialog's height, as atHalves takes it: 0.6 lies 30 percent of the
    // way up.
    float y;
    const char *title, *note;
} kKits[] = {{0.97f, "lbl_car_details_stage_kit2", "lbl_car_details_stage2_required"},
             {0.6f, "lbl_car_details_stage_kit3", "lbl_car_details_stage2_required"},
             {0.23f, "lbl_car_details_final_stage_kit", "lbl_car_details_stage3_required"}};

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

int countThatEarns(int level) {
    const RHDict kits = DiskDataManager::loadTable("StageKitData.plist");
    return kits.getDictionaryEx(gxFormat("stageKit%i", level)).getInt("carToBuild");
}

// The catalogue gives the profit as a fraction: 0.5 is shown as +50. The percent sign is appended
// after formatting, so it can't be taken for the start of a format specifier.
std::string profitText(int level) {
    return gxFormat("%s +%i", GxLocalize("lbl_car_details_profit").c_str(),
                    gxSaturatedInt(catalogue().getProfitForStageKit(level) * 100)) +
           GxLocalize("lbl_percent_sign");
}

Placed<HDLabelTTF> addSmallLabel(GxNode* parent, const std::string& text, Place place) {
    return addLabel(parent, text, 8, place).scale(0.5f);
}

// Both texts must be set before the second label is moved, because its place is the right edge of
// the first, and that shifts with the number of digits. Both labels need the same parent, as the
// edge is measured in the parent's coordinates.
void showPreview(HDLabelTTF* currentLabel, HDLabelTTF* nextLabel, int current, int next, const std::string& unit) {
    currentLabel->setString(gxFormat("%i %s > ", current, unit.c_str()));
    nextLabel->setString(gxFormat("%i %s", next, unit.c_str()));
    nextLabel->setPositionX(currentLabel->getBoundingBox().maxX());
}

} // namespace

// The offer is created after the panels and so lies over them. updateStageKit comes last, since it
// needs the notes as well as the offer's labels, which hold a mere blank until then.
void CarDetailsBox::showStageStats() {
    GameManager::get()->logNavigationEvent("CAR_DETAILS_MENU_UPGRADES");
    kits_ = addAt(dialog_, GxNode::create(), {0, 0}).z(2);
    for (int kit = 0; kit < kKitCount; ++kit) {
        GxSprite* panel = addPlate(kits_, kKitPanel, kPanelColor, atHalves(1, kKits[kit].y));
        addSmallLabel(panel, GxLocalize(kKits[kit].title), ofParent(0, 1.05f))
            .anchor(0, 0)
            .color({255, 207, 84})
            .shadow();
        // Starts with the text for a kit out of reach. On the first panel that text never stays in
        // view: level 2 is either the next one, with its note hidden, or already reached, with its
        // profit shown.
        kitNotes_[kit] = addSmallLabel(panel, GxLocalize(kKits[kit].note), centered()).color({120, 165, 205});
    }
    drawUpgradePanel();
    updateStageKit();
}

void CarDetailsBox::restoreStageStats() {
    kits_->setScale(1);
}

// Goes through the virtual restoreCarStats, so an edition with its own layout refreshes its own
// values.
void CarDetailsBox::hideStageStats() {
    kits_->setScale(0);
    restoreCarStats();
}

// The anchor in the middle lets updateStageKit use the same place for the offer as for the panel
// beneath it.
void CarDetailsBox::drawUpgradePanel() {
    upgradePanel_ = addAt(kits_, GxNode::create(), {0, 0}).anchor(0.5f, 0.5f);
    upgradePanel_->setContentSize(kKitPanel);
    requirementLabel_ = addSmallLabel(upgradePanel_, " ", ofParent(1, 1.05f)).anchor(1, 0);
    for (const auto& [preview, y] : {std::pair{&performancePreview_, 0.52f}, {&co2Preview_, 0.12f}}) {
        preview->current = addSmallLabel(upgradePanel_, " ", ofParent(0.02f, y)).anchor(0, 0);
        // The x of 0 is provisional; showPreview sets it as soon as the first number is known.
        preview->next = addSmallLabel(upgradePanel_, " ", ofParent(0, y)).anchor(0, 0).color(kGainColor);
    }

    // One beat swells the button and brings it back to exactly kBuyScale, so repeating it never
    // lets the size drift. Two beats of 0.2 seconds after a pause of 1.5 make a round of 1.9
    // seconds.
    GxAction* beat =
        GxSequence::create({GxScaleTo::create(0.1f, 0.4f, 0.5f), GxScaleTo::create(0.1f, kBuyScale.x, kBuyScale.y)});
    GxSprite* buy =
        addSprite(upgradePanel_, "greenButton.png", ofParent(0.975f, 0.5f))
            .anchor(1, 0.5f)
            .scale(kBuyScale.x, kBuyScale.y)
            .run(GxRepeatForever::create(GxSequence::create({GxDelay::create(1.5f), GxRepeat::create(beat, 2)})));
    priceLabel_ =
        addSmallLabel(upgradePanel_, " ", buy->getPosition() - GxPoint(0.4f * buy->getBoundingBox().size.width, 0));
    GxSprite* symbol = addSprite(priceLabel_, "cashSymbol.png", {0, 0}).anchor(0, 0);
    // As a child of the price label, the symbol ends where the digits start and moves along with
    // them.
    symbol->setPositionX(-symbol->getContentSize().width);
    // While the facts are shown, this button still exists and stays in taps_, so the condition
    // keeps it from selling a kit out of sight.
    taps_.add(buy, &CarDetailsBox::buyStageKit).when([this] { return isInUpgrade_; }).withoutPress();
}

// With stageKit_ at 2, the panel of level 2 shows its profit, that of level 3 loses its note and
// takes the offer, and that of level 4 keeps its requirement. At level 4 no panel is next, so the
// offer stays where it was and is scaled to 0.
void CarDetailsBox::updateStageKit() {
    stageKit_ = std::clamp(stageKit_, 1, kTopKit);
    stageLabel_->setString(getStageText());
    for (int kit = 0; kit < kKitCount; ++kit) {
        const int level = kFirstKit + kit;
        kitNotes_[kit]->setVisible(level != stageKit_ + 1);
        if (level == stageKit_ + 1)
            upgradePanel_->setPosition(atHalves(1, kKits[kit].y));
        if (level <= stageKit_) {
            kitNotes_[kit]->setString(profitText(level));
            kitNotes_[kit]->setColor(kGainColor);
        }
    }

    upgradePanel_->setScale(stageKit_ < kTopKit ? 1 : 0);
    showPreview(performancePreview_.current, performancePreview_.next, getPerformance(stageKit_),
                getPerformance(stageKit_ + 1), GxLocalize("msg_hit_points"));
    // The CO2 index runs one below the level, so the current kit is stageKit_ - 1 and the next one
    // stageKit_.
    showPreview(co2Preview_.current, co2Preview_.next, catalogue().getCo2ForCarIndex(carIndex_, stageKit_ - 1),
                catalogue().getCo2ForCarIndex(carIndex_, stageKit_), GxLocalize("lbl_car_details_g_co2"));
    priceLabel_->setString(gxFormatText("%'i", catalogue().getPriceOfStageKitUpgrade(stageKit_ + 1)));
    updateStageLabel();
}

// Tells how many more cars would earn the next kit: 500 needed and 120 built leave 380. The
// subtraction runs in double, where it can't overflow, and gxSaturatedInt brings the result back
// into the range of int.
void CarDetailsBox::updateStageLabel() {
    const int missing =
        gxSaturatedInt(static_cast<double>(countThatEarns(stageKit_ + 1)) - catalogue().getNumberOfCarBuilt(carIndex_));
    requirementLabel_->setString(gxFormatText(GxLocalize("lbl_car_details_build_cars"), missing));
}

void CarDetailsBox::buyStageKit() {
    // The line works on behind the window, and may have earned the kit meanwhile.
    if (const int earned = catalogue().getStageKitForCarIndex(carIndex_); earned > stageKit_) {
        // Nothing is paid or celebrated here. The tap only brings the view up to date, and it
        // takes another one to buy the level after that.
        stageKit_ = earned;
        return updateStageKit();
    }
    Player* player = Player::get();
    if (!payCash(catalogue().getPriceOfStageKitUpgrade(stageKit_ + 1), "stagekit up",
                 "Car:" + std::to_string(carIndex_)))
        return;
    // Reached only after payment. The increment raises the window's level and stores the same
    // number: from kit 2, the price of 3 is paid and 3 is written. It goes into the player's build
    // data, not into carData_, which is this window's copy.
    RHDict(RHDict(player->getCarBuiltData()).getCarDictionary(carIndex_)).setInt("stageKit", ++stageKit_);
    player->setShallSaveCarLockData(true);
    updateStageKit();
    celebrateStageKit();
}

void CarDetailsBox::celebrateStageKit() {
    GxAudio::get()->playEffect("winSound.mp3");
    for (int i = 0; i < 4; ++i) {
        GxSprite* ray = Player::get()->makeRayOfLight2ForSprite(dialog_);
        ray->setScale(1);
        ray->setOpacity(255);
    }
    addAt(dialog_, GxParticleExplosionStars::create(40), atHalves(1, 1.3f)).scale(1.5f).z(1);
    // The two moves are relative and cancel out, so the dialog ends where it began.
    dialog_->runAction(GxSequence::create({GxMoveBy::create(0.2f, {0, 10}), GxMoveBy::create(0.2f, {0, -10})}));
}
