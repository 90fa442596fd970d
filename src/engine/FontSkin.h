#pragma once

#include "base/Signal.h"
#include "engine/Skin.h"
#include "engine/TextRenderer.h"
#include "platform/Window.h"

namespace brinvale {

/// A text in a bitmap font, from the top of its element. While it has the engine's focus, the player writes it.
class FontSkin : public Skin {
public:
    explicit FontSkin(const Ref<BitmapFont>& font) : _text(font) {}

    TextRenderer& text() { return _text; }
    void setRotation(double radians) { _rotation = radians; }

    Ref<Skin> copy() const override;
    double width() const override { return _text.textWidth(); }
    double height() const override { return _text.textHeight(); }
    void draw(Batcher& batcher, const Rect& area, const Tint& tint) override;

    /// The player has changed the text.
    UISignal0 onChange;
    UISignal0 onEnter;

private:
    friend class Engine;
    friend class EngineContext;

    void changeFocus(bool focused);
    void pressKey(const KeyEvent& event);
    void typeText(const std::string& text);
    void replace(std::size_t begin, std::size_t end, const std::string& text);

    TextRenderer _text;
    bool _focused = false;
    std::size_t _caret = 0;  // a place in the text, which code may have made shorter
    std::int64_t _caretSince = 0;
    double _rotation = 0;
};

}  // namespace brinvale
