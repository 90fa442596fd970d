#pragma once

#include "ui/gpu/GpuUIControl.h"
#include "ui/skeleton/GpuSpine.h"

namespace brinvale {

class UIFactory;

/// Plays a skeletal animation of the UI package once, and is gone again. While it plays, it takes other controls of the
/// view along with its bones.
class GpuSpineUIControl : public GpuUIControl, public virtual ISpineUIControl {
public:
    explicit GpuSpineUIControl(UIFactory& factory);
    void init() override;

    /// Plays its animation whenever the button is triggered. An earlier button goes on doing so, too.
    void setTriggerButton(const Ref<IHaveInteraction>& button) override;
    /// The skeleton's name in the package. It is read at the first frame, as are the bindings.
    void setJson(const std::string& name) override { _json = name; }
    const std::string& animation() const override { return _animation; }
    void setAnimation(const std::string& name) override { _animation = name; }
    void setPlayOnStart(bool play) override { _playsOnStart = play; }
    const std::vector<Ref<SpineBoneBinding>>& bindings() const { return _bindings; }
    void setBindings(const std::vector<Ref<SpineBoneBinding>>& bindings) override {
        _bindings = bindings;
        std::erase(_bindings, nullptr);
    }
    UISignal<IBaseControl&>& onAnimationFinished() override { return _onAnimationFinished; }

    /// Does nothing before the first frame. A UIError tells that there is no such animation.
    void play(const std::string& name) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;

private:
    void build();
    void start();
    void playOwn() { play(_animation); }
    void finish() { _onAnimationFinished.dispatch(*this); }

    Ref<UIPackage> _package;
    Ref<GpuSpine> _spine;
    std::string _json, _animation;
    std::vector<Ref<SpineBoneBinding>> _bindings;
    bool _playsOnStart = false;
    UISignal1<IBaseControl&> _onAnimationFinished;
};

}  // namespace brinvale
