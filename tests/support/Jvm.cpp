/*
 * Runs a Java machine inside the test process and sends it commands. The public functions lead to
 * start, directly or through ask or command, so the machine comes up on first use and later calls
 * find it running. The device clock stands still at a pair of time and uptime, and each change of
 * it writes both values anew.
 */
#include "support/Jvm.h"

#include "Jni/AJavaStaticMethod.h"
#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "support/TestProcess.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <stdexcept>

namespace {

constexpr const char* kTestHost = "com/tulvex/revhavengearmill/TestHost";
constexpr const char* kClock = "com/tulvex/revhavengearmill/device/DeviceClock";

std::string libraryPath() {
    // Asks the loader which file holds JNI_OnLoad, so no path has to be passed in.
    Dl_info library{};
    dladdr(dlsym(RTLD_DEFAULT, "JNI_OnLoad"), &library);
    return library.dli_fname;
}

JavaVM* createMachine(const std::string& buildFolder) {
    // The options merely point into these strings, so the array has to live until the machine has
    // been created.
    std::string texts[] = {"-Djava.class.path=" + buildFolder + "host.jar",
                           "-XX:ErrorFile=" + buildFolder + "../hs_err.log",
                           "-Xss8m",
                           "-Xmx128m",
                           "-XX:+UseSerialGC",
                           "-XX:TieredStopAtLevel=1",
                           "-XX:-UsePerfData"};
    std::vector<JavaVMOption> options;
    for (std::string& text : texts)
        options.push_back({text.data(), nullptr});
    JavaVMInitArgs arguments{JNI_VERSION_1_8, static_cast<jint>(options.size()), options.data(), JNI_FALSE};

    JavaVM* machine = nullptr;
    void* env = nullptr;
    if (JNI_CreateJavaVM(&machine, &env, &arguments) != JNI_OK)
        throw std::runtime_error("The Java machine didn't start");
    return machine;
}

double ask(const char* clockMethod) {
    Jvm::start();
    return JavaObject::CallStaticDoubleMethod(kClock, clockMethod, "()D");
}

void stopClockAt(double time, double uptime) {
    JavaObject::CallStaticMethod(kClock, "stopAt", "(DD)V", time, uptime);
}

} // namespace

void Jvm::start() {
    static bool started = false;
    if (std::exchange(started, true))
        return;
    disableLeakCheck();

    const std::string library = libraryPath();
    // The folder keeps its slash: /build/game.so gives /build/. Without a slash, rfind + 1 wraps
    // to 0 and the folder is empty, which means the working directory.
    JavaBridge::setVirtualMachine(createMachine(library.substr(0, library.rfind('/') + 1)));
    if (!JavaObject::CallStaticBooleanMethod(kTestHost, "start", "(Ljava/lang/String;DD)Z", JavaString(library).data(),
                                             kStartTime, kStartUptime))
        throw std::runtime_error("The Java host didn't start");
}

void Jvm::setTime(double secondsSince1970) {
    // stopClockAt doesn't start Java itself; ask does, and it is evaluated before the call.
    stopClockAt(secondsSince1970, ask("uptime"));
}

void Jvm::setUptime(double seconds) {
    stopClockAt(ask("now"), seconds);
}

void Jvm::advance(double seconds) {
    // From the starting clock, advance(60) gives 1717243260 and 3660. The clock stands still
    // between the two questions, so both values move by the same amount.
    stopClockAt(ask("now") + seconds, ask("uptime") + seconds);
}

void Jvm::setTimeZone(const std::string& zone) {
    command("timezone " + zone);
}

void Jvm::setNetwork(bool connected) {
    command(connected ? "network on" : "network off");
}

void Jvm::command(const std::string& line) {
    start();
    AJavaStaticMethod method(kTestHost, "command", "(Ljava/lang/String;)Ljava/lang/String;");
    // Java answers with an empty text when all went well; otherwise the failure is recorded and
    // the test goes on.
    const std::string problem = method.callString(0, method.arg(line));
    if (!problem.empty())
        ADD_FAILURE() << "java " << line << ": " << problem;
}

void Jvm::waitForCallbacks() {
    start();
    JavaObject::CallStaticMethod("com/tulvex/revhavengearmill/device/UiThread", "waitUntilIdle", "()V");
}

std::vector<std::string> Jvm::journal() {
    start();
    return AJavaStaticMethod(kTestHost, "journal", "()[Ljava/lang/String;").callStringVector(0);
}

void Jvm::clearJournal() {
    start();
    JavaObject::CallStaticMethod("com/tulvex/revhavengearmill/device/Journal", "clear", "()V");
}
