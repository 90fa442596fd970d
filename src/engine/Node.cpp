/*
 * Links the nodes of a scene, each held by its parent and knowing it weakly, and ties a
 * component's life to its node.
 */
#include "engine/Node.h"

#include <algorithm>

#include "engine/NodeComponent.h"

namespace brinvale {

void Node::addChild(const Ref<Node>& child) {
    // A child that is added again moves to the end, and so is drawn last.
    child->removeFromParent();
    _children.push_back(child);
    child->_parent = weakOf(this);
}

void Node::removeChild(Node& child) {
    const auto place = std::ranges::find(_children, &child, &Ref<Node>::get);
    if (place == _children.end()) return;
    child._parent.reset();
    _children.erase(place);
}

void Node::removeFromParent() {
    if (const auto parent = _parent.lock()) parent->removeChild(*this);
}

void Node::attach(const Ref<NodeComponent>& component) {
    if (_component) _component->dispose();
    _component = component;
    if (!component) return;
    // Set before onAttach(), so that node() works in there.
    component->_node = weakOf(this);
    component->onAttach();
}

int Node::cameraGroup() const {
    const auto parent = _parent.lock();
    return _cameraGroup || !parent ? _cameraGroup : parent->cameraGroup();
}

void Node::onDispose() {
    removeFromParent();
    if (_component) _component->dispose();
    // Each child leaves _children while it is disposed, so the loop needs a copy.
    const auto children = _children;
    for (const auto& child : children) child->dispose();
    _children.clear();
}

}  // namespace brinvale
