#pragma once

#include <unordered_map>

#include "engine/Texture.h"
#include "engine/display/Painter.h"

namespace brinvale {

class Batcher;

/// Draws display objects on the stage. Bitmaps are uploaded when they are first drawn or have changed, and let go with
/// the last one who holds them.
class StagePainter : public Painter {
public:
    void begin(Batcher& batcher);
    /// Lets every upload go.
    void clear();

    void draw(const Picture& picture, const Rect& area, const Transform& place, const Tint& tint) override;
    void veil() override;
    std::optional<Rect> mask() const override;
    void setMask(const std::optional<Rect>& mask) override;

private:
    struct Upload {
        Weak<Bitmap> bitmap;
        Ref<Texture> texture;
        int revision = 0;
    };
    Texture& textureOf(const Picture& picture);

    Batcher* _batcher = nullptr;
    std::unordered_map<const Bitmap*, Upload> _uploads;
    int _lastId = 0;
};

}  // namespace brinvale
