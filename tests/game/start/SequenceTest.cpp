/*
 * Tests the order in which a Sequence starts its steps, the progress it shows and the ways it
 * ends. Steps named by a letter, a progress bar and the callbacks all write into one global diary,
 * so a single string comparison checks what happened and in which order. Tests end steps by hand
 * through the references that add() returns, and news() empties the diary between two looks.
 */
#include "client/start/init/Sequence.h"

#include "client/config/ServerError.h"
#include "doubles/TestPlatform.h"

using namespace brinvale;

namespace {

/// What happened, in one line: "A" starts, "-A" is cancelled.
std::string diary;

/// A step that waits for others and ends when the test says so, or at once.
template <char NAME, class... Before>
class Step : public SequenceStep {
public:
    // The letter is both the diary entry and the name in error messages. Each type in Before
    // becomes one waitFor(); with none, the step can start at once.
    explicit Step(int expectedTime = 1, bool atOnce = false)
        : SequenceStep(std::string(1, NAME), expectedTime), _atOnce(atOnce) {
        (waitFor<Before>(), ...);
    }
    void start() override {
        diary += NAME;
        // Succeeds while the sequence is still inside start(), so followers may start before that
        // call returns.
        if (_atOnce) success();
    }
    void cancel() override { diary.append("-") += NAME; }
    using SequenceStep::fail;
    using SequenceStep::success;

private:
    bool _atOnce;
};

class Bar : public IShowSequence {
public:
    void maxValue(int value) override { diary += "max" + std::to_string(value); }
    void setValue(int value) override { diary += " " + std::to_string(value); }
    void late() override { diary += " late"; }
    void stop() override { diary += " stop"; }
};

class SequenceTest : public testing::Test {
protected:
    SequenceTest() { diary.clear(); }

    template <class S>
    S& add(int expectedTime = 1, bool atOnce = false) {
        auto step = make<S>(expectedTime, atOnce);
        sequence->addStep(step);
        // The local reference ends here, so the result is good only as long as the sequence holds
        // the step.
        return *step;
    }
    void start() {
        sequence->start(unowned([] { diary += " done"; }), unowned([this](const Error& error) {
                            diary += " failed";
                            message = error.message();
                            // Shows that the error arrives with its own type and not merely its
                            // text.
                            isServerError = dynamic_cast<const ServerError*>(&error) != nullptr;
                        }));
    }
    /// What has happened since the last look.
    std::string news() { return std::exchange(diary, {}); }

    TestPlatform machine;
    Ref<Sequence> sequence = make<Sequence>();
    std::string message;
    bool isServerError = false;
};

struct Derived : Step<'B'> {
    using Step::Step;
};

}  // namespace

TEST_F(SequenceTest, StartsEachStepAsSoonAsThoseBeforeItHaveSucceeded) {
    auto& a = add<Step<'A'>>();
    add<Derived>(1, true);
    using C = Step<'C', Step<'X'>>;  // nobody is X, so there is nothing to wait for
    auto& c = add<C>();
    auto& d = add<Step<'D', Step<'B'>>>();  // a derived step counts, too
    auto& e = add<Step<'E', Step<'A'>, C>>();
    start();
    // B succeeds within its start, which lets D begin before the loop gets to C.
    EXPECT_EQ(news(), "ABDC") << "followers come before the neighbours of a step that succeeds at once";
    c.success();
    EXPECT_EQ(news(), "");
    a.success();
    EXPECT_EQ(news(), "E");
    d.success();
    // A second success of the same step changes nothing; E is still to come.
    a.success();
    EXPECT_TRUE(sequence->running());
    e.success();
    EXPECT_EQ(news(), " done");
    EXPECT_FALSE(sequence->running());
}

TEST_F(SequenceTest, ShowsHowMuchOfTheLongestWayIsBehindIt) {
    auto& a = add<Step<'A'>>(10);
    add<Step<'B'>>(5000, true);
    using C = Step<'C', Step<'A'>>;
    auto& c = add<C>(700);
    auto& d = add<Step<'D', C>>(6000);
    start();
    a.success();
    news();
    sequence->setShowTarget(std::make_shared<Bar>());
    // The longest way is A, C, D with 10 + 700 + 6000 = 6710, and the maximum lies 1000 above
    // that. B's 5000 is off this way and doesn't count. The value includes the step that is
    // running: 10 + 700 now, 6710 once D has started.
    EXPECT_EQ(news(), "max7710 710");
    c.success();
    EXPECT_EQ(news(), "D 6710");
    d.success();
    EXPECT_EQ(news(), " stop done");
}

TEST_F(SequenceTest, IsLateTwoMinutesAfterItsProgressIsShownHoweverLongThePlayerWasAsked) {
    // One time short of two minutes and one beyond, to show that the count begins with the bar and
    // not with the start.
    for (const int asked : {117'000, 180'000}) {
        sequence = make<Sequence>();
        add<Step<'A'>>();
        start();
        machine.advance(asked);
        sequence->setShowTarget(std::make_shared<Bar>());
        news();
        machine.advance(119'999);
        EXPECT_EQ(news(), "") << asked;
        machine.advance(1);
        EXPECT_EQ(news(), " late") << asked;
    }
}

TEST_F(SequenceTest, EndsOnceWhateverTheStepsStillSay) {
    auto& a = add<Step<'A'>>();
    auto& b = add<Step<'B'>>();
    add<Step<'C', Step<'A'>>>();
    sequence->tail().always(unowned([] { diary += " always"; }));
    start();
    news();
    a.fail(ServerError(1018, "Too old"));
    // Both running steps are cancelled, the failed one included; C never started, so it isn't. The
    // tail hears of the end before the callback does.
    EXPECT_EQ(news(), "-A-B always failed");
    EXPECT_EQ(message, "Failed step A: Too old");
    EXPECT_TRUE(isServerError);
    b.success();
    b.fail(Error("late"));
    sequence->cancel();
    EXPECT_EQ(news(), "");
}

TEST_F(SequenceTest, FailsWithWhatACallbackThrows) {
    auto& a = add<Step<'A'>>();
    a.then(unowned([] { throw Error("no bar"); }));
    add<Step<'B', Step<'A'>>>();
    start();
    a.success();
    // A had already succeeded, but an exception from its callback still counts as its failure, and
    // B doesn't start.
    EXPECT_EQ(news(), "A-A failed");
    EXPECT_EQ(message, "Failed step A: no bar");
}

TEST_F(SequenceTest, CancelsWithoutACallAndIsPatient) {
    add<Step<'A'>>();
    start();
    // More than two minutes without a bar: nothing is late and nothing fails.
    machine.advance(121'000);
    EXPECT_TRUE(sequence->running());
    sequence->cancel();
    EXPECT_EQ(news(), "A-A");
}

TEST_F(SequenceTest, RefusesStepsThatWaitForEachOther) {
    struct A : Step<'A'> {
        A() { waitFor<Step<'B'>>(); }
    };
    struct B : Step<'B'> {
        B() { waitFor<Step<'A'>>(); }
    };
    // These local classes derive from the steps that the other waits for, which is enough to close
    // the circle.
    sequence->addStep<A>();
    EXPECT_EQ(sequence->addStep<A>(), nullptr) << "each class counts once";
    sequence->addStep<B>();
    add<Step<'C'>>(1, true);
    start();
    // C could have run and isn't in the diary, so the circle is found before any step starts. The
    // message names only the steps caught in it.
    EXPECT_EQ(news(), " failed");
    EXPECT_EQ(message, "Steps wait for each other in a circle: A, B");
}
