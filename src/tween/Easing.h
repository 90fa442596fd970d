#pragma once

namespace brinvale {

/// Turns the share of time that has passed (0 to 1) into the share of the way.
using Easing = double (*)(double);

namespace easing {

double linear(double t);
double sineIn(double t);
double sineOut(double t);
double sineInOut(double t);
double quadIn(double t);
double quadOut(double t);
double quadInOut(double t);
double cubicIn(double t);
double cubicOut(double t);
double cubicInOut(double t);
double quartOut(double t);
double expoOut(double t);
/// Goes a tenth too far and comes back.
double backOut(double t);
/// Swings around the goal with a period of 0.4 of the time.
double elasticOut(double t);

}  // namespace easing

}  // namespace brinvale
