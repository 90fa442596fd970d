#pragma once

#include <optional>

#include "platform/Bitmap.h"

namespace brinvale {

/// The quick way through the kind of PNG that all large pictures are: three or four channels of eight bits, in rows.
/// It unpacks the picture in one piece, in a third of the time that a stream takes. The size is that of the header,
/// and checked already. Whatever is amiss gives none, and is left to the library to name.
std::optional<Pixels> decodePlainPng(const Bytes& file, int width, int height, bool hasAlpha);

}  // namespace brinvale
