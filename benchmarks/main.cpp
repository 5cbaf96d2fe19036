#include "Figure.h"

#include "base/GxObject.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "files/GxFileUtils.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Processor time counts, the two sides take turns in short rounds, and each side's best round is shown: what else runs
// on the machine can only add to a time.
constexpr int kRounds = 21;
constexpr double kRoundSeconds = 0.03;
/// A figure that starts a whole game for each round would take minutes: after this time it stops at the fewest rounds.
constexpr std::chrono::seconds kPatience{20};
constexpr int kFewestRounds = 5;
constexpr const char* kRowFormat = "%-48s %11s %11s %7s %10s  %s\n";

/// Keeps the time of one iteration; "not a number" for a run that failed.
struct Stopwatch : benchmark::BenchmarkReporter {
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override {
        const Run& run = runs.front();
        seconds = run.error_occurred ? NAN : run.cpu_accumulated_time / run.iterations;
        if (run.error_occurred)
            std::fprintf(stderr, "%s\n", run.error_message.c_str());
    }

    double seconds = NAN;
};

double measure(Figure::Function function) {
    Stopwatch stopwatch;
    benchmark::RegisterBenchmark("round", function)->MinTime(kRoundSeconds);
    benchmark::RunSpecifiedBenchmarks(&stopwatch);
    benchmark::ClearRegisteredBenchmarks();
    GxAutoreleasePool::drain();
    return stopwatch.seconds;
}

std::string timeText(double seconds) {
    if (seconds < 1e-6)
        return gxFormat("%.1f ns", seconds * 1e9);
    return seconds < 1e-3 ? gxFormat("%.1f us", seconds * 1e6) : gxFormat("%.2f ms", seconds * 1e3);
}

struct Round {
    double ours;
    double plain; // 1 for a figure without a plain loop.
};

Round bestTimes(const Figure& figure) {
    Round best{INFINITY, INFINITY};
    const auto end = std::chrono::steady_clock::now() + kPatience;
    for (int count = 0; count < kRounds && (count < kFewestRounds || std::chrono::steady_clock::now() < end); ++count) {
        const Round round{measure(figure.ours), figure.plain ? measure(figure.plain) : 1};
        if (std::isnan(round.ours / round.plain))
            return round;
        best = {std::min(best.ours, round.ours), std::min(best.plain, round.plain)};
    }
    return best;
}

// Each is true when the figure keeps to its limit.

bool printAmountRow(const Figure& figure) {
    const double amount = figure.measureOnce();
    const bool passes = amount <= figure.limit;
    std::printf(kRowFormat, figure.name.c_str(), gxFormat(figure.amountFormat, amount).c_str(), "", "",
                gxFormat(figure.amountFormat, figure.limit).c_str(), passes ? "ok" : "OVER");
    return passes;
}

bool printTimeRow(const Figure& figure) {
    const auto [ours, plain] = bestTimes(figure);
    const bool passes = ours / plain <= figure.limit;
    const std::string plainText = figure.plain ? timeText(plain) : "";
    const std::string ratioText = figure.plain ? gxFormat("%.2f", ours / plain) : "";
    const std::string limitText = figure.plain ? gxFormat("%.2f", figure.limit) : timeText(figure.limit);
    std::printf(kRowFormat, figure.name.c_str(), timeText(ours).c_str(), plainText.c_str(), ratioText.c_str(),
                limitText.c_str(), passes ? "ok" : "OVER");
    return passes;
}

/// What one figure leaves behind (a driver's threads, a scattered heap, managers) must not weigh on the next.
bool printRowInOwnProcess(const Figure& figure) {
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0)
        std::exit((figure.measureOnce ? printAmountRow : printTimeRow)(figure) ? EXIT_SUCCESS : EXIT_FAILURE);
    int status = 0;
    if (child < 0 || waitpid(child, &status, 0) < 0 || !WIFEXITED(status)) {
        std::printf(kRowFormat, figure.name.c_str(), "", "", "", "", "CRASHED");
        return false;
    }
    return WEXITSTATUS(status) == EXIT_SUCCESS;
}

} // namespace

int main(int count, char** arguments) {
    setenv("SDL_VIDEODRIVER", "offscreen", true);
    setenv("ALSOFT_DRIVERS", "null", true);
    gxPinRandomSeed(1);
    GxFileUtils::get()->setResourceRoot(RESOURCE_DIR);
    GxFileUtils::get()->setSearchPaths({"en"});
    benchmark::Initialize(&count, arguments);

    std::printf(kRowFormat, "", "ours", "plain", "ratio", "limit", "");
    int passed = 0, failed = 0;
    for (const Figure* figure : Figure::all()) {
        const auto isInName = [&](const char* word) { return figure->name.find(word) != std::string::npos; };
        if (count == 1 || std::any_of(arguments + 1, arguments + count, isInName))
            ++(printRowInOwnProcess(*figure) ? passed : failed);
    }
    std::printf("%d within their limits, %d over\n", passed, failed);
    return failed == 0 && passed > 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}
