#include "client/render/city/TileLayerRenderer.h"

#include "base/Numbers.h"
#include "client/game/utils/Texts.h"
#include "platform/Xml.h"

namespace brinvale {

void TileLayerRenderer::swapTheme(const XmlNode& element) {
    _pieces.clear();
    for (const XmlNode batch : element.children("batch")) {
        const auto fields = split(batch.textOf("pieces"), ',');
        for (std::size_t i = 0; i + 5 <= fields.size(); i += 5) {
            const auto number = [&](std::size_t field) { return parseReal(fields[i + field]); };
            if (auto texture = atlasPiece(batch.textOf("atlas"), trimmed(fields[i])))
                _pieces.push_back(
                    make<TileView>(std::move(texture), toInt32(number(1)), toInt32(number(2)), number(3), number(4)));
        }
    }
}

void TileLayerRenderer::drawPieces(const RenderData& data, const Filter* filter) const {
    for (const auto& piece : _pieces)
        if (piece->bounds().overlaps(data.view)) drawOver(data.context, *piece->texture(), piece->bounds(), {}, filter);
}

int TileLayerRenderer::alphaAt(const Point& iso) const {
    for (const auto& piece : _pieces)
        if (const int alpha = piece->alphaAt(iso); alpha >= 0) return alpha;
    return 0;
}

}  // namespace brinvale
