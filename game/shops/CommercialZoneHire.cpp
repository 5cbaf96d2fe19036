/*
 * Builds the window that lists a shop's jobs and lets the player offer a free one to a friend.
 * init copies what identifies the shop, then drawBG lays out the title, a box for each job and,
 * for a collectable shop, a label renewed by a timer. A tap on a free job goes through chooseJob,
 * which notes the index and starts the button's press, to validateHire, which opens the friends
 * list with this window as its partner. The shop is held weakly, so the timer checks that it still
 * exists.
 */
#include "shops/CommercialZoneHire.h"

#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "graphics/GxLayerGradient.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "social/FriendsDetails.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"
#include "ui/ScrollingList.h"

namespace {

constexpr GxColor3B kYellow{255, 238, 144};
constexpr GxColor3B kPaleBlue{173, 242, 255};
/// The room that a job has for its words.
constexpr float kJobWidth = 38;
constexpr float kPortraitWidth = 25;
constexpr unsigned kLongestName = 20;

// The name is first cut to kLongestName, then shrunk to the job's width, so a very long one
// doesn't become unreadably small.
void addEmployee(GxSprite* box, const RHDict& person) {
    const std::string name = StringUtils::truncateUtf8(person.getLocalizedString("name"), kLongestName);
    addLabel(box, name, 8, ofParent(0.5f, 0) + GxPoint(0, -5)).scale(0.5f).shrinkToWidth(kJobWidth).color(kPaleBlue);

    const std::string id = person.getString("id");
    // The picture is only requested here; the portrait is added at once, without waiting for it.
    if (!GameManager::get()->isUserPictureLoaded(id))
        GameManager::get()->preloadUserImage(id, "");
    addAt(box, FriendsDetails::createPortrait(id, kPortraitWidth), centered());
}

} // namespace

CommercialZoneHire* CommercialZoneHire::create(CommercialShop* shop) {
    return gxCreate<CommercialZoneHire>(shop);
}

bool CommercialZoneHire::init(CommercialShop* shop) {
    // drawBG reads shop_ and shopName_, so they are set before it. The copied indexes and names
    // stay readable even if the shop goes away while the window is open.
    shop_ = shop;
    shopLineIndex_ = shop->getShopPositionIndex();
    shopTypeIndex_ = shop->getShopTypeIndex();
    shopName_ = shop->getLocalizedShopName();
    shopNameKey_ = RHDict(shop->getGeneralDataDicitonnary()).getLocalizedReference("name");
    addChild(GxSpriteExt::createDarkBackground(), -1);
    drawBG();

    if (Player* player = Player::get(); !player->isTutorialFinished("hireFriendsForShop"))
        player->addPopupWindowDelayed(TutorialMenu::create("hireFriendsForShop", 0, this), 1);
    return true;
}

void CommercialZoneHire::drawBG() {
    GxSprite* window = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(2).softShadow();
    windowSprite_ = window;
    addLabel(window, shopName_, 12, ofParent(0.5f, 0.9f)).scale(0.5f).color(kYellow);
    addLabel(window, GxLocalize("lbl_commercial_zone_increase_productivity"), 8, ofParent(0.5f, 0.8f))
        .scale(0.5f)
        .color(kPaleBlue);
    GxSprite* close = addSprite(window, "closeButton.png", ofParent(1, 1) + GxPoint(-10, -10)).scale(0.5f);
    taps_.add(close, &CommercialZoneHire::exitMenu).asCloseButton();
    makeEmployeesButton();

    // Only a collectable shop gets the label and its timer, so refreshCollectLabel never runs
    // without a label to write to.
    if (!shop_->isCollectable())
        return;
    collectLabel_ = addLabel(window, "", 8, ofParent(0.5f, 0.07f)).scale(0.5f).color(kPaleBlue);
    refreshCollectLabel();
    // Once a second, to keep the time left running.
    schedule(&CommercialZoneHire::refreshCollectLabel, 1);
}

void CommercialZoneHire::makeEmployeesButton() {
    const RHArray jobs = shop_->getEmployeeData();
    for (int index = 0; index < jobs.count(); ++index) {
        // Three boxes are pushed outwards: their places go from 0.25, 0.5 and 0.75 of the width to
        // 0.1875, 0.5 and 0.8125. Two boxes stay at one third and two thirds.
        const float spread = jobs.count() == 3 ? (index - 1) / 16.0f : 0;
        addAt(windowSprite_, createBoxForDic(jobs.getDictionaryAt(index), index),
              ofParent((index + 1.0f) / (jobs.count() + 1) + spread, 0.5f));
    }
}

// Returns the box unplaced; makeEmployeesButton puts it in the window. The job's index is captured
// by the tap handlers, so it must be the index in the shop's employee data.
GxSprite* CommercialZoneHire::createBoxForDic(const RHDict& job, int jobIndex) {
    GxSprite* box = GxSprite::createOrEmpty("shopJobBox.png");
    const auto under = [](float points) { return ofParent(0.5f, 0) + GxPoint(0, -points); };
    addColoredText(box, job.getLocalizedString("title"), 10, ofParent(0.5f, 1) + GxPoint(0, 10), kJobWidth * 2)
        .scale(0.5f);
    const std::string bonus = gxFormat("+%i%s %s", job.getInt("benefit"), GxLocalize("lbl_percent_sign").c_str(),
                                       job.getLocalizedString("targetBenefit").c_str());
    const Placed<HDLabelTTF> benefit = addLabel(box, bonus, 8, under(25)).scale(0.5f).shrinkToWidth(kJobWidth);

    // A filled job shows its employee and returns before any tap is registered, so it can't be
    // offered again from here.
    if (job.hasObject("assignedEmployee")) {
        benefit.color({100, 255, 30});
        addEmployee(box, job.getDictionary("assignedEmployee"));
        return box;
    }

    benefit.color(kYellow).opacity(200);
    addLabel(box, "?", 24, centered()).scale(0.75f).color(kYellow).shadow();
    GxSprite* hire =
        addButton(box, "greenButton.png", GxLocalize("btn_commercial_zone_hire"), 12, under(10)).scale(0.4f);
    // The whole box reacts as well as the button. Neither has a press of its own, because
    // chooseJob animates the button whichever of the two was tapped.
    for (GxSprite* target : {box, hire})
        taps_.add(target, [this, jobIndex, hire] { chooseJob(jobIndex, hire); }).withoutPress();
    return box;
}

void CommercialZoneHire::refreshCollectLabel() {
    // If the shop is gone, the label keeps its last text.
    if (!shop_)
        return;
    const RHDict cycle = shop_->getCollectData();
    const std::string timeLeft =
        Player::get()->getLocalizedStringForStartDate(cycle.getDouble("startTime"), cycle.getDouble("collectTime"));
    collectLabel_->setString(
        gxFormatText(GxLocalize("lbl_commercial_zone_collect_values"), cycle.getInt("collectValue"), timeLeft));
}

void CommercialZoneHire::chooseJob(int jobIndex, GxSprite* hireButton) {
    // Without a connection the prompt replaces the offer, and jobIndex_ keeps its former value.
    if (!PlatformInterface::isConnectedToNet())
        return Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 1);
    // Must be stored before validateHire runs, since the friends list it opens takes the job from
    // getJobIndex.
    jobIndex_ = jobIndex;
    GxSpriteExt::validateButton(hireButton, this, &CommercialZoneHire::validateHire);
    GxAudio::get()->playEffect("click.mp3");
}

void CommercialZoneHire::validateHire() {
    // Without a user id the tap ends here, with no list and no message.
    if (!GameManager::get()->getCurrentUserId().empty())
        Player::get()->addPopupWindow(ScrollingList::create("Friends", 1, this), 0);
}

// Required by the delegate interface. The hiring tutorial needs no action from this window, so a
// name passed in is only logged.
void CommercialZoneHire::performTutorialActionByName(const std::string& action) {
    gxLog("CommercialZoneHire::performTutorialActionByName() does not support any action. Passed: %s", action.c_str());
}
