#pragma once

#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "engine/Texture.h"

namespace brinvale {

struct TextureOptions {
    double scaleFactor = 1;
    bool repeats = false;
    bool isPremultiplied = false;  ///< the bitmap's colours are multiplied by its opacity already
    std::optional<TextureFilter> filtering = std::nullopt;
};

/// All textures by their ids. An id is given once: a second texture under it is refused.
class TextureManager {
public:
    /// The texture, or none.
    Ref<Texture> find(std::string_view id) const;

    /// Uploads the bitmap at once.
    Ref<Texture> create(const std::string& id, const Ref<Bitmap>& bitmap, const TextureOptions& options = {});

    /// A picture inside another one. The region is in the atlas's pixels; a trimmed picture tells its untrimmed frame.
    /// Going with the atlas, it is disposed with it.
    Ref<Texture> createPart(const std::string& id, const Texture& atlas, const Rect& region,
                            const std::optional<Rect>& frame = std::nullopt, bool isRotated = false);

    /// An empty, transparent texture without an id, to draw into.
    Ref<Texture> createCanvas(int width, int height);

    /// What textures that don't say get.
    TextureFilter defaultFiltering() const { return _defaultFiltering; }
    void setDefaultFiltering(TextureFilter filtering) { _defaultFiltering = filtering; }

    std::size_t count() const { return _textures.size(); }
    void disposeAll();

private:
    friend class Texture;
    Ref<Texture> keep(Ref<Texture> texture);

    OrderedMap<std::string, Ref<Texture>> _textures;
    TextureFilter _defaultFiltering = TextureFilter::LINEAR;
};

}  // namespace brinvale
