/*
 * Draws a text, turned about the middle of its area, with a blinking caret while it has the focus,
 * and edits it from keys and typed characters. Both ways of editing end in replace(), which sets
 * text and caret before onChange is told. The caret is an offset in bytes, clamped to the text
 * before use because the text can shrink in between.
 */
#include "engine/FontSkin.h"

#include "base/Text.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr int CARET_MILLIS = 500;

}  // namespace

// Focus, caret and listeners stay behind.
Ref<Skin> FontSkin::copy() const {
    const auto copy = make<FontSkin>(_text.font());
    copy->_text = _text;
    copy->_rotation = _rotation;
    return copy;
}

void FontSkin::draw(Batcher& batcher, const Rect& area, const Tint& tint) {
    Transform place;
    if (_rotation) {
        const double x = area.width / 2, y = area.height / 2;
        place = Transform::move(-x, -y).then(Transform::rotate(_rotation)).then(Transform::move(x, y));
    }
    place = place.then(Transform::move(area.x, area.y));
    _text.draw(batcher, area.width, place, tint);
    // Shown for 500 ms after _caretSince, then hidden for 500. After 1200 ms, 1200 / 500 = 2 is
    // even, so it shows again.
    if (_focused && (platform().clock().millis() - _caretSince) / CARET_MILLIS % 2 == 0)
        _text.drawCaret(batcher, std::min(_caret, _text.text().size()), area.width, place, tint);
}

// Writing

void FontSkin::changeFocus(bool focused) {
    _focused = focused;
    _caret = _text.text().size();
    _caretSince = platform().clock().millis();
}

void FontSkin::pressKey(const KeyEvent& event) {
    const std::string_view text = _text.text();
    _caret = std::min(_caret, text.size());
    _caretSince = platform().clock().millis();
    // Steps cover a whole character, whatever its bytes. At the start of the text, before equals
    // _caret and Backspace changes nothing.
    const std::size_t before = _caret - lastCharacters(text.substr(0, _caret), 1).size();
    const std::size_t after = _caret + firstCharacters(text.substr(_caret), 1).size();
    switch (event.code) {
        case keys::LEFT:
            _caret = before;
            return;
        case keys::RIGHT:
            _caret = after;
            return;
        case keys::BACKSPACE:
            return replace(before, _caret, "");
        case keys::DELETE:
            return replace(_caret, after, "");
        case keys::ENTER:
            return onEnter.dispatch();
        default:
            return;
    }
}

void FontSkin::typeText(const std::string& text) {
    TextRenderer probe(_text.font());
    probe.setText(text);
    // One letter that the font lacks refuses the whole input.
    if (probe.proof(0).lacksLetter) return;
    _caret = std::min(_caret, _text.text().size());
    replace(_caret, _caret, text);
}

void FontSkin::replace(std::size_t begin, std::size_t end, const std::string& text) {
    if (begin == end && text.empty()) return;
    std::string whole = _text.text();
    whole.replace(begin, end - begin, text);
    _text.setText(whole);
    _caret = begin + text.size();
    onChange.dispatch();
}

}  // namespace brinvale
