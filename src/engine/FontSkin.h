#pragma once

#include "engine/Skin.h"
#include "engine/TextRenderer.h"

namespace brinvale {

/// A text in a bitmap font, from the top of its element.
class FontSkin : public Skin {
public:
    explicit FontSkin(const Ref<BitmapFont>& font) : _text(font) {}

    TextRenderer& text() { return _text; }
    void setRotation(double radians) { _rotation = radians; }

    Ref<Skin> copy() const override;
    double width() const override { return _text.textWidth(); }
    double height() const override { return _text.textHeight(); }
    void draw(Batcher& batcher, const Rect& area, const Tint& tint) override;

private:
    TextRenderer _text;
    double _rotation = 0;
};

}  // namespace brinvale
