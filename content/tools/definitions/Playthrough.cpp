/*
 * Simulates one player second by second, to tell when each level is reached and how the game feels
 * on the way. Every few seconds the player does the first useful thing in a fixed order: collect
 * what is finished, buy, fish, sail, produce, hurry. Buying also notes which materials are
 * lacking, and sailing and production are steered by that list. Whatever takes time is kept as the
 * second at which it ends, with 0 for idle, and is picked up by a later action. Experience runs
 * through earn(), which raises the level and records a milestone each time.
 */
#include "Playthrough.h"

#include "base/Numbers.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/definition/city/BuildareaDefinition.h"
#include "client/game/definition/map/OutpostDefinition.h"
#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/enum/Material.h"
#include "client/game/rules/BussinessEquation.h"

namespace brinvale::tools {

namespace {

constexpr int SECONDS_PER_ACTION = 4;  // look, tap, confirm
// Levels 1 to 5 may hurry.
constexpr int FREE_SPEEDUPS_BELOW = 6;
constexpr std::string_view TOWN_HALL = "1", FISHING_PIER = "8", SHIPYARD = "9";

/// What a material is worth in coins, to compare prices.
double worth(std::string_view material) {
    // Materials that aren't named here count as 1, fish among them.
    if (material == Material::COIN) return 1;
    if (material == Material::WOOD) return 2;
    if (material == Material::STONE) return 3;
    if (material == Material::IRON) return 8;
    return material == Material::MECHANICAL_PARTS ? 50 : 1;
}

/// The levels that boats, ships and sites list.
XmlNode levelOf(const XmlNode& kind, int level) {
    // Levels count from 1 and the list from 0. There is no check of the range, so the caller must
    // ask for a level that exists.
    const XmlNodes levels = kind.child("levels").children("level");
    return *std::next(levels.begin(), level - 1);
}

// Uses the price reader of the definitions, so prices from plain XML can be compared and paid like
// those of buildings.
std::vector<PriceData> materialsOf(const XmlNode& element) {
    PriceDefinition price;
    price.updateMaterialPrice(element);
    return price.materialPrice;
}

// The whole state of one game. It holds the definitions by reference and is meant for a single
// run: play() goes on from _now and doesn't reset anything.
class Player {
public:
    Player(const DefinitionsDatabase& definitions, const XmlNode& boats, const XmlNode& ships, const XmlNode& sites,
           const XmlNode& newGame)
        : _definitions(definitions), _boatKind(boats.child("item")), _shipKinds(ships) {
        // The list of sites is filled here and must not grow later, because ships at sea point
        // into it.
        for (const XmlNode site : sites.children("item")) _sites.push_back({site});
        _sailors = Definition::getValueInt(newGame, "sailors");
        for (const XmlNode item : newGame.child("material").children("item"))
            _stock[std::string(item.textOf("def_id"))] = Definition::getValueInt(item, "amount");
        for (const XmlNode item : newGame.child("building").children("item"))
            _buildings.push_back({building(item.textOf("def_id")), Definition::getValueInt(item, "level")});
        // Ships begin at level 1, while buildings take their level from the new game.
        for (const XmlNode item : newGame.child("ship").children("item"))
            _ships.push_back({shipKind(item.textOf("def_id")), 1});
        // New entries are 0, so all boats begin at the pier.
        _boats.resize(newGame.child("boat").children("item").size());
        // The first area counts as owned, which makes index 1 the next one on sale.
        _areas = 1;
    }

    std::vector<Milestone> play(double minutes) {
        // Each pass is one second. Ten minutes make 600 passes and 150 actions, at 0, 4, 8 and so
        // on up to 596.
        for (; _now < minutes * 60; ++_now) {
            regenerate();
            if (_now % SECONDS_PER_ACTION == 0) act();
        }
        return _milestones;
    }

private:
    struct Building {
        Ref<BuildingDefinition> definition;
        int level = 1;
        // Both ends are seconds of _now, and 0 means that nothing is running. At most one of them
        // is set, since upgrades and production each wait until both are 0.
        int upgradeEnd = 0;
        int productionEnd = 0;
        const BuildingLevelDefinition& current() const { return *definition->getLevelDefinition(level); }
    };
    /// A place that gives a material, and how much of its level's goal has been taken.
    struct Site {
        XmlNode kind;
        int level = 1;
        int progress = 0;
        XmlNode current() const { return levelOf(kind, level); }
    };
    struct Ship {
        XmlNode kind;
        int level = 1;
        // The second of return, or 0 in port. Site, amount and xp are fixed at departure and mean
        // something only while this is set.
        int end = 0;
        Site* site = nullptr;
        int amount = 0;
        double xp = 0;
        XmlNode current() const { return levelOf(kind, level); }
    };
    /// Something on sale.
    struct Offer {
        std::vector<PriceData> price;
        std::function<void()> take;
        bool isTownHall = false;
        // The price in coins, used for sorting. A fifth of it counts for the town hall, which
        // moves it ahead of other offers: 100 coins and 20 wood are worth 140, but rank as 28 for
        // a town hall.
        double cost() const {
            double sum = 0;
            for (const PriceData& part : price) sum += part.amount * worth(part.defId);
            return isTownHall ? sum / 5 : sum;
        }
    };

    Ref<BuildingDefinition> building(std::string_view id) const {
        return _definitions.getDefinition<BuildingDefinition>(ObjectType::BUILDING, id);
    }
    XmlNode shipKind(std::string_view id) const {
        for (const XmlNode kind : _shipKinds.children("item"))
            if (kind.textOf("def_id") == id) return kind;
        return {};
    }
    double& stock(std::string_view material) { return _stock[std::string(material)]; }

    int buildingLevel(std::string_view buildingId) const {
        // The highest level among the buildings of this id, or 0 if there are none.
        int level = 0;
        for (const Building& b : _buildings)
            if (b.definition->defId() == buildingId) level = std::max(level, b.level);
        return level;
    }
    int countOf(const BuildingDefinition& kind) const {
        return static_cast<int>(
            std::ranges::count(_buildings, kind.defId(), [](const Building& b) { return b.definition->defId(); }));
    }
    int slots(ObjectType kind, std::string_view buildingId) const {
        // The slots come from the best building of that id alone; several of them don't add up.
        const auto* level = building(buildingId)->getLevelDefinition(buildingLevel(buildingId));
        return level ? level->price.getSlotCount(kind) : 0;
    }

    void regenerate() {
        double regeneration = 0, capacity = 0;
        for (const Building& b : _buildings) {
            regeneration += b.current().sailorsRegen;
            capacity += b.current().sailorsCapacity;
        }
        // The rates are per hour and this runs once a second: 180 an hour add 0.05 each time.
        // Sailors above the capacity, as rewards can bring, are kept but don't grow.
        if (_sailors < capacity) _sailors = std::min(capacity, _sailors + regeneration / 3600);
    }

    /// Whether the storage takes more of it. A tidy player leaves room for the others.
    bool hasRoomFor(std::string_view material) {
        if (material == Material::COIN) return true;
        // All five commodities share one storage, and each has a limit of its own. With a capacity
        // of 1000, wood is wanted below 400 and fish below 200, as long as the total is below
        // 1000. The test comes before the goods do, so a delivery of 100 at 390 wood still goes in
        // whole.
        double capacity = 0, used = 0;
        for (const Building& b : _buildings) capacity += b.current().storageCapacity;
        for (const std::string_view commodity :
             {Material::FISH, Material::WOOD, Material::STONE, Material::IRON, Material::MECHANICAL_PARTS})
            used += stock(commodity);
        return used < capacity && stock(material) < capacity * (material == Material::FISH ? 0.2 : 0.4);
    }

    void earn(double xp) {
        _xp += xp;
        // One gain can raise several levels, and the surplus is carried over. If level 1 asks for
        // 10 and level 2 for 30, earning 45 from nothing leads to level 3 with 5 left. At the last
        // level the experience just piles up.
        while (_definitions.hasDefinition(ObjectType::LEVEL_UP, toText(_level + 1))) {
            const auto level = _definitions.getDefinition<LevelupDefinition>(ObjectType::LEVEL_UP, toText(_level));
            if (_xp < level->xp()) return;
            _xp -= level->xp();
            ++_level;
            // The rewards are those of the level just completed. They come before the milestone,
            // so their coins count towards the income that it records.
            for (const RewardDefinition& reward : level->rewards().value_or(std::vector<RewardDefinition>())) {
                if (reward.objectType == ObjectType::MATERIAL) gain(reward.defId, reward.amount);
                if (reward.objectType == ObjectType::SAILOR) _sailors += reward.amount;
            }
            const auto* next = building(TOWN_HALL)->getLevelDefinition(buildingLevel(TOWN_HALL) + 1);
            const double minutes = _now / 60.0;
            // The purchases are the total so far, while the wait and the coins per minute cover
            // only the time since the last level. The floor of 0.1 minutes prevents a division by
            // zero when two levels come in the same second. The last value is the full price of
            // the next town hall, or 0 if there is none.
            _milestones.push_back({_level, minutes, _bought, _longestWait / 60.0,
                                   _coins / std::max(0.1, minutes - _lastMinutes),
                                   next ? Offer{next->price.materialPrice, {}}.cost() : 0});
            _coins = 0;
            _longestWait = 0;
            _lastMinutes = minutes;
        }
    }

    void gain(std::string_view material, double amount) {
        stock(material) += amount;
        // Counts income only: purchases take from the stock directly, and what the new game starts
        // with doesn't come through here.
        if (material == Material::COIN) _coins += amount;
    }

    // One action: the first of these that there is to do.
    void act() { collect() || buy() || fish() || sail() || produce() || hurry(); }

    // Picks up one finished thing per action, so several that end together take several actions.
    bool collect() {
        for (Building& b : _buildings) {
            if (b.upgradeEnd && b.upgradeEnd <= _now) {
                b.upgradeEnd = 0;
                ++b.level;
                // The level is raised first, so this is the experience of the new level.
                earn(b.current().xp);
                return true;
            }
            if (b.productionEnd && b.productionEnd <= _now) {
                b.productionEnd = 0;
                // The recipe is looked up again at the end. It is still the one that was started,
                // because a producing building can't be upgraded.
                const auto& recipe = b.current().production.front();
                gain(recipe.materialDefId, recipe.amount);
                return true;
            }
        }
        for (int& boat : _boats)
            if (boat && boat <= _now) {
                // The catch follows the pier's level at the return, not at departure. An output of
                // 5 over 4 turns gives 20.
                const XmlNode level = boatLevel();
                gain(level.textOf("output_id"),
                     Definition::getValueInt(level, "output_amount") * Definition::getValueInt(level, "turn_count"));
                boat = 0;
                return true;
            }
        for (Ship& ship : _ships)
            if (ship.end && ship.end <= _now) {
                ship.end = 0;
                gain(ship.site->kind.textOf("material_id"), ship.amount);
                earn(ship.xp + deliver(*ship.site, ship.amount));
                return true;
            }
        return false;
    }

    /// The experience for the site's level when this completes it.
    static int deliver(Site& site, int amount) {
        // Taken before the level rises, so the experience is that of the level just completed.
        // What exceeds the goal is lost: with a goal of 100 and a progress of 90, a delivery of 30
        // starts the next level at 0. At max_level the progress keeps growing and earns nothing.
        const XmlNode record = site.current();
        site.progress += amount;
        if (site.progress < Definition::getValueInt(record, "amount") ||
            site.level >= Definition::getValueInt(site.kind, "max_level"))
            return 0;
        site.progress = 0;
        ++site.level;
        return Definition::getValueInt(record, "xp");
    }

    XmlNode boatLevel() const {
        // Needs a fishing pier with a level definition; nothing here guards against a town without
        // one.
        return levelOf(_boatKind, building(FISHING_PIER)->getLevelDefinition(buildingLevel(FISHING_PIER))->boatLevel);
    }

    std::vector<Offer> offers() {
        std::vector<Offer> offers;
        // Applies to buildings and their upgrades. The required building counts by its highest
        // level, and an empty id means that none is required.
        const auto isOpen = [&](const PriceDefinition& price) {
            return price.playerLevel <= _level &&
                   (price.requirementDefId.empty() || buildingLevel(price.requirementDefId) >= price.requirementLevel);
        };
        for (std::size_t i = 0; i < _buildings.size(); ++i) {
            const Building& b = _buildings[i];
            const auto* next = b.definition->getLevelDefinition(b.level + 1);
            // A busy building is not on offer. Since act() tries buying before producing, a
            // factory whose goods were just collected can be upgraded before it starts again.
            if (!next || b.upgradeEnd || b.productionEnd || !isOpen(next->price)) continue;
            // The closure keeps the index and not a reference, as _buildings may move when it
            // grows. Taking the offer only starts the clock; level and experience come in
            // collect().
            offers.push_back({next->price.materialPrice,
                              [this, i, next] { _buildings[i].upgradeEnd = _now + next->upgradeTime; },
                              b.definition->defId() == TOWN_HALL});
        }
        // The town hall's level limits how many of each kind may stand. It has to exist from the
        // start, as its level is read without a check.
        const auto& grants = building(TOWN_HALL)->getLevelDefinition(buildingLevel(TOWN_HALL))->price;
        for (const auto& kind : _definitions.listOf<BuildingDefinition>(ObjectType::BUILDING)) {
            const PriceDefinition& price = kind->getLevelDefinition()->price;
            if (kind->hide() || !isOpen(price) ||
                countOf(*kind) >= grants.getSlotCount(ObjectType::BUILDING, kind->defId()))
                continue;
            // A new building stands at once, with its experience, unlike an upgrade.
            offers.push_back({price.materialPrice, [this, kind] {
                                  _buildings.push_back({kind});
                                  earn(kind->getLevelDefinition()->xp);
                              }});
        }
        const auto areas = _definitions.listOf<BuildareaDefinition>(ObjectType::BUILD_AREA);
        // Areas are sold strictly in the order of their list.
        if (_areas < areas.size() && areas[_areas]->requirementLevel() <= buildingLevel(TOWN_HALL))
            offers.push_back(
                {areas[_areas]->price().materialPrice, [this, xp = areas[_areas]->xp()] { ++_areas, earn(xp); }});
        // Prices are listed by boat: a player with two boats pays the third price. The list must
        // be at least as long as the pier has slots.
        if (std::ssize(_boats) < slots(ObjectType::BOAT, FISHING_PIER)) {
            auto prices = _boatKind.child("prices").children("price").begin();
            offers.push_back({materialsOf(*std::next(prices, std::ssize(_boats))), [this] { _boats.push_back(0); }});
        }
        addShips(offers);
        return offers;
    }

    void addShips(std::vector<Offer>& offers) {
        int used = 0;
        for (std::size_t i = 0; i < _ships.size(); ++i) {
            // Ships at sea fill their slots too, so this is added before they are skipped.
            used += Definition::getValueInt(_ships[i].kind, "slot_usage");
            const XmlNodes levels = _ships[i].kind.child("levels").children("level");
            if (_ships[i].end || static_cast<std::size_t>(_ships[i].level) >= levels.size()) continue;
            const XmlNode next = levelOf(_ships[i].kind, _ships[i].level + 1);
            offers.push_back({materialsOf(next), [this, i, next] {
                                  ++_ships[i].level;
                                  earn(Definition::getValueInt(next, "xp"));
                              }});
        }
        for (const XmlNode kind : _shipKinds.children("item")) {
            const XmlNode first = kind.child("levels").child("level");
            // A kind without a price at its first level is not for sale.
            const bool isOnSale = !Definition::getValueBoolean(kind, "hide") && !kind.child("capacity_levels") &&
                                  !materialsOf(first).empty();
            // The slots of all ships are weighed together: with 3 of 4 in use, a ship that takes 2
            // is not offered.
            if (!isOnSale || Definition::getValueInt(kind, "player_level") > _level ||
                Definition::getValueInt(kind, "req_level") > buildingLevel(SHIPYARD) ||
                used + Definition::getValueInt(kind, "slot_usage") > slots(ObjectType::SHIP, SHIPYARD) ||
                std::ranges::count(_ships, kind, &Ship::kind) >= Definition::getValueInt(kind, "max_count"))
                continue;
            offers.push_back({materialsOf(first), [this, kind, first] {
                                  _ships.push_back({kind});
                                  earn(Definition::getValueInt(first, "xp"));
                              }});
        }
    }

    bool buy() {
        std::vector<Offer> all = offers();
        // Cheapest first; equal prices keep the order in which they were offered.
        std::ranges::stable_sort(all, {}, &Offer::cost);
        // Built anew each time. Sailing and production run only after buy() has found nothing, so
        // they see the list made from all offers.
        _lacking.clear();
        std::vector<PriceData> savings;
        for (const Offer& offer : all) {
            const auto left = [&](const PriceData& part) {
                double saved = 0;
                for (const PriceData& saving : savings)
                    if (saving.defId == part.defId) saved = saving.amount;
                // What is saved for the town hall counts as spent for the offers after it. With
                // 600 coins and 1000 saved for, a later offer of 100 coins must wait, while one
                // priced only in materials the town hall doesn't need can still be bought.
                return stock(part.defId) - saved - part.amount;
            };
            const auto missing =
                std::ranges::find_if(offer.price, [&](const PriceData& part) { return left(part) < 0; });
            if (missing == offer.price.end()) {
                for (const PriceData& part : offer.price) stock(part.defId) -= part.amount;
                ++_bought;
                // The wait runs from the previous purchase, or from the start of the game for the
                // first.
                _longestWait = std::max(_longestWait, _now - std::exchange(_lastPurchase, _now));
                // This comes last because it may earn a level, and the milestone should include
                // this purchase and its wait.
                offer.take();
                return true;
            }
            // Only the first missing material of an offer is noted. As offers go by cost, the
            // front of the list is what holds up the cheapest one.
            if (std::ranges::find(_lacking, missing->defId) == _lacking.end()) _lacking.push_back(missing->defId);
            // Half of the next town hall is worth waiting for the other half.
            if (offer.isTownHall && std::ranges::all_of(offer.price, [&](const PriceData& part) {
                    return stock(part.defId) >= part.amount / 2;
                }))
                savings = offer.price;
        }
        return false;
    }

    bool fish() {
        if (!hasRoomFor(Material::FISH)) return false;
        for (int& boat : _boats) {
            if (boat) continue;
            const XmlNode level = boatLevel();
            // A boat stays out for all its turns: 4 turns of 30 seconds bring it back after 120.
            boat = _now + Definition::getValueInt(level, "turn_time") * Definition::getValueInt(level, "turn_count");
            return true;
        }
        return false;
    }

    /// A site behind an outpost is open a level after that outpost's. Those of events and contracts are left out, and
    /// those that run empty.
    bool isOpen(const XmlNode& kind) const {
        // The XML gives the site's levels, while the conditions for using it come from the
        // definition with the same id.
        const auto site =
            _definitions.getDefinition<UpgradeableDefiniton>(ObjectType::UPGRADEABLE, kind.textOf("def_id"));
        if (site->depletable() || site->eventId() != "0" || site->contractorId() != "0") return false;
        return site->outpostId() == "0" ||
               _level >
                   _definitions.getDefinition<OutpostDefinition>(ObjectType::OUTPOST, site->outpostId())->playerLevel();
    }

    /// Sends a ship for what is lacking most, or else for coins.
    bool sail() {
        for (Ship& ship : _ships) {
            if (ship.end) continue;
            Site* target = nullptr;
            // A site's rank is the place of its material in _lacking, or the list's size if it
            // isn't there. With wood and iron lacking, wood ranks 0, iron 1 and others 2, so a
            // start at 3 lets those in as well. On a tie the earlier site wins.
            std::size_t best = _lacking.size() + 1;
            for (Site& site : _sites) {
                if (!isOpen(site.kind)) continue;
                const auto material = site.kind.textOf("material_id");
                if (!hasRoomFor(material)) continue;
                const int sailors = Definition::getValueInt(site.current(), "sailors");
                // The crew must be available and must also fit on this ship.
                if (sailors > _sailors || sailors > Definition::getValueInt(ship.current(), "sailors")) continue;
                const auto rank = static_cast<std::size_t>(std::ranges::find(_lacking, material) - _lacking.begin());
                if (rank < best) best = rank, target = &site;
            }
            // Another ship may carry a larger crew, so the search goes on with the next one.
            if (!target) continue;
            const XmlNode level = target->current();
            const int sailors = Definition::getValueInt(level, "sailors");
            const int capacity = Definition::getValueInt(ship.current(), "capacity");
            const int time = Definition::getValueInt(level, "travel_time");
            // The crew is used up: collect() doesn't bring it back, and only regeneration and
            // rewards supply new sailors.
            _sailors -= sailors;
            ship.site = target;
            // Capacity times material_koef: 20 and 3 bring 60.
            ship.amount = capacity * Definition::getValueInt(level, "material_koef");
            ship.xp = std::ceil(BussinessEquation::calculateXPFor(sailors, capacity, time, _level));
            ship.end = _now + time;
            return true;
        }
        return false;
    }

    bool produce() {
        for (Building& b : _buildings) {
            if (b.definition->buildingType() != BuildingType::FACTORY || b.upgradeEnd || b.productionEnd) continue;
            // Only the first recipe is ever used, so each level of a factory needs at least one.
            const BuildingProductionDefinition& recipe = b.current().production.front();
            // Coins are welcome at any time, other goods only if a purchase lacks them and there
            // is room.
            const bool isWanted = recipe.materialDefId == Material::COIN ||
                                  (hasRoomFor(recipe.materialDefId) &&
                                   std::ranges::find(_lacking, recipe.materialDefId) != _lacking.end());
            const bool isPossible = std::ranges::all_of(
                recipe.inputs, [&](const auto& input) { return stock(input.defId) >= input.amount; });
            if (!isWanted || !isPossible) continue;
            // Inputs are paid at the start and the product arrives through collect().
            for (const auto& input : recipe.inputs) stock(input.defId) -= input.amount;
            b.productionEnd = _now + recipe.time;
            return true;
        }
        return false;
    }

    /// Beginners speed things up for nothing.
    bool hurry() {
        if (_level >= FREE_SPEEDUPS_BELOW) return false;
        // An upgrade that ends within the next action's time is left alone, as nothing would be
        // gained.
        for (Building& b : _buildings)
            if (b.upgradeEnd > _now + SECONDS_PER_ACTION) {
                // The next action collects it. This can't be the 0 that means idle, since the
                // upgrade was bought by an earlier action and _now is past 0.
                b.upgradeEnd = _now;
                return true;
            }
        return false;
    }

    const DefinitionsDatabase& _definitions;
    XmlNode _boatKind, _shipKinds;
    std::vector<Site> _sites;

    int _now = 0;
    int _level = 1;
    // Progress within the current level, not the total.
    double _xp = 0;
    // Fractional, because a second adds only a small part of a sailor.
    double _sailors = 0;
    OrderedMap<std::string, double> _stock;
    std::vector<Building> _buildings;
    std::vector<int> _boats;  ///< when each is back; 0 for one that isn't out
    std::vector<Ship> _ships;
    // The number of areas owned, and so also the index of the next one to buy.
    std::size_t _areas = 0;
    std::vector<std::string> _lacking;  ///< materials, in the order in which they hold up purchases

    int _bought = 0;
    int _lastPurchase = 0, _longestWait = 0;  // seconds
    // Coins earned since the last milestone.
    double _coins = 0;
    double _lastMinutes = 0;
    std::vector<Milestone> _milestones;
};

}  // namespace

// Boats, ships and sites are the elements that hold the items, and only the first item of the
// boats is used. Each call plays a new game, so calls don't affect one another.
std::vector<Milestone> playThrough(const DefinitionsDatabase& definitions, const XmlNode& boats, const XmlNode& ships,
                                   const XmlNode& sites, const XmlNode& newGame, double minutes) {
    return Player(definitions, boats, ships, sites, newGame).play(minutes);
}

}  // namespace brinvale::tools
