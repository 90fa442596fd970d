#pragma once

#include <string>
#include <string_view>

#include "base/Object.h"

namespace brinvale {

class AssetHandle;
class Bitmap;
class Image;
class Texture;
class UITexture;

/// Shows a picture of the asset storage on an image, for as long as the thumbnail is held. Until the picture is there,
/// the image is empty.
///
///     _portrait = Thumbnail::into(_imgCaptain, Thumbnail::CAPTAIN, captain.texture());
class Thumbnail : public Object {
public:
    /// An avatar's name is its address on the web.
    enum Kind { SHIP, BOAT, MAP_LOCATION, CONTRACTOR, CAPTAIN, AVATAR, INSIGNIA, UI, PACK };

    /// The size is that of the box which a grey picture is fitted into. Only the display list draws grey ones.
    Thumbnail(Kind kind, std::string_view textureName, int width, int height, const Ref<Image>& image,
              bool bwFilter = false);
    void init() override;
    /// One in colour, at the image's own size; none for no image. It may take the place of another on that image.
    static Ref<Thumbnail> into(const Ref<Image>& image, Kind kind, std::string_view textureName);

    const std::string& textureName() const { return _textureName; }

protected:
    void onDispose() override;

private:
    Ref<AssetHandle> request() const;
    void draw();
    void drawGrey(const Bitmap& bitmap);

    const Kind _kind;
    const std::string _textureName;
    const int _width, _height;
    const Weak<Image> _image;
    const bool _bwFilter;
    Ref<AssetHandle> _handle;
    Ref<UITexture> _picture;
    Ref<Bitmap> _buffer;
};

/// Shows the "main" picture of a building's atlas on an image, which is hidden until the atlas is there. The image
/// keeps the picture when the thumbnail goes.
class BuildingThumbnail : public Object {
public:
    /// Only the display list draws grey ones.
    BuildingThumbnail(std::string_view textureName, const Ref<Image>& image, bool bwFilter = false);
    void init() override;
    /// One in colour, which the image fits to its own size.
    static Ref<BuildingThumbnail> into(const Ref<Image>& image, std::string_view textureName);

protected:
    void onDispose() override;

private:
    void draw();
    Ref<Texture> withoutFrame(const Ref<Texture>& main) const;
    Ref<Bitmap> bitmapOf(const Texture& main) const;

    const std::string _textureName;
    const Weak<Image> _image;
    const bool _bwFilter;
    Ref<AssetHandle> _handle;
};

}  // namespace brinvale
