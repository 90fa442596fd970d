/*
 * Ties a control to one object of the display list by passing on place, alpha, visibility and
 * filters. Base is the control class to extend, so containers and plain controls share this code.
 * The object belongs to the control and is disposed with it.
 */
#pragma once

#include "engine/display/DisplayObject.h"
#include "ui/base/UIControl.h"
#include "ui/display/DisplayFramework.h"

namespace brinvale {

/// What every control of this back-end has in common: an object of the display list, which follows the control.
template <class Base>
class DisplayControl : public Base {
public:
    // The object must not be null, as the methods use it without a check.
    DisplayControl(DisplayFramework& framework, Ref<DisplayObject> object)
        : Base(framework), _object(std::move(object)) {}

    Ref<Object> nativePart() const override { return _object; }
    UIPoint localToGlobal(const UIPoint& local) const override {
        const Point place = _object->toStage(local);
        // The stage counts device pixels: at a scale of 2, a stage x of 200 is 100 here.
        const double scale = Base::framework().deviceScale();
        return {place.x / scale, place.y / scale};
    }

    void setNativeX(double x) override { _object->setX(x); }
    void setNativeY(double y) override { _object->setY(y); }
    void setNativeAlpha(double alpha) override { _object->setAlpha(alpha); }
    void setNativeVisible(bool visible) override { _object->setVisible(visible); }
    void setFilters(const Value::List& filters) override {
        // The base goes first, since updateFilters() reads the list back through filters().
        Base::setFilters(filters);
        updateFilters();
    }

protected:
    DisplayObject& object() const { return *_object; }
    virtual void updateFilters() { applyFilters(*_object, this->filters()); }

    void onDispose() override {
        // The object outlives the base's cleanup, which may still need it.
        Base::onDispose();
        _object->dispose();
    }

private:
    Ref<DisplayObject> _object;
};

/// The base of the controls that hold no others.
class DisplayUIControl : public DisplayControl<UIControl> {
public:
    using DisplayControl::DisplayControl;
    void setNativeWidth(double width) override { object().setWidth(width); }
    void setNativeHeight(double height) override { object().setHeight(height); }
};

}  // namespace brinvale
