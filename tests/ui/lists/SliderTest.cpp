/*
 * Checks sliders on their own and joined to a scroller or a list. The plain slider is measured by
 * the places of its parts and driven by the pointer. The joined ones are checked in both
 * directions: a move of the scroller or list shows in the slider, and a value set on the slider
 * moves its partner. They also have to hide when there is nothing to scroll and to stop listening
 * when they change partners or are disposed.
 */
#include "ui/Headless.h"
#include "ui/base/UIError.h"
#include "ui/lists/ScrollerSlider.h"

using namespace brinvale;

namespace {

Ref<headless::Texture> texture(double width, double height) { return make<headless::Texture>("", width, height); }

// The index counts from the bottom layer up, so it depends on which tracks are set. A part that
// isn't a control makes the cast throw.
const UIControl& part(const Slider& slider, int index) {
    return dynamic_cast<const UIControl&>(*slider.container()->getChildAt(index));
}

}  // namespace

TEST(Slider, PutsItsThumbWhereTheValueIs) {
    headless::Screen screen;
    for (const char* orientation : {Slider::HORIZONTAL, Slider::VERTICAL}) {
        // Compared as a string, since two character pointers would compare their addresses.
        const bool isRow = orientation == std::string(Slider::HORIZONTAL);
        const auto slider = make<Slider>(*screen.factory);
        slider->setMinTrack(texture(10, 10));
        slider->setMaxTrack(texture(10, 10));
        slider->setOrientation(orientation);
        screen.put(slider, isRow ? UIRectangle{0, 0, 200, 40} : UIRectangle{0, 0, 40, 200});
        // The later track lies beneath the earlier one, and the thumb on top.
        const auto &maxTrack = part(*slider, 0), &minTrack = part(*slider, 1), &thumb = part(*slider, 2);
        // Turns the axes, so that the same numbers hold for a row and a column.
        const auto along = [&](const UIControl& part) {
            return isRow ? std::pair(part.x(), part.width()) : std::pair(part.y(), part.height());
        };
        const auto across = [&](const UIControl& part) {
            return isRow ? std::pair(part.y(), part.height()) : std::pair(part.x(), part.width());
        };
        using Extent = std::pair<double, double>;

        EXPECT_EQ(along(thumb), Extent(0, 100));
        EXPECT_EQ(across(thumb), Extent(0, 40));
        // 5 is held at the end, 1. The thumb covers 100 to 200, and the tracks meet beneath its
        // middle, at 150.
        slider->setValue(5);
        EXPECT_EQ(slider->value(), 1);
        EXPECT_EQ(along(thumb), Extent(100, 100));
        EXPECT_EQ(along(minTrack), Extent(0, 150));
        EXPECT_EQ(along(maxTrack), Extent(150, 50));
        EXPECT_EQ(across(maxTrack), Extent(0, 40));
        slider->setSlideOffset(10);
        EXPECT_EQ(along(thumb), Extent(110, 100));

        // The thumb shrinks as the range grows, but not below 1.
        slider->setMax(500);
        EXPECT_EQ(along(thumb).second, 1);
        slider->setThumb(texture(30, 30));
        slider->setFixedThumbSize(true);
        EXPECT_EQ(along(thumb), Extent(-10, 30));
        // The thumb keeps its 30 and is centred across the slider: (40 - 30) / 2 = 5.
        EXPECT_EQ(across(thumb), Extent(5, 30));
    }
    EXPECT_THROW(make<Slider>(*screen.factory)->setOrientation("diagonal"), UIError);
}

TEST(Slider, TakesWholeStepsFromThePointer) {
    headless::Screen screen;
    const auto slider = make<Slider>(*screen.factory);
    screen.put(slider, {50, 0, 200, 40});
    screen.show(slider);
    slider->setMin(3);
    slider->setMax(13);
    int changes = 0;
    slider->onValueChanged().add(unowned([&] { ++changes; }));

    // The slider starts at 50 on the screen, so this is 95 along its 200. The middle stands for 8,
    // halfway between 3 and 13, and values are rounded to whole steps. A click tells one change,
    // though it is both a press and a release.
    screen.click(50 + 95, 20);
    EXPECT_EQ(slider->value(), 8);
    screen.click(50 + 110, 20);
    EXPECT_EQ(slider->value(), 9);
    EXPECT_EQ(changes, 2);

    // Without tracks the thumb is the lowest child.
    const auto& thumb = part(*slider, 0);
    screen.press(50 + thumb.x() + 5, 20);
    // Far outside in both directions; the thumb keeps following the finger and stops at its ends.
    screen.move(400, 300);
    EXPECT_EQ(slider->value(), 13);
    screen.move(0, 20);
    EXPECT_EQ(slider->value(), 3);
    // The release counts as a last move, to the middle. After it the pointer has let go, and the
    // next move does nothing.
    screen.release(50 + 100, 20);
    EXPECT_EQ(slider->value(), 8);
    screen.move(50, 20);
    EXPECT_EQ(slider->value(), 8);
}

TEST(ScrollerSlider, AndItsScrollerMoveEachOther) {
    headless::Screen screen;
    const auto scroller = make<Scroller>(*screen.factory), other = make<Scroller>(*screen.factory);
    screen.put(scroller, {0, 0, 100, 100});
    scroller->setOrientation(Scroller::VERTICAL);
    scroller->setPageHeight(100);
    const auto slider = make<ScrollerSlider>(*screen.factory);
    screen.put(slider, {100, 0, 10, 100});
    EXPECT_FALSE(slider->visible());
    // An empty scroller has nothing to scroll, so the slider stays hidden until content makes the
    // range 350 - 100 = 250.
    slider->setControlScroller(scroller);
    EXPECT_FALSE(slider->visible());

    const auto content = screen->createImage();
    screen.put(content, {0, 0, 100, 350});
    scroller->addChild(content);
    EXPECT_TRUE(slider->visible());
    EXPECT_EQ(slider->max(), 250);
    EXPECT_EQ(slider->orientation(), Slider::VERTICAL);
    scroller->setScrollPosition(70);
    EXPECT_EQ(slider->value(), 70);
    // The scroller gets the whole number nearest to the value.
    slider->setValue(99.6);
    EXPECT_EQ(scroller->scrollPosition(), 100);

    // It only watches an overscroll.
    scroller->setWildScrollPosition(-20);
    EXPECT_EQ(scroller->wildScrollPosition(), -20);
    EXPECT_EQ(slider->value(), 0);

    // The new scroller is empty, which hides the slider; the old one must no longer reach it.
    slider->setControlScroller(other);
    EXPECT_FALSE(slider->visible());
    scroller->setScrollPosition(30);
    EXPECT_EQ(slider->value(), 0);
}

TEST(ListSlider, FollowsTheItemsOfItsList) {
    headless::Screen screen;
    const auto list = make<ListControl>(*screen.factory);
    screen.put(list, {0, 0, 100, 100});
    list->setPageWidth(100);
    const auto items = ListProvider::of(std::vector{1, 2, 3}), others = ListProvider::of(std::vector{1});
    list->setDataProvider(items);
    const auto slider = make<ListSlider>(*screen.factory);
    slider->setControlList(list);
    // The range ends with the last index, 2 for three items.
    EXPECT_EQ(slider->max(), 2);
    EXPECT_TRUE(slider->visible());
    slider->setValue(2);
    EXPECT_EQ(list->page(), 2);

    items->addItemAt(4);
    EXPECT_EQ(slider->max(), 3);
    list->setDataProvider(others);
    // One item leaves nowhere to go, so the slider stays hidden even when it is asked to show.
    slider->setVisible(true);
    EXPECT_FALSE(slider->visible());

    // A slider that has gone is no longer told, whatever the list shows by now.
    slider->dispose();
    items->addItemAt(5);
    EXPECT_EQ(slider->max(), 0);
}
