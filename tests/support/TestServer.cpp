/*
 * Drives a server written in Java through static method calls. start has to come before the other
 * calls, as it brings up Java and the server and copies the server's settings into the game's.
 * Content for put travels through a file, since just its path is handed over.
 */
#include "support/TestServer.h"

#include "Jni/AJavaStaticMethod.h"
#include "S3/GxCloud.h"
#include "base/GxSettings.h"
#include "support/Jvm.h"
#include "support/TestProcess.h"

#include <stdexcept>

namespace {

constexpr const char* kClass = "com/tulvex/revhavengearmill/TestServer";

std::string dataFolder() {
    return temporaryFolder() + "server/";
}

} // namespace

void TestServer::start() {
    Jvm::start();
    AJavaStaticMethod method(kClass, "start", "(Ljava/lang/String;)[Ljava/lang/String;");
    const std::vector<std::string> settings = method.callStringVector(0, method.arg(dataFolder()));
    if (settings.empty())
        throw std::runtime_error("The local server didn't start");
    // Names and values alternate, so four strings make two settings; the list must have an even
    // length.
    for (std::size_t index = 0; index < settings.size(); index += 2)
        GxSettings::set(settings[index], settings[index + 1]);
    GxCloud::init();
}

void TestServer::setBehaviour(Behaviour behaviour) {
    // The value crosses as a number, from 0 for Ok to 5 for Shaky, so the order in the enum
    // matters.
    AJavaStaticMethod(kClass, "setBehaviour", "(I)V").callVoid(0, static_cast<int>(behaviour));
}

void TestServer::put(const std::string& bucketAndKey, const std::string& content) {
    const std::string file = dataFolder() + "upload";
    writeFile(file, content);
    AJavaStaticMethod method(kClass, "put", "(Ljava/lang/String;Ljava/lang/String;)Z");
    if (!method.callBool(0, method.arg(file), method.arg(bucketAndKey)))
        throw std::runtime_error("The local server refused " + bucketAndKey);
}

std::string TestServer::pathOf(const std::string& bucketAndKey) {
    return dataFolder() + "storage/" + bucketAndKey;
}
