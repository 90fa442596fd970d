/*
 * Drives the game's time with a clock the test moves and records the calls as letters in one
 * string, so that a single comparison covers both which callbacks ran and in what order. The
 * callbacks belong to a ship object that a test can drop.
 */
#include "client/service/connection/time/SynchronizedTime.h"

#include <string>

#include "base/Error.h"
#include "base/Uncaught.h"
#include "doubles/TestPlatform.h"

using namespace brinvale;

namespace {

constexpr std::int64_t START = 1'700'000'000;
constexpr int FRAME = 17;  // milliseconds: one frame and no more

struct ServerClock : testing::Test {
    TestPlatform machine;
    Ref<SynchronizedTime> time = make<SynchronizedTime>(START);
    Ref<Object> ship = make<Object>();
    std::string calls;

    /// The same name is the same callback.
    auto call(
        const std::string& name, std::function<void()> then = [] {}) {
        // Owner and name make the identity, so a call("A") built afresh finds or removes the
        // trigger added with an earlier one.
        return on(ship.get(), name, [this, name, then] { calls += name, then(); });
    }
    std::string during(int milliseconds) {
        calls.clear();
        machine.advance(milliseconds);
        return calls;
    }
};

}  // namespace

TEST_F(ServerClock, DueTriggersComeBeforeTickersAndTheNewestFirst) {
    time->addTicker(call("t"));
    time->addTicker(call("u"));
    time->addTrigger(call("A"), 0);
    time->addTrigger(call("B", [&] { time->removeTrigger(call("A")); }), 0);
    time->addTrigger(call("C", [&] { time->addTrigger(call("D"), 0); }), 0);
    EXPECT_EQ(during(FRAME), "CBut") << "A was taken back in time, and D has to wait for a frame";
    EXPECT_EQ(during(FRAME), "Dut");
    time->stop();
    EXPECT_EQ(during(1000), "");
}

TEST_F(ServerClock, ATriggerKeepsItsMomentUntilItIsRemoved) {
    time->addTrigger(call("A"), 10);
    // This second add changes nothing: A still waits for its 10 seconds, so the first 5 bring no
    // call.
    time->addTrigger(call("A"), 1, true);
    EXPECT_EQ(during(5000), "");
    time->removeTrigger(call("A"));
    EXPECT_FALSE(time->hasTrigger(call("A")));
    time->addTrigger(call("A"), 1, true);
    EXPECT_EQ(during(3100), "AAA");

    // The ship has gone; whoever comes next is not held up by what it left behind.
    ship = nullptr;
    EXPECT_EQ(during(2000), "");
    ship = make<Object>();
    time->addTrigger(call("A"), 1);
    EXPECT_EQ(during(1100), "A");
}

TEST_F(ServerClock, FollowsTheServerButNotALateReply) {
    machine.advance(2500);
    EXPECT_EQ(time->timestamp(), START + 2);
    // A reply that took 2001 milliseconds is too old to set the time; 2000 is still accepted.
    time->updateTimestamp(START + 100, 2001);
    EXPECT_EQ(time->timestamp(), START + 2);

    // Due at START + 2 + 90 = START + 92, which the jump to START + 100 passes.
    time->addTrigger(call("A"), 90);
    time->updateTimestamp(START + 100, 2000);
    EXPECT_EQ(time->timestamp(), START + 100);
    EXPECT_EQ(during(FRAME), "A") << "its moment has passed with the new time";
}

TEST_F(ServerClock, MidnightIsAlwaysTheNextOne) {
    constexpr int DAY = SynchronizedTime::ONE_DAY_IN_SECONDS;
    // Whole-number division cuts START down to the beginning of its day.
    constexpr std::int64_t MIDNIGHT = START / DAY * DAY;
    // The first moment is midnight itself, which must wait a full day for the next. Later rounds
    // also set the clock back from the last second of the day.
    for (const std::int64_t moment : {MIDNIGHT, MIDNIGHT + 1, MIDNIGHT + DAY - 2}) {
        time->updateTimestamp(moment);
        time->atMidnight(call("A"));
        time->updateTimestamp(MIDNIGHT + DAY - 1);
        EXPECT_EQ(during(FRAME), "");
        EXPECT_EQ(during(1000), "A");
    }
}

TEST_F(ServerClock, StoppingInsideACallEndsEverythingAtOnce) {
    time->addTrigger(call("A"), 0);
    time->addTrigger(call("B", [&] { time->stop(); }), 0);
    time->addTicker(call("t"));
    // m is put off from inside n and still comes before the frame. B, the newer trigger, then
    // stops the time, so neither A nor t runs.
    time->nextFrame(call("n", [&] { time->nextFrame(call("m")); }));
    EXPECT_EQ(during(FRAME), "nmB") << "what was put off came in the turns before the frame";
    time->nextFrame(call("n"));
    EXPECT_EQ(during(1000), "");
}

TEST_F(ServerClock, AnErrorHoldsUpNobody) {
    int errors = 0;
    Uncaught::setHandler([&](std::exception_ptr) { ++errors; });
    time->addTicker(call("t"));
    time->addTrigger(call("A"), 0);
    time->addTrigger(call("B", [] { throw Error("broken"); }), 0);
    EXPECT_EQ(during(FRAME), "BAt");
    EXPECT_EQ(errors, 1);
    // The handler refers to the local counter, so it is taken out before that goes away.
    Uncaught::setHandler(nullptr);
}
