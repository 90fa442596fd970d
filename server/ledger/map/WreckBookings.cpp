// Wrecks and treasures: the server decides what they cost and what they hold.

#include <algorithm>

#include "client/game/definition/map/ShipwreckDefinition.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/rules/map/Requirements.h"
#include "server/ledger/map/PlaceRows.h"

namespace brinvale {

namespace {

// Answers the questions of the shared requirement rules from the ledger. It looks places up with
// findPlaceRow, which makes no rows, so that a check never changes the books. It holds only a
// reference and must not outlive the ledger.
class BookedRequirements : public Requirements {
public:
    explicit BookedRequirements(const Ledger& ledger) : _ledger(ledger) {}

private:
    bool isDone(ObjectType kind, std::string_view defId) const override {
        return findPlaceRow(_ledger, kind, defId).flag("done");
    }
    bool isChosen(std::string_view crossroadId, std::string_view destDefId) const override {
        return findPlaceRow(_ledger, ObjectType::CROSSROAD, crossroadId).text("selected_option") == destDefId;
    }

    const Ledger& _ledger;
};

// The status of 0 is what generateWrecks counts as afloat. The row is filled completely before its
// copy goes into the push.
void addWreck(Ledger& ledger, const Row& kind) {
    const Row wreck = ledger.state().block("wreck").append();
    wreck.set("def_id", kind.text("def_id")).set("inst_id", nextPlaceId(ledger)).set("status", 0);
    wreck.set("sailors", ledger.roll(kind.integer("sailors_min"), kind.integer("sailors_max")));
    const std::int32_t count = ledger.roll(kind.integer("rewards_min"), kind.integer("rewards_max"));
    writePlaceRewards(wreck, "rewards", drawFromFigures(ledger, kind, count));
    ledger.push().block("wreck").appendCopy(wreck);
}

void generateWrecks(Ledger& ledger, const Entry&) {
    const Row figures = ledger.figures("wrecks");
    std::vector<Row> kinds;
    // A kind can be drawn only if it has a row in the figures, is enabled and suits the player's
    // level. The row is kept instead of the definition because addWreck takes its ranges from it.
    for (const auto& kind : ledger.definitions().listOf<ShipwreckDefinition>(ObjectType::SHIPWRECK))
        if (const Row row = figures.find("def_id", kind->defId());
            row && kind->enabled() && kind->playerLevel() <= ledger.level())
            kinds.push_back(row);

    auto afloat = std::ranges::count_if(ledger.state().child("wreck").items(),
                                        [](const Row& wreck) { return wreck.integer("status") == 0; });
    // With 1 afloat and a limit of 3, two are added, and both may be of the same kind. Without
    // kinds the loop must not start, as there is nothing to roll for.
    for (; !kinds.empty() && afloat < figures.integer("most"); ++afloat)
        addWreck(ledger, kinds[ledger.roll(0, static_cast<std::int32_t>(kinds.size()) - 1)]);

    const std::int64_t next = ledger.now() + figures.integer("interval");
    ledger.state().set("next_wreck", next);
    ledger.push().set("next_wreck", next);
}

}  // namespace

void unlockTreasuresOf(Ledger& ledger, const MapLocationDefinition& finished) {
    for (const auto& [kind, ids] : finished.unlockedLocations()) {
        if (kind != ObjectType::SHIPTREASURE) continue;
        for (const std::string& id : ids) {
            // A treasure that has its row already is passed over, so that a second place which
            // unlocks it doesn't add it again.
            if (!ledger.definitions().hasDefinition(kind, id) || findPlaceRow(ledger, kind, id)) continue;
            // The rules read the books as they stand, so the finished place must be booked as done
            // before this call if the treasure requires it.
            if (!BookedRequirements(ledger).admits(ledger.definition<MapLocationDefinition>(kind, id))) continue;
            const Row treasure = ledger.state().block("treasure").append().set("def_id", id);
            // Worked out from the level at the unlocking and stored in the row.
            treasure.set("sailors", BussinessEquation::getSailorsForTreasure(ledger.level()));
            const Row figures = ledger.figures("treasures").find("def_id", id);
            writePlaceRewards(treasure, "rewards", drawFromFigures(ledger, figures, figures.integer("rewards_count")));
            ledger.push().block("treasure").appendCopy(treasure);
        }
    }
}

void addWreckBookings(Bookings& bookings) {
    bookings.actions["generate_wreck"] = generateWrecks;
    bookings.pushes["wreck"] = keepPushedItems;
}

}  // namespace brinvale
