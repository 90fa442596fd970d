/*
 * Moves a build area to another theme's picture: swapTheme() stores the details and observes the
 * new atlas, and onAtlas() cuts the named piece from it.
 */
#include "client/render/actor/BuildareaView.h"

#include "client/service/asset_storage/AssetHandle.h"

namespace brinvale {

void BuildareaView::swapTheme(Ref<AssetHandle> atlas, std::string_view textureName, const Point& topLeft, int orderId) {
    // Set before the observer is added, because onAtlas() reads it.
    _textureName = textureName;
    _topLeft = topLeft;
    _orderId = orderId;
    if (_atlas) _atlas->removeObserver(this);
    _atlas = std::move(atlas);
    _atlas->addObserver(this, on<&BuildareaView::onAtlas>(this));
}

void BuildareaView::onAtlas() { _texture = atlasPiece(_atlas->key(), _textureName); }

}  // namespace brinvale
