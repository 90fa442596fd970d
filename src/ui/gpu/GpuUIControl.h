#pragma once

#include "engine/GuiElement.h"
#include "ui/base/UIControl.h"
#include "ui/base/layout/UILayout.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale {

/// Gives the first filter that the engine knows to a texture skin.
void applyFilter(const Ref<Skin>& skin, const Value::List& filters);

/// What every control of this back-end has in common: an element of the engine's interface, which follows the control.
template <class Base>
class GpuControl : public Base {
public:
    explicit GpuControl(GpuFramework& framework) : Base(framework) { _element->setMouseEnabled(false); }

    GpuFramework& gpuFramework() const { return static_cast<GpuFramework&>(Base::framework()); }
    const Ref<GuiElement>& element() const { return _element; }
    Ref<Object> nativePart() const override { return _element; }
    UIPoint localToGlobal(const UIPoint& local) const override {
        return {_element->worldLeft() + local.x, _element->worldTop() + local.y};
    }

    /// Only the layout above hears of it: a row or a column closes up, or makes room.
    void setVisible(bool visible) override {
        if (visible == _element->isVisible()) return;
        _element->setVisible(visible);
        if (UILayout* layout = UILayout::around(*this)) layout->markDirty();
    }
    bool visible() const override { return _element->isVisible(); }
    void setBatchBreak(bool breaks) override { _element->setBatchBreak(breaks); }
    bool batchBreak() const override { return _element->isBatchBreak(); }
    void setFilters(const Value::List& filters) override {
        Base::setFilters(filters);
        updateFilter();
    }

    void setNativeX(double x) override { _element->setAnchorX(x); }
    void setNativeY(double y) override { _element->setAnchorY(y); }
    void setNativeAlpha(double alpha) override { _element->setAlpha(alpha); }
    void setNativeColor(int color) override {
        const Tint tint = Tint::of(color);
        _element->setTint(tint.red, tint.green, tint.blue);
    }

protected:
    /// The filters or the skin have changed.
    virtual void updateFilter() { applyFilter(_element->skin(), this->filters()); }

    void onDispose() override {
        _element->dispose();
        Base::onDispose();
    }

private:
    Ref<GuiElement> _element = make<GuiElement>();
};

/// The base of the controls that hold no others.
class GpuUIControl : public GpuControl<UIControl> {
public:
    using GpuControl::GpuControl;
    void setNativeWidth(double) override {}
    void setNativeHeight(double) override {}
};

/// How a picture fills one side of a control: a larger control stretches it, or its middle where it is sliced; in a
/// smaller one it shrinks as a whole.
struct PictureFit {
    PictureFit(double length, double picture, bool usesPivot);

    double scale = 1;      ///< of the skin
    double preferred = 0;  ///< by the element
};

}  // namespace brinvale
