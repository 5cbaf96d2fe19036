/*
 * Shows a brand's latest yearly report as a bar chart with four lines of figures. init stores the
 * reports, initData takes the last one and adds the years to show, and drawBg builds the page. The
 * rest is timed from that moment: the newest bar grows for 3 seconds, the lines appear at 4, 5, 6
 * and 7, and the praise with its two buttons at 8. Sharing goes through SocialManager, whose
 * answer comes back to showAnswer.
 */
#include "brand/BrandAnnualReport.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "brand/BrandDialog.h"
#include "brand/BrandManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingText.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "social/RHGameCenterManager.h"
#include "social/SocialManager.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <cmath>

using namespace BrandDialog;

namespace {

constexpr int kShownYears = 7;
constexpr float kGrowSeconds = 3;
constexpr float kSecondsPerLine = 1;
constexpr int kLines = 4;
constexpr int kUnitTag = 2;

constexpr GxColor3B kAxisColor{112, 128, 146};
constexpr GxColor3B kRiseColor{96, 200, 80};
constexpr GxColor3B kFallColor{255, 145, 0};
constexpr GxColor3B kUsedButtonColor{100, 100, 100};

// The width is divided by one more than the number of columns, which leaves room at the right. On
// a board 240 wide, column 0 is at 20 and column 6 at 200.
float xOfColumn(const GxNode* board, int column) {
    return board->getContentSize().width / (kShownYears + 1) * column + 20;
}

} // namespace

bool BrandAnnualReport::init(GxArray* annualReports) {
    reports_ = GxArray::createWithArray(annualReports);
    if (reports_.count() > 0)
        initData();
    drawBg();
    return true;
}

void BrandAnnualReport::initData() {
    gxLog("Number of Annual Report %i", reports_.count());
    // Reports are in order of years, the newest last.
    report_ = reports_.getDictionaryExAt(reports_.count() - 1);
    RHGameCenterManager::reportScoreForCategory(report_.getInt("coinResult"), "bestFinancialResult");
    const int firstYear = BrandManager::getFirstYearOfGame();
    report_.setInt("currentYear", firstYear + reports_.count() - 1);
    // With nine reports and a first year of 1, the current year is 9 and the chart starts at 3, so
    // its seven columns end with the newest. With seven reports or fewer it starts at the first
    // year.
    report_.setInt("startYear", firstYear + std::max(reports_.count() - kShownYears, 0));
}

void BrandAnnualReport::drawBg() {
    box_ = addReportBox(this, GxLocalize("title_brand_annual_report"));
    addPanel(box_, 0.44f, 0.56f);
    const std::string subtitle =
        gxFormatText(GxLocalize("lbl_brand_annual_financial_result"), report_.getInt("currentYear"));
    addLabel(box_, subtitle, 8, ofParent(0.5f, 0.81f)).scale(0.5f).color(kSubtitleColor);
    drawBarBoard();

    const Player& player = *Player::get();
    addLine(0, GxLocalize("lbl_brand_annual_yearly_production"),
            gxFormat("%i %s", report_.getInt("carProduction"), GxLocalize("msg_cars").c_str()));
    addLine(1, GxLocalize("lbl_brand_annual_employees"), std::to_string(report_.getInt("nbOfEmployee")));
    addLine(2, GxLocalize("lbl_brand_annual_time_spent"),
            player.getLocalizedStringForStartDate(PlatformInterface::getCurrentTime(), report_.getDouble("timeSpent")));
    addLine(3, GxLocalize("lbl_brand_annual_most_sold"),
            CarLockManager::get()->getLocalizedCarNameForIndex(report_.getInt("mostSoldCarIndex"))->getText());
    // One step after the last line of figures.
    gxAfter(this, kGrowSeconds + (kLines + 1) * kSecondsPerLine, &BrandAnnualReport::callCongrats);
}

// The chart

void BrandAnnualReport::drawBarBoard() {
    const GxSize box = box_->getContentSize();
    board_ = addPlate(box_, {0.89f * box.width, 0.4f * box.height}, kGxWhite, ofParent(0.5f, 0.56f)).z(2);
    drawAxes();

    std::vector<int> results;
    // Starts at the same report as startYear, so the bars stand over their own years.
    for (int year = std::max(reports_.count() - kShownYears, 0); year < reports_.count(); ++year)
        results.push_back(reports_.getDictionaryExAt(year).getInt("coinResult"));
    if (results.empty())
        return;
    // A lone result is measured against twice its value and fills half the height, leaving it
    // something to be compared with. If no result is positive the maximum may be 0 or less, but
    // drawBarValue does not divide by it then.
    const double maximum = (results.size() == 1 ? 2.0 : 1.0) * *std::max_element(results.begin(), results.end());
    for (std::size_t column = 0; column < results.size(); ++column) {
        // The first column shown is compared with 0.
        const int previous = column == 0 ? 0 : results[column - 1];
        GxSprite* bar = drawBarValue(static_cast<int>(column), results[column], previous, maximum);
        // The subtraction is done in double, so two results far apart cannot overflow int. Only
        // the newest bar is animated.
        if (column + 1 == results.size())
            growNewestBar(bar, percentOf(static_cast<double>(results[column]) - previous, previous));
    }
}

void BrandAnnualReport::drawAxes() {
    const GxSize size = board_->getContentSize();
    // Seven years are labelled even when there are fewer reports; the later columns then stay
    // empty.
    for (int column = 0; column < kShownYears; ++column) {
        const std::string year = std::to_string(report_.getInt("startYear") + column);
        addLabel(board_, year, 8, {xOfColumn(board_, column), 0.1f * size.height}).scale(0.5f).color(kAxisColor).z(3);
    }
    addBand(board_, {0.95f * size.width, 0.5f}, kAxisColor, ofParent(0.5f, 0.2f));
    addBand(board_, {0.5f, 0.9f * size.height}, kAxisColor, ofParent(0.05f, 0.5f));
    addLabel(board_, GxLocalize("msg_coins"), 8, ofParent(0.025f, 0.3f))
        .scale(0.5f)
        .anchor(0, 0.5f)
        .rotation(-90)
        .color(kAxisColor);
}

GxSprite* BrandAnnualReport::drawBarValue(int column, int value, int previousValue, double maximum) {
    const GxSize board = board_->getContentSize();
    // A loss or a zero gets a bar of no height, with its amount still shown. On a board 200 high,
    // 500 against a maximum of 1000 gives 65.
    const GxSize size(std::trunc(board.width / 16), value > 0 ? std::trunc(0.65 * board.height * value / maximum) : 0);
    const GxColor3B color = value > previousValue ? kRiseColor : kFallColor;
    const GxPoint foot(xOfColumn(board_, column), std::floor(0.2f * board.height + 1));
    // Anchored at its foot, just above the axis, so the newest bar grows upwards when it is
    // scaled.
    GxSprite* bar = addBand(board_, size, color, foot).anchor(0.5f, 0).z(4).shadow({1, 0});
    bar->getChildByTag(GxSpriteExt::kShadowTag)->setColor(color);

    GxNode* amount = Player::get()->getBigValueString(static_cast<float>(value));
    addAt(bar, amount, ofParent(0.4f, 1) + GxPoint{0, 3}).scale(0.5f).color({12, 92, 132});
    // The amount may come without a unit.
    if (GxNode* unit = amount->getChildByTag(kUnitTag))
        unit->setColor(kAxisColor);
    return bar;
}

// The bar blinks in both colours as it grows, so the outcome shows only when callProgression takes
// over at the end.
void BrandAnnualReport::growNewestBar(GxSprite* bar, int change) {
    bar->setScaleY(0);
    GxSpriteExt::makeSpriteBlink(bar, kRiseColor, kFallColor, 9, 0.15f);
    bar->runAction(GxScaleTo::create(kGrowSeconds, 1, 1));
    gxAfter(this, kGrowSeconds, [this, bar, change] { callProgression(bar, change); });
}

void BrandAnnualReport::callProgression(GxSprite* bar, int change) {
    GxSpriteExt::makeSpriteBlink(bar, bar->getColor(), kGxWhite, 10, 0.1f);
    Placed(Player::get()->makeRayOfLight2ForSprite(bar)).scale(0.5f).color(bar->getColor());
    // A first report has no earlier year to compare with, so it gets the light but no percentage.
    if (reports_.count() < 2)
        return;
    addAt(bar, Player::get()->getVariationLabelForPercentage(change), ofParent(0.5f, 0) + GxPoint{0, -13});
    if (change > 0)
        addAt(bar, GxParticleExplosionStars::create(100), centered());
}

// The year's figures

void BrandAnnualReport::addLine(int row, const std::string& title, const std::string& value) {
    // The texts are captured by value, because the callback runs seconds after the caller's
    // strings are gone.
    gxAfter(this, kGrowSeconds + (row + 1) * kSecondsPerLine, [=] {
        const Place place = ofParent(0.5f, 0.3f) + GxPoint{0, -6 * row};
        // The title ends at the middle of the box and the value starts 10 to the right of that
        // end, so the rows line up whatever the length of their texts.
        GxNode* line = addLabel(box_, title, 8, place).anchor(1, 0.5f).scale(0.5f).shadow();
        addLabel(line, value, 8, ofParent(1, 0) + GxPoint{10, 0}).anchor(0, 0).color({255, 207, 84}).shadow();
    });
}

void BrandAnnualReport::callCongrats() {
    const Place place = ofParent(0.5f, 0) + GxPoint{0, 12};
    GxNode* praise =
        addLabel(box_, GxLocalize("lbl_brand_annual_congratulations"), 13, place).scale(0.5f).color(kBrightGreen);
    GxSpriteExt::makeSpriteBlink(praise, kBrightGreen, kGxWhite, 10, 0.1f);
    taps_.add(addButton(box_, "greenButton.png", GxLocalize("btn_ok"), 12, ofParent(0.7f, 0)).scale(0.5f),
              &BrandAnnualReport::exitMenu);
    shareButton_ =
        addButton(box_, "blueButton.png", GxLocalize("btn_brand_annual_share"), 12, ofParent(0.3f, 0)).scale(0.5f);
    // Checked for taps on the share button: it refuses while an answer is pending and after a
    // successful share, which is remembered by the button's colour.
    taps_.add(shareButton_, &BrandAnnualReport::validateBlueButton).when([this] {
        return !isSharing_ && shareButton_->getColor() != kUsedButtonColor;
    });
}

// Without a connection this tap only starts one; sharing then takes another tap.
void BrandAnnualReport::validateBlueButton() {
    if (!Player::get()->shallConnectToSocialPlatform())
        return SocialManager::get()->connect(true);
    isSharing_ = true;
    // The answer may arrive after the page has been closed, so the callback holds it weakly and
    // does nothing if it is gone.
    SocialManager::get()->postFinancialResult(report_, [page = GxWeakRef<BrandAnnualReport>(this)](bool isPosted) {
        if (!page)
            return;
        // Cleared on failure as well, so that the player can try again.
        page->isSharing_ = false;
        page->showAnswer(isPosted);
    });
}

void BrandAnnualReport::showAnswer(bool isPosted) {
    const std::string text = GxLocalize(isPosted ? "msg_shared" : "msg_event_upload_error_try_again");
    box_->addChild(JumpingText::createWithText(text, "", ofParent(0.5f, 0).within(*box_)));
    if (!isPosted)
        return;
    // The used colour also blocks further taps, through the condition set in callCongrats. After a
    // failure the button keeps its look and stays usable.
    shareButton_->setColor(kUsedButtonColor);
    Placed(shareButton_->getChildByTag(GxSpriteExt::kCaptionTag)).opacity(50);
    GxAudio::get()->playEffect("retroXpSound.mp3");
}
