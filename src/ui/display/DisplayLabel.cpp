/*
 * Shows text in a TextField and reports the size it needs to the layout. Setters for text, format,
 * wrapping and width end in measure(), which does nothing until there are both a text and a
 * format. Link markup in a set text becomes HTML anchors, and _hasLinks remembers this, because
 * such a field has to be rebuilt from _text when its format changes. A colour of the label's own
 * goes over that of the format.
 */
#include "ui/display/DisplayLabel.h"

#include <cmath>

#include "ui/base/IUIFactory.h"
#include "ui/base/TextTable.h"
#include "ui/base/UITextFormat.h"
#include "ui/utils/CopyLook.h"
#include "ui/utils/LinkMarkup.h"

namespace brinvale {

namespace {

constexpr double MARGINS = 2 * TextField::MARGIN;
constexpr double DEFAULT_SIZE = 10;

// A quote inside the address would end the href attribute early.
std::string attributeText(std::string_view text) {
    std::string safe;
    for (const char letter : text) {
        if (letter == '"')
            safe += "&quot;";
        else
            safe += letter;
    }
    return safe;
}

/// The text with an anchor for each link in it; none without links.
std::optional<std::string> withAnchors(std::string_view text) {
    std::string html;
    std::size_t place = 0;
    // Copies the text between links as it is and goes on behind each link; what follows the last
    // one is appended at the end.
    while (const auto link = findLink(text, place)) {
        html += text.substr(place, link->begin - place);
        html += "<a target=\"_blank\" href=\"" + attributeText(link->address) + "\"><font color='#182C98'><u>";
        html += link->label;
        html += "</u></font></a>";
        place = link->end;
    }
    if (place == 0) return std::nullopt;
    return html.append(text.substr(place));
}

TextFormat nativeFormat(const UITextFormat& format) {
    return {.font = format.font(),
            .size = format.size(),
            .color = format.color(),
            .bold = format.bold(),
            .align = format.align() == UITextFormat::CENTER  ? TextAlign::CENTER
                     : format.align() == UITextFormat::RIGHT ? TextAlign::RIGHT
                                                             : TextAlign::LEFT};
}

}  // namespace

// The field starts without a size and lets the mouse through; setText turns the mouse on when
// there are links to click.
void DisplayLabel::init() {
    _field->setSelectable(false);
    _field->setMultiline(true);
    _field->setMouseEnabled(false);
    _field->setWidth(0);
    _field->setHeight(0);
}

Ref<Label> DisplayLabel::clone() {
    const auto copy = framework().createLabel();
    copyText(*copy);
    return copy;
}

void DisplayLabel::copyText(Label& copy) const {
    copyLook(*this, copy);
    copy.setText(text());
    copy.setTextFormat(_format);
    // The copy gets the current colour as its own, so a format set on it later doesn't change it.
    copy.setTextColor(textColor());
    copy.setWordWrap(wordWrap());
}

// Text and looks

const std::string& DisplayLabel::text() const {
    static const std::string NOTHING;
    return _text ? *_text : NOTHING;
}

void DisplayLabel::setText(const std::string& text) {
    // With links the field holds only their labels, not the markup, so comparing the two would
    // tell nothing.
    if (text == _field->text() && !_hasLinks) return;
    _text = text;
    const auto html = withAnchors(text);
    _hasLinks = html.has_value();
    if (html)
        _field->setHtmlText(*html);
    else
        _field->setText(text);
    _field->setMouseEnabled(_hasLinks || _field->isEditable());
    measure();
}

void DisplayLabel::setHtmlText(const std::string& html) {
    _text = html;
    // This markup isn't built from links, so a later format is laid over the field instead of
    // setting the text again.
    _hasLinks = false;
    _field->setHtmlText(html);
    _field->setMouseEnabled(true);
    measure();
}

void DisplayLabel::setTextFormat(const Ref<UITextFormat>& format) {
    _format = format;
    if (!format) return;
    TextFormat native = nativeFormat(*format);
    if (_textColor) native.color = *_textColor;
    // The default format is for text that is set later, setFormat below for what is there already.
    _field->setDefaultFormat(native);
    // A copy is passed, because setText writes to the string that text() refers to.
    if (_hasLinks)
        setText(std::string(text()));  // the links keep their own colour
    else
        _field->setFormat(native);
    measure();
}

void DisplayLabel::setTextColor(int color) {
    _textColor = color;
    _field->setTextColor(color);
}

void DisplayLabel::setWordWrap(bool wrap) {
    if (wrap == wordWrap()) return;
    _field->setWordWrap(wrap);
    measure();
}

// Size

void DisplayLabel::setMaxMeasuredWidth(double width) {
    if (width == _maxMeasuredWidth) return;
    _maxMeasuredWidth = width;
    measure();
}

void DisplayLabel::setWidth(double width) {
    DisplayUIControl::setWidth(width);
    // Another width can break the lines elsewhere, which changes the measured height.
    measure();
}

void DisplayLabel::setLayoutWidth(double width) {
    DisplayUIControl::setLayoutWidth(width);
    measure();
}

/// A text that wraps without a width of its own may become as wide as is allowed.
void DisplayLabel::measure() {
    if (!_text || !_format) return;
    const double width = _field->width();
    const bool needsRoom = wordWrap() && boundPriority(WIDTH) == PRIORITY_MEASURED;
    // The field is widened just for reading the text's size and gets its old width back. The limit
    // is in the label's units, so it is scaled: 2000 at a scale of 0.5 gives the field 1000.
    if (needsRoom) _field->setWidth(_maxMeasuredWidth * _field->scaleX());
    const double textWidth = std::ceil(_field->textWidth()), textHeight = std::ceil(_field->textHeight());
    if (needsRoom) _field->setWidth(width);
    setMeasuredHeight(textHeight + MARGINS);
    setMeasuredWidth(textWidth + MARGINS);
}

/// The field reaches a line further than the control, so that no letter is cut.
void DisplayLabel::setNativeHeight(double height) {
    // With a format of size 12, a height of 30 gives the field 42; without a format it gets 40.
    _field->setHeight(height + (_format ? _format->size() : DEFAULT_SIZE));
}

void DisplayLabel::onScaleYUpdated() {
    DisplayUIControl::onScaleYUpdated();
    // Both directions take the vertical scale, so letters keep their proportions. The size is set
    // again afterwards, to fit the box to the new scale.
    _field->setScaleX(fontScale());
    _field->setScaleY(fontScale());
    setNativeWidth(width());
    setNativeHeight(height());
}

const ClassTable& DisplayLabel::classTable() {
    static const ClassTable table = textTable<DisplayLabel>("Label", UIControl::classTable())
                                        .creatable(madeWithFramework<DisplayLabel, DisplayFramework>);
    return table;
}

}  // namespace brinvale
