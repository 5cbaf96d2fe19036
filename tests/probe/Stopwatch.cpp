/*
 * Measures the processor time that the calling thread spends on each frame of a script, and offers
 * the results as values. `start` and `stop` add spans to `takenMs`, a `Break` takes its own length
 * out of the span around it, and `finishFrame` adds the slowest answer and the drawing, then moves
 * the sum to `frameMs`. Without `timed=yes` no frame is kept, and the quantiles throw.
 */
#include "probe/Stopwatch.h"

#include "base/GxSettings.h"
#include "player/Player.h"
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"
#include "probe/TargetFinder.h"
#include "probe/evening/Eyes.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <ctime>
#include <fstream>
#include <numeric>
#include <unistd.h>

namespace {

constexpr double kSlowFrameMs = 8;
constexpr int kSavePasses = 21;

double startedAt = 0, takenMs = 0, slowestAnswerMs = 0;
std::vector<double> frameMs;

bool isOn() {
    // The setting is read once, at the first call; a later change has no effect.
    static const bool timed = GxSettings::get("timed") == "yes";
    return timed;
}

double threadMs() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

/// The time that this share of them stays within.
double quantile(std::vector<double> times, double share) {
    if (times.empty())
        throw std::invalid_argument("no frame was timed; start with timed=yes");
    // The place is rounded down: of 1000 times, a share of 0.999 gives index 998, the second
    // slowest, and a share of 1 gives the last. The vector is a copy, so reordering it leaves
    // `frameMs` as it was.
    const auto place = times.begin() + static_cast<std::ptrdiff_t>((times.size() - 1) * share);
    std::nth_element(times.begin(), place, times.end());
    return *place;
}

double meanFrameMs() {
    return std::accumulate(frameMs.begin(), frameMs.end(), 0.0) / frameMs.size();
}

double savePassMs() {
    std::vector<double> times;
    for (int pass = 0; pass < kSavePasses; ++pass) {
        player().shallSaveAllDataTurnOn();
        const double before = threadMs();
        player().saveAllData(true);
        GxAutoreleasePool::drain();
        times.push_back(threadMs() - before);
        // Waiting comes after the time is taken, so it isn't counted, and no write of this pass
        // runs on into the next. The median of the 21 passes is the eleventh, which a few odd ones
        // don't move.
        DiskDataManager::waitForWrites();
    }
    return quantile(times, 0.5);
}

/// Of the whole process: Java, and the textures where the driver draws in software.
double megabytesOf(const std::string& field) {
    std::ifstream status("/proc/self/status");
    std::string word;
    // The number after the label is in units of 1024 bytes. If the label never comes, the reading
    // fails and the result is 0.
    while (status >> word && word != field) {
    }
    double kilobytes = 0;
    status >> kilobytes;
    return kilobytes * 1024 / 1e6;
}

int countTextures() {
    GLuint fresh = 0;
    glGenTextures(1, &fresh);
    glDeleteTextures(1, &fresh);
    // A fresh name may be a low one that was freed, with textures still alive above it, so the
    // search goes on well beyond it.
    constexpr GLuint kNamesThatMayBeReused = 1 << 16;
    int count = 0;
    for (GLuint name = 1; name < fresh + kNamesThatMayBeReused; ++name)
        count += glIsTexture(name);
    return count;
}

std::string describeScreen() {
    const GxNode* window = Player::get() ? evening::topWindow() : nullptr;
    return window ? TargetFinder::classOf(*window) : "no window";
}

const PlayGift freshStopwatch("freshStopwatch", [] { frameMs.clear(); });

const PlayValue values[] = {
    {"meanFrameMs", meanFrameMs},
    {"nearlyAllFramesMs", [] { return quantile(frameMs, 0.999); }},
    {"slowestFrameMs", [] { return quantile(frameMs, 1); }},
    {"savePassMs", savePassMs},
    {"residentMB", [] { return megabytesOf("VmRSS:"); }},
    {"peakResidentMB", [] { return megabytesOf("VmHWM:"); }},
    {"textures", countTextures},
};

} // namespace

void Stopwatch::start() {
    if (isOn())
        startedAt = threadMs();
}

void Stopwatch::stop() {
    if (isOn())
        takenMs += threadMs() - startedAt;
}

Stopwatch::Break::Break() {
    // Begun at 10, with a break from 14 to 17, the span then counts from 10 - 14 + 17 = 13, so the
    // 3 ms drop out.
    if (isOn())
        startedAt -= threadMs();
}

Stopwatch::Break::~Break() {
    if (isOn())
        startedAt += threadMs();
}

void Stopwatch::timeAnswer(const std::function<void()>& dispatch) {
    const double before = threadMs();
    dispatch();
    slowestAnswerMs = std::max(slowestAnswerMs, threadMs() - before);
}

void Stopwatch::finishFrame() {
    if (!isOn())
        return;
    takenMs += std::exchange(slowestAnswerMs, 0);
    const double stepMs = takenMs;
    start();
    GxDirector::get()->drawScreen();
    stop();
    // The driver finishes its work here, after `stop`, so that it doesn't run on into the next
    // frame's time.
    glFinish();
    frameMs.push_back(std::exchange(takenMs, 0));
    if (frameMs.back() > kSlowFrameMs)
        gxLog("Slow frame: %.1f ms, %.1f of them drawing, with %s", frameMs.back(), frameMs.back() - stepMs,
              describeScreen().c_str());
}
