#pragma once

namespace brinvale {

/// The passes in which the 3D models of the city are drawn.
struct RenderType {
    static constexpr int UNLIT = 0;
    static constexpr int MODEL_RENDER = 1;
    static constexpr int REFLECTION_RENDER = 2;
    static constexpr int SHADOW_RENDER = 3;
    static constexpr int ERASE_RENDER = 4;
};

}  // namespace brinvale
