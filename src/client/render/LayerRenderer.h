#pragma once

#include <string_view>

#include "base/Object.h"
#include "engine/Geometry.h"

namespace brinvale {

class Batcher;
class XmlNode;

/// One frame, as a screen hands it to its layers.
struct RenderData {
    Batcher& context;  ///< draws in world units
    Rect view;         ///< the part of the world that the stage shows
    double scale;      ///< the zoom
    int deltaTime;     ///< milliseconds since the frame before
};

/// One of the layers of the city or the map, which are drawn in the order of their theme.
class LayerRenderer : public Object {
public:
    /// The type is one of the screen's constants.
    explicit LayerRenderer(std::string_view type) : _type(type) {}

    std::string_view layerType() const { return _type; }

    /// Takes the layer's element of a theme: of the first right after the layer is made, then of every further one.
    virtual void swapTheme(const XmlNode&) {}
    virtual void render(const RenderData& data) = 0;

private:
    std::string_view _type;
};

}  // namespace brinvale
