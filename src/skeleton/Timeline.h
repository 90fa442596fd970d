#pragma once

#include <string>
#include <vector>

#include "skeleton/Keys.h"
#include "skeleton/Skeleton.h"

namespace brinvale {

/// What an animation does to one thing.
class Timeline {
public:
    virtual ~Timeline() = default;
    virtual void apply(Skeleton& skeleton, double seconds) const = 0;

    Keys keys;
};

/// Moves a bone away from where it was drawn.
class BoneTimeline : public Timeline {
public:
    using Member = double BonePose::*;
    void apply(Skeleton& skeleton, double seconds) const override;

    std::size_t bone = 0;
    std::vector<Member> members;  ///< one a number
    bool multiplies = false;      ///< else it adds
};

class ColorTimeline : public Timeline {
public:
    using Member = double Tint::*;
    void apply(Skeleton& skeleton, double seconds) const override;

    std::size_t slot = 0;
    std::vector<Member> members;
};

/// Changes the picture in a slot.
class RegionTimeline : public Timeline {
public:
    void apply(Skeleton& skeleton, double seconds) const override;

    std::size_t slot = 0;
    std::vector<const Region*> regions;  ///< one a key
};

class DrawOrderTimeline : public Timeline {
public:
    void apply(Skeleton& skeleton, double seconds) const override;

    std::vector<std::vector<std::size_t>> orders;  ///< one a key
};

/// Changes how strongly a constraint acts.
class MixTimeline : public Timeline {
public:
    void apply(Skeleton& skeleton, double seconds) const override;

    std::size_t constraint = 0;
};

}  // namespace brinvale
