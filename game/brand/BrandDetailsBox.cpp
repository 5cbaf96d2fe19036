/*
 * Draws the brand editor and ties its controls to the dictionary that the brand manager holds. A
 * tap on a switch changes one number there, flags the save and redraws the symbol's name, the
 * swatches and the logo from the stored values. The name takes a longer path: an unseen text field
 * collects the keys, a scheduled update mirrors them in the name's label, and the text is stored
 * when the keyboard detaches. A tutorial can start that same edit and moves on when it ends.
 */
#include "brand/BrandDetailsBox.h"

#include "actions/GxActions.h"
#include "brand/BrandDialog.h"
#include "brand/BrandManager.h"
#include "ext/GxLocalize.h"
#include "ext/GxTextFieldTTFUtils.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "social/MarketingMenu.h"
#include "ui/Plate.h"

#include <cmath>

using namespace BrandDialog;

namespace {

constexpr const char* kTutorial = "brand";
constexpr const char* kSymbolKey = "brandLogoItem";
constexpr unsigned kLongestName = 10;
constexpr int kLogoSize = 103;
constexpr int kValueTag = 100;
constexpr int kBlinkTag = 143;

// Fetched anew for each use, because the manager replaces its dictionary when it loads. Writes
// through the result reach the manager's own data.
RHDict brandInfo() {
    return BrandManager::get()->getCurrentBrandInfo();
}

RHArray symbols() {
    return RHDict(BrandManager::get()->getAllBrandData()).getDictionaryEx("logo").getArrayEx("layer1");
}

// The cast is unchecked. It holds because addBox puts kValueTag on the label it creates, so keep
// that tag off other children of a box.
HDLabelTTF* valueLabelOf(const GxNode* box) {
    return static_cast<HDLabelTTF*>(box->getChildByTag(kValueTag));
}

std::string nameIn(const GxTextField* field) {
    return StringUtils::truncateUtf8(field->getString(), kLongestName);
}

} // namespace

bool BrandDetailsBox::init() {
    drawInfo();
    // The drawing comes first: the tutorial may ask for the name edit, which needs the name's
    // label.
    if (!Player::get()->isTutorialFinished(kTutorial)) {
        tutorial_ = TutorialMenu::create(kTutorial, 0, this);
        Player::get()->addPopupWindow(tutorial_, 1);
    }
    return true;
}

void BrandDetailsBox::setSenderAs(MarketingMenu* sender) {
    sender_ = sender;
}

// Drawing

void BrandDetailsBox::drawInfo() {
    BrandManager& brand = *BrandManager::get();
    addBand(this, screenSize(), kGxBlack, ofScreen(0.5f, 0.5f)).opacity(180).z(-1);
    dialogBox_ = addSprite(this, "dialogBox2.png", ofScreen(0.5f, 0.5f)).scale(2);

    GxSprite* nameBox = addBox(0, "lbl_brand_name", brand.getBrandName());
    nameLabel_ = valueLabelOf(nameBox);
    taps_.add(nameBox, &BrandDetailsBox::specifyCompanyName).withoutPress();
    // The box starts with a blank label; showDesign writes the symbol's name into it.
    symbolLabel_ = valueLabelOf(addSwitch(1, "lbl_brand_logo", kSymbolKey, symbols().count()));
    addColorSwitch(2, "lbl_brand_color1", "colorIndex1");
    addColorSwitch(3, "lbl_brand_color2", "colorIndex2");
    // Needs the symbol's label and both swatches, so it follows the switches.
    showDesign();

    // Brings curQuality up to date before the gauges read it.
    brand.computeCurQuality();
    for (std::size_t index = 0; index < std::size(kGauges); ++index) {
        const Gauge& gauge = kGauges[index];
        addGauge(dialogBox_, index, 0.4f, GxLocalize(gauge.editorCaption), brandInfo().getInt(gauge.infoKey));
    }
    GxSprite* ok = addButton(dialogBox_, "greenButton.png", GxLocalize("btn_ok"), 16, ofParent(0.5f, 0)).scale(0.5f);
    // Until the tutorial is finished this button doesn't close the window.
    taps_.add(ok, &BrandDetailsBox::exitMenu).when([] { return Player::get()->isTutorialFinished(kTutorial); });
}

GxSprite* BrandDetailsBox::addBox(int row, const char* captionKey, const std::string& value) {
    const GxSize dialog = dialogBox_->getContentSize();
    // Rows count down from the top. In a dialog 205 high, row 0 lies at floor(184.5) = 184 and
    // each further row 21.5 lower: 162.5, 141, 119.5.
    const float y = std::floor(0.9f * dialog.height) - row * (0.1f * dialog.height + 1);
    GxSprite* box = addField(dialogBox_, {0.75f * dialog.width, y});
    // An empty value becomes a space. The colour switches keep that blank label and show a swatch
    // over it.
    addLabel(box, value.empty() ? " " : value, 12, centered()).scale(0.5f).color(kValueColor).z(1).tag(kValueTag);
    addLabel(box, GxLocalize(captionKey), 10, ofParent(-0.45f, 0.5f)).scale(0.5f).anchor(0, 0.5f);
    return box;
}

GxSprite* BrandDetailsBox::addSwitch(int row, const char* captionKey, const char* infoKey, int count) {
    GxSprite* box = addBox(row, captionKey, "");
    GxSprite* back = addSprite(box, "switchBoxArrow.png", ofParent(0.08f, 0.5f)).scale(0.65f).color(kValueColor).z(1);
    GxSprite* forward =
        addSprite(box, "switchBoxArrow.png", ofParent(0.92f, 0.5f)).scale(0.65f).flipX().color(kValueColor).z(1);

    // Runs long after addSwitch has returned, so it captures by copy. Only the pointer of infoKey
    // is copied: pass literals or other text that outlives the window.
    const auto step = [=] {
        // Measured from the box's centre in world space. With the centre at 200, a touch at 200.5
        // still goes back and one at 201 goes forward.
        const bool goesBack = lastTouch_.x - box->convertToWorldSpace(box->getContentSize().center()).x < 1;
        GxSpriteExt::pressButton(goesBack ? back : forward, nullptr);
        // The sum is a long long, so that a stored value at the limit of int can't overflow.
        const long long next = brandInfo().getInt(infoKey) + (goesBack ? -1LL : 1LL);
        // With a count of 8, back from 0 gives 7 and forward from 7 gives 0. A stored value far
        // above the range, such as 20, lands on 0 either way.
        brandInfo().setInt(infoKey, next < 0 ? count - 1 : next >= count ? 0 : static_cast<int>(next));
        Player::get()->setShallSaveBrandData(true);
        showDesign();
    };
    // With nothing to choose from the switch must stay dead: a step back from 0 would store -1.
    taps_.add(box, step).withoutPress().when([count] { return count > 0; });
    return box;
}

void BrandDetailsBox::addColorSwitch(int row, const char* captionKey, const char* infoKey) {
    GxSprite* box = addSwitch(row, captionKey, infoKey, BrandManager::get()->getCountPaintColors());
    const GxSize size = box->getContentSize();
    // Keeps the key beside the swatch, so that showDesign can look up its colour again after any
    // step.
    swatches_.emplace_back(addPlate(box, {0.5f * size.width, 0.7f * size.height}, kGxWhite, centered()).z(1), infoKey);
}

void BrandDetailsBox::showDesign() {
    const BrandManager& brand = *BrandManager::get();
    symbolLabel_->setString(symbols().getDictionaryExAt(brandInfo().getInt(kSymbolKey)).getLocalizedString("name"));
    for (const auto& [swatch, infoKey] : swatches_)
        swatch->setColor(brand.getPaintColor(brandInfo().getInt(infoKey)));

    // The logo is a finished picture that doesn't follow the design, so it is thrown away and
    // drawn again.
    discard(logo_);
    logo_ = addAt(dialogBox_, brand.getCurrentBrandLogo(kLogoSize, kLogoSize), ofParent(0.05f, 0.95f))
                .anchor(0, 1)
                .shadow({5, -5}, 100);
    // Makes up for the dialog's scale of 2. At 2 pixels per point the logo is 206 pixels at scale
    // 0.5; halved to 0.25 it measures 51.5 in the dialog, which shows as 103.
    logo_->setScale(logo_->getScaleX() / 2, logo_->getScaleY() / 2);
}

// Touches

bool BrandDetailsBox::onTouchBegan(const GxTouch& touch) {
    const bool isOutside = !dialogBox_->getBoundingBox().containsPoint(touch.location);
    // Touches outside the dialog are claimed too, though no control is there. While the name is
    // being typed none are.
    return acceptsTouches() && !isEditingName() && (isOutside || taps_.isHit(touch));
}

void BrandDetailsBox::onTouchEnded(const GxTouch& touch) {
    // Must be stored before the tap is handed on: a switch reads it to tell its halves apart.
    lastTouch_ = touch.location;
    taps_.tap(touch);
}

void BrandDetailsBox::exitMenu() {
    discard(nameField_);
    // Steps redraw only this dialog's logo. Those handed out by getRetainedBrandLogo take on the
    // new design here.
    BrandManager::get()->refreshTexture();
    if (sender_)
        sender_->refreshAllButton();
    PopupWindow::exitMenu();
}

// The name

void BrandDetailsBox::performTutorialActionByName(const std::string& action) {
    if (action != "tutorialWaitValidateName" || !tutorial_)
        return gxLog("BrandDetailsBox does not support such TutorialMenuDelegate action: %s", action.c_str());
    tutorial_->hideCharacter();
    tutorial_->hideUpperPart();
    tutorial_->hideBottomPart();
    // Set before the keyboard opens; the detach handler reads it to turn the tutorial's page.
    isWaitingTutorialName_ = true;
    specifyCompanyName();
}

void BrandDetailsBox::specifyCompanyName() {
    // The field only takes the keys: the name's box shows what is typed.
    if (!nameField_)
        nameField_ = addAt(this, GxTextFieldTTFUtils::createWithSize({}), {0, 0}).visible(false);
    // The delegate and the current name go in before the keyboard: attaching starts the updates
    // that copy the field into the label.
    nameField_->setDelegate(this);
    nameField_->setString(BrandManager::get()->getBrandName());
    nameField_->attachKeyboard();
}

bool BrandDetailsBox::onTextFieldAttach(GxTextField*) {
    GxAction* blink =
        GxSequence::create({GxTintTo::create(0.2f, {200, 200, 255}), GxTintTo::create(0.2f, kValueColor)});
    // The tag lets the detach handler stop the blinking alone.
    nameLabel_->runAction(GxRepeatForever::create(blink), kBlinkTag);
    schedule(&BrandDetailsBox::updateBrandName);
    return false;
}

void BrandDetailsBox::updateBrandName() {
    // A lone space counts as nothing typed. The shortened text goes back into the field, so keys
    // past the limit have no effect.
    const std::string name = nameField_->getString() == " " ? "" : nameIn(nameField_);
    nameField_->setString(name);
    // The cursor mark goes to the label only and so never gets into the stored name.
    nameLabel_->setString(name + "∣");
}

bool BrandDetailsBox::onTextFieldDetach(GxTextField* field) {
    // Shortens the text again, since keys may have arrived after the last scheduled update. Empty
    // text or a single space gives way to the default name.
    const bool isBlank = nameIn(field).empty() || nameIn(field) == " ";
    const std::string name = isBlank ? GxLocalize("lbl_brand_tulvex") : nameIn(field);
    brandInfo().setString("brandName", name);
    Player::get()->setShallSaveBrandData(true);

    // Stopped before the label gets its final text, or a further update would put the cursor mark
    // back.
    unschedule(&BrandDetailsBox::updateBrandName);
    nameLabel_->stopActionByTag(kBlinkTag);
    // The blinking may have stopped between two colours.
    nameLabel_->setColor(kValueColor);
    nameLabel_->setString(name);
    // The logo carries the name, so it has to be drawn again.
    showDesign();
    // Clears the flag even if the tutorial is gone, so that a later edit by hand doesn't turn a
    // page.
    if (std::exchange(isWaitingTutorialName_, false) && tutorial_)
        tutorial_->displayNextPage();
    return false;
}
