/*
 * Holds a control's place, size, scale, visibility and states, and tells its observers when they
 * change the layout. A bound goes through setBound, which chooses by priority, into the layout
 * transform, then the animation transform and at the end the final rectangle; the onFinal methods
 * tell the observers and update the axis. The hit zone and the animation data are made only when
 * asked for, so code that merely updates or disposes of the hit zone tests for null first. The
 * state machine and the tween data both depend on that hit zone.
 */
#include "ui/base/UIControl.h"

#include <cmath>

#include "base/ProcessState.h"
#include "ui/base/TweenData.h"
#include "ui/base/UIAnimationData.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UIHitZone.h"
#include "ui/base/UIStateMachine.h"
#include "ui/base/layout/UILayout.h"
#include "ui/base/layout/UILayoutData.h"

namespace brinvale {

namespace {

// The counter is kept in ProcessState and starts at 0, so controls are numbered in the order they
// are made.
struct HashCodes {
    int next = 0;
};

}  // namespace

UIControl::UIControl(UIFramework& framework)
    : _framework(refOf(&framework)), _hashCode(ProcessState::of<HashCodes>().next++) {
    // Animation comes behind layout, so an animated shift is added to the control's place and
    // isn't written into _bounds.
    _layoutTransform.setChild(_animationTransform);
    _animationTransform.setChild(_finalRect);
}

// ENABLED and MOUSE_OUT, which this class also sets, aren't compared here, so they get false.
bool UIControl::isInternalState(std::string_view name) {
    return name == DISABLED || name == MOUSE_OVER || name == SELECTED;
}

// The tween data goes first, which stops a running tween from moving a control that is being taken
// apart. The layout is looked up while the control still has its parent, and the signals are
// emptied only after removeChild.
void UIControl::onDispose() {
    if (_tweenData) _tweenData->dispose();
    if (_hitZone) _hitZone->dispose();
    leaveTooltip();
    if (UILayout* layout = UILayout::around(*this)) layout->markDirty();
    if (const auto group = parent()) group->removeChild(refOf(this));
    for (const auto& signal :
         {&_leftBoundMoved, &_topBoundMoved, &_rightBoundMoved, &_bottomBoundMoved, &_moved, &_resized})
        if (*signal) (*signal)->removeAll();
    leaveLayoutData();
    // What the control's own states set would reach it through its view for as long as the view lives.
    if (_internalState) _internalState->dispose();
}

// Place and size

void UIControl::setBound(double value, Bound bound, Priority priority) {
    // An equal or higher priority takes over. With X fixed at 100, a value of 40 with a lower
    // priority is only kept in its own row, and 100 stays in force.
    if (priority < _priorities[bound]) {
        _bounds[priority][bound] = value;  // comes into force when the higher one is released
        return;
    }
    _bounds[priority][bound] = checkedBound(value);
    _priorities[bound] = priority;
    applyBound(bound, value);
}

// NaN releases the bound instead of setting it: its priority drops to PRIORITY_MEASURED, so
// setBound again takes values of that priority or above, and the bounds of that axis are updated.
void UIControl::fix(Bound bound, double value) {
    if (!std::isnan(value)) return setBound(value, bound, PRIORITY_FIXED);
    _priorities[bound] = PRIORITY_MEASURED;
    if (bound == X || bound == WIDTH)
        updateHorizontalBounds();
    else
        updateVerticalBounds();
}

// Enters at the head of the transform chain, so what the animation adds comes on top of this
// value.
void UIControl::applyBound(Bound bound, double value) {
    switch (bound) {
        case X:
            return _layoutTransform.setX(value);
        case Y:
            return _layoutTransform.setY(value);
        case WIDTH:
            return _layoutTransform.setWidth(value);
        case HEIGHT:
            return _layoutTransform.setHeight(value);
    }
}

// A shift moves both edges: with a width of 50, x going from 10 to 20 takes the right edge from 60
// to 70.
void UIControl::onFinalX() {
    tell(_leftBoundMoved);
    tell(_rightBoundMoved);
    tell(_moved);
    updateHorizontalBounds();
}

// The left edge stays where it is when the width changes, so it isn't told.
void UIControl::onFinalWidth() {
    tell(_rightBoundMoved);
    tell(_resized);
    updateHorizontalBounds();
}

void UIControl::onFinalY() {
    tell(_topBoundMoved);
    tell(_bottomBoundMoved);
    tell(_moved);
    updateVerticalBounds();
}

void UIControl::onFinalHeight() {
    tell(_bottomBoundMoved);
    tell(_resized);
    updateVerticalBounds();
}

// Tells everything without asking what moved, for changes that no bound shows, such as visibility.
void UIControl::notifyLayoutObservers() {
    tell(_leftBoundMoved);
    tell(_rightBoundMoved);
    tell(_topBoundMoved);
    tell(_bottomBoundMoved);
    tell(_moved);
    tell(_resized);
}

void UIControl::setScaleX(double scale) {
    if (scale == _scaleX) return;
    _scaleX = checkedBound(scale);
    onScaleXUpdated();
}

void UIControl::setScaleY(double scale) {
    if (scale == _scaleY) return;
    _scaleY = checkedBound(scale);
    onScaleYUpdated();
}

// Null becomes the identity, so that onScaleXUpdated can read the value without a test. The old
// factor isn't compared: each call applies the scale again.
void UIControl::setUpScaleX(const Ref<UIFloat>& scale) {
    _upScaleX = scale ? scale : UIFloat::identity();
    onScaleXUpdated();
}

void UIControl::setUpScaleY(const Ref<UIFloat>& scale) {
    _upScaleY = scale ? scale : UIFloat::identity();
    onScaleYUpdated();
}

// The two factors multiply: a scaleX of 2 with an upScaleX of 0.5 gives 1.
void UIControl::onScaleXUpdated() { _layoutTransform.setScaleX(_scaleX * _upScaleX->value); }
void UIControl::onScaleYUpdated() { _layoutTransform.setScaleY(_scaleY * _upScaleY->value); }

// Made at the first call and given its target before anyone can set a value, since values set
// without a target don't reach the control. The data refers back weakly, so the two don't keep
// each other alive.
const Ref<UIAnimationData>& UIControl::animationData() {
    if (!_animationData) {
        _animationData = make<UIAnimationData>();
        _animationData->setTarget(refOf(this));
    }
    return _animationData;
}

void UIControl::setVisible(bool visible) {
    if (visible == _visible) return;
    _visible = visible;
    // The native part changes before the observers are told, so those who look find the new state.
    setNativeVisible(visible);
    tellVisibility();
}

// Hiding changes no bound, so the signals have to be sent by hand: all six with layout data,
// otherwise just _resized.
void UIControl::tellVisibility() {
    if (_layoutData)
        notifyLayoutObservers();
    else
        tell(_resized);
}

// Input and states

void UIControl::setEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    updateEnabled();
}

// Tests the hit zone instead of calling interaction, which would make one for a control that has
// had none so far.
void UIControl::updateEnabled() {
    if (_hitZone) _hitZone->setPaused(!_enabled);
    if (_internalState) _internalState->setState(_enabled ? ENABLED : DISABLED);
}

UIHitZone& UIControl::interaction() {
    if (!_hitZone) _hitZone = _framework->createInteraction(*this);
    return *_hitZone;
}

// The control takes charge of the machine: it disposes of it when another one, or null, takes its
// place, and when the control itself goes.
void UIControl::setInternalState(const Ref<UIStateMachine>& machine) {
    if (machine == _internalState) return;
    if (_internalState) _internalState->dispose();
    _internalState = machine;
    if (!machine) return;

    // While the machine has no interaction, no hit zone is made for its sake; trackPointer waits
    // until interactionObservers calls it.
    if (machine->interaction())
        trackPointer();
    else
        machine->interactionObservers().add(on<&UIControl::trackPointer>(this));
    // setEnabled tells the machine only about changes, so a new one has to be given the present
    // state here.
    machine->setState(_enabled ? ENABLED : DISABLED);
}

void UIControl::trackPointer() {
    interaction().onMouseOver().add(on<&UIControl::onPointerState>(this));
    interaction().onMouseOut().add(on<&UIControl::onPointerState>(this));
    // Catches a pointer that is over the control already and so sends no new signal.
    onPointerState();
}

// The listeners stay on the hit zone after the machine is taken away, hence the test. _hitZone
// needs none, because trackPointer has made it by then.
void UIControl::onPointerState() {
    if (_internalState) _internalState->setState(_hitZone->mouseOver() ? MOUSE_OVER : MOUSE_OUT);
}

// The old data rests before the new is bound, so its offsets are cleared before the new START
// moves the same animation data. Setting data that is already bound changes nothing, since
// setTarget returns early. When the framework has such animations switched off, the data is kept
// but not bound.
void UIControl::setTweenData(const Ref<TweenData>& data) {
    const auto before = std::exchange(_tweenData, data);
    if (before && before != data) before->rest();  // a state may bring it back
    if (data && data->enabled()) data->setTarget(refOf(this));
}

// The final names read the same getters as x, y, width and height. Reading animationData through
// the table makes the object if need be, just as a direct call does.
const ClassTable& UIControl::classTable() {
    static const ClassTable table =
        ClassTable::of<UIControl>("UIControl", Object::classTable())
            .property("id", "String", &UIControl::id, &UIControl::setId)
            .property("x", "Float", &UIControl::x, &UIControl::setX)
            .property("y", "Float", &UIControl::y, &UIControl::setY)
            .property("width", "Float", &UIControl::width, &UIControl::setWidth)
            .property("height", "Float", &UIControl::height, &UIControl::setHeight)
            .writeOnly("measuredWidth", "Float", &UIControl::setMeasuredWidth)
            .writeOnly("measuredHeight", "Float", &UIControl::setMeasuredHeight)
            .writeOnly("layoutX", "Float", &UIControl::setLayoutX)
            .writeOnly("layoutY", "Float", &UIControl::setLayoutY)
            .writeOnly("layoutWidth", "Float", &UIControl::setLayoutWidth)
            .writeOnly("layoutHeight", "Float", &UIControl::setLayoutHeight)
            .readOnly("finalX", "Float", &UIControl::x)
            .readOnly("finalY", "Float", &UIControl::y)
            .readOnly("finalWidth", "Float", &UIControl::width)
            .readOnly("finalHeight", "Float", &UIControl::height)
            .writeOnly("nativeX", "Float", &UIControl::setNativeX)
            .writeOnly("nativeY", "Float", &UIControl::setNativeY)
            .writeOnly("nativeWidth", "Float", &UIControl::setNativeWidth)
            .writeOnly("nativeHeight", "Float", &UIControl::setNativeHeight)
            .writeOnly("nativeRotation", "Float", &UIControl::setNativeRotation)
            .writeOnly("nativeAlpha", "Float", &UIControl::setNativeAlpha)
            .writeOnly("nativeColor", "Int", &UIControl::setNativeColor)
            .property("layoutData", "UILayoutData", &UIControl::layoutData, &UIControl::setLayoutData)
            .property("scaleX", "Float", &UIControl::scaleX, &UIControl::setScaleX)
            .property("scaleY", "Float", &UIControl::scaleY, &UIControl::setScaleY)
            .property("upScaleX", "UIFloat", &UIControl::upScaleX, &UIControl::setUpScaleX)
            .property("upScaleY", "UIFloat", &UIControl::upScaleY, &UIControl::setUpScaleY)
            .property("rotation", "Float", &UIControl::rotation, &UIControl::setRotation)
            .property("alpha", "Float", &UIControl::alpha, &UIControl::setAlpha)
            .property("color", "Int", &UIControl::color, &UIControl::setColor)
            .property("visible", "Bool", &UIControl::visible, &UIControl::setVisible)
            .property("enabled", "Bool", &UIControl::enabled, &UIControl::setEnabled)
            .property("filters", "Array<Dynamic>", &UIControl::filters, &UIControl::setFilters)
            .property("batchBreak", "Bool", &UIControl::batchBreak, &UIControl::setBatchBreak)
            .readOnly("animationData", "UIAnimationData", &UIControl::animationData)
            .property("internalState", "UIStateMachine", &UIControl::internalState, &UIControl::setInternalState)
            .property("tweenData", "TweenData", &UIControl::tweenData, &UIControl::setTweenData)
            .property("parent", "ICanHaveChildren", &UIControl::parent, &UIControl::setParent)
            .property("tooltip", "IBaseControl", &UIControl::tooltip, &UIControl::setTooltip)
            .property("tooltipPosition", "String", &UIControl::tooltipPosition, &UIControl::setTooltipPosition)
            .property("tooltipDelay", "Int", &UIControl::tooltipDelay, &UIControl::setTooltipDelay)
            .property("tooltipOffset", "Float", &UIControl::tooltipOffset, &UIControl::setTooltipOffset);
    return table;
}

}  // namespace brinvale
