#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/service/asset_storage/AssetHandle.h"
#include "client/service/asset_storage/LoadersManager.h"

namespace brinvale {

/// Several XML files, atlases and textures that are only of use together. It keeps them in memory until it is disposed.
class AssetBulk : public EventDispatcher {
public:
    /// Dispatched once: when all have loaded, which may be inside start(), or when one has been given up. A bulk that
    /// has failed is disposed by then.
    static constexpr std::string_view COMPLETE = "complete";

    /// The type is XML_LOADER, ATLAS_LOADER or TEXTURE_LOADER of the LoadersManager. Too late once it has started.
    void addAsset(std::string_view type, std::string_view key, const LoaderData& loaderData = {});
    /// One that has been asked for.
    void addAsset(const Ref<AssetHandle>& handle);
    void start();

    bool success() const { return _success; }
    /// After a failure, the handle key of the first asset that hadn't loaded.
    const std::string& dictKey() const { return _dictKey; }

    /// The first asset of that key once it has loaded, or none.
    template <class T = Object>
    Ref<T> getAsset(std::string_view key) const {
        const AssetHandle* handle = find(key);
        return handle ? handle->asset<T>() : nullptr;
    }

protected:
    void onDispose() override;

private:
    struct Record {
        std::string type, key;
        LoaderData loaderData;
        Ref<AssetHandle> handle = nullptr;
    };

    static Ref<AssetHandle> request(const Record& record);
    const AssetHandle* find(std::string_view key) const;
    const Record* firstMissing() const;
    void onLoaded();
    void onFailed();

    std::vector<Record> _records;
    std::string _dictKey;
    bool _started = false;
    bool _success = false;
};

}  // namespace brinvale
