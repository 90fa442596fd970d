/*
 * Runs the framework on the engine's own stage and checks that size, input and frames get through.
 */
#include "ui/base/EngineStage.h"

#include "base/Numbers.h"
#include "doubles/TestEngine.h"
#include "ui/Headless.h"
#include "ui/base/UIError.h"

using namespace brinvale;

TEST(EngineStage, BringsTheEnginesFramesInputAndSize) {
    // The stage needs a running engine, so the TestEngine has to be built first.
    EXPECT_THROW(make<EngineStage>(), UIError);
    TestEngine machine(100, 1300);

    const auto framework = make<headless::Framework>(make<EngineStage>());
    std::string heard;
    framework->onMouseDown().add(unowned(
        [&](double x, double y, bool down) { heard += toText(x) + "," + toText(y) + (down ? " down " : " "); }));
    int frames = 0;
    framework->addFrameListener(unowned([&] { ++frames; }));

    // Twice the first width gives a scale of 2, so the press at 50,100 arrives as 25,50.
    machine.window->resize(200, 1300);
    machine.window->press(50, 100);
    machine.advance(50);
    EXPECT_EQ(framework->deviceScale(), 2);
    EXPECT_EQ(heard, "25,50 down ");
    EXPECT_EQ(frames, 3);

    machine.window->setActive(false);
    machine.advance(1000);
    EXPECT_FALSE(framework->isActive());
    EXPECT_EQ(frames, 3 + 8) << "a minimised game rests";
    framework->dispose();
}
