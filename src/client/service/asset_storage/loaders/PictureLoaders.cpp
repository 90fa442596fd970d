/*
 * Loads pictures and delivers them as bitmaps, as shared textures or as atlases cut into named
 * pieces. A decoded bitmap arrives in a callback, which either passes it on or looks up a texture
 * by its id in SharedTextures, so that loads with the same id share one texture. An atlas needs
 * two requests in a row, first the XML and then the picture, and cuts its pieces only when its
 * texture is new.
 */
#include "client/service/asset_storage/loaders/PictureLoaders.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/service/asset_storage/LoadersManager.h"
#include "client/service/asset_storage/SharedTextures.h"
#include "client/service/asset_storage/loaders/FileExtensions.h"
#include "engine/Engine.h"
#include "platform/Xml.h"

namespace brinvale {

TextureLoader::TextureLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder,
                             LoaderData loaderData)
    : BaseLoader(LoadersManager::TEXTURE_LOADER, std::move(session), key, subfolder), _loaderData(loaderData) {}

void TextureLoader::load() {
    getPicture(listed(key() + FileExtensions::BITMAP, isForced()),
               std::bind_front(&TextureLoader::onTextureLoadSuccess, this));
}

void TextureLoader::onTextureLoadSuccess(const Ref<Bitmap>& bitmap) {
    constexpr std::string_view TAG = "TextureLoader.onTextureLoadSuccess";
    const auto* options = std::get_if<TextureLoaderData>(&_loaderData);
    // get_if gives null when the variant holds the options of another kind of loader; without them
    // it is unknown whether a bitmap or a texture is wanted, so the load fails.
    if (!options) return onFail("onTextureLoadSuccess: _loaderData is null " + key() + " " + url(), TAG);
    if (!options->isGpuTexture) return onSuccess(bitmap, sizeOf(*bitmap));
    try {
        // The key alone is the id: if a texture of that name exists already, it is the one
        // delivered.
        const auto texture = SharedTextures::findOrCreate(key(), bitmap, options->repeatable);
        onSuccess(texture, sizeOf(*texture));
    } catch (const Error& error) {
        onFail("onTextureLoadSuccess: Failed to create texture " + key() + " " + url() + " " + error.message(), TAG);
    }
}

BitmapDataLoader::BitmapDataLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::BITMAP_LOADER, std::move(session), key, subfolder) {}

void BitmapDataLoader::load() {
    // Unlike TextureLoader, this passes isForcedOrRetried(), so a retry counts like a forced load
    // when the file is looked up.
    getPicture(listed(key() + FileExtensions::BITMAP, isForcedOrRetried()),
               [this](const Ref<Bitmap>& bitmap) { onSuccess(bitmap, sizeOf(*bitmap)); });
}

AvatarLoader::AvatarLoader(std::string_view key, AvatarLoaderData loaderData)
    : BaseLoader(LoadersManager::AVATAR_LOADER, nullptr, key, ""), _loaderData(loaderData) {}

// The request is built by hand from the key and doesn't pass through listed(), which is why the
// constructor can do with a null session and an empty subfolder.
void AvatarLoader::load() { getPicture({.url = key()}, std::bind_front(&AvatarLoader::onAvatarLoadSuccess, this)); }

void AvatarLoader::onAvatarLoadSuccess(const Ref<Bitmap>& bitmap) try {
    if (!_loaderData.isGpuTexture) return onSuccess(bitmap, sizeOf(*bitmap));
    // The prefix keeps these ids apart from textures that are registered under their plain key.
    const auto texture = SharedTextures::findOrCreate("avatar_" + key(), bitmap);
    onSuccess(texture, sizeOf(*texture));
} catch (const Error& error) {
    onFail("onAvatarLoadSuccess: Failed to create texture " + url() + " " + error.message(),
           "AvatarLoader.onAvatarLoadSuccess");
}

AtlasLoader::AtlasLoader(Ref<SessionData> session, std::string_view key, std::string_view subfolder)
    : BaseLoader(LoadersManager::ATLAS_LOADER, std::move(session), key, subfolder) {}

void AtlasLoader::load() {
    getContent(listed(key() + FileExtensions::XML, isForcedOrRetried()),
               std::bind_front(&AtlasLoader::onXMLSuccess, this));
}

void AtlasLoader::onXMLSuccess(const Bytes& bytes) try {
    const auto descriptor = XmlDocument::parse(asText(bytes), key());
    // Asked for only after the XML has parsed, so a broken description costs no picture. The
    // descriptor is copied into the callback, as the local one is gone by the time the picture
    // arrives.
    getPicture(listed(key() + FileExtensions::BITMAP, isForcedOrRetried()),
               std::bind_front(&AtlasLoader::onTextureSuccess, this, descriptor));
} catch (const Error& error) {
    onFail("onXMLSuccess: Failed to create xml " + url() + " " + error.message(), "AtlasLoader.onXMLSuccess");
}

void AtlasLoader::onTextureSuccess(const XmlDocument& descriptor, const Ref<Bitmap>& bitmap) try {
    // An atlas that is still shared was cut when it was created; its pieces aren't made a second
    // time, and the new bitmap goes unused.
    Ref<Texture> atlas = SharedTextures::find(key());
    if (!atlas) {
        atlas = SharedTextures::create(key(), bitmap);
        for (const XmlNode piece : descriptor.children()) cut(atlas, piece);
        // The display list draws the thumbnails of buildings from the bitmap.
        if (context().useGpuFramework()) atlas->releaseBitmap();
    }
    onSuccess(atlas, sizeOf(*atlas));
} catch (const Error& error) {
    onFail("onTextureSuccess: Failed to create atlas " + url() + " " + error.message(), "AtlasLoader.onTextureSuccess");
}

void AtlasLoader::cut(const Ref<Texture>& atlas, const XmlNode& piece) const {
    const auto number = [&](std::string_view name) -> double { return parseLeadingInt(piece.attribute(name)); };
    // Pieces are named after their atlas: "house" in the atlas "town" becomes "town_house".
    const std::string id = key() + "_" + std::string(piece.attribute("name"));
    const Rect region{number("x"), number("y"), number("width"), number("height")};
    // One bad entry costs only itself, not the atlas. In a picture 1024 wide, a piece with x 1000
    // and width 32 ends at 1032 and is left out; with width 24 it ends at 1024 and is kept.
    if (region.isEmpty() || region.x < 0 || region.y < 0 || region.right() > atlas->nativeWidth() ||
        region.bottom() > atlas->nativeHeight())
        return log.warn("The piece {0} isn't inside the picture of its atlas, and is left out", {id});

    // Stays empty unless all four attributes are there; a partial frame counts as none.
    std::optional<Rect> frame;
    if (piece.has("frameX") && piece.has("frameY") && piece.has("frameWidth") && piece.has("frameHeight"))
        frame = Rect{number("frameX"), number("frameY"), number("frameWidth"), number("frameHeight")};
    Engine::instance().textures().createPart(id, atlas, region, frame);
}

}  // namespace brinvale
