/*
 * Takes the place of the log sink during its life and puts the former one back at the end, so
 * nested captures must end in reverse order. A lock guards the lines, since one thread may log
 * while another reads them.
 */
#include "support/LogCapture.h"

#include <algorithm>

LogCapture::LogCapture() {
    previous_ = gxSetLogSink([this](const GxLogLine& line) {
        std::lock_guard lock(mutex_);
        lines_.push_back(line);
    });
}

LogCapture::~LogCapture() {
    gxSetLogSink(previous_);
}

int LogCapture::count(const std::string& text) const {
    std::lock_guard lock(mutex_);
    return std::count_if(lines_.begin(), lines_.end(),
                         [&](const GxLogLine& line) { return line.text.find(text) != std::string::npos; });
}

std::vector<GxLogLine> LogCapture::lines() const {
    std::lock_guard lock(mutex_);
    return lines_;
}

void LogCapture::clear() {
    std::lock_guard lock(mutex_);
    lines_.clear();
}
