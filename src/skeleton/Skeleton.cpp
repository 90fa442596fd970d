/*
 * Turns bone poses into transforms. update() copies the public poses into _constrained, places the
 * bones from parent to child, lets the constraints act one after another and ends with _screen,
 * which world() hands out. A changed pose therefore shows only after the next update().
 */
#include "skeleton/Skeleton.h"

#include <cmath>
#include <numeric>

namespace brinvale {

namespace {

/// Where a bone stands that takes over only a part of what its parent does.
Transform placeBeside(const Transform& parent, const BonePose& pose, Inherit inherit) {
    const Transform local = transformOf(pose);
    if (inherit == Inherit::ALL) return local.then(parent);

    const Point place = parent.apply({pose.x, pose.y});
    Transform result = local;
    const bool isMirrored = parent.a * parent.d < parent.b * parent.c;
    // Turning back by the parent's angle first cancels its rotation but leaves its scale: beside a
    // parent turned by 90 degrees and scaled by 2, a child keeps its own direction and doubles in
    // size. Flipping c and d keeps a parent's mirroring from being passed on.
    if (inherit == Inherit::NO_ROTATION) {
        Transform upright = parent;
        if (isMirrored) upright.c = -upright.c, upright.d = -upright.d;
        result = local.then(Transform::rotate(-std::atan2(parent.b, parent.a))).then(upright);
    } else if (inherit != Inherit::NOTHING) {
        const double angle = std::atan2(parent.b, parent.a);
        if (isMirrored && inherit == Inherit::NO_SCALE) result = local.then(Transform::scale(1, -1));
        result = result.then(Transform::rotate(angle));
    }
    result.tx = place.x;
    result.ty = place.y;
    return result;
}

template <class Things>
std::size_t find(const Things& things, std::string_view name) {
    // Gives size() when nothing has the name.
    std::size_t index = 0;
    while (index < things.size() && things[index].name != name) ++index;
    return index;
}

}  // namespace

// Members are initialised in the order the class declares them, so the sizes are read before _data
// takes data over.
Skeleton::Skeleton(std::shared_ptr<const SkeletonData> data)
    : bones(data->bones().size()),
      slots(data->slots().size()),
      drawOrder(slots.size()),
      mixes(data->constraints().size()),
      _data(std::move(data)),
      _world(bones.size()),
      _screen(bones.size()) {
    reset();
    update();
}

void Skeleton::reset() {
    for (std::size_t i = 0; i < bones.size(); ++i) bones[i] = _data->bones()[i].pose;
    for (std::size_t i = 0; i < slots.size(); ++i) slots[i] = {_data->slots()[i].color, _data->slots()[i].region};
    for (std::size_t i = 0; i < mixes.size(); ++i) mixes[i] = _data->constraints()[i]->mix;
    std::iota(drawOrder.begin(), drawOrder.end(), 0);
}

void Skeleton::update() {
    _constrained = bones;
    place();
    for (std::size_t i = 0; i < mixes.size(); ++i) {
        _data->constraints()[i]->apply(*this, mixes[i]);
        // Each constraint thus finds the world as the one before it left it.
        place();
    }
    for (std::size_t i = 0; i < bones.size(); ++i) _screen[i] = _world[i].then(Transform::scale(1, -1));
}

void Skeleton::place() {
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const Bone& bone = _data->bones()[i];
        // The parent's transform must already be of this pass, which the order of the bones
        // ensures.
        _world[i] = bone.parent == Bone::NONE ? transformOf(_constrained[i])
                                              : placeBeside(_world[bone.parent], _constrained[i], bone.inherit);
    }
}

const Transform* Skeleton::world(std::string_view bone) const {
    const std::size_t index = find(_data->bones(), bone);
    return index < _screen.size() ? &_screen[index] : nullptr;
}

const Skeleton::SlotPose* Skeleton::slot(std::string_view name) const {
    const std::size_t index = find(_data->slots(), name);
    return index < slots.size() ? &slots[index] : nullptr;
}

}  // namespace brinvale
