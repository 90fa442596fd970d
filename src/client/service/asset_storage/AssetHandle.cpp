/*
 * Joins one loader to the owners that wait for its asset. onTryEnded() hears of each try and, once
 * the asset has loaded or the last try has failed, sets a timer; deliver() then calls the
 * observers that aren't marked as handled. Those who come after a success are called at once,
 * unless that timer is pending.
 */
#include "client/service/asset_storage/AssetHandle.h"

#include <algorithm>

#include "base/Uncaught.h"
#include "client/service/asset_storage/loaders/BaseLoader.h"
#include "platform/Platform.h"

namespace brinvale {

AssetHandle::AssetHandle(Ref<BaseLoader> loader, std::string handleKey)
    : _loader(std::move(loader)), _handleKey(std::move(handleKey)) {}

void AssetHandle::init() { _loader->addEventListener(BaseLoader::COMPLETE, on<&AssetHandle::onTryEnded>(this)); }

Ref<Object> AssetHandle::loaded() const { return _loader->asset(); }
bool AssetHandle::success() const { return _loader->success(); }
bool AssetHandle::isRunning() const { return _loader->running(); }
bool AssetHandle::isGivenUp() const { return _loader->failed() && _loader->wasLastTry(); }
std::int64_t AssetHandle::size() const { return _loader->size(); }
const std::string& AssetHandle::key() const { return _loader->key(); }
const std::string& AssetHandle::subfolder() const { return _loader->subfolder(); }
std::string_view AssetHandle::loaderType() const { return _loader->loaderType(); }
const std::string& AssetHandle::file() const { return _loader->file(); }

int AssetHandle::totalObservers() const {
    return static_cast<int>(std::ranges::count(_observers, false, &AssetObserver::isGone));
}

void AssetHandle::addObserver(const Object* owner, Callback<> onSuccess, Callback<> onFail) {
    if (isDisposed()) return;
    // Gone ones leave first: a new object may have the address of a dead one and would be taken
    // for it.
    std::erase_if(_observers, std::mem_fn(&AssetObserver::isGone));
    const auto known = std::ranges::find(_observers, owner, &AssetObserver::instance);
    if (known == _observers.end()) {
        // Only new owners count; AssetStorage discards the assets with the fewest hits first.
        ++_hits;
        _observers.push_back({owner, callback::ownerOf(owner), std::move(onSuccess), std::move(onFail)});
    } else if (!isGivenUp()) {
        known->handled = false;
    }

    if (isGivenUp())
        deliverLater();
    else if (success() && !_delivery)
        deliver();
}

void AssetHandle::removeObserver(const Object* owner) {
    std::erase_if(_observers, [owner](const AssetObserver& observer) { return observer.instance == owner; });
    if (totalObservers() == 0) cancelDelivery();
}

void AssetHandle::onTryEnded() {
    // Because of the timer, AssetStorage can book the size and make room on the event below before
    // an observer is called.
    if (success() || isGivenUp()) deliverLater();
    if (success()) dispatch(AssetHandleEvent::LOADER_SUCCESS);
}

void AssetHandle::deliverLater() {
    if (!_delivery) _delivery = platform().timers().after(0, on<&AssetHandle::deliver>(this));
}

void AssetHandle::cancelDelivery() {
    if (_delivery) platform().timers().cancel(std::exchange(_delivery, 0));
}

void AssetHandle::deliver() {
    // Cleared first, so that a callback can lead to a new timer.
    _delivery = 0;
    // Any callback may add and remove observers.
    while (true) {
        const auto next = std::ranges::find(_observers, false, &AssetObserver::handled);
        if (next == _observers.end()) return;
        // Marked before the call, and the callback is copied, because the call may move or erase
        // this entry.
        next->handled = true;
        if (!next->isGone()) guarded(Callback<>(success() ? next->onSuccess : next->onFail));
    }
}

void AssetHandle::onDispose() {
    _observers.clear();
    cancelDelivery();
    _loader->dispose();
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
