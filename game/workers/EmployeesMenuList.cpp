/*
 * Sorts the roster and keeps the column of cards in step with it. A tab, a change in the number of
 * workers or a tutorial step leads to callAllCard(), which throws the old cards away, makes new
 * ones in the current order, restores the scroll position and updates the tabs. Cards are placed
 * once in cardLayer_, and scrolling moves that layer and then lets each card check whether it is
 * in view. currentSort_, sortAscending_ and battleSlot_ together settle the order.
 */
#include "workers/EmployeesMenu.h"

#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "player/Player.h"
#include "ui/Layout.h"
#include "ui/ListPanel.h"
#include "workers/EmployeeCard.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>
#include <unordered_map>

namespace {

constexpr int kSortButtonSpacing = 38;
constexpr int kArrowTag = 2;

/// Without regard to case, and only as far as the shorter one goes.
int compareNames(const std::string& one, const std::string& other) {
    // Taking the byte as unsigned keeps those above 127 from turning negative and sorting before
    // the letters.
    const auto upper = [](unsigned char byte) { return byte >= 'a' ? byte - 32 : byte; };
    for (std::size_t at = 0; at < std::min(one.size(), other.size()); ++at) {
        if (const int difference = upper(one[at]) - upper(other[at]); difference != 0)
            return difference;
    }
    return 0;
}

/// Of two who are equal in that order, the one with the higher force comes first.
GxArray* sortRoster(EmployeesMenu::Order order, bool ascending, bool forBattle) {
    // Worked out once per worker, since the comparison below runs many times for each.
    std::unordered_map<const GxObject*, int> force;
    std::unordered_map<const GxObject*, std::string> shownName;
    for (const Worker* worker : roster()) {
        force[worker] = forBattle ? worker->getBattleForce() : WorkerManager::computeWfForWorker(worker);
        shownName[worker] = recordOf(worker).getLocalizedString("name");
    }
    return gxSortedArray(Player::get()->getWorkerPool(), [&](GxObject* first, GxObject* second) {
        const auto *one = static_cast<Worker*>(first), *other = static_cast<Worker*>(second);
        // 1 if the first is stronger, -1 if weaker. Comparing rather than subtracting can't
        // overflow.
        const int byForce = (force[one] > force[other]) - (force[one] < force[other]);
        const int difference = order == EmployeesMenu::kByRest ? one->getIsRest() - other->getIsRest()
                               : order == EmployeesMenu::kByWf ? byForce
                                                               : compareNames(shownName[one], shownName[other]);
        // Ties ignore the direction. By force, descending, with 300 against 200: byForce is 1, (1
        // < 0) is false and equals ascending, so 300 goes first. Two who are equal in force as
        // well give false both ways, as a sort requires.
        return difference == 0 ? byForce > 0 : (difference < 0) == ascending;
    });
}

} // namespace

void EmployeesMenu::initSortingButton() {
    // Keep these in the sequence of the Order enum: updateSortingButtonVisual() counts through
    // them from kByWf, and selectBattleWorker() renames the first.
    createSortingButton(GxLocalize("btn_worker_menu_sort_wf"), {0, 211, 255}, kByWf);
    createSortingButton(GxLocalize("btn_worker_menu_sort_alpha"), {200, 200, 0}, kByName);
}

void EmployeesMenu::createSortingButton(const std::string& text, GxColor3B color, Order order) {
    const GxPoint offset(kSortButtonSpacing * sortButtons_.size(), 0);
    GxSprite* button = ListPanel::addTab(panel_, text, 14, color, ofParent(0.135f, 0.935f) + offset).z(102);
    taps_.add(button, [this, order] { chooseOrder(order); }).sound("click.mp3").when([this] {
        return !restButtonStep_;
    });
    sortButtons_.emplace_back(button);
}

void EmployeesMenu::chooseOrder(Order order) {
    // The same tab again reverses the direction. A newly chosen one starts with the strongest for
    // force and with A for names.
    sortAscending_ = order == currentSort_ ? !sortAscending_ : order != kByWf;
    currentSort_ = order;
    callAllCard();
}

void EmployeesMenu::updateSortingButtonVisual() {
    // kByRest has no tab, so none is marked when the menu opens.
    int order = kByWf;
    for (GxSprite* button : sortButtons_) {
        const bool isChosen = order++ == currentSort_;
        ListPanel::markTab(button, isChosen);
        // Without this a new arrow would be laid over the old one at each rebuild.
        button->removeChildByTag(kArrowTag);
        if (isChosen) {
            addSprite(button, sortAscending_ ? "upArrow.png" : "downArrow.png", {26, 4})
                .anchor(0, 0)
                .scale(0.5f)
                .tag(kArrowTag)
                .shadow();
        }
    }
    if (!attributionMode_)
        countLabel_->setString(gxFormat("(%zu)", cards_.size() + Player::get()->getFriendsWorkerPool()->count()));
}

void EmployeesMenu::callAllCard() {
    emptyAllCard();
    for (Worker* worker : GxForeach<Worker>(sortRoster(currentSort_, sortAscending_, battleSlot_.has_value())))
        callCard(worker);
    // Only now, because the limit depends on the number of cards. A shorter list may pull the
    // layer back.
    scrollTo(cardLayer_->getPosition().y);
    updateSortingButtonVisual();
}

void EmployeesMenu::callCard(Worker* worker) {
    EmployeeCard* card = EmployeeCard::create(worker, battleSlot_.has_value());
    const GxSize panel = panel_->getContentSize();
    // The 2 makes up for the layer's half scale. On a panel 300 high with cards of 100, the first
    // stands at 468 and the second at 368.
    const float y = 2 * panel.height * 0.78f - static_cast<float>(cards_.size() * card->getTextureHeight());
    addAt(cardLayer_, card, {panel.width, y});
    card->setOriginPositionY(static_cast<int>(y));
    // emptyAllCard() forgets the tutorial card, so a rebuild during the step stars each card and
    // lets any of them be chosen again.
    card->setRestButtonStarred(restButtonStep_ && !tutorialCard_);
    cards_.emplace_back(card);
}

void EmployeesMenu::emptyAllCard() {
    tutorialCard_ = nullptr;
    discard(tutorialArrow_);
    // cards_ is already empty while the cards are erased, and the list taken from it holds them
    // until the loop ends.
    for (EmployeeCard* card : std::exchange(cards_, {}))
        card->eraseObject();
}

void EmployeesMenu::scrollTo(float y) {
    if (cards_.empty())
        return;
    // Half a card, for the layer's scale, plus one for rounding. Five cards of 100 give a step of
    // 51 and a limit of 204, which brings the last card up to the first one's place.
    const int step = cards_.front()->getTextureHeight() / 2 + 1;
    cardLayer_->setPositionY(std::clamp(y, 0.0f, static_cast<float>((cards_.size() - 1) * step)));
    for (EmployeeCard* card : cards_)
        card->checkIsOnScreen();
}

void EmployeesMenu::checkAllCardForRefresh() {
    // While the menu can't be touched the animation rests and the roster isn't compared.
    if (!acceptsTouches())
        return recruitAnimSprite_->stopAllActions();
    if (recruitAnimSprite_->numberOfRunningActions() == 0)
        recruitAnimSprite_->runAction(recruitAnimAction_);
    // Only the number is compared, so a change in a worker's own values doesn't rebuild the list.
    if (cards_.size() != Player::get()->getWorkerPool()->count())
        callAllCard();
}
