#pragma once

#include "base/GxLog.h"

#include <benchmark/benchmark.h>
#include <memory>
#include <string>

class GxWindow;

constexpr int kFramesUntilTheSkyIsFull = 400;

/// A new game in a folder of its own, without Java.
class RunningFactory {
public:
    RunningFactory();
    ~RunningFactory();

private:
    const std::unique_ptr<GxWindow> window_;
    const GxLogSink sink_;
    const std::string folder_;
};

/// Without drawing.
void stepFrames(int count);
/// Times whole frames of what runs now.
void measureFrames(benchmark::State& state);
