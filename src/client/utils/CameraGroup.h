#pragma once

namespace brinvale {

/// A screen gives its camera and its root node the same bit, so that a camera draws and picks only its own screen.
struct CameraGroup {
    static constexpr int CITY_SCREEN = 1;
    static constexpr int MAP_SCREEN = 2;
    static constexpr int SHIP_OVERVIEW_SCREEN = 4;
    static constexpr int UI = 8;
    static constexpr int SNOWFLAKE = 16;
};

}  // namespace brinvale
