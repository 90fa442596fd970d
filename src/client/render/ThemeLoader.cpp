/*
 * Keeps the city's and the map's theme in step with the active event. update() compares the
 * suffixes with those in use and requests bulks for a load; onBulkComplete() hears of both bulks,
 * waits until they are whole, and only then puts them in use and tells the screens. A failure or a
 * newer update drops the whole load and leaves the themes in use alone.
 */
#include "client/render/ThemeLoader.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/model/events/EventsModel.h"
#include "client/service/asset_storage/AssetBulk.h"

namespace brinvale {

namespace {

constexpr std::string_view CITY_LAYOUT = "cityRender", MAP_LAYOUT = "mapRender";

/// Of the city's theme and of the map's.
std::pair<std::string, std::string> activeSuffixes() {
    // Only the first active event counts, and each of its two suffixes falls back to "Default" by
    // itself.
    const auto events = context().eventsModel().getActiveEvents();
    if (events.empty()) return {"Default", "Default"};
    const auto orDefault = [](const std::string& suffix) { return suffix.empty() ? "Default" : suffix; };
    return {orDefault(events.front()->definition().city()), orDefault(events.front()->definition().map())};
}

}  // namespace

std::string ThemeLoader::activeBuildareas() { return "buildarea1" + activeSuffixes().first; }

void ThemeLoader::update(Callback<> success, Callback<const std::string&> fail) {
    if (isDisposed()) return;
    // The two are replaced as a pair: an update with only one callback also drops the other that
    // was waiting.
    if (success || fail) _onSuccess = std::move(success), _onFail = std::move(fail);
    // This comes before the comparison, as a load under way may be for an event that is over by
    // now.
    cancelLoad();

    const auto [city, map] = activeSuffixes();
    // The suffix alone won't do: it is "Default" before anything has loaded.
    const bool hasCity = _city.bulk && _city.suffix == city;
    if (hasCity && _map.suffix == map) return succeed();

    _success = false;
    if (!hasCity) {
        _nextCity = request(city, CITY_LAYOUT, {"ground1" + city, "water1" + city});
        // A start doesn't fail for want of the build areas; later they must change with the rest.
        if (context().find<CityScreen>()) _nextCity.bulk->addAsset(LoadersManager::ATLAS_LOADER, activeBuildareas());
    }
    // The map is part of every load, even when only the city differs; onBulkComplete() relies on
    // its bulk being there.
    _nextMap = request(map, MAP_LAYOUT, {"mapFog1", "mapGround1" + map});
    for (const auto& bulk : {_nextCity.bulk, _nextMap.bulk})
        if (bulk) bulk->start();
}

ThemeLoader::Theme ThemeLoader::request(const std::string& suffix, std::string_view layout,
                                        std::initializer_list<std::string> atlases) {
    const auto bulk = make<AssetBulk>();
    bulk->addAsset(LoadersManager::XML_LOADER, std::string(layout) + suffix);
    for (const auto& atlas : atlases) bulk->addAsset(LoadersManager::ATLAS_LOADER, atlas);
    bulk->addEventListener(AssetBulk::COMPLETE, on<&ThemeLoader::onBulkComplete>(this));
    return {suffix, bulk};
}

void ThemeLoader::onBulkComplete() {
    for (const auto& bulk : {_nextCity.bulk, _nextMap.bulk}) {
        if (!bulk || bulk->dictKey().empty()) continue;
        const Error error("Asset bulk storage failed.");
        log.warnVerbose("onAssetStorageFailed: {0}", {bulk->dictKey()}, {}, &error);
        // The other bulk goes too, so half a theme is never put in use.
        cancelLoad();
        _onSuccess = {};
        return std::exchange(_onFail, {})(error.message());
    }
    if (!_nextMap.bulk->success() || (_nextCity.bulk && !_nextCity.bulk->success())) return;

    // Taken out of the slots before anyone is told, so that a listener that calls update() doesn't
    // get these bulks disposed by cancelLoad().
    Theme city = std::exchange(_nextCity, {}), map = std::exchange(_nextMap, {});
    if (city.bulk) apply(_city, std::move(city), CITY_LAYOUT, onCityTheme);
    apply(_map, std::move(map), MAP_LAYOUT, onMapTheme);
    succeed();
}

void ThemeLoader::apply(Theme& inUse, Theme loaded, std::string_view layout, BrinvaleSignal<>& told) {
    loaded.layout = *loaded.bulk->getAsset<XmlDocument>(std::string(layout) + loaded.suffix);
    // Nothing reads this, but it holds the old bulk until the listeners have been told.
    const Theme before = std::exchange(inUse, std::move(loaded));
    told.dispatch();
}

/// A disposed bulk never completes, so it can't be taken for a later one.
void ThemeLoader::cancelLoad() {
    for (Theme* theme : {&_nextCity, &_nextMap})
        if (const auto bulk = std::exchange(*theme, {}).bulk) bulk->dispose();
}

void ThemeLoader::succeed() {
    _success = true;
    _onFail = {};
    // The member is emptied before the call, so the callback may start an update with callbacks of
    // its own.
    std::exchange(_onSuccess, {})();
}

void ThemeLoader::onDispose() {
    cancelLoad();
    _city.bulk = _map.bulk = nullptr;
}

}  // namespace brinvale
