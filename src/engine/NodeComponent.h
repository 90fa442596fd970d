#pragma once

#include "engine/Geometry.h"
#include "engine/Input.h"
#include "engine/Node.h"

namespace brinvale {

/// What a node of the scene does. World screens, the interface and the snow are components; they go with their node.
class NodeComponent : public Object {
public:
    Ref<Node> node() const { return _node.lock(); }

    /// The component has just got its node.
    virtual void onAttach() {}

    /// Draws one frame, in the camera's coordinates: the batcher's view is set already.
    virtual void render(const Camera&, Batcher&) {}

    /// Hears the pointer, in the camera's coordinates, from the topmost component down until one takes it.
    virtual bool onMouse(const MouseInput&, const Point&) { return false; }
    /// What of it would take a press there.
    virtual Ref<Object> taker(const Point&) const { return nullptr; }

private:
    friend class Node;
    Weak<Node> _node;
};

}  // namespace brinvale
