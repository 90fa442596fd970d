/*
 * Turns shop data into verdicts: what may be bought, how owned ships are ordered and on which page
 * a list opens. The availability checks return at the first obstacle, so their order decides which
 * reason the player reads. The page functions look for a position in a list and convert it, so
 * they rely on the caller's order, for owned ships the one sortByMyShips gives.
 */
#include "client/ui/control/shop/ShopRules.h"

#include <algorithm>
#include <tuple>

#include "client/config/GameContext.h"
#include "client/model/GameValue.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"

namespace brinvale {

namespace {

// A negative index counts as 0 and a page as holding at least one card, so an empty list gives
// page 0 and nothing divides by zero. Index 7 with 3 cards a page gives page 2.
int pageOfItem(std::ptrdiff_t index, int perPage) {
    return static_cast<int>(std::max<std::ptrdiff_t>(index, 0)) / std::max(perPage, 1);
}

}  // namespace

Availability availabilityOf(const BuildingDTO& building) {
    if (building.playerLevelNeed) return {"PLAYER_LEVEL_NEEDED", localized("KTSB006", {building.playerLevel})};
    if (building.maximumCountBuild) return {"MAXIMUM_COUNT_BUILD", localized("KTSB004")};
    if (!building.requirementNeed) return {building.missingMaterials ? "MATERIAL_NEEDED" : "ENABLED"};
    const std::string name = DTOUtil::getRequirementNameLoc(building.requirement.get());
    const std::int32_t level = building.requirementLevel;
    return {"BUILDING_NEEDED", level == 1 ? localized("KTSB007", {name}) : localized("KTSB005", {name, level})};
}

// Here a reached maximum is reported before a missing level, the other way round than for
// buildings, and a ship free to buy is "default", the word ShopShipRenderer tests for.
Availability availabilityOf(const ShipDTO& ship, bool missingMaterials) {
    if (ship.maximumCountBuild) return {"MAXIMUM_COUNT_BUILD", localized("KTSS009")};
    if (ship.playerLevelNeed) return {"PLAYER_LEVEL_NEEDED", localized("KTSS010", {ship.playerLevel})};
    if (!ship.requirementNeed) return {missingMaterials ? "MATERIAL_NEEDED" : "default"};
    const std::string& name = ship.requirementName;
    const std::int32_t level = ship.requirementLevel;
    return {"BUILDING_NEEDED", level == 1 ? localized("KTSS022", {name}) : localized("KTSS017", {name, level})};
}

bool showsCount(const BuildingDTO& building) {
    if (building.showDetail || building.maxCount == 0 || building.playerLevelNeed) return false;
    return !building.requirementNeed || building.maximumCountBuild;
}

bool isForGemsOnly(const ShipDTO& ship) { return ship.gemPrice > 0 && ship.materialPrice.empty(); }

bool sortByMyShips(const Ref<ShipModel>& a, const Ref<ShipModel>& b) {
    const auto rank = [](const ShipModel& ship) {
        // Negated below so that the larger value sorts first: a hold of 100 on 2 berths gives -50
        // and precedes 120 on 3 with -40.
        const double holdPerBerth = 1.0 * ship.capacity() / std::max(ship.slotUsage(), 1);
        return std::tuple(!ship.isActive(), -holdPerBerth, -1.0 * ship.sailors(), std::string_view(ship.defId()),
                          std::string_view(ship.objectId()));
    };
    return rank(*a) < rank(*b);
}

bool hasBerthsFor(const ShipDefinition& ship) {
    return context().vesselsModel().getSlotUsage() + ship.slotUsage() <= context().gameValue().shipSlots();
}

const char* ownedShipState(ShipModel::State state, bool hasCargo, bool fits) {
    switch (state) {
        case ShipModel::IDLE:
        case ShipModel::TO_DEPOT:
            return fits ? "default" : "FULL";
        case ShipModel::PENDING:
        case ShipModel::AT_DOCKS:
            return hasCargo ? "COLLECT" : "ATDOCK";
        default:
            return "ATSEA";
    }
}

// Expects offers by rising level. With levels 1, 3, 5, 9, a player at 5 and two cards a page, the
// first too high is at 3, so index 2 decides: page 1.
int getPageForPlayerLevel(std::span<const ShipDTO> offers, std::int32_t playerLevel, int perPage) {
    const auto tooHigh =
        std::ranges::find_if(offers, [&](const ShipDTO& offer) { return offer.playerLevel > playerLevel; });
    return pageOfItem(tooHigh - offers.begin() - 1, perPage);
}

int getPageWithNonActiveShip(std::span<const Ref<ShipModel>> ships, int perPage) {
    // With no idle ship the search ends at the size, which min pulls back to the last index.
    const auto idle = std::ranges::find_if_not(ships, &ShipModel::isActive);
    return pageOfItem(std::min(idle - ships.begin(), std::ssize(ships) - 1), perPage);
}

}  // namespace brinvale
