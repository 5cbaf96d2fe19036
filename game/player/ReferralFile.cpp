/*
 * Reads and extends a property list in the cloud, one for each owner of a code, with an enabling
 * flag and the list of referees. Entering builds on fetching: the file is downloaded, rebuilt with
 * the new referee and uploaded as a whole. Both directions go through a local copy at a path made
 * from the owner's id, and results arrive through callbacks.
 */
#include "player/ReferralFile.h"

#include "S3/GxCloudFile.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kIsEnable = "isEnable";
constexpr const char* kReferees = "referees";

std::string localPathOf(const std::string& ownerId) {
    return PlatformInterface::getDocumentPath("refereesOf" + ownerId + ".plist");
}

} // namespace

std::string ReferralFile::keyOf(const std::string& ownerId) {
    return GameManager::get()->getBuildPrefix() + ownerId + "/referalCode/isEnable.plist";
}

void ReferralFile::fetch(const std::string& ownerId, std::function<void(bool, const RHDict&)> done) {
    const std::string path = localPathOf(ownerId);
    const GxPointer object = CloudFolder::file(keyOf(ownerId));
    // The callback captures `object` along with the path, so that it can still be asked about the
    // download once the answer is there.
    object->downloadFromCloud(path, [=](GxCloudError* error) {
        const RHDict file = error ? nullptr : CloudFolder::readDictionary(path);
        PlatformInterface::removeFile(path);
        // Certain means that the file was read, that the cloud reports it missing, or that the
        // download is proven although its content can't be read. In all other cases `done` gets
        // false and a null file.
        done(!file.isNull() || CloudFolder::isMissing(error) || object->isDownloadProven(), file);
    });
}

void ReferralFile::enter(const RHDict& entry, std::function<void(bool)> done) {
    const std::string owner = entry.getString("owner");
    fetch(owner, [=, referee = entry.getString("referee")](bool isCertain, const RHDict& file) {
        // Made anew from what belongs there: anybody can add what is too deeply nested to be written again.
        const RHDict renewed = RHDict::create();
        GxArray* referees = GxArray::create();
        renewed.setString(kIsEnable, file.getString(kIsEnable));
        renewed.setArray(kReferees, referees);
        bool isEntered = false;
        for (GxString* entered : GxForeach<GxString>(file.getArray(kReferees))) {
            referees->addObject(entered);
            isEntered |= entered->getText() == referee;
        }
        // Without a file there is nothing to add to: a certain answer settles the entry, an
        // uncertain one reports false. A referee who is already listed needs no upload, so
        // repeating an entry doesn't list him twice.
        if (file.isNull() || isEntered)
            return done(isCertain);

        referees->addObject(GxString::create(referee));
        const std::string path = localPathOf(owner);
        GxPropertyListSerialization::serializeToXML(renewed.data(), path);
        CloudFolder::file(keyOf(owner))->uploadToCloud(path, [done](GxCloudError* failure) { done(!failure); });
        PlatformInterface::removeFile(path);
    });
}
