/*
 * Poses a skeleton from several animations at once: play fills a track, advance moves the time of
 * every track, and apply lays their timelines over the reset pose in the order of track numbers.
 */
#include "skeleton/AnimationState.h"

#include <algorithm>
#include <cmath>

#include "skeleton/Timeline.h"

namespace brinvale {

bool AnimationState::play(int track, std::string_view animation, bool loops) {
    const SkeletonAnimation* found = _data->animation(animation);
    if (found) _tracks.insert_or_assign(track, Track{found, loops});
    return found;
}

void AnimationState::advance(double seconds) {
    for (auto& [number, track] : _tracks) track.time += seconds;
}

void AnimationState::apply(Skeleton& skeleton) {
    skeleton.reset();
    std::vector<int> completed;
    for (auto& [number, track] : _tracks) {
        const double duration = track.animation->duration;
        // At 4.5 seconds a loop of 2 has made 2 rounds and stands at 0.5; without looping it
        // counts 1 round and stays at 2.
        double rounds = duration > 0 ? std::floor(track.time / duration) : 1;
        if (!track.loops) rounds = std::min(rounds, 1.0);
        const double time =
            track.loops && duration > 0 ? std::fmod(track.time, duration) : std::min(track.time, duration);
        // Keys::at needs a reached key; before that the timeline leaves the pose alone.
        for (const auto& timeline : track.animation->timelines)
            if (timeline->keys.reached(time) > 0) timeline->apply(skeleton, time);
        if (rounds > track.rounds) completed.push_back(number);
        track.rounds = rounds;
    }
    // Told after the walk, since a listener may call play and replace a track.
    for (const int number : completed) onComplete.dispatch(number);
}

}  // namespace brinvale
