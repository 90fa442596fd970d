/*
 * Checks how a progress bar turns its value into the place and size of its fill, and how the fill
 * moves when a value is animated. The value takes its new setting at once; only the fill lags
 * behind and follows the test's clock. In the timing test the bar is 100 wide, so a fill width
 * reads directly as a value.
 */
#include "base/Numbers.h"
#include "ui/Headless.h"
#include "ui/controls/ProgressBar.h"

using namespace brinvale;

namespace {

Ref<ProgressBar> makeBar(headless::Screen& screen, double width, double height) {
    const auto bar = make<ProgressBar>(*screen.factory);
    bar->setFillSkin(make<headless::Texture>("fill", 40, 10));
    // Before a size is given, the bar is as wide as its fill picture. The check can't be an
    // ASSERT, which needs a function returning void.
    EXPECT_EQ(bar->width(), 40);
    bar->setWidth(width);
    bar->setHeight(height);
    return bar;
}

/// "x y width height" of the fill, or "" when there is none to see.
std::string fillOf(const ProgressBar& bar) {
    const auto& fill = *bar.fillSkinImage();
    if (!fill.visible()) return "";
    return toText(fill.x()) + " " + toText(fill.y()) + " " + toText(fill.width()) + " " + toText(fill.height());
}

}  // namespace

TEST(ProgressBar, FillsFromAnyEnd) {
    const struct {
        double value;
        bool isRow, reversed;
        // Half of 101 is rounded up to 51, and the reversed fill starts at 101 - 51 = 50 so that
        // it still ends at the edge.
        const char* fill;
    } cases[] = {
        {50, true, false, "0 0 250 101"},
        {50, true, true, "250 0 250 101"},
        {50, false, false, "0 0 500 51"},
        {50, false, true, "0 50 500 51"},
        {1, true, false, "0 0 5 101"},
        {0, true, false, ""},
        {-5, true, false, ""},
        {500, true, false, "0 0 500 101"},
    };
    headless::Screen screen;
    const auto bar = makeBar(screen, 500, 101);
    for (const auto& c : cases) {
        bar->setOrientation(c.isRow ? ProgressBar::HORIZONTAL : ProgressBar::VERTICAL);
        bar->setReversed(c.reversed);
        bar->setValue(c.value);
        EXPECT_EQ(fillOf(*bar), c.fill) << c.value;
        // The fill stays within the bar, but value keeps what was set, even -5 or 500.
        EXPECT_EQ(bar->value(), c.value);
    }
    bar->setMin(10);
    bar->setMax(10);
    // An empty range counts as full instead of dividing by zero.
    EXPECT_EQ(fillOf(*bar), "0 0 500 101");
    bar->setMax(1000);
    bar->setValue(505);
    bar->setScaleX(0.5);
    // (505 - 10) / (1000 - 10) is one half, and half of the 500 scaled to 250 is 125.
    EXPECT_EQ(fillOf(*bar), "0 0 125 101");
    bar->setFillSkin(nullptr);
    bar->setValue(1000);
    EXPECT_EQ(fillOf(*bar), "0 0 250 101") << "without its picture";
}

TEST(ProgressBar, MovesToAValueInTime) {
    headless::Screen screen;
    const auto bar = makeBar(screen, 100, 10);
    int changes = 0;
    bar->onValueChanged().add(unowned([&] { ++changes; }));
    bar->setValue(20);
    const auto after = [&](int ms) {
        screen.machine.advance(ms);
        return bar->fillSkinImage()->width();
    };

    bar->animateValue(80, 1000);
    EXPECT_EQ(bar->value(), 80);
    // Halfway from 20 to 80.
    EXPECT_EQ(after(500), 50);
    // An animated target is limited to the range, unlike one passed to setValue.
    bar->animateValue(150, 600);  // to the end of the bar, in what is left of 1.6 seconds
    EXPECT_EQ(bar->value(), 100);
    // 800 of 1600 ms have passed since the first move began: halfway from 20 to 100.
    EXPECT_EQ(after(300), 60);
    EXPECT_EQ(after(1000), 100);
    EXPECT_EQ(changes, 1);

    bar->animateValue(0, 1000);
    after(100);
    // Setting a value cancels the running move, so time no longer changes the fill.
    bar->setValue(30);
    EXPECT_EQ(after(100), 30);
    bar->animateValue(40, 0);
    EXPECT_EQ(bar->fillSkinImage()->width(), 40);
    // The two setValue calls and the move of zero length each count; timed moves report no change.
    EXPECT_EQ(changes, 3);

    // A full bar has nowhere to go: the next move takes its own time.
    bar->setValue(100);
    bar->animateValue(150, 1000);
    after(500);
    bar->animateValue(50, 500);
    // From 100 towards 50, at 250 of 500 ms.
    EXPECT_EQ(after(250), 75);
}
