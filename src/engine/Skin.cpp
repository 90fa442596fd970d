/*
 * Works out which parts of a picture go where on an element, and hands them to the batcher as
 * source and target rectangles. A picture is drawn either in one piece or as a grid, whose columns
 * and rows slice() or tile() cuts one axis at a time. Tiling goes before slicing.
 */
#include "engine/Skin.h"

#include <cmath>

#include "engine/Batcher.h"
#include "engine/Texture.h"

namespace brinvale {

Ref<Skin> TextureSkin::copy() const {
    // A new setting has to be added here too, or copies start without it.
    const auto copy = make<TextureSkin>(_texture);
    copy->_filter = _filter;
    copy->_tint = _tint;
    copy->_scaleX = _scaleX;
    copy->_scaleY = _scaleY;
    copy->_rotation = _rotation;
    copy->_slicesX = _slicesX;
    copy->_slicesY = _slicesY;
    copy->_usesPivot = _usesPivot;
    copy->_tiled = _tiled;
    return copy;
}

double TextureSkin::width() const { return _texture ? _texture->width() * _scaleX : 0; }
double TextureSkin::height() const { return _texture ? _texture->height() * _scaleY : 0; }

void TextureSkin::draw(Batcher& batcher, const Rect& area, const Tint& tint) {
    if (!_texture) return;
    const double width = _texture->width(), height = _texture->height();
    Rect place = area, whole = area;
    if (const auto& frame = _texture->frame(); frame && _usesPivot) {
        // The frame is in pixels and needs the texture's scale factor, which width and height
        // already have in them. With frame x -4, scale factor 0.5 and scale 2, the picture starts
        // 4 units right of the area's edge.
        const double scaleX = _scaleX * _texture->scaleFactor(), scaleY = _scaleY * _texture->scaleFactor();
        place = {area.x - frame->x * scaleX, area.y - frame->y * scaleY, width * _scaleX, height * _scaleY};
        whole = {area.x, area.y, frame->width * scaleX, frame->height * scaleY};
    }
    Transform turn;
    if (_rotation) {
        const double x = whole.x + whole.width / 2, y = whole.y + whole.height / 2;
        turn = Transform::move(-x, -y).then(Transform::rotate(_rotation)).then(Transform::move(x, y));
    }
    const auto part = [&](const Rect& source, const Rect& target) {
        batcher.drawPart(*_texture, source, target, turn, tint * _tint, _filter.get());
    };
    const bool isSliced = (_slicesX || _slicesY) && !_usesPivot;
    if (!isSliced && !_tiled) return part({0, 0, width, height}, place);

    // Shared by all texture skins, so both lists are filled anew before the loops read them.
    static Pieces columns, rows;  // kept, so that a frame takes no memory
    if (_tiled) {
        tile(columns, width, area.width, _scaleX);
        tile(rows, height, area.height, _scaleY);
    } else {
        slice(columns, width, area.width, _slicesX, _scaleX);
        slice(rows, height, area.height, _slicesY, _scaleY);
    }
    for (const Piece& row : rows)
        for (const Piece& column : columns)
            part({column.from, row.from, column.size, row.size},
                 {area.x + column.at, area.y + row.at, column.length, row.length});
}

void TextureSkin::slice(Pieces& pieces, double picture, double length, const std::optional<Slices>& slices,
                        double scale) {
    if (!slices) return pieces.assign({{0, picture, 0, length}});
    double first = slices->first * scale, last = (picture - slices->second) * scale;
    // Sides too wide for the element shrink in proportion: lines at 10 and 20 in a picture of 30
    // give 10 and 10, which on a length of 15 become 7.5 each and leave the middle nothing.
    if (first + last > length) {
        const double squeeze = length / (first + last);
        first *= squeeze;
        last *= squeeze;
    }
    pieces = {{0, slices->first, 0, first},
              {slices->first, slices->second - slices->first, first, length - first - last},
              {slices->second, picture - slices->second, length - last, last}};
    std::erase_if(pieces, [](const Piece& piece) { return piece.length <= 0; });
}

void TextureSkin::tile(Pieces& pieces, double picture, double length, double scale) {
    constexpr int MOST_TILES = 500;  // smaller ones can't be told from a stretched picture
    const double step = std::abs(picture * scale);
    // Also catches a step of zero, with which the loop below would never end.
    if (step * MOST_TILES < length) return pieces.assign({{0, picture, 0, length}});
    pieces.clear();
    for (double at = 0; at < length; at += step) {
        // The last tile is cut, not squeezed: a picture of 40 at scale 0.5 on a length of 50 ends
        // with 10 units that show the picture's first 20.
        const double shown = std::min(step, length - at);
        pieces.push_back({0, picture * shown / step, at, shown});
    }
}

}  // namespace brinvale
