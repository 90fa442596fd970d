#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Value.h"
#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class BaseLoader;

namespace AssetHandleEvent {
/// The asset has loaded; its observers haven't heard of it yet.
inline constexpr std::string_view LOADER_SUCCESS = "AssetHandleEvent.LOADER_SUCCESS";
}  // namespace AssetHandleEvent

/// One asset, shared by all who asked for it. It stays in memory for as long as somebody observes it.
///
///     _atlas = context().assetStorage().getBuildingAtlas(name);
///     _atlas->addObserver(this, on<&BuildingView::onAtlas>(this));
class AssetHandle : public ContextEventDispatcher {
public:
    AssetHandle(Ref<BaseLoader> loader, std::string handleKey);
    void init() override;

    /// Calls back once: inside this call when the asset is there, otherwise in a turn after it has loaded or has been
    /// given up. An owner that observes already keeps its first callbacks and hears again, though of a failure only
    /// once. An owner that is disposed observes no longer.
    void addObserver(const Object* owner, Callback<> onSuccess, Callback<> onFail = {});
    void removeObserver(const Object* owner);

    /// What has loaded, or none: a Texture (an atlas is one), Bitmap, Scene3D, Sound, XmlDocument, ZipArchive or Bytes.
    /// A texture stays for as long as the result is held, even when the storage lets the asset go.
    template <class T = Object>
    Ref<T> asset() const {
        if constexpr (std::is_base_of_v<Object, T>) {
            return std::dynamic_pointer_cast<T>(loaded());
        } else {
            const auto boxed = asset<Boxed<T>>();
            return boxed ? Ref<T>(boxed, &boxed->value) : nullptr;
        }
    }
    bool success() const;
    /// Whether a try is under way; between two tries none is.
    bool isRunning() const;
    /// In bytes; 0 until it has loaded.
    std::int64_t size() const;

    const std::string& key() const;
    const std::string& subfolder() const;
    std::string_view loaderType() const;
    /// "atlasLoader:atlas/building/sawmill"
    const std::string& handleKey() const { return _handleKey; }
    /// The file on the device that was read or written last, as logs call it.
    const std::string& file() const;

    int totalObservers() const;
    /// How many owners have come to observe it so far.
    int hits() const { return _hits; }

protected:
    void onDispose() override;

private:
    struct AssetObserver {
        const Object* instance;
        Weak<const Object> life;
        Callback<> onSuccess, onFail;
        bool handled = false;

        bool isGone() const { return life.expired() || instance->isDisposed(); }
    };

    Ref<Object> loaded() const;
    bool isGivenUp() const;
    void onTryEnded();
    void deliverLater();
    void cancelDelivery();
    void deliver();

    const Ref<BaseLoader> _loader;
    const std::string _handleKey;
    std::vector<AssetObserver> _observers;
    int _hits = 0;
    int _delivery = 0;  // its timer, while one is pending
};

}  // namespace brinvale
