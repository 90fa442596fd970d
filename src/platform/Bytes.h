#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace brinvale {

using Bytes = std::vector<std::uint8_t>;

inline Bytes toBytes(std::string_view text) { return Bytes(text.begin(), text.end()); }

/// The same bytes read as text; good as long as they stay where they are.
inline std::string_view asText(const Bytes& bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace brinvale
