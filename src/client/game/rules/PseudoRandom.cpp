#include "client/game/rules/PseudoRandom.h"

#include <cmath>

#include "base/Numbers.h"
#include "base/ProcessState.h"

namespace brinvale {

namespace {

// Everything here is reckoned in reals, in the server's order: a large seed is rounded on the way, and that rounding
// belongs to the result.
constexpr double MULTIPLIER = 87981;
constexpr double MODULUS = 2147483647;

/// How far beyond its bounds a whole number is drawn before it is rounded.
constexpr double MARGIN = 0.4999;

struct Seed {
    double value = 1;
};

}  // namespace

void PseudoRandom::setSeed(double seed) { ProcessState::of<Seed>().value = seed; }

double PseudoRandom::getSeed() { return ProcessState::of<Seed>().value; }

double PseudoRandom::nextInt() {
    double& seed = ProcessState::of<Seed>().value;
    seed = std::fmod(seed * MULTIPLIER, MODULUS);
    return seed;
}

double PseudoRandom::nextDouble() { return nextInt() / MODULUS; }

double PseudoRandom::nextIntRange(double min, double max) {
    const double low = min - MARGIN;
    const double high = max + MARGIN;
    return roundHalfUp(low + (high - low) * nextDouble()) + 0.0;  // never a negative zero
}

double PseudoRandom::nextDoubleRange(double min, double max) { return min + (max - min) * nextDouble(); }

}  // namespace brinvale
