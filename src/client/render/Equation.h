#pragma once

namespace brinvale {

/// Easings for what counts its own time: each gives the value at `time` of a way from `begin` to `begin + change` that
/// takes `duration`. A time beyond the ends carries the curve on.
struct Equation {
    using Function = double (*)(double time, double begin, double change, double duration);

    static double linear(double time, double begin, double change, double duration);
    static double easeInQuad(double time, double begin, double change, double duration);
    static double easeOutQuad(double time, double begin, double change, double duration);
    static double easeInOutQuad(double time, double begin, double change, double duration);
    static double easeInCubic(double time, double begin, double change, double duration);
    static double easeOutCubic(double time, double begin, double change, double duration);
    static double easeOutQuint(double time, double begin, double change, double duration);
    static double easeInSine(double time, double begin, double change, double duration);
    static double easeOutSine(double time, double begin, double change, double duration);
    static double easeInOutSine(double time, double begin, double change, double duration);
    static double easeInExpo(double time, double begin, double change, double duration);
    static double easeOutBack(double time, double begin, double change, double duration, double overshoot = 1.70158);
};

}  // namespace brinvale
