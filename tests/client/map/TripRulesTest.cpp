/*
 * Checks the trip rules as tables of cases: each row builds the player's means, asks TripRules for
 * a trip and states the trip it should give. The helpers at the top make captains with one bonus
 * and a standard ship, and check() compares the rows. Within a test, a small lambda fixes the
 * errand so that rows differ just in means, goal or storage. The last test does the same for the
 * position and percentage of a milestone track.
 */
#include "client/game/rules/map/TripRules.h"

#include <gtest/gtest.h>

namespace brinvale::trip_rules_test {

const CaptainBonus NOBODY;
CaptainBonus hold(int amount) { return {"capacity_flat", amount}; }
CaptainBonus crew(int amount) { return {"crew_flat", amount}; }
CaptainBonus saves(int amount) { return {"sailors_flat", amount}; }
CaptainBonus profit(int percent, const char* material) { return {"material_profit_pct", percent, material}; }

/// A ship for 100 of cargo and 30 sailors.
TripMeans ship(const CaptainBonus& captain, double sailors, double stock = 0) {
    return {Errand::Ship{100, 30}, captain, sailors, stock};
}
// Sailors and stock are ample for most rows, so a missing ship is what decides the result there.
const TripMeans NO_SHIP{.sailors = 50, .stock = 500};

struct Case {
    const char* what;
    // Figures left out of an expected trip count as zero, so {Trip::LOCKED} also demands no load
    // and no sailors.
    Trip trip, expected;
};

// Compares these five figures and nothing else of a trip. A failed row prints its name and the
// remaining rows still run.
void check(std::initializer_list<Case> cases) {
    const auto figures = [](const Trip& t) {
        return std::tuple(t.state, t.capacityUsed, t.capacityUsedBonus, t.sailors, t.missingSailors);
    };
    for (const Case& c : cases) EXPECT_EQ(figures(c.trip), figures(c.expected)) << c.what;
}

TEST(TripRules, AContractTakesNoMoreThanStockHoldAndGoal) {
    // The errand needs 8 sailors and has a factor of 2, so the ship's 100 carries 200 and a
    // captain's 20 adds 40 more.
    const auto to = [](const TripMeans& means, TripGoal goal) {
        return TripRules::toContract(means, {Errand::DELIVER, 8, 2}, goal);
    };
    // A goal is the target, what is done and what is on the way: {400, 150, 50} leaves 200. The
    // plain hold is filled before the bonus, so a stock of 220.5 is cut to 220 and gives 200 plus
    // 20. Savings stop at zero sailors: 8 less 9 is 0. A goal met by what is done is COMPLETE, but
    // one met only with ships under way is ON_THE_WAY, and both are reported even without a ship.
    check({
        {"the goal is the limit", to(ship(hold(20), 8, 500), {400, 150, 50}), {Trip::READY, 200, 0, 8}},
        {"the stock is", to(ship(hold(20), 8, 180), {400, 150, 50}), {Trip::READY, 180, 0, 8}},
        {"the hold is", to(ship(hold(20), 8, 500), {1000}), {Trip::READY, 200, 40, 8}},
        {"half the bonus", to(ship(hold(20), 8, 220.5), {1000}), {Trip::READY, 200, 20, 8}},
        {"no sailor needed", to(ship(saves(9), 0, 10), {1000}), {Trip::READY, 10, 0, 0}},
        {"too few sailors", to(ship(saves(2), 5, 10), {1000}), {Trip::NO_SAILORS, 10, 0, 6, 1}},
        {"no stock", to(ship(NOBODY, 8), {1000}), {Trip::NO_MATERIAL, 0, 0, 8}},
        {"half a piece", to(ship(NOBODY, 8, 0.5), {1000}), {Trip::NO_MATERIAL, 0, 0, 8}},
        {"neither", to(ship(NOBODY, 3), {1000}), {Trip::NO_SAILORS_OR_MATERIAL, 0, 0, 8, 5}},
        {"no ship", to(NO_SHIP, {100, 20, 30}), {Trip::NO_SHIP, 0, 0, 8}},
        {"covered", to(NO_SHIP, {100, 90, 10}), {Trip::ON_THE_WAY, 0, 0, 8}},
        {"more than asked for", to(ship(NOBODY, 8, 500), {100, 120}), {Trip::COMPLETE, 0, 0, 8}},
    });
}

TEST(TripRules, SailorsAsGoodsMayBeFewerThanTheShipTakes) {
    const auto toContract = [](const TripMeans& means, int koef, TripGoal goal) {
        return TripRules::toContract(means, {Errand::CREW, 8, koef}, goal);
    };
    const auto toOutpost = TripRules::toOutpost;
    // Here sailors are the cargo, so a shortage still sails: 30 places plus 10 with 25 at hand
    // takes 25 and misses 15. The factor 2 makes 60, and the captain's saving of 5 takes nothing
    // off. An outpost at {40, 10, 5} lacks 25, so 12 sailors leave 13 missing. With no whole
    // sailor at hand the outpost rows expect the ship's plain 30 as missing, neither cut to 25 nor
    // raised by the crew bonus.
    check({
        {"short-handed", toContract(ship(crew(10), 25), 1, {100}), {Trip::READY, 0, 0, 25, 15}},
        {"with a factor", toContract(ship(saves(5), 99), 2, {100}), {Trip::READY, 0, 0, 60}},
        {"nobody", toContract(ship(crew(10), 0), 1, {100}), {Trip::NO_SAILORS, 0, 0, 0, 40}},
        {"what an outpost lacks", toOutpost(ship(NOBODY, 12), {40, 10, 5}, true), {Trip::READY, 0, 0, 12, 13}},
        {"half a sailor", toOutpost(ship(NOBODY, 0.5), {40, 10, 5}, true), {Trip::NO_SAILORS, 0, 0, 0, 30}},
        {"nobody for it", toOutpost(ship(crew(10), 0), {40, 10, 5}, true), {Trip::NO_SAILORS, 0, 0, 0, 30}},
        {"too early", toOutpost(ship(NOBODY, 12), {40}, false), {Trip::LOCKED}},
        {"covered before locked", toOutpost(NO_SHIP, {40, 10, 30}, false), {Trip::ON_THE_WAY}},
        {"manned", toOutpost(NO_SHIP, {40, 40}, true), {Trip::COMPLETE}},
    });
}

TEST(TripRules, ASiteGivesWhatIsLeftIfThereIsRoomForIt) {
    // An absent goal or storage means no such limit. That differs from TripStorage{}, a storage
    // with no capacity, which gives NO_STORAGE.
    const auto to = [](const TripMeans& means, std::optional<TripGoal> goal, std::optional<TripStorage> storage = {}) {
        return TripRules::toSite(means, {{Errand::FETCH, 7, 3}, "4", goal, storage});
    };
    // The factor 3 turns the hold of 100 into 300 and a bonus of 10 into 30. A profit of 25
    // percent adds 75 if it is for material "0" or the site's own, but not for "5". The goal {400,
    // 50, 30} leaves 320, so the bonus shrinks to 20. Storage only has to have some room: at 499
    // of 500 the full 300 still counts.
    check({
        {"no limit", to(ship(hold(10), 7), {}), {Trip::READY, 300, 30, 7}},
        {"a profit", to(ship(profit(25, "0"), 7), {}), {Trip::READY, 300, 75, 7}},
        {"on something else", to(ship(profit(25, "5"), 7), {}), {Trip::READY, 300, 0, 7}},
        {"the bonus is cut", to(ship(hold(10), 7), TripGoal{400, 50, 30}), {Trip::READY, 300, 20, 7}},
        {"the load is", to(ship(hold(10), 7), TripGoal{250}), {Trip::READY, 250, 0, 7}},
        {"covered", to(NO_SHIP, TripGoal{250, 200, 50}), {Trip::ON_THE_WAY, 0, 0, 7}},
        {"full", to(ship(NOBODY, 7), {}, TripStorage{500, 500}), {Trip::STORAGE_FULL, 0, 0, 7}},
        {"room for one", to(ship(NOBODY, 6), {}, TripStorage{500, 499}), {Trip::NO_SAILORS, 300, 0, 7, 1}},
        {"no storage", to(ship(NOBODY, 7), {}, TripStorage{}), {Trip::NO_STORAGE, 0, 0, 7}},
        {"the ship comes first", to(NO_SHIP, {}, TripStorage{500, 500}), {Trip::NO_SHIP, 0, 0, 7}},
    });
}

TEST(TripRules, AChestCostsSailorsAndTakesOneShip) {
    // The captain's saving comes off the price first: 40 less 10 is 30, so 25 sailors miss 5.
    // Missing sailors are counted even when there is no ship, as 60 against 50 shows.
    check({
        {"too few", TripRules::toChest(ship(saves(10), 25), 40, false), {Trip::NO_SAILORS, 0, 0, 30, 5}},
        {"free", TripRules::toChest(ship(saves(50), 0), 40, false), {Trip::READY}},
        {"taken", TripRules::toChest(ship(NOBODY, 40), 40, true), {Trip::ON_THE_WAY, 0, 0, 40}},
        {"no ship", TripRules::toChest(NO_SHIP, 60, false), {Trip::NO_SHIP, 0, 0, 60, 10}},
    });
}

TEST(TripRules, TradesTakeWholeUnits) {
    const auto sell = [](const TripMeans& means) { return TripRules::toMarketplace(means, {Errand::SELL, 6, 2}); };
    // The input is the amount of stock paid per unit, and the last flag says that the input itself
    // lies in the storage being filled.
    const auto barter = [](const TripMeans& means, int input, TripStorage storage = {500}, bool isCommodity = false) {
        return TripRules::toDealer(means, {Errand::BARTER, 6, input}, storage, isCommodity);
    };
    // A barter uses stock in multiples of the input. At 10 per unit, 1015 in stock pays for 101
    // units; the hold of 100 takes 1000 and the captain's bonus gets the one unit left, 10. An
    // input of 0 yields NO_MATERIAL. A full storage stops the trade but the load of 80 is still
    // reported, unless the input leaves that same storage.
    check({
        {"a hold", sell(ship(NOBODY, 6, 300)), {Trip::READY, 200, 0, 6}},
        {"a larger one", sell(ship(hold(20), 6, 300)), {Trip::READY, 200, 40, 6}},
        {"the stock", sell(ship(hold(20), 6, 50)), {Trip::READY, 50, 0, 6}},
        {"crumbs", sell(ship(NOBODY, 6, 0.5)), {Trip::NO_MATERIAL, 0, 0, 6}},
        {"a hold of units", barter(ship(NOBODY, 6, 1015), 10), {Trip::READY, 1000, 0, 6}},
        {"one more", barter(ship(hold(2), 6, 1015), 10), {Trip::READY, 1000, 10, 6}},
        {"not one", barter(ship(NOBODY, 5, 9), 10), {Trip::NO_SAILORS_OR_MATERIAL, 0, 0, 6, 1}},
        {"a trade for nothing", barter(ship(NOBODY, 6, 95), 0), {Trip::NO_MATERIAL, 0, 0, 6}},
        {"full", barter(ship(NOBODY, 6, 80), 10, {500, 500}), {Trip::STORAGE_FULL, 80, 0, 6}},
        {"the input makes room", barter(ship(NOBODY, 6, 80), 10, {500, 500}, true), {Trip::READY, 80, 0, 6}},
    });
}

TEST(MilestoneTrack, FillsFromMarkerToMarker) {
    // The first marker lies at 104 and the second 156 further, at 260. With 150 between 100 and
    // 250 a third of that stretch is done: 104 + 52 = 156, and 33 percent. Progress of 130 in the
    // first stretch stays capped at its marker. Tiny progress or an empty track still shows 5 and
    // 1 percent, and a stretch of no length counts as full.
    const struct {
        MilestoneTrack track;
        double position;
        int percent;
    } cases[] = {
        {{{100, 250}, 1, 150}, 156, 33},
        {{{100, 250}, 0, 130}, 104, 100},
        {{{100, 250}, 0, 25}, 26, 25},
        {{{1000}, 0, 1}, 5, 1},
        {{{100, 250}, 2, 250}, 260, 100},
        {{{100, 100}, 1, 100}, 260, 100},
        {{{}, 0, 0}, 5, 1},
        {{{1, 2, 3, 4, 5, 7}, 5, 6}, 728, 50},
    };
    for (const auto& c : cases) {
        EXPECT_NEAR(c.track.position(), c.position, 1e-9) << c.track.progress;
        EXPECT_EQ(c.track.percent(), c.percent) << c.track.progress;
    }
}

}  // namespace brinvale::trip_rules_test
