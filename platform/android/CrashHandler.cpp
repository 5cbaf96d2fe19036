#include "android/CrashHandler.h"

#include "android/Minidump.h"
#include "base/GxText.h"

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <dlfcn.h>
#include <fcntl.h>
#include <filesystem>
#include <iterator>
#include <mutex>
#include <random>
#include <unistd.h>

namespace {

constexpr int kFatalSignals[] = {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGTRAP, SIGABRT};
constexpr size_t kSignalStackBytes = 256 * 1024;

/// The Java machine's entry for handlers that stand in front of its own. Non-zero: the signal was its business.
using JavaHandler = int (*)(int signal, siginfo_t* details, void* context, int abortIfUnknown);

std::string randomName() {
    std::random_device random; // The game's own numbers repeat.
    return gxFormat("%08x-%08x-%08x-%08x", random(), random(), random(), random());
}

/// A crashed process can't allocate or lock, so all that the handler needs is made beforehand.
struct Preparations {
    explicit Preparations(const std::filesystem::path& folder) : path(folder / (randomName() + ".dmp")) {}

    std::string outcome(const char* text) const { return gxFormat("%s, dump path: %s\n", text, path.c_str()); }

    const std::string path;
    const std::string unfinishedPath = path + ".tmp";
    const std::string success = outcome("Succeed to write minidump");
    const std::string failure = outcome("Failed to write minidump");
    const Minidump minidump;
    const JavaHandler offerToJava = reinterpret_cast<JavaHandler>(dlsym(RTLD_DEFAULT, "JVM_handle_linux_signal"));
    struct sigaction earlierHandlers[std::size(kFatalSignals)] = {};
    std::atomic<bool> crashed = false;
};

Preparations* prepared = nullptr;

bool writeDump(const siginfo_t& signal, const ucontext_t& context) {
    const char* unfinished = prepared->unfinishedPath.c_str();
    const int file = open(unfinished, O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    const bool written = prepared->minidump.write(file, signal, context);
    if (close(file) == 0 && written && std::rename(unfinished, prepared->path.c_str()) == 0)
        return true;
    unlink(unfinished);
    return false;
}

void reportCrash(const siginfo_t& signal, const ucontext_t& context) {
    for (size_t index = 0; index < std::size(kFatalSignals); ++index)
        sigaction(kFatalSignals[index], &prepared->earlierHandlers[index], nullptr);
    const std::string& outcome = writeDump(signal, context) ? prepared->success : prepared->failure;
    [[maybe_unused]] const ssize_t ignored = write(STDERR_FILENO, outcome.data(), outcome.size()); // The log locks.
}

/// Java provokes faults on purpose, for null checks, stack limits and to stop its threads, and recovers from them.
bool isJavasOwn(int signal, siginfo_t* details, void* context) {
    const int error = errno;
    const bool handled =
        signal != SIGABRT && prepared->offerToJava && prepared->offerToJava(signal, details, context, 0);
    errno = error;
    return handled;
}

void onSignal(int signal, siginfo_t* details, void* context) {
    if (isJavasOwn(signal, details, context))
        return;
    if (!prepared->crashed.exchange(true))
        reportCrash(*details, *static_cast<const ucontext_t*>(context));
    // A faulting instruction runs again after the return and meets the earlier handler. Other signals don't repeat.
    if (details->si_code <= 0 || signal == SIGTRAP)
        raise(signal);
}

/// Gives the handler room on a thread whose own stack is used up.
void provideSignalStack() {
    alignas(16) static char memory[kSignalStackBytes];
    stack_t stack{};
    if (sigaltstack(nullptr, &stack) != 0 || !(stack.ss_flags & SS_DISABLE))
        return;
    stack = {memory, 0, sizeof memory};
    sigaltstack(&stack, nullptr);
}

} // namespace

void CrashHandler::install(const std::string& dumpFolder) {
    static std::once_flag once;
    std::call_once(once, [&] {
        prepared = new Preparations(dumpFolder);
        provideSignalStack();
        struct sigaction handler = {};
        handler.sa_sigaction = onSignal;
        handler.sa_flags = SA_SIGINFO | SA_RESTART | SA_ONSTACK;
        for (size_t index = 0; index < std::size(kFatalSignals); ++index)
            sigaction(kFatalSignals[index], &handler, &prepared->earlierHandlers[index]);
    });
}
