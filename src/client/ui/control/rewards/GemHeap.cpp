/*
 * Puts a product's picture on an image and watches its texture handle, whose second callback swaps
 * in the gem icon.
 */
#include "client/ui/control/rewards/GemHeap.h"

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/base/Controls.h"

namespace brinvale {

void GemHeap::init() {
    _thumbnail = Thumbnail::into(_image.lock(), Thumbnail::PACK, _picture);
    _handle = context().assetStorage().getProductTexture(_picture);
    _handle->addObserver(this, {}, on<&GemHeap::showGem>(this));
}

void GemHeap::showGem() {
    // The image is held weakly, so it may be gone when the handle calls back.
    if (const auto image = _image.lock()) image->setSkin(materialIcon(Material::GEM));
}

void GemHeap::onDispose() {
    // Ends the registration made in init, so that the handle can't call a disposed heap.
    _handle->removeObserver(this);
    _thumbnail = nullptr;
    Object::onDispose();
}

}  // namespace brinvale
