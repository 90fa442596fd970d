#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "engine/Texture.h"

namespace brinvale {

class TexturePage;
class Window;

struct TextureOptions {
    double scaleFactor = 1;
    bool repeats = false;
    bool isPremultiplied = false;  ///< the bitmap's colours are multiplied by its opacity already
    TextureFilter filtering = TextureFilter::LINEAR;
};

/// All textures by their ids, until they are disposed. An id is given once: a second texture under it is refused.
class TextureManager {
public:
    TextureManager() = default;
    TextureManager(const TextureManager&) = delete;
    TextureManager& operator=(const TextureManager&) = delete;

    /// The texture, or none.
    Ref<Texture> find(std::string_view id) const;

    /// Shows the bitmap as it is now; the upload waits until it is first drawn. Without an id, the texture belongs to
    /// the caller alone.
    Ref<Texture> create(const std::string& id, const Ref<Bitmap>& bitmap, const TextureOptions& options = {});

    /// A picture inside another one. The region is in the atlas's pixels; a trimmed picture tells its untrimmed frame.
    Ref<Texture> createPart(const std::string& id, const Ref<Texture>& atlas, const Rect& region,
                            const std::optional<Rect>& frame = std::nullopt);

    /// One white, opaque pixel, to be tinted.
    const Ref<Texture>& white();

    std::size_t count() const { return _textures.size(); }
    void disposeAll();

private:
    friend class Engine;
    friend class Texture;

    std::shared_ptr<TextureStorage> store(const Ref<Bitmap>& bitmap, const TextureOptions& options);
    Ref<Texture> keep(const Ref<Texture>& texture);
    void forget(Texture& texture);

    OrderedMap<std::string, Ref<Texture>> _textures;
    std::vector<std::shared_ptr<TexturePage>> _pages;  // those that bitmaps share
    Ref<Texture> _white;
    Ref<Window> _window;  // once the engine is initialized
};

}  // namespace brinvale
