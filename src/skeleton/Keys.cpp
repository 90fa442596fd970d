/*
 * Works out the numbers of a timeline at a given time: `reached` finds the last key that has been
 * passed, and `at` goes from it towards the next by a line or a curve. Keys must be sorted by
 * time, because the search relies on it.
 */
#include "skeleton/Keys.h"

#include <algorithm>

namespace brinvale {

namespace {

/// A curve from 0 to 1 by its two handles.
double bend(double first, double second, double part) {
    const double rest = 1 - part;
    return 3 * rest * rest * part * first + 3 * rest * part * part * second + part * part * part;
}

double follow(const Keys::Curve& curve, double from, double to, double time) {
    // Time only goes forward along the curve, so halving finds its place; after 20 steps nobody sees a difference.
    double low = 0, high = 1;
    // Twenty halvings narrow the place to about a millionth of the curve.
    for (int step = 0; step < 20; ++step) {
        const double middle = (low + high) / 2;
        (bend(curve.firstTime, curve.secondTime, middle) < time ? low : high) = middle;
    }
    const double rest = 1 - low;
    return rest * rest * rest * from + 3 * rest * rest * low * curve.firstValue +
           3 * rest * low * low * curve.secondValue + low * low * low * to;
}

}  // namespace

std::size_t Keys::reached(double time) const {
    // A key counts from its exact moment: with keys at 0, 1 and 2, time 1 has reached two.
    const auto next = std::upper_bound(_keys.begin(), _keys.end(), time,
                                       [](double moment, const Key& key) { return moment < key.time; });
    return static_cast<std::size_t>(next - _keys.begin());
}

Keys::Values Keys::at(double time) const {
    const std::size_t next = reached(time);
    // At least one key must have been reached, or the index would wrap around below zero.
    const Key& from = _keys[next - 1];
    if (next == _keys.size() || from.isStepped) return from.values;
    const Key& to = _keys[next];
    // The next key lies strictly after `time`, so the divisor is above zero.
    const double part = (time - from.time) / (to.time - from.time);
    Values values = from.values;
    for (std::size_t i = 0; i < _moving; ++i)
        values[i] = i < from.curves.size() ? follow(from.curves[i], from.values[i], to.values[i], part)
                                           : from.values[i] + (to.values[i] - from.values[i]) * part;
    return values;
}

}  // namespace brinvale
