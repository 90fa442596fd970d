/*
 * Requests a list of assets together and dispatches a single COMPLETE for them. start() turns each
 * record into a handle and observes it; a success leads to onLoaded(), which completes only when
 * firstMissing() finds nothing, and a failure to onFailed(), which disposes of the bulk. Observing
 * is what keeps the handles in memory, so onDispose() ends it for each.
 */
#include "client/service/asset_storage/AssetBulk.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/service/asset_storage/AssetStorage.h"

namespace brinvale {

void AssetBulk::addAsset(std::string_view type, std::string_view key, const LoaderData& loaderData) {
    if (!_started) _records.push_back({std::string(type), std::string(key), loaderData});
}

void AssetBulk::addAsset(const Ref<AssetHandle>& handle) {
    if (!_started) _records.push_back({std::string(handle->loaderType()), handle->key(), {}, handle});
}

void AssetBulk::start() {
    if (std::exchange(_started, true) || isDisposed()) return;
    if (_records.empty()) return onLoaded();
    // The last of them may complete the bulk, and a listener dispose of it.
    for (std::size_t i = 0; i < _records.size(); ++i) {
        if (!_records[i].handle) _records[i].handle = request(_records[i]);
        // This copy keeps the handle alive while addObserver() runs, since a disposal in there
        // empties _records, which also ends the loop.
        const Ref<AssetHandle> handle = _records[i].handle;
        handle->addObserver(this, on<&AssetBulk::onLoaded>(this), on<&AssetBulk::onFailed>(this));
    }
}

Ref<AssetHandle> AssetBulk::request(const Record& record) {
    AssetStorage& storage = context().assetStorage();
    if (record.type == LoadersManager::XML_LOADER) return storage.getXML(record.key);
    if (record.type == LoadersManager::ATLAS_LOADER) return storage.getAtlas(record.key);
    if (record.type == LoadersManager::TEXTURE_LOADER) return storage.getTexture(record.key, record.loaderData);
    throw Error("AssetBulk.start: Unimplemented loader type");
}

const AssetHandle* AssetBulk::find(std::string_view key) const {
    const auto record = std::ranges::find(_records, key, &Record::key);
    return record == _records.end() ? nullptr : record->handle.get();
}

const AssetBulk::Record* AssetBulk::firstMissing() const {
    // A record without a handle counts as missing. If the first of three is already in memory, its
    // success arrives inside start() while the second may have no handle yet, and the bulk doesn't
    // complete early.
    for (const Record& record : _records)
        if (!record.handle || !record.handle->success()) return &record;
    return nullptr;
}

void AssetBulk::onLoaded() {
    if (_success || firstMissing()) return;
    _success = true;
    dispatch(COMPLETE);
}

void AssetBulk::onFailed() {
    // Read first, because dispose() empties the records.
    _dictKey = firstMissing()->handle->handleKey();
    dispose();
    dispatch(COMPLETE);
}

void AssetBulk::onDispose() {
    for (const Record& record : std::exchange(_records, {}))
        if (record.handle) record.handle->removeObserver(this);
    EventDispatcher::onDispose();
}

}  // namespace brinvale
