#pragma once

#include "scene/GxNode.h"

#include <string>

class GxDictionary;
class GxSprite;
class GxString;

/// Makes the customers: their looks, names and countries.
class CustomerManager : public GxNode {
public:
    static CustomerManager* get();

    GxString* getRandomCountry();
    GxDictionary* generateRandomCustomerDictionaryForSex(const std::string& sex);
    GxSprite* getBubbleContentForText(const std::string& text, GxSprite* sprite);
    GxSprite* getCachedCustomerSprite(int index);
    GxDictionary* getCurrentAvatarDic();
    GxSprite* getBubbleContentForDic(GxDictionary* content, GxSprite* speaker);
    bool zombieOn() const;
    GxSprite* getASpecificCustomerSprite(int characterIndex);
    GxDictionary* generateDictionaryForCharacterIndex(int characterIndex);
    GxSprite* generateCustomerFrame(GxDictionary* bodyParts);
    void reloadTexture(GxSprite* figure, GxDictionary* bodyParts);
};
