/*
 * Keeps the rows that record how a player stands with the places of the map, and moves rewards
 * between tasks, rows and the ledger. placeRow is the way in for code that is about to use a
 * place, as it adds the row when it is missing, while findPlaceRow merely looks. scaleSite derives
 * a site's figures from the level in its row, so that level has to be set beforehand. Rewards
 * travel as PlaceRewards, whether they are read from a task or drawn from figures, and are then
 * granted or written into a row.
 */
#include "server/ledger/map/PlaceRows.h"

#include <algorithm>

#include "client/game/definition/map/GlobalContractorDefinition.h"
#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/PseudoRandom.h"
#include "server/ledger/fleet/FleetBookings.h"

namespace brinvale {

namespace {

/// Starts number their own wrecks and contracts below it.
constexpr double FIRST_PLACE_ID = 100;

// Sites lie in a block with a plural name, other kinds in one named after the kind.
// scalePlacesAtLogin spells out the sites' name itself, so the two must agree.
std::string_view blockOfPlaces(ObjectType kind) {
    return kind == ObjectType::UPGRADEABLE ? "upgradeables" : kind.toString();
}

}  // namespace

Row findPlaceRow(const Ledger& ledger, ObjectType kind, std::string_view defId) {
    return ledger.state().child(blockOfPlaces(kind)).find("def_id", defId);
}

Row placeRow(const Ledger& ledger, ObjectType kind, std::string_view defId) {
    // The answer is dropped; the lookup stands first so that it is made before any row is added.
    ledger.definition<MapLocationDefinition>(kind, defId);
    if (const Row row = findPlaceRow(ledger, kind, defId)) return row;
    const Row row = ledger.state().block(blockOfPlaces(kind)).append().set("def_id", defId);
    // A new site takes its figures from level 1 and gets no "player_level"; contractors start at
    // quest 1.
    if (kind == ObjectType::UPGRADEABLE) return scaleSite(ledger, row.set("level", 1));
    if (kind == ObjectType::CONTRACTOR) row.set("quest_id", 1);
    return row.set("player_level", ledger.level());
}

// Writes the goal, koef and sailors, and leaves level and progress alone. The site's level comes
// from the row, the player's from the ledger.
Row scaleSite(const Ledger& ledger, const Row& site) {
    const auto& kind = ledger.definition<UpgradeableDefiniton>(ObjectType::UPGRADEABLE, site.text("def_id"));
    const std::string pid = ledger.state().text("pid");
    const UpgradeableRules rules(ledger.definitions(), kind, site.integer("level"), pid, ledger.level());
    return site.set("amount", rules.goalProgress())
        .set("material_koef", rules.materialKoef())
        .set("sailors", rules.sailors());
}

Row currentObjectiveOf(const Row& contractor) {
    // Objectives are appended as they are drawn, so the last child is the current one. Without
    // any, the Row is empty, which drawNextObjective tests for.
    return Row(XmlNode(contractor.child("objectives")).raw().last_child());
}

Row currentSocialContract(const Ledger& ledger, std::string_view defId) {
    Row current;
    for (const Row& contract : ledger.state().child("social_contract").items()) {
        if (contract.text("def_id") != defId || contract.flag("done")) continue;
        // The contract that was activated first wins, and of equals the one that stands first:
        // with times 500, 300 and 300 it is the second. If none is open, the answer is an empty
        // Row.
        if (!current || contract.time("activate") < current.time("activate")) current = contract;
    }
    return current;
}

PlaceRewards rewardsOfTask(const Entry& task) {
    PlaceRewards rewards;
    for (const Entry& reward : task.rewards()) {
        const ObjectType type = reward.kind("type");
        rewards.push_back(
            make<GeneratedRewardData>(type, std::string(reward.element().textOf("id")), reward.whole("amount")));
    }
    return rewards;
}

// `shipSource` is for ships only; captains are booked under REWARD whatever the caller passes.
void grantPlaceRewards(Ledger& ledger, const PlaceRewards& rewards, std::string_view shipSource) {
    for (const auto& reward : rewards) {
        const ObjectType type = reward->objectType();
        ledger.grantGoods(type, reward->defId(), reward->amount());
        if (type == ObjectType::SHIP) addShip(ledger, reward->defId(), shipSource);
        if (type == ObjectType::CAPTAIN) addCaptain(ledger, reward->defId(), SourceType::REWARD);
    }
}

PlaceRewards drawFromFigures(const Ledger& ledger, const Row& figures, std::int32_t count) {
    const LevelData scale = scaleOfFigures(ledger);
    // The seed is set before the draw below, so that the shipload follows from the ledger's roll
    // and not from what was drawn earlier.
    PseudoRandom::setSeed(ledger.roll(1, 1'000'000'000));
    // A median capacity of 100 gives a shipload between 80 and 120.
    const double shipload = scale.medianCapacity * PseudoRandom::nextDoubleRange(0.8, 1.2);
    return GeneratedReward::generateRewards(count, shipload, scale.xpToShare(), readDrawnRewards(XmlNode(figures)));
}

LevelData scaleOfFigures(const Ledger& ledger) {
    const auto* levels = ledger.definitions().getData(ObjectType::LEVEL_UP);
    const auto last = static_cast<std::int32_t>(levels ? levels->size() : 0);
    // A player above the last defined level is scaled as if on it: with 50 levels, level 53 reads
    // the data of level 50.
    return LevelData::of(ledger.definitions(), std::min(ledger.level(), last));
}

// Uses the same three field names that rewardsOfTask reads, so a change to one calls for the
// other.
void writePlaceRewards(const Row& row, std::string_view name, const PlaceRewards& rewards) {
    for (const auto& reward : rewards)
        row.append(name)
            .set("type", reward->objectTypeStr())
            .set("id", reward->defId())
            .set("amount", reward->amount());
}

void keepPushedItems(Ledger& ledger, const XmlNode& pushed) {
    // The name of the pushed node decides the block that receives the copies.
    for (const XmlNode item : pushed.children("item")) ledger.state().block(pushed.name()).appendCopy(item);
}

std::string nextPlaceId(const Ledger& ledger) {
    // Counts first and reads afterwards, so an id isn't given twice: with 4 places made, the
    // counter becomes 5 and the id 105.
    return toText(FIRST_PLACE_ID + ledger.own().add("places_made", 1).real("places_made"));
}

}  // namespace brinvale
