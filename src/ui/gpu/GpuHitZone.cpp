#include "ui/gpu/GpuHitZone.h"

#include "base/ProcessState.h"
#include "engine/Engine.h"
#include "engine/GuiElement.h"
#include "ui/base/UIControl.h"

namespace brinvale {

namespace {

/// Zones under the pointer that can be pressed; they may lie in one another and in several frameworks.
struct PressableZones {
    int count = 0;
};

}  // namespace

void GpuHitZone::init() {
    _element = std::dynamic_pointer_cast<GuiElement>(target()->nativePart());
    onMouseOver();
    onMouseOut();
}

void GpuHitZone::listen(SignalKind kind) {
    _element->setMouseEnabled(true);
    switch (kind) {
        case OVER:
            return _element->onOver().add(on<&GpuHitZone::nativeOver>(this));
        case OUT:
            return _element->onOut().add(on<&GpuHitZone::nativeOut>(this));
        case UP:
            return _element->onUp().add(on<&GpuHitZone::nativeUp>(this));
        case DOWN:
            return _element->onDown().add(on<&GpuHitZone::nativeDown>(this));
        case TRIGGERED:
            return _element->onClick().add(on<&GpuHitZone::nativeClick>(this));
        case WHEEL:
            return _element->onWheel().add(
                on(this, "wheel", [this](const MouseInput& input) { nativeWheel(input.wheel); }));
    }
}

void GpuHitZone::onDispose() {
    _element->onOver().remove(on<&GpuHitZone::nativeOver>(this));
    _element->onOut().remove(on<&GpuHitZone::nativeOut>(this));
    _element->onUp().remove(on<&GpuHitZone::nativeUp>(this));
    _element->onDown().remove(on<&GpuHitZone::nativeDown>(this));
    _element->onClick().remove(on<&GpuHitZone::nativeClick>(this));
    _element->onWheel().remove(on(this, "wheel", [](const MouseInput&) {}));
    UIHitZone::onDispose();
}

void GpuHitZone::nativeOver() {
    UIHitZone::nativeOver();
    updateCursor();
}

void GpuHitZone::nativeOut() {
    UIHitZone::nativeOut();
    updateCursor();
}

void GpuHitZone::setPaused(bool paused) {
    UIHitZone::setPaused(paused);
    updateCursor();
}

void GpuHitZone::updateCursor() {
    const bool showsHand = mouseOver() && clickable();
    if (showsHand == _showsHand) return;
    _showsHand = showsHand;
    int& count = ProcessState::of<PressableZones>().count;
    count += showsHand ? 1 : -1;
    if (const auto& window = Engine::instance().context().window())
        window->setCursor(count > 0 ? Cursor::HAND : Cursor::ARROW);
}

}  // namespace brinvale
