/*
 * Gives the sound effects compile-time names, so that callers of playFx don't write the file names
 * themselves. The value, not the constant's name, travels through SoundService and FxPlayer to the
 * asset storage, and it is also what a singleton sound is compared by. A constant can therefore be
 * renamed freely, while its value has to follow the file. A value without a matching sound still
 * compiles: the effect disposes of itself and nothing is heard.
 */
#pragma once

#include <array>
#include <string_view>

/// The sound effects, by the names of their files in "sound/fx".
namespace brinvale::FxKey {

// Ships and boats.
inline constexpr std::string_view BOAT_CARGO_CLICK = "boatCargoClick";
inline constexpr std::string_view SHIP_CLICK = "shipClick";
inline constexpr std::string_view EMPTY_SHIP_CLICK = "emptyShipCllick";  // the file is spelt like that
inline constexpr std::string_view SHIP_DEPARTURE = "shipDeparture";
inline constexpr std::string_view SHIP_ARRIVAL = "shipArrival";
inline constexpr std::string_view SHIP_CARGO_CLICK = "shipCargoClick";
inline constexpr std::string_view BOAT_UPGRADE = "boatUpgrade";
inline constexpr std::string_view SHIP_BOUGHT = "shipBought";
inline constexpr std::string_view FLEET_OVERVIEW_CLICK = "fleetOverviewClick";

// A ship that moors plays one of the two.
inline constexpr std::array<std::string_view, 2> SHIP_WIND_ARRIVAL{"shipWindArrival1", "shipWindArrival2"};
// The caller picks an entry, index 0 or 1, since playFx takes one name and not the array. The size
// has to match the names given: with 3 in the type and two names, the last entry would be an empty
// view, which SoundService::playFx drops, so that pick would be silent.
inline constexpr std::array<std::string_view, 2> SHIP_STEAM_ARRIVAL{"shipSteamArrival1", "shipSteamArrival2"};

// The city.
inline constexpr std::string_view BARREL_CLICK = "barrelClick";
inline constexpr std::string_view WATER_CLICK = "waterClick";
inline constexpr std::string_view BUILDING_CLICK = "buildingClick";
inline constexpr std::string_view BUILDING_UPGRADE_START = "buildingUpgradeStart";
inline constexpr std::string_view BUILDING_PRODUCTION_FINISHED = "buildingProductionFinished";
inline constexpr std::string_view BUILDING_UPGRADE_FINISHED = "buildingUpgradeFinished";
inline constexpr std::string_view BUILDING_PRODUCTION_CLICKED = "buildingProductionClicked";
inline constexpr std::string_view BUILDING_UPGRADE_CLICKED = "buildingUpgradeClicked";
inline constexpr std::string_view BUILDING_MOVE = "buildingMove";
inline constexpr std::string_view BUILDING_PLACED = "buildingPlaced";
// Started productions have a key for each of these four kinds and none in general, so the caller
// has to choose one by what is produced.
inline constexpr std::string_view PRODUCTION_STARTED_WOOD = "productionStartedWood";
inline constexpr std::string_view PRODUCTION_STARTED_STONE = "productionStartedStone";
inline constexpr std::string_view PRODUCTION_STARTED_STEEL = "productionStartedSteel";
inline constexpr std::string_view PRODUCTION_STARTED_MECHANICAL = "productionStartedMechanical";

// Collecting.
inline constexpr std::string_view COINS_TAKE = "coinsTake";
inline constexpr std::string_view IRON_TAKE = "ironTake";
inline constexpr std::string_view STONE_TAKE = "stoneTake";
inline constexpr std::string_view WOOD_TAKE = "woodTake";
inline constexpr std::string_view COMMODITY_TAKE = "commodityTake";
inline constexpr std::string_view CHEST_TAKE = "chestTake";

// The map.
inline constexpr std::string_view MARKETPLACE_OPEN = "marketOpen";
inline constexpr std::string_view CONTRACTOR_OPEN = "contractorOpen";
// This and CONTRACTOR_FINISH are two different sounds whose names differ by two letters; the
// compiler accepts either in place of the other.
inline constexpr std::string_view CONTRACT_FINISH = "contractFinish";
inline constexpr std::string_view CONTRACTOR_FINISH = "contractorFinish";
// The value says "Contract" where the constant says "CONTRACTOR", so one can't be derived from the
// other.
inline constexpr std::string_view SOCIAL_CONTRACTOR_OPEN = "socialContractOpen";
inline constexpr std::string_view CHEST_DESTINATION_OPEN = "chestOpen";
// Another value that doesn't follow its constant: the file speaks of scouting, not of an outpost.
inline constexpr std::string_view OUTPOST_DESTINATION_OPEN = "scoutingDestinationOpen";
inline constexpr std::string_view OUTPOST_DISCOVER = "outpostDiscover";
inline constexpr std::string_view DESTINATION_OPEN = "destinationOpen";
inline constexpr std::string_view DESTINATION_CLOSE = "destinationClose";

// Gems and offers.
inline constexpr std::string_view BUY_GEMS_OPEN = "buyGemsOpen";
inline constexpr std::string_view BUY_GEMS = "buyGems";
inline constexpr std::string_view SHIP_OFFER = "shipOffer";
inline constexpr std::string_view ITEM_OFFER = "itemOffer";

// Windows and progress.
inline constexpr std::string_view UI_CLICKED = "uiClicked";
inline constexpr std::string_view UI_OPEN = "uiOpen";
inline constexpr std::string_view UI_CLOSE = "uiClose";
// Written without a capital in the middle, unlike "speedUp" below.
inline constexpr std::string_view LEVELUP = "levelup";
inline constexpr std::string_view NOTIFICATION_SOUND = "notificationSound";
inline constexpr std::string_view SPEED_UP = "speedUp";

}  // namespace brinvale::FxKey
