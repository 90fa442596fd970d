#include "engine/FontSkin.h"

namespace brinvale {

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
    _text.draw(batcher, area.width, place.then(Transform::move(area.x, area.y)), tint);
}

}  // namespace brinvale
