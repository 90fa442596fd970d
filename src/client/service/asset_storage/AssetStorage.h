#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/service/asset_storage/AssetHandle.h"
#include "client/service/asset_storage/LoaderData.h"

namespace brinvale {

class LoadersManager;

/// Everything that the game loads, by logical name. A request never fails and never waits: it answers the asset's one
/// handle, and starts the load when that is new. Each kind has a memory budget; over it, what nobody observes goes.
///
/// Textures and atlases are known to the engine by their key alone, so equal keys in two folders share one picture.
class AssetStorage : public ContextEventDispatcher {
public:
    /// Needs the run's session.
    void init() override;

    Ref<AssetHandle> getTexture(std::string_view key, const LoaderData& options);
    Ref<AssetHandle> getTexture(std::string_view key, TextureLoaderData options);

    // Pictures for windows: a Texture, or a Bitmap where the UI is drawn by the display list.
    Ref<AssetHandle> getUITexture(std::string_view key);
    Ref<AssetHandle> getInsignia(std::string_view key);
    Ref<AssetHandle> getMapLocation(std::string_view key);
    Ref<AssetHandle> getShipTexture(std::string_view key);
    Ref<AssetHandle> getBoatTexture(std::string_view key);
    Ref<AssetHandle> getContractorTexture(std::string_view key);
    Ref<AssetHandle> getCaptainTexture(std::string_view key);
    Ref<AssetHandle> getProductTexture(std::string_view key);
    Ref<AssetHandle> getAvatar(std::string_view address);

    // The whole picture as a Texture; the engine's texture manager has its pieces as key + "_" + name.
    Ref<AssetHandle> getAtlas(std::string_view key);
    Ref<AssetHandle> getBuildingAtlas(std::string_view key);
    Ref<AssetHandle> getBuildingSiteAtlas(std::string_view key);

    // A Scene3D that is ready to be drawn.
    Ref<AssetHandle> getScene3d(std::string_view key);
    Ref<AssetHandle> getBoatScene3d(std::string_view key);
    Ref<AssetHandle> getCityShipScene3d(std::string_view key);
    Ref<AssetHandle> getMapShipScene3d(std::string_view key);

    // A Sound.
    Ref<AssetHandle> getFxSound(std::string_view key);
    Ref<AssetHandle> getMusicSound(std::string_view key);
    Ref<AssetHandle> getPersistentAmbient(std::string_view key);

    /// An XmlDocument.
    Ref<AssetHandle> getXML(std::string_view key);
    /// Bytes, and a ZipArchive. These keys have their extension.
    Ref<AssetHandle> getBinary(std::string_view key, std::string_view subfolder = "");
    Ref<AssetHandle> getZip(std::string_view key, std::string_view subfolder = "");
    /// A compiled movie. The game has no player for one: the load fails.
    Ref<AssetHandle> getLibrary(std::string_view key, std::string_view subfolder = "");

    /// Logs what waits and what loads, for testers.
    void printLoadersStats() const;

protected:
    void onDispose() override;

private:
    struct Memory {
        std::int64_t limit = 0, used = 0;
    };

    Ref<AssetHandle> request(std::string_view type, std::string_view subfolder, std::string_view key,
                             const LoaderData& options = {});
    Ref<AssetHandle> requestPicture(std::string_view subfolder, std::string_view key);
    void onLoaded(const Event& event);
    void makeRoom(Memory& memory, const AssetHandle& loaded);

    OrderedMap<std::string, Ref<AssetHandle>> _handles;
    OrderedMap<std::string_view, Memory> _memory;  // by loader type
    Ref<LoadersManager> _loadersManager;
};

}  // namespace brinvale
