// Fetches one file from the cloud storage, and sends it back.

#include "S3/GxCloud.h"
#include "S3/GxCloudFile.h"
#include "probe/TestScreen.h"
#include "screens/TestButton.h"

namespace {

// All three buttons use this one local name, so Send passes on whatever an earlier Download or
// Receive stored under it.
constexpr const char* kLocalFile = "Greeting.plist";

// Adds a button that runs `transfer` and reports in the shared label. A null error counts as
// success, so "Send" ends as "Send done" or "Send failed".
void addTransfer(GxNode* parent, const std::string& name, GxPoint position, GxLabel* status,
                 std::function<void(GxCloudFile::Callback)> transfer) {
    // The label is held through GxPointer because the answer may come long after the press.
    TestButton::add(parent, name, position, [name, status = GxPointer<GxLabel>(status), transfer] {
        // Written before the transfer starts, or a callback that answers at once would be
        // overwritten by "Waiting".
        status->setString("Waiting");
        transfer([name, status](GxCloudError* error) { status->setString(name + (error ? " failed" : " done")); });
    });
}

GxCloudFile* published() {
    return GxCloud::createFile(GxCloud::gameDataBucket(), "general/Greeting.plist");
}

GxCloudFile* shared() {
    return GxCloud::createFile(GxCloud::saveBucket(), "shared/Greeting.plist");
}

const TestScreen screen("Cloud", [] {
    GxCloud::init();
    GxLayer* layer = GxLayer::create();
    GxLabel* status = addCaption(layer, "Idle", {240, 260});
    addTransfer(layer, "Download", {100, 160}, status,
                [](auto done) { published()->downloadFromCloud(kLocalFile, done); });
    addTransfer(layer, "Send", {240, 160}, status, [](auto done) { shared()->uploadToCloud(kLocalFile, done); });
    addTransfer(layer, "Receive", {380, 160}, status, [](auto done) { shared()->downloadFromCloud(kLocalFile, done); });
    return layer;
});

} // namespace
