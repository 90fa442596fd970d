/*
 * Moves a floating model by tweening its height, tilt and alpha. animate() raises it from below
 * and hands over to bob() for an endless rise and fall, while rock() schedules itself again after
 * each swing. sink() ends both and, when its tween completes, marks the view as finished.
 */
#include "client/render/actor/FloatingView.h"

#include <algorithm>
#include <cmath>

#include "client/game/utils/Utils.h"
#include "client/render/Chance.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

constexpr double FLOAT_APPEAR_TIME = 3, FLOAT_UP_DOWN_TIME = 2;
constexpr double FLOAT_DEPTH = 45;  // from which it comes up
constexpr double ROCK_SPEED = 6;    // degrees a second
constexpr double LONGEST_ROCK_PAUSE = 2;

}  // namespace

void FloatingView::animate(const Motion& motion) {
    // Subclasses may call this when their scene arrives, and a late scene must not raise something
    // that is already sinking.
    if (_isSinking) return;
    _motion = motion;
    // With a bottomPos of 5 it starts at -40.
    _isoZ = motion.bottomPos - FLOAT_DEPTH;
    tweens().to(tweened(this, "z", _isoZ), motion.topPos, FLOAT_APPEAR_TIME, easing::elasticOut,
                {.onComplete = on<&FloatingView::bob>(this)});
    rock(0);
}

void FloatingView::bob() {
    const TweenProperty height = tweened(this, "z", _isoZ);
    tweens().sequence({{{{height, _motion.bottomPos}}, FLOAT_UP_DOWN_TIME, easing::sineInOut},
                       {{{height, _motion.topPos}}, FLOAT_UP_DOWN_TIME, easing::sineInOut}},
                      {.repeats = TweenOptions::FOREVER});
}

void FloatingView::rock(double delay) {
    // Picks a size in the range and the sign opposite to the present angle; zero goes to the
    // positive side. From 8 degrees, a range of 3 to 10 leads to between -3 and -10.
    const auto otherSide = [](double now, Range range) -> double {
        return Utils::randomNumber(range.from, range.to) * (now > 0 ? -1 : 1);
    };
    const double x = otherSide(_rotationX, _motion.tilt), y = otherSide(_rotationY, _motion.tilt);
    const double z = _motion.turn ? otherSide(_rotationZ, *_motion.turn) : _rotationZ;
    // The way sets the time, so the speed stays even. Without a turn, 14 degrees about x and 10
    // about y average 12 and take 2 s. With one, only the way about z counts.
    const double way =
        _motion.turn ? std::abs(z - _rotationZ) : (std::abs(x - _rotationX) + std::abs(y - _rotationY)) / 2;
    const auto next = [this] { rock(chance() * LONGEST_ROCK_PAUSE); };
    tweens().to({{tweened(this, "rotationX", _rotationX), x},
                 {tweened(this, "rotationY", _rotationY), y},
                 {tweened(this, "rotationZ", _rotationZ), z}},
                way / ROCK_SPEED, easing::sineInOut, {.passed = -delay, .onComplete = on(this, "rock", next)});
}

void FloatingView::sink(double time, double delay) {
    _isSinking = true;
    // Has to come before the new tween, which it would stop too. Without it, bobbing would go on
    // changing the height and rocking would go on as well.
    tweens().stop(this);
    tweens().to({{tweened(this, "z", _isoZ), 0}, {tweened(this, "alpha", _alpha), 0}}, time, easing::sineInOut,
                {.passed = -delay, .onComplete = on<&FloatingView::end>(this)});
}

}  // namespace brinvale
