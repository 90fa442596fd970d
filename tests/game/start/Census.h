#pragma once

#include <cstddef>

namespace brinvale {

/// Counts the memory blocks that the program's own code takes from now on and doesn't give back. Every object and every
/// listener has at least one. One census at a time.
class Census {
public:
    Census();
    ~Census();
    std::ptrdiff_t alive() const;
    /// Also those that it has given back.
    std::size_t taken() const;
};

}  // namespace brinvale
