#pragma once

#include <string>

#include "base/Signal.h"
#include "base/Value.h"
#include "ui/base/UIValues.h"

namespace brinvale {

class ICanHaveChildren;
class TweenData;
class UIAnimationData;
class UILayoutData;

/// Every element of the UI, as the rest of the system sees it. Positions and sizes are in UI units. What each member
/// does is told in UIControl, which all controls derive from.
class IBaseControl {
public:
    virtual ~IBaseControl() = default;

    virtual const std::string& id() const = 0;
    virtual void setId(const std::string& id) = 0;

    /// The final place, animations and scale included. Setting one fixes it; not-a-number lets go of it again.
    virtual double x() const = 0;
    virtual void setX(double x) = 0;
    virtual double y() const = 0;
    virtual void setY(double y) = 0;
    virtual double width() const = 0;
    virtual void setWidth(double width) = 0;
    virtual double height() const = 0;
    virtual void setHeight(double height) = 0;

    virtual double scaleX() const = 0;
    virtual void setScaleX(double scale) = 0;
    virtual double scaleY() const = 0;
    virtual void setScaleY(double scale) = 0;
    /// Degrees.
    virtual double rotation() const = 0;
    virtual void setRotation(double rotation) = 0;
    virtual double alpha() const = 0;
    virtual void setAlpha(double alpha) = 0;
    /// Tints the control: 0xRRGGBB.
    virtual int color() const = 0;
    virtual void setColor(int color) = 0;
    virtual bool visible() const = 0;
    virtual void setVisible(bool visible) = 0;
    /// Whether group layouts give it a place.
    virtual bool includeInLayout() const = 0;
    virtual bool enabled() const = 0;
    virtual void setEnabled(bool enabled) = 0;
    virtual const Value::List& filters() const = 0;
    virtual void setFilters(const Value::List& filters) = 0;
    /// Asks the back-end to draw what came before on its own.
    virtual bool batchBreak() const = 0;
    virtual void setBatchBreak(bool breaks) = 0;

    virtual const Ref<UILayoutData>& layoutData() const = 0;
    virtual void setLayoutData(const Ref<UILayoutData>& data) = 0;
    /// The size of the area that the layout data refers to; containers tell it.
    virtual void setLayerBounds(double width, double height) = 0;
    virtual const Ref<TweenData>& tweenData() const = 0;
    virtual void setTweenData(const Ref<TweenData>& data) = 0;
    virtual const Ref<UIAnimationData>& animationData() = 0;

    virtual Ref<ICanHaveChildren> parent() const = 0;
    virtual void setParent(const Ref<ICanHaveChildren>& parent) = 0;
    virtual Ref<Object> nativePart() const = 0;
    /// Tells controls apart in lists of numbers.
    virtual int hashCode() const = 0;
    /// From the control's own coordinates to those of the stage, in UI units.
    virtual UIPoint localToGlobal(const UIPoint& local) const = 0;

    /// Told with the control, after it has changed.
    virtual UISignal<IBaseControl&>& onLeftBoundMoved() = 0;
    virtual UISignal<IBaseControl&>& onTopBoundMoved() = 0;
    virtual UISignal<IBaseControl&>& onRightBoundMoved() = 0;
    virtual UISignal<IBaseControl&>& onBottomBoundMoved() = 0;
    virtual UISignal<IBaseControl&>& onMoved() = 0;
    virtual UISignal<IBaseControl&>& onResized() = 0;

    virtual const Ref<IBaseControl>& tooltip() const = 0;
    virtual void setTooltip(const Ref<IBaseControl>& tooltip) = 0;
    virtual const std::string& tooltipPosition() const = 0;
    virtual void setTooltipPosition(const std::string& position) = 0;
    virtual int tooltipDelay() const = 0;
    virtual void setTooltipDelay(int ms) = 0;
    virtual double tooltipOffset() const = 0;
    virtual void setTooltipOffset(double percent) = 0;
    virtual void showTooltip(bool persistent = false) = 0;
    virtual void hideTooltip() = 0;

    virtual void dispose() = 0;
    virtual bool isDisposed() const = 0;
};

}  // namespace brinvale
