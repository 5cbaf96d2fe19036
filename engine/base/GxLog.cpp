/*
 * Formats messages and passes them, one at a time, to a replaceable sink. The logging functions
 * build the text before they take the lock, then a single shared record calls the sink under its
 * mutex. The same mutex guards the texts that are to be reported only once.
 */
#include "base/GxLog.h"

#include "base/GxSettings.h"
#include "base/GxText.h"

#include <cstdio>
#include <mutex>
#include <unordered_set>

namespace {

constexpr const char* kEngineTag = "game";

// The setting is looked up again for each debug line, so a change takes effect at once; errors
// skip the lookup.
void writeToStandardError(const GxLogLine& line) {
    const bool isError = line.priority == GxLogPriority::Error;
    if (isError || GxSettings::get("log") == "debug")
        std::fprintf(stderr, "%c %s: %s\n", isError ? 'E' : 'D', line.tag.c_str(), line.text.c_str());
}

struct Log {
    std::mutex mutex;
    GxLogSink sink = writeToStandardError;
    std::unordered_set<std::string> saidOnce;

    static Log& get() {
        // Never deleted, so destructors that run at program exit can still log.
        static auto* log = new Log;
        return *log;
    }

    void write(const GxLogLine& line) {
        // Held while the sink runs, which keeps lines from mixing. The mutex isn't recursive, so a
        // sink that logs would block itself.
        std::lock_guard lock(mutex);
        // An empty sink drops the line; calling an empty std::function would throw.
        if (sink)
            sink(line);
    }

    bool isNew(const std::string& text) {
        std::lock_guard lock(mutex);
        return saidOnce.insert(text).second;
    }
};

} // namespace

void gxLog(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    Log::get().write({GxLogPriority::Debug, kEngineTag, gxFormatList(format, arguments)});
    va_end(arguments);
}

void gxLogError(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    Log::get().write({GxLogPriority::Error, kEngineTag, gxFormatList(format, arguments)});
    va_end(arguments);
}

void gxLogTagged(GxLogPriority priority, const char* tag, const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    Log::get().write({priority, tag, gxFormatList(format, arguments)});
    va_end(arguments);
}

void gxLogOnce(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const std::string text = gxFormatList(format, arguments);
    va_end(arguments);
    // isNew has released the mutex by the time gxLogError takes it. The text goes through "%s"
    // because a percent sign in it must not be read as a format again.
    if (Log::get().isNew(text))
        gxLogError("%s", text.c_str());
}

GxLogSink gxSetLogSink(GxLogSink sink) {
    std::lock_guard lock(Log::get().mutex);
    std::swap(Log::get().sink, sink);
    return sink;
}

void gxReportFailedCheck(const char* message, const char* file, const char* function, int line) {
    gxLogError("Assert failed: %s (%s, %s, line %d)", message, file, function, line);
}
