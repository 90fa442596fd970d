/*
 * Passes the engine's frames, resizes, window activation and mouse input on as the signals of a UI
 * stage. The constructor only takes hold of the engine; init() adds the listeners, so nothing is
 * passed on before it is called.
 */
#include "ui/base/EngineStage.h"

#include "platform/Platform.h"
#include "ui/base/UIError.h"

namespace brinvale {

// Refuses an engine that isn't ready, since init() and the size getters rely on its context.
EngineStage::EngineStage() : _engine(refOf(&Engine::instance())) {
    if (!_engine->isInitialized()) throw UIError("Gpu not initialized");
}

void EngineStage::init() {
    EngineContext& context = _engine->context();
    _engine->onPreRender.add(on(this, "frame", [this] { frame.dispatch(); }));
    context.onResize.add(on(this, "resized", [this] { resized.dispatch(); }));
    context.onMouse.add(on<&EngineStage::onMouse>(this));
    context.window()->onActivate.add(on(this, "activated", [this] { activated.dispatch(); }));
    context.window()->onDeactivate.add(on(this, "deactivated", [this] { deactivated.dispatch(); }));
}

bool EngineStage::hasTouchScreen() const { return platform().device().hasTouch(); }

// Each kind of input goes to one signal. The wheel's carries the amount turned in place of the
// button state, and a pointer that leaves the window is told to nobody.
void EngineStage::onMouse(const MouseInput& input) {
    switch (input.kind) {
        case MouseInput::DOWN:
            return pressed.dispatch(input.x, input.y, input.isDown);
        case MouseInput::MOVE:
            return moved.dispatch(input.x, input.y, input.isDown);
        case MouseInput::UP:
            return released.dispatch(input.x, input.y, input.isDown);
        case MouseInput::WHEEL:
            return wheeled.dispatch(input.x, input.y, input.wheel);
        case MouseInput::LEAVE:
            return;
    }
}

}  // namespace brinvale
