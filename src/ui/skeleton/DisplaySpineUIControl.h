#pragma once

#include "ui/base/GroupUIControl.h"

namespace brinvale {

/// Stands in for a skeletal animation on back-ends that draw none: it takes the same properties and shows nothing.
class DisplaySpineUIControl : public GroupUIControl, public virtual ISpineUIControl {
public:
    using GroupUIControl::GroupUIControl;

    void setTriggerButton(const Ref<IHaveInteraction>&) override {}
    void setJson(const std::string&) override {}
    const std::string& animation() const override { return _animation; }
    void setAnimation(const std::string&) override {}
    void setPlayOnStart(bool) override {}
    void setBindings(const std::vector<Ref<SpineBoneBinding>>&) override {}
    UISignal<IBaseControl&>& onAnimationFinished() override { return _neverFinished; }
    void play(const std::string&) override {}

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    const std::string _animation;
    UISignal1<IBaseControl&> _neverFinished;
};

}  // namespace brinvale
