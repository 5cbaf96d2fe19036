/*
 * Puts together the looks that the painting code reads, and turns them into a short form for other
 * players and back. Random customers, characters and received looks all go through a Wardrobe,
 * which picks entries by index from the part lists of one sex. The entries are shared with the
 * loaded data, so a head is copied before its picture is replaced. The index that a random choice
 * notes in an entry is what the short form later sends.
 */
#include "customers/CustomerManager.h"

#include "base/GxRandom.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "player/Player.h"

namespace {

constexpr float kPercentMale = 70;
constexpr float kPercentWithoutBeard = 20;
constexpr float kPercentWithoutFrontItem = 80;

/// Other players' games read this form: its keys and their order are fixed.
constexpr std::pair<const char*, const char*> kShortKeys[] = {
    {"head", "h"}, {"legs", "l"},  {"rightLegs", "rl"}, {"hair", "r"},      {"eyes", "e"},
    {"body", "b"}, {"beard", "d"}, {"shoes", "z"},      {"frontItem", "f"},
};

/// Puts a look together from the part lists of one sex. An index outside its list leaves the part out.
class Wardrobe {
public:
    Wardrobe(const RHDict& spriteData, const std::string& sex) : lists_(spriteData.getDictionary(sex)) {
        look.setString("sex", sex);
    }

    // Stores the list's own entry, not a copy: a change to it through the look would reach every
    // look that wears it.
    void wear(std::string_view part, int index) const { look.setDictionary(part, listOf(part).getDictionaryAt(index)); }

    void wearAny(std::string_view part) const {
        const int count = listOf(part).count();
        // Lists with no entry or a single one need no draw, and an empty one must not reach the
        // random function.
        const int index = count < 2 ? 0 : static_cast<int>(gxRandomBelow(count));
        // Noted in the shared entry before it is worn, because getSpecialStringForCustomerDic
        // reads the index from there.
        listOf(part).getDictionaryExAt(index).setInt("partSelected", index);
        wear(part, index);
    }

    const RHDict look = RHDict::create();

private:
    // Both legs choose from one list, so the same index means the same trousers on either side.
    RHArray listOf(std::string_view part) const { return lists_.getArray(part == "rightLegs" ? "legs" : part); }

    RHDict lists_;
};

/// Gives the look a head entry of its own, so that the data stay as they are.
RHDict copyHead(const RHDict& look) {
    const RHDict head = look.getDictionaryEx("head").copy();
    look.setDictionary("head", head);
    return head;
}

} // namespace

bool CustomerManager::isMale(const RHDict& look) {
    return look.getString("sex") == "male";
}

GxDictionary* CustomerManager::generateRandomCustomerDictionary() {
    return generateRandomCustomerDictionaryForSex(gxRandomFraction() * 100 < kPercentMale ? "male" : "female");
}

GxDictionary* CustomerManager::generateRandomCustomerDictionaryForSex(const std::string& sex) {
    const Wardrobe wardrobe(spriteData_, sex);
    for (const char* part : {"body", "head", "hair", "eyes"})
        wardrobe.wearAny(part);
    // The constant is the share that goes without: a draw of 35 is above 20 and brings a beard, a
    // draw of 12 doesn't. The front item follows the same rule, so about one customer in five has
    // one.
    if (gxRandomFraction() * 100 > kPercentWithoutBeard)
        wardrobe.wearAny("beard");
    if (gxRandomFraction() * 100 > kPercentWithoutFrontItem)
        wardrobe.wearAny("frontItem");
    // No "rightLegs" is set, so the painter uses "legs" on both sides and the short form leaves
    // out "rl".
    for (const char* part : {"legs", "shoes"})
        wardrobe.wearAny(part);
    return wardrobe.look;
}

RHDict CustomerManager::getCharacter(int characterIndex) const {
    return RHDict(customerData_).getArrayEx("character").getDictionaryAt(characterIndex);
}

GxDictionary* CustomerManager::generateDictionaryForCharacterIndex(int characterIndex) {
    const RHDict character = getCharacter(characterIndex);
    const Wardrobe wardrobe(spriteData_, character.getString("sex"));
    const RHDict& look = wardrobe.look;
    look.copyKeysFromDict({"name", GxLocalizedKey("name"), "helmet", "hammer", "helmetOffset"}, character);
    for (const char* part : {"body", "head", "eyes", "legs", "shoes"})
        wardrobe.wear(part, character.getInt(part));
    // Trousers are usually a pair: with "legs" 3 and no "rightLegs", both sides wear entry 3.
    wardrobe.wear("rightLegs", character.getInt("rightLegs", character.getInt("legs")));
    // These parts may be absent. Without the check a missing number would count as 0 and put on
    // the first of the list.
    for (const char* part : {"hair", "beard", "frontItem"}) {
        if (character.hasObject(part))
            wardrobe.wear(part, character.getInt(part));
    }
    // The copy must come before the special head is set, or everyone with this head would get it.
    const RHDict head = copyHead(look);
    if (character.hasObject("headSpecial"))
        head.setString("frameName", character.getString("headSpecial"));
    return look;
}

GxDictionary* CustomerManager::generateRandomZombie() {
    GxDictionary* look = generateRandomCustomerDictionary();
    // The frame name wins over an image in makeBodyPart, so it replaces whatever head was drawn by
    // lot.
    copyHead(look).setString("frameName", "zombieHead.png");
    return look;
}

GxDictionary* CustomerManager::getCurrentAvatarDic() {
    return Player::get()->getPlayerAvatarDic();
}

// Between players

GxString* CustomerManager::getSpecialStringForCustomerDic(const RHDict& look) {
    const RHDict shortForm = RHDict::create();
    shortForm.setString("s", isMale(look) ? "m" : "f");
    for (const auto& [part, shortKey] : kShortKeys) {
        // A part that isn't worn is left out, which the reader can tell from index 0.
        if (look.hasObject(part))
            shortForm.setString(shortKey, look.getDictionaryEx(part).getString("partSelected"));
    }
    shortForm.setInt("RT", 1);
    return GxJSONConverter::getJSON(shortForm);
}

GxDictionary* CustomerManager::getFullCustomerDictionaryFromShortDic(const RHDict& shortForm) {
    // Anything but "m" counts as female.
    const Wardrobe wardrobe(spriteData_, shortForm.getString("s") == "m" ? "male" : "female");
    for (const auto& [part, shortKey] : kShortKeys) {
        // Whatever else wasn't sent becomes the first of its list.
        if (std::string_view(part) != "frontItem" || shortForm.hasObject(shortKey))
            wardrobe.wear(part, shortForm.getInt(shortKey));
    }
    // Has to follow the loop, which has just given the right leg index 0 for want of "rl". With
    // "l" at 4, the right leg goes from 0 to 4 here and matches the left.
    if (!shortForm.hasObject("rl")) // Both legs are in one pair of trousers.
        wardrobe.wear("rightLegs", shortForm.getInt("l"));
    return wardrobe.look;
}
