#pragma once

#include <string_view>

#include "base/Value.h"

// Numbers, truth values and texts as descriptions write them.

namespace brinvale {

/// Whether a property of that type takes its value from a text.
bool isPrimitive(std::string_view type);

/// Reads a value of a primitive type. Integers may be colours, 0xRRGGBB or 0xAARRGGBB without the opacity; only "true"
/// is true. A UIError tells about a colour of another length.
Value parsePrimitive(std::string_view type, std::string_view text);

/// The integer at the beginning of a text, decimal or hexadecimal after "0x"; 0 when there is none.
std::int32_t parseInteger(std::string_view text);

}  // namespace brinvale
