#pragma once

#include <string>

#include "base/Object.h"

namespace brinvale {

class AssetHandle;
class Image;
class Thumbnail;

/// Shows one of the products' pictures on an image, for as long as it is held; a single gem when that can't be loaded.
class GemHeap : public Object {
public:
    GemHeap(const Ref<Image>& image, std::string picture) : _image(image), _picture(std::move(picture)) {}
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
