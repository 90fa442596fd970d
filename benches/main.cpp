#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <limits>

#include "benches/Bench.h"

// Each file beside this one measures the figures of one subject; its function is named here.
void baseFigures(Bench& bench);
void cityFigures(Bench& bench);
void connectionFigures(Bench& bench);
void definitionFigures(Bench& bench);
void displayFigures(Bench& bench);
void enduranceFigures(Bench& bench);
void engineFigures(Bench& bench);
void placeFigures(Bench& bench);
void fleetFigures(Bench& bench);
void sceneFigures(Bench& bench);
void serverFigures(Bench& bench);
void startFigures(Bench& bench);
void uiGpuFigures(Bench& bench);
void uiCoreFigures(Bench& bench);
void uiListFigures(Bench& bench);
void uiViewFigures(Bench& bench);
void worldFigures(Bench& bench);

namespace {

constexpr void (*FIGURES[])(Bench&) = {
    baseFigures,   cityFigures,   connectionFigures, definitionFigures, displayFigures, enduranceFigures,
    engineFigures, fleetFigures,  placeFigures,      sceneFigures,      serverFigures,  startFigures,
    uiGpuFigures,  uiCoreFigures, uiListFigures,     uiViewFigures,     worldFigures,
};

double processorSeconds() {
    timespec now;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &now);
    return now.tv_sec + now.tv_nsec * 1e-9;
}

/// One measurement, long enough for the clock: the seconds that a call takes.
double once(const Bench::Work& work, int& calls) {
    for (;; calls *= 2) {
        const double start = processorSeconds();
        for (int i = 0; i < calls; ++i) work();
        const double taken = processorSeconds() - start;
        if (taken > 0.01) return taken / calls;
    }
}

constexpr int ROUNDS = 41;

}  // namespace

bool Bench::wants(const std::string& name) const { return _only.empty() || name.find(_only) != std::string::npos; }

double Bench::seconds(const Work& work) {
    int calls = 1;
    double best = std::numeric_limits<double>::infinity();
    for (int round = 0; round < ROUNDS; ++round) best = std::min(best, once(work, calls));
    return best;
}

void Bench::compare(const std::string& name, const std::string& theirName, double limit, const Work& ours,
                    const Work& theirs) {
    if (!wants(name)) return;
    // Whatever else the machine does slows down neighbours in time alike, so each pair gives a share, and the middle
    // one counts.
    int ourCalls = 1, theirCalls = 1;
    std::array<double, ROUNDS> shares;
    for (double& share : shares) {
        const double taken = once(ours, ourCalls);
        share = taken / once(theirs, theirCalls);
    }
    std::ranges::nth_element(shares, shares.begin() + ROUNDS / 2);
    figure(name, shares[ROUNDS / 2], "of " + theirName, limit);
}

void Bench::figure(const std::string& name, double value, const std::string& unit, double limit) {
    if (!wants(name)) return;
    const bool over = !(value <= limit);
    std::printf("%s %.2f %s, limit %.2f%s\n", name.c_str(), value, unit.c_str(), limit, over ? "  OVER" : "");
    std::fflush(stdout);
    ++_printed;
    _over += over;
}

int main(int count, char** arguments) {
    // As in a game that has been running for a while: memory stays with the process, or fresh pages would cost more
    // than what is measured.
    mallopt(M_MMAP_THRESHOLD, 1 << 25);  // more is refused
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    Bench bench(count > 1 ? arguments[1] : "");
    for (auto* figures : FIGURES) figures(bench);
    if (bench.isEmpty()) {
        std::fprintf(stderr, "No figure is named like %s.\n", arguments[1]);
        return 2;
    }
    return bench.isWithinLimits() ? 0 : 1;
}
