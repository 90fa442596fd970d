#include "ui/gpu/GpuHitZone.h"

#include "base/ProcessState.h"
#include "engine/Engine.h"
#include "engine/display/Stage.h"

namespace brinvale {

namespace {

/// Zones under the pointer that can be pressed; they may lie in one another and in several frameworks.
struct PressableZones {
    int count = 0;
};

}  // namespace

void GpuHitZone::init() {
    NativeHitZone::init();
    onMouseOver();
    onMouseOut();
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
    // A stage sets the cursor anew with every move, so it has to know.
    if (const auto stage = Stage::current()) return stage->setHandCursor(count > 0);
    if (const auto& window = Engine::instance().context().window())
        window->setCursor(count > 0 ? Cursor::HAND : Cursor::ARROW);
}

}  // namespace brinvale
