/*
 * Fills a box with a texture in one of two ways, chosen once in init(). If the back-end's image
 * can tile, it gets the skin and the size and does the work. Otherwise that image is taken out,
 * and updateTiles() lays out a grid of separate images whenever the skin or the size changes. The
 * last column and row counts are kept, so a resize that needs the same grid costs nothing.
 */
#include "ui/controls/TiledImage.h"

#include <cmath>

#include "base/Log.h"
#include "base/Numbers.h"
#include "ui/utils/CopyLook.h"

namespace brinvale {

namespace {

constexpr std::size_t MOST_TILES = 10'000;  // a box that wants more has a wrong size

}  // namespace

void TiledImage::init() {
    ImageControl::init();
    if (auto* tiling = dynamic_cast<ICanTile*>(image().get())) {
        tiling->setTiled(true);
        _imageTiles = true;
        return;
    }
    container()->removeChild(image());
    // The last column and row may reach beyond the box and are cut off there.
    container()->setClipContent(true);
}

Ref<Image> TiledImage::clone() {
    const auto copy = make<TiledImage>(factory());
    copyLook(*this, *copy);
    copy->setSkin(_texture);
    return copy;
}

void TiledImage::setSkin(const Ref<UITexture>& skin) {
    if (skin == _texture) return;
    _texture = skin;
    if (_imageTiles) image()->setSkin(skin);
    for (const auto& tile : _tiles) tile->setSkin(skin);
    if (!skin) return;
    setMeasuredWidth(skin->width());
    setMeasuredHeight(skin->height());
    // Forgets the last grid, since a texture of another size needs new positions even if the
    // counts come out equal.
    _columns = _rows = 0;
    updateTiles();
}

void TiledImage::setNativeWidth(double width) {
    ImageControl::setNativeWidth(width);
    if (_imageTiles) image()->setWidth(width);
    updateTiles();
}

void TiledImage::setNativeHeight(double height) {
    ImageControl::setNativeHeight(height);
    if (_imageTiles) image()->setHeight(height);
    updateTiles();
}

/// Tiles that aren't needed any more wait, hidden, for the box to grow again.
void TiledImage::updateTiles() {
    if (_imageTiles || !_texture || _texture->width() <= 0 || _texture->height() <= 0) return;
    // A box of 250 by 90 with a texture of 100 by 40 needs 3 columns and 3 rows. Tile 5 is then in
    // column 2 of row 1, at 200, 40.
    const int columns = toInt32(std::ceil(width() / _texture->width()));
    const int rows = toInt32(std::ceil(height() / _texture->height()));
    if (columns <= 0 || rows <= 0 || (columns == _columns && rows == _rows)) return;
    const std::size_t count = static_cast<std::size_t>(columns) * static_cast<std::size_t>(rows);
    // Returns before the counts are stored, so the grid on show still matches them.
    if (count > MOST_TILES)
        return log.warn("{0} tiles for {1} by {2} are too many; it stays as it was", {count, width(), height()});
    _columns = columns;
    _rows = rows;

    while (_tiles.size() < count) {
        _tiles.push_back(framework().createImage());
        _tiles.back()->setSkin(_texture);
        container()->addChild(_tiles.back());
    }
    for (std::size_t i = 0; i < _tiles.size(); ++i) {
        _tiles[i]->setVisible(i < count);
        _tiles[i]->setX(static_cast<double>(i % columns) * _texture->width());
        _tiles[i]->setY(static_cast<double>(i / columns) * _texture->height());
    }
}

const ClassTable& TiledImage::classTable() {
    static const ClassTable table =
        ClassTable::of<TiledImage>("TiledImage", ImageControl::classTable()).creatable(madeWithFactory<TiledImage>);
    return table;
}

}  // namespace brinvale
