#pragma once

#include "ui/controls/ImageControl.h"

namespace brinvale {

/// Covers its box with copies of a picture, edge to edge from the top left corner.
class TiledImage : public ImageControl {
public:
    using ImageControl::ImageControl;
    void init() override;
    Ref<Image> clone() override;

    const Ref<UITexture>& skin() const override { return _texture; }
    void setSkin(const Ref<UITexture>& skin) override;

    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    void updateTiles();

    Ref<UITexture> _texture;
    bool _imageTiles = false;  // the back-end's image does it all; otherwise there is one for each tile
    std::vector<Ref<Image>> _tiles;
    int _columns = 0, _rows = 0;
};

}  // namespace brinvale
