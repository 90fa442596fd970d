/*
 * Writes a text in bitmap letters and keeps their size and place in step with the control. A new
 * format, colour or filter list goes through applyFormat(), which fetches letters and sets them up
 * again, while text and wrapping go through updateWrapping(). Both lead to measure(), which lays
 * the text out, shrinks a line that is too long and reports the size. Until there are letters, the
 * settings wait in the fields.
 */
#include "ui/gpu/GpuLabel.h"

#include <numbers>

#include "base/Numbers.h"
#include "engine/Engine.h"
#include "engine/FontSkin.h"
#include "ui/base/IUIFactory.h"
#include "ui/base/TextTable.h"
#include "ui/base/UITextFormat.h"
#include "ui/base/UITrace.h"
#include "ui/utils/CopyLook.h"
#include "ui/utils/LinkMarkup.h"

namespace brinvale {

namespace {

// Room around the letters: the text begins a little to the left of the control and is measured a little larger.
constexpr double LEFT = -2, RIGHT = 2, BOTTOM = 6;
constexpr double TRACKING = -0.5;
constexpr double SMALLEST_FIT = 2.0 / 3, FIT_STEP = 1.0 / 24;

std::string withoutMarkup(const std::string& text) {
    const auto link = findLink(text);
    if (!link) return text;
    return text.substr(0, link->begin) + std::string(link->label) + text.substr(link->end);
}

}  // namespace

GpuLabel::GpuLabel(GpuFramework& framework) : GpuUIControl(framework) { element()->setAnchorX(LEFT); }

Ref<Label> GpuLabel::clone() {
    const auto copy = framework().createLabel();
    copyLook(*this, *copy);
    // A label that never had a text passes none on, so the copy isn't measured either.
    if (_text) copy->setText(*_text);
    copy->setTextFormat(_format);
    copy->setTextColor(_textColor);
    copy->setWordWrap(_wordWrap);
    return copy;
}

// Text and looks

const std::string& GpuLabel::text() const {
    static const std::string NOTHING;
    return _text ? *_text : NOTHING;
}

void GpuLabel::setText(const std::string& text) {
    // No text yet differs from an empty one, so a first empty text still gets through.
    if (_text == text) return;
    _text = withoutMarkup(text);
    if (!_letters) return;
    _letters->text().setText(*_text);
    updateWrapping();
}

void GpuLabel::setTextFormat(const Ref<UITextFormat>& format) {
    _format = format;
    applyFormat();
}

void GpuLabel::setTextColor(int color) {
    if (color == _textColor) return;
    _textColor = color;
    applyFormat();
}

void GpuLabel::setFilters(const Value::List& filters) {
    GpuUIControl::setFilters(filters);
    _hasFilters = true;
    applyFormat();
}

void GpuLabel::updateFilter() {
    // Returns at the first filter, so several of them bring one warning.
    for (const Value& filter : filters())
        if (filter.asObject<Filter>()) return uiTrace.warn("WARNING FILTER IGNORED ON LABEL");
}

void GpuLabel::applyFormat() {
    // The label's own colour goes first, then the format's, then 0.
    const int color = _textColor >= 0 ? _textColor : _format ? _format->color() : 0;
    // The focus is held by the letters, which are replaced below; it has to be asked for before
    // that and given to the new ones afterwards.
    const bool hadFocus = hasFocus();
    _letters = gpuFramework().applyFontSkin(*element(), _format, _hasFilters, color);
    if (_letters) _letters->text().setText(text());
    if (hadFocus) setFocus(true);
    if (!_letters) return;

    TextRenderer& letters = _letters->text();
    // The font's own scale, read before anything changes it; measure() and updateFontScale()
    // multiply it.
    _fontScale = letters.fontScale();
    letters.setTracking(TRACKING);
    if (_format->align() == UITextFormat::CENTER) letters.setAlign(TextAlign::CENTER);
    if (_format->align() == UITextFormat::RIGHT) letters.setAlign(TextAlign::RIGHT);
    _letters->setRotation(_rotation);
    updateWrapping();
    updateFontScale();
}

// Writing

bool GpuLabel::hasFocus() const { return _letters && Engine::instance().context().focus() == _letters; }

void GpuLabel::setFocus(bool focused) {
    if (!focused && !hasFocus()) return;
    Engine::instance().context().setFocus(focused ? _letters : nullptr);
    if (!focused || !_letters) return;
    _letters->onChange.add(on<&GpuLabel::takeTyped>(this));
    _letters->onEnter.add(on(this, "enter", [this] { _enter.dispatch(); }));
}

void GpuLabel::takeTyped() {
    // Typed text is kept as it is, without the replacing of links that setText() does.
    _text = _letters->text().text();
    updateWrapping();
}

void GpuLabel::onDispose() {
    // Comes first, while the letters can still be recognised as the holder of the focus.
    setFocus(false);
    _enter.removeAll();
    GpuUIControl::onDispose();
}

void GpuLabel::setWordWrap(bool wrap) {
    if (wrap == _wordWrap) return;
    _wordWrap = wrap;
    updateWrapping();
}

/// A text with nowhere to break at is broken between any two letters.
void GpuLabel::updateWrapping() {
    if (!_letters || !_text) return;
    _letters->text().setWraps(_wordWrap);
    _letters->text().setBreaksAtWhitespace(_text->find_first_of(" .") != std::string::npos);
    measure();
}

// Size

void GpuLabel::setMaxMeasuredWidth(double width) {
    if (width == _maxMeasuredWidth) return;
    _maxMeasuredWidth = width;
    measure();
}

void GpuLabel::setWidth(double width) {
    GpuUIControl::setWidth(width);
    measure();
}

void GpuLabel::setLayoutWidth(double width) {
    GpuUIControl::setLayoutWidth(width);
    measure();
}

/// Lays the text out in the width that the label was given, or else in as much as it may take. The scale comes in later
/// and sizes the result.
void GpuLabel::measure() {
    if (!_letters || !_text) return;
    // A width that only came from measuring doesn't count, or the last result would limit the next
    // layout.
    const bool hasOwnWidth = boundPriority(WIDTH) != PRIORITY_MEASURED;
    const double room = hasOwnWidth ? roundHalfUp(getBound(WIDTH)) : _maxMeasuredWidth;
    // With a given width of zero or less the earlier measurements stay.
    if (hasOwnWidth && room <= 0) return;

    TextRenderer& letters = _letters->text();
    letters.setFontScale(_fontScale);
    letters.setLayoutWidth(room);
    // Eight steps of 1/24 lead from 1 to 2/3. The half step in the limit keeps rounding errors
    // from adding a ninth. A text with word wrap isn't shrunk.
    for (_fit = 1; !_wordWrap && !letters.fits() && _fit > SMALLEST_FIT + FIT_STEP / 2;) {
        _fit -= FIT_STEP;
        letters.setFontScale(_fontScale * _fit);
    }
    // Half the height lost by shrinking. Letters 30 high at a fit of 0.75 would be 40 high in
    // full, so the drop is 5, and the height below is 30 + 10 + 6 = 46.
    _drop = letters.textHeight() * (1 / _fit - 1) / 2;
    _textWidth = letters.textWidth() + RIGHT;
    _textHeight = letters.textHeight() + 2 * _drop + BOTTOM;
    // The sizes have been read by now, so the control's scale may come back into the letters.
    updateFontScale();
    setMeasuredHeight(_textHeight);
    setMeasuredWidth(_textWidth);
}

void GpuLabel::onScaleYUpdated() {
    GpuUIControl::onScaleYUpdated();
    updateFontScale();
}

void GpuLabel::updateFontScale() {
    // Only the vertical scales count, for the width of the letters as well.
    if (_letters) _letters->text().setFontScale(upScaleY()->value * scaleY() * _fontScale * _fit);
    placeLetters();
}

// Letters look best on whole units.

void GpuLabel::setNativeX(double x) { element()->setAnchorX(roundHalfUp(x) + LEFT); }
void GpuLabel::setNativeWidth(double width) { element()->setPreferredWidth(roundHalfUp(width)); }
void GpuLabel::setNativeHeight(double height) { element()->setPreferredHeight(roundHalfUp(height)); }

void GpuLabel::setNativeY(double y) {
    // Kept unrounded, so that rounding happens once, with the drop added: 10.4 and 0.3 give 11 at
    // a scale of 1, where rounding each alone would give 10.
    _top = y;
    placeLetters();
}

void GpuLabel::placeLetters() { element()->setAnchorY(roundHalfUp(_top + _drop * upScaleY()->value * scaleY())); }

void GpuLabel::setNativeRotation(double degrees) {
    _rotation = degrees * std::numbers::pi / 180;
    if (_letters) _letters->setRotation(_rotation);
}

const ClassTable& GpuLabel::classTable() {
    static const ClassTable table =
        textTable<GpuLabel>("Label", UIControl::classTable()).creatable(madeWithFramework<GpuLabel, GpuFramework>);
    return table;
}

}  // namespace brinvale
