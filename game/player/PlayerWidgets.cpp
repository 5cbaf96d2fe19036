/*
 * Builds the small pieces of interface that screens share: coloured labels, resource and variation
 * texts, badges, offer titles, discount marks, buttons and dimming layers. Many of the makers take
 * a parent sprite, attach the new node under a fixed tag and return it, so that the tag finds it
 * again later. Pictures that can't be loaded from the disk are replaced by an invisible
 * placeholder under a loading display. The end of the file provides the player's avatar and opens
 * the makers' web pages.
 */
#include "player/Player.h"

#include "actions/GxActions.h"
#include "base/GxSafeName.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "customers/CustomerManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "ext/StringUtils.h"
#include "graphics/GxLayerGradient.h"
#include "platform/PlatformInterface.h"
#include "player/MarkTags.h"
#include "player/SaveFileNames.h"
#include "scene/GxTouchDispatcher.h"
#include "storage/DiskDataManager.h"
#include "ui/AwaitedPicture.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/MarkupCodes.h"
#include "ui/Palette.h"
#include "ui/UnderFinger.h"

#include <algorithm>
#include <cmath>

namespace {

// Screens find these parts again by their tags.
constexpr int kSymbolTag = 2;
// The same number as the symbol's tag, which doesn't clash: one marks a child of a badge, the
// other a child of a label.
constexpr int kBadgeNumberTag = 2;
/// Of the badge's width, at most.
constexpr float kBadgeNumberShare = 0.7f;
constexpr int kBestValueTag = 15;
constexpr int kLimitedTimeTag = 16;
constexpr int kArrowTag = 22;
constexpr int kDiscountCircleTag = 500;
constexpr int kBadgeBounceActionTag = 1;
// Marks the running click animation, by which makeButtonClicked tells that the last click is still
// under way.
constexpr int kClickActionTag = 980;

constexpr GxColor3B kRed{255, 0, 0};
constexpr GxColor3B kOrange{255, 165, 60};
constexpr GxColor3B kBestValueColor{141, 222, 25};
constexpr GxColor4B kDimColor{1, 1, 1, 180};
// From here on an amount is shown in its short form: 999999 is still written out, 1000000 no
// longer is.
constexpr double kShortenedFrom = 1000000;

struct Resource {
    const char* name;
    const char* symbol;
    GxColor3B color;
};

// Looked up by name in getLabelForRessources. A further resource needs only a row here, as long as
// its symbol stands to the left of the amount.
constexpr Resource kResources[] = {
    {"coins", "coinSymbol.png", {255, 208, 16}}, {"cash", "cashSymbol.png", {50, 200, 50}},
    {"donuts", "donutSymbol.png", kBrightPink},  {"reputation", "reputationSymbol.png", kOrange},
    {"fuel", "fuelSymbol.png", kOrange},
};

/// In the order they are tried. The profile's web address comes last, for a device without any of these apps.
constexpr const char* kTwitterLinks[] = {
    "twitter://user?screen_name={handle}",
    "tweetbot:///user_profile/{handle}",
    "echofon:///user_timeline?{handle}",
    "twit:///user?screen_name={handle}",
    "x-seesmic://twitter_profile?twitter_screen_name={handle}",
    "x-birdfeed://user?screen_name={handle}",
    "tweetings:///user?screen_name={handle}",
    "simplytweet:?link={web}",
    "icebird://user?screen_name={handle}",
    "fluttr://user/{handle}",
    "{web}",
};

// The size without the sprite's own scale, which is the measure in which its children are placed.
GxSize pictureSize(const GxSprite* sprite) {
    return sprite->getTextureRect().size;
}

// Only a positive value needs its sign added, as a negative one brings its minus along: 5 with "%"
// gives "+5%", -5 gives "-5%" and 0 gives "0%".
std::string signedText(int value, const char* unit) {
    return gxFormat("%s%i%s", value > 0 ? "+" : "", value, unit);
}

// Zero is a case of its own: it takes the caller's text instead of a number, and orange instead of
// green or red.
HDLabelTTF* makeVariationLabel(int value, const char* unit, const char* zeroText) {
    HDLabelTTF* label = GxLabelTTFUtil::createWithSize8(value == 0 ? zeroText : signedText(value, unit));
    label->setColor(value == 0 ? kOrange : value > 0 ? kBrightGreen : kRed);
    label->setScale(0.5f);
    GxSpriteExt::makeShadowSprite(label)->setPosition({0, -0.5f});
    return label;
}

GxSprite* addBadge(GxSprite* sprite, int count) {
    GxSprite* badge = makeCrispSprite("notificationSprite.png");
    const GxSize box = sprite->getBoundingBox().size;
    // The bounding box includes the sprite's scale, and dividing by that scale leads back to the
    // units in which children are placed. An unrotated sprite 100 wide at scale 0.5 has a box of
    // 50, so the badge stands at 0.95 * 100 = 95, close to the upper right corner. A vertical
    // scale of 0 can't be divided by, so the picture's own height is used then.
    const float height = sprite->getScaleY() != 0 ? box.height / sprite->getScaleY() : pictureSize(sprite).height;
    badge->setPosition(GxPoint(box.width / sprite->getScaleX(), height) * 0.95f);

    const std::string text = std::to_string(count);
    // A single digit gets the larger font; from 10 on the number is set smaller to fit the badge.
    HDLabelTTF* number = addLabel(badge, text, text.size() > 1 ? 10 : 12, centered()).z(1).tag(kBadgeNumberTag);
    GxSpriteExt::makeShadowSprite(number)->setOpacity(255);
    sprite->addChild(badge, 1, MarkTags::kBadge);
    return badge;
}

/// False when the badge is hidden now.
bool updateBadge(GxSprite* badge, int count) {
    // Set anew on each call, because a count of 0 leaves the badge at scale 0 and a later count
    // has to bring it back.
    badge->setScale(0.5f);
    auto* number = dynamic_cast<HDLabelTTF*>(badge->getChildByTag(kBadgeNumberTag));
    if (!number)
        return true;
    // The shown text is read back as a number and rewritten only when it differs, so an unchanged
    // count leaves label and shadow alone.
    if (gxToInt(number->getString().c_str()) != count) {
        GxSpriteExt::updateShadowedLabelText(number, std::to_string(count));
    }
    // Full scale comes first, since the number may still carry the shrinking or the 0 of an
    // earlier count. On a badge 40 wide it may then take up 28.
    Placed(number).scale(1).shrinkToWidth(kBadgeNumberShare * pictureSize(badge).width);
    // The badge is hidden by its scale and stays attached, so the next count finds it by its tag
    // instead of adding a second one.
    if (count == 0) {
        number->setScale(0);
        badge->setScale(0);
    }
    return count != 0;
}

// The moves and the turns cancel out (6 - 6 - 6 + 6 = 0), so each round ends where it began and
// the sprite doesn't drift. A round takes 0.6 seconds, followed by a pause of 3.
GxAction* makeBadgeBounce() {
    return GxRepeatForever::create(GxSequence::create(
        {GxMoveBy::create(0.1f, {0, 5}), GxMoveBy::create(0.1f, {0, -5}), GxRotateBy::create(0.1f, 6),
         GxRotateBy::create(0.1f, -6), GxRotateBy::create(0.1f, -6), GxRotateBy::create(0.1f, 6), GxDelay::create(3)}));
}

// A null caption leaves the button as it is, so callers can pass on the result of a label maker
// unchecked.
void addCaption(GxSprite* button, HDLabelTTF* caption) {
    if (!caption)
        return;
    caption->setPosition(pictureSize(button).center());
    button->addChild(caption, 1, GxSpriteExt::kCaptionTag);
}

} // namespace

// Labels

GxNode* Player::getColoredLabelWithString(const std::string& text, GxSize box, GxTextAlignment alignment,
                                          float fontSize, GxColor3B color, bool shadow) {
    return GxSpriteExt::makeColoredLabel(text, box, alignment, fontSize, color, shadow);
}

GxNode* Player::getColoredLabelWithString(const std::string& text, GxSize box, GxTextAlignment alignment,
                                          float fontSize, GxColor3B color, bool shadow, GxColor4B shadowColor,
                                          bool wordByWord, const std::string& fontName) {
    return GxSpriteExt::makeColoredLabel(text, box, alignment, fontSize, color, shadow, shadowColor, wordByWord,
                                         fontName);
}

// Takes the greatest tag among the node's label children as the number of lines. This relies on
// each word being tagged with the line it stands in, counted from 1. A null node, or one without
// labels, gives 0.
int Player::getNumberOfLineForTextNode(const GxNode* node) const {
    int lines = 0;
    for (std::size_t index = 0; node && index < node->getChildCount(); ++index) {
        if (const auto* word = dynamic_cast<HDLabelTTF*>(node->getChildAt(index)))
            lines = std::max(lines, word->getTag());
    }
    return lines;
}

HDLabelTTF* Player::getLabelForRessources(const std::string& resource, double amount) {
    HDLabelTTF* label = GxLabelTTFUtil::createWithSize8(
        amount >= kShortenedFrom ? getLocalizedBigValueStringString(static_cast<float>(amount))->getText()
                                 : ReputationManager::returnAmericanString(gxFormat("%.0f", amount)));
    const Resource* look = std::find_if(std::begin(kResources), std::end(kResources),
                                        [&](const Resource& known) { return resource == known.name; });
    // An unknown resource isn't an error: its amount is shown without colour and symbol.
    if (look == std::end(kResources))
        return label;

    label->setColor(look->color);
    // The reputation symbol stands to the right of the text and the others to the left, in both
    // cases 8 units outside the label's edge.
    const Place place =
        resource == "reputation" ? ofParent(1, 0.5f) + GxPoint{8, 0} : ofParent(0, 0.5f) + GxPoint{-8, 0};
    addAt(label, makeCrispSprite(look->symbol), place).scale(0.75f).z(1).tag(kSymbolTag);
    return label;
}

HDLabelTTF* Player::getVariationLabelForPercentage(int percent) {
    HDLabelTTF* label = makeVariationLabel(percent, GxLocalize("lbl_percent_sign").c_str(), "-");
    const GxColor3B color = percent > 0 ? kBrightGreen : kRed;

    // Up and down by the same 4 units, so the arrow ends where it started. Four hops of 0.4
    // seconds take 1.6 seconds.
    GxAction* hop = GxSequence::create({GxMoveBy::create(0.2f, {0, 4}), GxMoveBy::create(0.2f, {0, -4})});
    // One picture serves both directions, turned by 90 degrees one way or the other. At 0 percent
    // the arrow is still added, with scale 0, so that a search by its tag succeeds there too.
    addAt(label, makeCrispSprite("switchBoxArrow.png"), ofParent(1, 0.5f) + GxPoint{6, 0})
        .scale(percent == 0 ? 0 : 1)
        .rotation(percent > 0 ? 90 : -90)
        .color(color)
        .shadow({0, -1})
        .tag(kArrowTag)
        .run(GxRepeat::create(hop, 4));
    GxSpriteExt::makeSpriteBlink(label, kGxWhite, color, 8, 0.1f);
    return label;
}

// With `plain` the number stands alone, as in "+3"; otherwise the localized percent sign follows
// it.
HDLabelTTF* Player::getVariationLabelForValue(int value, bool plain) {
    return makeVariationLabel(value, plain ? "" : GxLocalize("lbl_percent_sign").c_str(), "");
}

HDLabelTTF* Player::makeStrokeForLabel(HDLabelTTF* label, GxColor3B color) {
    if (!label)
        return nullptr;
    // Not through `GxLabelTTFUtil`, which would enlarge the label's font size a second time.
    HDLabelTTF* stroke = HDLabelTTF::create(label->getString(), label->getFontName(), label->getFontSize() + 1, {},
                                            GxTextAlignment::Left);
    stroke->setColor(color);
    // A font larger by one, anchored at the lower left corner and moved out by one unit, makes the
    // stroke show around the letters. The negative order below puts it behind the label's own
    // text.
    stroke->setAnchorPoint({0, 0});
    stroke->setPosition({-1, -1});
    label->addChild(stroke, -1);
    return stroke;
}

// Markers and badges

HDLabelTTF* Player::makeIsNewLabelForSprite(GxSprite* sprite, const std::string& side, float scale) {
    // The font is enlarged by `scale` and the finished label is scaled down by the same factor, so
    // the text keeps its size but is drawn with more detail. With a multiplier of 1, a scale of 2
    // gives font size 16 shown at 0.5, which looks like size 8.
    const float fontSize = std::round(8 * scale * getFontSizeMultiplier("BottomUI"));
    if (!sprite)
        return nullptr;
    HDLabelTTF* label = addEdgedLabel(sprite, GxLocalize("lbl_new_sprite"), fontSize, {0, 0})
                            .scale(1 / scale)
                            .color(kBrightGreen)
                            .z(100)
                            .tag(MarkTags::kNew);
    if (!label)
        return nullptr;

    // A side other than the three below leaves the label at the {0, 0} it was made with.
    const GxSize size = pictureSize(sprite);
    if (side == "top")
        label->setPosition({size.width / 2, size.height + 5});
    else if (side == "bottom")
        label->setPosition({size.width / 2, -4});
    else if (side == "left")
        label->setPosition({-15, size.height / 2});

    // Each round ends on the green the label starts with, so the repetition shows no jump.
    label->runAction(GxRepeatForever::create(
        GxSequence::create({GxTintTo::create(0.3f, kGxWhite), GxTintTo::create(0.3f, kBrightGreen)})));
    return label;
}

GxSprite* Player::makeNotificationSpriteForSprite(GxSprite* sprite, int count, bool animate) {
    // The horizontal scale becomes a divisor in addBadge, so a sprite with a scale of 0 there is
    // turned away first.
    if (!sprite || sprite->getScaleX() == 0)
        return nullptr;
    auto* badge = dynamic_cast<GxSprite*>(sprite->getChildByTag(MarkTags::kBadge));
    // Only a count of 1 or more creates a badge. An existing one is updated with 0 as well, which
    // hides it, and is still returned.
    if (!badge && count < 1)
        return nullptr;

    if (!badge)
        badge = addBadge(sprite, count);
    const bool shown = updateBadge(badge, count);
    // This ends whatever is running on the sprite, not only an earlier bounce, so a caller's own
    // animation has to be started after this call. The rotation is set back because a bounce may
    // have been stopped in the middle of a turn.
    sprite->stopAllActions();
    sprite->setRotation(0);
    if (shown && animate)
        sprite->runAction(makeBadgeBounce(), kBadgeBounceActionTag);
    return badge;
}

// Titles and prices of cards

GxNode* Player::makeLimitedTimeOfferText(GxSprite* card) {
    if (!card)
        return nullptr;
    GxNode* title = getColoredLabelWithString(GxLocalize("lbl_card_limited_time_offer"), {100, 10},
                                              GxTextAlignment::Center, 8, kGxWhite, true);
    title->setPosition({pictureSize(card).width / 2, -15});
    card->addChild(title, 1, kLimitedTimeTag);
    // A best value title added earlier stands almost in the same place, at -16 instead of -15, so
    // the two would overlap.
    card->removeChildByTag(kBestValueTag);
    return title;
}

HDLabelTTF* Player::makeBestValueLabel(GxSprite* card) {
    if (!card)
        return nullptr;
    HDLabelTTF* title = addLabel(card, GxLocalize("title_card_best_value"), 16, {pictureSize(card).width / 2, -16})
                            .scale(0.8f)
                            .z(1)
                            .tag(kBestValueTag);
    GxSpriteExt::makeShadowSprite(title)->setOpacity(255);
    makeStrobeAction(title, kBestValueColor, kGxWhite);
    return title;
}

void Player::makeDiscountedPriceForSprite(GxSprite* card, int oldPrice, const std::string& resource) {
    if (!card)
        return;
    HDLabelTTF* price = getLabelForRessources(resource, oldPrice);
    GxSpriteExt::makeShadowSprite(price);

    // A red band one unit high and as wide as the text strikes the old price through.
    addBand(price, {price->getContentSize().width, 1}, kRed, centered());
    addAt(card, price, {0, pictureSize(card).height + 10}).anchor(0, 0);
}

GxSprite* Player::makeDiscountCircleForSprite(GxSprite* card, int percent, const std::string& side) {
    if (!card)
        return nullptr;
    // Negative percents get the red circle, all others the green one: -20 reads "-20%" on red, 20
    // reads "+20%" on green.
    GxSprite* circle = GxSprite::createOrEmpty(percent < 0 ? "discountRedCircle.png" : "discountGreenCircle.png");
    addLabel(circle, signedText(percent, "%"), 16, centered()).shrinkToWidth(0.7f * pictureSize(circle).width).shadow();

    // An eighth of the unscaled circle. One that is 80 wide is shown 40 wide at scale 0.5; its
    // centre lies 10 inside the card's edges, so it juts out by 10.
    const GxSize inset = pictureSize(circle) * 0.125f;
    circle->setPosition({side == "left" ? inset.width : pictureSize(card).width - inset.width,
                         pictureSize(card).height - inset.height});
    circle->setScale(0.5f);
    card->addChild(circle, 200, kDiscountCircleTag);
    makeButtonScaleToAttract(circle);
    return circle;
}

// Buttons

GxSprite* Player::makeButtonWithString(const std::string& caption, int fontSize, const std::string& file) {
    GxSprite* button = getOnlineSprite(file);
    // An empty caption still gives a usable button, only without a label, so the caller needn't
    // expect null here.
    if (caption.empty()) {
        gxLog("Player: Cannot create label, probably empty string passed: '%s'", caption.c_str());
        return button;
    }
    addCaption(button, GxLabelTTFUtil::create(fillSpecialOfferPrice(caption), {button->getContentSize().width, 0},
                                              GxTextAlignment::Center, fontSize));
    return button;
}

// Unlike makeButtonWithString, this takes the caption as it is, without filling in an offer's
// price, and sets no width for it.
GxSprite* Player::makeButtonWithStringAndFrameName(const std::string& caption, int fontSize, const std::string& frame) {
    GxSprite* button = makeCrispSprite(frame);
    addCaption(button, GxLabelTTFUtil::create(caption, fontSize));
    return button;
}

// Also guards against double taps: it returns false while the 0.1 seconds of the last click are
// running, so a caller should act only on true.
bool Player::makeButtonClicked(GxNode* button) {
    if (!button || button->getActionByTag(kClickActionTag))
        return false;
    // Read only when no click is running. In the middle of one, the shrunken scale would be taken
    // for the resting one, and the button would get smaller with quick taps.
    const GxPoint rest{button->getScaleX(), button->getScaleY()};
    button->runAction(GxSequence::create({GxScaleTo::create(0.05f, rest.x * 0.8f, rest.y * 0.8f),
                                          GxScaleTo::create(0.05f, rest.x, rest.y)}),
                      kClickActionTag);
    return true;
}

// Returns a sprite in any case, so that callers can place it and add to it at once. A file that is
// on the disk but can't be made into a sprite is treated like a missing one and asked for again. A
// name that isn't plain is used neither for the disk nor for asking; its placeholder stays and the
// name is logged.
GxSprite* Player::getOnlineSprite(const std::string& file) {
    const bool isPlain = gxIsPlainPath(file);
    if (isPlain && DiskDataManager::isFileAvailable(file)) {
        if (GxSprite* sprite = GxSprite::create(DiskDataManager::getFullPathForFile(file)))
            return GxSpriteExt::useAliasTexParams(sprite);
    }
    GxSprite* placeholder = GxSprite::createOrEmpty("whiteSquare.png");
    placeholder->setOpacity(0);
    displayLoadingOnTopOfSprite(placeholder);
    if (isPlain)
        keepAskingForPicture(placeholder, file);
    else
        gxLogError("Player: '%s' is no plain picture name", file.c_str());
    return placeholder;
}

// Dimming and touches

GxLayer* Player::addBlackSquareToSelf(GxNode* node, int zOrder) {
    // Both ends of the gradient have the same colour, which gives an even, nearly black layer with
    // an opacity of 180 out of 255.
    GxLayer* layer = GxLayerGradient::create(kDimColor, kDimColor);
    layer->setPosition(layer->getContentSize().center());
    // Without a node the layer is returned unattached, and the caller has to add it.
    if (node)
        node->addChild(layer, zOrder);
    return layer;
}

GxLayer* Player::addBigBlackSquareToSelf(GxNode* node, int zOrder) {
    GxLayer* layer = addBlackSquareToSelf(node, zOrder);
    layer->setScale(20);
    return layer;
}

// While a drag is going on no sprite counts as touched, so scrolling with a finger on a button
// doesn't press it.
bool Player::touchCheckForSprite(const GxNode* sprite, const GxTouch& touch, float factor, float) const {
    return !GxTouchDispatcher::get()->isDrag() && isUnderFinger(sprite, touch, factor);
}

GxPoint Player::getDiffForTouch(const GxTouch& touch) const {
    return touch.getDelta();
}

// The avatar and the makers' pages

GxDictionary* Player::getPlayerAvatarDic() {
    // An empty dictionary counts as none. Once a face has been drawn, later calls return the same
    // one.
    if (!pools_.playerAvatarDic || pools_.playerAvatarDic->isEmpty()) {
        setPlayerAvatarDic(CustomerManager::get()->generateRandomCustomerDictionaryForSex("male"));
        saveDictionary(pools_.playerAvatarDic, SaveFile::kAvatar); // Or each start would bring another face.
    }
    return pools_.playerAvatarDic;
}

void Player::validateFBButton() {
    const std::string page = GxSettings::get("facebook_page");
    if (page.empty())
        gxLog("Player: the setting facebook_page is empty");
    else
        PlatformInterface::openUrl(page);
}

void Player::validateTwitterButton() {
    // Encoded because it becomes part of the links' paths and queries, where characters such as
    // "&" or "?" have a meaning of their own.
    const std::string handle = gxPercentEncode(GxSettings::get("twitter_handle"));
    const std::string page = GxSettings::get("twitter_page");
    if (handle.empty() || page.empty()) {
        gxLog("Player: the setting twitter_handle or twitter_page is empty");
        return;
    }
    // Each link is copied, as the placeholders are replaced in place, and the first one that opens
    // ends the search.
    for (std::string link : kTwitterLinks) {
        // The page goes in first, so a "{handle}" inside the page's address is filled in by the
        // next step as well.
        StringUtils::replace(link, "{web}", page);
        StringUtils::replace(link, "{handle}", handle);
        if (PlatformInterface::tryOpenUrl(link))
            return;
    }
}
