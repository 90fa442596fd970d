#pragma once

#include <variant>

namespace brinvale {

/// What is to become of a picture: `getTexture("water", {.isGpuTexture = true, .repeatable = true})`.
struct TextureLoaderData {
    bool isGpuTexture = true;  ///< a Texture of the engine; otherwise it stays a Bitmap
    bool repeatable = false;
};

struct AvatarLoaderData {
    bool isGpuTexture = true;
};

/// The options of a request, where its kind has any.
using LoaderData = std::variant<std::monostate, TextureLoaderData, AvatarLoaderData>;

}  // namespace brinvale
