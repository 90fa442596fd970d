/*
 * Checks the easing functions and the tween clock by letting a small object with two numeric
 * properties be moved. Tweens takes durations in seconds but is advanced in milliseconds, and
 * nothing moves between two calls of advance except what starting or finishing a tween sets at
 * once. Callbacks add words to one shared log, so a single string comparison proves which ends
 * were told, how often and in what order. Each Harbour test gets its own clock, boat and log.
 */
#include "tween/Tweens.h"

#include <string>

#include "base/Numbers.h"
#include "base/Uncaught.h"

using namespace brinvale;

namespace {

class Boat : public Object {
public:
    double x() const { return _x; }
    void setX(double x) { _x = x; }
    double y() const { return _y; }
    void setY(double y) { _y = y; }
    // Makes a new property value at each call. Tweens still knows two of them as the same property
    // of the same boat, which replacing and stopping rely on.
    TweenProperty byX() { return tweened<&Boat::x, &Boat::setX>(this); }
    TweenProperty byY() { return tweened<&Boat::y, &Boat::setY>(this); }

private:
    double _x = 0;
    double _y = 0;
};

struct Harbour : testing::Test {
    Tweens tweens;
    Ref<Boat> boat = make<Boat>();
    std::string log;

    // The text is copied into the callback, but the log is reached through this, so the callback
    // must not run after the fixture is gone.
    Callback<> note(std::string text) {
        return unowned([this, text] { log += text; });
    }
};

}  // namespace

TEST(Easings, LeadFromZeroToOneInTheirOwnWay) {
    // Values at a quarter and at half of the time, rounded to five places, hence the tolerance of
    // 1e-5. For quadIn they are 0.25 * 0.25 = 0.0625 and 0.25. The back and elastic ones pass 1 on
    // their way.
    struct {
        const char* name;
        Easing easing;
        double quarter, half;
    } cases[] = {
        {"linear", easing::linear, 0.25, 0.5},           {"sineIn", easing::sineIn, 0.07612, 0.29289},
        {"sineOut", easing::sineOut, 0.38268, 0.70711},  {"sineInOut", easing::sineInOut, 0.14645, 0.5},
        {"quadIn", easing::quadIn, 0.0625, 0.25},        {"quadOut", easing::quadOut, 0.4375, 0.75},
        {"quadInOut", easing::quadInOut, 0.125, 0.5},    {"cubicIn", easing::cubicIn, 0.015625, 0.125},
        {"cubicOut", easing::cubicOut, 0.578125, 0.875}, {"cubicInOut", easing::cubicInOut, 0.0625, 0.5},
        {"quartOut", easing::quartOut, 0.68359, 0.9375}, {"expoOut", easing::expoOut, 0.82322, 0.96875},
        {"backOut", easing::backOut, 0.81741, 1.08770},  {"elasticOut", easing::elasticOut, 1.125, 1.0},
    };
    for (auto& c : cases) {
        EXPECT_NEAR(c.easing(0), 0, 1e-12) << c.name;
        EXPECT_NEAR(c.easing(0.25), c.quarter, 1e-5) << c.name;
        EXPECT_NEAR(c.easing(0.5), c.half, 1e-5) << c.name;
        // The end is compared more strictly than the rest, as a tween has to land on its target.
        EXPECT_DOUBLE_EQ(c.easing(1), 1) << c.name;
    }
}

TEST_F(Harbour, ABoatFollowsItsCurvesAndLandsExactly) {
    boat->setX(10);
    // Each segment takes half of the eased run; the first begins where the boat lies.
    const auto wayX = MotionPath().add(30, 10).add(0.1, 40);
    tweens.to({{boat->byX(), wayX}, {boat->byY(), 7}}, 8, easing::quadInOut, {.onComplete = note("docked")});

    // After 2000 of 8000 ms the eased part is 0.125, a quarter of the first segment: from 10 to 30
    // with control point 10 that gives 5.625 + 3.75 + 1.875 = 11.25. The last step runs 16 ms past
    // the end and must not overshoot.
    struct {
        double ms, x, y;
    } steps[] = {{0, 10, 0}, {2000, 11.25, 0.875}, {2000, 30, 3.5}, {2000, 16.93125, 6.125}, {2016, 0.1, 7}};
    for (auto& step : steps) {
        tweens.advance(step.ms);
        EXPECT_NEAR(boat->x(), step.x, 1e-9) << step.ms;
        EXPECT_NEAR(boat->y(), step.y, 1e-9) << step.ms;
    }
    EXPECT_EQ(boat->x(), 0.1);
    EXPECT_EQ(log, "docked");
}

TEST_F(Harbour, ALongFrameTellsEndsInTheirOrder) {
    tweens.after(10, note("arrived "));
    // Runs at second 5 of the long frame, so the nested timer is due at 7, before the one at 10,
    // and the nested tween has 6 of its 10 seconds behind it when the frame ends at 11.
    tweens.after(5, unowned([this] {
                     log += "half-way ";
                     tweens.after(2, note("lunch "));
                     tweens.to(boat->byX(), 100, 10, easing::linear);
                 }));
    tweens.after(5, note("tied "));
    tweens.after(12, note("too late "));
    tweens.advance(11'000);
    EXPECT_EQ(log, "half-way tied lunch arrived ");
    EXPECT_EQ(boat->x(), 60) << "what began on the way is as far as if every frame had been short";
}

TEST_F(Harbour, ARunMayBeUnderWayOrWaitFirst) {
    // The way from 5 to 45 takes 4 seconds, 10 a second. With 2 seconds passed the boat is at 25
    // at once; with -2 it waits two seconds and has run for one after three. Passing more than the
    // duration lands at the end.
    struct {
        double passed, atOnce, afterASecond, afterThree;
    } cases[] = {{0, 5, 15, 35}, {2, 25, 35, 45}, {-2, 5, 5, 15}, {4, 45, 45, 45}, {9, 45, 45, 45}};
    for (auto& c : cases) {
        boat->setX(5);
        // Also replaces what the case before left running; after -2 that tween still has three
        // seconds to go.
        tweens.to(boat->byX(), 45, 4, easing::linear, {.passed = c.passed});
        EXPECT_EQ(boat->x(), c.atOnce) << c.passed;
        tweens.advance(1000);
        EXPECT_EQ(boat->x(), c.afterASecond) << c.passed;
        tweens.advance(2000);
        EXPECT_EQ(boat->x(), c.afterThree) << c.passed;
    }
}

TEST_F(Harbour, ANewTweenReplacesOthersOfItsPropertyOrRunsBesideThem) {
    // A hop: up, and down again from wherever the first one ended.
    tweens.to(boat->byX(), 99, 50, easing::linear, {.passed = -1, .onComplete = note("never")});
    tweens.to(boat->byY(), 8, 1, easing::linear, {.onComplete = note("up ")});
    // Replaces the waiting tween to 99, whose end is therefore not told. The one on y is another
    // property and goes on.
    tweens.to(boat->byX(), -2, 0.1, easing::linear);
    // Without beside this would replace the tween just started. It waits 0.1 seconds and takes its
    // first value only then, so it runs from -2 to 0 and is at -1 halfway.
    tweens.to(boat->byX(), 0, 0.1, easing::linear, {.passed = -0.1, .beside = true, .onComplete = note("hopped ")});
    tweens.advance(100);
    EXPECT_EQ(boat->x(), -2);
    tweens.advance(50);
    EXPECT_EQ(boat->x(), -1);
    tweens.advance(60'000);
    EXPECT_EQ(boat->x(), 0);
    EXPECT_EQ(log, "hopped up ");
}

TEST_F(Harbour, EndsComeOnceAndOnlyWhereTheyAreDue) {
    // Gives back the log followed by the final x: "end 3" means arrived and told, "3" arrived
    // silently, and "1" never moved.
    const auto told = [&](auto act) {
        log.clear();
        boat->setX(1);
        act();
        tweens.advance(5000);
        return log + toText(boat->x());
    };
    const auto sail = [&](double seconds) {
        return tweens.to(boat->byX(), 3, seconds, easing::linear, {.onComplete = note("end ")});
    };
    // Without a positive duration the end is told inside the call, before "started" is written.
    EXPECT_EQ(told([&] { sail(0), log += "started "; }), "end started 3");
    EXPECT_EQ(told([&] { sail(-1), log += "started "; }), "end started 3");
    EXPECT_EQ(told([&] { sail(9)->finish(), log += "finished "; }), "end finished 3");
    EXPECT_EQ(told([&] { sail(1)->stop(); }), "1");
    EXPECT_EQ(told([&] { sail(1)->setOnComplete(nullptr); }), "3");
    EXPECT_EQ(told([&] { sail(1), tweens.stop(boat->byY()); }), "end 3");
    EXPECT_EQ(told([&] { sail(1), tweens.stop(boat->byX()); }), "1");
    EXPECT_EQ(told([&] {
                  // The timer is bound to the boat through on, so stopping everything of the boat
                  // takes the timer along with the tween.
                  sail(1), tweens.after(1, on(boat.get(), "timer", [&] { log += "timer "; }));
                  tweens.stop(boat.get());
              }),
              "1");
    EXPECT_EQ(told([&] { sail(1), tweens.reset(); }), "1");
    EXPECT_EQ(told([&] { sail(1), tweens.pause(); }), "1");
    tweens.resume();
    // Depends on the line before: the tween paused there is the one that arrives here.
    EXPECT_EQ(told([&] {}), "end 3") << "paused tweens go on";
    // Comes last because the boat is of no use to further cases once it is disposed.
    EXPECT_EQ(told([&] { sail(1), boat->dispose(); }), "1");
}

TEST_F(Harbour, ASequenceStartsOverFromItsFirstValues) {
    boat->setX(20);
    const auto pointer = tweens.sequence({{{{boat->byX(), 70}}, 0.25, easing::linear},
                                          TweenStep::pause(0.25),
                                          {{{boat->byX(), 60}, {boat->byY(), 1}}, 0.5, easing::linear}},
                                         {.repeats = 1, .onComplete = note("done")});
    // One value for each eighth of a second. A round takes one second, so the eighth value is
    // already the start of the second round, 20 and not 60. At that point y is back at 0 too, as
    // the check below shows.
    const double expected[] = {45, 70, 70, 70, 67.5, 65, 62.5, 20, 45, 70};
    for (double x : expected) {
        tweens.advance(125);
        EXPECT_EQ(boat->x(), x);
    }
    EXPECT_EQ(boat->y(), 0);
    tweens.advance(10'000);
    EXPECT_EQ(boat->x(), 60);
    EXPECT_EQ(log, "done");
    EXPECT_FALSE(pointer->isRunning());
}

TEST_F(Harbour, OneFailureLeavesTheOthersRunning) {
    // The handler is shared by the whole program and writes to this fixture's log, so it must be
    // taken out again before the test ends.
    Uncaught::setHandler([this](std::exception_ptr error) { log += Error::of(error).message(); });
    tweens.after(1, unowned([] { throw Error("leak "); }));
    tweens.to(boat->byY(), 5, 9, easing::linear, {.onUpdate = unowned([] { throw Error("storm "); })});
    tweens.after(2, note("tide"));
    // At 1.5 seconds the timer has thrown and then the update. The second advance adds only
    // "tide", so a tween whose update threw is not updated again.
    tweens.advance(1500);
    tweens.advance(1500);
    EXPECT_EQ(log, "leak storm tide");
    Uncaught::setHandler(nullptr);
}
