#pragma once

#include <string>

#include "base/Object.h"

namespace brinvale {

class AssetHandle;
class Image;
class Thumbnail;

/// Shows a friend's photo for as long as the answer is held. Without an address it is a stranger's face.
Ref<Thumbnail> showPhoto(const Ref<Image>& image, const std::string& address);

/// Shows one of the products' pictures on an image, for as long as it is held; a single gem when that can't be loaded.
class ProductPicture : public Object {
public:
    ProductPicture(const Ref<Image>& image, std::string picture) : _image(image), _picture(std::move(picture)) {}
    void init() override;

private:
    void onDispose() override;
    void showGem();

    const Weak<Image> _image;
    const std::string _picture;
    Ref<Thumbnail> _thumbnail;
    Ref<AssetHandle> _handle;
};

}  // namespace brinvale
