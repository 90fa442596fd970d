/*
 * Checks how a control arrives at its place and size, whom it tells, and how anchored layout data
 * steers it. The first tests drive one control through fixed, laid-out, measured, scaled and
 * animated values and compare the numbers, the signals and the native writes. The later ones
 * attach layout data, through which the parent, another control or the data itself moves the
 * control. Steps within a test build on each other, so their order matters.
 */
#include "ui/Headless.h"
#include "ui/base/UIAnimationData.h"
#include "ui/base/UIError.h"
#include "ui/base/UIStateMachine.h"
#include "ui/base/layout/UILayoutData.h"

using namespace brinvale;

namespace {

constexpr double NONE = UILayoutData::UNSET;

// Reaches the UIControl behind the interface; the cast throws std::bad_cast for another kind. The
// reference owns nothing, so the Ref has to outlive it.
UIControl& control(const Ref<IBaseControl>& any) { return dynamic_cast<UIControl&>(*any); }

UIRectangle bounds(const Ref<IBaseControl>& control) {
    return {control->x(), control->y(), control->width(), control->height()};
}

/// Writes down which of a control's signals were told.
struct Ears {
    // The listeners hold this, so an Ears has to stay where it was built for as long as the
    // control can signal.
    explicit Ears(IBaseControl& control) {
        control.onLeftBoundMoved().add(unowned([this] { heard += "left "; }));
        control.onTopBoundMoved().add(unowned([this] { heard += "top "; }));
        control.onRightBoundMoved().add(unowned([this] { heard += "right "; }));
        control.onBottomBoundMoved().add(unowned([this] { heard += "bottom "; }));
        control.onMoved().add(unowned([this] { heard += "moved "; }));
        control.onResized().add(unowned([this] { heard += "resized "; }));
    }
    std::string take() { return std::exchange(heard, ""); }
    std::string heard;
};

}  // namespace

// Fixed beats laid out, and laid out beats measured. A write of lower rank is dropped, not
// remembered: the 80 laid out under the fixed 100 doesn't appear when the fixed width is
// withdrawn. The width stays 100 until the next measure of 60 lands.
TEST(UIControl, TheHighestPriorityThatWasWrittenHolds) {
    headless::Screen screen;
    const auto label = screen->createLabel();
    UIControl& it = control(label);
    const struct {
        const char* what;
        std::function<void()> act;
        double width;
    } steps[] = {
        {"measured", [&] { it.setMeasuredWidth(50); }, 50},
        {"fixed", [&] { it.setWidth(100); }, 100},
        {"measured again", [&] { it.setMeasuredWidth(60); }, 100},
        {"laid out", [&] { it.setLayoutWidth(80); }, 100},
        {"let go", [&] { it.setWidth(NONE); }, 100},
        {"the same measure holds again", [&] { it.setMeasuredWidth(60); }, 60},
        {"laid out for good", [&] { it.setLayoutWidth(80); }, 80},
        {"a measure no longer counts", [&] { it.setMeasuredWidth(70); }, 80},
    };
    for (auto& step : steps) {
        step.act();
        EXPECT_EQ(label->width(), step.width) << step.what;
    }
    EXPECT_THROW(it.setLayoutWidth(NONE), UIError);
    EXPECT_EQ(it.getBound(UIControl::WIDTH), 80);
    // The fixed width outranks the layout again, so the same unset value is now ignored instead of
    // refused.
    label->setWidth(100);
    EXPECT_NO_THROW(it.setLayoutWidth(NONE));  // doesn't hold
}

TEST(UIControl, ScalesAroundItsCentre) {
    // The final width is (width + animationWidth) * scale * animationScale, and x shifts by half
    // of what the scaling took away. In the third case 120 * 0.5 = 60 and x = (120 - 60) / 2 = 30.
    // A negative scale mirrors the width. The last case shows x rounded to three decimals.
    struct {
        double x, width, scale, animationX, animationWidth, animationScale;
        double finalX, finalWidth;
    } cases[] = {
        {10, 100, 2, 0, 0, 1, -40, 200},  {0, 100, 1, 5, 0, 1.5, -20, 150},   {0, 100, 1, 0, 20, 0.5, 30, 60},
        {0, 100, -1, 0, 0, 1, 100, -100}, {1.0 / 3, 0, 1, 0, 0, 1, 0.333, 0},
    };
    headless::Screen screen;
    for (auto& c : cases) {
        const auto image = screen->createImage();
        image->setX(c.x);
        image->setWidth(c.width);
        image->setScaleX(c.scale);
        image->animationData()->setX(c.animationX);
        image->animationData()->setWidth(c.animationWidth);
        image->animationData()->setScaleX(c.animationScale);
        EXPECT_EQ(image->x(), c.finalX);
        EXPECT_EQ(image->width(), c.finalWidth);
    }
}

TEST(UIControl, TellsTheNativePartFirstAndOnlyWhatHasChanged) {
    headless::Screen screen;
    const auto image = screen->createImage();
    Ears ears(*image);
    std::string seen;
    // Looks at the latest native write while the signal is being told, which proves that the write
    // came first.
    image->onResized().add(unowned([&] { seen = screen->writes.back().what; }));
    image->setWidth(0);
    image->setWidth(30);
    EXPECT_EQ(ears.take(), "right resized ");
    EXPECT_EQ(seen, "width");
    image->setX(5);
    EXPECT_EQ(ears.take(), "left right moved ");
    image->setX(5);
    image->setRotation(5);
    // Adds to the control's own 5 and writes 15, whereas the next setRotation writes its plain 6.
    image->animationData()->setRotation(10);
    image->setRotation(6);
    image->setColor(0x808080);
    // The two colours are multiplied channel by channel: red stays 0x80, green and blue fall to 0,
    // and 0x800000 is 8388608.
    image->animationData()->setColor(0xFF0000);

    std::string told;
    for (auto& write : screen->writes) told += write.what + "=" + Value(write.value).asText() + " ";
    EXPECT_EQ(told, "width=30 x=5 rotation=5 rotation=15 rotation=6 color=8421504 color=8388608 ");
}

TEST(UIControl, RefusesNotANumberBeforeAnythingHasChanged) {
    headless::Screen screen;
    const auto image = screen->createImage();
    image->setWidth(100);
    const double infinity = std::numeric_limits<double>::infinity();
    EXPECT_THROW(image->setScaleX(NONE), UIError);
    EXPECT_THROW(image->animationData()->setScaleX(NONE), UIError);
    EXPECT_THROW(image->animationData()->setY(NONE), UIError);
    EXPECT_THROW(image->setHeight(infinity), UIError);
    // A refused value that had been stored would spoil these sums: 100 * 2 = 200 and x = (100 -
    // 200) / 2 = -50.
    image->setScaleX(2);
    image->setHeight(10);
    EXPECT_EQ(bounds(image), (UIRectangle{-50, 0, 200, 10}));
}

TEST(UIControl, TellsItsLayoutWhenItIsShownOrHidden) {
    headless::Screen screen;
    const auto image = screen->createImage();
    Ears ears(*image);
    image->setVisible(false);
    EXPECT_EQ(ears.take(), "resized ");
    image->setVisible(false);
    EXPECT_EQ(ears.take(), "");
    // The record isn't emptied here, so the next expectation covers this call and the showing
    // together.
    image->setLayoutData(make<UILayoutData>());
    image->setVisible(true);
    EXPECT_EQ(ears.take(), "left right top bottom moved resized ");
}

TEST(UIControl, ItsOwnStatesSetItsProperties) {
    headless::Screen screen;
    const auto image = screen->createImage();
    screen.put(image, {0, 0, 100, 100});
    screen.show(image);
    const auto machine = make<UIStateMachine>();
    using States = std::vector<std::string>;
    for (const States& states : {States{"enabled", "disabled"}, {"unselected", "selected"}, {"mouseOut", "mouseOver"}})
        machine->addStates(std::make_shared<const States>(states));
    // Disabled before the machine arrives, so the 0.5 below proves that the machine picks up the
    // state the control is already in.
    image->setEnabled(false);
    control(image).setInternalState(machine);
    EXPECT_FALSE(control(image).hasInteraction());

    machine->setTarget(refOf<Object>(&control(image)));
    machine->setTargetProperty("alpha");
    machine->setDefaultValue(1);
    machine->setValue(0.5, {"disabled"});
    EXPECT_EQ(image->alpha(), 0.5);
    machine->setValue(0.9, {"mouseOver"});
    image->setEnabled(true);
    EXPECT_EQ(image->alpha(), 1);
    screen.move(50, 50);
    EXPECT_EQ(image->alpha(), 0.9);
    // Disabling ends the hover too, so 0.5 takes the place of the 0.9 for mouseOver.
    image->setEnabled(false);
    EXPECT_FALSE(control(image).interaction().mouseOver());
    EXPECT_EQ(image->alpha(), 0.5);

    image->dispose();
    EXPECT_TRUE(machine->isDisposed());
}

// Anchored layout

TEST(UILayoutData, PlacesAControlInItsParent) {
    // Centred at the bottom means x = (1440 - 300) / 2 = 570 and y = 1080 - 60 - 100 = 920. With
    // percent set, 20 is a fifth of the parent: 200 on either side of 600. Left and right stretch
    // a control that has no fixed width, and a negative result becomes 0. A centre of 50 and a
    // right edge of 90 give a width of 2 * 40 = 80.
    struct Case {
        const char* what;
        UIRectangle parent, fixed;
        std::vector<std::pair<const char*, double>> data;
        UIRectangle expected;
    } cases[] = {
        {"centred at the bottom",
         {0, 0, 1440, 1080},
         {0, 0, 300, 100},
         {{"horizontal", 0}, {"bottom", 60}},
         {570, 920, 300, 100}},
        {"stretched", {0, 0, 1440, 10}, {}, {{"left", 20}, {"right", 20}}, {20, 0, 1400, 0}},
        {"percent", {0, 0, 1000, 10}, {}, {{"percent", 1}, {"left", 20}, {"right", 20}}, {200, 0, 600, 0}},
        {"at the right", {0, 0, 1000, 10}, {0, 0, 100, 0}, {{"right", 30}}, {870, 0, 100, 0}},
        {"no room", {0, 0, 1440, 10}, {}, {{"left", 800}, {"right", 800}}, {800, 0, 0, 0}},
        {"above the centre", {0, 0, 10, 300}, {0, 0, 0, 100}, {{"vertical", -10}}, {0, 90, 0, 100}},
        {"a fixed width stays", {0, 0, 1440, 10}, {0, 0, 300, 0}, {{"left", 20}, {"right", 20}}, {20, 0, 300, 0}},
        {"centred, up to the right edge", {0, 0, 100, 10}, {}, {{"horizontal", 0}, {"right", 10}}, {10, 0, 80, 0}},
    };
    headless::Screen screen;
    for (auto& c : cases) {
        const auto parent = screen.group(c.parent);
        const auto image = screen->createImage();
        screen.put(image, c.fixed, parent);
        const auto data = make<UILayoutData>();
        for (auto& [name, value] : c.data) UILayoutData::classTable().property(name)->set(*data, value);
        image->setLayoutData(data);
        EXPECT_EQ(bounds(image), c.expected) << c.what;
    }
}

TEST(UILayoutData, FollowsTheParentTheDataAndTheAnchors) {
    headless::Screen screen;
    const auto parent = screen.group({0, 0, 1000, 500});
    const auto anchor = screen->createImage(), image = screen->createImage();
    screen.put(anchor, {100, 100, 200, 40}, parent);
    screen.put(image, {0, 0, 50, 0}, parent);
    const auto data = make<UILayoutData>();
    // The top counts from the anchor's bottom edge: 100 + 40 + 50 = 190. The horizontal anchor
    // needs no offset and lays centre on centre: 100 + 200 / 2 - 50 / 2 = 175.
    data->setTopAnchor(anchor);
    data->setTop(50);
    data->setHorizontalAnchor(anchor);
    image->setLayoutData(data);
    EXPECT_EQ(bounds(image), (UIRectangle{175, 190, 50, 0}));
    EXPECT_TRUE(control(image).describeLayout().ends_with("[175, 190, 50, 0] T50"));
    anchor->setY(110);
    EXPECT_EQ(image->y(), 200);
    anchor->setWidth(300);
    EXPECT_EQ(image->x(), 225);
    data->setHorizontalAnchor(nullptr);
    data->setRight(0);
    EXPECT_EQ(image->x(), 950);
    parent->setWidth(1200);
    EXPECT_EQ(image->x(), 1150);
    // The anchor still serves the top, but its width no longer matters to x.
    anchor->setWidth(100);
    EXPECT_EQ(image->x(), 1150);

    image->setLayoutData(nullptr);
    EXPECT_EQ(bounds(image), (UIRectangle{0, 0, 50, 0}));
    anchor->setY(0);
    EXPECT_EQ(image->y(), 0);
}

TEST(UILayoutData, MovesAllControlsThatShareIt) {
    headless::Screen screen;
    const auto label = screen->createLabel();
    label->setText("Pier 7");
    label->setLayoutData(make<UILayoutData>());
    // The clone shares the layout data object, so one setLeft moves both labels, here even without
    // a parent.
    const auto copy = label->clone();
    for (const double left : {10, 20, 30}) {
        label->layoutData()->setLeft(left);
        EXPECT_EQ(label->x(), left);
        EXPECT_EQ(copy->x(), left);
    }
    label->dispose();
    // The data lives on in the copy, but the disposed label has stopped following it.
    copy->layoutData()->setLeft(40);
    EXPECT_EQ(label->x(), 30);
    EXPECT_EQ(copy->x(), 40);
}

TEST(UILayoutData, AScaledControlGrowsAroundItsPlace) {
    struct {
        const char* side;
        double x;
    } cases[] = {{"horizontal", 400}, {"right", 800}, {"left", 0}};
    headless::Screen screen;
    for (auto& c : cases) {
        const auto parent = screen.group({0, 0, 1000, 500});
        const auto image = screen->createImage();
        screen.put(image, {0, 0, 200, 100}, parent);
        image->setLayoutData(make<UILayoutData>());
        UILayoutData::classTable().property(c.side)->set(*image->layoutData(), 0);
        EXPECT_EQ(image->x(), c.x) << c.side;
        // The layout reckons with the unscaled 200, and the growth to 220 spreads 10 to each side,
        // whichever edge the control is tied to.
        image->setScaleX(1.1);
        EXPECT_EQ(image->x(), c.x - 10) << c.side;
        EXPECT_EQ(image->width(), 220);
    }
}

TEST(UILayoutData, ControlsThatChaseEachOtherAreAnError) {
    headless::Screen screen;
    const auto parent = screen.group({0, 0, 1000, 500});
    const auto a = screen->createImage(), b = screen->createImage();
    for (const auto& [image, other] : {std::pair{a, b}, {b, a}}) {
        screen.put(image, {0, 0, 10, 10}, parent);
        image->setLayoutData(make<UILayoutData>());
        // Only b gets an anchor here, so the loop ends with b following a and no circle yet.
        image->layoutData()->setLeftAnchor(other == a ? a : nullptr);
    }
    EXPECT_THROW(a->layoutData()->setLeftAnchor(b), UIError);
    a->setLayoutData(nullptr);
    // With a free of layout data the chain holds again: the width of a, 10, plus 5 makes 15.
    b->layoutData()->setLeft(5);
    EXPECT_EQ(b->x(), a->x() + 15);
}
