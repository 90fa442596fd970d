#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "skeleton/Constraint.h"
#include "skeleton/SkeletonData.h"

namespace brinvale {

/// A skeleton that can move. Change the poses, then call update(): only then does the world follow.
class Skeleton {
public:
    explicit Skeleton(std::shared_ptr<const SkeletonData> data);

    const SkeletonData& data() const { return *_data; }
    const std::shared_ptr<const SkeletonData>& sharedData() const { return _data; }

    /// As it was drawn.
    void reset();
    /// Lets the constraints act and finds every bone's place.
    void update();

    /// From a bone's coordinates to the skeleton's, whose y points down, as on the screen.
    const Transform& world(std::size_t bone) const { return _screen[bone]; }
    /// The place of the bone of that name, or nullptr.
    const Transform* world(std::string_view bone) const;

    struct SlotPose {
        Tint color;
        const Region* region = nullptr;
    };
    const SlotPose& slot(std::size_t index) const { return slots[index]; }
    /// The slot of that name, or nullptr.
    const SlotPose* slot(std::string_view name) const;

    // What animations change.
    std::vector<BonePose> bones;
    std::vector<SlotPose> slots;
    std::vector<std::size_t> drawOrder;  ///< slots, the lowest first
    std::vector<Constraint::Mix> mixes;  ///< one a constraint

private:
    friend class Constraint;
    void place();

    std::shared_ptr<const SkeletonData> _data;
    std::vector<BonePose> _constrained;
    std::vector<Transform> _world;  // y points up
    std::vector<Transform> _screen;
};

}  // namespace brinvale
