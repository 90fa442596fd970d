/*
 * Feeds mouse and touch input to the interaction service and compares, frame by frame, the text a
 * recording screen makes of the calls it gets. Input is queued first, and frame then lets time
 * pass and takes what was heard, so each expectation covers just the calls since the one before.
 * The service is told at its start whether it reads the mouse or the touches, and the two tests
 * cover one way each.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "client/service/touch/UIInteractionService.h"
#include "doubles/TestEngine.h"
#include "engine/display/Stage.h"
#include "platform/Touches.h"
#include "ui/UIFactory.h"

namespace brinvale::screenInputTest {

struct Screen : Object, IScreenInteractionTarget {
    void zoom(double factor, double more, double x, double y) override {
        note(fmt::format("zoom {} {}", factor, more), x, y);
    }
    void touchDown(double x, double y) override { note("down", x, y); }
    void touchUp(double x, double y) override { note("up", x, y); }
    void startDragging(double x, double y) override { note("start", x, y); }
    void drag(double x, double y) override { note("drag", x, y); }
    void stopDragging(double x, double y) override { note("stop", x, y); }

    // The calls are joined in the order they come, so one comparison checks their kind, number,
    // order and place.
    void note(std::string_view what, double x, double y) { heard += fmt::format("{} {},{}; ", what, x, y); }
    std::string take() { return std::exchange(heard, ""); }
    std::string heard;
};

/// A window covers all above y = 50.
struct Input : UIInteractionService {
    Input(Ref<Stage> stage, bool hasTouch) : UIInteractionService(std::move(stage)), hasTouch(hasTouch) {}
    bool useTouchProcessor() const override { return hasTouch; }
    bool isBlocked(double, double y) const override { return y < 50; }
    const bool hasTouch;
};

class ScreenInputTest : public testing::Test {
protected:
    Ref<Input> listen(bool hasTouch) {
        // Set before the service is built: a press becomes a drag once it has moved 15 along an
        // axis.
        UIFactory::setDpiTolerance(15);
        const auto input = make<Input>(stage, hasTouch);
        input->setMainTarget(screen.get());
        return input;
    }
    std::string frame(std::initializer_list<TouchEvent> touches = {}) {
        for (const TouchEvent& touch : touches) onTouch().dispatch(touch);
        // Three frames take 50 milliseconds.
        machine.advance(++_frames % 3 == 0 ? 16 : 17);
        return screen->take();
    }

    TestEngine machine;
    Window& mouse = *machine.window;
    const Ref<Stage> stage = make<Stage>(machine.window);
    const Ref<Screen> screen = make<Screen>();

private:
    int _frames = 0;
};

TEST_F(ScreenInputTest, TheMouseDragsAndTheWheelZooms) {
    const auto input = listen(false);
    // 14 on both axes is still under the tolerance, so nothing starts.
    mouse.press(100, 100), mouse.move(114, 86);
    EXPECT_EQ(frame(), "down 100,100; ");
    mouse.move(115, 100), mouse.move(110, 20), mouse.release(110, 20), mouse.move(200, 200);
    // A drag tells the old place minus the new one. The first is measured from the press, 100 -
    // 115 = -15, so the travel within the tolerance isn't lost; the next is 115 - 110 = 5 and 100
    // - 20 = 80. A drag that has begun goes on over a window, and moves after the release count
    // for nothing.
    EXPECT_EQ(frame(), "start 115,100; drag -15,0; drag 5,80; stop 110,20; up 110,20; ");

    mouse.press(100, 20), mouse.move(100, 120), mouse.release(100, 120);
    EXPECT_EQ(frame(), "up 100,120; ") << "begun on a window";
    // The first turn of the wheel is over the window and is dropped.
    mouse.wheel(30, 20, 1), mouse.wheel(30, 60, 1);
    EXPECT_EQ(frame(), "zoom 1 0.03 30,60; ");

    mouse.press(100, 100), mouse.move(150, 100);
    frame();
    // Taking the target away ends the drag without a stop, so the later release is a plain up.
    input->setMainTarget(nullptr);
    mouse.move(160, 100);
    EXPECT_EQ(frame(), "");
    input->setMainTarget(screen.get());
    mouse.release(160, 100);
    EXPECT_EQ(frame(), "up 160,100; ") << "a window that opens in mid-drag flings nothing";

    input->dispose();
    mouse.press(100, 100);
    EXPECT_EQ(frame(), "");
}

TEST_F(ScreenInputTest, OneFingerDragsAndTwoPinch) {
    using enum TouchEvent::Kind;
    const auto input = listen(true);
    EXPECT_EQ(frame({{BEGIN, 1, 100, 20}}), "");
    EXPECT_EQ(frame({{MOVE, 1, 100, 80}}), "down 100,80; ") << "where it leaves the window";
    // The moves of one frame are merged: from 80 to 100 makes a single drag of -20.
    EXPECT_EQ(frame({{MOVE, 1, 100, 90}, {MOVE, 1, 100, 100}}), "start 100,100; drag 0,-20; ");
    EXPECT_EQ(frame({{BEGIN, 2, 200, 100}}), "");
    // The drag is stopped before the first zoom. The fingers go from 100 apart to 120, so the
    // factor is 1.2, about their middle at 150.
    EXPECT_EQ(frame({{MOVE, 1, 90, 100}, {MOVE, 2, 210, 100}}), "stop 90,100; zoom 1.2 0 150,100; ");
    EXPECT_EQ(frame({{END, 2, 210, 100}, {MOVE, 1, 50, 100}}), "");
    EXPECT_EQ(frame(), "");
    EXPECT_EQ(frame({{MOVE, 1, 40, 100}}), "down 40,100; ") << "the finger that stays presses anew";
    EXPECT_EQ(frame({{END, 1, 40, 100}}), "up 40,100; ");

    frame();
    EXPECT_EQ(frame({{MOVE, 1, 60, 60}, {MOVE, 2, 60, 60}}), "") << "no distance to compare with";
    // Neither a former distance of zero nor a third finger may lead to a zoom.
    EXPECT_EQ(frame({{MOVE, 1, 70, 60}, {MOVE, 2, 90, 60}, {MOVE, 3, 20, 60}}), "");
    // With touches in use the wheel is not heard.
    mouse.wheel(30, 60, 1);
    EXPECT_EQ(frame(), "");
}

}  // namespace brinvale::screenInputTest
