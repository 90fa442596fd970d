/*
 * Reads the fields that everything sold for real money shares, and tells whether an entry is
 * offered on a given storefront.
 */
#include "client/game/definition/live/StoreDefinition.h"

#include <algorithm>

namespace brinvale {

void StoreDefinition::initBy(const Item& item, ObjectType objectType, std::string_view defId) {
    Definition::initBy(item, objectType, defId);
    // The slots are indexed by Storefront::Store; that of NO_STORE is never written, which keeps
    // its id empty.
    _inappIds[Storefront::APPLE] = getValueString(item, "apple_inapp_id");
    _inappIds[Storefront::AMAZON] = getValueString(item, "amazon_inapp_id");
    _inappIds[Storefront::GOOGLE] = getValueString(item, "google_inapp_id");
    _platforms = getValueArray(item, "platform");
    _nameLoc = getValueString(item, "name_loc");
    _picture = getValueString(item, "picture");
    _startTime = getValueTime(item, "start_time");
    _endTime = getValueTime(item, "end_time");
}

bool StoreDefinition::activeOnCurrentPlatform(const Storefront& storefront) const {
    // No list means no restriction, whereas a list without entries matches nothing.
    if (!_platforms) return true;
    return std::ranges::any_of(*_platforms, [&](const std::string& word) {
        if (word == "all") return true;
        if (word == "web") return storefront.isCanvas;
        if (word == "mobile") return !storefront.isCanvas;
        if (word == "all_except_ios") return storefront.platform != "ios";
        // The check for an empty word keeps it from matching a storefront whose platform is empty.
        return !word.empty() && word == storefront.platform;
    });
}

}  // namespace brinvale
