// The part of UIControl that shows its tooltip.

#include "base/Numbers.h"
#include "platform/Platform.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UIGroup.h"
#include "ui/base/UIHitZone.h"

namespace brinvale {

void UIControl::setTooltip(const Ref<IBaseControl>& tooltip) {
    if (tooltip == _tooltip) return;
    // Closes the old tooltip and takes its listeners off first, while _tooltip still names it.
    leaveTooltip();
    _tooltip = tooltip;
    if (!tooltip) return;

    // A zone made just for the tooltip has to take over the enabled state, or a disabled control
    // would start to react to the pointer.
    if (!_hitZone) interaction().setPaused(!_enabled);
    if (_framework->upEqualsOut()) {
        interaction().onMouseDown().add(on<&UIControl::onTooltipPress>(this));
    } else {
        interaction().onMouseOver().add(on<&UIControl::onTooltipHover>(this));
        interaction().onMouseOut().add(on<&UIControl::onTooltipHover>(this));
    }
}

/// The tooltip itself ends with the last control that uses it.
void UIControl::leaveTooltip() {
    if (!_tooltip) return;
    cancelTooltipTimer();
    // Closing needs _tooltip to remove it from the layer, so the reference is dropped only
    // afterwards.
    closeTooltip();
    _tooltip = nullptr;
    if (!_hitZone) return;
    if (_framework->upEqualsOut()) {
        _hitZone->onMouseDown().remove(on<&UIControl::onTooltipPress>(this));
    } else {
        _hitZone->onMouseOver().remove(on<&UIControl::onTooltipHover>(this));
        _hitZone->onMouseOut().remove(on<&UIControl::onTooltipHover>(this));
    }
}

void UIControl::showTooltip(bool persistent) {
    cancelTooltipTimer();
    // Set even if the tooltip is already showing, so a second call can make it persistent or end
    // that.
    _tooltipPersistent = persistent;
    openTooltip();
}

void UIControl::hideTooltip() {
    cancelTooltipTimer();
    closeTooltip();
}

void UIControl::toggleTooltip(bool persistent) {
    if (tooltipShown())
        hideTooltip();
    else
        showTooltip(persistent);
}

bool UIControl::tooltipShown() const {
    const auto& layer = _framework->tooltipLayer();
    // Asks the layer and not _tooltipOpen, because another control that shares the tooltip may be
    // showing it.
    return _tooltip && layer && layer->getChildIndex(_tooltip.get()) >= 0;
}

void UIControl::onTooltipHover() {
    // Serves both over and out. A pointer that leaves before the delay has passed cancels the
    // timer, and nothing opens.
    cancelTooltipTimer();
    if (!_hitZone->mouseOver()) {
        if (!_tooltipPersistent) closeTooltip();
    } else if (_tooltipDelay > 0) {
        _tooltipTimer = platform().timers().after(_tooltipDelay, on<&UIControl::openTooltip>(this));
    } else {
        openTooltip();
    }
}

void UIControl::onTooltipPress() {
    if (tooltipShown()) return;
    openTooltip();
    // The press that opens it is still to be told to everybody.
    _tooltipTimer = platform().timers().after(1, on<&UIControl::onNextPressClosesTooltip>(this));
}

void UIControl::onNextPressClosesTooltip() {
    _framework->onMouseDown().addOnce(on<&UIControl::onPressAfterTooltip>(this));
}

void UIControl::onPressAfterTooltip() {
    if (!_tooltipPersistent) closeTooltip();
}

void UIControl::openTooltip() {
    const auto& layer = _framework->tooltipLayer();
    if (!_tooltip || !layer || tooltipShown()) return;
    _tooltipOpen = true;
    // Placed before it joins the layer, so it does not show up at its old place first; after that
    // it follows the control's moves.
    placeTooltip();
    layer->addChild(_tooltip);
    onMoved().add(on<&UIControl::placeTooltip>(this));
}

void UIControl::closeTooltip() {
    _tooltipPersistent = false;
    if (!_tooltipOpen) return;
    // Cleared before the removal, so a call that comes back here meanwhile returns at once. A
    // control that did not open the tooltip never gets this far and leaves it to the one that did.
    _tooltipOpen = false;
    if (const auto& layer = _framework->tooltipLayer()) layer->removeChild(_tooltip);
    onMoved().remove(on<&UIControl::placeTooltip>(this));
    _framework->onMouseDown().remove(on<&UIControl::onPressAfterTooltip>(this));
}

void UIControl::cancelTooltipTimer() {
    // Zero stands for no waiting timer.
    if (_tooltipTimer) platform().timers().cancel(std::exchange(_tooltipTimer, 0));
}

void UIControl::placeTooltip() {
    if (!_tooltip) return;  // an earlier listener has taken it away
    const double wide = _tooltip->width(), high = _tooltip->height();
    const double sideGap = roundHalfUp(_tooltipOffset * _layerWidth / 100);
    const double gap = roundHalfUp(_tooltipOffset * _layerHeight / 100);
    const double centreX = roundHalfUp((width() - wide) / 2), centreY = roundHalfUp((height() - high) / 2);

    // Worked out in the control's own coordinates, with top as the fallback. A tooltip of 60 by 30
    // over a control 100 wide, with an offset of 2 in a layer 600 high, goes to x 20 and y -42.
    UIPoint place{centreX, -high - gap};
    if (_tooltipPosition == TOOLTIP_POSITION_BOTTOM) place = {centreX, height() + gap};
    if (_tooltipPosition == TOOLTIP_POSITION_LEFT) place = {-wide - sideGap, centreY};
    if (_tooltipPosition == TOOLTIP_POSITION_RIGHT) place = {width() + sideGap, centreY};

    place = localToGlobal(place);
    _tooltip->setX(place.x);
    _tooltip->setY(place.y);
}

}  // namespace brinvale
