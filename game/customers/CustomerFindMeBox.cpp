/*
 * Shows the poster of a wanted customer: it makes up a name and a crime, draws both beside the
 * customer's picture, and either closes or first takes the camera to the shops. The customer is
 * stored before the texts are chosen, because they depend on its sex, and the texts are chosen
 * before drawing, because the labels are built from them once. The customer and the two pictures
 * are weak references, so a texture refresh checks that they still exist.
 */
#include "customers/CustomerFindMeBox.h"

#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/Customer.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "workers/WorkerManager.h"

namespace {

constexpr std::size_t kLongestName = 15;
constexpr std::size_t kLongFelony = 30;
constexpr GxColor3B kReportColor{151, 242, 255};

// An empty list gives an empty text, so no random index is drawn from zero entries.
std::string anyTextOf(const RHArray& keys) {
    return keys.count() > 0 ? keys.getLocalizedStringAt(static_cast<int>(gxRandomBelow(keys.count())))->getText() : "";
}

} // namespace

CustomerFindMeBox* CustomerFindMeBox::create(Customer* customer, bool cashReward) {
    return gxCreate<CustomerFindMeBox>(customer, cashReward);
}

bool CustomerFindMeBox::init(Customer* customer, bool cashReward) {
    if (!customer)
        return false;
    customer_ = customer;
    cashReward_ = cashReward;
    initData();
    drawWindow();
    return true;
}

void CustomerFindMeBox::initData() {
    const RHDict data = DiskDataManager::loadTable("FindMeData.plist");
    const RHDict workerNames = RHDict(WorkerManager::get()->getAllWorkerData()).getLocalizedDictionary("Name");
    const std::string nickname = anyTextOf(data.getLocalizedArray("firstName"));
    // The limit applies to the joined name, so a long nickname leaves less room for the worker's
    // name after it.
    name_ = gxCutText(nickname + " " + anyTextOf(workerNames.getArray(customer_->getCustomerSex())), kLongestName);
    felony_ = anyTextOf(data.getLocalizedArray("fellony"));
    // The felony is already localized here, and the pronouns are looked up in the same language.
    if (customer_->isFemale())
        felony_ = makeFemale(felony_);
}

std::string CustomerFindMeBox::makeFemale(std::string felony) {
    constexpr std::pair<const char*, const char*> kPronouns[] = {
        {"lbl_customer_findme_he", "lbl_customer_findme_she"},
        {"lbl_customer_findme_his", "lbl_customer_findme_her"},
        {"lbl_customer_findme_himself", "lbl_customer_findme_herself"},
    };
    // The blanks belong to the search, so "said he ate the pie" becomes "said she ate the pie"
    // while the "he" inside "the" stays. They are put back with the new word, which keeps the
    // spacing.
    for (const auto& [male, female] : kPronouns) {
        const std::string word = " " + GxLocalize(male) + " ";
        if (const std::size_t place = felony.find(word); place != std::string::npos)
            felony.replace(place, word.size(), " " + GxLocalize(female) + " ");
    }
    return felony;
}

void CustomerFindMeBox::drawWindow() {
    GxAudio::get()->playEffect("policeSCanner.mp3");
    GxSprite* box = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f)).scale(2).softShadow();
    // This is the size before the box is scaled by two. Children are laid out in these units.
    const GxSize size = box->getContentSize();

    addTitleStrip(box, 18);
    addLabel(box, GxLocalize("lbl_customer_findme_wanted"), 24, ofParent(0.5f, 0.9f))
        .scale(0.5f)
        .shrinkToWidth(96)
        .z(2);
    const char* seen = customer_->isFemale() ? "lbl_customer_findme_seen_wooman" : "lbl_customer_findme_seen_man";
    addLabel(box, GxLocalize(seen), 8, ofParent(0.5f, 0.8f)).scale(0.5f).color(kReportColor).z(100);
    drawMugShot(box);
    // The label is drawn at half scale, so a wrapping width of twice the box fills the box
    // exactly: 200 units of text cover a box 100 wide. The length is counted in bytes, so accented
    // letters reach the smaller font size sooner.
    addLabel(box, felony_, felony_.size() < kLongFelony ? 8 : 7, ofParent(0.5f, 0.35f), {2 * size.width, 0})
        .scale(0.5f)
        .color(kReportColor);

    addLabel(box, GxLocalize("lbl_customer_findme_reward"), 24, ofParent(0.5f, 0.25f)).scale(0.5f).color(kBrightGreen);
    // The amount starts at the middle of the box and the symbol ends there, which keeps the pair
    // around the centre line.
    GxSprite* amount = addAt(box, GxLabelTTFUtil::createUpscaled("+1", 8, 2), ofParent(0.5f, 0.14f)).anchor(0, 0.5f);
    addSprite(amount, cashReward_ ? "cashSymbol.png" : "donutSymbol.png", {0, 0}).scale(0.5f).anchor(1, 0);

    GxSprite* search = addSprite(box, "greenButton.png", ofParent(0.5f, 0)).scale(0.5f);
    Player::get()->makeButtonScaleToAttract(search);
    addLabel(search, GxLocalize("lbl_customer_findme_search"), 16, centered())
        .scale(0.8f)
        .shrinkToWidth(0.85f * search->getContentSize().width);
    taps_.add(search, &CustomerFindMeBox::validateSearch);
    GxSprite* close = addSprite(box, "closeButton.png", ofParent(1, 1)).scale(0.5f).z(10);
    // Moves the button in from the corner by half of its unscaled size and two units more. As it
    // is drawn at half scale, it lies wholly inside the box.
    close->setPosition(close->getPosition() - close->getContentSize().center() - GxPoint{2, 2});
    taps_.add(close, [this] { exitMenu(); }).asCloseButton();
}

void CustomerFindMeBox::drawMugShot(GxSprite* box) {
    addSprite(box, "mugShot.png", ofParent(0.45f, 0.55f)).scale(1, 0.5f);
    addLabel(box, name_, 8, ofParent(0.5f, 0.65f)).scale(0.5f).anchor(0, 0).color(kGxBlack).z(2);
    // The picture and its shadow each need a copy of the visual, since a node can have only one
    // parent. The shadow is the picture's child, so it takes over the scale and the position.
    picture_ = addAt(box, customer_->getCopyOfVisual(), ofParent(0.35f, 0.4f)).anchor(0.5f, 0).scale(1.5f).z(2);
    pictureShadow_ =
        addAt(picture_, customer_->getCopyOfVisual(), {-1, 0}).anchor(0, 0).color(kGxBlack).opacity(80).z(-1);
}

// Without a main layer or a first shop the camera stays where it is, but the poster closes all the
// same.
void CustomerFindMeBox::validateSearch() {
    const GxNode* firstShop = Player::get()->getCommercialShopLine()->at<GxNode>(0);
    if (MainGameLayer* factory = Player::get()->getMainGameLayer(); factory && firstShop)
        factory->moveCameraTo({-firstShop->getPosition().x, 0}, 0);
    exitMenu();
}

void CustomerFindMeBox::exitMenu() {
    gxLog("CustomerFindMeBox, exit menu");
    PopupWindow::exitMenu();
}

void CustomerFindMeBox::refreshTexture() {
    gxLog("%s : %s", "refreshTexture", "Start CustomerFindMeBox");
    if (!customer_ || !picture_)
        return;
    // The customer has to redraw itself first, as the poster takes its new texture from it. The
    // sprites stay in place and only change their texture.
    customer_->refreshTexture();
    picture_->setTexture(customer_->getCopyOfVisual()->getTexture());
    pictureShadow_->setTexture(picture_->getTexture());
}
