/*
 * Moves the camera of an empty world by hand, wheel, tween and window size, and checks where it
 * ends and how far it is zoomed. The window, the interaction service and the screens are real, so
 * a press or a turn of the wheel takes the whole way to the screen that has the input. Showing a
 * screen builds it and then starts it, and the one started last has the input. Places are in world
 * units and drags in stage pixels, so a drag is divided by the zoom.
 */
#include <gtest/gtest.h>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/render/BaseScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/touch/ScreenInteractionService.h"
#include "doubles/TestEngine.h"
#include "engine/display/Stage.h"
#include "platform/Xml.h"
#include "tween/Tweens.h"

namespace brinvale::camera_test {

constexpr std::string_view WORLD = "<r><width>4000</width><height>3000</height><layer/></r>";

/// A world without anything in it, whose zoom runs from 0.4 to 1.6.
class EmptyScreen : public BaseScreen {
public:
    EmptyScreen(std::string_view layout, double zoom) : saved(zoom), _layout(XmlDocument::parse(layout, "layout")) {}
    // Starts in the middle of the world with the zoom that was saved. Since this runs on
    // attaching, warnings about a bad zoom or layout are counted by the time show returns.
    void onAttach() override { build(_layout, {1, {2000, 1500}, 0.4, 1.6, saved}); }
    IInteractable* getInteractable(double, double) const override { return nullptr; }
    Point place() const { return {cameraX(), cameraY()}; }

    double saved;

private:
    // The layout's layer gets no renderer, so only the camera is at work.
    Ref<LayerRenderer> makeLayer(std::string_view) override { return nullptr; }
    void saveZoom(double zoom) override { saved = zoom; }

    XmlDocument _layout;
};

class WorldCamera : public testing::Test, public TestEngine {
protected:
    WorldCamera() : TestEngine(800, 600) {
        Logging::setTargets({warnings});
        // The camera is read through its numbers, so nothing has to be drawn.
        Engine::instance().setPainting(false);
        loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));
        GameContext::setValue(make<SynchronizedTime>(1000));
        GameContext::setValue(make<ScreenInteractionService>(stage));
    }

    Ref<EmptyScreen> show(double zoom, std::string_view layout = WORLD) {
        const auto node = make<Node>();
        Engine::instance().root()->addChild(node);
        const auto screen = node->setComponent(make<EmptyScreen>(layout, zoom));
        screen->start();
        return screen;
    }

    struct Warnings : LogTarget {
        void log(const LogEntry& entry) override { count += entry.level <= LogLevel::WARN; }
        int count = 0;
    };
    const std::shared_ptr<Warnings> warnings = std::make_shared<Warnings>();
    const Ref<Stage> stage = make<Stage>(window);
};

/// Whatever the zoom and however long the frames are, it ends where the hand would have been a moment later.
TEST_F(WorldCamera, FollowsTheHandThenGlidesOnAtItsSpeed) {
    const struct {
        double zoom;
        int frame, rest;
        double glides;
    } cases[] = {
        {0.5, 20, 0, 150},
        {1.5, 20, 0, 150},
        {0.5, 40, 0, 150},
        {0.5, 20, 100, 0},
    };
    for (const auto& c : cases) {
        const auto screen = show(c.zoom);
        window->press(500, 300);
        // Each move goes as many pixels as the frame has milliseconds, so the hand has a speed of
        // 1 pixel per millisecond in all cases, in 10 moves or in 5.
        for (int x = 500; x > 300; x -= c.frame) window->move(x - c.frame, 300), advance(c.frame);
        advance(c.rest);
        const Point grasped = screen->getIsoPosition(300, 300);
        // The world's middle began at 400 on a stage 800 wide, and the hand went 200 to the left.
        EXPECT_NEAR(screen->getStagePosition({2000, 1500}).x, 200, 1e-9) << "it follows the hand";
        window->release(300, 300);
        for (int frames = 0; frames < 50; ++frames) advance(c.frame);
        // At that speed a glide of 150 pixels is the way of 150 milliseconds. A hand that rested
        // for 100 before letting go leaves no glide.
        EXPECT_NEAR(screen->getStagePosition(grasped).x, 300 - c.glides, 40) << c.zoom << ", " << c.frame;
        const Point rest = screen->place();
        advance(100);
        EXPECT_EQ(screen->place(), rest);

        screen->drag(-9000, 9000);
        // Half the view has to fit between the camera and the edge: at zoom 0.5 that is 400 / 0.5
        // = 800 and 3000 - 600 = 2400.
        EXPECT_EQ(screen->place(), (Point{400 / c.zoom, 3000 - 300 / c.zoom})) << "inside the world";
        screen->stop();
    }
}

TEST_F(WorldCamera, ZoomsAboutThePointerAndIsPulledBackFromItsLimits) {
    const auto screen = show(1);
    const Point under = screen->getIsoPosition(100, 500);
    screen->zoom(1.25, 0, 100, 500);
    EXPECT_NEAR(screen->getIsoPosition(100, 500).x, under.x, 1e-9);
    EXPECT_NEAR(screen->getIsoPosition(100, 500).y, under.y, 1e-9);

    const struct { double factor, limit, restsAbout; } cases[] = {{10, 1.6, 1.49}, {0.01, 0.4, 0.43}};
    for (const auto& c : cases) {
        // The steps come 60 milliseconds apart, too close together for the pull back to begin, so
        // the zoom stays on its limit.
        for (int step = 0; step < 5; ++step) screen->zoom(c.factor, 0, 400, 300), advance(60);
        EXPECT_EQ(screen->cameraZoom(), c.limit) << "while the gesture lasts";
        EXPECT_EQ(screen->maxZoomReached(), c.factor > 1);
        EXPECT_EQ(screen->minZoomReached(), c.factor < 1);
        advance(500);
        EXPECT_NEAR(screen->cameraZoom(), c.restsAbout, 0.011);
        // What is saved is the zoom after the pull back, not the limit.
        EXPECT_EQ(screen->saved, screen->cameraZoom());
    }

    screen->setZoomin(true);  // a button that is held
    // As long as the button is held the zoom rests on the limit and isn't pulled back.
    advance(3000);
    EXPECT_EQ(screen->cameraZoom(), 1.6);
}

TEST_F(WorldCamera, ATweenCallsBackOnlyWhenItArrivesAndALockRefusesAllThatIsNew) {
    const auto screen = show(1);
    int arrivals = 0;
    const auto go = [&](double x, double seconds) {
        screen->tweenCameraToPosition(x, 1500, seconds, easing::linear, unowned([&] { ++arrivals; }));
    };
    // With no time given the camera jumps at once, held at 400 by the world's edge, and calls
    // nothing back.
    go(0, 0);
    EXPECT_EQ(screen->cameraX(), 400);
    go(3000, 1), advance(500), screen->drag(1, 0);
    EXPECT_FALSE(screen->isTweening());
    // A factor of 1 changes no zoom, yet it ends the tween as a drag does. The extra second shows
    // that the callback doesn't come late.
    go(3000, 1), advance(500), screen->zoom(1, 0, 0, 0), advance(1000);
    EXPECT_EQ(arrivals, 0);

    go(3000, 1);
    // The lock comes while the tween is on its way. The tween goes on to its end and calls back,
    // while the drag, the zoom and the second tween are refused and the new window size doesn't
    // disturb it.
    screen->setCameraLock(true);
    screen->drag(50, 50), screen->zoom(2, 0, 0, 0), go(500, 0);
    window->resize(810, 600);
    advance(1100);
    EXPECT_EQ(screen->place(), (Point{3000, 1500}));
    EXPECT_EQ(screen->cameraZoom(), 1);
    EXPECT_EQ(arrivals, 1);
}

TEST_F(WorldCamera, TheWorldCoversAStageThatGrowsAsFarAsTheZoomReaches) {
    const auto screen = show(0.4, "<r><width>2000</width><height>1500</height><layer/></r>");
    window->resize(1600, 600), advance(20);
    // The zoom has to cover both sides: 1600 / 2000 = 0.8 and 600 / 1500 = 0.4, and the larger one
    // wins. The view is then as wide as the world, so only x = 1000 is left.
    EXPECT_EQ(screen->cameraZoom(), 0.8);
    EXPECT_EQ(screen->cameraX(), 1000);
    window->resize(4000, 100), advance(20);
    // Covering 4000 would take a zoom of 2, which is above the highest one allowed.
    EXPECT_EQ(screen->cameraZoom(), 1.6);
}

TEST_F(WorldCamera, CanBeMovedWhateverWasSavedOrDescribed) {
    // A saved 2 is brought down to 1.6 without a warning, unlike 1e6, zero, negative numbers and
    // NaN.
    const struct {
        double zoom;
        std::string_view layout;
        double expected;
        int warnings;
    } cases[] = {{0, WORLD, 0.4, 1},   {-3, WORLD, 0.4, 1}, {1e6, WORLD, 1.6, 1},
                 {NAN, WORLD, 0.4, 1}, {2, WORLD, 1.6, 0},  {1, "<r><width>wide</width></r>", 1, 2}};
    for (const auto& c : cases) {
        const auto screen = show(c.zoom, c.layout);
        EXPECT_EQ(std::exchange(warnings->count, 0), c.warnings) << c.zoom;
        // A factor that is zero, negative or not finite must leave the zoom as it is, or NaN would
        // spread into the camera's place.
        for (const double factor : {0.0, -1.0, double(INFINITY), double(NAN)}) screen->zoom(factor, 0, 10, 10);
        EXPECT_EQ(screen->saved, c.expected) << c.zoom;
        // Eight stage pixels times the zoom are 8 world units, so from 2000 the camera comes to
        // 2008 in all cases.
        screen->drag(c.expected * 8, 0);
        EXPECT_DOUBLE_EQ(screen->cameraX(), 2008) << c.zoom;
    }
}

TEST_F(WorldCamera, AScreenThatStopsLeavesTheInputToTheOneThatHasIt) {
    const auto first = show(1), second = show(1);
    // The second screen took the input when it started, so the first one's stop must not take it
    // away. The wheel then adds 0.03 to the second screen alone.
    first->stop();
    window->wheel(400, 300, 1), advance(0);
    EXPECT_EQ(first->cameraZoom(), 1);
    EXPECT_EQ(second->cameraZoom(), 1.03);
    EXPECT_EQ(BaseScreen::currentScreen(), second.get());

    // The pause acts on the input both screens share, so even when called through the stopped
    // screen it keeps the wheel from the second.
    first->pauseInteraction();
    window->wheel(400, 300, 1), advance(0);
    EXPECT_EQ(second->cameraZoom(), 1.03);
}

}  // namespace brinvale::camera_test
