#pragma once

namespace brinvale {

/// A colour in four channels of 0 to 255.
struct Color {
    int a = 0;
    int r = 0;
    int g = 0;
    int b = 0;

    bool operator==(const Color&) const = default;
};

}  // namespace brinvale
