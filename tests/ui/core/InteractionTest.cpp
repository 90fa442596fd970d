/*
 * Checks what a pointer does to controls: hit zones, the framework's scaling and hit tests,
 * tooltips, and the animations that answer to the pointer. Input enters through the headless
 * stage, passes the framework, which converts it to design units, and ends at the hit zone of the
 * control on top. Time moves only when a test advances the machine or runs frames, so delays and
 * animations can be checked at exact moments. Many tables carry their state from one step to the
 * next.
 */
#include "base/Numbers.h"
#include "ui/Headless.h"
#include "ui/base/TweenData.h"
#include "ui/base/UIAnimationData.h"
#include "ui/base/UIError.h"
#include "ui/base/layout/UILayout.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/config/UIPackageConfig.h"
#include "ui/lists/Scroller.h"
#include "ui/tween/UITween.h"

namespace brinvale::interaction_test {

namespace {

/// A picture on the screen, and what its hit zone tells.
struct Button {
    // By default the picture covers 100 to 300 across and 100 to 150 down, so 150,120 lies inside
    // and 0,0 outside. The zone belongs to the picture and lasts no longer than it.
    explicit Button(headless::Screen& screen, const UIRectangle& place = {100, 100, 200, 50})
        : image(screen->createImage()), zone(dynamic_cast<UIControl&>(*image).interaction()) {
        screen.put(image, place, root = screen.group({0, 0, 1000, 500}));
        screen.show(root);
    }
    void listen() {
        hear(zone.onMouseOver(), "over ");
        hear(zone.onMouseOut(), "out ");
        hear(zone.onMouseDown(), "down ");
        hear(zone.onMouseUp(), "up ");
        hear(zone.onTriggered(), "triggered ");
    }
    void hear(UISignal<>& signal, const char* name) {
        signal.add(unowned([this, name] { heard += name; }));
    }
    std::string take() { return std::exchange(heard, ""); }

    Ref<UIGroup> root;
    Ref<Image> image;
    UIHitZone& zone;
    std::string heard;
};

Ref<UIAnimation> animation(const std::string& property, double value, double seconds) {
    const auto xml = XmlDocument::parse("<tweenSequence><step property='" + property + "' value='" + toText(value) +
                                            "' seconds='" + toText(seconds) + "' easing='linear'/></tweenSequence>",
                                        "test");
    return make<UIAnimation>(xml.root());
}

}  // namespace

TEST(UIHitZone, TellsWhatThePointerDoes) {
    headless::Screen screen;
    Button button(screen);
    button.listen();
    // The click at 300,150 hits the far corner, so the edge counts as inside. Released elsewhere,
    // the button tells out and up but isn't triggered. A second fakeDown is swallowed, and fakeUp
    // ends the hover that fakeDown began. Disabling a pressed button closes both states with out
    // and up; after that even fakeTriggered is silent, and enabling tells nothing by itself.
    const struct {
        const char* what;
        std::function<void()> act;
        std::string heard;
    } steps[] = {
        {"a click", [&] { screen.click(300, 150); }, "over down up triggered "},
        {"leaving with the button down", [&] { screen.press(150, 120), screen.release(0, 0); }, "down out up "},
        {"from the keyboard", [&] { button.zone.fakeDown(), button.zone.fakeDown(), button.zone.fakeUp(); },
         "over down up out "},
        {"a release alone", [&] { button.zone.fakeUp(); }, "up out "},
        {"disabled under the pointer", [&] { screen.press(150, 120), button.take(), button.image->setEnabled(false); },
         "out up "},
        {"while disabled", [&] { screen.release(150, 120), screen.click(150, 120), button.zone.fakeTriggered(); }, ""},
        {"enabled again", [&] { button.image->setEnabled(true); }, ""},
    };
    for (auto& step : steps) {
        step.act();
        EXPECT_EQ(button.take(), step.heard) << step.what;
    }
    button.image->dispose();
    screen.click(150, 120);
    EXPECT_EQ(button.take(), "");
}

TEST(UIHitZone, LiftingAFingerEndsTheHover) {
    headless::Screen screen;
    screen.stage->touch = true;
    Button button(screen);
    button.listen();
    screen.click(150, 120);
    EXPECT_EQ(button.take(), "over down up triggered out ");
}

TEST(UIFramework, ScalesTheDesignToTheStage) {
    headless::Screen screen(1000, 1300);
    auto& framework = *screen.framework;
    framework.setDeviceScale(UIFramework::AUTOMATIC);
    // Without a design the scale compares with the first size: 2000 / 1000 = 2. With one, the
    // tighter side decides: 1300 / 1040 = 1.25 is less than 2000 / 1440, while 360 / 1440 = 0.25
    // is less than 520 / 1040. The limit of 1 holds for computed scales and is raised before the
    // design is set, or it would cut off the 1.25. No design, an empty one or a stage of size 0
    // leaves the last scale standing.
    const struct {
        const char* what;
        std::function<void()> act;
        double scale;
    } steps[] = {
        {"the first size", [&] { screen.stage->resize(2000, 1300); }, 2},
        {"with a limit", [&] { framework.setMaxDeviceScale(1); }, 1},
        {"set by hand", [&] { framework.setDeviceScale(0.5); }, 0.5},
        {"computed again", [&] { framework.setDeviceScale(UIFramework::AUTOMATIC); }, 1},
        {"another design",
         [&] { framework.setMaxDeviceScale(9), framework.setPackageConfig(make<UIPackageConfig>(1440, 1040)); }, 1.25},
        {"no design", [&] { framework.setPackageConfig(nullptr); }, 1.25},
        {"a broken design", [&] { framework.setPackageConfig(make<UIPackageConfig>(0, 0)); }, 1.25},
        {"a minimised window",
         [&] { framework.setPackageConfig(make<UIPackageConfig>(1440, 1040)), screen.stage->resize(0, 0); }, 1.25},
        {"woken up with another size",
         [&] { screen.stage->activated.dispatch(), screen.stage->resize(1000, 520), screen.frames(); }, 0.5},
        {"more upright than the design", [&] { screen.stage->resize(360, 520); }, 0.25},
    };
    for (auto& step : steps) {
        step.act();
        EXPECT_EQ(framework.deviceScale(), step.scale) << step.what;
    }
}

TEST(UIFramework, TellsThePointerInUnitsOfTheDesign) {
    headless::Screen screen;
    screen->setDeviceScale(2);
    std::string heard;
    screen->onMouseUp().add(unowned([&](double x, double y, bool) { heard += toText(x) + "," + toText(y) + " "; }));
    screen->onMouseClick().add(unowned([&](double x, double) { heard += "click " + toText(x); }));
    screen.stage->released.dispatch(30, 10, false);
    EXPECT_EQ(heard, "15,5 click 15");

    // Zones without a wheel of their own hear it from the framework, the last one first.
    screen->setDeviceScale(1);
    // Both cover the same place. The later one lies on top and hears the wheel first; at 99 the
    // pointer misses both.
    Button lower(screen), upper(screen);
    std::string wheel;
    lower.zone.onMouseWheel().add(unowned([&](double delta) { wheel += "lower " + toText(delta) + " "; }));
    upper.zone.onMouseWheel().add(unowned([&] { wheel += "upper "; }));
    screen.stage->wheeled.dispatch(100, 100, -3);
    screen.stage->wheeled.dispatch(99, 100, -3);
    EXPECT_EQ(wheel, "upper lower -3 ");
}

TEST(UIFramework, FindsWhatShowsAtAPoint) {
    headless::Screen screen;
    const auto group = screen.group({10, 10, 100, 100});
    const auto image = screen->createImage();
    screen.put(image, {20, 20, 10, 10}, group);
    const auto hit = [&](double x, double y) { return screen->hitTest(*group, x, y); };
    // In screen units the picture ends at 10 + 20 + 10 = 40, with the edge included. At 41 there
    // is just the group, which can't be hit until it has a skin.
    EXPECT_TRUE(hit(40, 40));
    EXPECT_FALSE(hit(41, 41));
    group->setSkin(screen->quadFrom(0));
    EXPECT_TRUE(hit(41, 41));
    EXPECT_FALSE(hit(111, 41));
    group->setAlpha(0);
    EXPECT_FALSE(hit(40, 40));
}

TEST(UIFramework, FindsChildrenWherePaddingAndScrollingPutThem) {
    headless::Screen screen;
    const auto scroller = make<Scroller>(*screen.factory);
    screen.put(scroller, {0, 0, 100, 100});
    const auto layout = make<UILayout>(*screen);
    // The padding moves the picture from 20 to 50 down, so it answers at 55 and no longer at 25.
    // Scrolling by 200 then brings its x from 220 to 20.
    layout->setPaddingTop(30);
    const auto group = screen.group({200, 0, 200, 100});
    group->setLayout(layout);
    screen.put(screen->createImage(), {20, 20, 10, 10}, group);
    scroller->addChild(group);
    EXPECT_TRUE(screen->hitTest(*group, 225, 55));
    EXPECT_FALSE(screen->hitTest(*group, 225, 25));

    scroller->setScrollPosition(200);
    EXPECT_TRUE(screen->hitTest(*scroller, 25, 55));
    EXPECT_FALSE(screen->hitTest(*scroller, 25, 25));
}

// Tooltips

TEST(Tooltip, StandsBesideItsControl) {
    // The button spans 100 to 300 by 100 to 150 and the tooltip is 100 by 30. Below, x = 100 +
    // (200 - 100) / 2 = 150. One unit of offset is 5 vertically and 10 horizontally here: 150 + 2
    // * 5 = 160 at the bottom, 100 - 100 - 10 = -10 at the left. With room above, auto chooses the
    // top.
    struct {
        const char* side;
        double offset, x, y;
    } cases[] = {
        {"bottom", 2, 150, 160}, {"left", 1, -10, 110}, {"right", 1, 310, 110},
        {"top", 1, 150, 65},     {"auto", 1, 150, 65},
    };
    headless::Screen screen;
    screen->initTooltipLayer();
    EXPECT_THROW(screen->initTooltipLayer(), UIError);
    for (auto& c : cases) {
        Button button(screen);
        const auto tooltip = screen->createImage();
        screen.put(tooltip, {0, 0, 100, 30});
        button.image->setTooltip(tooltip);
        button.image->setTooltipPosition(c.side);
        button.image->setTooltipOffset(c.offset);
        button.image->showTooltip();
        EXPECT_EQ(tooltip->x(), c.x) << c.side;
        EXPECT_EQ(tooltip->y(), c.y) << c.side;
        button.image->setX(101);
        EXPECT_EQ(tooltip->x(), c.x + 1) << c.side;
    }
}

TEST(Tooltip, CanBeTakenAwayWhileItsControlMoves) {
    headless::Screen screen;
    screen->initTooltipLayer();
    Button button(screen);
    // Takes the tooltip away during the very signal on which the tooltip would follow its control.
    button.image->onMoved().add(unowned([&](IBaseControl& moved) { moved.setTooltip(nullptr); }));
    button.image->setTooltip(screen->createImage());
    button.image->showTooltip();
    button.image->setX(101);
    EXPECT_FALSE(button.image->tooltip());
}

TEST(Tooltip, ComesAndGoesWithThePointer) {
    headless::Screen screen;
    const auto layer = screen->initTooltipLayer();
    Button button(screen);
    auto& image = *button.image;
    image.setTooltip(screen->createLabel());
    image.setTooltipDelay(500);
    // The pointer has to rest for 500: 400 isn't enough, and leaving, hiding or disposing cancels
    // the wait. A persistent tooltip survives the pointer's coming and going, but not hideTooltip
    // or a replacement.
    const struct {
        const char* what;
        std::function<void()> act;
        int shown;
    } steps[] = {
        {"too short",
         [&] { screen.move(150, 120), screen.machine.advance(400), screen.move(0, 0), screen.machine.advance(900); },
         0},
        {"resting", [&] { screen.move(150, 120), screen.machine.advance(510); }, 1},
        {"leaving", [&] { screen.move(0, 0); }, 0},
        {"persistent", [&] { image.showTooltip(true), screen.move(150, 120), screen.move(0, 0); }, 1},
        {"hidden by code", [&] { image.hideTooltip(); }, 0},
        {"hidden while it waits", [&] { screen.move(150, 120), image.hideTooltip(), screen.machine.advance(900); }, 0},
        {"replaced while persistent", [&] { image.showTooltip(true), image.setTooltip(screen->createLabel()); }, 0},
        {"gone while it waits",
         [&] { screen.move(0, 0), screen.move(150, 120), image.dispose(), screen.machine.advance(900); }, 0},
    };
    for (auto& step : steps) {
        step.act();
        EXPECT_EQ(layer->numChildren(), step.shown) << step.what;
    }
}

TEST(Tooltip, OnATouchScreenTheNextPressClosesIt) {
    headless::Screen screen;
    screen.stage->touch = true;
    const auto layer = screen->initTooltipLayer();
    Button button(screen);
    button.image->setTooltip(screen->createLabel());
    button.image->setTooltipDelay(500);
    // The second round makes sure that a tooltip closed by a press elsewhere can be opened again.
    for (int round = 0; round < 2; ++round) {
        screen.click(150, 120);
        screen.frames();
        EXPECT_EQ(layer->numChildren(), 1);
        screen.press(0, 0);
        EXPECT_EQ(layer->numChildren(), 0);
        screen.release(0, 0);
    }
}

TEST(Tooltip, EndsWithItsLastUser) {
    headless::Screen screen;
    screen->initTooltipLayer();
    const auto label = screen->createLabel();
    auto tooltip = screen->createImage();
    const std::weak_ptr<Image> watched = tooltip;
    // Gives up the test's own Ref, so that the weak pointer shows whether the controls still hold
    // the tooltip. The clone shares it, so it outlives the label.
    label->setTooltip(std::exchange(tooltip, nullptr));
    const auto copy = label->clone();
    label->dispose();
    ASSERT_FALSE(watched.expired());
    copy->showTooltip();
    copy->dispose();
    EXPECT_TRUE(watched.expired());
}

// Animations

TEST(TweenData, PlaysWhatThePointerDoes) {
    headless::Screen screen;
    Button button(screen);
    const auto data = make<TweenData>(*screen);
    data->setAnimationOver(animation("scaleX", 1.1, 0.1));
    data->setAnimationOut(animation("scaleX", 1, 0.1));
    data->setAnimationDown(animation("y", 5, 0.2));
    data->setAnimationUp(animation("y", 0, 0.2));
    button.image->setTweenData(data);
    // These signals tell when the animation for a press or release has ended, not when the pointer
    // acted.
    button.hear(data->getDownFinished(button.zone.onMouseDown()), "down ");
    button.hear(data->getUpFinished(button.zone.onMouseUp()), "up ");
    button.hear(button.zone.onTriggered(), "triggered ");
    const auto& moved = *button.image->animationData();

    screen.move(150, 120);
    screen.machine.advance(150);
    EXPECT_EQ(moved.scaleX(), 1.1);
    // The trigger comes at once, while the animations queue up. Down runs for 200 and is told
    // within the next 250, up follows with another 200, and only then does the out animation get
    // its turn, though the pointer left before either had ended.
    screen.click(150, 120);
    EXPECT_EQ(button.take(), "triggered ");
    screen.move(0, 0);
    screen.machine.advance(250);
    EXPECT_EQ(button.take(), "down ");
    screen.machine.advance(200);
    EXPECT_EQ(button.take(), "up ");
    EXPECT_EQ(moved.y(), 0);
    screen.machine.advance(200);  // the pointer left long ago, and at last it shows
    EXPECT_EQ(moved.scaleX(), 1);

    // Let go over another button, it rises all the same.
    Button other(screen, {500, 100, 200, 50});
    other.listen();
    screen.press(150, 120);
    screen.machine.advance(250);
    // The press began on the other picture, so this one hears over and up but isn't triggered.
    screen.release(600, 120);
    screen.machine.advance(250);
    EXPECT_EQ(button.take() + other.take(), "down up over up ");
    EXPECT_EQ(moved.y(), 0);
    screen.move(0, 0);
    screen.machine.advance(500);

    // Another one takes over and this one rests.
    button.image->setTweenData(make<TweenData>(*screen));
    // The new data has no animations, so nothing delays the listeners and the scale stays at 1.
    screen.click(150, 120);
    screen.machine.advance(500);
    EXPECT_EQ(button.take(), "down up triggered ") << "its listeners still hear";
    EXPECT_EQ(moved.scaleX(), 1);
    button.image->setTweenData(data);
    screen.click(150, 120);
    button.image->dispose();
    button.take();
    screen.machine.advance(500);
    EXPECT_EQ(button.take(), "");
}

TEST(TweenData, IsBoundOnlyWhileItIsSwitchedOn) {
    headless::Screen screen;
    Button button(screen);
    const auto data = make<TweenData>(*screen);
    data->setAnimationStart(animation("y", 3, 0));
    data->setAnimationDown(animation("y", 5, 0));
    for (const bool isOn : {false, true}) {
        screen->setTweenDataEnabled(isOn);
        // The switch is read when the data is set. The animations last 0 seconds, so the start
        // value of 3 is there at once.
        button.image->setTweenData(data);
        EXPECT_EQ(button.image->animationData()->y(), isOn ? 3 : 0);
        screen.press(150, 120);
        EXPECT_EQ(button.image->animationData()->y(), isOn ? 5 : 0);
        screen.release(150, 120);
    }
}

TEST(TweenData, AHoveredButtonKeepsFollowingItsLayout) {
    headless::Screen screen;
    Button button(screen, {0, 0, 200, 50});
    button.image->setLayoutData(make<UILayoutData>());
    button.image->layoutData()->setRight(0);
    const auto data = make<TweenData>(*screen);
    data->setAnimationOver(animation("scaleX,scaleY", 1.1, 0.1));
    button.image->setTweenData(data);
    screen.move(900, 20);
    screen.machine.advance(200);
    // The layout puts the unscaled 200 at 800, and growing to 220 takes 10 off. The wider parent
    // then gives 1000 - 10 = 990.
    EXPECT_EQ(button.image->x(), 790);
    button.root->setWidth(1200);
    EXPECT_EQ(button.image->x(), 990);
}

TEST(UIAnimation, RefusesStepsThatMeanNothing) {
    for (const std::string step :
         {"", "<step property='colour' value='1' seconds='1'/>", "<step property='x' value='far' seconds='1'/>",
          "<step property='x' value='1' seconds='-1'/>", "<step property='x' value='1' seconds='1' easing='wobbly'/>",
          "<step value='1' seconds='1'/>"}) {
        const auto xml = XmlDocument::parse("<tweenSequence>" + step + "</tweenSequence>", "test");
        // An empty sequence is refused as well; the XML itself is well formed, so the error comes
        // from the animation.
        EXPECT_THROW(UIAnimation::parse(xml.root()), UIError) << step;
    }
}

TEST(UITween, MovesANumberToItsGoal) {
    headless::Screen screen;
    const auto image = screen->createImage();
    const auto tween = make<UITween>(*screen);
    int stopped = 0;
    tween->onStop().add(unowned([&] { ++stopped; }));
    tween->setTarget(refOf<Object>(dynamic_cast<Object*>(image.get())));
    tween->setProperty("x");
    screen.machine.advance(1000);

    // Without a duration the value is set on the spot and no stop is told.
    tween->start(7, 0);
    EXPECT_EQ(image->x(), 7);
    EXPECT_EQ(stopped, 0);

    // Half of the time has passed when the value is read. A null easing is linear and gives 50;
    // the default gives 93.75, as 1 - 0.5^4 does. An easing below 0 is held at the starting value
    // instead of going to -100. At 0.99995 the goal counts as reached, so the tween sets 100 and
    // ends early.
    struct {
        UITween::Transition easing;
        double halfway;
        bool running;
    } cases[] = {
        {nullptr, 50, true},
        {UITween::defaultUITween, 93.75, true},
        {[](double) { return -1.0; }, 0, true},
        {[](double) { return 0.99995; }, 100, false},
    };
    for (auto& c : cases) {
        image->setX(0);
        stopped = 0;
        tween->start(100, 1000, c.easing);
        tween->start(500, 10);  // ignored while it runs
        screen.machine.advance(500);
        EXPECT_EQ(image->x(), c.halfway);
        EXPECT_EQ(tween->running(), c.running);
        screen.machine.advance(600);
        EXPECT_EQ(image->x(), 100);
        // The tween has already ended by itself, so this must not tell the stop a second time.
        tween->stop();
        EXPECT_EQ(stopped, 1);
    }

    // Stopped in a frame before its own turn has come.
    image->setX(0);
    // Stopping leaves the value where it is: x stays 0, although the 10 that the tween needed have
    // long passed.
    screen->addFrameListener(unowned([&] { tween->stop(); }));
    tween->start(100, 10);
    screen.machine.advance(100);
    EXPECT_EQ(image->x(), 0);
}

}  // namespace brinvale::interaction_test
