#include "player/ReferralFile.h"

#include "S3/GxCloudFile.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kReferees = "referees";

bool isEntered(const RHDict& file, const std::string& referee) {
    for (const GxString* entered : GxForeach<GxString>(file.getArray(kReferees))) {
        if (entered->getText() == referee)
            return true;
    }
    return false;
}

} // namespace

std::string ReferralFile::keyOf(const std::string& ownerId) {
    return GameManager::get()->getBuildPrefix() + ownerId + "/referalCode/isEnable.plist";
}

void ReferralFile::enter(const RHDict& entry, std::function<void(bool)> done) {
    const std::string key = keyOf(entry.getString("owner"));
    const std::string path = PlatformInterface::getDocumentPath("refereesOf" + entry.getString("owner") + ".plist");
    CloudFolder::file(key)->downloadFromCloud(path, [=, referee = entry.getString("referee")](GxCloudError* error) {
        const RHDict file = error ? nullptr : CloudFolder::readDictionary(path);
        PlatformInterface::removeFile(path);
        if (file.isNull() || isEntered(file, referee))
            return done(!file.isNull() || CloudFolder::isMissing(error));

        GxArray* referees = file.getArray(kReferees);
        referees->addObject(GxString::create(referee));
        file.setArray(kReferees, referees);
        GxPropertyListSerialization::serializeToXML(file.data(), path);
        CloudFolder::file(key)->uploadToCloud(path, [done](GxCloudError* failure) { done(!failure); });
        PlatformInterface::removeFile(path);
    });
}
