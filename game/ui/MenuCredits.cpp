/*
 * Shows the credits in a popup window with music of its own. Lines and pictures from one table
 * become children of a single node, so scrolling means moving that node: update raises it a little
 * each frame, and a moving finger adds its own distance. The table's positions are in design
 * points and are converted to the real screen while drawing. When the textures have to be made
 * anew, the node is emptied and filled again, while its position and so the place in the text
 * stay.
 */
#include "ui/MenuCredits.h"

#include "audio/GxAudio.h"
#include "customers/CustomerManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"

#include "player/Player.h"
#include "products/CarRenderer.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

/// The file's positions are for a screen of this size.
constexpr GxSize kDesignSize{480, 320};
// In design points from the lower edge: on a screen 640 high the first line stands at 270 * 2 =
// 540, less its jump.
constexpr float kFirstLineY = 270;
constexpr float kJumpHeight = 10;
constexpr int kUsualFontSize = 8;
constexpr float kPointsPerSecond = 15;
// Where the rise ends, in design points. On a screen 320 high the node goes from -160 to 2000,
// which takes 144 seconds at 15 points a second. Longer credits need a larger value.
constexpr float kColumnHeight = 2000;
constexpr int kProductColor = 9;
constexpr int kFirstCharacterTag = 100;

struct Style {
    GxColor3B color;
    GxColor3B shadowColor;
    GxPoint shadowOffset;
    std::uint8_t shadowOpacity;
    /// Up to this font size the shadow stays where it is.
    int smallFontSize = 0;
};

/// By "type", from 1.
constexpr Style kStyles[] = {
    {{255, 114, 0}, {255, 192, 0}, {2, -2}, 255},        {{122, 100, 85}, kGxBlack, {}, 0},
    {{30, 120, 200}, {175, 222, 255}, {2, -2}, 255, 16}, {{131, 244, 56}, {186, 255, 0}, {1, -1}, 255},
    {{225, 70, 150}, {255, 194, 244}, {1, -1}, 255},     {{0, 174, 255}, {255, 194, 244}, {1, -1}, 0},
    {{215, 125, 10}, {255, 194, 244}, {1, -1}, 0},
};

// A screen 640 high gives 640 / 320 = 2.
float heightFactor() {
    return screenSize().height / kDesignSize.height;
}

void applyStyle(GxSprite* label, int type, int fontSize) {
    // Made before the type is checked, so a line of unknown type has a shadow too, in its default
    // look.
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(label);
    // Types count from 1 and the table has seven styles, so 0, as well as 8 and above, leaves the
    // label's own colour.
    if (type < 1 || type > static_cast<int>(std::size(kStyles)))
        return;
    const Style& style = kStyles[type - 1];
    label->setColor(style.color);
    shadow->setColor(style.shadowColor);
    shadow->setOpacity(style.shadowOpacity);
    // Matters for the third style, whose limit is 16: at size 16 the shadow stays in place, at 17
    // it moves by (2, -2). The other styles have the limit 0, so theirs moves at each size.
    if (fontSize > style.smallFontSize)
        shadow->setPosition(style.shadowOffset);
}

GxSprite* makeCharacter(const RHDict& entry, int tag) {
    GxSprite* character = CustomerManager::get()->getASpecificCustomerSprite(entry.getInt("characterIndex"));
    if (!character)
        return nullptr;
    character->setTag(tag);
    if (entry.getBool("isFlip")) {
        character->setFlipX(true);
        // The legs are child nodes with the tags 1 and 2; each moves one point to the left to fit
        // the mirrored body. A character without them is left as it is.
        for (const int legTag : {1, 2}) {
            if (GxNode* leg = character->getChildByTag(legTag))
                leg->setPositionX(leg->getPosition().x - 1);
        }
    }
    return character;
}

/// Of several sources the last one counts.
GxSprite* makePicture(const RHDict& entry, int& nextCharacterTag) {
    // The tests return at the first source found, so an entry with both "characterIndex" and
    // "spriteFile" shows the character. An entry without a source gives null.
    if (entry.hasObject("characterIndex"))
        return makeCharacter(entry, nextCharacterTag++);
    if (entry.hasObject("spriteFile"))
        return GxSprite::create(entry.getString("spriteFile"));
    if (entry.hasObject("carIndex"))
        return CarRenderer::get()->renderAvatarOfCar(nullptr, entry.getInt("carIndex"), kProductColor, false, false);
    return entry.hasObject("spriteFrameName") ? GxSprite::create(entry.getString("spriteFrameName")) : nullptr;
}

} // namespace

bool MenuCredits::init() {
    GxAudio::get()->playMusic("387358_RuviRudevIrederOvu.mp3", /*loop*/ false);
    Player::get()->setBackgroundMusicVolume(1);
    GameManager::get()->logNavigationEvent("CREDITS_MENU");
    Player::get()->addPopupWindow(this, 0);

    addBackdrop(this, "creditsBackground.png");
    // Starts half a screen low, so on a screen 320 high the first line appears at 270 - 160 = 110.
    // The node must exist before drawAllText fills it.
    scrollNode_ = addAt(this, GxNode::create(), ofScreen(0, -0.5f));
    GxSprite* close = addSprite(this, "closeButton.png", ofScreen(1, 1) - GxPoint{16, 16}).scale(1.5f);
    taps_.add(close, &MenuCredits::exitMenu).asCloseButton();
    scheduleUpdate();
    drawAllText();
    return true;
}

void MenuCredits::drawAllText() {
    const RHDict credits = DiskDataManager::loadTable("creditsData.plist");
    drawLines(credits.getArrayEx("allText"));
    drawPictures(credits.getArrayEx("allSprite"));
}

void MenuCredits::drawLines(const RHArray& lines) {
    float cursor = kFirstLineY;
    for (const RHDict line : GxForeach<GxDictionary>(lines.data())) {
        // A missing, zero or negative size becomes the usual one, so the cursor moves down after
        // each label.
        const int fontSize = line.getInt("fontSize") > 0 ? line.getInt("fontSize") : kUsualFontSize;
        const float jump = kJumpHeight * line.getInt("lineToJump");
        // The jump comes on top of the cursor and isn't scaled with the screen. On a screen 320
        // high, a first line of size 10 with one line to jump stands at 270 - 10 = 260, and the
        // cursor goes on to 270 - (12 + 10) = 248.
        const GxPoint place{screenSize().width / 2, cursor * heightFactor() - jump};
        if (GxSprite* label = addLabel(scrollNode_, line.getLocalizedString("text"), fontSize, place)) {
            applyStyle(label, line.getInt("type"), fontSize);
            cursor -= 1.2f * fontSize + jump;
        }
    }
}

void MenuCredits::drawPictures(const RHArray& pictures) {
    int nextCharacterTag = kFirstCharacterTag;
    for (const RHDict entry : GxForeach<GxDictionary>(pictures.data())) {
        GxSprite* sprite = makePicture(entry, nextCharacterTag);
        // An entry without a picture ends the loop, so the pictures after it aren't drawn either.
        if (!sprite)
            return gxLogError("ASSERTION FAILURE IN %s: '%s'", "void MenuCredits::drawAllText()", "sprite == nullptr");
        // Turned into a share of the screen: (240, 160) is the middle on each size of screen.
        const GxPoint place = entry.getPoint("position");
        addAt(scrollNode_, sprite, ofScreen(place.x / kDesignSize.width, place.y / kDesignSize.height))
            .scale(static_cast<float>(entry.getDouble("scale")));
    }
}

void MenuCredits::refreshTexture() {
    gxLog("%s : %s", __func__, "Start MenuCredits");
    // Without this the new labels and pictures would lie on top of the old ones.
    scrollNode_->removeAllChildren();
    drawAllText();
}

void MenuCredits::update(float seconds) {
    // Limits only the rise by itself. A finger can push the column past this point or pull it back
    // below, after which it rises again.
    if (scrollNode_->getPosition().y < kColumnHeight * heightFactor())
        scrollBy(kPointsPerSecond * seconds);
}

void MenuCredits::onTouchMoved(const GxTouch& touch) {
    scrollBy(touch.getDelta().y);
}

void MenuCredits::scrollBy(float distance) {
    scrollNode_->setPositionY(scrollNode_->getPosition().y + distance);
}

void MenuCredits::exitMenu() {
    // The music belongs to this window and stops with it.
    GxAudio::get()->stopMusic();
    PopupWindow::exitMenu();
}
