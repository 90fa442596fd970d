#pragma once

#include <vector>

#include "client/render/BaseTileView.h"
#include "client/render/city/CityLayerRenderer.h"

namespace brinvale {

/// The ground: pieces of atlases, laid out by the theme.
class TileLayerRenderer : public CityLayerRenderer {
public:
    explicit TileLayerRenderer(std::string_view type = GROUND) : CityLayerRenderer(type) {}

    void swapTheme(const XmlNode& element) override;
    void render(const RenderData& data) override { drawPieces(data, nullptr); }

    /// The opacity, 0 to 255, of the first piece that lies at a point of the world; 0 where there is none.
    int alphaAt(const Point& iso) const;

protected:
    void drawPieces(const RenderData& data, const Filter* filter) const;

private:
    std::vector<Ref<TileView>> _pieces;
};

}  // namespace brinvale
