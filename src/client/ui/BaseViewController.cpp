/*
 * Carries a window through its life and takes its traits along: setView() fills the listed
 * components, start(), passData() and stop() are handed on, and close() runs stop() before the
 * window is taken away. The view, the id and the last data are kept, so that attach() can bring a
 * late trait to the same point. The started flag decides whether such a trait is started and
 * whether disposal still has to stop anything.
 */
#include "client/ui/BaseViewController.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/ui/UIService.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

// A trait may add or remove others while it is called, so the calls go through a copy of the list.

void BaseViewController::setView(const Ref<IView>& view, const Ref<UIView>& id) {
    _view = view;
    // Without an id the placeholder from the field's initialiser stays, so *_id can be read either
    // way.
    if (id) _id = id;
    if (const auto components = view->componentsMap()) _components.createReferences(*components);
    for (const auto& trait : std::vector(_traits)) trait->setView(view, _id);
}

void BaseViewController::start() {
    // Raised before the calls: a trait that is added during the loop isn't in the copy, and
    // attach() starts it by this flag.
    _started = true;
    for (const auto& trait : std::vector(_traits))
        if (_started) trait->start();  // one of them may close the window
}

void BaseViewController::stop() {
    _started = false;
    for (const auto& trait : std::vector(_traits)) trait->stop();
    BaseController::stop();
}

void BaseViewController::passData(const Value& data) {
    _data = data;
    for (const auto& trait : std::vector(_traits)) trait->passData(data);
}

void BaseViewController::close() {
    const auto self = refOf(this);  // the manager lets go of it, and its listeners haven't heard yet
    stop();
    // The false keeps hide() from calling close() again.
    if (auto* ui = serviceOfRun<UIService>()) ui->hide(*_id, false);
    _closed.dispatch(*_id);
    _closed.removeAll();
}

void BaseViewController::onDispose() {
    // After a close() the flag is down, so the traits aren't stopped twice.
    if (_started) stop();
    BaseController::onDispose();
}

void BaseViewController::attach(const Ref<BaseViewBehaviour>& trait) {
    _traits.push_back(trait);
    if (_view) trait->setView(_view, _id);
    if (_data.asBool()) trait->passData(_data);
    if (_started) trait->start();
}

Ref<BaseViewBehaviour> BaseViewController::removeTrait(const Ref<BaseViewBehaviour>& trait) {
    const auto place = std::ranges::find(_traits, trait);
    if (place == _traits.end()) return nullptr;
    // Our reference keeps the trait alive once the list has let go of it, so that it can still be
    // stopped.
    const auto removed = std::move(*place);
    _traits.erase(place);
    removed->stop();
    return removed;
}

std::optional<UIRectangle> BaseViewController::viewBounds() const {
    const auto root = _view ? _view->root() : nullptr;
    if (!root) return std::nullopt;
    return UIRectangle{root->x(), root->y(), root->width(), root->height()};
}

Value BaseViewController::component(std::string_view id) const {
    const auto components = _view ? _view->componentsMap() : nullptr;
    return components ? components->itemFor(id) : Value();
}

void BaseViewController::fillText(const Ref<IHaveText>& component, const std::vector<Value>& values) {
    if (component) _view->updateLocalizedProperty(std::dynamic_pointer_cast<Object>(component), "text", values);
}

void BaseViewController::mapRows(ListControl& list, const Callback<const Value&>& listener) {
    // Each call gives the list a new signal, which replaces the one that it had.
    list.setControlSignal(std::make_shared<BrinvaleSignal<const Value&>>());
    mapSignal(*list.controlSignal(), listener);
}

}  // namespace brinvale
