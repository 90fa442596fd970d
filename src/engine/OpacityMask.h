#pragma once

#include <cstdint>
#include <vector>

#include "platform/Bitmap.h"

namespace brinvale {

/// A picture's opacity without its colours, for finding what a pointer is on. Most of a picture is wholly clear or
/// wholly solid: only the stretches of pixels that are neither take room.
class OpacityMask {
public:
    OpacityMask() = default;
    explicit OpacityMask(const Pixels& pixels);

    /// From 0 to 255, of the pixel with that number, counted row by row.
    int at(std::size_t pixel) const { return _values[_starts[pixel / STRETCH] + pixel % STRETCH]; }

private:
    static constexpr std::size_t STRETCH = 32;

    std::vector<std::uint32_t> _starts;  // of each stretch, among the values
    Bytes _values;                       // a clear stretch, a solid one, and all the others
};

}  // namespace brinvale
