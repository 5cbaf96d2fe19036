/*
 * Puts a quest giver's figure on the street with a hopping bubble, and turns a tap on it into the
 * window that fits the running quest. The two create functions differ only in the callback that
 * makes the figure. init() calls it once, and refreshTexture() calls it again to supply fresh
 * textures for the sprite already shown.
 */
#include "quests/QuestCustomer.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "campaigns/CampaignManager.h"
#include "customers/CustomerManager.h"
#include "player/Player.h"
#include "quests/FigureTextures.h"
#include "quests/Quest.h"
#include "quests/QuestDetailsBox.h"
#include "quests/QuestManager.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"

QuestCustomer* QuestCustomer::create(int characterIndex) {
    return gxCreate<QuestCustomer>([=] { return CustomerManager::get()->getASpecificCustomerSprite(characterIndex); });
}

QuestCustomer* QuestCustomer::createWithDictionary(const RHDict& bodyParts) {
    // The callback holds its own copy of the look, since refreshTexture() may call it long after
    // the caller has changed or dropped the dictionary.
    return gxCreate<QuestCustomer>(
        [look = RHDict(bodyParts.copy())] { return CustomerManager::get()->generateCustomerFrame(look); });
}

bool QuestCustomer::init(SpriteMaker spriteMaker) {
    spriteMaker_ = std::move(spriteMaker);
    characterSprite_ = spriteMaker_();
    if (!characterSprite_)
        return false;
    addChild(characterSprite_);
    addBubble();
    addSprite(characterSprite_, "workerShadow.png", {17, -6}).scale(0.7f, 1).opacity(100).z(-50);
    // Capturing comes last, so a figure that could not be made never receives touches and the
    // handlers can rely on characterSprite_.
    touchCapture_.capture();
    return true;
}

void QuestCustomer::addBubble() {
    GxSprite* bubble =
        addSprite(characterSprite_, "workerBubble.png", ofParent(0.5f, 0) + GxPoint{0, 43}).color({128, 218, 16});
    addSprite(bubble, "questButton.png", ofParent(0.5f, 0.54f)).scale(0.42f);
    // Two hops in half a second and a rest of 4 seconds make a cycle of 4.5 seconds.
    bubble->runAction(
        GxRepeatForever::create(GxSequence::create({GxJumpBy::create(0.5f, {}, 10, 2), GxDelay::create(4)})));
}

bool QuestCustomer::onTouchBegan(const GxTouch& touch) {
    return isRunning() && GuiInfo::isOnGuiLevel(0) && GxSpriteExt::doStandardCheck(characterSprite_, touch);
}

void QuestCustomer::onTouchEnded(const GxTouch& touch) {
    const Quest quest = QuestManager::get()->getCurrentQuestData();
    // An empty quest means there is nothing to show, so the tap is ignored.
    if (!isRunning() || !GxSpriteExt::doStandardCheck(characterSprite_, touch) || quest.count() == 0)
        return;
    // A campaign quest opens the campaign's own window, unless it is also a friend request, which
    // gets the details box like other quests.
    if (quest.hasObject(Quest::kIsCampaignQuest) && !quest.hasObject(Quest::kIsFriendRequest)) {
        CampaignManager::get()->displayCampaignMainWindow();
        return;
    }
    Player::get()->addPopupWindow(QuestDetailsBox::create(quest), 0);
    GxAudio::get()->playEffect("click.mp3");
}

void QuestCustomer::refreshTexture() {
    takeTextures(characterSprite_, spriteMaker_(), /*legs*/ {1, 2});
}

void QuestCustomer::eraseObject() {
    // Touches are released first, because leaving the parent can drop the last reference and
    // delete this object.
    touchCapture_.release();
    if (getParent())
        removeFromParent();
    else
        cleanup();
}
