/*
 * Translates between the kinds of objects and their texts, and tells which kinds are places on the
 * map. One table serves both directions: toString indexes it by the kind, and from searches it and
 * turns the position back into a kind. The table and the enum must therefore keep the same order.
 */
#include "client/game/enum/ObjectType.h"

#include <algorithm>
#include <array>

namespace brinvale {

namespace {

/// The texts in the order of the kinds.
constexpr std::array<std::string_view, ObjectType::COUNT> TEXTS = {
    "",
    "achievement",
    "building",
    "construction_site",
    "boat",
    "boatCargo",
    "ship",
    "shipCargo",
    "hometown",
    "contractor",
    "marketplace",
    "outpost",
    "social_contract",
    "upgradeable",
    "wreck",
    "dealer",
    "global_contractor",
    "crossroad",
    "material",
    "buildArea",
    "levelUp",
    "music",
    "gridSettings",
    "lightSettings",
    "specialPack",
    "xp",
    "sailor",
    "product",
    "contentSettings",
    "event",
    "barrel",
    "museum_ship",
    "museum_level",
    "captain",
    "gift",
    "treasure",
    "fog",
    "map_editor_location",
    "vintage_offer",
    "merchant_offer",
    "items_offer",
    "items_offerCargo",
    "lost_treasure",
    "personal_guide",
    "quest_line",
    "settings",
    "captain_rarity",
    "equation",
    "ship_path",
    "ship_offer_path",
    "boat_path",
    "particle",
    "videoreward",
    "cm_message",
};

}  // namespace

std::optional<ObjectType> ObjectType::from(std::string_view text) {
    // An exact search that respects case. The empty text is found at position 0, so it gives
    // NULL_TYPE and not an empty optional.
    const auto found = std::ranges::find(TEXTS, text);
    if (found == TEXTS.end()) return std::nullopt;
    // The position is the kind: "wreck" stands at 14, which is SHIPWRECK.
    return static_cast<Kind>(found - TEXTS.begin());
}

std::string_view ObjectType::toString() const { return TEXTS[_kind]; }

bool ObjectType::isMapLocation() const {
    switch (_kind) {
        case UPGRADEABLE:
        case SHIPWRECK:
        case SHIPTREASURE:
        case MARKETPLACE:
        case CONTRACTOR:
        case SOCIAL_CONTRACTOR:
        case DEALER:
        case OUTPOST:
            return true;
        // A new kind of place has to be listed above, or it lands here; GLOBAL_CONTRACTOR does so
        // now.
        default:
            return false;
    }
}

}  // namespace brinvale
