#include "client/ui/debug/LayerManager.h"

#include "base/ProcessState.h"
#include "client/ui/debug/DebugLayer.h"
#include "client/ui/debug/ErrorScreen.h"
#include "engine/display/Stage.h"

namespace brinvale {

namespace {

struct DebugLayerState {
    Ref<DebugLayer> layer = make<DebugLayer>();
    Weak<ErrorScreen> errorScreen;
};

}  // namespace

DebugLayer& LayerManager::layer() { return *ProcessState::of<DebugLayerState>().layer; }

void LayerManager::init(Stage& stage) { stage.addChild(refOf(&layer())); }

void LayerManager::addErrorScreen(const ErrorMessage& message) {
    const auto screen = make<ErrorScreen>(message, *layer().stage());
    layer().addChildAt(screen, 0);
    ProcessState::of<DebugLayerState>().errorScreen = screen;
}

Ref<ErrorScreen> LayerManager::errorScreen() { return ProcessState::of<DebugLayerState>().errorScreen.lock(); }

void LayerManager::dispose() {
    for (const auto& child : std::vector(layer().children())) child->dispose();
    layer().removeChildren();
}

}  // namespace brinvale
