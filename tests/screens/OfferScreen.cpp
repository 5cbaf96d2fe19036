// A small window as the game builds them: a shadowed title, a coloured price text, a button and a close button.

#include "base/GxSettings.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxLayerColor.h"
#include "probe/PlayValue.h"
#include "probe/TestScreen.h"
#include "screens/BarePlayer.h"
#include "ui/RHCloseButton.h"
#include "ui/RHMenuInterface.h"

namespace {

// Plain pointers do here, since they point to string literals, which live as long as the program.
struct Texts {
    const char* language;
    const char* title;
    const char* price;
    const char* button;
};

// The French text has a no-break space before its exclamation mark, so that a line break can't
// part the mark from the last word.
constexpr Texts kTexts[] = {
    {"en", "Special offer", "A baby &G&2raptor for only &Y250 &CS& or &K3 &DS& today!", "Buy"},
    {"fr", "Offre spéciale", "Un bébé &G&2raptor pour &Y250 &CS& ou &K3 &DS& aujourd'hui\u00A0!", "Acheter"},
    {"ja", "特別セール", "生まれたばかりのかわいい赤ちゃん &Gラプトル が今日だけ &Y250 &CS& または &K3 &DS& です！",
     "購入する"},
    {"ar", "عرض خاص", "&G&2رابتور صغير مقابل &Y250 &CS& أو &K3 &DS& اليوم فقط!", "اشترِ"},
};

constexpr GxSize kWindowSize{260, 220};
constexpr GxSize kPriceBox{130, 0};

int purchases = 0;
// Set when a window is built, and kept after the window closes.
int priceLines = 0;

class OfferWindow : public GxLayerColor, public RHMenuInterface {
public:
    using GxLayerColor::init;
    bool init(const Texts& texts) {
        initWithColor({60, 110, 170, 255}, kWindowSize.width, kWindowSize.height);
        // Puts the window's middle at (240, 160), as 110 + 260 / 2 = 240 and 50 + 220 / 2 = 160.
        setPosition({110, 50});
        setTouchEnabled(true);

        HDLabelTTF* title = GxLabelTTFUtil::createWithSize16(texts.title);
        GxSpriteExt::makeShadowSprite(title);
        add(title, 195);

        GxNode* price =
            GxSpriteExt::makeColoredLabel(texts.price, kPriceBox, GxTextAlignment::Center, 12, kGxWhite, true);
        // Counts the lines of the finished label, as broken to the width of kPriceBox, before it
        // joins the window.
        priceLines = Player::get()->getNumberOfLineForTextNode(price);
        add(price, 120);

        button_ = GxSpriteExt::makeButton(texts.button, 12, "greenButton.png");
        add(button_, 35);

        RHCloseButton* close = RHCloseButton::create(this, getTouchPriority());
        close->setPosition({kWindowSize.width, kWindowSize.height});
        addChild(close);
        return true;
    }

    // Claims a touch wherever it starts. Whether it concerns the button is decided when it ends.
    bool onTouchBegan(const GxTouch& touch) override { return true; }

    void onTouchEnded(const GxTouch& touch) override {
        if (GxSpriteExt::doStandardCheck(button_, touch))
            GxSpriteExt::validateButton(button_, this, &OfferWindow::buy);
    }

    // Leaving the parent may drop the last reference to the window, so nothing may use its members
    // after this call.
    void exitMenu() override { removeFromParent(); }

private:
    // Centres the node across the window, at x = 130, and y counts up from the window's lower
    // edge: the button at 35, the price at 120, the title at 195.
    void add(GxNode* node, float y) {
        node->setPosition({kWindowSize.width / 2, y});
        addChild(node);
    }

    void buy() { ++purchases; }

    GxPointer<GxSprite> button_;
};

// The player comes first, because the window asks it for the line count while it is built. The
// language must match a row exactly: "fr" gives the second one, and a language without a row gives
// no window.
GxNode* makeWindow() {
    setUpBarePlayer();
    for (const Texts& texts : kTexts) {
        if (GxSettings::get("lang") == texts.language)
            return gxCreate<OfferWindow>(texts);
    }
    return nullptr;
}

const TestScreen screen("Offer", makeWindow);
const PlayValue values[] = {
    {"offerPurchases", [] { return purchases; }},
    {"offerPriceLines", [] { return priceLines; }},
};

} // namespace
