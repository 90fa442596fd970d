/*
 * Splits a change into single resources and books each in the model that keeps it. A kind of
 * change that has no branch here, such as one of three resources, books nothing.
 */
#include "client/command/ResourcesAndXpChangeCommand.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"

namespace brinvale {

ResourcesAndXpChangeCommand::ResourcesAndXpChangeCommand(const BaseChangeData& change)
    : BaseCommand("ResourcesAndXpChangeCommand") {
    if (const auto* one = std::get_if<OneResourceChangeData>(&change)) {
        apply(*one);
    } else if (const auto* two = std::get_if<TwoResourcesChangeData>(&change)) {
        apply(two->first);
        apply(two->second);
    } else if (const auto* cargo = std::get_if<ShipCargoChangeData>(&change)) {
        // Goods and experience are booked apart, as a crate may hold just one of them. Without
        // this test, NULL_TYPE would end in the default case and be logged as unknown.
        if (cargo->objectType != ObjectType::NULL_TYPE) apply({cargo->objectType, cargo->defId, cargo->totalAmount()});
        if (cargo->totalXp() > 0) apply({ObjectType::XP, "", cargo->totalXp()});
    }
}

// Amounts carry their sign: a loss of 5 arrives as -5 and is added like a gain.
void ResourcesAndXpChangeCommand::apply(const OneResourceChangeData& change) {
    switch (change.objectType) {
        case ObjectType::SAILOR:
            return context().sailorsModel().addSailors(change.amount);
        case ObjectType::XP:
            return context().playerModel().updateXp(change.amount);
        case ObjectType::MATERIAL:
            return context().materialModel().addMaterialPlayer(change.defId, change.amount);
        default:
            log.warn("Unknown update change: {0} defId: {1}", {change.objectType.toString(), change.defId});
    }
}

}  // namespace brinvale
