/*
 * Keeps a value between two limits and shows it as a thumb on a track, with an optional image on
 * either side of the thumb. The pointer, or a caller, changes the value through setValue(), which
 * places the thumb and then tells its listeners. Changes of size, texture or orientation run
 * through updateThumbSize(), which ends in updateThumbPosition(), as the place depends on the
 * thumb's length. Geometry is expressed along and across the slider, so the same code serves both
 * orientations.
 */
#include "ui/lists/Slider.h"

#include <algorithm>

#include "base/Numbers.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

void Slider::init() {
    GroupUIControl::init();
    _thumbButton = make<Button>(factory());
    _thumbButton->onMouseDown().add(on<&Slider::startHold>(this));
    _thumbButton->onMouseUp().add(on<&Slider::stopHold>(this));
    container()->addChild(_thumbButton);
    interaction().onMouseDown().add(on<&Slider::onSliderMouseDown>(this));
}

// The framework's signals are not the slider's own, so both pointer handlers have to be taken off
// them here.
void Slider::onDispose() {
    stopHold();
    framework().onMouseUp().remove(on<&Slider::onSliderMouseUp>(this));
    _valueChanged.removeAll();
    GroupUIControl::onDispose();
}

void Slider::setValue(double value) {
    // Limiting comes before the comparison: at a maximum of 10 that is already reached, 15 changes
    // nothing and tells nobody.
    value = NumberUtils::maxFast(std::min(value, _max), _min);
    if (value == _value) return;
    _value = value;
    updateThumbPosition();
    _valueChanged.dispatch();
}

// Looks

void Slider::placeAlong(IBaseControl& part, double start) const {
    isHorizontal() ? part.setX(start) : part.setY(start);
}
void Slider::placeAcross(IBaseControl& part, double start) const {
    isHorizontal() ? part.setY(start) : part.setX(start);
}
void Slider::setLength(IBaseControl& part, double length) const {
    isHorizontal() ? part.setWidth(length) : part.setHeight(length);
}
void Slider::setThickness(IBaseControl& part, double thickness) const {
    isHorizontal() ? part.setHeight(thickness) : part.setWidth(thickness);
}

void Slider::updateThumbSize() {
    updateThumbThickness();
    updateThumbLength();
}

// A thumb of free size takes the share of one whole step: a length of 200 with values 0 to 4 has 5
// steps, so 40 at scale 1. The maximum size is applied last and wins over the minimum. A result of
// 0 leaves the old length. A fixed thumb takes its texture's size instead, scaled.
void Slider::updateThumbLength() {
    if (_fixedThumbSize) {
        _thumbButton->setWidth(_thumb ? roundHalfUp(_thumb->width() * _thumbScale) : 0);
        _thumbButton->setHeight(_thumb ? roundHalfUp(_thumb->height() * _thumbScale) : 0);
    } else {
        const double steps = std::max(_max - _min + 1, 1.0);
        const double step = std::max(roundHalfUp(length() * _thumbScale / steps), _minThumbSize);
        if (const double size = std::min(step, _maxThumbSize); size != 0) setLength(*_thumbButton, size);
    }
    updateThumbPosition();
}

void Slider::updateThumbThickness() {
    double size = thickness();
    if (_fixedThumbSize) size = !_thumb ? 0 : isHorizontal() ? _thumb->height() : _thumb->width();
    size = roundHalfUp(size * _thumbScale);
    setThickness(*_thumbButton, size);
    // Centres the thumb across the track: 14 in a thickness of 20 starts at 3. A thicker thumb
    // gets a negative start and juts out equally on both sides.
    placeAcross(*_thumbButton, roundHalfUp((thickness() - size) / 2));
}

// Spreads the range over the way the thumb can travel; a slide offset above 0 lets it pass each
// end by that much. With length 200, thumb 40, no offset and values 0 to 4, value 2 starts at 2 *
// 160 / 4 = 80. Both track images meet at its centre, 100.
void Slider::updateThumbPosition() {
    if (length() == 0) return;
    const double thumbLength = isHorizontal() ? _thumbButton->width() : _thumbButton->height();
    const double travel = length() + 2 * _slideOffset - thumbLength;
    // With equal limits the value is the minimum, so any divisor other than 0 puts the thumb at
    // the start.
    const double range = _max == _min ? 1 : _max - _min;
    const double start = roundHalfUp(-_slideOffset + (_value - _min) * (travel / range));
    placeAlong(*_thumbButton, start);

    const double centre = roundHalfUp(start + thumbLength / 2);
    if (_minTrackImage) setLength(*_minTrackImage, centre);
    if (!_maxTrackImage) return;
    placeAlong(*_maxTrackImage, centre);
    setLength(*_maxTrackImage, length() - centre);
}

void Slider::setThumb(const Ref<UITexture>& texture) {
    if (texture == _thumb) return;
    _thumb = texture;
    _thumbButton->setSkin(texture);
    updateThumbSize();
}

void Slider::setTrack(Ref<UITexture>& stored, Ref<Image>& image, const Ref<UITexture>& texture) {
    if (texture == stored) return;
    stored = texture;
    if (!image) {
        image = framework().createImage();
        // Inserted rather than appended, which would put the image after the thumb among the
        // children. It is made once; a later null texture only takes its skin away.
        container()->addChildAt(image, childrenStartIndex());
    }
    image->setSkin(texture);
    if (!texture) return;
    setThickness(*image, thickness());
    updateThumbPosition();
}

void Slider::setOrientation(const std::string& orientation) {
    if (orientation == _orientation) return;
    // Tested before anything is stored, so a refused orientation leaves the slider as it was. A
    // scroller coupled to a ScrollerSlider passes its own orientation here.
    if (orientation != HORIZONTAL && orientation != VERTICAL)
        throw UIError("Unsupported slider orientation: " + orientation);
    _orientation = orientation;
    fitParts();
}

void Slider::fitParts() {
    for (const auto& track : {_minTrackImage, _maxTrackImage}) {
        if (!track) continue;
        // After a turn, the old place along the slider has become the one across it: a right-hand
        // track at x 100 must go back to x 0 once the slider is vertical.
        placeAcross(*track, 0);
        setThickness(*track, thickness());
    }
    updateThumbSize();
}

void Slider::setNativeWidth(double width) {
    // The new size has to be in place before fitParts() measures length and thickness.
    GroupUIControl::setNativeWidth(width);
    fitParts();
}

void Slider::setNativeHeight(double height) {
    GroupUIControl::setNativeHeight(height);
    fitParts();
}

// Pointer

void Slider::startHold() { framework().onMouseMove().add(on<&Slider::onMouseMove>(this)); }
void Slider::stopHold() { framework().onMouseMove().remove(on<&Slider::onMouseMove>(this)); }
// Waits for the release at the framework, so it is noticed outside the slider as well.
void Slider::onSliderMouseDown() { framework().onMouseUp().add(on<&Slider::onSliderMouseUp>(this)); }

void Slider::onSliderMouseUp(double x, double y) {
    framework().onMouseUp().remove(on<&Slider::onSliderMouseUp>(this));
    // Passes true although the button is up, because false would only end the hold. This is how a
    // press on the track moves the value, at the release.
    onMouseMove(x, y, true);
    stopHold();
}

void Slider::onMouseMove(double x, double y, bool down) {
    if (!down) return stopHold();
    if (length() == 0) return;
    const UIPoint corner = localToGlobal({});
    const double way = isHorizontal() ? x - corner.x : y - corner.y;
    const double range = std::max(_max - _min, 0.0);
    // Goes in whole steps from the minimum: 130 on a length of 200 with values 0 to 4 gives 2.6,
    // so 3. The outer limit matters for a fractional range: 2.5 would round to 3 at the far end
    // and is held at 2.5. As setValue() is virtual, a ScrollerSlider moves its scroller from here.
    setValue(_min + std::min(roundHalfUp(range * std::clamp(way / length(), 0.0, 1.0)), range));
}

const ClassTable& Slider::classTable() {
    static const ClassTable table =
        ClassTable::of<Slider>("Slider", GroupUIControl::classTable())
            .property("value", "Float", &Slider::value, &Slider::setValue)
            .property("minThumbSize", "Float", &Slider::minThumbSize, &Slider::setMinThumbSize)
            .property("maxThumbSize", "Float", &Slider::maxThumbSize, &Slider::setMaxThumbSize)
            .property("fixedThumbSize", "Bool", &Slider::fixedThumbSize, &Slider::setFixedThumbSize)
            .property("thumb", "UITexture", &Slider::thumb, &Slider::setThumb)
            .property("minTrack", "UITexture", &Slider::minTrack, &Slider::setMinTrack)
            .property("min", "Float", &Slider::min, &Slider::setMin)
            .property("max", "Float", &Slider::max, &Slider::setMax)
            .property("orientation", "String", &Slider::orientation, &Slider::setOrientation)
            .property("thumbScale", "Float", &Slider::thumbScale, &Slider::setThumbScale)
            .property("slideOffset", "Float", &Slider::slideOffset, &Slider::setSlideOffset)
            .property("maxTrack", "UITexture", &Slider::maxTrack, &Slider::setMaxTrack)
            .creatable(madeWithFactory<Slider>);
    return table;
}

}  // namespace brinvale
