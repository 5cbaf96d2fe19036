#pragma once

#include <functional>
#include <string>

#define GX_PRINTF(formatIndex) __attribute__((format(printf, formatIndex, formatIndex + 1)))

enum class GxLogPriority { Debug, Error };

struct GxLogLine {
    GxLogPriority priority = GxLogPriority::Debug;
    std::string tag;
    std::string text;
};

// Any thread may log.
void gxLog(const char* format, ...) GX_PRINTF(1);
void gxLogError(const char* format, ...) GX_PRINTF(1);
void gxLogTagged(GxLogPriority priority, const char* tag, const char* format, ...) GX_PRINTF(3);
/// An error that is logged only the first time its text comes up: for missing or broken files.
void gxLogOnce(const char* format, ...) GX_PRINTF(1);

/// Replaces the sink and returns the one before. The first one writes errors to standard error, and debug lines too
/// when the setting `log` is "debug". A sink must not log.
using GxLogSink = std::function<void(const GxLogLine&)>;
GxLogSink gxSetLogSink(GxLogSink sink);

void gxReportFailedCheck(const char* message, const char* file, const char* function, int line);

/// A failed check is logged, and the program goes on.
#define GX_ASSERT(condition, message)                                                                                  \
    ((condition) ? void() : gxReportFailedCheck(message, __FILE_NAME__, __func__, __LINE__))
