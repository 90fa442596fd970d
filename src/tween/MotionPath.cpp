/*
 * Leads a value through segments that each take an equal share of the progress, straight or bent
 * towards a control value; each one starts where the one before ended.
 */
#include "tween/MotionPath.h"

#include <algorithm>
#include <cmath>

namespace brinvale {

MotionPath& MotionPath::add(double end) {
    _segments.push_back({end, std::nullopt});
    return *this;
}

MotionPath& MotionPath::add(double end, double control) {
    _segments.push_back({end, control});
    return *this;
}

double MotionPath::at(double start, double progress) const {
    if (_segments.empty()) return start;
    if (progress == 1) return end();
    const double way = progress * static_cast<double>(_segments.size());
    // With three segments, progress 0.5 makes way 1.5: index 1, half way through. Progress outside
    // 0 to 1 extends the first or last segment.
    const auto index = static_cast<std::size_t>(std::clamp(std::floor(way), 0.0, _segments.size() - 1.0));
    const Segment& segment = _segments[index];
    const double from = index > 0 ? _segments[index - 1].end : start;
    const double k = way - static_cast<double>(index);
    if (!segment.control) return from + (segment.end - from) * k;
    return (1 - k) * (1 - k) * from + 2 * (1 - k) * k * *segment.control + k * k * segment.end;
}

}  // namespace brinvale
