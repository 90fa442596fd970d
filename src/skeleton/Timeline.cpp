/*
 * Writes what the keys give at a moment into the skeleton's public lists, which Skeleton::update()
 * then turns into places.
 */
#include "skeleton/Timeline.h"

namespace brinvale {

void BoneTimeline::apply(Skeleton& skeleton, double seconds) const {
    const Keys::Values values = keys.at(seconds);
    // Starting from the drawn pose, not the current one, keeps repeated calls from adding up.
    const BonePose& drawn = skeleton.data().bones()[bone].pose;
    for (std::size_t i = 0; i < members.size(); ++i) {
        const double start = drawn.*members[i];
        skeleton.bones[bone].*members[i] = multiplies ? start * values[i] : start + values[i];
    }
}

void ColorTimeline::apply(Skeleton& skeleton, double seconds) const {
    const Keys::Values values = keys.at(seconds);
    for (std::size_t i = 0; i < members.size(); ++i) skeleton.slots[slot].color.*members[i] = values[i];
}

void RegionTimeline::apply(Skeleton& skeleton, double seconds) const {
    // Key number 1 has index 0. reached() must give at least 1 here, or the unsigned index wraps
    // round.
    skeleton.slots[slot].region = regions[keys.reached(seconds) - 1];
}

void DrawOrderTimeline::apply(Skeleton& skeleton, double seconds) const {
    skeleton.drawOrder = orders[keys.reached(seconds) - 1];
}

void MixTimeline::apply(Skeleton& skeleton, double seconds) const { skeleton.mixes[constraint] = keys.at(seconds); }

}  // namespace brinvale
