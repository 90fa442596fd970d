/*
 * Shows one label inside a scroller and derives the scroll range from the height of its text. The
 * scroller's own measuring of children is switched off, so updateViewport() has to run after
 * whatever changes the text's extent or the control's size. It fits the label's width, computes
 * the end and pulls the scroll position back if the text has become too short for it.
 */
#include "ui/lists/ScrollText.h"

#include <algorithm>

#include "base/Numbers.h"
#include "ui/base/TextTable.h"
#include "ui/base/UITextFormat.h"
#include "ui/utils/CopyLook.h"

namespace brinvale {

void ScrollText::init() {
    Scroller::init();
    setOrientation(VERTICAL);
    _label = framework().createLabel();
    addChild(_label);
    setMouseWheelEnabled(true);
    setDragEnabled(true);
    setElastic(false);
}

void ScrollText::setText(const std::string& text) {
    if (text == _label->text()) return;
    _label->setText(text);
    updateViewport();
}

void ScrollText::setTextFormat(const Ref<UITextFormat>& format) {
    if (format == _label->textFormat()) return;
    _label->setTextFormat(format);
    updateViewport();
}

void ScrollText::setWordWrap(bool wrap) {
    if (wrap == _label->wordWrap()) return;
    _label->setWordWrap(wrap);
    updateViewport();
}

void ScrollText::setMaxScrollPosition(int) { throw UIError("A scrolling text calculates its own maxScrollPosition."); }

void ScrollText::setWidth(double width) {
    // Set before the base call, so that a layout which that call sets off already uses the given
    // width.
    _isWidthGiven = true;
    Scroller::setWidth(width);
}

void ScrollText::setLayoutWidth(double width) {
    _isWidthGiven = true;
    Scroller::setLayoutWidth(width);
}

void ScrollText::setNativeWidth(double width) {
    Scroller::setNativeWidth(width);
    updateViewport();
}

void ScrollText::setNativeHeight(double height) {
    Scroller::setNativeHeight(height);
    updateViewport();
}

void ScrollText::updateViewport() {
    constexpr double ROOM_BELOW = 2;
    // The width comes first, because wrapped text changes its height with it.
    _label->setWidth(_isWidthGiven ? width() : textWidth());
    // A text 130 high in a control of 100 scrolls by 32; one of 98 or less gives 0 and doesn't
    // scroll.
    const int end = toInt32(roundHalfUp(std::max(textHeight() - height() + ROOM_BELOW, 0.0)));
    if (!keepMeasuredMax(end)) return;
    onMaxScrollPositionChanged().dispatch();
    if (scrollPosition() > end) setScrollPosition(end);
}

Ref<Label> ScrollText::clone() {
    const auto copy = make<ScrollText>(factory());
    copyLook(*this, *copy);
    copy->setText(text());
    copy->setTextFormat(textFormat());
    copy->setTextColor(textColor());
    copy->setWordWrap(wordWrap());
    // Follows the text, format and wrapping, because the position is clamped to the end that they
    // produce.
    copy->setScrollPosition(scrollPosition());
    copy->setMouseWheelEnabled(mouseWheelEnabled());
    return copy;
}

const ClassTable& ScrollText::classTable() {
    static const ClassTable table =
        textTable<ScrollText>("ScrollText", Scroller::classTable()).creatable(madeWithFactory<ScrollText>);
    return table;
}

}  // namespace brinvale
