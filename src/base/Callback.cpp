#include "base/Callback.h"

namespace brinvale::callback {

std::uint64_t nameTag(std::string_view name) {
    std::uint64_t hash = 14695981039346656037ull;  // FNV-1a
    for (unsigned char c : name) hash = (hash ^ c) * 1099511628211ull;
    return hash | (1ull << 63);  // never 0, never the address of a method
}

const Object* nextUnowned() {
    // Only ever compared, never followed.
    static std::uintptr_t last = 0;
    return reinterpret_cast<const Object*>(last += 2);
}

}  // namespace brinvale::callback
