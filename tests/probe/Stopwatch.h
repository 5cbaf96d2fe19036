#pragma once

#include <functional>

/// With the setting `timed=yes`, every frame of a script is drawn, and what it costs the main thread is kept.
/// Processor time counts, without that of the graphics driver and of the script's own work.
namespace Stopwatch {

/// Around an input or a frame's step.
void start();
void stop();
/// Answers are waited for between two frames. The slowest counts towards the next one, where it would have come.
void timeAnswer(const std::function<void()>& dispatch);
/// Draws the frame. It has cost that and all the time taken since the last one.
void finishFrame();

/// The time doesn't count while one lives.
struct Break {
    Break();
    ~Break();
};

} // namespace Stopwatch
