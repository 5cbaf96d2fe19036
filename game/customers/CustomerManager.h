#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "ext/NotificationListener.h"
#include "graphics/GxTexture.h"
#include "scene/GxNode.h"

#include <array>
#include <string>

class GxSprite;
class GxString;
class RHDict;

/// Draws every person of the game, and gives them looks, names and speech bubbles.
/// A look is a dictionary with a "sex" and an entry of customerData.plist for each body part. A picture is the upper
/// body as a sprite, with the legs as its children (`FigureParts.h`); it is null when it can't be drawn.
/// Each topic below names the source file that holds it.
class CustomerManager : public GxNode {
public:
    /// For looks without a "renderBox" and a "legRenderBox".
    static constexpr GxPoint kDefaultRenderBox{32, 56};
    static constexpr GxPoint kDefaultLegBox{8, 8};
    static constexpr int kCacheSize = 8;
    static constexpr int kBubbleTag = 300;

    // ---- Data and pictures (CustomerManager.cpp)

    static CustomerManager* get();
    static CustomerManager* create();
    static void cleanupOnExit();
    bool init() override;

    GxSprite* generateCustomerFrame(const RHDict& look);
    /// Another picture on the texture of an existing one.
    GxSprite* finalizeCustomerFrame(GxTexture* texture, bool withLegs, bool isMale);
    GxSprite* finalizeCustomerFrame(GxTexture* texture, GxPoint renderBox, GxPoint legRenderBox, bool withLegs,
                                    bool isMale);
    /// Draws the picture again in place. The look must have the boxes that the picture was made with.
    void reloadTexture(GxSprite* picture, const RHDict& look);
    /// One of a few passers-by that are drawn only once.
    GxSprite* getCachedCustomerSprite(int index);
    GxSprite* getARandomCustomerSprite();
    GxSprite* getASpecificCustomerSprite(int characterIndex);
    GxSprite* getArandomZombieSprite();
    /// Null when the file isn't on the device yet; its download is asked for then.
    static GxSprite* makeDownloadedPart(const std::string& file);

    // ---- Looks (CustomerManagerLooks.cpp). They are new, but share their entries with the data.

    static bool isMale(const RHDict& look);
    GxDictionary* generateRandomCustomerDictionary();
    GxDictionary* generateRandomCustomerDictionaryForSex(const std::string& sex);
    GxDictionary* generateDictionaryForCharacterIndex(int characterIndex);
    GxDictionary* generateRandomZombie();
    GxDictionary* getCurrentAvatarDic();
    /// The short form in which a look travels to other players, as JSON, and the way back.
    GxString* getSpecialStringForCustomerDic(const RHDict& look);
    GxDictionary* getFullCustomerDictionaryFromShortDic(const RHDict& shortForm);

    // ---- Names and bubbles (CustomerManagerWords.cpp)

    std::string getNameForCharacterIndex(int characterIndex) const;
    std::string getLocalizedNameForCharacterIndex(int characterIndex) const;
    /// Borrowed from a friend when the player has some. The arguments have no effect.
    GxString* generateRandomNameForCountry(const std::string& country, const std::string& sex);
    GxString* getRandomCountry();
    /// The bubble is the speaker's child for three seconds. Null when there is nothing to show.
    GxSprite* getBubbleContentForText(const std::string& text, GxSprite* speaker);
    /// The "content" is a "text" or the file of a "sprite", as the "type" says.
    GxSprite* getBubbleContentForDic(GxDictionary* words, GxSprite* speaker);

    // ---- The street (CustomerManager.cpp)

    bool canSpawnMoreCustomer() const;
    bool isZombieMode() const { return zombieMode_; }
    bool zombieOn() const { return zombieMode_; }
    void setZombieMode(bool on) { zombieMode_ = on; }
    void switchZombieMode() { zombieMode_ = !zombieMode_; }

    // ---- customerData.plist, and its "sprite" and "dialog" sections

    GxDictionary* getAllCustomerData() const { return customerData_; }
    void setAllCustomerData(GxDictionary* data) { customerData_ = data; }
    GxDictionary* getSpriteCustomerData() const { return spriteData_; }
    void setSpriteCustomerData(GxDictionary* data) { spriteData_ = data; }
    GxDictionary* getAllDialog() const { return dialogs_; }
    void setAllDialog(GxDictionary* dialogs) { dialogs_ = dialogs; }

private:
    struct CachedPicture {
        GxPointer<GxTexture> texture;
        GxPointer<GxDictionary> look;
    };

    void redrawCache();
    RHDict getCharacter(int characterIndex) const;

    GxPointer<GxDictionary> customerData_;
    GxPointer<GxDictionary> spriteData_;
    GxPointer<GxDictionary> dialogs_;
    std::array<CachedPicture, kCacheSize> cache_;
    NotificationListener foregroundListener_;
    bool zombieMode_ = false;
};
