#include "research/ResearchManager.h"

#include "addons/GxLocalNotification.h"
#include "base/GxString.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/ResearchCompleteBar.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr const char* kReminderType = "research";

void cancelReminder() {
    GxLocalNotification::cancelAllWithType(kReminderType, "daveruruVidod.mp3");
}

bool isCompleted(const RHDict& item) {
    return item.getInt("hasStarted") == ResearchManager::kCompleted;
}

void remindOfTheEnd(const RHDict& research, double secondsLeft) {
    if (!Player::get()->generalNotificationIsOn())
        return;
    cancelReminder();
    GxLocalNotification::createAndSend(
        secondsLeft, GxLocalize("notification_research_complete") + research.getLocalizedString("title"),
        GxLocalNotification::Action::Open, "", kReminderType);
}

HDLabelTTF* addSmallLabel(GxNode* parent, const std::string& text, GxPoint position, int zOrder) {
    return addLabel(parent, text, 8, position).scale(0.5f).z(zOrder);
}

} // namespace

void ResearchManager::startResearchCategory(const std::string& category, int index) {
    currentResearchCategory_ = category;
    for (Category& known : categories_) {
        if (known.name == category)
            known.lastStarted = index;
    }
    startResearch(currentItemsOf(category)->at<GxDictionary>(index));
}

void ResearchManager::startResearch(GxDictionary* item) {
    if (!item)
        return;
    const RHDict research = GxDictionary::createWithDictionary(item);
    const double now = PlatformInterface::getCurrentTime();
    research.setInt("hasStarted", kStarted);
    research.setDouble("finishDate", now + research.getDouble("time"));
    research.setDouble("startDate", now);
    findItem(research).setInt("hasStarted", kStarted);
    currentResearch_ = research.data();
    researchActive_ = true;

    remindOfTheEnd(research, research.getDouble("time"));
    Player::get()->setShallSaveResearchData(true);
}

void ResearchManager::resetCurrentResearch() {
    startResearch(currentResearch_);
}

double ResearchManager::getSecondsLeft() const {
    const RHDict research = currentResearch_;
    return researchActive_
               ? research.getDouble("startDate") + research.getDouble("time") - PlatformInterface::getCurrentTime()
               : -1;
}

void ResearchManager::skipTime(double seconds) {
    const RHDict research = currentResearch_;
    const double skipped = std::min(seconds, getSecondsLeft());
    research.setDouble("finishDate", research.getDouble("finishDate") - skipped);
    research.setDouble("time", research.getDouble("time") - skipped);
    remindOfTheEnd(research, getSecondsLeft());
    Player::get()->setShallSaveResearchData(true);
}

void ResearchManager::checkCurrentResearchStatus() {
    if (getSecondsLeft() < 0)
        completeCurrentResearch();
}

void ResearchManager::completeCurrentResearch() {
    if (!researchActive_ || !currentResearch_)
        return;
    const std::string category = RHDict(currentResearch_).getString("displayString");
    gxLog("Cateogry String %s", category.c_str());
    const RHDict item = findItem(currentResearch_);
    item.setInt("hasStarted", kCompleted);
    grantResearch(item);
    checkIfLevelStringIsComplete(category);
    researchActive_ = false;
}

void ResearchManager::grantResearch(const RHDict& item) {
    cancelReminder(); // It may have ended early.
    const char* iconKey = item.hasObject("iconSpriteFrameName") ? "iconSpriteFrameName" : "iconSprite";
    addResearchToTechTree(item);
    makeNewTechnologyAcquiredBarForTechName(item.getLocalizedString("title"), item.getString(iconKey));
}

void ResearchManager::makeNewTechnologyAcquiredBarForTechName(const std::string& name, const std::string& icon) {
    ResearchCompleteBar::announce(name, icon);
}

int ResearchManager::getLevelIndexForString(const std::string& category) const {
    for (const Category& known : categories_) {
        if (known.name == category)
            return known.level;
    }
    return 0;
}

void ResearchManager::increaseLevelIndexForString(const std::string& category) {
    for (Category& known : categories_) {
        if (known.name == category && known.level < RHArray(levelsOf(category)).count() - 1)
            ++known.level;
    }
    Player::get()->setShallSaveResearchData(true);
}

void ResearchManager::checkIfLevelStringIsComplete(const std::string& category) {
    const GxArray* items = currentItemsOf(category);
    if (!std::all_of(items->begin(), items->end(),
                     [](GxObject* item) { return isCompleted(dynamic_cast<GxDictionary*>(item)); }))
        return;
    const int level = getLevelIndexForString(category);
    increaseLevelIndexForString(category);
    if (getLevelIndexForString(category) != level)
        checkIfLevelStringIsComplete(category); // One that is published again may be complete already.
}

int ResearchManager::getStatusOfResearchOfCategory(const std::string& category, int index) const {
    return RHArray(currentItemsOf(category)).getDictionaryExAt(index).getInt("hasStarted");
}

int ResearchManager::getNumberOfTotalResearch() const {
    return static_cast<int>(allItems().size());
}

int ResearchManager::getNumberOfTotalCompleteResearch() const {
    const std::vector<RHDict> items = allItems();
    return static_cast<int>(std::count_if(items.begin(), items.end(), isCompleted));
}

int ResearchManager::getNotificationNumberForResearchMenu() const {
    const Player* player = Player::get();
    return player->isTutorialFinished("lab") && player->isTutorialFinished("research") && !researchActive_ &&
           getNumberOfTotalCompleteResearch() < getNumberOfTotalResearch();
}

GxSprite* ResearchManager::getLoadingBarForCurrentResearch() const {
    if (!researchActive_ || !currentResearch_)
        return nullptr;
    const RHDict research = currentResearch_;
    const double start = research.getDouble("startDate");
    const double time = research.getDouble("time");
    const double progress = time > 0 ? (PlatformInterface::getCurrentTime() - start) / time : 1;

    GxSprite* bar = GxSprite::createOrEmpty("loadBarBack.png");
    const auto [width, height] = bar->getTextureRect().size;
    GxSprite* fill = GxSprite::createOrEmpty("loadBar.png", {0, 0, width * std::clamp(progress, 0.0, 1.0), height});
    fill->setAnchorPoint({0, 0});
    bar->addChild(fill);

    const std::string timeLeft = Player::get()->getLocalizedStringForStartDate(start, time);
    GxSpriteExt::makeShadowSprite(addSmallLabel(bar, timeLeft, {width / 2, height / 2}, 0))->setOpacity(200);
    HDLabelTTF* title = addSmallLabel(bar, research.getLocalizedString("title"), {width / 2, height + 2}, 100);
    title->setAnchorPoint({0.5f, 0});
    title->setColor({0, 138, 79});
    return bar;
}

GxString* ResearchManager::getLocalizedBuildingNameNumber(int shopModel) const {
    const RHDict shop = RHArray(Player::get()->getAllShopPool()).getDictionaryAt(shopModel);
    return GxString::create(shop.getDictionaryEx("generalData").getLocalizedString("name"));
}
