/*
 * Plays the world map of the definitions through and gathers, as lines of text, what keeps a place
 * from being reached or finished. MapSearch flattens the definitions into places, and into sites
 * that pair a place with a spot and its island, then runs its checks over them and hands out the
 * collected faults. Whether a place appears is settled by Explorer, which follows the unlocking to
 * its end in its constructor and only answers questions afterwards. The fog check builds further
 * explorers that leave some outposts alone, to see what shows up without them.
 */
#include "MapFaults.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "Routes.h"
#include "base/Numbers.h"
#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/definition/map/CrossroadDefinition.h"
#include "client/game/definition/map/DealerDefinition.h"
#include "client/game/definition/map/GlobalContractorDefinition.h"
#include "client/game/definition/map/MapLocationPath.h"
#include "client/game/definition/map/OutpostDefinition.h"
#include "client/game/definition/map/ShipwreckDefinition.h"
#include "client/game/rules/map/FogGrid.h"
#include "client/game/rules/map/Requirements.h"

namespace brinvale::tools {

namespace {

using Place = const MapLocationDefinition*;
using Places = std::vector<Place>;

/// A player who finishes all that appears, takes both ways at a crossroad and never logs in again.
class Explorer : Requirements {
public:
    /// Some outposts may be left alone.
    explicit Explorer(const Places& places, Places shunned = {}) : _places(places), _shunned(std::move(shunned)) {
        // Nothing is finished yet when these are picked, so a place that requires another one
        // stays out until a finished place unlocks it.
        Places first;  // a login adds no treasures
        std::ranges::copy_if(places, std::back_inserter(first), [&](Place place) {
            return place->objectType() != ObjectType::SHIPTREASURE && admits(*place);
        });
        for (const Place place : first) meet(place);
        // finish() may append to _met while this runs, so the loop goes by index and reads the
        // size anew; iterators would break when the vector grows. It ends because meet() takes no
        // place twice.
        for (std::size_t next = 0; next < _met.size(); ++next) finish(_met[next]);
    }

    bool hasMet(Place place) const { return std::ranges::find(_met, place) != _met.end(); }
    bool hasMet(ObjectType kind, std::string_view defId) const { return hasMet(find(kind, defId)); }

private:
    Place find(ObjectType kind, std::string_view defId) const {
        const auto found = std::ranges::find_if(
            _places, [&](Place place) { return place->objectType() == kind && place->defId() == defId; });
        // Null stands for an unknown id. It never gets into _met or _finished, so hasMet() and
        // isDone() answer false for it.
        return found == _places.end() ? nullptr : *found;
    }

    void meet(Place place) {
        // A place whose requirements aren't met yet is dropped, not queued. If B requires 1 and 2,
        // but only 1 unlocks it and is finished first, B never appears.
        if (place && !hasMet(place) && admits(*place)) _met.push_back(place);
    }

    void finish(Place place) {
        // A shunned outpost stays in _met, so it has appeared, but it unlocks nothing and isn't
        // done for the places that require it.
        if (std::ranges::find(_shunned, place) != _shunned.end()) return;
        _finished.insert(place);
        for (const auto& [kind, ids] : place->unlockedLocations())
            for (const std::string& id : ids) meet(find(kind, id));
        if (const auto* crossroad = dynamic_cast<const CrossroadDefinition*>(place))
            for (const auto& option : crossroad->options()) meet(find(ObjectType::CONTRACTOR, option.destDefId));
    }

    bool isDone(ObjectType kind, std::string_view defId) const override {
        return _finished.contains(find(kind, defId));
    }

    bool isChosen(std::string_view crossroadId, std::string_view destDefId) const override {
        const auto* crossroad = dynamic_cast<const CrossroadDefinition*>(find(ObjectType::CROSSROAD, crossroadId));
        // Both ways count as chosen once the crossroad is finished. An unknown id gives null,
        // which _finished doesn't contain, so the null is not dereferenced.
        return _finished.contains(crossroad) && crossroad->getOptionIdx(destDefId) >= 0;
    }

    // Held by reference, so the caller's list must outlive the explorer.
    const Places& _places;
    Places _shunned, _met;
    std::set<Place> _finished;
};

/// A place, or one of the wrecks' spots.
struct Site {
    Place place;
    // Counted from 0. A place that isn't a wreck has the single spot 0.
    std::int32_t spot;
    Island island;
};

class MapSearch {
public:
    explicit MapSearch(const DefinitionsDatabase& definitions) : _definitions(definitions) {
        for (int kind = 0; kind < ObjectType::COUNT; ++kind) {
            if (kind == ObjectType::MAP_EDITOR_LOCATION) continue;  // only a tester puts it on the map
            const auto places = definitions.listOf<MapLocationDefinition>(static_cast<ObjectType::Kind>(kind));
            // These are raw pointers, so the definitions must stay alive as long as the search.
            for (const auto& place : places) _places.push_back(place.get());
        }
        for (const Place place : _places) {
            // The first wreck stands for all of them: only its spots become sites. The others
            // remain in _places and are still checked for whether they appear.
            const auto* wreck = dynamic_cast<const ShipwreckDefinition*>(place);
            if (wreck && wreck != definitions.listOf<ShipwreckDefinition>(ObjectType::SHIPWRECK).front().get())
                continue;
            if (wreck && wreck->totalSpots() == 0) report(place, "has no spots");
            for (std::int32_t spot = 0; spot < (wreck ? wreck->totalSpots() : 1); ++spot)
                _sites.push_back(
                    {place, spot,
                     Island(place->getMapX(spot), place->getMapY(spot), place->isoWidth(), place->isoHeight())});
        }
    }

    // Moves the list out, which is why it can be called only on a search that is about to go.
    std::vector<std::string> faults() && {
        const Explorer explorer(_places);
        for (const Place place : _places)
            if (!explorer.hasMet(place))
                report(place, "never appears: nothing unlocks it once it has what it requires");
        for (const Site& site : _sites) checkRoute(site), checkFog(site);
        for (const auto& outpost : _definitions.listOf<OutpostDefinition>(ObjectType::OUTPOST)) check(*outpost);
        for (const auto& dealer : _definitions.listOf<DealerDefinition>(ObjectType::DEALER)) check(*dealer);
        for (const auto& crossroad : _definitions.listOf<CrossroadDefinition>(ObjectType::CROSSROAD)) check(*crossroad);
        for (const auto& contractor : _definitions.listOf<ContractorDefinition>(ObjectType::CONTRACTOR))
            check(*contractor);
        for (const auto& work : _definitions.listOf<GlobalContractorDefinition>(ObjectType::GLOBAL_CONTRACTOR))
            check(*work);
        return std::move(_faults);
    }

private:
    void report(Place place, const std::string& reason) {
        _faults.push_back(std::string(place->objectType().toString()) + ".xml: item " + place->defId() + " (" +
                          place->name() + "): " + reason);
    }

    void report(const Site& site, const std::string& reason) {
        // Spots count from 0 in the code but from 1 in the text, so spot 0 of a wreck is told as
        // "spot 1".
        const bool isSpot = site.place->objectType() == ObjectType::SHIPWRECK;
        report(site.place, (isSpot ? "spot " + toText(site.spot + 1) + ": " : "") + reason);
    }

    void checkRoute(const Site& site) {
        const ObjectType kind = site.place->objectType();
        if (kind == ObjectType::HOMETOWN || kind == ObjectType::CROSSROAD) return;
        const MapLocationPath* path = site.place->getPath(site.spot);
        // The steps below read both ends of the path, so a missing one ends the check here.
        if (!path) return report(site, "has no route");

        // A route may end or begin up to this far from an island, while the test for running over
        // one is given no margin. The loop includes the site itself, so a route has to stop
        // outside its own island too.
        constexpr double NEAR = ROUTE_OFF_SHORE + 2 * ROUTE_STEP;
        if (!site.island.holds(path->points().back(), NEAR)) report(site, "its route doesn't end there");
        for (const Site& other : _sites) {
            if (other.place->objectType() == ObjectType::HOMETOWN && !other.island.holds(path->points().front(), NEAR))
                report(site, "its route doesn't begin at home");
            if (std::ranges::any_of(path->points(), [&](const Vector2D& point) { return other.island.holds(point); }))
                report(site, "its route runs over " + other.place->name());
        }
    }

    /// Outposts and treasures are drawn above the fog; any other place needs an outpost to lift each cloud over it.
    void checkFog(const Site& site) {
        const ObjectType kind = site.place->objectType();
        if (kind == ObjectType::OUTPOST || kind == ObjectType::SHIPTREASURE) return;
        for (const FogGrid::Cell& cell : _fog) {
            // A cloud counts as lying over the site when the site's middle is within half the
            // cell's width of its centre and, vertically, within half its height less 24.
            if (std::abs(cell.centre.x - site.island.middle.x) > FogGrid::WIDTH / 2.0 ||
                std::abs(cell.centre.y - site.island.middle.y) > FogGrid::HEIGHT / 2.0 - 24)
                continue;
            Places lifters;
            for (const auto& outpost : _definitions.listOf<OutpostDefinition>(ObjectType::OUTPOST))
                if (std::ranges::count(outpost->unlockedFogKeys(), cell.key)) lifters.push_back(outpost.get());
            // The first outpost is done from the start.
            if (!lifters.empty() && lifters.front()->requiredLocations().empty()) continue;
            // All outposts that lift this cloud are shunned at once: if the site still appears, a
            // player can meet it while the cloud is there. With no such outpost the list is empty,
            // and a site that appears at all is reported.
            if (appears(site, Explorer(_places, lifters))) report(site, "appears under the fog " + cell.key);
        }
    }

    static bool appears(const Site& site, const Explorer& explorer) {
        const auto* wreck = dynamic_cast<const ShipwreckDefinition*>(site.place);
        if (!wreck) return explorer.hasMet(site.place);
        // A spot goes by its own outpost and not by the wreck. The outpost need only have
        // appeared, so a shunned one counts too.
        const std::string_view outpostId = wreck->getSpotOutpostId(site.spot);
        return outpostId == MapLocationDefinition::NONE || explorer.hasMet(ObjectType::OUTPOST, outpostId);
    }

    void check(const OutpostDefinition& outpost) {
        // checkFog() finds the lifters by comparing keys, so a key that no cell has would lift
        // nothing there.
        for (const std::string& key : outpost.unlockedFogKeys())
            if (std::ranges::find(_fog, key, &FogGrid::Cell::key) == _fog.end())
                report(&outpost, "there is no fog " + key);
    }

    void check(const DealerDefinition& dealer) {
        for (const DealerTradeDefinition& trade : dealer.getAllTrades())
            if (trade.inputAmount <= 0) report(&dealer, "trade " + trade.defId + " needs an input_amount");
    }

    void check(const CrossroadDefinition& crossroad) {
        const auto& options = crossroad.options();
        // Explorer seeks an option's destination among the contractors only, so another type or an
        // unknown id would lead nowhere.
        const auto isContractor = [&](const CrossroadOptionDefinition& option) {
            return option.destType == "contractor" &&
                   _definitions.hasDefinition(ObjectType::CONTRACTOR, option.destDefId);
        };
        if (options.size() != 2 || !std::ranges::all_of(options, isContractor))
            report(&crossroad, "needs two options, each with a contractor");
    }

    void check(const ContractorDefinition& contractor) {
        if (contractor.totalContractsCounted() == 0 ||
            contractor.totalContracts() != contractor.totalContractsCounted())
            report(&contractor, "quest_count is " + toText(contractor.totalContracts()) + ", but there are " +
                                    toText(contractor.totalContractsCounted()) + " quests");
        // Quests are numbered from 1, and the first number without a quest ends the loop.
        for (std::int32_t n = 1; const ContractDefinition* quest = contractor.getContract(n); ++n) {
            // A static contractor's quest needs an amount. Otherwise difficulty and bonus together
            // will do: amount 0, difficulty 2 and bonus 5 pass, but with bonus 0 the quest is
            // reported.
            const bool hasGoal =
                quest->amount > 0 || (!contractor.isStatic() && quest->difficulty > 0 && quest->bonus > 0);
            if (!hasGoal || quest->materialKoef < 1)
                report(&contractor, "quest " + toText(n) + " needs a goal and a material_koef");
        }
    }

    void check(const GlobalContractorDefinition& work) {
        // Objectives are looked up by the ids "1", "2" and so on, at least two of them. Three
        // objectives with the ids 1, 2 and 4 give a fault for 3.
        for (int n = 1; n <= std::max<int>(2, std::ssize(work.objectives())); ++n)
            if (!work.getObjectiveById(toText(n))) report(&work, "objective " + toText(n) + " is missing");
        const auto& milestones = work.milestones();
        // The test for an empty list comes first because back() needs an element. The last
        // milestone's goal has to equal the whole objective amount.
        if (milestones.empty() || work.milestoneCount() != std::ssize(milestones) ||
            work.objectiveAmount() != milestones.back().goalProgress)
            report(&work, "milestone_count and objective_amount don't fit its milestones");
        for (const RequiredLocationDefinition& required : work.requiredLocations())
            if (required.objectType == ObjectType::CONTRACTOR) report(&work, "can't require a contractor");
    }

    const DefinitionsDatabase& _definitions;
    const std::vector<FogGrid::Cell> _fog = FogGrid::cells();
    Places _places;
    std::vector<Site> _sites;
    std::vector<std::string> _faults;
};

}  // namespace

std::vector<std::string> faultsOfMap(const DefinitionsDatabase& definitions) { return MapSearch(definitions).faults(); }

}  // namespace brinvale::tools
