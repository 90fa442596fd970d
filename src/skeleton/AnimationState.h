#pragma once

#include <map>
#include <memory>
#include <string_view>

#include "base/Signal.h"
#include "skeleton/Skeleton.h"

namespace brinvale {

/// Plays animations of one skeleton, each on a track of its own. Where two move the same thing, the higher track wins.
class AnimationState {
public:
    explicit AnimationState(std::shared_ptr<const SkeletonData> data) : _data(std::move(data)) {}

    /// Takes the place of what played on the track, at once. False when there is no animation of that name.
    bool play(int track, std::string_view animation, bool loops);
    void advance(double seconds);
    /// Poses the skeleton. Animations that have reached their end are told of now, and keep their last pose.
    void apply(Skeleton& skeleton);

    /// The track whose animation has ended; a loop tells each time.
    UISignal1<int> onComplete;

private:
    struct Track {
        const SkeletonAnimation* animation;
        bool loops;
        double time = 0;
        double rounds = 0;  // that have been told of
    };

    std::shared_ptr<const SkeletonData> _data;
    std::map<int, Track> _tracks;
};

}  // namespace brinvale
