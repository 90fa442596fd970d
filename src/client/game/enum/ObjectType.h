#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

namespace brinvale {

/// The kinds of game objects. A concrete thing is named by its kind and a definition id: MATERIAL "2" are the gems.
/// Definition files, replies and tasks carry a kind as its text.
class ObjectType {
public:
    enum Kind : std::uint8_t {
        NULL_TYPE,  ///< no kind; its text is empty
        ACHIEVEMENT,
        BUILDING,
        CONSTRUCTION_SITE,
        BOAT,
        BOAT_CARGO,
        SHIP,
        SHIP_CARGO,
        HOMETOWN,
        CONTRACTOR,
        MARKETPLACE,
        OUTPOST,
        SOCIAL_CONTRACTOR,
        UPGRADEABLE,
        SHIPWRECK,
        DEALER,
        GLOBAL_CONTRACTOR,
        CROSSROAD,
        MATERIAL,
        BUILD_AREA,
        LEVEL_UP,
        MUSIC,
        GRID_SETTINGS,
        LIGHT_SETTINGS,
        SPECIAL_PACK,
        XP,
        SAILOR,
        PRODUCT,
        CONTENT_SETTINGS,
        EVENT,
        BARREL,
        MUSEUM_SHIP,
        MUSEUM_LEVEL,
        CAPTAIN,
        GIFT,
        SHIPTREASURE,
        FOG,
        MAP_EDITOR_LOCATION,
        VINTAGE_OFFER,
        MERCHANT_OFFER,
        ITEMS_OFFER,
        ITEMS_OFFER_CARGO,
        LOST_TREASURE,
        PERSONAL_GUIDE,
        DAILY_QUEST,
        SETTINGS,
        CAPTAIN_RARITY,
        EQUATION,
        SHIP_PATH,
        SHIP_OFFER_PATH,
        BOAT_PATH,
        PARTICLE,
        VIDEOREWARD,
        CM_MESSAGE,
    };
    static constexpr int COUNT = CM_MESSAGE + 1;

    constexpr ObjectType(Kind kind = NULL_TYPE) : _kind(kind) {}
    constexpr operator Kind() const { return _kind; }

    /// The kind with exactly this text; none for a text that no kind has.
    static std::optional<ObjectType> from(std::string_view text);

    std::string_view toString() const;

    /// Whether ships sail to things of this kind as places of the map.
    bool isMapLocation() const;

private:
    Kind _kind;
};

}  // namespace brinvale

template <>
struct std::hash<brinvale::ObjectType> {
    std::size_t operator()(brinvale::ObjectType type) const noexcept { return static_cast<std::size_t>(type); }
};
