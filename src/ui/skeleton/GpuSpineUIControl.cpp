/*
 * Plays a skeletal animation as the skin of a control, set up over two frame listeners. init
 * registers build, which makes the spine from the name and bindings set by then and hands over to
 * start, and start places the bindings and may play. Playing needs _spine, which is null before
 * build and after disposal. The spine's own end signal goes through finish to the listeners of
 * this control.
 */
#include "ui/skeleton/GpuSpineUIControl.h"

#include "engine/Engine.h"
#include "ui/UIFactory.h"
#include "ui/pkg/UIPackage.h"
#include "ui/skeleton/SpineBoneBinding.h"

namespace brinvale {

GpuSpineUIControl::GpuSpineUIControl(UIFactory& factory)
    : GpuUIControl(static_cast<GpuFramework&>(factory.framework())), _package(factory.uiPackage()) {}

void GpuSpineUIControl::init() {
    GpuUIControl::init();
    // With animations switched off build is never registered, so _spine stays null and play does
    // nothing.
    if (framework().spineAnimationsEnabled()) framework().addFrameListener(on<&GpuSpineUIControl::build>(this));
}

void GpuSpineUIControl::build() {
    // Takes itself off the list first, so that one spine is built and not one per frame.
    framework().removeFrameListener(on<&GpuSpineUIControl::build>(this));
    // The same frame calls it after all other listeners, when the bound controls have their places.
    framework().addFrameListener(on<&GpuSpineUIControl::start>(this));
    _spine = make<GpuSpine>(*_package, _json);
    _spine->onFinished.add(on<&GpuSpineUIControl::finish>(this));
    for (const auto& binding : _bindings) _spine->addBinding(binding->bone(), binding->binding());
    element()->setSkin(make<GpuSpineSkin>(_spine));
    Engine::instance().onUpdate.add(on<&GpuSpine::update>(_spine.get()));
}

void GpuSpineUIControl::start() {
    framework().removeFrameListener(on<&GpuSpineUIControl::start>(this));
    // onDispose sets this to null, which can happen between build and this call.
    if (!_spine) return;
    _spine->setBindingPositions();
    if (_playsOnStart) playOwn();
}

void GpuSpineUIControl::play(const std::string& name) {
    if (_spine && framework().spineAnimationsEnabled()) _spine->setAnimation(0, name, false);
}

void GpuSpineUIControl::setTriggerButton(const Ref<IHaveInteraction>& button) {
    // playOwn reads _animation when the button is triggered, so a later setAnimation changes what
    // the button plays.
    if (button) button->onTriggered().add(on<&GpuSpineUIControl::playOwn>(this));
}

void GpuSpineUIControl::onDispose() {
    if (_spine) _spine->dispose();
    _spine = nullptr;
    _bindings.clear();
    _onAnimationFinished.removeAll();
    GpuUIControl::onDispose();
}

const ClassTable& GpuSpineUIControl::classTable() {
    static const ClassTable table =
        ClassTable::of<GpuSpineUIControl>("Spine", UIControl::classTable())
            .writeOnly("json", "String", &GpuSpineUIControl::setJson)
            .property("animation", "String", &GpuSpineUIControl::animation, &GpuSpineUIControl::setAnimation)
            .writeOnly("playOnStart", "Bool", &GpuSpineUIControl::setPlayOnStart)
            .property("bindings", "Array<SpineBoneBinding>", &GpuSpineUIControl::bindings,
                      &GpuSpineUIControl::setBindings)
            .writeOnly("triggerButton", "IHaveInteraction", &GpuSpineUIControl::setTriggerButton)
            .creatable([](Object* context) -> Ref<Object> {
                // The constructor takes the framework and the package from the factory, so any
                // other context, null included, is refused.
                if (auto* factory = dynamic_cast<UIFactory*>(context)) return make<GpuSpineUIControl>(*factory);
                throw UIError("A Spine is made with a view factory that has a package");
            });
    return table;
}

}  // namespace brinvale
