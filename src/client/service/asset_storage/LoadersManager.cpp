/*
 * Builds a loader for each request and works through the queue in _loaders, starting no more once
 * TOTAL_PARALLEL_LOADERS are running. addRequest() queues a loader and calls loadNext(), which
 * starts what is due or sets a timer for it. The end of a try comes back through onTryEnded(),
 * which takes the loader out or puts it at the end for another try, and then calls loadNext()
 * again, so the queue drives itself.
 */
#include "client/service/asset_storage/LoadersManager.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/SessionData.h"
#include "client/service/asset_storage/loaders/FileLoaders.h"
#include "client/service/asset_storage/loaders/PictureLoaders.h"
#include "client/service/asset_storage/loaders/Scene3dLoader.h"
#include "platform/Platform.h"

namespace brinvale {

Ref<BaseLoader> LoadersManager::makeLoader(std::string_view key, std::string_view subfolder, std::string_view type,
                                           const LoaderData& loaderData) const {
    if (type == TEXTURE_LOADER) return make<TextureLoader>(_session, key, subfolder, loaderData);
    if (type == AVATAR_LOADER) return make<AvatarLoader>(key, std::get<AvatarLoaderData>(loaderData));
    if (type == ATLAS_LOADER) return make<AtlasLoader>(_session, key, subfolder);
    if (type == BITMAP_LOADER) return make<BitmapDataLoader>(_session, key, subfolder);
    if (type == G3D_SCENE_LOADER) return make<Scene3dLoader>(_session, key, subfolder);
    if (type == XML_LOADER) return make<XMLLoader>(_session, key, subfolder);
    if (type == SOUND_LOADER) return make<SoundLoader>(_session, key, subfolder);
    if (type == ZIP_LOADER) return make<ZipLoader>(_session, key, subfolder);
    if (type == BINARY_LOADER) return make<BinaryLoader>(_session, key, subfolder);
    if (type == LIBRARY_LOADER) return make<LibraryLoader>(_session, key, subfolder);
    if (type == FBX_SCENE_LOADER) throw Error("This class is maintained no more!!!");
    throw Error("There is no loader of the type " + std::string(type));
}

Ref<BaseLoader> LoadersManager::addRequest(std::string_view key, std::string_view subfolder, std::string_view type,
                                           const LoaderData& loaderData) {
    const Ref<BaseLoader> loader = makeLoader(key, subfolder, type, loaderData);
    // The caller still gets its loader, but it isn't queued and so isn't started from here.
    if (isDisposed()) return loader;
    loader->addEventListener(BaseLoader::COMPLETE, on<&LoadersManager::onTryEnded>(this));
    _loaders.push_back(loader);
    loadNext();
    return loader;
}

int LoadersManager::totalRunning() const {
    return static_cast<int>(std::ranges::count_if(_loaders, &BaseLoader::running));
}

void LoadersManager::loadNext() {
    // Nothing is lost by leaving: the end of a running try calls this again.
    if (totalRunning() >= TOTAL_PARALLEL_LOADERS) return;
    // At most one timer waits; it is set anew below if it is still needed.
    platform().timers().cancel(_timer);
    std::erase_if(_loaders, std::mem_fn(&Object::isDisposed));

    // The second from which a loader may start.
    const auto dueOf = [](const BaseLoader& loader) {
        // A first try is due at once. Later ones wait until NEXT_REQUEST_DELAY seconds after the
        // loader's timestamp.
        return loader.tryCount() == 0 ? 0 : loader.timestamp() + NEXT_REQUEST_DELAY;
    };
    BaseLoader* next = nullptr;
    // The comparison lets the last of equals win: of three new loaders, all due at 0, the one
    // queued last starts first.
    for (const auto& loader : _loaders)
        if (loader->initiated() && (!next || dueOf(*loader) <= dueOf(*next))) next = loader.get();
    if (!next) return;

    // The clock is cut to whole seconds; 3 left become a timer of 3000 ms.
    const std::int64_t wait = dueOf(*next) - platform().clock().millis() / 1000;
    if (wait > 0) {
        _timer = platform().timers().after(wait * 1000, on<&LoadersManager::loadNext>(this));
        return;
    }
    next->start(!_session->versionsEnabled());
    loadNext();  // several may have waited for this moment
}

void LoadersManager::onTryEnded(const Event& event) {
    // This reference keeps the loader alive when the queue drops its own.
    const auto loader = refOf(static_cast<BaseLoader*>(event.target));
    std::erase(_loaders, loader);
    if (loader->failed() && !loader->wasLastTry()) {
        loader->resetStatus();
        _loaders.push_back(loader);
        // Both the loader and the session have to agree before the session changes its CDN.
        if (loader->switchCDN() && _session->canSwitchToSecondaryCDN()) _session->switchToSecondaryCDN();
    }
    loadNext();
}

void LoadersManager::printLoadersStats() const {
    std::string loaders;
    for (const auto& loader : _loaders) loaders += loader->getDebugStatus() + "\n";
    log.warn("Timestamp {0} \nTotal loaders {1} Running loaders: {2}\n{3}",
             {platform().clock().millis() / 1000.0, _loaders.size(), totalRunning(), loaders});
}

void LoadersManager::onDispose() {
    platform().timers().cancel(_timer);
    _loaders.clear();
}

}  // namespace brinvale
