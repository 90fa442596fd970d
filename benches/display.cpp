/*
 * Builds a stage of 200 wrapped, formatted texts, draws it once, and then times update and draw
 * signals while nothing changes.
 */
#include "benches/Bench.h"
#include "doubles/TestEngine.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"

using namespace brinvale;

/// What a screen full of formatted texts costs while nobody reads or writes them.
void displayFigures(Bench& bench) {
    if (!bench.wants("texts idle")) return;
    constexpr int TEXTS = 200;
    TestEngine machine(1366, 768);
    const auto stage = make<Stage>(Engine::instance().context().window());
    // Ten columns and twenty rows: the last text starts at 1224, 722 and ends at 1354, 758, still
    // inside the window.
    for (int i = 0; i < TEXTS; ++i) {
        const auto text = make<TextField>();
        text->setX(i % 10 * 136);
        text->setY(i / 10 * 38);
        text->setWidth(130);
        text->setHeight(36);
        text->setWordWrap(true);
        text->setHtmlText("<b>12</b> sailors wait for <a href='https://brinvale.example'><u>a ship</u></a>");
        stage->addChild(text);
    }
    Engine::instance().draw();
    const double frame =
        Bench::seconds([&] { machine.loop().onUpdate.dispatch(16), machine.loop().onDraw.dispatch(16); });
    // Seconds for a frame times frames a second is the busy share: 0.0002 s at 60 frames would be
    // 1.2 %.
    bench.figure("texts idle", frame * Loop::FRAMES_PER_SECOND * 100, "% of a core", 2);
}
