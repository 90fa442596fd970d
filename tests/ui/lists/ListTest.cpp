/*
 * Checks lists by what can be seen from outside: where their rows stand on a headless screen, what
 * the row controllers are told and in which order, and what the signals report. Harbour builds a
 * list with views, row positions and items, and its seen() turns the rows in sight into one short
 * line to compare. ListedRow writes the calls it gets into a shared text, which tellings() hands
 * over and empties, so a test has to read it after one step to tell that step from the next.
 */
#include "base/Numbers.h"
#include "ui/base/UIError.h"
#include "ui/lists/ListControl.h"
#include "ui/views/Views.h"

using namespace brinvale;

namespace {

/// What the rows of the test in progress have heard.
std::string heard;

// Takes the text away as it returns it, so a comparison covers just what was heard since the last
// call.
std::string tellings() { return std::exchange(heard, {}); }

// The base class does its part before the note is written, so index() is read after the new data
// has reached it. "1:5" stands for item 1 with the value 5, and "-1:null" for a row that has lost
// its item.
struct ListedRow : BaseListController {
    void note(const std::string& what) const { heard += (what + " "); }
    void setView(const Ref<IView>& view) override {
        BaseListController::setView(view);
        note("view");
    }
    void create() override { note("create"); }
    void start() override { note("start"); }
    void stop() override { note("stop"); }
    void destroy() override { note("destroy"); }
    void setData(const Value& data) override {
        BaseListController::setData(data);
        note(toText(index()) + ":" + data.asText());
    }
    void setViewVisible(bool visible) override {
        BaseListController::setViewVisible(visible);
        note(visible ? "show" : "hide");
    }
    using BaseListController::rowContext;
    using BaseListController::tellWindow;
};

// A type of its own with the same behaviour, so a list can be given another controller class while
// the notes stay comparable.
struct OtherRow : ListedRow {};

/// An upright list, 300 wide, whose rows are 100 high.
struct Harbour {
    Harbour(double height, int rows, const std::string& mode, int items) {
        // The text outlives a test, so whatever earlier rows left in it is dropped first.
        tellings();
        EXPECT_EQ(views.load({{"model/row.txt", "View\n  Group\n   width 300\n   height 100\n"},
                              {"model/high.txt", "View\n  Group\n   width 300\n   height 200\n"}}),
                  "");
        list = make<ListControl>(*views.factory);
        list->setOrientation(Scroller::VERTICAL);
        list->setScrollMode(mode);
        views.screen.put(list, {0, 0, 300, height});
        std::vector<Ref<Position>> positions;
        // One position for each row, 100 apart: 11 rows reach down to 1100, which may be further
        // than the list is high.
        for (int i = 0; i < rows; ++i) {
            positions.push_back(make<Position>());
            positions.back()->setPercent(false);
            positions.back()->setX(0);
            positions.back()->setY(100 * i);
        }
        list->setModelRenderer("row");
        list->setRendererPositions(positions);
        fill(items);
    }

    void fill(int count) {
        std::vector<int> items;
        for (int i = 0; i < count; ++i) items.push_back(i);
        list->setDataProvider(ListProvider::of(items));
    }

    /// The items on the screen from top to bottom with the place of the first: "250: 3 4 5". Only what is in sight.
    std::string seen() const {
        // The pool is read in its own order and not sorted, so rows that are out of order show up
        // in the text as well.
        std::string rows;
        double first = 0;
        for (const auto& slot : list->rendererPool()) {
            const auto root = slot->view()->root();
            const double top = root->localToGlobal({}).y;
            // A row of 100 whose top is at -100 has just left the list; at -99 its last unit still
            // counts. Rows without an item have the index -1.
            if (slot->index() < 0 || !root->visible() || top <= -100 || top >= list->height()) continue;
            if (rows.empty()) first = top;
            rows += " " + toText(slot->index());
        }
        // Rounding to thousandths keeps floating point noise out of the compared text.
        return toText(std::round(first * 1000) / 1000) + ":" + rows;
    }

    headless::Views views;
    Ref<ListControl> list;
};

}  // namespace

TEST(ListProvider, TellsWhatHasChanged) {
    const auto text = [](const ListProvider& provider) {
        std::string items;
        for (int i = 0; i < provider.length(); ++i) items += provider.getItemAt(i).asText();
        return items;
    };
    // A change that concerns one item tells its index, and the others tell -1. Setting at index 3
    // of three items appends, setting at 7 replaces the last item and tells 2, and setting at -4
    // changes nothing but is still told as -1, as is removing an item that isn't there.
    const struct {
        const char* what;
        std::function<void(ListProvider&)> change;
        const char* items;
        int told;
    } cases[] = {
        {"added", [](auto& it) { it.addItemAt("x"); }, "abcx", -1},
        {"added inside", [](auto& it) { it.addItemAt("x", 1); }, "axc", -1},
        {"set", [](auto& it) { it.setItemAt("x", 1); }, "axc", 1},
        {"set at the end", [](auto& it) { it.setItemAt("x", 3); }, "abcx", 3},
        {"set beyond the end", [](auto& it) { it.setItemAt("x", 7); }, "abx", 2},
        {"set before the start", [](auto& it) { it.setItemAt("x", -4); }, "abc", -1},
        {"removed", [](auto& it) { EXPECT_EQ(it.removeItemAt(0), Value("a")); }, "bc", -1},
        {"removed from the end", [](auto& it) { EXPECT_EQ(it.removeItemAt(-1), Value("c")); }, "ab", -1},
        {"removed nothing", [](auto& it) { EXPECT_TRUE(it.removeItemAt(5).isNone()); }, "abc", -1},
    };
    for (const auto& c : cases) {
        const auto provider = ListProvider::of(std::vector<std::string>{"a", "b", "c"});
        // Neither an index nor -1, so it would show that nothing was told.
        int told = -2;
        provider->dataProviderUpdate().add(unowned([&](int index) { told = index; }));
        c.change(*provider);
        EXPECT_EQ(text(*provider), c.items) << c.what;
        EXPECT_EQ(told, c.told) << c.what;
    }
}

TEST(List, EndsWithItsLastPageOrItsLastRow) {
    // Cropped, the last item ends at the lower edge: 30 * 100 - 974 = 2026, which puts item 20 at
    // -26. Uncropped, the last page keeps its empty rows: the third page of 11 rows ends at 3300,
    // and 3300 - 974 = 2326. With 6 items the single page gives 1100 - 974 = 126. In page mode 10
    // items fill three pages of 400, so the last one starts at 800.
    const struct {
        const char* mode;
        double height;
        int rows, items;
        bool crop;
        int end;
        const char* seenAtEnd;
    } cases[] = {
        {"page", 400, 4, 10, false, 800, "0: 8 9"},
        {"page", 400, 4, 10, true, 600, "0: 6 7 8 9"},
        {"fluent", 974, 11, 30, true, 2026, "-26: 20 21 22 23 24 25 26 27 28 29"},
        {"fluent", 974, 11, 30, false, 2326, "-26: 23 24 25 26 27 28 29"},
        {"fluent", 974, 11, 6, true, 0, "0: 0 1 2 3 4 5"},
        {"fluent", 974, 11, 6, false, 126, "-26: 1 2 3 4 5"},
        {"fluent", 974, 11, 0, true, 0, "0:"},
    };
    for (const auto& c : cases) {
        Harbour harbour(c.height, c.rows, c.mode, c.items);
        harbour.list->setCropLastPage(c.crop);
        EXPECT_EQ(harbour.list->maxScrollPosition(), c.end) << c.mode << c.items;
        // Beyond the end in each case, so the list has to stop at its own maximum.
        harbour.list->setScrollPosition(9999);
        EXPECT_EQ(harbour.seen(), c.seenAtEnd) << c.mode << c.items;
        EXPECT_EQ(harbour.list->page(), c.crop || c.items != 30 ? harbour.list->lastPage() : 2) << c.mode << c.items;
    }

    // Cropping what already shows its end.
    Harbour harbour(400, 4, "page", 10);
    // Page 2 starts at 800 and shows items 8 and 9; cropping moves the end to 600, and the list
    // must draw back to it at once.
    harbour.list->setPage(2);
    harbour.list->setCropLastPage(true);
    EXPECT_EQ(harbour.seen(), "0: 6 7 8 9");
    // A list works out its end from its items and refuses one that is set from outside.
    EXPECT_THROW(harbour.list->setMaxScrollPosition(7), UIError);
}

/// The rows jump back by a page now and then; nobody may see it.
TEST(List, ScrollsWithoutASeam) {
    Harbour harbour(250, 4, "fluent", 30);
    harbour.list->setCropLastPage(true);
    const auto rows = harbour.list->rendererPool();
    // In fluent mode there are two rows for each of the four positions.
    EXPECT_EQ(rows.size(), 8u);
    // Runs 40 past both ends, as the cropped end lies at 30 * 100 - 250 = 2750. The wild position
    // isn't held back there.
    for (double position = -40; position <= 2790; position += 3.7) {
        harbour.list->setWildScrollPosition(position);
        // At 330 the first item in sight is 3, with its top at -30, and the loop below adds 4 and
        // 5, since item 6 would start at 270. Before the start the floor is negative, so the first
        // item stays 0 and its top moves down.
        const int first = std::max(static_cast<int>(std::floor(position / 100)), 0);
        std::string expected = toText(std::round((first * 100 - position) * 1000) / 1000) + ":";
        for (int i = first; i < 30 && i * 100 - position < 250; ++i) expected += " " + toText(i);
        ASSERT_EQ(harbour.seen(), expected) << position;
    }
    // The very same rows, in the same order: scrolling reuses them and makes no new ones.
    EXPECT_EQ(harbour.list->rendererPool(), rows);
}

TEST(List, BringsAnItemIntoView) {
    // Item 12 starts at 1200. At the right its end meets the end of the list, 1200 - (974 - 100) =
    // 326, and the center is half of that way, 1200 - 437 = 763. Results outside the range are
    // drawn back: item 25 would be at 2500 and stops at 2026, and item 0 at the right would be at
    // -874.
    const struct {
        int index;
        const char* align;
        int position;
    } cases[] = {
        {12, "left", 1200}, {12, "right", 326}, {12, "center", 763},
        {25, "left", 2026}, {-1, "left", 0},    {0, "right", 0},
    };
    Harbour harbour(974, 11, "fluent", 30);
    harbour.list->setCropLastPage(true);
    for (const auto& c : cases) {
        harbour.list->scrollToItem(c.index, 0, c.align);
        EXPECT_EQ(harbour.list->scrollPosition(), c.position) << c.index << c.align;
    }
    // The rows' full length, 11 * 100, although the list shows 974 of it; fewer items than rows
    // take up only their own length.
    EXPECT_EQ(harbour.list->listSize(), 1100);
    harbour.fill(3);
    EXPECT_EQ(harbour.list->listSize(), 300);
}

TEST(List, LeadsItsRowsThroughTheirLife) {
    Harbour harbour(100, 1, "page", 3);
    auto& list = *harbour.list;
    const auto signal = std::make_shared<UISignal1<const Value&>>();
    std::string told;
    signal->add(unowned([&](const Value& what) { told += what.asText(); }));
    list.setControlSignal(signal);
    list.setRendererContext("harbour");

    list.setControlClass(rowOf<ListedRow>);
    EXPECT_EQ(tellings(), "view create 0:0 ");  // started when it is next shown
    // The same controller gets the next item; the page turn makes no new view.
    list.setPage(1);
    EXPECT_EQ(tellings(), "1:1 ");
    // The row stays in the pool but is stopped, hidden and given an empty item, ready to be shown
    // again when items return.
    list.setDataProvider(nullptr);
    EXPECT_EQ(tellings(), "stop hide -1:null -1:null ");
    harbour.fill(2);
    EXPECT_EQ(tellings(), "show start stop 0:0 start stop 0:0 start ");
    // Nothing has changed since, so the rows must not be bothered.
    list.updateData();
    EXPECT_EQ(tellings(), "");
    // A row on the screen is stopped while its item is exchanged. Item 1 below isn't on the
    // screen, so its change reaches no row.
    list.dataProvider()->setItemAt(7, 0);
    EXPECT_EQ(tellings(), "stop 0:7 start ");
    list.dataProvider()->setItemAt(8, 1);
    EXPECT_EQ(tellings(), "");

    // Holding on to the controller shows below whether the list keeps or replaces it.
    const auto row = std::dynamic_pointer_cast<ListedRow>(list.rendererPool()[0]->controller());
    EXPECT_EQ(row->rowContext(), Value("harbour"));
    row->tellWindow(row->data());
    EXPECT_EQ(told, "7");

    // Another view: the row stays on the screen.
    list.setModelRenderer("high");
    EXPECT_EQ(tellings(), "stop destroy view create start ");
    EXPECT_TRUE(row->view()->root()->visible());
    EXPECT_EQ(list.pageHeight(), 200);

    // Another class means another controller. It first gets the item shown until now, 0:7, and
    // then item 1 of the new provider, because the two calls take effect one after the other.
    list.updateListNew(rowOf<OtherRow>, "row").updateProviderPage(ListProvider::of(std::vector{4, 5}), 1);
    EXPECT_EQ(tellings(), "stop destroy view create 0:7 1:5 ");
    EXPECT_FALSE(row->isCreated());

    // Keeps the provider, so that it can still change after the list has let go of it.
    const auto items = list.dataProvider();
    // No "stop" here, as the new row hasn't been started yet.
    list.dispose();
    EXPECT_EQ(tellings(), "destroy ");
    items->addItemAt(6);
    // Disposing empties the signal too: even the listener that the test added itself no longer
    // hears it.
    signal->dispatch("nobody");
    EXPECT_EQ(told, "7");
}

TEST(List, ShowsOtherItemsFromAnyPage) {
    Harbour harbour(400, 4, "page", 10);
    std::string told;
    harbour.list->onPageChanged().add(unowned([&] { told += "page "; }));
    harbour.list->onScrollPositionChanged().add(unowned([&] { told += "moved "; }));
    harbour.list->onDataProviderChanged().add(unowned([&] { told += "items "; }));
    harbour.list->setPage(2);
    told.clear();
    const auto items = ListProvider::of(std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9});
    // Page 2 of nine items starts with item 8. The three signals come once each, page first and
    // items last.
    harbour.list->updateProviderPage(items, 2);
    EXPECT_EQ(told, "page moved items ");
    EXPECT_EQ(harbour.seen(), "0: 8");
    // The provider is already in use, so both calls are ignored, along with the page 0 that the
    // first one asks for.
    harbour.list->updateProviderPage(items, 0);
    harbour.list->setDataProvider(items);
    EXPECT_EQ(told, "page moved items ");

    // A glide doesn't take it away from there.
    harbour.list->dragControl()->scrollTo(400, 300);
    const auto others = ListProvider::of(std::vector<int>(12));
    harbour.list->updateProviderPage(others, 0);
    // 30 frames of 17 ms are 510 ms, well past the 300 ms of the glide, so it would have arrived
    // if it were still running.
    for (int i = 0; i < 30; ++i) {
        harbour.views.screen.machine.advance(17);
        harbour.views.screen.stage->frame.dispatch();
    }
    EXPECT_EQ(harbour.seen(), "0: 0 1 2 3");

    // An item that comes to the end can be reached.
    others->setItemAt(1, 12);
    harbour.list->setPage(3);
    EXPECT_EQ(harbour.seen(), "0: 12");

    // A list that nobody has measured yet shows them, too.
    const auto list = make<ListControl>(*harbour.views.factory);
    list->setRendererPositions({Position::getDefault()});
    list->setDataProvider(items);
    list->updateProviderPage(ListProvider::of(std::vector{8}), 0);
    EXPECT_EQ(list->rendererPool()[0]->index(), 0);
    list->setSnapToPage(true);
    // With no size and no item 5 there is nowhere to go, and the page stays 0.
    list->scrollToItem(5, 100);
    EXPECT_EQ(list->page(), 0);
}

TEST(List, ItsRowsHaveTheirOwnSizeWhateverIsSetFirst) {
    Harbour harbour(400, 4, "page", 0);
    const auto list = make<ListControl>(*harbour.views.factory);
    list->setModelRenderer("row");
    // The model and the mode come before any position exists, and the list has no size; the row
    // still gets the 300 of its view file.
    list->setScrollMode("fluent");
    const auto corner = make<Position>();
    corner->setX(0);
    corner->setY(0);
    list->setRendererPositions({corner});
    EXPECT_EQ(list->rendererPool()[0]->view()->root()->width(), 300);
}

TEST(List, SurvivesRowsThatChangeIt) {
    struct Restless : ListedRow {
        void setData(const Value& data) override {
            ListedRow::setData(data);
            auto* list = rowContext().asObject<ListControl>().get();
            // Item 6 is on page 1, so the list is sent back to the start while it is still handing
            // out the items of that page.
            if (data.asInt() == 6 && list->scrollPosition() == 400) list->setScrollPosition(0);
            // Item 9 is on page 2, and the row replaces the rows of the list, itself included,
            // from within its own call. The new class is a plain ListedRow, so this happens once.
            if (data.asInt() == 9) list->updateListNew(rowOf<ListedRow>, "high");
        }
    };
    Harbour harbour(400, 4, "page", 12);
    harbour.list->setRendererContext(harbour.list);
    harbour.list->setControlClass(rowOf<Restless>);
    harbour.list->setPage(1);
    EXPECT_EQ(harbour.seen(), "0: 0 1 2 3");
    harbour.list->setPage(2);
    EXPECT_EQ(harbour.list->rendererPool().size(), 4u);
    // The list holds itself through its context; without this the two would keep each other alive.
    harbour.list->setRendererContext({});
}

TEST(List, KeepsItsItemsInViewWhenItGrowsOrItsPagesChange) {
    Harbour cropped(300, 3, Scroller::PAGE, 4);
    cropped.list->setCropLastPage(true);
    // The end is 400 - 300 = 100, so item 1 is at the top. Five more items move the end to 600,
    // but the list stays where it is.
    cropped.list->setScrollPosition(cropped.list->maxScrollPosition());
    ASSERT_EQ(cropped.seen(), "0: 1 2 3");
    for (int item = 4; item < 9; ++item) cropped.list->dataProvider()->addItemAt(item);
    EXPECT_EQ(cropped.seen(), "0: 1 2 3");

    cropped.list->setCropLastPage(false);
    cropped.list->setPage(1);
    // Page 1 still begins with item 3 at the upper edge, though a page is now longer than its
    // three rows.
    cropped.list->setPageHeight(380);
    EXPECT_EQ(cropped.seen(), "0: 3 4 5");
}

TEST(List, ThatIsItsOwnContextIsFreed) {
    Harbour harbour(300, 3, Scroller::PAGE, 4);
    const auto context = make<Object>();
    harbour.list->setRendererContext(context);
    harbour.list->dispose();
    // The harbour still holds the list, so it is dispose() that has to release the context; what
    // remains is the reference of the test.
    EXPECT_EQ(context.use_count(), 1);
}
