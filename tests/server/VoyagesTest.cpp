#include <cmath>

#include "DemoGame.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/city/ClaimCommands.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/fleet/VoyageCommands.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/DealerModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"

namespace brinvale::voyages_test {

/// Materials by their ids, and "sailors" and "xp".
using Purse = std::map<std::string, double>;

Purse operator+(Purse purse, const Purse& change) {
    for (const auto& [what, amount] : change) purse[what] += amount;
    return purse;
}

/// One voyage of the veteran's schooner.
struct Trip {
    const char* name;
    ObjectType kind;
    const char* placeId;
    std::function<void(ShipModel&, MapLocationModel&)> send;
    Purse cost;
    int progress;  ///< while it is on the way
    Purse goods;
    const char *sendAction, *halfwayAction, *claimAction;
};

void PrintTo(const Trip& trip, std::ostream* out) { *out << trip.name; }

template <class T>
T& as(MapLocationModel& place) {
    return dynamic_cast<T&>(place);
}

// clang-format off
const Trip TRIPS[] = {
    {"Site", ObjectType::UPGRADEABLE, "4",
     [](auto& ship, auto& place) { UpgradeableSendShipCommand{ship, as<UpgradeableModel>(place), 190, 9}; },
     {{"sailors", -9}}, 190, {{"6", 190}}, "send_ship_upgradeable", "load_ship_upgradeable", "unload_ship_upgradeable"},
    {"Contractor", ObjectType::CONTRACTOR, "2",
     [](auto& ship, auto& place) { ContractorSendShipCommand{ship, as<ContractorModel>(place), 90.7, 7}; },
     {{"sailors", -7}, {"4", -90}}, 90, {}, "send_ship_contractor", "unload_ship_contractor", "dock_ship_contractor"},
    {"ContractorWhoWantsSailors", ObjectType::CONTRACTOR, "5",
     [](auto& ship, auto& place) { ContractorSendShipCommand{ship, as<ContractorModel>(place), 95, 19}; },
     {{"sailors", -19}}, 19, {}, "send_ship_contractor", "unload_ship_contractor", "dock_ship_contractor"},
    {"GlobalContractor", ObjectType::GLOBAL_CONTRACTOR, "1",
     [](auto& ship, auto& place) { GlobalContractorSendShipCommand{ship, as<GlobalContractorModel>(place), 190, 15}; },
     {{"sailors", -15}, {"5", -190}}, 190, {},
     "send_ship_global_contractor", "unload_ship_global_contractor", "dock_ship_global_contractor"},
    {"Friend", ObjectType::SOCIAL_CONTRACTOR, "2",
     [](auto& ship, auto& place) { SendShipSocialContractorCommand{ship, as<SocialContractorModel>(place), 95, 18}; },
     {{"sailors", -18}, {"3", -95}}, 95, {},
     "send_ship_social_contract", "unload_ship_social_contract", "dock_ship_social_contract"},
    {"Outpost", ObjectType::OUTPOST, "4",
     [](auto& ship, auto& place) { OutpostSendShipCommand{ship, as<OutpostModel>(place), 19}; },
     {{"sailors", -19}}, 19, {}, "send_ship_outpost", "unload_ship_outpost", "dock_ship_outpost"},
    {"Wreck", ObjectType::SHIPWRECK, "1",
     [](auto& ship, auto& place) { SendShipWreckCommand{ship, as<ShipwreckModel>(place), 8}; },
     {{"sailors", -8}}, 1, {{"1", 1870}, {"5", 340}, {"2", 2}}, "send_ship_wreck", "load_ship_wreck", "unload_ship_wreck"},
    {"Treasure", ObjectType::SHIPTREASURE, "2",
     [](auto& ship, auto& place) { SendShiptreasureCommand{ship, as<ShiptreasureModel>(place), 10}; },
     {{"sailors", -10}}, 1, {{"2", 15}, {"1", 3400}, {"xp", 900}, {"33", 20}},
     "send_ship_treasure", "load_ship_treasure", "unload_ship_treasure"},
    {"Dealer", ObjectType::DEALER, "1",
     [](auto& ship, auto& place) {
         DealerSendShipCommand{ship, as<DealerModel>(place), *as<DealerModel>(place).getTradeByDefId("1"), 52, 10}; },
     {{"sailors", -10}, {"6", -52}}, 0, {{"33", 10}}, "send_ship_dealer", nullptr, "unload_ship_dealer"},
    {"Marketplace", ObjectType::MARKETPLACE, "1",
     [](auto& ship, auto& place) {
         auto& market = as<MarketplaceModel>(place);
         MarketplaceSendShipCommand{ship, market, *market.definition().getOutputByDefId("2"), 95, 6}; },
     {{"sailors", -6}, {"4", -95}}, 0, {{"1", 760}}, "send_ship_marketplace", nullptr, "unload_ship_marketplace"},
};
// clang-format on

/// The schooner carries 95 and has a captain with one charge of 25 % more experience.
class Voyages : public DemoGame, public testing::WithParamInterface<Trip> {
protected:
    void SetUp() override {
        begin("veteran", [](Ledger& ledger) {
            for (const Row& ship : ledger.state().child("ship").items())
                if (ship.text("inst_id") != "1") ship.remove();
            ledger.state().erase("boat").set("sailors", 1000);  // more than the houses hold, so none are born
            ledger.state().child("contractor").find("def_id", "5").set("quest_id", 4).set("progress", 0);
        });
        _before = purse();
        _progressBefore = place().progress();
        travelTime = place().getTravelTime(trip.kind == ObjectType::UPGRADEABLE ? 3 : 1);
        _xp = std::ceil(1.25 * (std::sqrt(place().sailors() * 95.0) + std::sqrt(travelTime / 50.0) + 20 / 2.5));

        trip.send(ship(), place());
        expectUnderWay();
    }

    static ShipModel& ship() { return *context().vesselsModel().getShip("1"); }
    MapLocationModel& place() const {
        const GameContext& run = context();
        const std::string id = trip.placeId;
        switch (trip.kind) {
            case ObjectType::CONTRACTOR:
                return *run.contractorsModel().getContractor(id);
            case ObjectType::GLOBAL_CONTRACTOR:
                return *run.globalContractorsModel().getContractor(id);
            case ObjectType::SOCIAL_CONTRACTOR:
                return *run.socialContracts().getContractor(id);
            case ObjectType::OUTPOST:
                return *run.outpostsModel().getOutpost(id);
            case ObjectType::SHIPTREASURE:
                return *run.outpostsModel().getShiptreasure(id);
            default:
                return *run.mapModel().getLocation(id, trip.kind);
        }
    }
    bool isChest() const { return trip.kind == ObjectType::SHIPWRECK || trip.kind == ObjectType::SHIPTREASURE; }

    static Purse purse() {
        Purse purse{{"sailors", context().sailorsModel().sailorsCount()}, {"xp", context().playerModel().xp()}};
        for (const auto& [id, material] : context().materialModel().getPlayerMaterials()) purse[id] = material.amount();
        return purse;
    }

    void expectUnderWay() const {
        EXPECT_EQ(purse(), _before + trip.cost + gemsPaid);
        EXPECT_EQ(place().progressOnTheWay(), trip.progress);
        EXPECT_EQ(place().progress(), _progressBefore);
    }
    void expectDelivered() const {
        EXPECT_EQ(purse(), _before + trip.cost + gemsPaid);
        EXPECT_EQ(place().progressOnTheWay(), 0);
        EXPECT_EQ(place().progress(), _progressBefore + (isChest() ? 0 : trip.progress));
        EXPECT_EQ(place().isHidden() || place().done(), isChest());
    }
    void expectAsBefore() const {
        EXPECT_EQ(purse(), _before);
        EXPECT_EQ(std::pair(place().progress(), place().progressOnTheWay()), std::pair(_progressBefore, 0));
        EXPECT_EQ(ship().state(), ShipModel::AT_DOCKS);
        EXPECT_TRUE(ship().captain() && !ship().cargo());
        EXPECT_EQ(context().vesselsModel().countCommoditiesOnTheWay(), 0);
    }

    /// As the city does on a tap; afterwards the server must tell the same.
    void claim() {
        const auto cargo = context().vesselsModel().getShipCargoByObjectId("1");
        ASSERT_TRUE(cargo);
        if (trip.kind == ObjectType::SHIPWRECK) UnloadWreckAndTreasureCommand().unloadWreck(*cargo, false, 2);
        if (trip.kind == ObjectType::SHIPTREASURE) UnloadWreckAndTreasureCommand().unloadTreasure(*cargo, false, 2);
        if (!isChest()) ClaimShipCargoCommand{cargo.get()};
        ResourcesAndXpChangeCommand{cargo->gain()};

        for (const bool isNewRun : {false, true}) {
            if (isNewRun) settle(), login();
            EXPECT_EQ(purse(), _before + trip.cost + gemsPaid + trip.goods + (Purse{{"xp", _xp}})) << isNewRun;
            EXPECT_TRUE(!ship().cargo() && !ship().captain() && !context().vesselsModel().getCaptain("1"));
            EXPECT_EQ(context().vesselsModel().countCommoditiesOnTheWay(), 0);
            if (isChest()) continue;
            EXPECT_EQ(place().progress(), _progressBefore + trip.progress);
        }
    }

    void expectActions(std::initializer_list<const char*> actions) {
        std::string booked, expected;
        for (const XmlDocument& task : takeTasks())
            if (const auto action = task.root().textOf("action"); action.find("_ship") != std::string::npos)
                booked.append(action) += " ";
        for (const char* action : actions)
            if (action) expected.append(action) += " ";
        EXPECT_EQ(booked, expected);
    }

    const Trip& trip = GetParam();
    int travelTime = 0;
    Purse gemsPaid;

private:
    Purse _before;
    int _progressBefore = 0;
    double _xp = 0;
};

TEST_P(Voyages, LeftAlone) {
    passSeconds(travelTime / 2 + 0.5);
    expectUnderWay();
    passSeconds(1);
    expectDelivered();
    passSeconds(travelTime - travelTime / 2 + 8);
    EXPECT_EQ(ship().state(), ShipModel::TO_DOCKS);
    passSeconds(1);
    claim();
    expectActions({trip.sendAction, trip.halfwayAction, trip.claimAction});
}

TEST_P(Voyages, Hurried) {
    passSeconds(5);
    const std::int32_t gems = VoyageRules::speedupCost(ship().sentTimestamp(), travelTime, now());
    ASSERT_EQ(gems, 1);
    SpeedupShipCommand{ship(), gems};
    gemsPaid = {{"2", -gems}};
    expectDelivered();
    settle();
    login();
    expectDelivered();
    passSeconds(10);
    claim();
    expectActions({trip.sendAction, "speedup_ship", trip.claimAction});
}

TEST_P(Voyages, CalledBack) {
    passSeconds(12);
    ASSERT_TRUE(ship().canCancel(now()));
    CancelShipCommand{ship()};
    passSeconds(travelTime / 2);
    expectAsBefore();
    settle();
    login();
    expectAsBefore();
    expectActions({trip.sendAction, "cancel_ship"});
}

TEST_P(Voyages, WithANewLoginOnTheWayOutAndOnTheWayHome) {
    passSeconds(12);
    settle();
    login();
    EXPECT_EQ(ship().state(), ShipModel::AT_SEA);
    expectUnderWay();

    // It passes half way while the game is closed.
    GameContext::dispose();
    passSeconds(travelTime / 2);
    login();
    expectDelivered();
    settle();
    login();
    expectDelivered();
    passSeconds(travelTime / 2);
    claim();
    expectActions({trip.sendAction, trip.halfwayAction, trip.claimAction});
}

INSTANTIATE_TEST_SUITE_P(To, Voyages, testing::ValuesIn(TRIPS), testing::PrintToStringParamName());

}  // namespace brinvale::voyages_test
