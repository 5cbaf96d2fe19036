/*
 * Holds the behaviour of the quest window: its two ways of being filled, the highlighting of rows
 * and the actions behind its buttons. Both init() versions set quest_ and end in makeCard(), which
 * draws the window and registers the actions in taps_. onTouchEnded() passes the touch to taps_,
 * which leads to the validate methods, and several of these finish through closeWithList().
 */
#include "quests/QuestDetailsBox.h"

#include "audio/GxAudio.h"
#include "campaigns/CampaignManager.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "quests/QuestMenu.h"
#include "social/SocialManager.h"
#include "store/NeedThisItem.h"
#include "ui/EventPrompt.h"

namespace {

constexpr int kTouchPriority = -10;
constexpr float kHeldRowScale = 1.05f;

} // namespace

QuestDetailsBox* QuestDetailsBox::create(int level, int index) {
    return gxCreate<QuestDetailsBox>(level, index);
}

QuestDetailsBox* QuestDetailsBox::create(const RHDict& quest) {
    return gxCreate<QuestDetailsBox>(quest);
}

QuestDetailsBox::QuestDetailsBox() : PopupWindow(kTouchPriority) {}

bool QuestDetailsBox::init(int level, int index) {
    quest_ = QuestManager::get()->getQuestData(level, index);
    questIndex_ = index;
    makeCard();
    return true;
}

bool QuestDetailsBox::init(const RHDict& quest) {
    gxLog("currentQuest %s", quest.prettyPrint().c_str());
    quest_ = quest;
    giverLook_ = quest.getObject<GxDictionary>("characterDic");
    isFriendRequest_ = quest_.isFriendRequest();
    makeCard();
    return true;
}

void QuestDetailsBox::refreshTexture() {
    gxLog("%s : %s", __func__, "Start QuestDetailsBox");
    // quest_ survives the redraw, and makeCard() itself forgets the old rows and tap targets.
    removeAllChildren();
    makeCard();
}

bool QuestDetailsBox::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    int index = 0;
    for (GxSprite* row : rows_) {
        // The index advances for every row, touched or not, so it stays in step with the quest's
        // objectives.
        const bool isOpen = !QuestManager::get()->checkIfObjectiveIsCompleteForObjective(index++);
        row->setScale(isOpen && GxSpriteExt::doStandardCheck(row, touch) ? kHeldRowScale : 1);
    }
    return true;
}

void QuestDetailsBox::onTouchEnded(const GxTouch& touch) {
    for (GxSprite* row : rows_)
        row->setScale(1);
    taps_.tap(touch);
}

bool QuestDetailsBox::isRowPressable(int index) const {
    const QuestManager* quests = QuestManager::get();
    return quests->questIsActive() || quests->getCurrentQuestData() != quest_.data() ||
           !quests->checkIfObjectiveIsCompleteForObjective(index);
}

void QuestDetailsBox::validateAccept() {
    // Accepting a quest can close other menus and release this window, so the reference keeps it
    // valid until closeWithList() has run.
    const GxPointer<QuestDetailsBox> keptAlive = this;
    // Without a giver's look the quest came from the table and is accepted by index. Otherwise its
    // own data is handed over.
    if (giverLook_.isNull())
        QuestManager::get()->acceptQuest(questIndex_);
    else
        acceptHandedQuest();
    closeWithList();
}

void QuestDetailsBox::acceptHandedQuest() {
    CampaignManager* campaigns = CampaignManager::get();
    // A campaign that is started and not paused blocks the quest. The prompt is queued and nothing
    // is accepted, but validateAccept() still closes this window.
    if (campaigns->isCampaignStarted() && !campaigns->isCampaignPaused()) {
        Player::get()->addPopupWindowDelayed(EventPrompt::createForMustPauseCampaign(), 0);
        return;
    }
    QuestManager::get()->acceptQuestData(quest_);
    if (isFriendRequest_)
        SocialManager::get()->eraseGameRequest(quest_.getString("id"));
}

void QuestDetailsBox::validateAbandon() {
    GxAudio::get()->playEffect("click.mp3");
    if (QuestManager::get()->questIsActive()) // It may have ended behind the window.
        QuestManager::get()->failQuest();
    closeWithList();
}

void QuestDetailsBox::validateDismiss() {
    SocialManager::get()->eraseGameRequest(quest_.getString("id"));
    exitMenu();
}

void QuestDetailsBox::validateObjSprite(int model) {
    // Only the first objective is tested, so a quest that starts with a drag race offers no model
    // on any row.
    if (quest_.getObjective(0).getType() == OBJECTIVE_TYPE::DragRace)
        return;
    if (NeedThisItem* offer = NeedThisItem::create(NeedThisItem::Need::Model, model)) {
        offer->setSenderAs(this);
        Player::get()->addPopupWindow(offer, 0);
    }
}

void QuestDetailsBox::closeWithList() {
    // The list may not be open, as when the window was reached from the quest giver.
    if (QuestMenu* list = QuestManager::get()->getActiveQuestMenu())
        list->eraseObject();
    exitMenu();
}
