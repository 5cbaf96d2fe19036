/*
 * Kills child processes in several ways and reads the dumps they leave behind. startWithHandler
 * runs inside the death statement, so the Java machine and the handler live only in the child; the
 * parent sees its error output and the folder of dumps. Dump then finds its way through such a
 * file by byte offsets. The last test differs: it sets up the handler in the test process itself,
 * which has to survive.
 */
#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "platform/PlatformJava.h"
#include "support/Jvm.h"
#include "support/TestProcess.h"

#include <csignal>
#include <cstring>
#include <dlfcn.h>
#include <filesystem>
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <thread>

// The Java machine must get the faults before the sanitizer takes them for crashes.
extern "C" const char* __asan_default_options() {
    return "handle_segv=0:handle_sigfpe=0";
}

namespace {

constexpr std::uint64_t kBadAddress = 0x1230;

/// For the process that is to crash.
void startWithHandler(const std::string& folder) {
    // Both limits become zero, so a deliberate crash leaves no core file.
    const rlimit noCoreFile{};
    setrlimit(RLIMIT_CORE, &noCoreFile);
    Jvm::start();
    JavaObject::CallStaticMethod(PlatformJava::kActivityClass, "setUpBreakpad", "(Ljava/lang/String;)V",
                                 JavaString(folder).data());
}

std::vector<std::filesystem::path> filesIn(const std::string& folder) {
    return {std::filesystem::directory_iterator(folder), {}};
}

[[gnu::noinline, gnu::no_sanitize("address", "undefined")]] void writeToBadAddress() {
    // Volatile hides the constant from the compiler, which must emit a real write for the
    // processor to fault on.
    volatile std::uint64_t address = kBadAddress;
    *reinterpret_cast<volatile int*>(address) = 1;
}

[[gnu::noinline]] int recurse(int depth) {
    volatile int next = depth + 1;
    // Adding next after the call keeps this from being a tail call, which could become a loop that
    // never fills the stack.
    return next < 0 ? 0 : recurse(next) + next;
}

/// Reads a dump by the format's own numbers.
struct Dump {
    template <class Number = std::uint32_t>
    Number at(std::size_t offset) const {
        // A read that runs past the end is padded with zeros: two bytes before the end, a 32-bit
        // number gets two real bytes and two zeros. An offset beyond the end throws.
        Number number;
        std::memcpy(&number, bytes.substr(offset, sizeof number).append(sizeof number, 0).data(), sizeof number);
        return number;
    }
    std::uint32_t stream(std::uint32_t type) const {
        // Byte 8 holds the number of entries and byte 12 where they begin. With entries from 32
        // on, entry 2 has its type at 56 and its position at 64.
        for (std::uint32_t index = 0; index < at(8); ++index) {
            if (at(at(12) + 12 * index) == type)
                return at(at(12) + 12 * index + 8);
        }
        throw std::out_of_range("no such stream");
    }
    std::uint32_t signal() const { return at(stream(6) + 8); }
    std::uint64_t faultAddress() const { return at<std::uint64_t>(stream(6) + 24); }
    std::uint64_t instruction() const { return at<std::uint64_t>(at(stream(6) + 164) + 248); }
    std::string stack() const { return bytes.substr(at(stream(3) + 40), at(stream(3) + 36)); }
    std::string libraryAt(std::uint64_t address) const {
        for (std::uint32_t index = 0, module = stream(4) + 4; index < at(stream(4)); ++index, module += 108) {
            // Unsigned subtraction checks both ends at once: for a base of 0x5000 and a size of
            // 0x1000, 0x5800 gives 0x800 and matches, while 0x4fff wraps to a huge number.
            if (address - at<std::uint64_t>(module) >= at(module + 8))
                continue;
            std::string name = bytes.substr(at(module + 20) + 4, at(at(module + 20)));
            // Dropping the zero bytes turns two-byte characters into plain text, which works for
            // ASCII names only.
            name.erase(std::remove(name.begin(), name.end(), 0), name.end());
            return name;
        }
        return {};
    }

    std::string bytes;
};

class CrashHandlerTest : public testing::Test {
protected:
    CrashHandlerTest() { std::filesystem::create_directory(folder); }

    const std::string folder = temporaryFolder() + "dumps";
};

TEST_F(CrashHandlerTest, ACrashLeavesOneDumpThatSaysWhereAndStillEndsTheProcess) {
    const struct {
        const char* name;
        std::function<void()> crash;
        int signal;
        const char* library;
    } cases[] = {
        {"bad address", writeToBadAddress, SIGSEGV, "CrashHandlerTest"},
        {"on a thread that Java doesn't know", [] { std::thread(writeToBadAddress).join(); }, SIGSEGV,
         "CrashHandlerTest"},
        {"abort", [] { std::abort(); }, SIGABRT, "libc.so"},
        {"stack overflow", [] { recurse(0); }, SIGSEGV, "CrashHandlerTest"},
    };
    for (const auto& given : cases) {
        SCOPED_TRACE(given.name);
        EXPECT_DEATH((startWithHandler(folder), given.crash()), "Succeed to write minidump, dump path: .*/dumps/");
        const auto files = filesIn(folder);
        ASSERT_EQ(files.size(), 1u);
        EXPECT_EQ(files[0].extension(), ".dmp");
        const Dump dump{readFile(files[0])};
        // Removed before the checks, so that the next case again finds exactly one file.
        std::filesystem::remove(files[0]);

        EXPECT_EQ(dump.bytes.substr(0, 4), "MDMP");
        EXPECT_EQ(dump.signal(), static_cast<std::uint32_t>(given.signal));
        EXPECT_THAT(dump.libraryAt(dump.instruction()), testing::HasSubstr(given.library));
        EXPECT_NE(dump.stack().find_first_not_of('\0'), std::string::npos);
        if (&given == cases) {
            EXPECT_EQ(dump.faultAddress(), kBadAddress);
        }
    }
}

TEST_F(CrashHandlerTest, ALibraryInAFolderWithAccentsIsNamedSoThatADebuggerFindsIt) {
    Dl_info zlib;
    ASSERT_TRUE(dladdr(dlsym(RTLD_DEFAULT, "zlibVersion"), &zlib));
    const std::string copy = temporaryFolder() + "Zoé/恐竜.so";
    writeFile(copy, readFile(zlib.dli_fname));
    EXPECT_DEATH((dlopen(copy.c_str(), RTLD_NOW), startWithHandler(folder), std::abort()), "Succeed");

    const std::u16string name = u"/Zoé/恐竜.so";
    // The ten UTF-16 units are 20 bytes; the length is passed explicitly because some of those
    // bytes are zero.
    EXPECT_NE(readFile(filesIn(folder).at(0)).find(reinterpret_cast<const char*>(name.data()), 0, 2 * name.size()),
              std::string::npos);
}

TEST_F(CrashHandlerTest, AFolderThatIsGoneIsReported) {
    // Even without a dump the process has to end by its original signal.
    EXPECT_EXIT((startWithHandler(folder + "/gone"), std::abort()), testing::KilledBySignal(SIGABRT),
                "Failed to write minidump, dump path: .*/gone/");
}

TEST_F(CrashHandlerTest, TheFaultsThatJavaProvokesAreNoCrashes) {
    startWithHandler(folder);
    EXPECT_EQ(JavaObject::CallStaticDoubleMethod("com/tulvex/revhavengearmill/TestHost", "provokeFaults", "()D"), 6);
    EXPECT_THAT(filesIn(folder), testing::IsEmpty());
}

} // namespace
