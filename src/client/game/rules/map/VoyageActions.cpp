/*
 * Keeps one table with the action names of each kind of place that ships visit, and looks rows up
 * in it by kind. A caller that may hold any kind of object asks find and checks the pointer; one
 * that already knows ships sail there asks to.
 */
#include "client/game/rules/map/VoyageActions.h"

#include <algorithm>

#include "base/Error.h"

namespace brinvale {

namespace {

// The columns stand in the order send, halfway, claim. An "unload" name is the claim for a wreck
// but the halfway action for an outpost, so go by the column, not the word.
constexpr VoyageActions VOYAGE_ACTIONS[] = {
    {ObjectType::UPGRADEABLE, "send_ship_upgradeable", "load_ship_upgradeable", "unload_ship_upgradeable"},
    {ObjectType::SHIPWRECK, "send_ship_wreck", "load_ship_wreck", "unload_ship_wreck"},
    {ObjectType::SHIPTREASURE, "send_ship_treasure", "load_ship_treasure", "unload_ship_treasure"},
    {ObjectType::DEALER, "send_ship_dealer", nullptr, "unload_ship_dealer"},
    {ObjectType::MARKETPLACE, "send_ship_marketplace", nullptr, "unload_ship_marketplace"},
    {ObjectType::OUTPOST, "send_ship_outpost", "unload_ship_outpost", "dock_ship_outpost"},
    {ObjectType::CONTRACTOR, "send_ship_contractor", "unload_ship_contractor", "dock_ship_contractor"},
    {ObjectType::SOCIAL_CONTRACTOR, "send_ship_social_contract", "unload_ship_social_contract",
     "dock_ship_social_contract"},
    {ObjectType::GLOBAL_CONTRACTOR, "send_ship_global_contractor", "unload_ship_global_contractor",
     "dock_ship_global_contractor"},
};

}  // namespace

std::span<const VoyageActions> VoyageActions::all() { return VOYAGE_ACTIONS; }

const VoyageActions* VoyageActions::find(ObjectType kind) {
    const auto found = std::ranges::find(VOYAGE_ACTIONS, kind, &VoyageActions::kind);
    return found == std::end(VOYAGE_ACTIONS) ? nullptr : found;
}

// Throws rather than giving a default, since no other row's names would fit.
const VoyageActions& VoyageActions::to(ObjectType kind) {
    if (const VoyageActions* actions = find(kind)) return *actions;
    throw Error("No ship sails to a " + std::string(kind.toString()));
}

}  // namespace brinvale
