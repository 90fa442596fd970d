#pragma once

#include <optional>
#include <vector>

namespace brinvale {

/// The way of one number: a chain of segments, each straight or a quadratic Bezier curve with one control value. A path
/// has no start; it begins wherever the number stands. Every segment takes an equal share of the run.
class MotionPath {
public:
    MotionPath() = default;
    /// Straight to a value.
    MotionPath(double end) { add(end); }

    MotionPath& add(double end);
    MotionPath& add(double end, double control);

    bool isEmpty() const { return _segments.empty(); }
    double end() const { return _segments.back().end; }

    /// The value after a share of the way; exactly the end at 1. Easings may reach beyond 0 and 1.
    double at(double start, double progress) const;

private:
    struct Segment {
        double end;
        std::optional<double> control;
    };
    std::vector<Segment> _segments;
};

}  // namespace brinvale
