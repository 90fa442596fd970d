/*
 * Draws the theme's pieces that overlap the view, through a filter if one is given, and tells how
 * opaque they are at a point. Both use the one list that swapTheme replaces as a whole.
 */
#include "client/render/city/TileLayerRenderer.h"

namespace brinvale {

void TileLayerRenderer::swapTheme(const XmlNode& element) { _pieces = TileView::listedIn(element, true); }

void TileLayerRenderer::drawPieces(const RenderData& data, const Filter* filter) const {
    for (const auto& piece : _pieces)
        if (piece->bounds().overlaps(data.view)) drawOver(data.context, *piece->texture(), piece->bounds(), {}, filter);
}

int TileLayerRenderer::alphaAt(const Point& iso) const {
    // A negative alpha means that the search goes on to the next piece; a 0 already ends it.
    for (const auto& piece : _pieces)
        if (const int alpha = piece->alphaAt(iso); alpha >= 0) return alpha;
    return 0;
}

}  // namespace brinvale
