/*
 * Checks scrolling on a headless screen: the position and its signals, the wheel, dragging with
 * its glides and bounces, and a text that scrolls. Sheet joins a scroller with one image as its
 * content and writes the signals into one text, in the order in which they come. Time stands still
 * until a test calls frame() or rest(), so glides run in exactly the steps that the test gives
 * them. Many checks compare two positions: the wild one, which is where the content really is, and
 * the plain one, a whole number held between the start and the end.
 */
#include "base/Numbers.h"
#include "ui/Headless.h"
#include "ui/base/UIError.h"
#include "ui/lists/ScrollText.h"

using namespace brinvale;

namespace {

/// A scroller 400 wide and 100 high at the corner, with content of that width, which writes down what it tells.
struct Sheet {
    // The listeners come after the content, so nothing of the setting up is written down.
    explicit Sheet(double contentWidth) {
        screen.put(scroller, {0, 0, 400, 100});
        screen.show(scroller);
        screen.put(content, {0, 0, contentWidth, 100});
        scroller->addChild(content);
        scroller->onScrollStarted().add(unowned([this] { told += "started "; }));
        scroller->onScrollEnded().add(unowned([this] { told += "ended "; }));
        scroller->onPageChanged().add(unowned([this] { told += "page "; }));
        scroller->onScrollPositionChanged().add(unowned([this] { told += "moved "; }));
        scroller->onMaxScrollPositionChanged().add(unowned([this] { told += "end "; }));
        screen.machine.loop().onUpdate.removeAll();  // frames come when the test says so
    }

    std::string tellings() { return std::exchange(told, {}); }
    // The clock moves on before the frame is dispatched, so the frame sees the new time.
    void frame(int ms) {
        screen.machine.advance(ms);
        screen.stage->frame.dispatch();
    }
    void rest() {
        // 400 frames of 17 ms make 6.8 seconds, more than the longest glide in these tests takes.
        for (int i = 0; i < 400; ++i) frame(17);
    }
    /// Puts the finger down and lets the scroller see where it is.
    void press(double x) {
        screen.press(x, 50);
        screen.move(x, 50);
    }

    // The screen is declared first because the scroller and the image are made from it.
    headless::Screen screen;
    Ref<Scroller> scroller = make<Scroller>(*screen.factory);
    Ref<Image> content = screen->createImage();
    std::string told;
};

}  // namespace

TEST(Scroller, KeepsItsPositionOnTheContent) {
    Sheet sheet(720.6);
    auto& scroller = *sheet.scroller;
    // 720.6 - 400 is 320.6, and the end is cut to a whole number.
    EXPECT_EQ(scroller.maxScrollPosition(), 320);
    scroller.setPageWidth(100);
    // The content stands exactly where it is put, while the position is cut and held: 120.7 shows
    // at 120.7 but counts as 120, and -30 counts as 0. Signals follow the counted value, so going
    // from -30 to -20 tells nothing. A page is 100 wide; 310 is on page 3, but the end at 320
    // counts as the last page, 4, though that page isn't full.
    const struct {
        double to;
        int position;
        double shown;
        int page;
        const char* told;
    } cases[] = {
        {90, 90, 90, 0, "moved "},
        {110, 110, 110, 1, "page moved "},
        {150, 150, 150, 1, "moved "},
        {150, 150, 150, 1, ""},
        {120.7, 120, 120.7, 1, "moved "},
        {-30, 0, -30, 0, "page moved "},
        {-20, 0, -20, 0, ""},
        {320, 320, 320, 4, "page moved "},
        {350, 320, 350, 4, ""},
        {310, 310, 310, 3, "page moved "},
    };
    for (const auto& c : cases) {
        scroller.setWildScrollPosition(c.to);
        EXPECT_EQ(scroller.scrollPosition(), c.position) << c.to;
        EXPECT_EQ(sheet.content->localToGlobal({}).x, -c.shown) << c.to;
        EXPECT_EQ(scroller.page(), c.page) << c.to;
        EXPECT_EQ(sheet.tellings(), c.told) << c.to;
    }
    EXPECT_EQ(scroller.lastPage(), 4);
    scroller.setPage(2);
    EXPECT_EQ(scroller.scrollPosition(), 200);
    // Page 7 would start at 700 and is held at the end.
    scroller.setPage(7);
    EXPECT_EQ(scroller.scrollPosition(), 320);

    // The content changes; the position waits for the next move.
    sheet.tellings();
    sheet.content->setWidth(500);
    EXPECT_EQ(scroller.maxScrollPosition(), 100);
    EXPECT_EQ(scroller.scrollPosition(), 320);
    EXPECT_EQ(sheet.tellings(), "end ");
    // An end that is set by hand stays when the content grows to 900; -1 below hands it back to
    // the content.
    scroller.setMaxScrollPosition(80);
    sheet.content->setWidth(900);
    EXPECT_EQ(scroller.maxScrollPosition(), 80);
    EXPECT_EQ(sheet.tellings(), "end ");
    scroller.setMaxScrollPosition(-1);
    // Without content there is nothing to scroll, and the end is 0, not -400.
    scroller.removeChildren();
    EXPECT_EQ(scroller.maxScrollPosition(), 0);

    // A width that can't divide the content gives page 0, with 0 as the last one.
    scroller.setPageWidth(-5);
    EXPECT_EQ(scroller.page() + scroller.lastPage(), 0);
    EXPECT_THROW(scroller.setScrollMode("paged"), UIError);
}

TEST(Scroller, FollowsTheWheel) {
    Sheet sheet(1000);
    auto& scroller = *sheet.scroller;
    scroller.setPageWidth(100);
    scroller.setMouseWheelEnabled(true);
    EXPECT_EQ(scroller.skin(), nullptr);
    const auto turn = [&](double delta) {
        sheet.screen.wheel(10, 10, delta);
        return scroller.scrollPosition();
    };
    // The direction counts and not the size of the turn: -3 moves on by one step of 20, and 1
    // moves back by the same.
    EXPECT_EQ(turn(-3), 20);
    EXPECT_EQ(turn(1), 0);
    // Half a step from the start, the next step back stops at 0.
    scroller.setScrollPosition(10);
    EXPECT_EQ(turn(1), 0);

    scroller.setScrollMode(Scroller::PAGE);
    // In page mode three turns are gathered before a page is turned, so the first two leave the
    // position alone.
    scroller.setMouseWheelSteps(3);
    EXPECT_EQ(turn(-1), 0);
    EXPECT_EQ(turn(-1), 0);
    EXPECT_EQ(turn(-1), 100);
    scroller.setMouseWheelEnabled(false);
    EXPECT_EQ(turn(-9), 100);
}

// Dragging

TEST(ScrollerDragging, FollowsTheFinger) {
    Sheet sheet(1000);
    auto& scroller = *sheet.scroller;
    scroller.setDragEnabled(true);
    scroller.setDragTolerance(15);

    sheet.press(300);
    EXPECT_EQ(sheet.tellings(), "started ");
    // 14 units along are still within the tolerance, and the 40 down don't count for a scroller
    // that runs sideways.
    for (const double x : {295, 290, 286}) sheet.screen.move(x, 90);
    EXPECT_EQ(scroller.scrollPosition(), 0);
    // At 15 the drag begins and catches up with the whole way, so the content jumps from 0 to 15
    // and then follows unit by unit.
    sheet.screen.move(285, 50);
    EXPECT_EQ(scroller.scrollPosition(), 15);
    sheet.screen.move(284, 50);
    EXPECT_EQ(scroller.scrollPosition(), 16);

    // Beyond the start by a third of the way, beyond the end by a sixth, and back with the finger.
    sheet.screen.move(300, 50);
    sheet.screen.move(330, 50);
    // 30 units past the start count as 30 * 0.33.
    EXPECT_DOUBLE_EQ(scroller.wildScrollPosition(), -9.9);
    EXPECT_EQ(scroller.scrollPosition(), 0);
    // Setting the position in the middle of a drag gives it a new starting point; from there 30
    // units past the end count as 30 * 0.165 = 4.95.
    scroller.setScrollPosition(600);
    sheet.screen.move(300, 50);
    EXPECT_DOUBLE_EQ(scroller.wildScrollPosition(), 604.95);

    scroller.setElastic(false);
    scroller.setScrollPosition(590);
    // The finger asks for 690, but without the elastic the content stops dead at the end.
    sheet.screen.move(200, 50);
    EXPECT_EQ(scroller.wildScrollPosition(), 600);

    scroller.setScrollMode(Scroller::PAGE);
    scroller.setPageWidth(200);
    // In page mode the finger turns pages instead of pulling the content: two moves of 10 lead
    // from page 3, at 600, back to page 1, while a position of 580 would still be on page 2.
    for (const double x : {210, 220}) sheet.screen.move(x, 50);
    EXPECT_EQ(scroller.page(), 1);

    // Content that is dragged doesn't hear the pointer.
    bool heard = false;
    std::dynamic_pointer_cast<UIControl>(sheet.content)->interaction().onTriggered().add(unowned([&] {
        heard = true;
    }));
    // This release ends a drag and must not count as a click on the content; the click after it
    // has to work again.
    sheet.screen.release(220, 50);
    EXPECT_FALSE(heard);
    sheet.screen.click(220, 50);
    EXPECT_TRUE(heard);
}

/// However long the frames take, a glide ends where its speed says, after the time that its speed says.
TEST(ScrollerDragging, GlidesAsFarAsTheFlickWasFast) {
    // How far the content runs on after the release, and how long its glide is. The last flick is
    // too slow to start one.
    const struct {
        double speed;  // UI units a millisecond to the left
        int further, duration;
    } flicks[] = {{1.5, 739, 2157}, {-1, -490, 1954}, {0.5, 240, 1608}, {4, 1988, 2647}, {0.01, 0, 0}};
    // Each list is repeated in turn, to cover even frames as well as ragged ones.
    const std::vector<int> frameTimes[] = {{16}, {8}, {50}, {16, 17, 17}, {8, 60, 16, 4, 33}};
    for (const auto& flick : flicks) {
        for (const auto& times : frameTimes) {
            // Both ends are so far from the middle that no glide reaches them.
            Sheet sheet(100'000);
            auto& scroller = *sheet.scroller;
            scroller.setDragEnabled(true);
            scroller.setDragTolerance(0);
            scroller.setScrollPosition(50'000);
            std::size_t turn = 0;
            const auto frame = [&] {
                const int ms = times[turn++ % times.size()];
                sheet.frame(ms);
                return ms;
            };

            double x = 200;
            sheet.press(x);
            for (int i = 0; i < 8; ++i) {
                // The finger moves between two frames, and the frame sees where it is.
                const int ms = times[turn % times.size()];
                x -= flick.speed * ms;
                sheet.screen.move(x, 50);
                frame();
            }
            const int released = scroller.scrollPosition();
            // Forgets what the drag has told, so the loop below waits for an end that comes after
            // the release. Its limit of 10 seconds keeps a glide without an end from hanging the
            // test.
            sheet.tellings();
            sheet.screen.release(x, 50);
            int passed = 0;
            while (sheet.told.find("ended") == std::string::npos && passed < 10'000) passed += frame();
            // One unit of leeway, as the position is a whole number.
            EXPECT_NEAR(scroller.scrollPosition() - released, flick.further, 1) << flick.speed << " by " << times[0];
            // The way eases out: nothing moves any more in its last tenth.
            EXPECT_NEAR(passed, 0.9 * flick.duration, 61) << flick.speed << " by " << times[0];
        }
    }
}

TEST(ScrollerDragging, ComesToRestWhereItMay) {
    // Rests are 100 apart. From 0, a target of exactly 150 goes to the lower one and 151 to the
    // upper one. Targets outside are held between 0 and the end, 900 - 400 = 500, and a snap of 0
    // lets the content rest anywhere.
    const struct {
        const char* what;
        int snapPosition, from, to, position;
    } cases[] = {
        {"the nearer one", 100, 0, 149, 100},  {"half the way", 100, 0, 150, 100},   {"beyond half", 100, 0, 151, 200},
        {"before the start", 100, 50, -40, 0}, {"beyond the end", 100, 0, 900, 500}, {"anywhere", 0, 0, 149, 149},
    };
    for (const auto& c : cases) {
        Sheet sheet(900);
        sheet.scroller->setSnapPosition(c.snapPosition);
        sheet.scroller->setScrollPosition(c.from);
        sheet.scroller->dragControl()->scrollTo(c.to, 300);
        sheet.rest();
        // The wild position shows that no fraction and no overscroll is left.
        EXPECT_EQ(sheet.scroller->wildScrollPosition(), c.position) << c.what;
    }
    // Without a page size there is nowhere to snap to.
    Sheet sheet(900);
    sheet.scroller->setSnapToPage(true);
    sheet.scroller->setPageWidth(0);
    sheet.scroller->dragControl()->scrollTo(149, 300);
    sheet.rest();
    EXPECT_EQ(sheet.scroller->scrollPosition(), 149);
}

TEST(ScrollerDragging, LeavesTheContentWhereItIsPut) {
    // Both ways lead to 400, as a page is 100 wide.
    const std::function<void(Scroller&)> moves[] = {
        [](auto& scroller) { scroller.setPage(4); },
        [](auto& scroller) { scroller.setScrollPosition(400); },
    };
    for (const auto& move : moves) {
        Sheet sheet(1000);
        sheet.scroller->setPageWidth(100);
        sheet.scroller->dragControl()->scrollTo(200, 300);
        sheet.frame(17);
        // The glide towards 200 is still under way here; it must give up, and still tell its end.
        move(*sheet.scroller);
        sheet.rest();
        EXPECT_EQ(sheet.scroller->wildScrollPosition(), 400);
        EXPECT_TRUE(sheet.tellings().find("ended ") != std::string::npos);
    }
}

/// Callers lock things between start and end, so every start must find its end.
TEST(ScrollerDragging, TellsAnEndForEveryStart) {
    Sheet sheet(1000);
    auto& scroller = *sheet.scroller;
    scroller.setDragEnabled(true);
    scroller.setDragTolerance(10);

    sheet.screen.click(100, 50);
    EXPECT_EQ(sheet.tellings(), "started ended ");

    scroller.setSnapPosition(100);
    // At 0 the content is at a rest already, so the end follows at once. From 140 it first has to
    // glide to 100, and the end waits until it is there.
    sheet.screen.click(100, 50);  // it lies where it may rest
    EXPECT_EQ(sheet.tellings(), "started ended ");
    scroller.setScrollPosition(140);
    sheet.tellings();
    sheet.screen.click(100, 50);
    EXPECT_EQ(sheet.tellings(), "started ");
    sheet.rest();
    EXPECT_EQ(scroller.scrollPosition(), 100);
    EXPECT_TRUE(sheet.tellings().ends_with("ended "));
    scroller.setSnapPosition(0);

    // A bounce tells its end twice; a press stops it where it is, and the release sends it back again.
    scroller.setScrollPosition(0);
    sheet.press(100);
    sheet.screen.move(200, 50);
    sheet.tellings();
    // The content is out beyond the start, so the release tells the end of the drag while the way
    // back is still to come.
    sheet.screen.release(200, 50);
    EXPECT_EQ(sheet.tellings(), "ended ");
    sheet.frame(17);
    const double shown = scroller.wildScrollPosition();
    EXPECT_LT(shown, 0);
    // The bounce is ended before the new drag starts, so the signals stay in pairs.
    sheet.press(100);
    EXPECT_EQ(sheet.tellings(), "ended started ");
    sheet.frame(100);
    EXPECT_EQ(scroller.wildScrollPosition(), shown);
    sheet.screen.release(100, 50);
    sheet.rest();
    EXPECT_EQ(scroller.wildScrollPosition(), 0);
    EXPECT_EQ(sheet.tellings(), "ended ended ");

    // A scroller that is disabled lets go.
    sheet.press(300);
    sheet.screen.move(200, 50);
    sheet.tellings();
    // The finger is still down; the drag has to end here, because the moves that follow are
    // ignored.
    scroller.setEnabled(false);
    EXPECT_EQ(sheet.tellings(), "ended ");
    sheet.screen.move(100, 50);
    EXPECT_EQ(scroller.scrollPosition(), 100);

    // Nothing moves a scroller that has gone.
    scroller.setEnabled(true);
    scroller.dragControl()->scrollTo(500, 300);
    sheet.frame(17);
    const double last = scroller.wildScrollPosition();
    // Goes in the middle of a glide. Neither the frames still to come nor a new order without a
    // duration may move it now.
    scroller.dispose();
    sheet.rest();
    scroller.dragControl()->scrollTo(0, 0);
    EXPECT_EQ(scroller.wildScrollPosition(), last);
}

// Texts

TEST(ScrollText, ScrollsWhatDoesNotFit) {
    headless::Screen screen;
    const auto text = make<ScrollText>(*screen.factory);
    screen.put(text, {0, 0, 100, 12});
    screen.show(text);
    text->setText("Ahoy");
    EXPECT_EQ(text->maxScrollPosition(), 10);  // 20 high, and 2 of air
    EXPECT_EQ(text->label()->width(), 100);
    text->setScrollPosition(8);

    // A clone takes over the place as well as the text.
    const auto copy = std::dynamic_pointer_cast<ScrollText>(text->clone());
    EXPECT_EQ(copy->text(), "Ahoy");
    EXPECT_EQ(copy->scrollPosition(), 8);

    // Nothing had to turn the wheel on; a full step from 8 would pass the end, so it stops at 10.
    screen.wheel(5, 5, -1);
    EXPECT_EQ(text->scrollPosition(), 10);
    EXPECT_THROW(text->setMaxScrollPosition(5), UIError);
    // 22 - 16 leaves 6, and the text draws back at once, where a plain scroller waits for its next
    // move.
    text->setHeight(16);
    EXPECT_EQ(text->scrollPosition(), 6);
    text->setText("");
    EXPECT_EQ(text->scrollPosition(), 0);
}
