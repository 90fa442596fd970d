#pragma once

namespace brinvale {

/// The keys that the game listens to, as keyboard events name them.
struct KeyCode {
    static constexpr int BACK = 8;
    static constexpr int ESCAPE = 27;
    static constexpr int LEFT_ARROW = 37;
    static constexpr int RIGHT_ARROW = 39;
    static constexpr int NUMBER_1 = 49;
    static constexpr int NUMBER_2 = 50;
    static constexpr int NUMBER_3 = 51;
    static constexpr int F7 = 118;
    static constexpr int BACKQUOTE = 192;
    static constexpr int LEFT_BRACKET = 219;
    static constexpr int RIGHT_BRACKET = 221;
};

}  // namespace brinvale
