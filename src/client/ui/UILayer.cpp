/*
 * Keeps the views of one layer in step with its group. A skin on the group is what makes the layer
 * modal, and such a layer shows itself with its first view and hides with its last.
 */
#include "client/ui/UILayer.h"

#include <cmath>

#include "ui/UIFactory.h"
#include "ui/base/UIGroup.h"
#include "ui/base/layout/UILayoutData.h"

namespace brinvale {

UILayer::UILayer(int layerId, Ref<UIGroup> group, UIFactory& factory)
    : _layerId(layerId), _group(std::move(group)), _factory(refOf(&factory)) {}

bool UILayer::isModal() const { return _group->skin() != nullptr; }

void UILayer::addChild(const Ref<IView>& view) {
    _views.push_back(view);
    if (isModal()) {
        setVisible(true);
        const auto centred = make<UILayoutData>();
        centred->setHorizontal(0);
        centred->setVertical(0);
        // Views on a modal layer are centred by the layout; elsewhere their own position counts.
        view->root()->setLayoutData(centred);
    }
    _group->addChild(view->root());
}

bool UILayer::removeChild(const Ref<IView>& view) {
    // A view of another layer is refused before the group is touched.
    if (!std::erase(_views, view)) return false;
    _group->removeChild(view->root());
    if (isModal() && _views.empty()) setVisible(false);
    return true;
}

void UILayer::resize(double width, double height) {
    // The dimming reaches the last pixel.
    _group->setWidth(isModal() ? std::ceil(width) : std::trunc(width));
    _group->setHeight(isModal() ? std::ceil(height) : std::trunc(height));
}

bool UILayer::visible() const { return _group->visible(); }

void UILayer::setVisible(bool visible) { _group->setVisible(visible); }

void UILayer::onDispose() {
    _views.clear();
    _group->dispose();
    Object::onDispose();
}

}  // namespace brinvale
