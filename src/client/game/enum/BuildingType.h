#pragma once

#include <string_view>

namespace brinvale {

/// What a building is for, as building definitions write it.
struct BuildingType {
    static constexpr std::string_view GENERIC = "generic";
    static constexpr std::string_view FACTORY = "factory";
    static constexpr std::string_view TOWN_HALL = "townhall";
    static constexpr std::string_view HOUSE = "house";
    static constexpr std::string_view STORAGE = "storage";
    static constexpr std::string_view LIGHTHOUSE = "lighthouse";
    static constexpr std::string_view SMALL_WORKSHOP = "small_workshop";
    static constexpr std::string_view BIG_WORKSHOP = "big_workshop";
    static constexpr std::string_view MUSEUM = "museum";
    static constexpr std::string_view TAVERN = "tavern";
};

/// The definition ids of the buildings that turn time into goods.
struct FactoryType {
    static constexpr std::string_view SAW = "3";
    static constexpr std::string_view STEEL_FACTORY = "4";
    static constexpr std::string_view STONE = "5";
    static constexpr std::string_view MACHINERY = "11";
    static constexpr std::string_view BIG_SAW = "13";
    static constexpr std::string_view BIG_STONE = "14";
    static constexpr std::string_view BIG_STEEL = "15";
};

}  // namespace brinvale
