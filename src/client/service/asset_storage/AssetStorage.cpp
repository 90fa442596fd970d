/*
 * Maps logical names to shared handles and keeps the memory of each kind near its limit. The
 * public getters choose a loader type and a folder and meet in request(), which answers the known
 * handle or has the LoadersManager queue a new loader. When an asset has loaded, onLoaded() adds
 * its size to the account of its type and calls makeRoom() if that is over the limit. Handles with
 * observers aren't discarded there, so a limit can be exceeded while they are in use.
 */
#include "client/service/asset_storage/AssetStorage.h"

#include <algorithm>
#include <limits>

#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/service/asset_storage/LoadersManager.h"
#include "client/service/asset_storage/loaders/BaseLoader.h"
#include "platform/Limits.h"
#include "platform/Platform.h"

namespace brinvale {

void AssetStorage::init() {
    constexpr std::int64_t MIB = limits::MEBIBYTE;
    const std::int64_t memory = platform().device().memoryBytes();
    // A device that reports a memory of 0 isn't taken for a small one; neither is one with exactly
    // 1536 MiB.
    const bool isSmallDevice = memory > 0 && memory < 1536 * MIB;

    // Of the other kinds, nothing is kept that isn't observed.
    _memory[LoadersManager::TEXTURE_LOADER].limit = 20 * MIB;
    _memory[LoadersManager::ATLAS_LOADER].limit = (isSmallDevice ? 40 : 80) * MIB;
    _memory[LoadersManager::G3D_SCENE_LOADER].limit = 40 * MIB;
    _memory[LoadersManager::AVATAR_LOADER].limit = 2 * MIB;
    // 2,147,483,647 bytes, so unobserved sounds stay until all sounds together take 2 GiB.
    _memory[LoadersManager::SOUND_LOADER].limit = std::numeric_limits<std::int32_t>::max();

    _loadersManager = make<LoadersManager>(refOf(&context().sessionData()));
}

Ref<AssetHandle> AssetStorage::getTexture(std::string_view key, const LoaderData& options) {
    return request(LoadersManager::TEXTURE_LOADER, "texture/", key, options);
}

Ref<AssetHandle> AssetStorage::getTexture(std::string_view key, TextureLoaderData options) {
    return getTexture(key, LoaderData(options));
}

Ref<AssetHandle> AssetStorage::getUITexture(std::string_view key) { return requestPicture("texture/ui/mobile/", key); }

Ref<AssetHandle> AssetStorage::getInsignia(std::string_view key) { return requestPicture("texture/insignia/", key); }

Ref<AssetHandle> AssetStorage::getMapLocation(std::string_view key) {
    return requestPicture("texture/mapLocation/mobile/", key);
}

Ref<AssetHandle> AssetStorage::getShipTexture(std::string_view key) { return requestPicture("texture/ship/", key); }

Ref<AssetHandle> AssetStorage::getBoatTexture(std::string_view key) { return requestPicture("texture/boat/", key); }

Ref<AssetHandle> AssetStorage::getContractorTexture(std::string_view key) {
    return requestPicture("texture/contractor/", key);
}

Ref<AssetHandle> AssetStorage::getCaptainTexture(std::string_view key) {
    return requestPicture("texture/captain/mobile/", key);
}

Ref<AssetHandle> AssetStorage::getProductTexture(std::string_view key) {
    return requestPicture("texture/product/", key);
}

Ref<AssetHandle> AssetStorage::getAvatar(std::string_view address) {
    // The options can't be left out here: LoadersManager::makeLoader() takes AvatarLoaderData out
    // of the variant, and std::get throws when it holds something else.
    return request(LoadersManager::AVATAR_LOADER, "", address, AvatarLoaderData{context().useGpuFramework()});
}

Ref<AssetHandle> AssetStorage::getAtlas(std::string_view key) {
    return request(LoadersManager::ATLAS_LOADER, "atlas/", key);
}

Ref<AssetHandle> AssetStorage::getBuildingAtlas(std::string_view key) {
    return request(LoadersManager::ATLAS_LOADER, "atlas/building/", key);
}

Ref<AssetHandle> AssetStorage::getBuildingSiteAtlas(std::string_view key) {
    return request(LoadersManager::ATLAS_LOADER, "atlas/construction_sites/", key);
}

Ref<AssetHandle> AssetStorage::getScene3d(std::string_view key) {
    return request(LoadersManager::G3D_SCENE_LOADER, "model/", key);
}

Ref<AssetHandle> AssetStorage::getBoatScene3d(std::string_view key) {
    return request(LoadersManager::G3D_SCENE_LOADER, "model/boat/", key);
}

Ref<AssetHandle> AssetStorage::getCityShipScene3d(std::string_view key) {
    return request(LoadersManager::G3D_SCENE_LOADER, "model/cityShip/", key);
}

Ref<AssetHandle> AssetStorage::getMapShipScene3d(std::string_view key) {
    return request(LoadersManager::G3D_SCENE_LOADER, "model/mapShip/", key);
}

Ref<AssetHandle> AssetStorage::getFxSound(std::string_view key) {
    return request(LoadersManager::SOUND_LOADER, "sound/fx/", key);
}

Ref<AssetHandle> AssetStorage::getMusicSound(std::string_view key) {
    return request(LoadersManager::SOUND_LOADER, "sound/music/", key);
}

Ref<AssetHandle> AssetStorage::getPersistentAmbient(std::string_view key) {
    return request(LoadersManager::SOUND_LOADER, "sound/ambient/", key);
}

Ref<AssetHandle> AssetStorage::getXML(std::string_view key) { return request(LoadersManager::XML_LOADER, "xml/", key); }

Ref<AssetHandle> AssetStorage::getBinary(std::string_view key, std::string_view subfolder) {
    // The handle key joins the subfolder and the key as they stand, so a slash between them has to
    // be part of the subfolder.
    return request(LoadersManager::BINARY_LOADER, subfolder, key);
}

Ref<AssetHandle> AssetStorage::getZip(std::string_view key, std::string_view subfolder) {
    return request(LoadersManager::ZIP_LOADER, subfolder, key);
}

Ref<AssetHandle> AssetStorage::getLibrary(std::string_view key, std::string_view subfolder) {
    return request(LoadersManager::LIBRARY_LOADER, "library/" + std::string(subfolder), key);
}

Ref<AssetHandle> AssetStorage::requestPicture(std::string_view subfolder, std::string_view key) {
    return request(LoadersManager::TEXTURE_LOADER, subfolder, key, TextureLoaderData{context().useGpuFramework()});
}

Ref<AssetHandle> AssetStorage::request(std::string_view type, std::string_view subfolder, std::string_view key,
                                       const LoaderData& options) {
    // The type, a colon, the folder and the key: getBuildingAtlas("sawmill") becomes
    // "atlasLoader:atlas/building/sawmill".
    const std::string handleKey = std::string(type).append(":").append(subfolder).append(key);
    // The options aren't part of the handle key, so whoever asks first decides them.
    // getUITexture("a") and getTexture("ui/mobile/a", ...) both come to texture/ui/mobile/a and
    // share one handle.
    if (const auto* known = _handles.find(handleKey)) return *known;

    const auto handle = make<AssetHandle>(_loadersManager->addRequest(key, subfolder, type, options), handleKey);
    // What goes after the storage at the end of a run may still ask for a sound; nothing ever comes of it.
    if (isDisposed()) return handle;
    handle->addEventListener(AssetHandleEvent::LOADER_SUCCESS, on<&AssetStorage::onLoaded>(this));
    _handles.set(handleKey, handle);
    return handle;
}

void AssetStorage::onLoaded(const Event& event) {
    const auto& handle = static_cast<const AssetHandle&>(*event.target);
    // A type that init() gives no limit has the limit 0, so any size above 0 calls makeRoom().
    Memory& memory = _memory[handle.loaderType()];
    memory.used += handle.size();
    if (memory.used > memory.limit) makeRoom(memory, handle);
}

// Discards handles of the same type that nobody observes and that aren't loading, until the
// account is below the limit. The one that has just loaded is spared even if nobody observes it.
// With a limit of 80 MiB, 100 in use and unused atlases of 10, 15 and 30 MiB with 1, 3 and 9 hits,
// the first leaves 90, the second 75, and the third stays.
void AssetStorage::makeRoom(Memory& memory, const AssetHandle& loaded) {
    std::vector<Ref<AssetHandle>> unused;
    for (const auto& [key, handle] : _handles)
        if (handle->loaderType() == loaded.loaderType() && handle.get() != &loaded && !handle->isRunning() &&
            handle->totalObservers() == 0)
            unused.push_back(handle);
    std::ranges::stable_sort(unused, {}, &AssetHandle::hits);

    for (const auto& handle : unused) {
        // The size comes from the loader, so it is taken before dispose() reaches that.
        memory.used -= handle->size();
        _handles.erase(handle->handleKey());
        handle->dispose();
        if (memory.used < memory.limit) return;
    }
}

void AssetStorage::printLoadersStats() const { _loadersManager->printLoadersStats(); }

void AssetStorage::onDispose() {
    // The map is emptied before the first dispose(), so nothing that this sets off can find a
    // handle in it.
    for (const auto& [key, handle] : std::exchange(_handles, {})) handle->dispose();
    if (_loadersManager) _loadersManager->dispose();
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
