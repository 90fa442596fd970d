#pragma once

namespace brinvale {

/// The dice that the server throws as well. Whoever rolls holds a seed of its own, sets it just before its rolls and
/// makes them all in one go.
class PseudoRandom {
public:
    static void setSeed(double seed);
    static double getSeed();

    /// The next seed.
    static double nextInt();
    /// From 0 to below 1; not above 0 for a negative seed.
    static double nextDouble();
    /// A whole number from min to max, both included.
    static double nextIntRange(double min, double max);
    static double nextDoubleRange(double min, double max);
};

}  // namespace brinvale
