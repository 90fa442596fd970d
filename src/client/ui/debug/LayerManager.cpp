/*
 * Holds the debug layer in process-wide state and puts the console and the error screens on it.
 * init() has to come first, since adding either one dereferences the layer's stage. dispose()
 * empties the layer but leaves the layer itself on the stage for the next run.
 */
#include "client/ui/debug/LayerManager.h"

#include "base/ProcessState.h"
#include "client/ui/debug/DebugLayer.h"
#include "client/ui/debug/ErrorScreen.h"
#include "client/ui/debug/console/DeveloperConsole.h"
#include "engine/display/Stage.h"

namespace brinvale {

namespace {

// Only the layer is owned here; the weak references yield null once the console or the screen is
// gone.
struct DebugLayerState {
    Ref<DebugLayer> layer = make<DebugLayer>();
    Weak<DeveloperConsole> console;
    Weak<ErrorScreen> errorScreen;
};

}  // namespace

DebugLayer& LayerManager::layer() { return *ProcessState::of<DebugLayerState>().layer; }

void LayerManager::init(Stage& stage) { stage.addChild(refOf(&layer())); }

bool LayerManager::covers(double x, double y) {
    if (layer().children().empty() || !layer().stage()) return false;
    // Climbs from the object found at that point until it meets the layer or runs out of parents.
    auto object = layer().stage()->objectAt({x, y});
    while (object && object.get() != &layer()) object = object->parent();
    return object != nullptr;
}

Ref<DeveloperConsole> LayerManager::addConsole() {
    const auto console = make<DeveloperConsole>(refOf(&layer()), *layer().stage());
    layer().addChild(console);
    ProcessState::of<DebugLayerState>().console = console;
    return console;
}

Ref<DeveloperConsole> LayerManager::console() { return ProcessState::of<DebugLayerState>().console.lock(); }

void LayerManager::addErrorScreen(const ErrorMessage& message) {
    const auto screen = make<ErrorScreen>(message, *layer().stage());
    layer().addChildAt(screen, 0);
    ProcessState::of<DebugLayerState>().errorScreen = screen;
}

Ref<ErrorScreen> LayerManager::errorScreen() { return ProcessState::of<DebugLayerState>().errorScreen.lock(); }

void LayerManager::dispose() {
    // Loops over a copy, as a child that is disposed may take itself out of the list.
    for (const auto& child : std::vector(layer().children())) child->dispose();
    layer().removeChildren();
    ProcessState::of<DebugLayerState>().console.reset();
}

}  // namespace brinvale
