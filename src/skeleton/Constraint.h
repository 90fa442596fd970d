#pragma once

#include <string>
#include <vector>

#include "skeleton/Keys.h"
#include "skeleton/SkeletonData.h"

namespace brinvale {

class Skeleton;

/// Moves bones after another bone, their target.
class Constraint {
public:
    /// How strongly it acts; each kind reads its own numbers.
    using Mix = Keys::Values;

    virtual ~Constraint() = default;
    virtual void apply(Skeleton& skeleton, const Mix& mix) const = 0;

    std::string name;
    int order = 0;
    std::vector<std::size_t> bones;
    std::size_t target = 0;
    Mix mix{};

protected:
    static BonePose& pose(Skeleton& skeleton, std::size_t bone);
    static const Transform& world(const Skeleton& skeleton, std::size_t bone);
    static Transform parentWorld(const Skeleton& skeleton, std::size_t bone);
};

/// Turns one bone, or an arm of two, towards the target.
class IkConstraint : public Constraint {
public:
    enum { STRENGTH, BENDS_LEFT, COMPRESSES, STRETCHES };  // of the mix
    void apply(Skeleton& skeleton, const Mix& mix) const override;

private:
    void turnOne(Skeleton& skeleton, const Mix& mix) const;
    void turnTwo(Skeleton& skeleton, const Mix& mix) const;
};

/// Gives bones something of the target's place, angle, size and shear.
class TransformConstraint : public Constraint {
public:
    enum { ROTATION, X, Y, SCALE_X, SCALE_Y, SHEAR };  // of the mix
    void apply(Skeleton& skeleton, const Mix& mix) const override;

    BonePose offset{.scaleX = 0, .scaleY = 0};
    bool isLocal = false;     ///< compares places beside the parents instead of those in the world
    bool isRelative = false;  ///< adds the target's values instead of going towards them
};

/// A pose and the matrix that it stands for.
Transform transformOf(const BonePose& pose);
BonePose poseOf(const Transform& transform);

}  // namespace brinvale
