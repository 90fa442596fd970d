#include "base/Turn.h"
#include "doubles/TestPlatform.h"

using namespace brinvale;

TEST(Loop, PlaysSixtyFramesASecondAndTimersBetweenThem) {
    TestPlatform machine;
    int frames = 0, millis = 0, ticks = 0;
    std::string order;
    machine.loop().onDraw.add(unowned([&] { order += "draw "; }));
    machine.loop().onFrame.add(unowned([&](int elapsed) {
        ++frames;
        millis += elapsed;
        order += "frame ";
    }));
    machine.advance(17);
    EXPECT_EQ(order, "frame draw ");
    machine.timers().every(100, unowned([&] { ++ticks; }));
    machine.advance(1000);
    EXPECT_EQ(frames, 61);
    EXPECT_EQ(millis, 1017);
    EXPECT_EQ(ticks, 10);
    EXPECT_EQ(machine.clock().millis(), 1017);
}

TEST(Timers, ComeInOrderNeverInsideTheCallThatAskedForThem) {
    TestPlatform machine;
    Timers& timers = machine.timers();
    std::string order;
    const auto note = [&](const char* name) { return unowned([&order, name] { order += name; }); };

    timers.after(5, note("c"));
    timers.after(0, unowned([&] {
                     order += "a";
                     timers.after(0, note("b"));
                     order += "-";
                 }));
    const TimerId dropped = timers.after(5, note("x"));
    timers.after(5, unowned([] { throw Error("a broken timer"); }));
    timers.after(5, note("d"));
    timers.after(3, unowned([&] { timers.cancel(dropped); }));
    timers.cancel(-1);
    timers.cancel(0);
    EXPECT_EQ(order, "");
    machine.advance(0);
    EXPECT_EQ(order, "a-b");
    machine.advance(10);
    EXPECT_EQ(order, "a-bcd");
}

TEST(Background, ReportsInOrderWhileTimeStandsStill) {
    for (int run = 0; run < 3; ++run) {
        TestPlatform machine;
        std::string order;
        machine.timers().after(1, unowned([&] { order += "timer "; }));
        for (int i = 0; i < 8; ++i) {
            machine.background()
                .run([i] {
                    // The earlier ones take longer.
                    for (volatile int spin = 0; spin < (8 - i) * 20'000;) spin = spin + 1;
                    if (i == 5) throw Error("no luck", 7);
                    return i;
                })
                .then(unowned([&](int result) { order += std::to_string(result) + " "; }))
                .failed(unowned([&](const Error& error) { order += error.message() + " "; }));
        }
        EXPECT_EQ(order, "");
        machine.advance(1);
        EXPECT_EQ(order, "0 1 2 3 4 no luck 6 7 timer ");
    }
}

TEST(Background, LongWorkReportsLastButAtTheSameMoment) {
    TestPlatform machine;
    std::string order;
    const auto start = [&](
                           std::string name, Background::Kind kind, std::function<void()> then = [] {}) {
        machine.background().start([] {}, [&order, name, then](std::exception_ptr) { order += name + " ", then(); },
                                   kind);
    };
    machine.timers().after(1, unowned([&] { order += "timer "; }));
    start("chart", Background::Kind::LONG);
    start("file", Background::Kind::FILES, [&] {
        start("town", Background::Kind::LONG);
        start("next-file", Background::Kind::FILES);
    });
    machine.advance(1);
    EXPECT_EQ(order, "file next-file chart town timer ");
}

TEST(Loop, RunsOnTheMachinesClockAndSleepsBetweenFrames) {
    Platform machine({.clock = Clock::Kind::MACHINE, .storage = "/nonexistent"});
    int frames = 0;
    machine.loop().onFrame.add(unowned([&] {
        if (++frames == 6) machine.loop().quit();
    }));
    const std::clock_t before = std::clock();
    machine.loop().run();
    EXPECT_GE(machine.clock().millis(), 100);
    EXPECT_LT(static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC, 0.05);
}
