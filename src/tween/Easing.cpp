/*
 * Plain functions of one number that fit the type Easing; each starts at 0 for t = 0 and reaches 1
 * for t = 1.
 */
#include "tween/Easing.h"

#include <cmath>
#include <numbers>

namespace brinvale::easing {

using std::numbers::pi;

double linear(double t) { return t; }

double sineIn(double t) { return 1 - std::cos(t * pi / 2); }
double sineOut(double t) { return std::sin(t * pi / 2); }
double sineInOut(double t) { return (1 - std::cos(pi * t)) / 2; }

double quadIn(double t) { return t * t; }
double quadOut(double t) { return t * (2 - t); }
double quadInOut(double t) { return t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t); }

double cubicIn(double t) { return t * t * t; }
double cubicOut(double t) { return 1 - cubicIn(1 - t); }
// Both halves meet at 0.5, where each gives 4 * 0.125 = 0.5.
double cubicInOut(double t) { return t < 0.5 ? 4 * cubicIn(t) : 1 - 4 * cubicIn(1 - t); }

double quartOut(double t) { return 1 - quadIn(quadIn(1 - t)); }

// The power alone would stop at about 0.999, so the end is set exactly.
double expoOut(double t) { return t < 1 ? 1 - std::exp2(-10 * t) : 1; }

double backOut(double t) {
    const double overshoot = 1.70158;
    const double left = t - 1;
    return 1 + left * left * ((overshoot + 1) * left + overshoot);
}

double elasticOut(double t) {
    const double period = 0.4;
    if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
    // The shift by a quarter period makes the sine -1 at t = 0, so the swing sets out from 0.
    return 1 + std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * pi / period);
}

}  // namespace brinvale::easing
