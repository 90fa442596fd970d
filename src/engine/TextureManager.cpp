/*
 * Makes textures, keeps the named ones by id, and packs small bitmaps together on shared pages to
 * save draw calls. A new bitmap goes through store() to a page and through keep() into the list; a
 * part goes only through keep(), as it uses its atlas's storage. Disposal comes back from the
 * texture through forget().
 */
#include "engine/TextureManager.h"

#include "base/Error.h"
#include "engine/TextureStorage.h"
#include "platform/Window.h"

namespace brinvale {

Ref<Texture> TextureManager::find(std::string_view id) const {
    const auto* texture = _textures.find(id);
    return texture ? *texture : nullptr;
}

Ref<Texture> TextureManager::create(const std::string& id, const Ref<Bitmap>& bitmap, const TextureOptions& options) {
    if (!_window) throw Error("Gpu not initialized");
    if (!bitmap || bitmap->pixels().rgba.empty()) throw Error("The texture \"" + id + "\" has no bitmap");

    // The graphics calls behind pages need a current context.
    _window->makeCurrent();
    if (std::max(bitmap->width(), bitmap->height()) > TexturePage::largestSide())
        throw Error("The texture \"" + id + "\" is too large for this machine's graphics");
    const Rect region{0, 0, double(bitmap->width()), double(bitmap->height())};
    return keep(make<Texture>(id, store(bitmap, options), region, options.scaleFactor));
}

std::shared_ptr<TextureStorage> TextureManager::store(const Ref<Bitmap>& bitmap, const TextureOptions& options) {
    // Four of the largest that share fit into the largest page, with a border of one pixel around each. What is larger
    // would leave most of a page empty, and is worth a draw call.
    constexpr int LARGEST_SHARED = 1024, FIRST_PAGE = 1040, LARGEST_PAGE = 2080;
    const int width = bitmap->width(), height = bitmap->height(), most = TexturePage::largestSide();
    // Repeating works on a whole OpenGL texture, so such a picture can't share its page. The limit
    // of two below the largest side leaves room for the border.
    if (options.repeats || std::max(width, height) > std::min(LARGEST_SHARED, most - 2)) {
        const auto page = std::make_shared<TexturePage>(_window, width, height, options.repeats);
        // This page is exactly as large as the picture, so the place is there without a border.
        return std::make_shared<TextureStorage>(page, *page->reserve(width, height), bitmap, options);
    }
    for (const auto& page : _pages)
        if (const auto place = page->reserve(width + 2, height + 2))
            return std::make_shared<TextureStorage>(page, *place, bitmap, options);

    const int side = std::min(_pages.empty() ? FIRST_PAGE : LARGEST_PAGE, most);
    _pages.push_back(std::make_shared<TexturePage>(_window, side, side, false));
    // A new page has room for what comes here: 1024 and its border take 1026 of at least 1040, or
    // of the machine's limit, which the check above respects.
    return std::make_shared<TextureStorage>(_pages.back(), *_pages.back()->reserve(width + 2, height + 2), bitmap,
                                            options);
}

Ref<Texture> TextureManager::createPart(const std::string& id, const Ref<Texture>& atlas, const Rect& region,
                                        const std::optional<Rect>& frame) {
    const auto& storage = atlas->storage();
    // The region counts from the corner of the whole bitmap, even if the atlas is itself a part.
    if (region.x < 0 || region.y < 0 || region.right() > storage->width || region.bottom() > storage->height)
        throw Error("The texture \"" + id + "\" lies outside of \"" + atlas->id() + "\"");

    const auto part = make<Texture>(id, storage, region, atlas->scaleFactor());
    part->_isPart = true;
    if (frame) {
        part->_frame = frame;
        // The way from the region's centre to the frame's. A region 20 wide in a frame 30 wide
        // with x -4 gives 5 - 4 = 1 pixel to the right, then scaled to units.
        part->_pivot = {((frame->width - region.width) / 2 + frame->x) * atlas->scaleFactor(),
                        ((frame->height - region.height) / 2 + frame->y) * atlas->scaleFactor()};
    }
    return keep(part);
}

const Ref<Texture>& TextureManager::white() {
    // The empty id keeps it out of the list, so find() doesn't return it.
    if (!_white) _white = create("", make<Bitmap>(1, 1, 0xFFFFFFFF));
    return _white;
}

Ref<Texture> TextureManager::keep(const Ref<Texture>& texture) {
    // Nameless textures get no manager, and disposeAll() doesn't reach them through the list.
    if (texture->id().empty()) return texture;
    if (_textures.contains(texture->id()))
        throw Error("There is already a texture with the id \"" + texture->id() + "\"");
    _textures.set(texture->id(), texture);
    // Set only once the texture is listed. One refused for a taken id has no manager, so its
    // disposal can't erase the texture that holds the id.
    texture->_manager = this;
    return texture;
}

void TextureManager::forget(Texture& texture) {
    // The list may hold the last reference, and erasing it would destroy the texture in the middle
    // of its own disposal.
    const Ref<Texture> kept = refOf(&texture);
    _textures.erase(texture.id());
    if (texture._isPart) return;

    // Collected first, because disposing of a part calls forget() again, which erases from the
    // list this loop runs over.
    std::vector<Ref<Texture>> parts;
    for (const auto& [id, other] : _textures)
        if (other->storage() == texture.storage()) parts.push_back(other);
    for (const auto& part : parts) part->dispose();
}

void TextureManager::disposeAll() {
    // Starts from the front each time, since one disposal can take several entries along and leave
    // iterators invalid.
    while (!_textures.empty()) {
        const Ref<Texture> texture = _textures.begin()->second;
        texture->dispose();
    }
    _white = nullptr;
    _pages.clear();
}

}  // namespace brinvale
