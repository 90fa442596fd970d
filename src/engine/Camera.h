#pragma once

#include "engine/NodeComponent.h"

namespace brinvale {

/// Shows one group of the scene's nodes on the stage: its position lies at the stage's centre. It works while its node
/// belongs to the scene, or once the engine has been told to use it.
class Camera : public NodeComponent {
public:
    double x() const { return _position.x; }
    double y() const { return _position.y; }
    void setPosition(double x, double y) { _position = {x, y}; }

    double zoom() const { return _zoom; }
    void setZoom(double zoom) { _zoom = zoom; }

    /// The nodes that it shows: those that share a bit with this.
    int group() const { return _group; }
    void setGroup(int bits) { _group = bits; }

    /// From now on shows an area of this size from (0, 0), as large as the stage allows, in the stage's top left
    /// corner. Set it again when the stage changes.
    void setViewport(double width, double height);

    /// From the scene's units to stage pixels.
    Transform toStage() const;
    Point toScene(const Point& stage) const { return toStage().inverse().apply(stage); }

private:
    Point _position;
    double _zoom = 1;
    int _group = 0;
    bool _isTopLeft = false;
};

}  // namespace brinvale
