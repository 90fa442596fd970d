/*
 * Names the material ids that code refers to directly, and offers lookups that turn an id into an
 * icon, a name key or a storage flag. The lookups share one path: they ask the definitions for the
 * id, and for an unknown one log a warning and answer from the coins' definition. When that is
 * missing too, a default-made definition answers, so callers get a result in either case.
 */
#pragma once

#include <string>
#include <string_view>

namespace brinvale {

// Declared only, since references are enough here; whoever calls into the database includes its
// header.
class DefinitionsDatabase;

/// The ids of the materials, and what the windows ask about one. A material that the game data doesn't know looks like
/// coins.
class Material {
public:
    // Also the stand-by for unknown ids, so changing it changes what iconFor, nameLoc and
    // isCommodity answer for them.
    static constexpr std::string_view COIN = "1";
    static constexpr std::string_view GEM = "2";
    static constexpr std::string_view FISH = "3";
    static constexpr std::string_view WOOD = "4";
    // An id is unique only within its kind of object: "5" is also FactoryType::STONE, a building.
    // Pass it on together with ObjectType::MATERIAL.
    static constexpr std::string_view STONE = "5";
    static constexpr std::string_view IRON = "6";
    static constexpr std::string_view COCOA = "7";
    static constexpr std::string_view CLOTH = "8";
    static constexpr std::string_view TEA = "9";
    static constexpr std::string_view PIRATE_HAT = "10";
    static constexpr std::string_view CANNON_BALLS = "11";
    static constexpr std::string_view SILVER_SKULLS = "12";
    static constexpr std::string_view GOLDEN_SKULLS = "13";
    static constexpr std::string_view GRAPE_VINE = "14";
    static constexpr std::string_view SHIELD = "15";
    static constexpr std::string_view SILVER_CHEST = "16";
    static constexpr std::string_view GOLDEN_CHEST = "17";
    static constexpr std::string_view CANDLE = "18";
    static constexpr std::string_view SEXTANT = "19";
    static constexpr std::string_view COMPASS = "20";
    static constexpr std::string_view COFFEE = "21";
    static constexpr std::string_view LEMON = "22";
    static constexpr std::string_view BOTTLE = "23";
    static constexpr std::string_view SUGAR_CANE = "24";
    static constexpr std::string_view COCONUT = "25";
    static constexpr std::string_view RUM_BARREL = "26";
    // An id of its own, not an alias: a comparison with RUM_BARREL doesn't match it.
    static constexpr std::string_view RUM_BARREL2 = "27";
    static constexpr std::string_view PUMPKIN = "28";
    static constexpr std::string_view LOST_SOULS = "29";
    static constexpr std::string_view CANDIES = "30";
    static constexpr std::string_view HEART_OF_SEA = "31";
    static constexpr std::string_view SOULD_OF_SEA = "32";
    static constexpr std::string_view MECHANICAL_PARTS = "33";

    /// The name of the icon.
    static std::string iconFor(const DefinitionsDatabase& definitions, std::string_view id);
    /// The localization key of the name.
    static std::string nameLoc(const DefinitionsDatabase& definitions, std::string_view id);
    /// Whether it takes room in the storage.
    static bool isCommodity(const DefinitionsDatabase& definitions, std::string_view id);
};

}  // namespace brinvale
