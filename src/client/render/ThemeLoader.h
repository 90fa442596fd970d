#pragma once

#include <string>

#include "base/Signal.h"
#include "platform/Xml.h"

namespace brinvale {

class AssetBulk;

/// Loads the look of the city and of the map that belongs to the active event, and keeps each in memory until another
/// has taken its place. docs/world.md describes the layouts.
class ThemeLoader : public Object {
public:
    /// Loads what has changed. `success` is called when the screens have the theme, at once when nothing has changed;
    /// after `fail` they keep the one that they had. Whoever still waits for an earlier update hears of this one,
    /// unless it brings callbacks of its own.
    void update(Callback<> success = {}, Callback<const std::string&> fail = {});
    /// The atlas with the land for sale, for the active event.
    static std::string activeBuildareas();
    /// Whether the latest load has arrived whole.
    bool success() const { return _success; }

    // The layouts in use; none before the first load.
    XmlNode getCityRenderCfg() const { return _city.layout; }
    XmlNode getMapRenderCfg() const { return _map.layout; }
    /// "Default" without an event.
    const std::string& citySuffix() const { return _city.suffix; }
    // The pieces of the build areas' atlas that mark tiles.
    std::string getUnlockedGridName() const { return "unlockedGrid" + _city.suffix; }
    std::string getPossibleGridName() const { return "possibleGrid" + _city.suffix; }

    /// A screen has another layout. The pictures of the one before are still there during the call.
    BrinvaleSignal<> onCityTheme, onMapTheme;

protected:
    void onDispose() override;

private:
    /// The layout and the atlases of one screen.
    struct Theme {
        std::string suffix = "Default";
        Ref<AssetBulk> bulk = nullptr;
        XmlDocument layout{};
    };

    Theme request(const std::string& suffix, std::string_view layout, std::initializer_list<std::string> atlases);
    void onBulkComplete();
    void apply(Theme& inUse, Theme loaded, std::string_view layout, BrinvaleSignal<>& told);
    void cancelLoad();
    void succeed();

    Theme _city, _map;
    Theme _nextCity, _nextMap;  // under way; the city's has no bulk when only the map changes
    Callback<> _onSuccess;
    Callback<const std::string&> _onFail;
    bool _success = false;
};

}  // namespace brinvale
