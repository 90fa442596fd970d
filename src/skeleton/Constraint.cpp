/*
 * Turns, moves and scales bones after a target, and converts between poses and matrices. A
 * constraint reads the world matrices that the skeleton holds, works out the change, and writes it
 * to the bone's constrained pose, which is relative to the parent. The world matrices themselves
 * aren't updated here. Strengths come from the `mix` that is passed in, not from the field of that
 * name: 0 leaves a bone as it is, 1 takes it all the way.
 */
#include "skeleton/Constraint.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "skeleton/Skeleton.h"

namespace brinvale {

namespace {

constexpr double DEGREE = std::numbers::pi / 180;

/// The same turn the short way round.
double shortest(double degrees) { return std::remainder(degrees, 360); }

double angleOf(double x, double y) { return std::atan2(y, x) / DEGREE; }

}  // namespace

// The two axes are turned separately: y stands 90 degrees from x unless shear changes that.
// Without rotation and shear, and with scales of 1, the axes are (1, 0) and (0, 1).
Transform transformOf(const BonePose& pose) {
    const double x = (pose.rotation + pose.shearX) * DEGREE, y = (pose.rotation + 90 + pose.shearY) * DEGREE;
    return {std::cos(x) * pose.scaleX,
            std::sin(x) * pose.scaleX,
            std::cos(y) * pose.scaleY,
            std::sin(y) * pose.scaleY,
            pose.x,
            pose.y};
}

// Any shear of the x axis ends up in the rotation. Scales are lengths and so never negative; a
// mirrored y axis of (0, -1) shows as a scaleY of 1 with a shearY of -180.
BonePose poseOf(const Transform& transform) {
    const double rotation = angleOf(transform.a, transform.b);
    return {.x = transform.tx,
            .y = transform.ty,
            .rotation = rotation,
            .scaleX = std::hypot(transform.a, transform.b),
            .scaleY = std::hypot(transform.c, transform.d),
            .shearX = 0,
            .shearY = shortest(angleOf(transform.c, transform.d) - 90 - rotation)};
}

BonePose& Constraint::pose(Skeleton& skeleton, std::size_t bone) { return skeleton._constrained[bone]; }

const Transform& Constraint::world(const Skeleton& skeleton, std::size_t bone) { return skeleton._world[bone]; }

// A bone without a parent gets a default Transform.
Transform Constraint::parentWorld(const Skeleton& skeleton, std::size_t bone) {
    const std::size_t parent = skeleton.data().bones()[bone].parent;
    return parent == Bone::NONE ? Transform{} : skeleton._world[parent];
}

void IkConstraint::apply(Skeleton& skeleton, const Mix& mix) const {
    if (mix[STRENGTH] == 0) return;
    if (bones.size() == 1)
        turnOne(skeleton, mix);
    else
        turnTwo(skeleton, mix);
}

void IkConstraint::turnOne(Skeleton& skeleton, const Mix& mix) const {
    const Transform& aim = world(skeleton, target);
    // The target is brought into the parent's space, where the bone's own place and rotation are
    // measured.
    const Point to = parentWorld(skeleton, bones[0]).inverse().apply({aim.tx, aim.ty});
    BonePose& bone = pose(skeleton, bones[0]);
    // A negative scaleX makes the bone point backwards, hence the 180. From 170 to -170 degrees
    // the short way is 20, so half the strength turns by 10.
    const double turned = bone.rotation + bone.shearX + (bone.scaleX < 0 ? 180 : 0);
    bone.rotation += shortest(angleOf(to.x - bone.x, to.y - bone.y) - turned) * mix[STRENGTH];

    const double length = skeleton.data().bones()[bones[0]].length * std::abs(bone.scaleX);
    const double distance = std::hypot(to.x - bone.x, to.y - bone.y);
    // For a length of 100, a distance of 150 and a strength of 0.5, the scale grows by 1.25. A
    // bone without length is left out, as it would be divided by.
    if (length > 0 && (distance < length ? mix[COMPRESSES] : mix[STRETCHES]) > 0)
        bone.scaleX *= 1 + (distance / length - 1) * mix[STRENGTH];
}

void IkConstraint::turnTwo(Skeleton& skeleton, const Mix& mix) const {
    const Transform& aim = world(skeleton, target);
    const Point to = parentWorld(skeleton, bones[0]).inverse().apply({aim.tx, aim.ty});
    BonePose &upper = pose(skeleton, bones[0]), &lower = pose(skeleton, bones[1]);

    // The elbow needn't lie on the upper bone's axis.
    const double elbowX = lower.x * upper.scaleX, elbowY = lower.y * upper.scaleY;
    // The direction to the elbow differs from the upper bone's rotation by this angle, so it is
    // taken off the upper bone and given back to the lower one.
    const double elbowAngle = angleOf(elbowX, elbowY);
    const double first = std::hypot(elbowX, elbowY);
    const double second = skeleton.data().bones()[bones[1]].length * std::abs(lower.scaleX * upper.scaleX);
    const double distance = std::hypot(to.x - upper.x, to.y - upper.y);
    // Without two sides there is no triangle to solve, so the upper bone alone is turned.
    if (first <= 0 || second <= 0) return turnOne(skeleton, mix);

    // The law of cosines: sides of 3 and 4 with the target at 5 give 0, a bend of 90 degrees and a
    // lead of about 53. Clamping straightens the arm when the target is out of reach and folds it
    // when the target is too near.
    const double cosine = (distance * distance - first * first - second * second) / (2 * first * second);
    const double bend = std::acos(std::clamp(cosine, -1.0, 1.0)) * (mix[BENDS_LEFT] > 0 ? 1 : -1);
    const double lead = angleOf(first + second * std::cos(bend), second * std::sin(bend));
    const double upperAngle = angleOf(to.x - upper.x, to.y - upper.y) - lead - elbowAngle;
    const double lowerAngle = bend / DEGREE + elbowAngle;
    upper.rotation += shortest(upperAngle - upper.rotation - upper.shearX) * mix[STRENGTH];
    lower.rotation += shortest(lowerAngle - lower.rotation - lower.shearX) * mix[STRENGTH];
    if (distance > first + second && mix[STRETCHES] > 0)
        upper.scaleX *= 1 + (distance / (first + second) - 1) * mix[STRENGTH];
}

void TransformConstraint::apply(Skeleton& skeleton, const Mix& mix) const {
    BonePose aim = isLocal ? pose(skeleton, target) : poseOf(world(skeleton, target));
    // In the world the offset is turned and scaled with the target; locally it is simply added.
    const Point place =
        isLocal ? Point{aim.x + offset.x, aim.y + offset.y} : world(skeleton, target).apply({offset.x, offset.y});

    const auto move = [&](double& value, double to, double strength) {
        value += (isRelative ? to : to - value) * strength;
    };
    const auto turn = [&](double& value, double to, double strength) {
        value += (isRelative ? to : shortest(to - value)) * strength;
    };
    // Relative scales multiply, so 1 changes nothing. From 2 towards 1.5 at half strength this
    // gives 2.5 when relative and 1.75 otherwise.
    const auto scale = [&](double& value, double to, double strength) {
        value = isRelative ? value * (1 + (to - 1) * strength) : value + (to - value) * strength;
    };
    for (const std::size_t bone : bones) {
        BonePose changed = isLocal ? pose(skeleton, bone) : poseOf(world(skeleton, bone));
        turn(changed.rotation, aim.rotation + offset.rotation, mix[ROTATION]);
        move(changed.x, place.x, mix[X]);
        move(changed.y, place.y, mix[Y]);
        scale(changed.scaleX, aim.scaleX + offset.scaleX, mix[SCALE_X]);
        scale(changed.scaleY, aim.scaleY + offset.scaleY, mix[SCALE_Y]);
        turn(changed.shearY, aim.shearY + offset.shearY, mix[SHEAR]);
        // A result in world terms is taken back into the parent's space before it is stored.
        pose(skeleton, bone) =
            isLocal ? changed : poseOf(transformOf(changed).then(parentWorld(skeleton, bone).inverse()));
    }
}

}  // namespace brinvale
