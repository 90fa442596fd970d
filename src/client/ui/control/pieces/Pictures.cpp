/*
 * Puts loaded pictures on images, with a built-in icon where there is no address or the load
 * fails. A product's picture also observes its texture's handle to learn of a failure, and holds
 * the image weakly, since that may go first.
 */
#include "client/ui/control/pieces/Pictures.h"

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/friend/FriendVO.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/base/Controls.h"

namespace brinvale {

Ref<Thumbnail> showPhoto(const Ref<Image>& image, const std::string& address) {
    if (!address.empty()) return Thumbnail::into(image, Thumbnail::AVATAR, address);
    image->setSkin(uiPicture(FriendVO::JOHN_DOE_ICON));
    return nullptr;
}

void ProductPicture::init() {
    _thumbnail = Thumbnail::into(_image.lock(), Thumbnail::PACK, _picture);
    _handle = context().assetStorage().getProductTexture(_picture);
    _handle->addObserver(this, {}, on<&ProductPicture::showGem>(this));
}

void ProductPicture::showGem() {
    if (const auto image = _image.lock()) image->setSkin(materialIcon(Material::GEM));
}

// The handle is set in init, so that must have run before this.
void ProductPicture::onDispose() {
    _handle->removeObserver(this);
    _thumbnail = nullptr;
    Object::onDispose();
}

}  // namespace brinvale
