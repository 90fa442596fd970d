/*
 * Answers whether an upgrade, a land purchase or a production may go ahead, by reading the offer,
 * the stock and the storage and changing nothing. Windows can therefore ask the same question when
 * they draw and when they act.
 */
#include "client/ui/control/building/BuildingRules.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/shop/UpgradeDTOs.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Production.h"

namespace brinvale {

bool mayUpgrade(const UpgradeBuildingDTO& offer, bool forGems) {
    const BuildingModel& building = *offer.building;
    // A museum with ships is always at work, and its coins wait through the upgrade.
    const bool isFree = building.buildingType() == BuildingType::MUSEUM ? !building.isInUpgrade()
                                                                        : building.state() == BuildingModel::IDLE;
    if (!isFree || offer.requirementNeed) return false;
    // The two ways are judged apart: with materials missing, a gem price of 50 and no level
    // needed, the answer is false for materials and true for gems. A gem price of 0 rules gems
    // out.
    return forGems ? offer.gemPrice > 0 && !offer.playerLevelGemNeed
                   : !offer.playerLevelNeed && !offer.missingMaterials;
}

bool mayBuyLand(const BuildareaDTO& offer, bool forGems) {
    return !offer.requirementNeed && (forGems ? offer.gemPrice > 0 : !offer.missingMaterials);
}

bool isAtHand(const BuildingProductionInput& input) { return stockOf(input.defId) >= input.amount; }

// A recipe without inputs passes.
bool hasInputs(const BuildingProductionDefinition& recipe) { return std::ranges::all_of(recipe.inputs, isAtHand); }

StorageRoom storageRoomFor(const BuildingProductionDefinition& recipe) {
    const auto takesRoom = [](std::string_view id) { return Material::isCommodity(context().definitions(), id); };
    if (!takesRoom(recipe.materialDefId)) return StorageRoom::ENOUGH;
    double stored = commodityTotal();
    for (const BuildingProductionInput& input : recipe.inputs)
        if (takesRoom(input.defId)) stored -= input.amount;
    const int capacity = context().gameValue().storageCapacity();
    // With room for 100 and 100 stored, a recipe that uses up 10 commodities leaves 90 and may
    // start, even if it makes 30. One that uses none finds the storage FULL.
    if (stored < capacity) return StorageRoom::ENOUGH;
    return capacity == 0 ? StorageRoom::NONE : StorageRoom::FULL;
}

}  // namespace brinvale
