#pragma once

#include <string>

#include "client/render/BaseTileView.h"

namespace brinvale {

class AssetHandle;
class BuildareaModel;

/// What grows on a build area until it is bought. Picture and place come with the theme.
class BuildareaView : public BaseTileView {
public:
    explicit BuildareaView(Ref<BuildareaModel> model) : _model(std::move(model)) {}

    BuildareaModel& model() const { return *_model; }
    /// A higher one is drawn later.
    int orderId() const { return _orderId; }

    void swapTheme(Ref<AssetHandle> atlas, std::string_view textureName, const Point& topLeft, int orderId);

    Rect bounds() const override { return {_topLeft.x, _topLeft.y, isoWidth(), isoHeight()}; }
    bool isPixelCollision(const Point& iso) const override { return alphaAt(iso) > 0; }

private:
    void onAtlas();

    Ref<BuildareaModel> _model;
    Ref<AssetHandle> _atlas;
    std::string _textureName;
    Point _topLeft;
    int _orderId = 0;
};

}  // namespace brinvale
