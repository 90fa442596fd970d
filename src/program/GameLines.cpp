/*
 * Writes the state of a running game as sorted lines of text and compares two such lists taken
 * before and after a login. gameLines collects the lines from the models through GameLines;
 * differencesAfterLogin subtracts the lists from each other and leaves out what a login may change
 * by itself. Since the comparison works on the text alone, the beginnings of the lines and the
 * place of "until" are relied on by the code that reads them. isVesselAboutToArrive tells whether
 * a ship or boat is close to a change of its state.
 */
#include "GameLines.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/utils/Texts.h"
#include "client/model/GameValue.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

// addPlayer writes this beginning, and sailorsIn and differencesAfterLogin look for it, so it must
// stay the same for all three.
constexpr std::string_view SAILORS_LINE = "sailors ";
// Used twice: for the sailors that may be born between two lists, and for how close to its halfway
// point a ship counts as arriving.
constexpr double TIME_MARGIN = 3;  // seconds
/// How the lines begin that a login may add.
constexpr std::string_view BEGUN_BY_LOGIN[] = {"wreck ", "lost-treasure ", "quest ", "offer ", "pack ", "badge "};

/// What a ship brings home. What it takes to a place shows in the stock and in the progress there.
double loadOf(const ShipModel& ship, const MapLocationModel& goal) {
    // The ship must have a cargo, as the gain is read from it; addFleet sees to that by taking the
    // goal from the cargo. Errands other than barter, sell and fetch give 0.
    const Errand::Kind errand = goal.errandKind();
    if (errand == Errand::BARTER || errand == Errand::SELL) return ship.cargo()->gain().totalAmount();
    return errand == Errand::FETCH ? ship.capacityUsedDebug() : 0;
}

struct GameLines : std::vector<std::string> {
    // Joins the words with single spaces into one new line: "player level", 12, "xp" and 340
    // become "player level 12 xp 340".
    void add(std::initializer_list<Value> words) {
        std::string& line = emplace_back();
        for (const Value& word : words) line += (line.empty() ? "" : " ") + word.asText();
    }

    void addPlayer(const GameContext& run) {
        const PlayerModel& player = run.playerModel();
        add({"player level", player.level(), "xp", player.xp()});
        // The count can have a fraction while a sailor is on the way, and only whole ones are
        // written: 12.7 becomes "sailors 12".
        emplace_back(std::string(SAILORS_LINE) + toText(std::floor(run.sailorsModel().sailorsCount())));
        // Materials at zero are left out, so having none of one reads the same whether or not the
        // model lists it.
        for (const auto& [id, material] : run.materialModel().getPlayerMaterials())
            if (material.amount() != 0) add({"stock", id, material.amount()});
        for (const std::string& gift : player.collectedGifts()) add({"gift", gift});
        const GameValue& limits = run.gameValue();
        add({"limits ships", limits.shipSlots(), "storage", limits.storageCapacity(), "boats", limits.boatLevel()});
        const GameSettingsModel& settings = run.gameSettings();
        add({"settings music", settings.musicSwitch(), settings.musicVolume(), "fx", settings.fxSwitch(),
             settings.fxVolume(), "antialias", settings.antialias(), "clouds", settings.clouds(), "confirmation",
             settings.gemConfirmation(), "fast-ships", settings.fastShips(), "snow", settings.snow()});
    }

    void addCity(const GameContext& run) {
        for (const auto& building : run.buildablesModel().getBuildings()) {
            if (building->objectId() == BuildingModel::NEW_ID) continue;  // it is still being placed
            // What a building is and what it is doing go into separate lines, so that a finished
            // production doesn't make the building itself look changed.
            const std::string name = "building " + building->objectId();
            add({name, "def", building->defId(), "level", building->level(), "tile", building->tileX(),
                 building->tileY()});
            // The museum's production is only a sign that there is something to collect.
            const bool produces =
                building->state() != BuildingModel::IDLE && building->buildingType() != BuildingType::MUSEUM;
            // An upgrade comes first: while it runs, no production is written for the building.
            if (building->isInUpgrade())
                add({name, "upgrades until", building->upgradeEnd()});
            else if (produces)
                add({name, "makes", building->productionId(), "until", building->productionEnd()});
        }
        for (const auto& area : run.buildablesModel().getBuildareas())
            if (area->isBought) add({"area", area->defId()});
        for (const MuseumVO& place : run.museumModel().items())
            if (place.ship) add({"museum ship", place.ship->defId(), "level", place.ship->upgradeLevel()});
    }

    void addFleet(const VesselsModel& fleet) {
        for (const auto& ship : fleet.getShips()) {
            const std::string name = "ship " + ship->objectId();
            add({name, "def", ship->defId(), "levels", ship->capacityUpgradeLevel(), ship->sailorsUpgradeLevel(),
                 ship->isActive() ? "active" : "in the depot"});
            // A ship without a cargo, or with one that has no place, gets only the line above.
            if (const MapLocationModel* goal = ship->cargo() ? ship->cargo()->mapLocation() : nullptr)
                add({name, "sent to", goal->objectType().toString(), goal->uniqueId(), "load", loadOf(*ship, *goal),
                     "crew", ship->sailorsUsedDebug()});
        }
        for (const auto& boat : fleet.getBoats()) {
            add({"boat", boat->objectId(), "def", boat->definition().defId(), "level", boat->level()});
            // Turns are written just for boats that are out fishing; an idle one has its first
            // line alone.
            if (!boat->isIdle()) add({"fishing boat", boat->objectId(), "turns", boat->turnsLeft()});
        }
        for (const auto& captain : fleet.getMyCaptains())
            add({"captain", captain->objectId(), "def", captain->defId(), "charges", captain->charges(), "bonus",
                 captain->bonusAmount(), "ship", captain->shipId()});
    }

    void addProgress(const MapLocationModel& place) {
        // The server forgets a friend's contract once no ship names it.
        if (place.objectType() == ObjectType::SOCIAL_CONTRACTOR && place.done()) return;
        // A treasure that is gone is hidden, or done, or both: that differs between a run and the next login.
        if (place.objectType() == ObjectType::SHIPTREASURE) {
            if (!place.isHidden() && !place.done()) add({"treasure", place.uniqueId(), "waits"});
            return;
        }
        const std::string name = "place " + std::string(place.objectType().toString()) + " " + place.uniqueId();
        // Done wins over any progress. A place with neither gets no line, so an untouched place
        // and one that isn't there look the same.
        if (place.done())
            add({name, "done"});
        else if (place.progress() > 0)
            add({name, "progress", place.progress()});
    }

    void addPlaces(const GameContext& run) {
        for (const auto& place : run.mapModel().getLocations()) {
            addProgress(*place);
            // Each wreck is listed here whatever its progress, besides the line addProgress may
            // have written. This second line starts with a word from BEGUN_BY_LOGIN, so a new
            // wreck after a login is no difference.
            if (place->objectType() == ObjectType::SHIPWRECK) add({"wreck", place->uniqueId()});
            // Level 1 is where a site begins and isn't written; the same goes for the first
            // contract of a contractor below.
            if (const auto* site = dynamic_cast<const UpgradeableModel*>(place.get()); site && site->level() > 1)
                add({"site", site->defId(), "level", site->level()});
        }
        for (const auto& outpost : run.outpostsModel().getOutposts()) addProgress(*outpost);
        for (const auto& treasure : run.outpostsModel().getShiptreasures()) addProgress(*treasure);
        for (const auto& contractor : run.contractorsModel().getContractors()) {
            addProgress(*contractor);
            if (contractor->contractId() > 1)
                add({"contractor", contractor->defId(), "contract", contractor->contractId()});
        }
        for (const auto& contractor : run.globalContractorsModel().getContractors()) {
            addProgress(*contractor);
            if (contractor->confirmedObjectives() > 0 || contractor->milestoneConfirmedLevel() > 0)
                add({"global-contractor", contractor->defId(), "objectives", contractor->confirmedObjectives(),
                     "milestones", contractor->milestoneConfirmedLevel()});
        }
        for (const auto& contract : run.socialContracts().getContractors())
            if (contract->progress() > 0) addProgress(*contract);
    }

    void addOffers(const GameContext& run) {
        // The end time must stay the last word after "until", since isOver reads the rest of the
        // line as a number. The same holds for packs.
        for (const auto& ship : run.offersModel().getShips())
            if (ship->isActive())
                add({"offer", ship->offerId(), "of", ship->sourceType(), "until", run.offersModel().getEndTime(*ship)});
        const SpecialPackModel& packs = run.specialPack();
        if (const auto pack = packs.current()) add({"pack", pack->defId(), "until", packs.realEndTime()});
    }

    void addBadges(const std::string& badges) {
        // These come and go by themselves, with what they are on.
        constexpr std::string_view FLEETING[] = {"alert_wreck", "alert_social_contract", "alert_captain"};
        // The badges come as one text with a line for each. The fleeting ones are told by how they
        // begin, so whatever follows the kind doesn't matter.
        for (const std::string_view badge : split(badges, '\n'))
            if (std::ranges::none_of(FLEETING, [&](auto kind) { return badge.starts_with(kind); }))
                add({"badge", badge});
    }

    void addFeatures(const GameContext& run) {
        for (const auto& achievement : run.achievements().getAchievements(false))
            if (achievement->progress() > 0)
                add({"achievement", achievement->defId(), "level", achievement->level(), "progress",
                     achievement->progress()});
        // Each task gets its line even at zero progress, unlike achievements, which appear only
        // once they have some.
        if (const auto quest = run.dailyQuests().getActiveQuestLine())
            for (const auto& task : quest->tasks())
                add({"quest", quest->questlineId(), quest->defId(), "task", task->defId(), "progress",
                     task->progress()});
        if (const auto treasure = run.lostTreasures().getTreasure(); treasure && !treasure->collectedAll())
            add({"lost-treasure", treasure->defId(), "chests", treasure->claimedChests()});
        addBadges(run.notificationModel().listAllItems());
    }
};

/// "offer 3 of merchant_offer until 1767225600", when a login would pass over it.
bool isOver(std::string_view line) {
    constexpr std::string_view UNTIL = " until ";
    const std::size_t end = line.find(UNTIL);
    if (end == line.npos) return false;
    // An end that is still ahead by no more than OFFER_TIME_GAP counts as over too. With a time of
    // 1000 and a gap of 60, an end of 1060 is over and 1061 isn't.
    return parseReal(line.substr(end + UNTIL.size())) <=
           static_cast<double>(context().synchronizedTime().timestamp() + OFFER_TIME_GAP);
}

// A list without a line of sailors counts as 0.
double sailorsIn(const std::vector<std::string>& lines) {
    const auto line = std::ranges::find_if(lines, [](const auto& text) { return text.starts_with(SAILORS_LINE); });
    return line == lines.end() ? 0 : parseReal(line->substr(SAILORS_LINE.size()));
}

}  // namespace

std::vector<std::string> gameLines() {
    const GameContext& run = context();
    GameLines lines;
    lines.addPlayer(run);
    lines.addCity(run);
    lines.addFleet(run.vesselsModel());
    lines.addPlaces(run);
    lines.addOffers(run);
    lines.addFeatures(run);
    // The set differences in differencesAfterLogin need both lists in this order. Sorting also
    // makes the order in which the models hand out their things irrelevant.
    std::ranges::sort(lines);
    return {lines.begin(), lines.end()};
}

std::vector<std::string> differencesAfterLogin(const std::vector<std::string>& before,
                                               const std::vector<std::string>& after) {
    std::vector<std::string> gone, come, differences;
    // A line that changed turns up in both results: stock going from 100 to 120 gives one line
    // gone and one come. Equal lines are counted, so of two before and one after, one is gone.
    std::ranges::set_difference(before, after, std::back_inserter(gone));
    std::ranges::set_difference(after, before, std::back_inserter(come));
    // The server knows whole seconds only: the next sailor may come a moment earlier there, and may have come just
    // before a crew filled the houses. A large town has more than one a second.
    const double bornMeanwhile = context().sailorsModel().sailorsRegen() / 3600 * TIME_MARGIN;
    const bool areSailorsAlike = std::abs(sailorsIn(before) - sailorsIn(after)) <= 2 + bornMeanwhile;
    // Once the counts are close enough, the lines of sailors are ignored on both sides; otherwise
    // both the old and the new one are reported.
    const auto counts = [&](const std::string& line) { return !(areSailorsAlike && line.starts_with(SAILORS_LINE)); };
    const auto mayBegin = [](const std::string& line) {
        return std::ranges::any_of(BEGUN_BY_LOGIN, [&](auto begun) { return line.starts_with(begun); });
    };

    // A vanished line of the kinds a login may begin is forgiven only when its time is over. A
    // quest or wreck line has no "until", so its loss is reported, and so is that of a building's
    // "until" line, whose beginning isn't in the list.
    for (const std::string& line : gone)
        if (counts(line) && !(mayBegin(line) && isOver(line))) differences.push_back("- " + line);
    // New lines of those kinds are never reported, whatever they say. The additions follow after
    // everything that is gone.
    for (const std::string& line : come)
        if (counts(line) && !mayBegin(line)) differences.push_back("+ " + line);
    return differences;
}

bool isVesselAboutToArrive() {
    const auto now = static_cast<double>(context().synchronizedTime().timestamp());
    const auto reachesPlace = [now](const auto& ship) {
        // A ship sent at 1000 with a travel time of 600 is halfway at 1300, and counts from 1297
        // to 1303 unless it is already marked as past that point. The margin reaches past the
        // moment too, as the mark may come a little later.
        const double halfway = static_cast<double>(ship->sentTimestamp()) + ship->travelTime() / 2.0;
        return ship->mapLocation() && !ship->halfwayPassed() && std::abs(halfway - now) <= TIME_MARGIN;
    };
    const auto isBetweenTurns = [](const auto& boat) {
        constexpr double SOME_WAY = 30;  // from the berth, which a boat leaves slowly
        // Idle boats are sorted out first, because one resting at its berth would otherwise pass
        // the test of distance.
        if (boat->isIdle()) return false;
        const auto& berth = boat->dockPosition();
        // Either the boat is moving back to the dock, at any distance, or it is still or again
        // within 30 of its berth.
        return (boat->todock() && boat->isMoving()) ||
               std::hypot(boat->isoX() - berth.x, boat->isoY() - berth.y) < SOME_WAY;
    };
    const VesselsModel& fleet = context().vesselsModel();
    return std::ranges::any_of(fleet.getShips(), reachesPlace) || std::ranges::any_of(fleet.getBoats(), isBetweenTurns);
}

}  // namespace brinvale
