#pragma once

#include <vector>

#include "base/Object.h"

namespace brinvale {

class Batcher;
class Camera;
class NodeComponent;

/// A place in the scene. It holds one component and children, which are drawn after it, in their order. A node is drawn
/// by the cameras that share a bit with its group; without a group of its own, by those of its parent.
class Node : public Object {
public:
    void addChild(const Ref<Node>& child);
    void removeChild(Node& child);
    void removeFromParent();
    const std::vector<Ref<Node>>& children() const { return _children; }
    Ref<Node> parent() const { return _parent.lock(); }

    /// Puts the component on the node, in place of the present one, which is disposed.
    template <class T>
    Ref<T> setComponent(Ref<T> component) {
        attach(component);
        return component;
    }
    const Ref<NodeComponent>& component() const { return _component; }

    int cameraGroup() const;
    void setCameraGroup(int bits) { _cameraGroup = bits; }

    bool isVisible() const { return _visible; }
    void setVisible(bool visible) { _visible = visible; }

    /// Whether the pointer reaches the node's component, and its children's.
    void setMouseEnabled(bool enabled) { _mouseEnabled = enabled; }
    bool isMouseEnabled() const { return _mouseEnabled; }
    void setMouseChildren(bool enabled) { _mouseChildren = enabled; }
    bool hasMouseChildren() const { return _mouseChildren; }

protected:
    /// Disposes the component and the children as well.
    void onDispose() override;

private:
    void attach(const Ref<NodeComponent>& component);

    std::vector<Ref<Node>> _children;
    Weak<Node> _parent;
    Ref<NodeComponent> _component;
    int _cameraGroup = 0;
    bool _visible = true, _mouseEnabled = true, _mouseChildren = true;
};

}  // namespace brinvale
