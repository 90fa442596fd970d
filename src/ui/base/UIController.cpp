/*
 * Leads a controller and its traits through the life of a view. View, data and the created and
 * started states are stored here and then handed to each trait, and a state that already holds is
 * not passed on again. Listeners are kept in lists tied to these states, so they end when the
 * controller stops or is disposed.
 */
#include "ui/base/UIController.h"

#include "base/ClassTable.h"
#include "ui/base/UITrace.h"

namespace brinvale {

// Life

void UIController::setView(const Ref<IView>& view) {
    _view = view;
    // A missing view, or one without a components map, clears the references, so none to the
    // previous view's components stay behind.
    if (const auto components = view ? view->componentsMap() : nullptr)
        _components.createReferences(*components);
    else
        _components.clear();
    for (const auto& trait : _traits) trait->setView(view);
}

void UIController::setData(const Value& data) {
    _data = data;
    for (const auto& trait : _traits) trait->setData(data);
}

void UIController::setCreated() {
    if (_isCreated) return;
    _isCreated = true;
    for (const auto& trait : _traits) trait->setCreated();
}

void UIController::setStarted(bool started) {
    if (started == _isStarted) return;
    _isStarted = started;
    // The controller's own listeners end before the traits are told.
    if (!started) _whileStarted.end();
    for (const auto& trait : _traits) trait->setStarted(started);
}

void UIController::setDisposed() {
    // Does nothing unless created, and resets the flag, so setCreated() works again afterwards.
    if (!_isCreated) return;
    _isCreated = false;
    _whileCreated.end();
    for (const auto& trait : _traits) trait->setDisposed();
}

void UIController::onDispose() {
    // Ends both lists whatever the flags say, for a controller that is disposed of without having
    // been stopped.
    _whileStarted.end();
    _whileCreated.end();
}

std::optional<UIRectangle> UIController::viewBounds() const {
    const auto root = _view ? _view->root() : nullptr;
    if (!root) return std::nullopt;
    return UIRectangle{root->x(), root->y(), root->width(), root->height()};
}

// Traits

Ref<UIController> UIController::addTrait(const Ref<UIController>& trait) {
    // A late trait catches up in a fixed order: view, created, data, started. Each flag is set
    // before its hook runs, so start() already finds the trait started.
    if (_view) trait->setView(_view);
    if (_isCreated) {
        trait->setCreated();
        trait->create();
    }
    if (!_data.isNone()) trait->setData(_data);
    if (_isStarted) {
        trait->setStarted(true);
        trait->start();
    } else if (trait->isStarted()) {
        trait->stop();
        trait->setStarted(false);
    }
    // Joins the list last, so changes made while it catches up are not passed to it by the setters
    // as well.
    _traits.push_back(trait);
    return trait;
}

Ref<UIController> UIController::removeTrait(const Ref<UIController>& trait) {
    const auto place = std::ranges::find(_traits, trait);
    if (place == _traits.end()) return nullptr;
    const auto removed = trait;  // may be the list's own reference
    _traits.erase(place);
    // The hooks run before the flags fall, so the trait's listeners are still in place during
    // stop() and destroy(). Both are called even if the trait was never started.
    removed->stop();
    removed->destroy();
    removed->setStarted(false);
    removed->setDisposed();
    return removed;
}

// Listeners

UIController::Mappings::List::iterator UIController::Mappings::find(const EventDispatcher& dispatcher,
                                                                    std::string_view type) {
    return std::ranges::find_if(_list, [&](const auto& mapping) {
        const auto* other = dynamic_cast<const EventMapping*>(mapping.get());
        // A dispatcher that no longer exists locks to null and matches nothing.
        return other && other->type == type && other->dispatcher.lock().get() == &dispatcher;
    });
}

void UIController::Mappings::add(EventDispatcher& dispatcher, std::string_view type,
                                 const EventDispatcher::Listener& listener) {
    // One mapping is kept for each dispatcher and type; a second listener for the same pair is
    // turned down, even if it is a different one.
    if (find(dispatcher, type) != _list.end()) {
        uiTrace.warn("Already listening for {0} on {1}", {type, dispatcher.type().name()});
        return;
    }
    _list.push_back(std::make_unique<EventMapping>(dispatcher, type, listener));
    dispatcher.addEventListener(type, listener);
}

void UIController::Mappings::remove(EventDispatcher& dispatcher, std::string_view type,
                                    const EventDispatcher::Listener& listener) {
    dispatcher.removeEventListener(type, listener);
    if (const auto found = find(dispatcher, type); found != _list.end()) _list.erase(found);
}

void UIController::Mappings::end() {
    List ended;
    // Emptied before the mappings end, so whatever is added meanwhile goes into a fresh list and
    // does not disturb the loop.
    ended.swap(_list);
    for (const auto& mapping : ended) mapping->end();
}

}  // namespace brinvale
