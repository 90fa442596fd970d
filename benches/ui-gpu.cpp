/*
 * Measures what a screen of 300 controls costs to draw. showShips() lays out a hundred rows with
 * three controls each, all within the window; one figure then reads the batcher's draw calls and
 * the other times frames in which nothing changes.
 */
#include "benches/Bench.h"
#include "tests/ui/gpu/GpuScreen.h"

using namespace brinvale;

namespace {

constexpr int ROWS = 100;

/// A list of ships: a row has a button, an icon and a name, each from an atlas of its own.
std::vector<Ref<IBaseControl>> showShips(GpuScreen& screen) {
    std::vector<Ref<IBaseControl>> controls;
    screen.addFont("Blocks", 10);
    const auto icons = screen.stripes(std::vector<std::uint32_t>(24, 0xB4773F), 24);
    const auto button = screen->scale9From(screen.stripes(std::vector<std::uint32_t>(40, 0xF2603C), 40), {9, 9, 9, 9});
    screen->setOrderedTextures({{1, std::dynamic_pointer_cast<Texture>(button->source())},
                                {2, std::dynamic_pointer_cast<Texture>(icons->source())}});
    const auto format = make<UITextFormat>("Blocks", 10);
    for (int row = 0; row < ROWS; ++row) {
        // Four columns of 25 rows: row 6 stands at x = 2 * 330 + 20 = 680 and y = 1 * 28 + 20 =
        // 48. Backgrounds of 300 x 26 leave gaps, and the last ends at 1310 x 718, inside the
        // window of 1366 x 768.
        const double x = row % 4 * 330 + 20, y = row / 4 * 28 + 20;
        const auto background = screen->createImage(), icon = screen->createImage();
        background->setSkin(button);
        icon->setSkin(icons);
        const auto name = screen->createLabel();
        name->setTextFormat(format);
        name->setText("THE MERRY MOLLY");
        controls.push_back(screen.put(background, {x, y, 300, 26}));
        controls.push_back(screen.put(icon, {x + 2, y + 1}));
        controls.push_back(screen.put(name, {x + 40, y + 8}));
    }
    return controls;
}

}  // namespace

void uiGpuFigures(Bench& bench) {
    if (!bench.wants("interface draw calls") && !bench.wants("interface at rest")) return;
    GpuScreen screen(1366, 768);
    const auto ships = showShips(screen);
    screen.machine.advance(50);
    // One call for each control would make 300, so the limit holds only if controls with the same
    // texture are drawn together.
    bench.figure("interface draw calls", Engine::instance().batcher().drawCalls(), "for 300 controls", 12);

    const double frame = Bench::seconds([] {
        Engine::instance().update(16);
        Engine::instance().draw();
    });
    // Sixty frames a second, as a percentage: a frame of 0.0002 seconds makes 1.2.
    bench.figure("interface at rest", frame * 60 * 100, "% of a core for 300 controls", 2);
}
