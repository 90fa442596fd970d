#pragma once

#include <string>

#include "base/Object.h"

namespace brinvale {

class Bitmap;
class Texture;

/// The engine's textures that were loaded as assets. Several assets may meet under one id, and an image may show a
/// texture after its asset has gone; so a texture ends with the last copy of what these calls have answered.
namespace SharedTextures {

/// The texture of that id, or none. One that wasn't made here is left to its maker.
Ref<Texture> find(const std::string& id);

/// A new texture, which keeps the bitmap.
Ref<Texture> create(const std::string& id, const Ref<Bitmap>& bitmap, bool repeats = false);

/// The texture of that id as it is; only when there is none, a new one, which doesn't keep the bitmap.
Ref<Texture> findOrCreate(const std::string& id, const Ref<Bitmap>& bitmap, bool repeats = false);

/// A piece that keeps its atlas, as answered by the calls above, from ending.
Ref<Texture> pieceOf(const Ref<Texture>& atlas, const Ref<Texture>& piece);

}  // namespace SharedTextures

}  // namespace brinvale
