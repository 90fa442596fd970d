/*
 * Checks that a list's cost depends on the rows in view and not on its items. Two lists of the
 * same size and layout, with 30 and with 100,000 items, scroll on one headless screen. Their pools
 * of rows are compared first, then the time of a frame.
 */
#include "benches/Bench.h"
#include "tests/ui/Headless.h"
#include "ui/lists/ListControl.h"
#include "ui/views/Views.h"

using namespace brinvale;

namespace {

// The name that is bound here has to match the label's id in the view text of uiListFigures().
struct Row : BaseListController {
    Row() { bind("lblName", _lblName); }
    void setData(const Value& data) override {
        BaseListController::setData(data);
        _lblName->setText(data.asText());
    }

private:
    Component<Label> _lblName;
};

/// An upright list that scrolls a little with every frame, there and back.
class Scrolling {
public:
    Scrolling(headless::Views& views, int items) : _screen(views.screen), _list(make<ListControl>(*views.factory)) {
        _list->setOrientation(Scroller::VERTICAL);
        _list->setScrollMode(Scroller::FLUENT);
        _list->setCropLastPage(true);
        _screen.put(_list, {0, 0, 600, 974});
        std::vector<Ref<Position>> positions;
        // Rows are 100 high and the list 974, so up to eleven show at once: scrolled by 50, it
        // reaches from the middle of the first to 1024, inside the eleventh.
        for (int i = 0; i < 11; ++i) {
            positions.push_back(make<Position>());
            positions.back()->setPercent(false);
            positions.back()->setX(0);
            positions.back()->setY(i * 100);
        }
        _list->setModelRenderer("row");
        _list->setRendererPositions(positions);
        _list->setControlClass(rowOf<Row>);
        _list->setDataProvider(ListProvider::of(std::views::iota(0, items)));
        // Starts half way, so there are rows to scroll to on both sides.
        _list->setScrollPosition(_list->maxScrollPosition() / 2);
    }

    int rows() const { return static_cast<int>(_list->rendererPool().size()); }
    void frame() {
        const double next = _list->wildScrollPosition() + _step;
        // Turns round before the step that would leave the range. At 3 with a step of -7 the next
        // place would be -4, so the step becomes 7 and the list goes to 10.
        if (next < 0 || next > _list->maxScrollPosition()) _step = -_step;
        _list->setWildScrollPosition(_list->wildScrollPosition() + _step);
        _screen.stage->frame.dispatch();
        _screen->writes.clear();
    }

private:
    // Belongs to the Views given to the constructor, which therefore have to outlive this object.
    headless::Screen& _screen;
    Ref<ListControl> _list;
    double _step = 7;
};

}  // namespace

void uiListFigures(Bench& bench) {
    if (!bench.wants("list-rows") && !bench.wants("list-scroll")) return;
    headless::Views views;
    views.load({{"model/row.txt", "View\n  Group\n   width 600\n   height 100\n    Label\n     id lblName\n"}});
    Scrolling few(views, 30), many(views, 100'000);
    // The short list's own number of rows is the limit, so the long one may not have a single row
    // more.
    bench.figure("list-rows", many.rows(), "rows for 100,000 items", few.rows());
    bench.compare(
        "list-scroll", "the time of a list of 30 items", 1.1, [&] { many.frame(); }, [&] { few.frame(); });
}
