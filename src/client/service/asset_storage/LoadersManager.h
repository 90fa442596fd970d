#pragma once

#include <string_view>
#include <vector>

#include "base/EventDispatcher.h"
#include "client/service/asset_storage/LoaderData.h"

namespace brinvale {

class BaseLoader;
class SessionData;

/// The queue of loads. The newest request goes first, and all of them before any second try. Half-way through a load's
/// tries the session changes to its other content server; after the last one the load is given up.
class LoadersManager : public Object {
public:
    static constexpr int TOTAL_PARALLEL_LOADERS = 3;
    static constexpr int TOTAL_TRY_COUNT = 6;     ///< for each of the two content servers
    static constexpr int NEXT_REQUEST_DELAY = 5;  ///< seconds after a failed try

    // The kinds of assets.
    static constexpr std::string_view TEXTURE_LOADER = "textureLoader";
    static constexpr std::string_view ATLAS_LOADER = "atlasLoader";
    static constexpr std::string_view XML_LOADER = "xmlLoader";
    static constexpr std::string_view BITMAP_LOADER = "bitmapLoader";
    static constexpr std::string_view FBX_SCENE_LOADER = "fbxSceneLoader";
    static constexpr std::string_view G3D_SCENE_LOADER = "g3dSceneLoader";
    static constexpr std::string_view LIBRARY_LOADER = "libraryLoader";
    static constexpr std::string_view SOUND_LOADER = "soundLoader";
    static constexpr std::string_view AVATAR_LOADER = "avatarLoader";
    static constexpr std::string_view BINARY_LOADER = "binaryLoader";
    static constexpr std::string_view ZIP_LOADER = "zipLoader";

    explicit LoadersManager(Ref<SessionData> session) : _session(std::move(session)) {}

    /// Queues a new loader, and starts it if there is room.
    Ref<BaseLoader> addRequest(std::string_view key, std::string_view subfolder, std::string_view type,
                               const LoaderData& loaderData = {});

    void printLoadersStats() const;

protected:
    void onDispose() override;

private:
    Ref<BaseLoader> makeLoader(std::string_view key, std::string_view subfolder, std::string_view type,
                               const LoaderData& loaderData) const;
    int totalRunning() const;
    void loadNext();
    void onTryEnded(const Event& event);

    const Ref<SessionData> _session;
    std::vector<Ref<BaseLoader>> _loaders;  // waiting and running, in the order in which they were queued
    int _timer = 0;
};

}  // namespace brinvale
