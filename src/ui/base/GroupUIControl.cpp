/*
 * Makes the container of a composite control, keeps an optional skin control at its bottom, and
 * publishes the properties for access by name. Visibility and parent are the two settings that
 * concern both the control and its container, so their setters serve both.
 */
#include "ui/base/GroupUIControl.h"

#include "ui/base/layout/UILayout.h"

namespace brinvale {

GroupUIControl::GroupUIControl(IUIFactory& factory)
    : UIControl(factory.framework()), _factory(refOf(&factory)), _container(factory.framework().createGroup()) {}

void GroupUIControl::onDispose() {
    _container->dispose();
    UIControl::onDispose();
}

// The skin goes in at index 0, beneath the control's own parts, which move up by one. The field is
// empty while the old skin leaves and the new one enters; passing none just removes the old one.
void GroupUIControl::setComplexSkin(const Ref<IBaseControl>& skin) {
    if (skin == _complexSkin) return;
    if (const auto before = std::exchange(_complexSkin, nullptr)) _container->removeChild(before);
    if (skin) _container->addChildAt(skin, 0);
    _complexSkin = skin;
}

// The container changes first, because visible() reads from it.
void GroupUIControl::setVisible(bool visible) {
    _container->setVisible(visible);
    tellVisibility();
}

// The container gets the same parent as the control, not the control itself.
void GroupUIControl::setParent(const Ref<ICanHaveChildren>& parent) {
    UIControl::setParent(parent);
    _container->setParent(parent);
}

const ClassTable& GroupUIControl::classTable() {
    static const ClassTable table =
        ClassTable::of<GroupUIControl>("GroupUIControl", UIControl::classTable())
            .readOnly("container", "UIGroup", &GroupUIControl::container)
            .readOnly("factory", "UIFactory", [](GroupUIControl& control) { return refOf(&control.factory()); })
            .property("layout", "UILayout", &GroupUIControl::layout, &GroupUIControl::setLayout)
            .property("skin", "UITexture", &GroupUIControl::skin, &GroupUIControl::setSkin)
            .property("complexSkin", "IBaseControl", &GroupUIControl::complexSkin, &GroupUIControl::setComplexSkin);
    return table;
}

}  // namespace brinvale
