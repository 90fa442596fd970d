/*
 * Lays out, draws and edits the text of a box. Changes of text, format or box run through
 * contentChanged(), which drops the layout and the pixels; layout() and draw() build them again
 * when they are next needed. Typing, composing, pasting and erasing all end in insert(), which
 * replaces the selection and tells onChange. Places in the text are byte offsets into UTF-8. The
 * selection lies between _anchor and _caret, in either order, and _composed counts the bytes right
 * before the caret that an input method may still replace.
 */
#include "engine/display/TextField.h"

#include <cmath>

#include "base/Text.h"
#include "engine/display/Raster.h"
#include "engine/display/Stage.h"
#include "engine/display/TextLayout.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr int SELECTION_COLOR = 0x4A90D9;
constexpr double CARET = 1;      // its width
constexpr double UNDERLINE = 1;  // of what is being composed
constexpr int BLINK_MILLIS = 500;
constexpr int DOUBLE_CLICK_MILLIS = 400;
// Pixels along the longer side of the box; draw() lowers the scale to keep to it.
constexpr double LARGEST_TEXT_RASTER = 4096;
constexpr std::string_view EVENT_LINK = "event:";
constexpr std::size_t LONGEST_PASTE = 10'000;  // letters; laying out a whole book would stop the game

}  // namespace

/// The visible text as pixels, until it changes or is drawn at another scale.
struct TextField::Drawn {
    Picture picture;
    // In the field's own units, before its place on the stage is applied.
    Rect area;
    double scale;
};

// Defined here, where Drawn and TextLayout are complete types, as the unique pointers need in
// order to delete them.
TextField::TextField() = default;
TextField::~TextField() = default;

void TextField::setText(std::string_view text) {
    _composed = 0;
    _content.clear();
    appendText(text);
}

void TextField::appendText(std::string_view text) {
    _content.append(text, _default);
    contentChanged();
}

void TextField::setHtmlText(std::string_view html) {
    _content.clear();
    appendHtmlText(html);
}

void TextField::appendHtmlText(std::string_view html) {
    _content.appendHtml(html, _default);
    contentChanged();
}

void TextField::setDefaultFormat(const TextFormat& format) {
    _default = _default.with(format);
    contentChanged();
}

void TextField::setFormat(const TextFormat& format) {
    _content.apply(format);
    contentChanged();
}

void TextField::setTextColor(int color) {
    _default.color = color;
    setFormat({.color = color});
}

void TextField::setWidth(double width) {
    // The box is kept unscaled: 200 asked for at a scale of 2 is stored as 100. A scale of 0 gives
    // 0 instead of a division by it.
    const double own = scaleX() ? width / scaleX() : 0;
    if (own == _width) return;
    _width = own;
    contentChanged();
}

void TextField::setHeight(double height) {
    const double own = scaleY() ? height / scaleY() : 0;
    if (own == _height) return;
    _height = own;
    contentChanged();
}

void TextField::setAutoSize(std::optional<TextAlign> side) {
    _autoSize = side;
    contentChanged();
}

void TextField::setWordWrap(bool wraps) {
    _wordWrap = wraps;
    contentChanged();
}

void TextField::setPassword(bool password) {
    _password = password;
    contentChanged();
}

double TextField::textWidth() const { return text().empty() ? 0 : layout().width(); }

double TextField::textHeight() const { return text().empty() ? 0 : layout().height(); }

int TextField::lineCount() const { return layout().lineCount(); }

int TextField::maxScrollLine() const {
    const double hidden = layout().height() - (_height - 2 * MARGIN);
    if (hidden <= 0) return 0;
    const int line = layout().lineAt(hidden);
    return std::min(layout().lineTop(line) < hidden ? line + 1 : line, lineCount() - 1);
}

// The stored line may lie too far down once the text has shrunk or the box has grown, so it is
// limited whenever it is read.
int TextField::scrollLine() const { return std::min(_scrollLine, maxScrollLine()); }

void TextField::setScrollLine(int line) {
    line = std::clamp(line, 0, maxScrollLine());
    if (line == _scrollLine) return;
    _scrollLine = line;
    _drawn.reset();
    changed();
}

void TextField::contentChanged() {
    // The old layout must go before fit() measures, and both places are cut back so that they
    // don't point past the end of a shorter text.
    _layout.reset();
    _drawn.reset();
    _caret = std::min(_caret, text().size());
    _anchor = std::min(_anchor, text().size());
    if (_autoSize) fit();
    changed();
}

/// Makes the box as large as the text.
void TextField::fit() {
    const double before = _width;
    if (!_wordWrap) _width = layout().width() + 2 * MARGIN;
    _height = layout().height() + 2 * MARGIN;
    // At a scale of 1, a box that grows from 100 to 140 moves left by 20 when centred and by 40
    // when its right side stays.
    if (*_autoSize != TextAlign::LEFT)
        setX(x() - (_width - before) * scaleX() * (*_autoSize == TextAlign::CENTER ? 0.5 : 1));
}

const TextLayout& TextField::layout() const {
    if (!_layout) {
        TextLayout::Options options{.isPassword = _password};
        if (_wordWrap) options.wrapWidth = _width - 2 * MARGIN;
        _layout = std::make_unique<TextLayout>(_content, _default, options);
    }
    return *_layout;
}

/// Where the text's top left corner lies.
Point TextField::origin() const {
    // The room beside the text, negative when the text is too wide. In a box of 100, a text of 150
    // gives -54, so it scrolls by at most 55, which leaves the caret visible after the last
    // letter.
    const double left = _wordWrap ? 0 : _width - 2 * MARGIN - layout().width();
    const double share = layout().align() == TextAlign::LEFT ? 0 : layout().align() == TextAlign::CENTER ? 0.5 : 1;
    const int line = scrollLine();
    return {MARGIN + (left > 0 ? left * share : std::max(-_scrollX, left - CARET)),
            MARGIN - (line > 0 ? layout().lineTop(line) : 0)};
}

void TextField::draw(Painter& painter, const Transform& place, const Tint& tint) {
    const Rect box = bounds();
    if (box.isEmpty()) return;
    if (_background) painter.fill(box, place, tint * Tint::of(*_background));

    const Point corner = origin();
    const auto fillInside = [&](Rect area, const Tint& color) {
        area.x += corner.x;
        area.y += corner.y;
        area = area.intersection(box);
        if (!area.isEmpty()) painter.fill(area, place, tint * color);
    };
    // Painted before the letters, so that they stay on top of it.
    if (_anchor != _caret)
        for (const Rect& area : layout().areasOf(selectionBegin(), selectionEnd()))
            fillInside(area, Tint::of(SELECTION_COLOR, 0.4));

    if (_composed > 0)
        for (const Rect& area : layout().areasOf(_caret - _composed, _caret))
            fillInside({area.x, area.bottom() - UNDERLINE, area.width, UNDERLINE}, Tint::of(textColor()));

    // The root of the determinant is the mean scale, whatever the rotation: doubling both sides
    // gives 4, and so 2.
    const double scale = std::min(std::sqrt(std::abs(place.a * place.d - place.b * place.c)),
                                  LARGEST_TEXT_RASTER / std::max(box.width, box.height));
    if (scale > 0 && !text().empty()) {
        // The pixels hold just the part inside the box, which is why scrolling has to drop them as
        // well.
        if (!_drawn || _drawn->scale != scale) {
            // Letters may reach a little over the edges of their lines.
            const double over = _default.size.value_or(12) / 2;
            const Rect inked =
                Rect{corner.x - over, corner.y - over, layout().width() + 2 * over, layout().height() + 2 * over};
            Rect area = (_wordWrap ? box : inked).intersection(box);
            if (area.isEmpty()) return;
            Raster raster(static_cast<int>(std::ceil(area.width * scale)),
                          static_cast<int>(std::ceil(area.height * scale)));
            layout().draw(raster, {(corner.x - area.x) * scale, (corner.y - area.y) * scale}, scale);
            // The raster has whole pixels: 50.3 units at a scale of 2 need 101 of them, so the
            // area widens to 50.5 and the letters aren't squeezed.
            area.width = raster.width() / scale;
            area.height = raster.height() / scale;
            _drawn = std::make_unique<Drawn>(Drawn{raster.picture(), area, scale});
        }
        // Letters are sharp when their pixels lie on the stage's.
        Transform sharp = place;
        // Just text that is neither turned nor skewed, at the raster's own scale, is shifted: a
        // corner at 10.4 moves back to 10.
        if (place.b == 0 && place.c == 0 && place.a == scale && place.d == scale) {
            const Point at = place.apply({_drawn->area.x, _drawn->area.y});
            sharp.tx += std::round(at.x) - at.x;
            sharp.ty += std::round(at.y) - at.y;
        }
        painter.draw(_drawn->picture, _drawn->area, sharp, tint);
    }

    // Shown for the first 500 milliseconds after showCaret(), hidden for the next 500, and so on.
    const bool blinks = (platform().clock().millis() - _caretSince) / BLINK_MILLIS % 2 == 0;
    if (_focused && _editable && _anchor == _caret && blinks) {
        Rect line = layout().caretArea(_caret);
        line.width = CARET;
        fillInside(line, Tint::of(textColor()));
    }
}

// Losing the focus collapses the selection to the caret, and what was being composed stays as
// ordinary text. Listeners are told last, when the state has already changed.
void TextField::changeFocus(bool focused) {
    _focused = focused;
    if (focused)
        showCaret();
    else
        _anchor = _caret, _composed = 0;
    changed();
    (focused ? onFocusIn : onFocusOut).dispatch();
}

void TextField::select(std::size_t anchor, std::size_t caret) {
    // Bytes of the form 10xxxxxx continue a UTF-8 letter. A place between the two bytes of "é"
    // goes back to its beginning, so that no edit splits a letter.
    const auto letter = [&](std::size_t place) {
        place = std::min(place, text().size());
        while (place > 0 && place < text().size() && (text()[place] & 0xC0) == 0x80) --place;
        return place;
    };
    _anchor = letter(anchor);
    _caret = letter(caret);
    // Composed text has to lie right before the caret, so choosing a new place makes it final.
    _composed = 0;
    showCaret();
}

std::string TextField::selectedText() const {
    return text().substr(selectionBegin(), selectionEnd() - selectionBegin());
}

void TextField::moveCaret(std::size_t place, bool extends) { select(extends ? _anchor : place, place); }

/// Scrolls the caret into the box, and lets it stand a while before it blinks.
void TextField::showCaret() {
    _caretSince = platform().clock().millis();
    changed();
    if (!_editable) return;
    const Point before = origin();
    const Rect caret = layout().caretArea(_caret);
    // Scrolls only as far as needed. In a box of 100, a caret at 150 asks for at least 150 + 1 -
    // 96 = 55; one left of the view pulls the scroll back to itself.
    if (!_wordWrap) _scrollX = std::min(std::max(_scrollX, caret.x + CARET - (_width - 2 * MARGIN)), caret.x);
    if (_multiline) {
        const int line = layout().lineOf(_caret);
        while (_scrollLine < line && layout().lineTop(_scrollLine) + _height - 2 * MARGIN < caret.bottom())
            ++_scrollLine;
        _scrollLine = std::min(_scrollLine, line);
    }
    if (origin() != before) _drawn.reset();
}

void TextField::press(const Point& point, bool extends) {
    if (!takesFocus()) return;
    const std::size_t place = layout().placeAt({point.x - origin().x, point.y - origin().y});
    const std::int64_t now = platform().clock().millis();
    // The first press has put the caret here, so a second one soon after at the same place selects
    // the word: forward to its end, then back from there to its beginning.
    if (place == _caret && _lastPress > 0 && now - _lastPress < DOUBLE_CLICK_MILLIS) {
        const std::size_t end = layout().step(place, 1, true);
        select(layout().step(end, -1, true), end);
    } else {
        moveCaret(place, extends);
    }
    _lastPress = now;
}

void TextField::drag(const Point& point) {
    if (takesFocus()) moveCaret(layout().placeAt({point.x - origin().x, point.y - origin().y}), true);
}

void TextField::click(const Point& point) {
    const std::string* link = linkAt(point);
    if (!link || link->empty()) return;
    // For "event:shop" listeners get "shop". It is a copy, since link points into _content, which
    // a listener may change.
    if (link->starts_with(EVENT_LINK))
        onLink.dispatch(link->substr(EVENT_LINK.size()));
    else
        platform().openAddress(*link);
}

const std::string* TextField::linkAt(const Point& point) const {
    const auto letter = layout().letterAt({point.x - origin().x, point.y - origin().y});
    if (!letter) return nullptr;
    for (const auto& run : _content.runs())
        if (*letter >= run.begin && *letter < run.end) return run.format.link ? &*run.format.link : nullptr;
    return nullptr;
}

void TextField::pressKey(const KeyEvent& event) {
    const bool control = event.modifiers.control;
    const auto letter = [&](char key) { return control && event.code == key; };
    if (letter('A')) return select(0, text().size());
    if (letter('C')) return copy();
    // A field that isn't editable gets no further than selecting, copying and moving the caret.
    if (!_editable) return moveCaretByKey(event);
    if (letter('X')) {
        copy();
        // copy() takes nothing from a password, so cutting one would lose the text.
        if (_anchor != _caret && !_password) insert("");
    } else if (letter('V')) {
        if (const auto stage = this->stage()) insert(firstCharacters(stage->window()->clipboard(), LONGEST_PASTE));
    } else if (event.code == keys::BACKSPACE) {
        erase(-1, control);
    } else if (event.code == keys::DELETE) {
        erase(1, control);
    } else if (event.code == keys::ENTER) {
        if (_multiline) insert("\n");
    } else {
        moveCaretByKey(event);
    }
}

void TextField::moveCaretByKey(const KeyEvent& event) {
    const auto& [shift, control, alt] = event.modifiers;
    const Rect at = layout().caretArea(_caret);
    const auto line = layout().lineEnds(layout().lineOf(_caret));
    switch (event.code) {
        case keys::LEFT:
            // Without Shift a selection collapses to the side of the arrow: from 2 to 5, Left goes
            // to 2 and Right to 5, with no further step.
            if (_anchor != _caret && !shift) return moveCaret(selectionBegin(), false);
            return moveCaret(layout().step(_caret, -1, control), shift);
        case keys::RIGHT:
            if (_anchor != _caret && !shift) return moveCaret(selectionEnd(), false);
            return moveCaret(layout().step(_caret, 1, control), shift);
        case keys::UP:
            // Looks one unit above the caret's line at the same x; from the first line it goes to
            // the start of the text. Down mirrors this and ends at the end of the text.
            return moveCaret(at.y > 0 ? layout().placeAt({at.x, at.y - 1}) : 0, shift);
        case keys::DOWN:
            return moveCaret(
                at.bottom() < layout().height() ? layout().placeAt({at.x, at.bottom() + 1}) : text().size(), shift);
        case keys::HOME:
            return moveCaret(control ? 0 : line.first, shift);
        case keys::END:
            return moveCaret(control ? text().size() : line.second, shift);
        default:
            return;
    }
}

void TextField::typeText(const std::string& text) {
    if (!_editable) return;
    onTextInput.dispatch(text);
    // Stretches the selection back over the composed bytes, so that insert() replaces them with
    // the final text.
    _anchor -= std::exchange(_composed, 0);
    insert(text);
}

/// What is being composed stands in the text already, and the next of it takes its place.
void TextField::composeText(const std::string& text) {
    // An empty text with nothing composed has nothing to remove; going on would delete the
    // selection and tell onChange.
    if (!_editable || (text.empty() && _composed == 0)) return;
    // With the caret at 8 and 3 bytes composed, this is 5. Four new bytes put the caret at 9, and
    // _composed becomes 4. It is measured from the caret because insert() may leave characters
    // out.
    const std::size_t begin = selectionBegin() - _composed;
    _anchor -= std::exchange(_composed, 0);
    insert(text);
    _composed = _caret - begin;
}

/// Puts a text in place of the selection, as the player does.
void TextField::insert(std::string_view text) {
    std::string put(text);
    // Drops control characters except tabs, and line breaks where the field has one line. Without
    // the cast, bytes of letters beyond ASCII could count as negative and be dropped too.
    std::erase_if(
        put, [&](char c) { return static_cast<unsigned char>(c) < ' ' && !(c == '\n' && _multiline) && c != '\t'; });
    // The bytes after the selection don't change, so the caret is found from the end: replacing 1
    // to 3 of "abcde" with "XYZ" leaves 2 behind it and puts it at 6 - 2 = 4.
    const std::size_t begin = selectionBegin(), left = this->text().size() - selectionEnd();
    _content.replace(begin, selectionEnd(), put, _default);
    _anchor = _caret = this->text().size() - left;
    contentChanged();
    showCaret();
    onChange.dispatch();
}

void TextField::erase(int direction, bool word) {
    // With nothing selected, the letter or word beside the caret becomes the selection. If the
    // step leads nowhere, both places stay equal and onChange isn't told.
    if (_anchor == _caret) _anchor = layout().step(_caret, direction, word);
    if (_anchor != _caret) insert("");
}

void TextField::copy() const {
    // Without a selection the clipboard keeps what it has.
    if (_anchor == _caret || _password) return;
    if (const auto stage = const_cast<TextField*>(this)->stage()) stage->window()->setClipboard(selectedText());
}

}  // namespace brinvale
