#include "customers/CustomerManager.h"

#include "base/GxDictionary.h"
#include "base/GxLog.h"
#include "base/GxString.h"
#include "storage/SharedManager.h"

CustomerManager* CustomerManager::get() {
    return SharedManager<CustomerManager>::get();
}

GxString* CustomerManager::getRandomCountry() {
    GX_NOT_BUILT();
    return GxString::create("");
}

GxDictionary* CustomerManager::generateRandomCustomerDictionaryForSex(const std::string& sex) {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxSprite* CustomerManager::getBubbleContentForText(const std::string& text, GxSprite* sprite) {
    GX_NOT_BUILT();
    return nullptr;
}

GxSprite* CustomerManager::getCachedCustomerSprite(int index) {
    GX_NOT_BUILT();
    return nullptr;
}

GxDictionary* CustomerManager::getCurrentAvatarDic() {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxSprite* CustomerManager::getBubbleContentForDic(GxDictionary* content, GxSprite* speaker) {
    GX_NOT_BUILT();
    return nullptr;
}
