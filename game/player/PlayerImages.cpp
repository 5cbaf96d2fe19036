/*
 * Walks the nested arrays and dictionaries of an event and asks for the pictures named under a few
 * known keys. The two preCacheImageForEvent overloads and the helpers call each other until they
 * meet values that are neither array nor dictionary. The names end up in addImageToLoadingQue,
 * which skips files already on disk, tries the remote assets first and turns to the language
 * folders when that fails.
 */
#include "player/Player.h"

#include "base/GxSafeName.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"

#include <array>

namespace {

using PictureKeys = std::array<const char*, 4>;
// Both lists hold the same four keys; their order is the order in which an element's pictures are
// queued.
constexpr PictureKeys kKeysInsideDictionary{"gfx", "variableGfx", "bgImageName", "imageName"};
constexpr PictureKeys kKeysInsideArray{"bgImageName", "gfx", "variableGfx", "imageName"};

void queuePicture(Player& player, const std::string& name) {
    if (!name.empty())
        player.addImageToLoadingQue(name);
}

// Strings, numbers and null match neither cast, which is what ends the recursion.
void walkInto(Player& player, GxObject* value) {
    if (auto* array = dynamic_cast<GxArray*>(value))
        player.preCacheImageForEvent(array);
    else if (auto* dictionary = dynamic_cast<GxDictionary*>(value))
        player.preCacheImageForEvent(dictionary);
}

void queuePicturesOf(Player& player, GxObject* value, const PictureKeys& keys) {
    // What lies deeper is queued before the element's own pictures.
    walkInto(player, value);
    const RHDict element = dynamic_cast<GxDictionary*>(value);
    if (element.isNull())
        return;
    for (const char* key : keys)
        queuePicture(player, element.getString(key));
    const RHArray buttons = element.getArray("buttonPool");
    for (int index = 0; index < buttons.count(); ++index)
        queuePicture(player, buttons.getDictionaryExAt(index).getString("imageName"));
}

void fetchFromLanguageFolders(const std::string& name, const std::function<void()>& completion) {
    if (RemoteLanguageManager::get()->isImageInQue(name))
        return;
    RemoteLanguageManager::get()->cacheImage(name, [name, completion](bool arrived) {
        if (!arrived)
            return gxLog("operator() : addImageToLoadingQue : CANNOT LOAD IMAGE, imageName = %s", name.c_str());
        gxLog("addImageToLoadingQue : IMAGE DOWNLOADED AND SAVED %s", name.c_str());
        if (completion)
            completion();
    });
}

} // namespace

void Player::preCacheAllImageForevent(GxDictionary* event) {
    if (!event)
        return;
    // Only what the values contain is searched: {a: {b: {gfx: x}}} queues x, while a gfx directly
    // under a is not looked at.
    for (const auto& [key, value] : event->entries()) {
        if (key != "campaignLoad" && key != "consequence")
            walkInto(*this, value);
    }
}

void Player::preCacheImageForEvent(GxDictionary* dictionary) {
    if (!dictionary)
        return;
    for (const auto& [key, value] : dictionary->entries())
        queuePicturesOf(*this, value, kKeysInsideDictionary);
}

void Player::preCacheImageForEvent(GxArray* array) {
    for (std::size_t index = 0; array && index < array->count(); ++index)
        queuePicturesOf(*this, array->objectAtIndex(index), kKeysInsideArray);
}

// The completion runs only after a download begun by this call has arrived. A refused name, a file
// on disk, a name already queued or a failure in both places ends without it.
void Player::addImageToLoadingQue(const std::string& name, std::function<void()> completion) {
    if (!gxIsPlainName(name))
        return gxLog("addImageToLoadingQue : '%s' is no file name", name.c_str());
    if (PlatformInterface::fileExists(PlatformInterface::getDocumentPath(name)))
        return gxLog("addImageToLoadingQue : FILE %s EXIST", name.c_str());

    gxLog("addImageToLoadingQue : BEGIN LOAD %s", name.c_str());
    // Both queues are asked, since a name that failed in the assets may now be waiting in the
    // language queue.
    if (RemoteLanguageManager::get()->isImageInQue(name) || RemoteAssetsManager::get()->isImageInQue(name))
        return;
    RemoteAssetsManager::get()->cacheImage(name, [name, completion](bool arrived) {
        if (!arrived)
            return fetchFromLanguageFolders(name, completion);
        gxLog("addImageToLoadingQue : LANGUAGE IMAGE DOWNLOADED AND SAVED %s", name.c_str());
        if (completion)
            completion();
    });
}
