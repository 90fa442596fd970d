/*
 * Joins the base group's skin, clipping and child handling to a GUI element, so that a change made
 * to the control also reaches what the engine draws.
 */
#pragma once

#include "ui/base/UIGroup.h"
#include "ui/gpu/GpuUIControl.h"

namespace brinvale {

/// A container; its skin lies behind the children.
class GpuGroup : public GpuControl<UIGroup> {
public:
    using GpuControl::GpuControl;

    void setSkin(const Ref<UITexture>& skin) override;
    void setClipContent(bool clip) override;
    void setBlocking(bool blocking) override;
    // Goes straight to the element, without a call to the base class.
    void setVeil(bool veil) override { element()->setVeil(veil); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void addChildNative(IBaseControl& child, int index) override;
    void removeChildNative(IBaseControl& child, int index) override;
    void updateSkinSize() override;
};

}  // namespace brinvale
