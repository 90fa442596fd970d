/*
 * Draws a texture with one or more bitmap sprites, so that marked edges keep their size while the
 * rest stretches. make() chooses the kind of picture; setTexture() hands the bitmaps to the pieces
 * through show(), and arrange() then computes an area for each piece and gives it to place(). A
 * new size only arranges again. The caller has to ask fits() before it passes another texture,
 * because show() and arrange() cast without a check.
 */
#include "ui/display/FImage.h"

#include <cmath>

#include "base/Numbers.h"

namespace brinvale {

FImage::FImage(Sprite& sprite, std::size_t pieces) {
    // Clears away the pieces of an earlier picture, so a sprite shows one picture at a time.
    sprite.removeChildren();
    for (std::size_t i = 0; i < pieces; ++i) {
        _pieces.push_back(brinvale::make<BitmapSprite>());
        sprite.addChild(_pieces.back());
    }
}

std::unique_ptr<FImage> FImage::make(Sprite& sprite, const DisplayUITexture& texture, double deviceScale) {
    if (dynamic_cast<const Scale9Texture*>(&texture)) return std::make_unique<Scale9Image>(sprite);
    if (dynamic_cast<const Scale3Texture*>(&texture)) return std::make_unique<Scale3Image>(sprite, deviceScale);
    // What isn't cut, plain and quad textures alike, is stretched as a whole.
    return std::make_unique<SimpleImage>(sprite);
}

void FImage::setTexture(const Ref<DisplayUITexture>& texture) {
    _texture = texture;
    if (texture) show(*texture);
    // Needed even at the same size, since another texture can have other edges.
    update();
}

void FImage::setSize(double width, double height) {
    if (width == _width && height == _height) return;
    _width = width;
    _height = height;
    update();
}

void FImage::update() {
    if (_texture) return arrange(*_texture, _width, _height);
    // The pieces keep their last bitmap and are only hidden.
    for (const auto& piece : _pieces) piece->setVisible(false);
}

void FImage::setTint(int color, double alpha) {
    // Takes one byte of the colour as a fraction of 256: 0xFF gives about 0.996, 0x80 gives 0.5.
    const auto channel = [&](int shift) { return (color >> shift & 255) / 256.0; };
    for (const auto& piece : _pieces) piece->setTint({channel(16), channel(8), channel(0), alpha});
}

void FImage::place(std::size_t index, const UIRectangle& area) {
    BitmapSprite& piece = *_pieces[index];
    // A piece without a bitmap or an area is hidden and keeps its old place and size.
    piece.setVisible(piece.bitmap() && !area.isEmpty());
    if (!piece.isVisible()) return;
    piece.setX(area.x);
    piece.setY(area.y);
    piece.setWidth(area.width);
    piece.setHeight(area.height);
}

bool SimpleImage::fits(const DisplayUITexture& texture) const {
    return !dynamic_cast<const Scale3Texture*>(&texture) && !dynamic_cast<const Scale9Texture*>(&texture);
}

void SimpleImage::show(const DisplayUITexture& texture) { setPiece(0, texture.bitmap()); }

void SimpleImage::arrange(const DisplayUITexture&, double width, double height) { place(0, {0, 0, width, height}); }

bool Scale3Image::fits(const DisplayUITexture& texture) const { return dynamic_cast<const Scale3Texture*>(&texture); }

void Scale3Image::show(const DisplayUITexture& texture) {
    const auto& pieces = static_cast<const DisplayScale3Texture&>(texture).pieces();
    for (std::size_t i = 0; i < pieces.size(); ++i) setPiece(i, pieces[i]);
}

void Scale3Image::arrange(const DisplayUITexture& texture, double width, double height) {
    const auto& sliced = static_cast<const DisplayScale3Texture&>(texture);
    const double first = sliced.firstRegion(), second = sliced.secondRegion(),
                 size = sliced.horizontal() ? width : height;
    // The ends never shrink. What is shorter than they are has no middle and reaches over its edge.
    double middle = 0, end = first;
    // With ends of 30 and 20, a size of 100 gives a middle of 50 and puts the second end at 80, at
    // a device scale of 1. Below 51 there is no middle, and the second end starts at 30.
    if (size >= first + second + 1) {
        middle = size - first - second;
        end = size - second;
        // Scaled to the device, the parts would leave a seam of a pixel.
        if (_deviceScale != 1) {
            const double seam =
                roundHalfUp(end * _deviceScale) - roundHalfUp(first * _deviceScale) - std::floor(middle * _deviceScale);
            middle += seam * _deviceScale;
            end += seam * _deviceScale;
        }
    }
    const auto placeAlong = [&](std::size_t index, double start, double length) {
        place(index,
              sliced.horizontal() ? UIRectangle{start, 0, length, height} : UIRectangle{0, start, width, length});
    };
    // The ends have a fixed length, so they would still show in a picture of no width unless all
    // lengths are set to 0.
    const bool isShown = width != 0 && height != 0;
    placeAlong(0, 0, isShown ? first : 0);
    placeAlong(1, first, isShown ? middle : 0);
    placeAlong(2, end, isShown ? second : 0);
}

bool Scale9Image::fits(const DisplayUITexture& texture) const { return dynamic_cast<const Scale9Texture*>(&texture); }

void Scale9Image::show(const DisplayUITexture& texture) {
    const auto& pieces = static_cast<const DisplayScale9Texture&>(texture).pieces();
    for (std::size_t i = 0; i < pieces.size(); ++i) setPiece(i, pieces[i]);
}

/// Corners never shrink: in a smaller picture those at the right and at the bottom lie over the others.
void Scale9Image::arrange(const DisplayUITexture& texture, double width, double height) {
    const UIRectangle edges = static_cast<const DisplayScale9Texture&>(texture).slice();
    // With a slice of {10, 8, 12, 6}, a width of 100 puts the columns at 0, 10 and 88, with widths
    // of 10, 78 and 12. At a width of 20 the right column starts at 8 and covers part of the left
    // one, as later pieces are drawn on top.
    const std::array<double, 3> lefts{0, edges.x, width - edges.width};
    const std::array<double, 3> widths{edges.x, width - edges.x - edges.width, edges.width};
    const std::array<double, 3> tops{0, edges.y, height - edges.height};
    const std::array<double, 3> heights{edges.y, height - edges.y - edges.height, edges.height};
    for (std::size_t i = 0; i < 9; ++i) place(i, {lefts[i % 3], tops[i / 3], widths[i % 3], heights[i / 3]});
}

}  // namespace brinvale
