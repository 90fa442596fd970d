#pragma once

#include "base/ProcessState.h"
#include "doubles/TestPlatform.h"
#include "engine/Engine.h"

namespace brinvale {

/// A machine for tests with an off-screen window and the engine drawing in it.
///
///     TestEngine machine(320, 240);
///     machine.window->press(10, 10);
///     machine.advance(20);
class TestEngine : public TestPlatform {
public:
    explicit TestEngine(int width = 320, int height = 240)
        : window(make<Window>(Window::Options{.width = width, .height = height, .offscreen = true})) {
        Engine::instance().initialize(window);
        advance(0);
    }
    ~TestEngine() override { ProcessState::reset(); }

    const Ref<Window> window;
};

}  // namespace brinvale
