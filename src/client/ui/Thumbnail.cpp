/*
 * Puts stored pictures on images. Both classes ask the storage for a handle in init(), draw when
 * it reports to them, and stop observing at disposal. The image is held weakly, so it may go
 * first, and drawing then does nothing. A grey Thumbnail draws into a bitmap of its own, which
 * returns to a shared stock when the thumbnail ends.
 */
#include "client/ui/Thumbnail.h"

#include <algorithm>
#include <map>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/asset_storage/SharedTextures.h"
#include "engine/Engine.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UITexture.h"

namespace brinvale {

namespace {

/// The bitmaps of grey thumbnails that have gone, by their size.
struct SpareThumbnailBuffers {
    // A bitmap is in here only while no thumbnail draws with it, and is taken again only for
    // exactly the same width and height.
    std::map<std::pair<int, int>, std::vector<Ref<Bitmap>>> bySize;

    static std::vector<Ref<Bitmap>>& of(int width, int height) {
        return ProcessState::of<SpareThumbnailBuffers>().bySize[{width, height}];
    }
};

/// Draws a picture into the middle of an empty box; smaller if need be, never larger.
void drawFitted(Bitmap& box, const Bitmap& picture) {
    // The 1.0 among the candidates forbids enlarging. A picture of 200x100 in a box of 100x100
    // gets the scale 0.5.
    const double scale = std::min({1.0, 1.0 * box.width() / picture.width(), 1.0 * box.height() / picture.height()});
    // The margin is found in the picture's own pixels and then scaled back: in that example the
    // height leaves 100 / 0.5 - 100 = 100, half of it is 50, and y becomes 25.
    const auto margin = [scale](int room, int size) { return roundHalfUp(room / scale - size) / 2 * scale; };
    box.draw(picture, {.x = margin(box.width(), picture.width()),
                       .y = margin(box.height(), picture.height()),
                       .scaleX = scale,
                       .scaleY = scale,
                       .smooth = scale != 1});
}

void desaturate(Bitmap& bitmap) {
    for (int y = 0; y < bitmap.height(); ++y)
        for (int x = 0; x < bitmap.width(); ++x) {
            const std::uint32_t argb = bitmap.pixel(x, y);
            // The same weights as in desaturateFilters(), in sixths. They can't give more than
            // 255, so the multiplication below copies the grey into three bytes without a carry:
            // 0xFFFF0000 becomes 0xFF555555.
            const std::uint32_t grey = (2 * (argb >> 16 & 0xFF) + 3 * (argb >> 8 & 0xFF) + (argb & 0xFF)) / 6;
            bitmap.setPixel(x, y, (argb & 0xFF000000) | grey * 0x010101);
        }
}

}  // namespace

Thumbnail::Thumbnail(Kind kind, std::string_view textureName, int width, int height, const Ref<Image>& image,
                     bool bwFilter)
    : _kind(kind), _textureName(textureName), _width(width), _height(height), _image(image), _bwFilter(bwFilter) {}

Ref<Thumbnail> Thumbnail::into(const Ref<Image>& image, Kind kind, std::string_view textureName) {
    if (!image) return nullptr;
    // The image's size is read now; a later change of it doesn't reach the thumbnail.
    return make<Thumbnail>(kind, textureName, toInt32(image->width()), toInt32(image->height()), image);
}

void Thumbnail::init() {
    _handle = request();
    // Emptied before the observer is added, so that this can't wipe out a picture which a prompt
    // report has drawn.
    if (const auto image = _image.lock()) image->setSkin(nullptr);
    _handle->addObserver(this, on<&Thumbnail::draw>(this));
}

Ref<AssetHandle> Thumbnail::request() const {
    AssetStorage& storage = context().assetStorage();
    switch (_kind) {
        case BOAT:
            return storage.getBoatTexture(_textureName);
        case MAP_LOCATION:
            return storage.getMapLocation(_textureName);
        case CONTRACTOR:
            return storage.getContractorTexture(_textureName);
        case CAPTAIN:
            return storage.getCaptainTexture(_textureName);
        case AVATAR:
            return storage.getAvatar(_textureName);
        case INSIGNIA:
            return storage.getInsignia(_textureName);
        case UI:
            return storage.getUITexture(_textureName);
        case PACK:
            return storage.getProductTexture(_textureName);
        // A ship leaves the switch for the return below, which also gives the function a result
        // after every path.
        case SHIP:
            break;
    }
    return storage.getShipTexture(_textureName);
}

void Thumbnail::draw() {
    const auto image = _image.lock();
    if (!image) return;
    const auto bitmap = _handle->asset<Bitmap>();
    // Only a bitmap can be made grey here; an asset of another type is shown as it is.
    if (bitmap && _bwFilter) drawGrey(*bitmap);
    _picture = image->framework().textureFrom(_buffer ? _buffer : _handle->asset());
    image->setSkin(_picture);
}

void Thumbnail::drawGrey(const Bitmap& bitmap) {
    constexpr int USUAL_SIDE = 100;
    // A box without a size, such as that of an image not yet laid out, counts as 100 on that side.
    const int width = _width > 0 ? _width : USUAL_SIDE, height = _height > 0 ? _height : USUAL_SIDE;
    if (auto& spare = SpareThumbnailBuffers::of(width, height); spare.empty()) {
        _buffer = make<Bitmap>(width, height);
    } else {
        _buffer = spare.back();
        spare.pop_back();
        // The last picture has to go, since a fitted one may leave margins through which it would
        // show.
        _buffer->fill(0);
    }
    drawFitted(*_buffer, bitmap);
    desaturate(*_buffer);
}

void Thumbnail::onDispose() {
    // Another thumbnail may have put its picture there meanwhile, and that one must stay.
    if (const auto image = _image.lock(); image && _picture && image->skin() == _picture) image->setSkin(nullptr);
    // An image of the GPU among windows of the display list has been given a texture of its own for the bitmap.
    const Ref<Object> drawn = _buffer ? _buffer : _handle ? _handle->asset<Bitmap>() : nullptr;
    // Such a texture is known by its source, which isn't the bitmap that was drawn. Any other
    // picture is merely let go of.
    if (_picture && drawn && _picture->source() != drawn) _picture->dispose();
    _picture = nullptr;
    // The field is emptied first; without a handle, as before init(), there is nothing to undo.
    if (_handle) std::exchange(_handle, nullptr)->removeObserver(this);
    // Comes last, when the image no longer shows it through us: the next thumbnail of that size
    // wipes and redraws it.
    if (_buffer) SpareThumbnailBuffers::of(_buffer->width(), _buffer->height()).push_back(std::move(_buffer));
}

BuildingThumbnail::BuildingThumbnail(std::string_view textureName, const Ref<Image>& image, bool bwFilter)
    : _textureName(textureName), _image(image), _bwFilter(bwFilter) {}

Ref<BuildingThumbnail> BuildingThumbnail::into(const Ref<Image>& image, std::string_view textureName) {
    return make<BuildingThumbnail>(textureName, image);
}

void BuildingThumbnail::init() {
    if (const auto image = _image.lock()) image->setVisible(false);
    _handle = context().assetStorage().getBuildingAtlas(_textureName);
    _handle->addObserver(this, on<&BuildingThumbnail::draw>(this));
}

void BuildingThumbnail::draw() {
    const auto image = _image.lock();
    if (!image) return;
    // The picture is looked up by name among the engine's textures. If it is missing, the image
    // stays hidden.
    const Ref<Texture> main = Engine::instance().textures().find(_textureName + "_main");
    if (!main) return log.warn("Texture missing: {0}_main", {_textureName});

    image->setVisible(true);
    // The GPU shows a part of the atlas texture, whereas the display list needs a bitmap cut out
    // of it.
    if (context().useGpuFramework())
        image->setSkin(image->framework().textureFrom(withoutFrame(main)));
    else
        image->setSkin(image->framework().textureFrom(bitmapOf(*main)));
}

Ref<Texture> BuildingThumbnail::withoutFrame(const Ref<Texture>& main) const {
    // The city sets the pivot of the main picture, and a frame would put the building off the middle.
    TextureManager& textures = Engine::instance().textures();
    // The id follows from the main picture's, so a second thumbnail of the same building finds the
    // part that the first one made.
    const std::string id = main->id() + "buildingThumb";
    Ref<Texture> piece = textures.find(id);
    if (!piece) piece = textures.createPart(id, main, main->region());
    return SharedTextures::pieceOf(_handle->asset<Texture>(), piece);
}

Ref<Bitmap> BuildingThumbnail::bitmapOf(const Texture& main) const {
    const auto atlas = main.bitmap();
    // A blank pixel stands in when the atlas has no bitmap, so the caller still has something to
    // make a texture from.
    if (!atlas) return make<Bitmap>(1, 1);
    const Rect& region = main.region();
    const auto piece =
        atlas->region({toInt32(region.x), toInt32(region.y), toInt32(region.width), toInt32(region.height)});
    if (_bwFilter) desaturate(*piece);
    return piece;
}

void BuildingThumbnail::onDispose() {
    if (_handle) std::exchange(_handle, nullptr)->removeObserver(this);
}

}  // namespace brinvale
