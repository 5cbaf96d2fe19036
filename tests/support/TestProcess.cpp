/*
 * Holds the main function of the test programs, their folders and the answers the sanitizers ask
 * for. main sets the environment and the random seed before any test runs, and empties the
 * autorelease pool after the last.
 */
#include "support/TestProcess.h"

#include "base/GxObject.h"
#include "base/GxRandom.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace {

// The leak sanitizer asks for this when the process ends, so a test may set it at any time.
bool leakCheckIsOff = false;

} // namespace

// The sanitizers ask these.
extern "C" int __lsan_is_turned_off() {
    return leakCheckIsOff;
}

extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\n";
}

extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0";
}

extern "C" const char* __ubsan_default_options() {
    return "print_stacktrace=1";
}

void disableLeakCheck() {
    leakCheckIsOff = true;
}

const std::string& temporaryFolder() {
    static const auto* folder = [] {
        // mkdtemp replaces the six X in place, so the path has to be a writable string.
        std::string path = std::filesystem::temp_directory_path() / "dinoworks-test-XXXXXX";
        if (!mkdtemp(path.data()))
            std::abort();
        // A forked child inherits the exit handler; the comparison keeps it from deleting its
        // parent's folder.
        static const pid_t owner = getpid();
        std::atexit([] {
            std::error_code ignored;
            if (getpid() == owner)
                std::filesystem::remove_all(temporaryFolder(), ignored);
        });
        // The string is never freed, so the reference stays valid in exit handlers.
        return new std::string(path + "/");
    }();
    return *folder;
}

std::string sourceFolder() {
    // Test programs lie in build/KIND/tests.
    const auto program = std::filesystem::canonical("/proc/self/exe");
    // From /work/build/debug/tests/program the four steps lead to /work.
    return program.parent_path().parent_path().parent_path().parent_path().string() + "/";
}

std::string resourceFolder() {
    return sourceFolder() + "build/resources/";
}

void writeFile(const std::string& path, const std::string& content) {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

std::string readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

int main(int count, char** arguments) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    setenv("ALSOFT_DRIVERS", "null", true);
    gxPinRandomSeed(1);
    testing::InitGoogleTest(&count, arguments);
    const int result = RUN_ALL_TESTS();
    GxAutoreleasePool::drain();
    return result;
}
