/*
 * Finds a window's controller by the model name of its id, and puts the game's own control classes
 * into a UI factory, chosen by whether its framework is the GPU one.
 */
#include "client/ui/WindowTable.h"

#include "base/ProcessState.h"
#include "ui/UIFactory.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale {

const WindowTable& WindowTable::ofGame() {
    struct OfGame : WindowTable {
        OfGame() { addAllWindows(*this); }
    };
    return ProcessState::of<OfGame>();
}

void WindowTable::mapControl(const std::string& name, const ClassTable& onGpu, const ClassTable* onDisplayList) {
    // Without a class for the display list the GPU's stands in, so replaceClasses() can
    // dereference either pointer.
    _controls.set(name, {&onGpu, onDisplayList ? onDisplayList : &onGpu});
}

Ref<BaseViewController> WindowTable::makeController(const UIView& id) const {
    const Maker* maker = _mapping.find(id.modelName());
    return maker ? (*maker)() : nullptr;
}

void WindowTable::replaceClasses(UIFactory& factory) const {
    const bool isOnGpu = dynamic_cast<GpuFramework*>(&factory.framework());
    for (const auto& [name, control] : _controls)
        factory.replaceClass(name, isOnGpu ? *control.onGpu : *control.onDisplayList);
}

}  // namespace brinvale
