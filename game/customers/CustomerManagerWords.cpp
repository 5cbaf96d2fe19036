/*
 * Supplies names and countries, and hangs speech bubbles on their speakers. Both public bubble
 * methods end in getBubbleContentForDic, which builds a text or picture bubble and starts two
 * timers on it. One removes the bubble after its time; the other, with no delay, hides older
 * bubbles that the new one overlaps. Zombie mode replaces the content but not the kind of bubble.
 */
#include "customers/CustomerManager.h"

#include "base/GxRandom.h"
#include "brand/BrandManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "social/SocialManager.h"
#include "ui/Layout.h"

#include <algorithm>
#include <vector>

namespace {

// The initial is drawn from this many entries at the start of "lastName", so the list must have at
// least that many.
constexpr int kInitials = 26;
constexpr float kBubbleSeconds = 3;
// Compared with the width of the words before the label is scaled down.
constexpr float kWidestShortText = 142;

// The list must have an entry, as there is no index to give for an empty one.
int anyIndexOf(const RHArray& list) {
    return static_cast<int>(gxRandomBelow(list.count()));
}

/// "Ada Byron King" becomes "Ada  B.".
std::string shortenName(const std::string& fullName) {
    const std::vector<std::string> words = StringUtils::split(fullName, ' ');
    // A single word is returned unchanged. The initial comes from the second word, not the last,
    // and is cut by character, so an accented letter stays whole.
    return words.size() < 2 ? words[0] : words[0] + "  " + StringUtils::truncateUtf8(words[1], 1) + ".";
}

float widthOfWords(const GxNode& text) {
    GxRect words;
    // The first word's box replaces the empty one instead of being joined to it, so the gap before
    // the text doesn't count. Words from 80 to 120 and from 125 to 150 give 70; measured from the
    // origin it would be 150.
    for (const GxNode* word : text.getChildren())
        words = words.isEmpty() ? word->getBoundingBox() : words.unionWith(word->getBoundingBox());
    return words.size.width;
}

GxSprite* addTextBubble(GxSprite* speaker, std::string text) {
    // The name is put in before the label reads its colour codes, so codes within the name are
    // escaped and appear as plain text.
    StringUtils::replace_all(text, "%s", escapeColoredLabelCodes(BrandManager::get()->getBrandName()));
    GxNode* label = Player::get()->getColoredLabelWithString(text, {225, 32}, GxTextAlignment::Center, 16,
                                                             {90, 90, 140}, /*shadow*/ false);
    if (!label)
        return nullptr;
    // The label has a fixed area 225 wide, so the words themselves are measured to choose the
    // picture.
    const char* picture = widthOfWords(*label) > kWidestShortText ? "longBubble.png" : "shortBubble.png";
    GxSprite* bubble = addSprite(speaker, picture, ofParent(0.5f, 0.65f) + GxPoint{0, 2}).scale(0.5f);
    // The bubble is already at half scale, so the text ends up at a quarter of its size relative
    // to the speaker.
    addAt(bubble, label, ofParent(0.5f, 0.65f)).scale(0.5f);
    return bubble;
}

GxSprite* addPictureBubble(GxSprite* speaker, const std::string& file) {
    GxSprite* picture = GxSpriteExt::useAliasTexParams(GxSprite::create(file));
    // The picture is made before the bubble, so a file that can't be loaded leaves no empty bubble
    // on the speaker.
    if (!picture)
        return nullptr;
    GxSprite* bubble = addSprite(speaker, "workerBubble.png", ofParent(0.5f, 0.7f) + GxPoint{0, 2});
    addAt(bubble, picture, ofParent(0.5f, 0.55f));
    return bubble;
}

/// Where it is written on, on the screen.
GxRect getFace(const GxSprite& bubble) {
    const GxSize size = bubble.getContentSize();
    // Covers the middle of the upper half: x from 20 to 80 and y from 25 to 40 on a bubble of 100
    // by 50. Corners and tails may overlap without hiding anything.
    const GxRect face{0.2f * size.width, 0.5f * size.height, 0.6f * size.width, 0.3f * size.height};
    // Bubbles have different speakers as parents, so they can be compared only in world
    // coordinates.
    return bubble.getNodeToWorldTransform().apply(face);
}

/// Those that it covers are not removed, as their owners wait for their end.
void hideBubblesBehind(GxSprite* bubble) {
    // Kept between calls and for all speakers. The references are weak, so the list doesn't keep a
    // bubble alive, and ended ones are dropped at the next call.
    static std::vector<GxWeakRef<GxSprite>> shown;
    shown.erase(std::remove_if(shown.begin(), shown.end(), [](const auto& earlier) { return earlier.isNull(); }),
                shown.end());
    for (GxSprite* earlier : shown) {
        if (getFace(*earlier).intersectsRect(getFace(*bubble)))
            earlier->setVisible(false);
    }
    // Added only after the loop, or the new bubble would overlap itself and be hidden.
    shown.emplace_back(bubble);
}

} // namespace

std::string CustomerManager::getNameForCharacterIndex(int characterIndex) const {
    return getCharacter(characterIndex).getString("name");
}

std::string CustomerManager::getLocalizedNameForCharacterIndex(int characterIndex) const {
    return getCharacter(characterIndex).getLocalizedString("name");
}

GxString* CustomerManager::generateRandomNameForCountry(const std::string& country, const std::string& sex) {
    const RHDict user = SocialManager::get()->getUserDict();
    if (user.isNull())
        return GxString::create("");
    // With a friends list, a random friend's shortened name is used. Otherwise the name is a first
    // name from the data with a random initial, such as "John B.".
    if (user.hasObject("friendsList")) {
        const RHArray friends = SocialManager::get()->getAllFBFriends();
        return GxString::create(shortenName(friends.getDictionaryExAt(anyIndexOf(friends)).getString("name")));
    }
    const RHDict data = customerData_;
    const RHArray firstNames = data.getDictionaryEx("firstName").getDictionaryEx("USA").getArray("male");
    const std::string first = firstNames.getStringAt(anyIndexOf(firstNames))->getText();
    const GxString* initial = data.getArrayEx("lastName").getStringAt(static_cast<int>(gxRandomBelow(kInitials)));
    return GxString::create(first + " " + initial->getText() + ".");
}

GxString* CustomerManager::getRandomCountry() {
    const RHArray countries = RHDict(customerData_).getArray("countries");
    return GxString::create(GxLocalize(countries.getDictionaryExAt(anyIndexOf(countries)).getString("country")));
}

GxSprite* CustomerManager::getBubbleContentForText(const std::string& text, GxSprite* speaker) {
    const RHDict words = RHDict::create();
    words.setString("type", "text");
    words.setString("content", text);
    return getBubbleContentForDic(words, speaker);
}

GxSprite* CustomerManager::getBubbleContentForDic(GxDictionary* words, GxSprite* speaker) {
    if (!speaker)
        return nullptr;
    const RHDict said = words;
    const std::string type = said.getString("type");
    GxSprite* bubble = nullptr;
    if (type == "text") {
        // In zombie mode the speaker's own words are ignored, though the type still decides
        // between text and picture.
        bubble = addTextBubble(speaker, zombieMode_ ? GxLocalize("msg_customer_zombie_grrrr")
                                                    : said.getLocalizedString("content"));
    } else if (type == "sprite") {
        bubble = addPictureBubble(speaker, zombieMode_ ? "smileyBrain.png" : said.getString("content"));
    }
    // An unknown type ends here as well, as do a label or a picture that couldn't be made.
    if (!bubble)
        return nullptr;
    // Places the bubble behind the speaker's own picture.
    bubble->setZOrder(-1);
    bubble->setTag(kBubbleTag);
    gxAfter(bubble, kBubbleSeconds, [bubble] { Player::get()->killSprite(bubble); });
    gxAfter(bubble, 0, [bubble] { hideBubblesBehind(bubble); }); // Its owner may place it first.
    return bubble;
}
