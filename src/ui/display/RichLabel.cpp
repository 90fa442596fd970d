/*
 * Shows a formatted text through a DisplayLabel, which sits in the control's own container under a
 * DisplayFramework and in a NativeTextLayer under others. Setters hand their values to the label,
 * and measure() brings the text's size back as the control's measured size. The label is made in
 * init(), so the calls that reach it must come later.
 */
#include "ui/display/RichLabel.h"

#include "ui/base/TextTable.h"
#include "ui/base/UITextFormat.h"
#include "ui/display/DisplayFramework.h"
#include "ui/display/DisplayLabel.h"
#include "ui/display/NativeTextLayer.h"

namespace brinvale {

void RichLabel::init() {
    if (auto* display = dynamic_cast<DisplayFramework*>(&framework())) {
        _label = make<DisplayLabel>(*display);
        container()->addChild(_label);
    } else {
        _layer = make<NativeTextLayer>(*this);
        _label = make<DisplayLabel>(*_layer->framework());
        _layer->show(_label);
    }
    // setWordWrap() and setMaxMeasuredWidth() don't measure by themselves, so a size that changes
    // after them reaches the control through this event.
    _label->onResized().add(on<&RichLabel::measure>(this));
}

void RichLabel::onDispose() {
    _label->dispose();
    if (_layer) _layer->dispose();
    GroupUIControl::onDispose();
}

void RichLabel::setText(const std::string& text) {
    // setHtmlText() empties _text, so without the second test setText("") would look unchanged and
    // the markup would stay on show.
    if (text == _text && _htmlText.empty()) return;
    _text = text;
    _htmlText.clear();
    _label->setText(text);
    measure();
}

void RichLabel::setHtmlText(const std::string& html) {
    if (html == _htmlText && _text.empty()) return;
    _htmlText = html;
    _text.clear();
    _label->setHtmlText(html);
    measure();
}

const Ref<UITextFormat>& RichLabel::textFormat() const { return _label->textFormat(); }

void RichLabel::setTextFormat(const Ref<UITextFormat>& format) {
    _label->setTextFormat(format);
    measure();
}

void RichLabel::setTextColor(int color) {
    if (color == _textColor) return;
    _textColor = color;
    _label->setTextColor(color);
}

bool RichLabel::wordWrap() const { return _label->wordWrap(); }
void RichLabel::setWordWrap(bool wrap) { _label->setWordWrap(wrap); }
double RichLabel::maxMeasuredWidth() const { return _label->maxMeasuredWidth(); }
void RichLabel::setMaxMeasuredWidth(double width) { _label->setMaxMeasuredWidth(width); }
double RichLabel::textWidth() const { return _label->textWidth(); }
double RichLabel::textHeight() const { return _label->textHeight(); }

// Looks

void RichLabel::setVisible(bool visible) {
    GroupUIControl::setVisible(visible);
    _label->setVisible(visible);
}

/// A text inside the container fades with it.
void RichLabel::setAlpha(double alpha) {
    GroupUIControl::setAlpha(alpha);
    // A floating label isn't a child of the container and needs the alpha itself. A child must not
    // get it as well, or 0.5 would show as 0.25.
    if (_layer) _label->setAlpha(alpha);
}

void RichLabel::setNativeColor(int color) {
    GroupUIControl::setNativeColor(color);
    _label->setColor(color);
}

void RichLabel::setNativeRotation(double degrees) { _label->setRotation(degrees); }

// Size: the text takes what the control was given, and the control what the text takes.

void RichLabel::setNativeWidth(double width) {
    GroupUIControl::setNativeWidth(width);
    // A measured width came from the text in the first place. Handing it back would fix the label
    // at its present size, so only a width from another source goes down. The height follows the
    // same rule.
    if (boundPriority(WIDTH) != PRIORITY_MEASURED) _label->setWidth(width);
}

void RichLabel::setNativeHeight(double height) {
    GroupUIControl::setNativeHeight(height);
    if (boundPriority(HEIGHT) != PRIORITY_MEASURED) _label->setHeight(height);
}

void RichLabel::measure() {
    // The margin counts twice, once for each side of the text.
    setMeasuredHeight(textHeight() + 2 * TextField::MARGIN);
    setMeasuredWidth(textWidth() + 2 * TextField::MARGIN);
}

const ClassTable& RichLabel::classTable() {
    static const ClassTable table = textTable<RichLabel>("RichLabel", GroupUIControl::classTable())
                                        .property("htmlText", "String", &RichLabel::htmlText, &RichLabel::setHtmlText)
                                        .readOnly("flLabel", "Label", &RichLabel::label)
                                        .creatable(madeWithFactory<RichLabel>);
    return table;
}

}  // namespace brinvale
