/*
 * Measures how far a goal is reached, in two ways. gainBy weighs a single deed, first by the
 * goal's own words and then through the table GOAL_WORDINGS; standing reads the same goal from the
 * books, by counting possessions or finished places. Both use the table, but standing has no deed
 * at hand and goes by the goal's words alone.
 */
#include "server/ledger/live/Goal.h"

#include <algorithm>

#include "client/game/definition/fleet/ShipDefinition.h"
#include "server/ledger/Ledger.h"

namespace brinvale {

namespace {

/// A goal whose words are not those of the deed that it counts.
struct GoalWording {
    std::string_view action, type;  // an empty type stands for any
    std::string_view deed;
    ObjectType::Kind deedType;
    bool countsOnce = false;  // whatever the amount

    // Compares the goal's side only; gainBy checks the deed itself, and standing has none to
    // check.
    bool fits(const Goal& goal) const { return action == goal.action && (type.empty() || type == goal.type); }
};

// A goal may have several rows, as "collect" of "material" has for unloading, producing and
// fishing. gainBy takes the first that fits both goal and deed, standing the first that fits the
// goal, so order matters where the rows of one goal differ in deed type.
constexpr GoalWording GOAL_WORDINGS[] = {
    {"send_to_upgradeable", "", "send", ObjectType::UPGRADEABLE},
    {"send_to_treasure", "", "send", ObjectType::SHIPTREASURE},
    {"send_to_contractor", "", "send", ObjectType::CONTRACTOR},
    {"send_to_wreck", "", "send", ObjectType::SHIPWRECK},
    {"send_to_marketplace", "", "send", ObjectType::MARKETPLACE},
    {"collect", "cargo", "unload", ObjectType::MATERIAL, true},
    {"collect", "ship", "unload", ObjectType::MATERIAL, true},
    {"collect", "material", "unload", ObjectType::MATERIAL},
    {"collect", "material", "produce", ObjectType::MATERIAL},
    {"collect", "material", "fish", ObjectType::MATERIAL},
    {"collect", "social_contract", "finish", ObjectType::SOCIAL_CONTRACTOR},
    {"collect_amount_from_ship", "", "unload", ObjectType::MATERIAL},
    {"finished", "outpost", "finish", ObjectType::OUTPOST},
    {"finished", "contractor_quest", "finish", ObjectType::CONTRACTOR},
    {"use", "sailors", "use", ObjectType::SAILOR},
    {"buy", "building", "purchase", ObjectType::BUILDING},
};

/// With both tracks together, and what is bought but not yet in effect.
std::int32_t boughtLevelOfShip(const Ledger& ledger, const Row& ship) {
    // A level bought but not yet in effect wins over the current one, and a track without any
    // level counts as 1.
    const auto trackOf = [&](const std::string& track) {
        return std::max({1, ship.integer(track + "_level"), ship.integer("next_" + track + "_level")});
    };
    const auto& kind = ledger.definition<ShipDefinition>(ObjectType::SHIP, ship.text("def_id"));
    // Both tracks start at 1, so one is taken off to let a new ship stand at 1: capacity 3 and
    // sailors 2 make 4.
    return kind.separatedUpgrade() ? trackOf("capacity") + trackOf("sailors") - 1 : trackOf("capacity");
}

/// How many such things the player has, the best one's level, or how many have their last.
double standingOfPossessions(const Goal& goal, const Ledger& ledger) {
    const bool isShip = goal.type == "ship";
    std::vector<Row> owned = ledger.state().child(goal.type).items();
    // Ships in the museum still count as possessions.
    if (isShip) std::ranges::copy(ledger.state().child("museum").items(), std::back_inserter(owned));

    double count = 0, highestLevel = 0, complete = 0;
    for (const Row& thing : owned) {
        const std::string defId = thing.text("def_id");
        if (goal.objectId != "0" && goal.objectId != defId) continue;
        // Ships without a definition are passed over, since both the level and the test for the
        // last level look it up.
        if (isShip && !ledger.definitions().hasDefinition(ObjectType::SHIP, defId)) continue;
        const std::int32_t level = isShip ? boughtLevelOfShip(ledger, thing) : thing.integer("level");
        ++count;
        highestLevel = std::max<double>(highestLevel, level);
        complete += isShip && level >= ledger.definition<ShipDefinition>(ObjectType::SHIP, defId).totalLevels();
    }
    // Any other action, such as "total_bought" or "buy", gets the number of things.
    return goal.action == "have_upgraded" ? highestLevel : goal.action == "fully_upgraded" ? complete : count;
}

/// Whether such a place is finished once and for all, and wants no ships from then on.
bool isFinite(ObjectType kind) {
    return kind == ObjectType::OUTPOST || kind == ObjectType::CONTRACTOR || kind == ObjectType::SHIPTREASURE;
}

}  // namespace

double Goal::gainBy(const Deed& deed) const {
    if (objectId != "0" && objectId != deed.defId) return 0;
    // The goal's own words come first, and the table is asked only when they don't match. There,
    // unloading 40 of a material gives 40 to "collect" of "material", but 1 to "collect" of
    // "cargo".
    if (action == deed.action && (type.empty() || type == deed.type.toString())) return deed.amount;
    for (const GoalWording& wording : GOAL_WORDINGS)
        if (wording.fits(*this) && wording.deed == deed.action && wording.deedType == deed.type)
            return wording.countsOnce ? 1 : deed.amount;
    return 0;
}

// "buy" is missing here though standing counts possessions for it as well, because deeds do count
// towards it.
bool Goal::isAboutPossessions() const {
    return action == "total_bought" || action == "have_upgraded" || action == "fully_upgraded";
}

std::optional<double> Goal::standing(const Ledger& ledger) const {
    if (isAboutPossessions() || action == "buy") return standingOfPossessions(*this, ledger);
    const auto* wording = std::ranges::find_if(GOAL_WORDINGS, [&](const auto& known) { return known.fits(*this); });
    // Places that can be sent to again and again leave no number to read, so the answer is nothing
    // rather than 0.
    if (wording == std::end(GOAL_WORDINGS) || !isFinite(wording->deedType)) return std::nullopt;
    // A place on quest 4 has finished 3, and 4 once it is done. Without a quest number the
    // difference would be -1, which is raised to 0.
    double finished = 0;
    for (const Row& place : ledger.state().child(ObjectType(wording->deedType).toString()).items())
        if (objectId == "0" || objectId == place.text("def_id"))
            finished += std::max(place.integer("quest_id") - 1, 0) + place.flag("done");
    return finished;
}

}  // namespace brinvale
