/*
 * Packs a picture's alpha into stretches of 32 pixels, where all the clear ones share one place
 * among the values and all the solid ones another.
 */
#include "engine/OpacityMask.h"

#include <algorithm>
#include <array>

namespace brinvale {

OpacityMask::OpacityMask(const Pixels& pixels) : _values(2 * STRETCH) {
    constexpr std::uint32_t CLEAR = 0, SOLID = STRETCH;
    std::fill_n(&_values[SOLID], STRETCH, 255);

    const std::size_t count = pixels.rgba.size() / 4;
    _starts.reserve(count / STRETCH + 1);
    for (std::size_t first = 0; first < count; first += STRETCH) {
        // The last stretch is filled up with zeros. Of 40 solid pixels, the first 32 share the
        // solid stretch, while the other 8 are stored with 24 zeros, starting at 64.
        std::array<std::uint8_t, STRETCH> stretch{};
        const std::uint8_t* rgba = &pixels.rgba[first * 4];
        for (std::size_t i = 0, length = std::min(STRETCH, count - first); i < length; ++i)
            stretch[i] = rgba[i * 4 + 3];

        if (std::equal(stretch.begin(), stretch.end(), &_values[CLEAR])) {
            _starts.push_back(CLEAR);
        } else if (std::equal(stretch.begin(), stretch.end(), &_values[SOLID])) {
            _starts.push_back(SOLID);
        } else {
            _starts.push_back(static_cast<std::uint32_t>(_values.size()));
            _values.insert(_values.end(), stretch.begin(), stretch.end());
        }
    }
    _values.shrink_to_fit();
}

}  // namespace brinvale
