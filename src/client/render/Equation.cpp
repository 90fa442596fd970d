/*
 * Turns a time into a value on a curve: the share t / d goes through an easing, which is then
 * stretched by the change c and moved to the beginning b. Nothing is kept between calls and the
 * time isn't clamped here; the duration must not be 0, since it is divided by.
 */
#include "client/render/Equation.h"

#include <cmath>

#include "tween/Easing.h"

namespace brinvale {

double Equation::linear(double t, double b, double c, double d) { return b + c * t / d; }
double Equation::easeInQuad(double t, double b, double c, double d) { return b + c * easing::quadIn(t / d); }
double Equation::easeOutQuad(double t, double b, double c, double d) { return b + c * easing::quadOut(t / d); }
double Equation::easeInOutQuad(double t, double b, double c, double d) { return b + c * easing::quadInOut(t / d); }
double Equation::easeInCubic(double t, double b, double c, double d) { return b + c * easing::cubicIn(t / d); }
double Equation::easeOutCubic(double t, double b, double c, double d) { return b + c * easing::cubicOut(t / d); }
double Equation::easeOutQuint(double t, double b, double c, double d) { return b + c * (std::pow(t / d - 1, 5) + 1); }
double Equation::easeInSine(double t, double b, double c, double d) { return b + c * easing::sineIn(t / d); }
double Equation::easeOutSine(double t, double b, double c, double d) { return b + c * easing::sineOut(t / d); }
double Equation::easeInOutSine(double t, double b, double c, double d) { return b + c * easing::sineInOut(t / d); }

// At time 0 the power is still 2^-10, about 0.001 of the change, so the exact beginning is a case
// of its own.
double Equation::easeInExpo(double t, double b, double c, double d) {
    return t == 0 ? b : b + c * std::exp2(10 * (t / d - 1));
}

// With the default overshoot, half the time gives s = -0.5 and already about 1.088 of the change;
// the end, s = 0, gives exactly 1.
double Equation::easeOutBack(double t, double b, double c, double d, double overshoot) {
    const double s = t / d - 1;
    return b + c * (s * s * ((overshoot + 1) * s + overshoot) + 1);
}

}  // namespace brinvale
