/*
 * Draws the tutorial overlay and moves its parts. drawMenu builds once what lasts for the whole
 * tutorial, the two bars and the speaker, and ends in redrawPage, which replaces the step number,
 * bubble, buttons and tip for each page. The parts hang on each other: bubble and buttons on the
 * speaker, the step number on the top bar, the tip on the bottom bar, so these must exist before a
 * page is drawn. Pages are read from page_, but the speaker is made from speakerPage_, the page
 * that was current when it was first drawn. The slides and fades at the end only move or dim
 * nodes, which stay in place for the next page.
 */
#include "quests/TutorialMenu.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "base/GxText.h"
#include "customers/CloseUp.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "products/Car.h"
#include "quests/DelegateCaller.h"
#include "quests/FigureTextures.h"
#include "services/GameManager.h"
#include "ui/Flourishes.h"
#include "ui/Palette.h"
#include "ui/Rest.h"
#include "workers/WorkerManager.h"

namespace {

constexpr GxColor3B kPaleBlue{138, 222, 255};
constexpr float kBarSlideSeconds = 0.4f;
constexpr float kBarSlideDistance = 50;
constexpr float kDarkFadeSeconds = 0.2f;
constexpr float kSecondsUntilButtonAttracts = 3;
constexpr float kSecondsToRead = 1.5f;
constexpr float kSecondsToFollow = 0.3f;
constexpr GxSize kFigureSize{32, 40};
constexpr float kSpeakerScale = 4;

// The parts of a worker's figure
constexpr int kLeftLegTag = 1;
constexpr int kRightLegTag = 2;
constexpr int kSwayingArmTag = 11;
constexpr int kWavingArmTag = 12;
constexpr int kToolTag = 15;
constexpr int kHelmetTag = 105;

/// The screen in the overlay's own points.
GxSize overlaySize() {
    // The overlay is scaled by the device scale, so its own points are larger on a tablet: 960
    // screen points are 960 / 1.2 = 800 here.
    return screenSize() * (1 / TutorialMenu::getDeviceScale());
}

void slideBar(GxSprite* bar, float y) {
    bar->stopAllActions(); // Two moves would add up.
    bar->runAction(GxMoveTo::create(kBarSlideSeconds, {0, y}));
}

std::string orBlank(const std::string& text) {
    return text.empty() ? " " : text;
}

float fontScale() {
    return Player::get()->getFontSizeMultiplier("Tutorial");
}

// The length is counted in bytes, so text with accents or non-Latin letters shrinks sooner. A text
// of 70 bytes gets 9; on a tablet 9 * 1.2 = 10.8 is cut to 10 before the font multiplier is
// applied, and the result is cut again.
int bubbleFontSize(const std::string& text) {
    const int size = text.size() < 64 ? 10 : text.size() < 96 ? 9 : 8;
    return static_cast<int>(static_cast<int>(size * TutorialMenu::getDeviceScale()) * fontScale());
}

// "Next" with its 4 bytes keeps the size asked for; from 7 bytes on a caption gets 8.
float captionFontSize(const std::string& caption, float sizeIfShort) {
    return caption.size() < 7 ? sizeIfShort : 8;
}

void followLeadingProduct() {
    const Player* player = Player::get();
    const Car* leader = player->getCarArray()->at<Car>(0);
    MainGameLayer* factory = player->getMainGameLayer();
    if (leader && factory)
        factory->aimCameraAt(*leader->getMasterNode(), kSecondsToFollow, TutorialMenu::kBesideBubble);
}

/// In the speaker's own points. Low down it also makes room for his face.
GxPoint riseOfBubble(const RHDict& page) {
    // Dividing by the speaker's scale turns overlay points into his. A rise of -20 gives {18, -20}
    // / 4 = {4.5, -5}: lower, and to the right. The bubble and the main button add the same offset
    // and so move together.
    const auto rise = static_cast<float>(page.getDouble("bubbleRise"));
    return GxPoint{rise < 0 ? 18.0f : 0, rise} * (1 / kSpeakerScale);
}

RHDict storyCharacterOf(const RHDict& page) {
    return inCloseUp(CustomerManager::get()->generateDictionaryForCharacterIndex(page.getInt("characterIndex")));
}

} // namespace

float TutorialMenu::getDeviceScale() {
    return DeviceInfo::isTabletDevice() ? 1.2f : 1;
}

HUDLayer* TutorialMenu::getCurrentHudlayer() {
    HUDLayer* hud = factoryHud();
    return hud && hud->isRunning() ? hud : nullptr;
}

// What stays for the whole tutorial

void TutorialMenu::drawMenu() {
    // The order matters: redrawPage measures the title that drawTopBar makes and hangs its nodes
    // on both bars and the speaker.
    drawTopBar();
    bottomBar_ = addSprite(this, "shopBottomBar.png", {0, 0}).anchor(0, 0).z(4);
    stretchAcross(bottomBar_, overlaySize().width);
    drawSpeaker();
    redrawPage();
}

void TutorialMenu::drawTopBar() {
    topBar_ = addSprite(this, "tutorialUpperBar.png", {0, overlaySize().height}).anchor(0, 1).z(15);
    stretchAcross(topBar_, overlaySize().width);
    titleLabel_ = addLabel(topBar_, page_.getLocalizedString("tutorialMainTitle"), 16, {10, 13})
                      .anchor(0, 0)
                      .scale(0.5f)
                      .z(2)
                      .shadow({0, -2});
    addLabel(topBar_, orBlank(page_.getLocalizedString("tutorialSmallTitle")), 8, {12, 6})
        .anchor(0, 0)
        .scale(0.5f)
        .z(2)
        .color(kPaleBlue);
}

void TutorialMenu::drawSpeaker() {
    // Set before makeSpeaker, which reads it. Later pages leave it alone, so refreshTexture can
    // find the same figure again.
    speakerPage_ = page_;
    GxSprite* figure = makeSpeaker();
    if (!figure) {
        figure = GxSprite::create(); // The bubble and the buttons hang on it.
        figure->setContentSize(kFigureSize);
    }
    if (GxNode* arm = figure->getChildByTag(kWavingArmTag))
        makeArmAnimation(arm);
    if (GxNode* arm = figure->getChildByTag(kSwayingArmTag)) {
        makeArm2Animation(arm);
        // The tool stays in the figure but is scaled to nothing, so the swaying hand looks empty.
        if (GxNode* tool = arm->getChildByTag(kToolTag))
            tool->setScale(0);
    }
    speaker_ = addAt(this, figure, {screenSize().width * 0.08f, 118.4f}).scale(kSpeakerScale).z(20);
    addSprite(speaker_, "workerShadowBig.png", {getDeviceScale() * 18, -4}).scale(0.5f).z(-10);
}

GxSprite* TutorialMenu::makeSpeaker() const {
    if (!speakerPage_.getBool("isCharacterWorker"))
        return CustomerManager::get()->generateCustomerFrame(storyCharacterOf(speakerPage_));
    WorkerManager* workers = WorkerManager::get();
    if (const std::string model = speakerPage_.getString("monsterName"); !model.empty())
        return workers->getWorkerSpriteForWorkerData(workers->getWorkerByName(model), /*dark*/ false);
    return workers->getWorkerSpriteForCharacterIndex(speakerPage_.getInt("characterIndex"));
}

void TutorialMenu::makeArmAnimation(GxNode* arm) {
    // One round lasts 0.5 + 0.2 + 2 * 0.2 + 1 = 2.1 seconds: raise the arm, pause, wag twice by 5
    // degrees to either side of -110, rest.
    GxAction* wag = GxSequence::create({GxRotateTo::create(0.1f, -115), GxRotateTo::create(0.1f, -105)});
    arm->runAction(GxRepeatForever::create(GxSequence::create(
        {GxRotateTo::create(0.5f, -110), GxDelay::create(0.2f), GxRepeat::create(wag, 2), GxDelay::create(1)})));
}

void TutorialMenu::makeArm2Animation(GxNode* arm) {
    arm->runAction(
        GxRepeatForever::create(GxSequence::create({GxRotateTo::create(1.5f, 7), GxRotateTo::create(1.5f, -7)})));
}

void TutorialMenu::refreshTexture() {
    gxLog("%s : %s", __func__, "Start TutorialMenu");
    // The existing speaker node is kept and only its textures are renewed, because the bubble and
    // the buttons are its children. For a worker, a newly made figure serves as the source for the
    // body and the tagged limbs.
    if (!speaker_)
        return;
    if (!speakerPage_.getBool("isCharacterWorker"))
        CustomerManager::get()->reloadTexture(speaker_, storyCharacterOf(speakerPage_));
    else
        takeTextures(speaker_, makeSpeaker(), {kLeftLegTag, kRightLegTag, kSwayingArmTag, kWavingArmTag});
}

// What changes with the page

void TutorialMenu::redrawPage() {
    displayStepTitle();
    // A page without this entry leaves a background that is already up as it is; hideCharacter is
    // what fades it out.
    if (page_.getBool("displayDarkBg"))
        displayDarkBg();
    displayBubble();
    displayBubbleButton();
    displayTipString();
}

void TutorialMenu::displayStepTitle() {
    discard(stepLabel_);
    // A tutorial with a single page shows no step and logs none. The old label is discarded before
    // this test, so a missing page does not keep the previous number.
    if (pages_.count() < 2 || page_.isNull())
        return;
    const std::string step = gxFormat("%i/%i", pageIndex_ + 1, pages_.count());
    // The title starts at x 10 and is drawn at half size, so a width of 200 ends at 110 and the
    // step begins at 118, 8 points behind it.
    const float left = titleLabel_->getContentSize().width / 2 + 18;
    stepLabel_ = addLabel(topBar_, step, 16, {left, 13}).anchor(0, 0).scale(0.5f).z(2).color(kPaleBlue).shadow({0, -2});

    GameManager::get()->logGameEvent("TUTORIAL", {{"category", tutorialName_}, {"progress", step}});
}

void TutorialMenu::viewSubject() {
    // Tested as a string, so that alert number 0 differs from a page that names no alert.
    if (HUDLayer* hud = factoryHud(); hud && !page_.getString("viewAlert").empty())
        hud->aimAtAlert(page_.getInt("viewAlert"), kBesideBubble);
    if (page_.getBool("viewProduct"))
        followLeadingProduct();
}

void TutorialMenu::displayBubble() {
    // During init the overlay is not running yet; onEnter then aims the camera for the first page.
    if (isRunning())
        viewSubject();
    discard(bubble_);
    bubble_ = addSprite(speaker_, "longBubble2.png", GxPoint{50, 27} + riseOfBubble(page_)).scale(0.5f).z(-1);
    // While the bubble rests, isMeantForScreen turns down touches beside it, so a stray tap cannot
    // skip a page that has just appeared.
    letRest(bubble_, kSecondsToRead);
    const GxSize size = bubble_->getContentSize();
    const std::string text = orBlank(page_.getLocalizedString("text"));
    // The label is drawn at half size, so on a phone a width of 1.6 fills 1.6 * 0.5 = 0.8 of the
    // bubble. The division by the device scale offsets the larger font that bubbleFontSize picks
    // on a tablet.
    GxNode* words = GxSpriteExt::makeColoredLabel(text, {size.width * 1.6f, size.height}, GxTextAlignment::Left,
                                                  bubbleFontSize(text), {24, 96, 150}, /*shadow*/ false,
                                                  GxSpriteExt::kWordShadowColor, /*typewriter*/ true);
    addAt(bubble_, words, ofParent(0.5f, 0.7f) + GxPoint{0, -1}).scale(0.5f / getDeviceScale());

    if (GxNode* helmet = speaker_->getChildByTag(kHelmetTag))
        helmet->runAction(GxJumpBy::create(0.3f, {}, page_.getDouble("helmetJumpHeight"), 1));
}

void TutorialMenu::displayBubbleButton() {
    discard(mainButton_);
    discard(secondButton_);
    if (const std::string caption = page_.getLocalizedString("buttonString"); !caption.empty()) {
        GxSprite* button = addButton(speaker_, "greenButton.png", caption, captionFontSize(caption, 14),
                                     GxPoint{52, 18} + riseOfBubble(page_))
                               .scale(kButtonScale);
        gxAfter(button, kSecondsUntilButtonAttracts, [button] { GxSpriteExt::makeButtonScaleToAttract(button); });
        // onMainButton looks up what to do in page_ when the tap comes. It also stops the
        // attracting animation and sets the scale back to kButtonScale.
        taps_.add(button, &TutorialMenu::onMainButton).sound("click.mp3").withoutPress();
        mainButton_ = button;
    }
    if (const std::string caption = page_.getLocalizedString("button2String"); !caption.empty()) {
        // The mere presence of hideButton2, whatever its value, puts the button at -4 instead of
        // 8; the button is still shown.
        const Place place{52, page_.hasObject("hideButton2") ? -4 : 8};
        secondButton_ = addButton(speaker_, "blueButton.png", caption, captionFontSize(caption, 16), place)
                            .scale(kButtonScale)
                            .z(10);
        // The action is fixed here, while the page is drawn, and the handler's pointer keeps the
        // caller alive as long as the handler exists.
        const GxPointer<DelegateCaller> caller = DelegateCaller::create(delegate_, page_.getString("button2Selector"));
        taps_.add(secondButton_, [caller] { caller->performAction(); });
    }
}

void TutorialMenu::displayTipString() {
    discard(tipLabel_);
    const std::string tip = page_.getLocalizedString("tipString");
    if (tip.empty())
        return;
    const std::string text = gxFormatText(GxLocalize("msg_tips_string"), tip);
    gxLog("%s", text.c_str());
    // Dividing by the bar's scale in the scene undoes what the label would inherit from the bar
    // and the overlay, so the tip's height does not depend on them.
    tipLabel_ = addColoredText(bottomBar_, text, 8 * fontScale(), ofParent(0, 0.5f) + GxPoint{150, 0}, 360,
                               {kTipBlue, /*shadow*/ true, GxTextAlignment::Left})
                    .scale(1 / gxGetNodeScaleRelativeToScene(bottomBar_).y)
                    .z(15);
}

// Coming and going

void TutorialMenu::displayDarkBg() {
    // Made when a page first asks for it and then reused: hideDarkBg leaves the node at opacity 0,
    // from where it fades in again.
    if (!darkBackground_) {
        darkBackground_ = GxSpriteExt::createDarkBackground();
        addChild(darkBackground_);
    } else if (darkBackground_->getOpacity() == 0) {
        darkBackground_->runAction(GxFadeIn::create(kDarkFadeSeconds));
    }
}

void TutorialMenu::hideDarkBg() {
    if (darkBackground_)
        darkBackground_->runAction(GxFadeTo::create(kDarkFadeSeconds, 0));
}

void TutorialMenu::slideSpeaker(float direction) {
    // The move is relative, so each slide out needs exactly one slide back. characterHidden_ sees
    // to that: a second hideCharacter does not slide again, and displayNextPage brings back only a
    // hidden speaker.
    speaker_->runAction(GxMoveBy::create(0.5f, ofScreen(0.2f * direction, 0)));
}

void TutorialMenu::hideBottomPart() {
    bottomBarHidden_ = true;
    slideBar(bottomBar_, -kBarSlideDistance);
}

void TutorialMenu::displayBottomPart() {
    // bottomBarHidden_ stays set, so later pages repeat this slide; its target is absolute, so a
    // bar already at 0 stays there.
    slideBar(bottomBar_, 0);
}

void TutorialMenu::hideUpperPart() {
    topBarHidden_ = true;
    // The bar is anchored at its top, so the overlay's height is its place in view and 50 points
    // more lift it out.
    slideBar(topBar_, overlaySize().height + kBarSlideDistance);
    enableCommunityButton(true);
}

void TutorialMenu::displayUpperPart() {
    slideBar(topBar_, overlaySize().height);
    enableCommunityButton(false);
}

float TutorialMenu::getLowerHeight() const {
    return bottomBar_->getBoundingBox().size.height;
}

bool TutorialMenu::isTouchOnBottomOrTopBar(const GxTouch& touch) const {
    // The touch is converted into the bar's own space, so scale and slides are accounted for and a
    // bar that has moved away no longer claims its old place.
    const auto isOn = [&](const GxNode* bar) {
        return GxRect({}, bar->getContentSize()).containsPoint(bar->convertTouchToNodeSpace(touch));
    };
    return isOn(topBar_) || isOn(bottomBar_);
}
