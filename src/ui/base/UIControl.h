#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "base/ClassTable.h"
#include "ui/base/Behaviours.h"
#include "ui/base/UIControlTransform.h"

namespace brinvale {

class UIFramework;
class UIHitZone;

/// The base of every control.
///
/// Each of x, y, width and height is kept at three priorities: what the control measures for itself, what a layout
/// gives it, and what a description or the game has fixed. The highest one that has been written holds. From there the
/// value runs down the transform chain, where scale and animations come in, to the final rectangle; only what has
/// changed there reaches the native part and the listeners.
class UIControl : public Object, public virtual IBaseControl, public IHaveInternalState {
public:
    enum Bound { X, Y, WIDTH, HEIGHT };
    enum Priority { PRIORITY_MEASURED, PRIORITY_LAYOUT, PRIORITY_FIXED };

    static constexpr const char* ENABLED = "enabled";
    static constexpr const char* DISABLED = "disabled";
    static constexpr const char* UNSELECTED = "unselected";
    static constexpr const char* SELECTED = "selected";
    static constexpr const char* MOUSE_OUT = "mouseOut";
    static constexpr const char* MOUSE_OVER = "mouseOver";
    /// Whether a description's state is one that controls set by themselves: disabled, selected or mouseOver.
    static bool isInternalState(std::string_view name);

    static constexpr const char* TOOLTIP_POSITION_AUTO = "auto";
    static constexpr const char* TOOLTIP_POSITION_LEFT = "left";
    static constexpr const char* TOOLTIP_POSITION_TOP = "top";
    static constexpr const char* TOOLTIP_POSITION_RIGHT = "right";
    static constexpr const char* TOOLTIP_POSITION_BOTTOM = "bottom";

    explicit UIControl(UIFramework& framework);
    UIFramework& framework() const { return *_framework; }

    const std::string& id() const override { return _id; }
    void setId(const std::string& id) override { _id = id; }
    int hashCode() const override { return _hashCode; }
    Ref<ICanHaveChildren> parent() const override { return _parent.lock(); }
    void setParent(const Ref<ICanHaveChildren>& parent) override { _parent = parent; }
    void dispose() override { Object::dispose(); }
    bool isDisposed() const override { return Object::isDisposed(); }

    // Place and size

    double x() const override { return _finalRect.bounds().x; }
    double y() const override { return _finalRect.bounds().y; }
    double width() const override { return _finalRect.bounds().width; }
    double height() const override { return _finalRect.bounds().height; }
    void setX(double x) override { fix(X, x); }
    void setY(double y) override { fix(Y, y); }
    void setWidth(double width) override { fix(WIDTH, width); }
    void setHeight(double height) override { fix(HEIGHT, height); }
    void setMeasuredWidth(double width) { setBound(width, WIDTH, PRIORITY_MEASURED); }
    void setMeasuredHeight(double height) { setBound(height, HEIGHT, PRIORITY_MEASURED); }
    void setLayoutX(double x) { setBound(x, X, PRIORITY_LAYOUT); }
    void setLayoutY(double y) { setBound(y, Y, PRIORITY_LAYOUT); }
    virtual void setLayoutWidth(double width) { setBound(width, WIDTH, PRIORITY_LAYOUT); }
    virtual void setLayoutHeight(double height) { setBound(height, HEIGHT, PRIORITY_LAYOUT); }

    /// Writes a bound at a priority. One that would hold may not be not-a-number.
    void setBound(double value, Bound bound, Priority priority);
    /// The priority that holds, and its value before scale and animations.
    Priority boundPriority(Bound bound) const { return static_cast<Priority>(_priorities[bound]); }
    double getBound(Bound bound) const { return _bounds[_priorities[bound]][bound]; }

    const Ref<UILayoutData>& layoutData() const override { return _layoutData; }
    void setLayoutData(const Ref<UILayoutData>& data) override;
    void setLayerBounds(double width, double height) override;
    double layerWidth() const { return _layerWidth; }
    double layerHeight() const { return _layerHeight; }

    double scaleX() const override { return _scaleX; }
    void setScaleX(double scale) override;
    double scaleY() const override { return _scaleY; }
    void setScaleY(double scale) override;
    /// What the groups above scale by; they share it with their children.
    virtual const Ref<UIFloat>& upScaleX() const { return _upScaleX; }
    virtual void setUpScaleX(const Ref<UIFloat>& scale);
    virtual const Ref<UIFloat>& upScaleY() const { return _upScaleY; }
    virtual void setUpScaleY(const Ref<UIFloat>& scale);

    const Ref<UIAnimationData>& animationData() override;
    /// Where the animation data comes in.
    UIControlTransform& animationTransform() { return _animationTransform; }

    // Looks

    double rotation() const override { return _layoutTransform.rotation(); }
    void setRotation(double rotation) override { _layoutTransform.setRotation(rotation); }
    double alpha() const override { return _layoutTransform.alpha(); }
    void setAlpha(double alpha) override { _layoutTransform.setAlpha(alpha); }
    int color() const override { return _layoutTransform.color(); }
    void setColor(int color) override { _layoutTransform.setColor(color); }
    bool visible() const override { return _visible; }
    void setVisible(bool visible) override;
    bool includeInLayout() const override { return visible(); }
    const Value::List& filters() const override { return _filters; }
    void setFilters(const Value::List& filters) override { _filters = filters; }
    bool batchBreak() const override { return _batchBreak; }
    void setBatchBreak(bool breaks) override { _batchBreak = breaks; }

    // What a back-end does with the results. Each is called only when its value has changed.

    virtual void setNativeX(double x) = 0;
    virtual void setNativeY(double y) = 0;
    virtual void setNativeWidth(double width) = 0;
    virtual void setNativeHeight(double height) = 0;
    virtual void setNativeRotation(double) {}
    virtual void setNativeAlpha(double) {}
    virtual void setNativeColor(int) {}
    virtual void setNativeVisible(bool) {}

    // Input and states

    bool enabled() const override { return _enabled; }
    void setEnabled(bool enabled) override;
    /// The control's hit zone, made when somebody first asks for it.
    UIHitZone& interaction();
    bool hasInteraction() const { return _hitZone != nullptr; }
    const Ref<UIStateMachine>& internalState() const { return _internalState; }
    void setInternalState(const Ref<UIStateMachine>& machine) override;
    const Ref<TweenData>& tweenData() const override { return _tweenData; }
    void setTweenData(const Ref<TweenData>& data) override;

    // Signals

    UISignal<IBaseControl&>& onLeftBoundMoved() override { return signal(_leftBoundMoved); }
    UISignal<IBaseControl&>& onTopBoundMoved() override { return signal(_topBoundMoved); }
    UISignal<IBaseControl&>& onRightBoundMoved() override { return signal(_rightBoundMoved); }
    UISignal<IBaseControl&>& onBottomBoundMoved() override { return signal(_bottomBoundMoved); }
    UISignal<IBaseControl&>& onMoved() override { return signal(_moved); }
    UISignal<IBaseControl&>& onResized() override { return signal(_resized); }
    /// Tells all six, for those who follow the control's place.
    void notifyLayoutObservers();

    // Tooltip

    const Ref<IBaseControl>& tooltip() const override { return _tooltip; }
    /// Shown beside the control while the pointer rests on it; on touch screens from a press until the next one.
    void setTooltip(const Ref<IBaseControl>& tooltip) override;
    /// The side on which it appears; anything else means "top".
    const std::string& tooltipPosition() const override { return _tooltipPosition; }
    void setTooltipPosition(const std::string& position) override { _tooltipPosition = position; }
    /// Milliseconds until it appears under a resting pointer.
    int tooltipDelay() const override { return _tooltipDelay; }
    void setTooltipDelay(int ms) override { _tooltipDelay = ms; }
    /// The gap, in percent of the layer's size.
    double tooltipOffset() const override { return _tooltipOffset; }
    void setTooltipOffset(double percent) override { _tooltipOffset = percent; }
    /// A persistent tooltip stays until hideTooltip() or toggleTooltip().
    void showTooltip(bool persistent = false) override;
    void hideTooltip() override;
    void toggleTooltip(bool persistent = false);
    bool tooltipShown() const;

    /// One line for people who look for faults: the place, and what the layout data says.
    std::string describeLayout() const;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    /// Back-ends and composite controls let go of their own parts first.
    void onDispose() override;

    /// The control's or the groups' scale has changed.
    virtual void onScaleXUpdated();
    virtual void onScaleYUpdated();
    /// Passes the enabled state to the hit zone and the state machine.
    virtual void updateEnabled();
    /// For controls whose pointer input comes from one of their parts.
    void setInteraction(Ref<UIHitZone> zone) { _hitZone = std::move(zone); }
    /// Tells whoever gives the control a place that it has come or gone.
    void tellVisibility();

private:
    friend class UIControlFinalRect;
    using ControlSignal = UISignal1<IBaseControl&>;

    // The final rectangle has changed.
    void onFinalX();
    void onFinalY();
    void onFinalWidth();
    void onFinalHeight();

    void fix(Bound bound, double value);
    void applyBound(Bound bound, double value);

    // Anchored layout: UIControlLayout.cpp
    struct AnchorWatch {
        Weak<IBaseControl> anchor;
        UISignal<IBaseControl&>& (IBaseControl::*edge)();
    };
    void updateHorizontalBounds();
    void updateVerticalBounds();
    void onLayoutDataUpdated();
    void onAnchorResized(IBaseControl& anchor);
    void watchAnchors();
    void leaveLayoutData();

    // Tooltips: UIControlTooltip.cpp
    void onTooltipHover();
    void onTooltipPress();
    void onNextPressClosesTooltip();
    void onPressAfterTooltip();
    void openTooltip();
    void closeTooltip();
    void cancelTooltipTimer();
    void placeTooltip();
    void leaveTooltip();

    void trackPointer();
    void onPointerState();

    static ControlSignal& signal(std::unique_ptr<ControlSignal>& signal) {
        if (!signal) signal = std::make_unique<ControlSignal>();
        return *signal;
    }
    void tell(const std::unique_ptr<ControlSignal>& signal) {
        if (signal) signal->dispatch(*this);
    }

    Ref<UIFramework> _framework;
    std::string _id;
    int _hashCode;
    Weak<ICanHaveChildren> _parent;

    std::array<std::array<double, 4>, 3> _bounds{};
    std::array<std::uint8_t, 4> _priorities{};
    UIControlTransform _layoutTransform;
    UIControlTransform _animationTransform;
    UIControlFinalRect _finalRect{*this};
    Ref<UIAnimationData> _animationData;
    double _scaleX = 1, _scaleY = 1;
    Ref<UIFloat> _upScaleX = UIFloat::identity(), _upScaleY = UIFloat::identity();

    double _layerWidth = 0, _layerHeight = 0;
    Ref<UILayoutData> _layoutData;
    std::vector<AnchorWatch> _anchors;
    int _layoutDepth = 0;

    Value::List _filters;
    bool _visible = true;
    bool _enabled = true;
    bool _batchBreak = false;

    Ref<UIHitZone> _hitZone;
    Ref<UIStateMachine> _internalState;
    Ref<TweenData> _tweenData;
    std::unique_ptr<ControlSignal> _leftBoundMoved, _topBoundMoved, _rightBoundMoved, _bottomBoundMoved, _moved,
        _resized;

    Ref<IBaseControl> _tooltip;
    std::string _tooltipPosition = TOOLTIP_POSITION_AUTO;
    int _tooltipDelay = 0;
    double _tooltipOffset = 0;
    int _tooltipTimer = 0;
    bool _tooltipOpen = false;  // by this control; clones share one tooltip
    bool _tooltipPersistent = false;
};

}  // namespace brinvale
