/*
 * Sizes and places one image inside a group so that it covers the share of the bar that the value
 * has reached between the limits. The setters, a resize of the container and the frame listener
 * lead to showValue(), which does nothing until the first fill skin has made the image. During an
 * animation the stored value is already the target, and each frame shows a value between the start
 * and that target. The start and end times double as the flag: the bar is animating while they
 * differ.
 */
#include "ui/controls/ProgressBar.h"

#include <algorithm>

#include "base/Numbers.h"
#include "platform/Platform.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

void ProgressBar::init() {
    GroupUIControl::init();
    container()->onResized().add(on<&ProgressBar::fit>(this));
}

void ProgressBar::onDispose() {
    _valueChanged.removeAll();
    endAnimation();
    GroupUIControl::onDispose();
}

void ProgressBar::setFillSkin(const Ref<UITexture>& skin) {
    if (skin == _fillSkin) return;
    _fillSkin = skin;
    // The image is made once and kept. Taking the skin away later only clears the image's skin and
    // leaves the measured size as it was.
    if (skin && !_fill) {
        _fill = framework().createImage();
        container()->addChild(_fill);
    }
    if (_fill) _fill->setSkin(skin);
    if (!skin) return;
    setMeasuredWidth(skin->width());
    setMeasuredHeight(skin->height());
    showValue(_value);
}

void ProgressBar::showValue(double value) {
    if (!_fill) return;
    // With limits 0 and 100, a value of 25 gives 0.25, and 130 is cut to 100 and gives 1.
    // Comparing the limits first keeps equal ones from dividing by zero.
    const double share = _max > _min ? (std::min(NumberUtils::maxFast(value, _min), _max) - _min) / (_max - _min) : 1;
    const bool isRow = _orientation == HORIZONTAL;
    const double fillWidth = isRow ? roundHalfUp(width() * share) : width();
    const double fillHeight = isRow ? height() : roundHalfUp(height() * share);
    const bool isSeen = fillWidth > 0 && fillHeight > 0;
    _fill->setVisible(isSeen);
    if (!isSeen) return;
    _fill->setWidth(fillWidth);
    _fill->setHeight(fillHeight);
    // The container's scale grows the fill around its own centre; it has to stay at its end of the bar.
    const double scaleX = container()->width() / width(), scaleY = container()->height() / height();
    // With a width of 200, a container of 300 and a fill of 50, the scale is 1.5 and x becomes
    // 12.5. Grown around its centre, the fill then reaches from 0 to 75. Reversed, x is 237.5 and
    // it reaches from 225 to 300.
    _fill->setX((_reversed ? width() - fillWidth : 0) * scaleX + fillWidth * (scaleX - 1) / 2);
    _fill->setY((_reversed ? height() - fillHeight : 0) * scaleY + fillHeight * (scaleY - 1) / 2);
}

void ProgressBar::setValue(double value) {
    if (value == _value) return;
    // Has to stop a running move, or its next frame would show a value on the way again.
    endAnimation();
    _value = value;
    showValue(value);
    _valueChanged.dispatch();
}

// Animation

void ProgressBar::animateValue(double value, int ms) {
    if (value == _value) return;
    if (!isAnimating()) {
        _startValue = _value;
        _startTime = _endTime = platform().clock().millis();
    }
    // A move under way keeps its start value and start time; only its end is put off.
    _endTime += ms;
    // A time of 0 on a resting bar leaves both times equal, so the value is set at once, and here
    // listeners do hear of it.
    if (!isAnimating()) return setValue(value);
    // Unlike setValue(), this stores the target cut to the limits.
    _value = NumberUtils::maxFast(std::min(value, _max), _min);
    framework().addFrameListener(on<&ProgressBar::onFrame>(this));
}

void ProgressBar::onFrame() {
    const std::int64_t now = platform().clock().millis();
    double shown = _value;
    if (now < _endTime) {
        const double share = static_cast<double>(now - _startTime) / static_cast<double>(_endTime - _startTime);
        shown = _startValue + (_value - _startValue) * share;
    }
    if (shown == _value) endAnimation();  // a full bar has no way to go, and the next move begins afresh
    showValue(shown);
}

void ProgressBar::endAnimation() {
    framework().removeFrameListener(on<&ProgressBar::onFrame>(this));
    _startTime = _endTime = 0;
}

const ClassTable& ProgressBar::classTable() {
    static const ClassTable table =
        ClassTable::of<ProgressBar>("ProgressBar", GroupUIControl::classTable())
            .property("min", "Float", &ProgressBar::min, &ProgressBar::setMin)
            .property("max", "Float", &ProgressBar::max, &ProgressBar::setMax)
            .property("value", "Float", &ProgressBar::value, &ProgressBar::setValue)
            .property("orientation", "String", &ProgressBar::orientation, &ProgressBar::setOrientation)
            .property("reversed", "Bool", &ProgressBar::reversed, &ProgressBar::setReversed)
            .property("fillSkin", "UITexture", &ProgressBar::fillSkin, &ProgressBar::setFillSkin)
            .creatable(madeWithFactory<ProgressBar>);
    return table;
}

}  // namespace brinvale
