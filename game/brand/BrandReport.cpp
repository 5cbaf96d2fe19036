/*
 * Presents one monthly report step by step: a gauge each second with its change since the month
 * before, then the reputation, then the tip. All figures come from the stored snapshots, not from
 * the live brand. Opening the window also posts the total play time, and closing the report that
 * ends a year leads on to the annual report.
 */
#include "brand/BrandReport.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "brand/BrandDialog.h"
#include "brand/BrandManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "social/RHGameCenterManager.h"

using namespace BrandDialog;

namespace {

constexpr float kSecondsPerStep = 1;
constexpr const char* kGoodSound = "casinoPositiveSound.mp3";

} // namespace

bool BrandReport::init(int reportIndex) {
    reportIndex_ = reportIndex;
    postTotalPlayTimeOnGameCenter();
    report_ = BrandManager::get()->getBrandReportIndex(reportIndex);
    // The first report is compared with itself, so its changes all show as 0.
    previousReport_ = BrandManager::get()->getBrandReportIndex(std::max(reportIndex - 1, 0));
    drawBg();
    return true;
}

void BrandReport::postTotalPlayTimeOnGameCenter() {
    // Multiplied as long long, so a large time can't overflow an int: 3600 becomes 360000.
    const long long hundredths = 100LL * EventManager::get()->getFullTimeSpent();
    RHGameCenterManager::reportScoreForCategory(hundredths, "totalPlayTime_id");
}

void BrandReport::drawBg() {
    box_ = addReportBox(this, GxLocalize("title_brand_report"));
    addLabel(box_, report_.getString("currentDate"), 12, ofParent(0.5f, 0.81f)).scale(0.5f).color(kSubtitleColor);
    addPanel(box_, 0.42f, 0.56f);
    GxSprite* ok = addButton(box_, "greenButton.png", GxLocalize("btn_ok"), 16, ofParent(0.5f, 0)).scale(0.5f);
    taps_.add(ok, &BrandReport::exitMenu).sound(kGoodSound);

    // The gauges appear at 0 to 5 seconds, the reputation at 6 and the tip at 7. Each callback
    // copies its index, as the loop is long over when it runs.
    constexpr std::size_t kBars = std::size(kGauges);
    for (std::size_t index = 0; index < kBars; ++index)
        gxAfter(this, index * kSecondsPerStep, [this, index] { displayBar(index); });
    gxAfter(this, kBars * kSecondsPerStep, &BrandReport::displayReputationLabel);
    gxAfter(this, (kBars + 1) * kSecondsPerStep, &BrandReport::displayRecommandation);
}

void BrandReport::displayBar(std::size_t index) {
    const Gauge& gauge = kGauges[index];
    const int value = report_.getDictionaryEx("brandInfo").getInt(gauge.infoKey);
    // A difference in points, not a percentage: 42 after 50 gives -8. It is held within the range
    // of int.
    const int change = gxSaturatedDifference(value, previousReport_.getDictionaryEx("brandInfo").getInt(gauge.infoKey));
    GxSprite* bar = addGauge(box_, index, 0.68f, GxLocalize(gauge.reportCaption), value);
    // Placed 15 to the right of the centre, beside the value that the gauge shows there.
    addAt(bar, Player::get()->getVariationLabelForPercentage(change), centered() + GxPoint{15, 0}).z(4).scale(0.75f);
    bar->runAction(GxFadeIn::create(0.2f));
    GxAudio::get()->playEffect("turningDoorLockCalm.mp3");
}

void BrandReport::displayReputationLabel() {
    // The caption ends at this point and the figure starts 3 to its right, so the two meet there
    // however long the translation is.
    const Place line = ofParent(0.5f, 0.29f);
    addLabel(box_, GxLocalize("lbl_brand_report_reputation"), 12, line).scale(0.5f).anchor(1, 0.5f).shadow().shadow();

    // The report stores this as rounded text, so the change is taken between whole numbers.
    const double fans = report_.getDouble("reputationValue");
    const int change = percentOf(fans - previousReport_.getDouble("reputationValue"), fans);
    GxNode* figure = Player::get()->getLabelForRessources("reputation", fans);
    addAt(box_, figure, line + GxPoint{3, 0}).anchor(0, 0.5f).scale(0.7f);
    // Hung on the figure's right edge, so it moves along with the figure's width.
    addAt(figure, Player::get()->getVariationLabelForPercentage(change), ofParent(1, 0.5f) + GxPoint{24, 0})
        .anchor(0, 0.5f)
        .scale(1);
}

void BrandReport::displayRecommandation() {
    GxAudio::get()->playEffect(kGoodSound);
    GxSprite* panel = addPanel(box_, 0.12f, 0.13f);
    addLabel(box_, GxLocalize("lbl_brand_report_recommendation"), 8, ofParent(0.05f, 0.22f))
        .scale(0.5f)
        .anchor(0, 0.5f)
        .color({255, 207, 84})
        .shadow();
    // The wrapping width is 1.8 panels because the text is then halved, which leaves it 0.9 of a
    // panel wide.
    addColoredText(panel, report_.getLocalizedString("recommandationString"), 8, centered(),
                   1.8f * panel->getContentSize().width, {kGxWhite, /*shadow*/ false, GxTextAlignment::Left})
        .scale(0.5f);
}

void BrandReport::exitMenu() {
    // A window that has already been closed stops here; a second call would otherwise make another
    // annual report.
    if (!getParent())
        return;
    PopupWindow::exitMenu();
    // Indexes start at 0, so 11, 23 and so on end a year. The annual report comes after this
    // window has closed.
    if ((reportIndex_ + 1) % BrandManager::kMonthsPerYear == 0)
        BrandManager::get()->makeCurrentAnnualReport();
}
