/*
 * Gathers asset keys in two lists, each without duplicates, and turns them into one text at the
 * end.
 */
#include "client/service/asset_storage/loaders/AssetTracking.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"

namespace brinvale {

AssetTracking& AssetTracking::instance() { return ProcessState::of<AssetTracking>(); }

void AssetTracking::note(std::vector<std::string>& keys, const std::string& key) {
    // Asked at each note, because the session can change; stopping also drops what was noted
    // before.
    if (!context().sessionData().isTester()) stop();
    if (_isOn && std::ranges::find(keys, key) == keys.end()) keys.push_back(key);
}

std::string AssetTracking::finish() {
    // At least 1, so empty lists give 0.00%. The percentage is the packaged share: 3 packaged and
    // 1 downloaded give 75.00%. A key whose packaged copy failed can count in both lists.
    const auto all = static_cast<double>(std::max<std::size_t>(_packaged.size() + _downloaded.size(), 1));
    std::string text = fmt::format("Packaged: {} Downloaded: {} ({:.2f}%)", _packaged.size(), _downloaded.size(),
                                   100 * static_cast<double>(_packaged.size()) / all);
    if (!_packaged.empty()) text += fmt::format("\nPackaged: {}", fmt::join(_packaged, " "));
    if (!_downloaded.empty()) text += fmt::format("\nDownloaded: {}", fmt::join(_downloaded, " "));
    stop();
    return text;
}

void AssetTracking::stop() {
    _isOn = false;
    _packaged.clear();
    _downloaded.clear();
}

}  // namespace brinvale
