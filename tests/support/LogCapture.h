#pragma once

#include "base/GxLog.h"

#include <mutex>
#include <vector>

/// Collects what is logged during its life.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();

    /// How many lines hold the text.
    int count(const std::string& text) const;
    std::vector<GxLogLine> lines() const;
    void clear();

private:
    mutable std::mutex mutex_;
    std::vector<GxLogLine> lines_;
    GxLogSink previous_;
};
