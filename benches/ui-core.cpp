/*
 * Checks on a headless screen that the interface does no work without a cause. Layouts that count
 * their own calls show how many are measured while nothing changes and after one label changes,
 * and the screen's list of writes shows what would reach native controls. At last the change of a
 * label is timed.
 */
#include "benches/Bench.h"
#include "tests/ui/Headless.h"
#include "ui/base/layout/GroupLayouts.h"

using namespace brinvale;

namespace {

// Shared by all Counted layouts, whatever their base, so one reset covers the whole screen.
int measured = 0;

template <class Base>
class Counted : public Base {
public:
    using Base::Base;

protected:
    void arrange() override {
        ++measured;
        Base::arrange();
    }
};

}  // namespace

/// A screen of a thousand controls: a column of a hundred rows with nine labels each.
void uiCoreFigures(Bench& bench) {
    if (!bench.wants("ui idle") && !bench.wants("ui label")) return;
    headless::Screen screen;
    const auto window = screen.group();
    window->setLayout(make<Counted<VerticalLayout>>(*screen));
    std::vector<Ref<Label>> labels;
    for (int i = 0; i < 100; ++i) {
        const auto row = screen.group({}, window);
        row->setLayout(make<Counted<HorizontalLayout>>(*screen));
        for (int j = 0; j < 9; ++j) {
            labels.push_back(screen->createLabel());
            labels.back()->setText("12");
            row->addChild(labels.back());
        }
    }
    // The first frames lay out everything once; they pass before the counting starts.
    screen.frames(10);

    measured = 0;
    screen->writes.clear();
    screen.frames(60);
    bench.figure("ui idle layouts", measured, "measurings in 60 frames", 0);
    bench.figure("ui idle writes", static_cast<double>(screen->writes.size()), "native values in 60 frames", 0);

    // Label 500 is the sixth in row 55, counted from 0. Its row and the column around it are the
    // two layouts that the limit allows.
    labels[500]->setText("1234");
    screen.frames(10);
    bench.figure("ui label layouts", measured, "of 101 layouts measured for one label", 2);

    int turn = 0;
    const double seconds = Bench::seconds([&] {
        // The text changes between two lengths so that there is something to lay out again.
        labels[500]->setText(turn++ % 2 ? "12" : "1234");
        for (int i = 0; i < 3; ++i) screen.stage->frame.dispatch();
        // Emptied in each call, or the list would grow with the number of rounds.
        screen->writes.clear();
    });
    bench.figure("ui label time", seconds * 1e6, "microseconds until everything is in its place", 100);
}
