/*
 * Checks how groups hold their children, pass size and scale down to them and let layouts arrange
 * them. A layout takes the children into a group of its own and sizes the outer group, its target,
 * from what it measures. Measuring happens in the screen's frames, so the tests run frames between
 * a change and its expectation. Counting layouts show how much work a change causes, and the last
 * test covers a control built around an inner container.
 */
#include "base/Numbers.h"
#include "base/Uncaught.h"
#include "ui/Headless.h"
#include "ui/base/UIError.h"
#include "ui/base/layout/GroupLayouts.h"
#include "ui/base/layout/UILayoutData.h"

using namespace brinvale;

namespace {

/// A layout that counts how often it measures.
template <class Base = HorizontalLayout>
class Counted : public Base {
public:
    using Base::Base;
    int measured = 0;

protected:
    // Counts a pass before handing on to the real layout, so a pass that throws is counted as
    // well.
    void arrange() override {
        ++measured;
        Base::arrange();
    }
};

std::string names(const ICanHaveChildren& group) {
    std::string names;
    for (int i = 0; i < group.numChildren(); ++i) names += group.getChildAt(i)->id();
    return names;
}

std::string places(const ICanHaveChildren& group) {
    std::string places;
    for (int i = 0; i < group.numChildren(); ++i) {
        const auto child = group.getChildAt(i);
        places += toText(child->x()) + "," + toText(child->y()) + " ";
    }
    return places;
}

/// A group with pictures of these sizes, named a, b, c …
Ref<UIGroup> filled(const headless::Screen& screen, const std::vector<UIRectangle>& sizes) {
    const auto group = screen.group();
    for (const auto& size : sizes) {
        const auto image = screen->createImage();
        // The id comes from the number of children before this one is put in, so the first is a.
        image->setId(std::string(1, static_cast<char>('a' + group->numChildren())));
        screen.put(image, size, group);
    }
    return group;
}

}  // namespace

TEST(UIGroup, KeepsItsChildrenInOrderThroughEveryLayout) {
    headless::Screen screen;
    const auto group = filled(screen, {{}, {}, {}});
    const auto row = make<HorizontalLayout>(*screen), column = make<HorizontalLayout>(*screen);
    for (const Ref<UILayout>& layout :
         {Ref<UILayout>(row), Ref<UILayout>(column), Ref<UILayout>(), Ref<UILayout>(row)}) {
        // Setting a layout moves the children into the layout's own group, and setting none brings
        // them back. Seen through the outer group their order stays abc, while a row that isn't in
        // use holds nobody.
        group->setLayout(layout);
        EXPECT_EQ(names(*group), "abc");
        EXPECT_EQ(names(*row->group()), layout == row ? "abc" : "");
        // A replaced layout stays alive, which is why the last round can use row again.
        EXPECT_FALSE(row->isDisposed());
    }
    const auto b = group->getChildAt(1);
    EXPECT_EQ(group->removeChild(b), b);
    EXPECT_EQ(group->removeChild(b), nullptr);
    EXPECT_EQ(group->removeChildAt(7), nullptr);
    // An index past the end appends, so b lands behind c.
    group->addChildAt(b, 99);
    EXPECT_EQ(names(*group), "acb");

    group->dispose();
    EXPECT_TRUE(b->isDisposed());
    EXPECT_TRUE(row->isDisposed());
    EXPECT_EQ(group->numChildren(), 0);
}

TEST(UIGroup, PassesItsSizeAndItsScaleDown) {
    headless::Screen screen;
    const auto outer = screen.group({0, 0, 300, 200});
    const auto inner = screen.group({0, 0, 100, 100}, outer);
    const auto image = screen->createImage();
    screen.put(image, {0, 0, 10, 10}, inner);
    const auto control = refOf(dynamic_cast<UIControl*>(image.get()));
    inner->setLayoutData(make<FillLayoutData>());
    // The fixed width of 100 would outrank the fill, so it has to be withdrawn before 300 can
    // show.
    inner->setWidth(UILayoutData::UNSET);
    EXPECT_EQ(inner->width(), 300);
    outer->setWidth(400);
    EXPECT_EQ(control->layerWidth(), 400);

    outer->setScaleX(0.5);
    inner->setScaleX(2);
    // The scales multiply down the tree: 0.5 * 2 = 1, for which the shared identity object stands
    // in.
    EXPECT_EQ(control->upScaleX(), UIFloat::identity());
    inner->setScaleX(1);
    EXPECT_EQ(control->upScaleX()->value, 0.5);
    EXPECT_EQ(image->width(), 5);

    const auto late = screen->createImage();
    screen.put(late, {0, 0, 10, 10}, inner);
    EXPECT_EQ(late->width(), 5);

    // The children change over into the layout's group here and must keep the scale of 0.5 that
    // they inherited.
    inner->setLayout(make<HorizontalLayout>(*screen));
    const auto inRow = screen->createImage();
    screen.put(inRow, {0, 0, 10, 10}, inner);
    EXPECT_EQ(late->width(), 5);
    EXPECT_EQ(inRow->width(), 5);
}

TEST(UIGroup, ClosesWhileItsOwnChildIsTalking) {
    headless::Screen screen;
    auto group = filled(screen, {{0, 0, 10, 10}, {0, 0, 10, 10}});
    screen.show(group);
    const auto button = std::dynamic_pointer_cast<UIControl>(group->getChildAt(1));
    int heard = 0;
    // Tears down the group, and with it the button, in the middle of the button's own signal. The
    // second listener is still told, and the local Ref keeps the button itself alive until the
    // checks are done.
    button->interaction().onTriggered().add(unowned([&] {
        screen->removeChild(group);
        group->dispose();
        group = nullptr;
    }));
    button->interaction().onTriggered().add(unowned([&] { ++heard; }));
    screen.click(5, 5);
    EXPECT_TRUE(button->isDisposed());
    EXPECT_EQ(heard, 1);
    screen.click(5, 5);
    EXPECT_EQ(heard, 1);
}

// Layouts

TEST(GroupLayouts, PlaceTheirChildren) {
    struct Case {
        const char *what, *layout;
        std::vector<std::pair<const char*, double>> settings;
        std::vector<UIRectangle> children;
        UIRectangle fixed;
        // Positions count from within the layout's own group, so padding doesn't show here: the
        // padded row still starts at 0 and only its size grows, 7 + 60 + 3 = 70.
        const char* places;
        double width, height;
    };
    const std::vector<UIRectangle> three = {{0, 0, 10, 10}, {0, 0, 20, 30}, {0, 0, 30, 30}};
    const std::vector<UIRectangle> five(5, {0, 0, 10, 10});
    // In the row, 10 + 5 + 20 + 5 + 30 = 70, and the low child sits at (30 - 10) / 2 = 10. A
    // weight of 0.5 in a width of 100 moves it by (100 - 70) / 2 = 15. Five children in four rows
    // need two columns and three rows; the empty fourth still adds its gap, 30 + 3 * 2 = 36.
    // Without rows or columns nothing is placed or sized. The bounding box rounds: 10.4 + 5
    // becomes 15 and 10.5 becomes 11.
    const Case cases[] = {
        {"a row", "HorizontalLayout", {{"gap", 5}}, three, {}, "0,10 15,0 40,0 ", 70, 30},
        {"centred",
         "HorizontalLayout",
         {{"gap", 5}, {"horizontalWeight", 0.5}},
         three,
         {0, 0, 100, 0},
         "15,10 30,0 55,0 ",
         100,
         30},
        {"padded",
         "HorizontalLayout",
         {{"paddingLeft", 7}, {"paddingRight", 3}, {"paddingTop", 2}},
         three,
         {},
         "0,10 10,0 30,0 ",
         70,
         32},
        {"overlapping", "HorizontalLayout", {{"gap", -15}}, three, {}, "0,10 -5,0 0,0 ", 30, 30},
        {"an empty row", "HorizontalLayout", {{"gap", 5}, {"paddingLeft", 7}}, {}, {}, "", 7, 0},
        {"a column", "VerticalLayout", {{"gap", 5}}, three, {}, "10,0 5,15 0,50 ", 30, 80},
        {"two columns", "TiledLayout", {{"columns", 2}, {"gap", 1}}, five, {}, "0,0 11,0 0,11 11,11 0,22 ", 21, 32},
        {"two rows", "TiledLayout", {{"rows", 2}}, five, {}, "0,0 10,0 20,0 0,10 10,10 ", 30, 20},
        {"an empty row at the end",
         "TiledLayout",
         {{"rows", 4}, {"verticalGap", 2}},
         five,
         {},
         "0,0 10,0 0,12 10,12 0,24 ",
         20,
         36},
        {"one child too many",
         "TiledLayout",
         {{"rows", 2}, {"columns", 2}},
         five,
         {},
         "0,0 10,0 0,10 10,10 0,0 ",
         20,
         20},
        {"a gap of its own",
         "TiledLayout",
         {{"columns", 5}, {"gap", 3}, {"horizontalGap", 0}},
         five,
         {},
         "0,0 10,0 20,0 30,0 40,0 ",
         50,
         10},
        {"in the middle of cells", "TiledLayout", {{"columns", 1}}, three, {}, "10,0 5,10 0,40 ", 30, 70},
        {"no grid", "TiledLayout", {{"paddingLeft", 7}}, five, {}, "0,0 0,0 0,0 0,0 0,0 ", 0, 0},
        {"a mad grid", "TiledLayout", {{"rows", 2147483647}}, five, {}, "0,0 0,10 0,20 0,30 0,40 ", 10, 50},
        {"the bounding box",
         "UILayout",
         {{"paddingRight", 5}},
         {{0, 0, 10.4, 10.5}, {3, 4, 5, 6}},
         {},
         "0,0 3,4 ",
         15,
         11},
    };
    headless::Screen screen;
    for (auto& c : cases) {
        const auto group = filled(screen, c.children);
        screen.put(group, c.fixed);
        const auto layout = (*screen->classMap().find(c.layout))->make(screen.factory.get());
        // Applied in the order listed, so a case that gives gap and then horizontalGap ends with
        // the latter for its columns.
        for (auto& [name, value] : c.settings) layout->type().property(name)->set(*layout, value);
        group->setLayout(std::dynamic_pointer_cast<UILayout>(layout));
        // The layout does its work in the frames, so places and sizes are read after them.
        screen.frames();
        EXPECT_EQ(places(*group), c.places) << c.what;
        EXPECT_EQ(group->width(), c.width) << c.what;
        EXPECT_EQ(group->height(), c.height) << c.what;
    }
}

TEST(GroupLayouts, LeaveHiddenChildrenOutAndLayoutDataAlone) {
    headless::Screen screen;
    const auto group = filled(screen, {{0, 0, 10, 40}, {0, 0, 20, 10}, {0, 0, 30, 10}});
    const auto layout = make<HorizontalLayout>(*screen);
    group->setLayout(layout);
    // The row still assigns x to this child, but y follows its layout data: 40 - 10 = 30 at the
    // bottom instead of 15 in the middle.
    group->getChildAt(2)->setLayoutData(make<UILayoutData>());
    group->getChildAt(2)->layoutData()->setBottom(0);
    screen.frames(5);
    EXPECT_EQ(places(*group), "0,0 10,15 30,30 ");
    EXPECT_FALSE(layout->isTargetVisible());
    screen.show(group);
    EXPECT_TRUE(layout->isTargetVisible());
    // The hidden child keeps its old place but takes no room: b moves to 0, c to 20, and the width
    // is 20 + 30 = 50.
    group->getChildAt(0)->setVisible(false);
    screen.frames();
    EXPECT_EQ(places(*group), "0,0 0,0 20,0 ");
    EXPECT_EQ(group->width(), 50);

    screen.frames(5);
    group->getChildAt(1)->dispose();
    screen.frames();
    EXPECT_EQ(places(*group), "0,0 0,0 ") << "the row closes up";
    EXPECT_EQ(group->width(), 30);
}

TEST(UILayout, MeasuresOnceForAnyNumberOfChangesAndThenRests) {
    headless::Screen screen;
    const auto group = filled(screen, {{0, 0, 10, 10}, {0, 0, 20, 10}});
    const auto layout = make<Counted<>>(*screen);
    group->setLayout(layout);
    screen.frames(5);
    const int before = layout->measured;
    group->getChildAt(0)->setWidth(15);
    group->getChildAt(1)->setWidth(25);
    layout->setGap(5);
    screen.frames(5);
    // Three changes before the frames make one pass, and the remaining frames add none. The pass
    // gives 15 + 5 + 25 = 45.
    EXPECT_EQ(layout->measured, before + 1);
    EXPECT_EQ(group->width(), 45);
}

TEST(UILayout, AnEndlessCycleIsReportedOnceAndStopsNobodyElse) {
    headless::Screen screen;
    const auto group = filled(screen, {{0, 0, 10, 10}});
    group->setLayout(make<UILayout>(*screen));
    const auto child = group->getChildAt(0);
    // Lets the fill width hold. From then on the child is as wide as the group but starts at 1, so
    // the group needs one more with every pass and never settles.
    child->setWidth(UILayoutData::UNSET);
    child->setX(1);  // always ends beyond the group
    child->setLayoutData(make<FillLayoutData>());

    std::vector<std::string> reported;
    Uncaught::setHandler([&](std::exception_ptr error) { reported.push_back(Error::of(error).message()); });
    int frames = 0;
    screen->addFrameListener(unowned([&] { ++frames; }));
    screen.frames(10);
    EXPECT_EQ(reported, std::vector<std::string>{"Width layout cycle detected!"});
    EXPECT_EQ(frames, 10);
    EXPECT_THROW(group->layout()->measure(), UIError);
    // The handler refers to the local list, so it has to be taken away before the test ends.
    Uncaught::setHandler(nullptr);
}

TEST(UILayout, AChangedLabelMeasuresOnlyItsOwnChain) {
    // A window of a hundred rows with nine labels each.
    headless::Screen screen;
    const auto window = screen.group();
    const auto column = make<Counted<VerticalLayout>>(*screen);
    window->setLayout(column);
    std::vector<Ref<Counted<>>> rows;
    for (int i = 0; i < 100; ++i) {
        const auto row = screen.group({}, window);
        rows.push_back(make<Counted<>>(*screen));
        row->setLayout(rows.back());
        for (int j = 0; j < 9; ++j) {
            const auto label = screen->createLabel();
            label->setText("12");
            row->addChild(label);
        }
    }
    screen.frames(10);
    const auto measured = [&] {
        int sum = column->measured;
        for (const auto& row : rows) sum += row->measured;
        return sum;
    };

    const int before = measured();
    screen->writes.clear();
    screen.frames(60);
    EXPECT_EQ(measured(), before);
    EXPECT_TRUE(screen->writes.empty());

    const int rowBefore = rows[50]->measured;
    // A longer text changes the width of its row, so that row measures once and the column above
    // at most once. The other 99 rows must stay out of it, hence the limit of two passes in all.
    dynamic_cast<Label&>(*rows[50]->group()->getChildAt(4)).setText("1234");
    screen.frames(10);
    EXPECT_EQ(rows[50]->measured, rowBefore + 1);
    EXPECT_LE(measured(), before + 2);
    // Eight labels of two characters and one of four make 20 characters, at 10 units each.
    EXPECT_EQ(rows[50]->target()->width(), 200);
}

// Composite controls

TEST(GroupUIControl, LooksLikeItsContainerAndKeepsItsOwnPlace) {
    headless::Screen screen;
    const auto button = make<GroupUIControl>(*screen.factory);
    const auto parent = screen.group({100, 0, 500, 500});
    parent->addChild(button);
    screen.put(button, {10, 20, 30, 40});
    EXPECT_EQ(button->container()->x(), 10);
    EXPECT_EQ(button->container()->height(), 40);
    EXPECT_EQ(button->localToGlobal({1, 1}), (UIPoint{111, 21}));

    const auto first = screen->createImage(), second = screen->createImage(), part = screen->createImage();
    button->container()->addChild(part);
    button->setComplexSkin(first);
    // The new skin takes the old one's place at index 0, below the parts, and the old one is let
    // go without being disposed.
    button->setComplexSkin(second);
    EXPECT_EQ(button->container()->getChildAt(0), second);
    EXPECT_EQ(button->childrenStartIndex(), 1);
    EXPECT_FALSE(first->isDisposed());

    int resized = 0;
    button->onResized().add(unowned([&] { ++resized; }));
    button->setVisible(false);
    EXPECT_FALSE(button->container()->visible());
    EXPECT_EQ(resized, 1);
    button->dispose();
    EXPECT_TRUE(part->isDisposed());
    EXPECT_EQ(parent->numChildren(), 0);
}
