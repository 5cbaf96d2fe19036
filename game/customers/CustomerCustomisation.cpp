/*
 * Lets the player put together an avatar in a dialog, part by part or at random. The work is done
 * on avatar_, the dialog's own dictionary: taps replace parts of it or all of it and have the
 * picture drawn again, and exitMenu hands it to the player and saves it. An index into kCategories
 * also picks the label and the selected part in categories_, so both keep the same order. drawBg
 * has to run before a category is selected, as it makes the labels, hand and band that
 * selectCategory moves.
 */
#include "customers/CustomerCustomisation.h"

#include "actions/GxActions.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "quests/TutorialMenu.h"
#include "social/ProfileWindow.h"
#include "ui/ListPanel.h"

namespace {

constexpr const char* kTutorial = "avatar";
constexpr float kQuickPress = 0.1f;
/// The area grows with the square of this; any more, and a name would take the taps meant for the next.
constexpr float kNameReach = 1.2f;
/// It marks the part of the avatar that is being changed, beside the column of names. As shares of the dialog.
constexpr float kBandAcross = 0.65f, kBandWidth = 0.66f;
constexpr float kBandMoveSeconds = 0.3f;

/// The band lies over the part: at a share of the dialog's height, and so many times its own height.
constexpr struct {
    // The text key of the label in the column.
    const char* name;
    // Names the part both in the avatar's dictionary and in the lists of parts for a sex.
    const char* key;
    float bandHeight;
    float bandScale;
} kCategories[] = {{"lbl_customer_skin", "head", 0.65f, 2.5f}, {"lbl_customer_hair_style", "hair", 0.65f, 2.5f},
                   {"lbl_customer_eyes", "eyes", 0.55f, 1},    {"lbl_customer_lips", "beard", 0.5f, 0.5f},
                   {"lbl_customer_body", "body", 0.4f, 3},     {"lbl_customer_legs", "legs", 0.3f, 1},
                   {"lbl_customer_shoes", "shoes", 0.25f, 1},  {"lbl_customer_accessories", "frontItem", 0.5f, 4}};
constexpr int kCategoryCount = std::size(kCategories);

} // namespace

// The entries are copied into a new dictionary, so replacing a part here doesn't replace it in the
// manager's. The first category is selected last, once there is something to mark.
bool CustomerCustomisation::init() {
    avatar_ = RHDict::create();
    avatar_.copyAll(CustomerManager::get()->getCurrentAvatarDic());
    drawBg();
    schedule(&CustomerCustomisation::updateArrowNode);
    selectCategory(0);
    return true;
}

void CustomerCustomisation::onEnter() {
    PopupWindow::onEnter();
    // The node may enter more than once; the stored window keeps the tutorial from being opened
    // again.
    if (tutorial_ || Player::get()->isTutorialFinished(kTutorial))
        return;
    tutorial_ = TutorialMenu::create(kTutorial, 0, this);
    Player::get()->addPopupWindow(tutorial_, 1000);
}

void CustomerCustomisation::performTutorialActionByName(const std::string& action) {
    gxLog("CustomerCustomisation::performTutorialActionByName() does not support any action. Passed: %s",
          action.c_str());
}

void CustomerCustomisation::refreshTexture() {
    gxLog("%s : %s", "refreshTexture", "Start CustomerCustomisation");
    // The call may come before the dialog is drawn, when there is no place for a picture yet.
    if (dialog_)
        refreshAvatarSprite();
}

// Drawing

void CustomerCustomisation::drawBg() {
    addChild(GxSpriteExt::createDarkBackground(), -1);
    dialog_ = addSprite(this, "dialogBox2.png", ofScreen(0.5f, 0.5f)).scale(2).softShadow();
    const float width = dialog_->getContentSize().width;
    GxSprite* titleBar = addBand(dialog_, {width - 8, 12}, {20, 54, 94}, ofParent(0.5f, 0.9f));
    addLabel(titleBar, GxLocalize("title_customer_create_avatar"), 16, centered()).scale(0.5f);
    band_ =
        addBand(dialog_, {kBandWidth * width, 10}, kGxWhite, centered())
            .opacity(40)
            .z(1)
            .run(GxRepeatForever::create(GxSequence::create({GxFadeTo::create(0.6f, 80), GxFadeTo::create(0.6f, 40)})));
    addSprite(dialog_, "avatarHighlight.png", ofParent(0.5f, 0.47f)).scale(0.5f).z(2);
    refreshAvatarSprite();

    // The sex is read at the time of the tap, so it follows an earlier tap on one of the sex
    // buttons.
    taps_.add(addButton(dialog_, "blueButton.png", GxLocalize("btn_customer_randomotron"), 11, ofParent(0.5f, 0.15f))
                  .scale(0.5f),
              [this] { randomize(avatar_.getString("sex")); });
    taps_.add(
        addButton(dialog_, "greenButton.png", GxLocalize("btn_customer_finish"), 11, ofParent(0.5f, 0)).scale(0.5f),
        &CustomerCustomisation::exitMenu);
    addSexButton("male", "msg_male", {60, 170, 255}, -15);
    addSexButton("female", "msg_female", {242, 100, 190}, 15);
    drawArrows();
    drawCategories();
}

// The tap handler keeps the pointer to sex, so pass text that outlives the dialog, such as a
// literal. A tap makes a whole new avatar, even if it has that sex already.
void CustomerCustomisation::addSexButton(const char* sex, const char* captionKey, GxColor3B color, float x) {
    const Place place = ofParent(0.5f, 0.9f) + GxPoint{x, -13};
    GxSprite* button = ListPanel::addTab(dialog_, GxLocalize(captionKey), 13, color, place).scale(0.8f).z(200);
    ListPanel::markTab(button, true);
    taps_.add(button, [this, sex] { randomize(sex); });
}

void CustomerCustomisation::drawArrows() {
    // The three buttons share one node, so updateArrowNode can move them together.
    arrows_ = addAt(dialog_, GxNode::create(), ofParent(0.72f, 0.5f)).z(13);
    GxSprite* previous = addSprite(arrows_, "leftArrowBox.png", {0, 0}).scale(0.5f);
    const float width = previous->getContentSize().width;
    taps_
        .add(addSprite(arrows_, "smallOkBox.png", {width / 2 + 2, -0.5f}).scale(0.5f),
             [this] { selectCategory((currentCategory_ + 1) % kCategoryCount); })
        .press(kQuickPress);
    taps_.add(addSprite(arrows_, "rightArrowBox.png", {width + 4, 0}).scale(0.5f), [this] { stepPart(1); })
        .press(kQuickPress);
    taps_.add(previous, [this] { stepPart(-1); }).press(kQuickPress);
}

void CustomerCustomisation::drawCategories() {
    GxNode* column = addAt(dialog_, GxNode::create(), ofParent(0.1f, 0)).z(3);
    // The rows go down in steps of 10: in a dialog 200 high, the first label is at 144 and the
    // eighth at 74.
    const float top = 0.72f * dialog_->getContentSize().height;
    for (int index = 0; index < kCategoryCount; ++index) {
        HDLabelTTF* label = addLabel(column, GxLocalize(kCategories[index].name), 10, {0, top - 10 * index})
                                .scale(0.5f)
                                .anchor(0, 0.5f)
                                .z(10);
        categories_.push_back({label});
        taps_.add(label, [this, index] { selectCategory(index); }).reach(kNameReach).press(kQuickPress);
    }
    hand_ = addSprite(column, "rpgHand.png", {0, 0}).scale(0.5f);
}

// The picture doesn't follow avatar_ by itself, so call this after each change. It is anchored at
// its lower edge, so avatars of different heights stand on the same line.
void CustomerCustomisation::refreshAvatarSprite() {
    discard(avatarPicture_);
    avatarPicture_ =
        addAt(dialog_, CustomerManager::get()->generateCustomerFrame(avatar_), centered() + GxPoint{0, -25})
            .scale(2)
            .anchor(0.5f, 0)
            .z(10);
}

// Scheduled, so that the arrows travel along with the band while it glides to another part.
void CustomerCustomisation::updateArrowNode() {
    arrows_->setPositionY(band_->getPosition().y);
}

// Editing

void CustomerCustomisation::selectCategory(int index) {
    // The index must be one of kCategories, as it is used on both lists without a check.
    currentCategory_ = index;
    for (const Category& category : categories_) {
        const bool isChosen = &category == &categories_[index];
        category.label->setPositionX(isChosen ? 5 : 0);
        category.label->setColor(isChosen ? kGxWhite : GxColor3B{177, 233, 255});
        // The shadow is taken off every label before the chosen one gets its own, so selecting the
        // same category twice doesn't pile up shadows.
        category.label->removeChildByTag(GxSpriteExt::kShadowTag);
    }
    GxSpriteExt::makeShadowSprite(categories_[index].label);
    // Read after the label was indented, so the hand ends up at x 5 - 10 = -5.
    hand_->setPosition(categories_[index].label->getPosition() + GxPoint{-10, 0});

    // Moves add up, so one that is under way has to end.
    constexpr int kMoveTag = 1;
    const GxPoint place = ofParent(kBandAcross, kCategories[index].bandHeight).within(*dialog_);
    // Stopping by tag spares the band's endless fading.
    band_->stopActionByTag(kMoveTag);
    band_->runAction(GxTogether::create({GxScaleTo::create(kBandMoveSeconds, 1, kCategories[index].bandScale),
                                         GxMoveTo::create(kBandMoveSeconds, place)}),
                     kMoveTag);
}

// Moves to the next or previous part for the avatar's sex and wraps around: with 5 parts, 4 + 1
// gives 0 and 0 - 1 gives 4.
void CustomerCustomisation::stepPart(int step) {
    const std::string key = kCategories[currentCategory_].key;
    const RHArray parts = RHDict(CustomerManager::get()->getAllCustomerData())
                              .getDictionaryEx("sprite")
                              .getDictionaryEx(avatar_.getString("sex"))
                              .getArray(key);
    // Without parts there is nothing to wrap to, and getting one would fail.
    if (parts.count() == 0)
        return;
    // A reference, so the new position is remembered for this category when the player comes back
    // to it.
    int& selected = categories_[currentCategory_].partSelected;
    const int next = selected + step;
    selected = next < 0 ? parts.count() - 1 : next >= parts.count() ? 0 : next;

    // Copied because partSelected is written into it, which must not end up in the manager's data.
    const RHDict part = parts.getDictionaryExAt(selected).copy();
    part.setInt("partSelected", selected);
    // One choice dresses both legs. The right one gets its own copy, so the two entries don't
    // share a dictionary.
    if (key == "legs")
        avatar_.setDictionary("rightLegs", part.copy());
    avatar_.setDictionary(key, part);
    gxLog("allBodyPart %s", part.prettyPrint().c_str());
    refreshAvatarSprite();
}

// Replaces the whole dictionary, so parts chosen by hand before are gone.
void CustomerCustomisation::randomize(const std::string& sex) {
    avatar_ = CustomerManager::get()->generateRandomCustomerDictionaryForSex(sex);
    refreshAvatarSprite();
}

void CustomerCustomisation::exitMenu() {
    // Once the dialog is off the screen, a further call must not save or close again.
    if (!getParent())
        return;
    Player& player = *Player::get();
    // The player gets the avatar before the profile is refreshed, so that the new one is in place
    // by then. It is stored even if nothing was changed.
    player.setPlayerAvatarDic(avatar_);
    gxLog("AVTAR : %s", avatar_.prettyPrint().c_str());
    if (auto* profile = dynamic_cast<ProfileWindow*>(sender_.data()))
        profile->refreshCurrentAvatar();
    player.shallSaveAllDataTurnOn();
    player.saveDictionary(avatar_, SaveFile::kAvatar);
    // Closing comes last, as the steps above still use the dialog's avatar_ and sender_.
    PopupWindow::exitMenu();
}
