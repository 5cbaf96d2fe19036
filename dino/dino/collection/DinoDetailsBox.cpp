/*
 * Builds the details window of one species from its data. The base class draws the dialog first,
 * since everything else hangs on it; then come the name, the puppet, the notes and the rows of
 * facts. The stage and production labels are kept in members, while the other rows are written
 * once.
 */
#include "dino/collection/DinoDetailsBox.h"

#include "dino/figure/DinoPuppet.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

constexpr float kRoomBelowName = 33;
constexpr GxSize kRowSize{35, 8};
// The category number is the index, so the order matters.
constexpr const char* kCategoryTitles[] = {
    "title_car_shop_coupe",     "title_car_shop_wagon",     "title_car_shop_sport", "title_car_shop_suv",
    "title_car_shop_super_car", "title_car_shop_cabriolet", "title_car_shop_sedan", "title_car_shop_green"};

} // namespace

DinoDetailsBox* DinoDetailsBox::create(int carIndex) {
    return gxCreate<DinoDetailsBox>(carIndex);
}

bool DinoDetailsBox::init(int carIndex) {
    if (!drawDialog(carIndex))
        return false;
    GxSpriteExt::makeShadowSprite(drawName());
    drawFigure();
    drawDescription(122);
    stageLabel_ = addSideNote(getStageText(), 1.6f);
    addSideNote(getCategoryString(carData_.getArrayEx("category").getIntAt(0)), 1.3f);
    drawRows();
    drawButtons();
    drawDarkBg();
    offerTutorial();
    return true;
}

std::string DinoDetailsBox::getCategoryString(int category) {
    // The cast turns a negative category into a huge number, so one comparison rejects both -1 and
    // 8.
    return static_cast<std::size_t>(category) < std::size(kCategoryTitles) ? GxLocalize(kCategoryTitles[category]) : "";
}

void DinoDetailsBox::drawFigure() {
    DinoPuppet* figure = DinoPuppet::create();
    figure->initWithArgs(carData_);
    figure->stence();
    // An empty sprite takes the car sprite's place and carries the puppet as its child, so
    // whatever moves that sprite moves the figure too.
    setCarSprite(addAt(dialog_, GxSprite::create(), atHalves(1, 1.2f)).z(5));
    // The floor of 1 avoids dividing by zero for an empty box. A figure 110 high is scaled to 33 /
    // 110 = 0.3; one of 66 or less stays at 0.5.
    const float height = std::max(figure->boundingBox().size.height, 1.0f);
    addAt(getCarSprite(), figure, {0, 2.5f}).scale(std::min(0.5f, kRoomBelowName / height));
}

HDLabelTTF* DinoDetailsBox::addSideNote(const std::string& text, float y) {
    return addLabel(dialog_, text, 12, atHalves(1.56f, y), {86, 20}, GxTextAlignment::Right)
        .scale(0.5f)
        .color(kStageColor);
}

// Diet, weight and height are shown as stored, whereas locomotion and length are looked up as
// localized text.
void DinoDetailsBox::drawRows() {
    const RHDict facts = carData_.getDictionaryEx("Performance");
    createPerformanceRow("lbl_dino_diet_title", facts.getString("diet"), atHalves(0.35f, 0.7f));
    createPerformanceRow("dino_points", std::to_string(getPerformance(stageKit_)), atHalves(0.35f, 0.52f));
    createPerformanceRow("lbl_dino_locomotion_title", facts.getLocalizedString("locomotion"), atHalves(0.35f, 0.34f));
    createPerformanceRow("lbl_dino_weight_title", facts.getString("weight"), atHalves(1.35f, 0.7f));
    createPerformanceRow("lbl_dino_height_title", facts.getString("height"), atHalves(1.35f, 0.52f));
    createPerformanceRow("lbl_dino_length_title", facts.getLocalizedString("length"), atHalves(1.35f, 0.34f));
    productionLabel_ =
        createPerformanceRow("lbl_simple_car_total_production", getProductionText(), atHalves(0.35f, 0.16f));
    // The label's parent is the row's plate, because createPerformanceRow adds the value to it.
    allowCheatOn(productionLabel_->getParent());
}

/// Gives the label of its value.
HDLabelTTF* DinoDetailsBox::createPerformanceRow(const char* titleKey, const std::string& value, GxPoint place) {
    GxSprite* box = addPlate(facts_, kRowSize, kPanelColor, place);
    addLabel(box, GxLocalize(titleKey), 8, ofParent(1, 0.5f) + GxPoint(1, 0))
        .anchor(0, 0.5f)
        .scale(0.5f)
        .color(kCaptionColor);
    // Leaves 1.5 points free on each side of the 35-point plate.
    return addLabel(box, value, 9, centered()).scale(0.5f).shrinkToWidth(kRowSize.width - 3);
}
