#pragma once

#include <vector>

#include "base/Object.h"

namespace brinvale {

/// How dragging and gliding feel. Scrollers share one set, except those that are given their own.
class DragValues : public Object {
public:
    /// The shared set, and what scrollers take from now on in its place.
    static const Ref<DragValues>& getDefault();
    static void setDefault(const Ref<DragValues>& values);

    /// UI units a millisecond. A slower release doesn't glide, and a glide ends when it has become as slow.
    double minimumVelocity() const { return _minimumVelocity; }
    void setMinimumVelocity(double velocity) { _minimumVelocity = velocity; }
    /// How many of the last frames tell the speed of a release, and what each counts, the oldest first.
    int maximumSavedVelocityCount() const { return _maximumSavedVelocityCount; }
    void setMaximumSavedVelocityCount(int count) { _maximumSavedVelocityCount = count; }
    const std::vector<double>& velocityWeights() const { return _velocityWeights; }
    void setVelocityWeights(const std::vector<double>& weights) { _velocityWeights = weights; }
    /// The share of the finger's way that the content follows beyond its start; beyond its end it is half of that.
    double elasticCoefficient() const { return _elasticCoefficient; }
    void setElasticCoefficient(double share) { _elasticCoefficient = share; }
    /// Glides end sooner.
    bool decelerationFast() const { return _decelerationFast; }
    void setDecelerationFast(bool fast) { _decelerationFast = fast; }

    /// What remains of a glide's speed after each millisecond, and its natural logarithm.
    double decelerationRate() const { return _decelerationFast ? 0.99 : 0.998; }
    double logDeceleration() const { return _decelerationFast ? -0.010050335853501442 : -0.0020020026706730775; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    double _minimumVelocity = 0.02;
    int _maximumSavedVelocityCount = 4;
    std::vector<double> _velocityWeights{1, 1.33, 1.66, 2};
    double _elasticCoefficient = 0.33;
    bool _decelerationFast = false;
};

}  // namespace brinvale
