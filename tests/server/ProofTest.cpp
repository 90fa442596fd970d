#include <random>

#include "DemoGame.h"
#include "GameLines.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/city/BuildingCommands.h"
#include "client/command/city/ClaimCommands.h"
#include "client/command/city/MuseumCommands.h"
#include "client/command/fleet/CaptainCommands.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/fleet/VoyageCommands.h"
#include "client/command/live/OfferCommands.h"
#include "client/command/live/RewardCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/command/map/MapCommands.h"
#include "client/command/player/AppCommands.h"
#include "client/command/player/PlayerCommands.h"
#include "client/game/definition/GiftDefinition.h"
#include "client/game/definition/fleet/BoatDefinition.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/rules/VoyageRules.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/barrel/BarrelsModel.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/lost_treasures/LostTreasuresModel.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/map/DealerModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/outposts/OutpostModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/wreck_and_treasure/ShiptreasureModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"

namespace brinvale::proof_test {

/// A player who does whatever can be done, as the windows would let it be done, in bad weather. The server compares its
/// books with the client at every answer; now and then the player logs in anew and must find the same game.
class RestlessPlayer : public DemoGame, public testing::WithParamInterface<std::pair<const char*, int>> {
protected:
    void act() {
        constexpr void (RestlessPlayer::*DOINGS[])() = {
            &RestlessPlayer::build,  &RestlessPlayer::work, &RestlessPlayer::work,    &RestlessPlayer::fish,
            &RestlessPlayer::outfit, &RestlessPlayer::hire, &RestlessPlayer::sail,    &RestlessPlayer::sail,
            &RestlessPlayer::sail,   &RestlessPlayer::sail, &RestlessPlayer::confirm, &RestlessPlayer::collect,
            &RestlessPlayer::shop};
        (this->*DOINGS[roll(std::size(DOINGS))])();
    }

    void awaitRest() {
        const auto isBusy = [] {
            context().notificationModel().recalculate();  // a login does so, too
            return !context().communicationStack().stackEmpty() || isVesselAboutToArrive();
        };
        for (int waited = 0; waited < 400 && isBusy(); ++waited) passSeconds(1);
    }

    std::string lastTasks() {
        const auto tasks = takeTasks();
        std::string text;
        for (const XmlDocument& task : std::span(tasks).last(std::min<std::size_t>(tasks.size(), 100))) {
            text += "\n ";
            for (const XmlNode field : task.children())
                text.append(" ").append(field.name()).append("=").append(field.text());
        }
        return text;
    }

    int roll(std::size_t sides) { return static_cast<int>(_random() % sides); }
    bool chance(int percent) { return roll(100) < percent; }

private:
    template <class T>
    T anyOf(const std::vector<T>& things) {
        return things.empty() ? T() : things[roll(things.size())];
    }
    template <class T>
    Ref<T> anyKind(ObjectType type) {
        return anyOf(context().definitions().listOf<T>(type));
    }
    static VesselsModel& fleet() { return context().vesselsModel(); }
    static PlayerModel& player() { return context().playerModel(); }
    static std::int32_t until(double end) { return toInt32(end - static_cast<double>(now())); }

    void build() {
        BuildablesModel& city = context().buildablesModel();
        const auto kind = anyKind<BuildingDefinition>(ObjectType::BUILDING);
        if (city.getBuildingDefIdCount(kind->defId()) < std::max(DTOUtil::getBuildingDTOFromDef(*kind).maxCount, 1)) {
            const auto building = city.addBuilding(
                kind->defId(), true, {.tileX = roll(24), .tileY = roll(24), .objectId = "-1", .dispatchAdded = true});
            NewBuildingPlacementCommand{*building};
        } else if (const auto building = anyOf(city.getBuildings()); building->isOnGrid()) {
            city.setPosition(building->objectId(), roll(24), roll(24), true);
            MoveBuildingPlacementCommand{*building};
        }
        if (const auto land = DTOUtil::getBuildAreaDTO(); !land.empty() && chance(10))
            BuyBuildareaCommand{land[0], chance(50)};
    }

    void work() {
        BuildingModel& building = *anyOf(context().buildablesModel().getBuildings());
        const auto& recipes = building.levelDefinition().production;
        const auto cost = [](double end) { return BussinessEquation::getBuildingSpeedupCost(until(end)); };
        if (building.buildingType() == BuildingType::MUSEUM && context().museumModel().hasProduction()) {
            ClaimMuseumProductionCommand{true};
        } else if (building.state() == BuildingModel::UPGRADE_FINISHED) {
            BuildingUpgradeCommand{building};
        } else if (building.state() == BuildingModel::UPGRADING) {
            if (const int gems = cost(building.upgradeEnd())) BuildingUpgradeSpeedUpCommand{building, gems};
        } else if (building.buildingType() == BuildingType::MUSEUM && building.state() != BuildingModel::IDLE) {
            return;
        } else if (building.state() == BuildingModel::PRODUCTION_FINISHED) {
            FinishBuildingProductionCommand{building};
        } else if (building.state() == BuildingModel::PRODUCING) {
            if (const int gems = cost(building.productionEnd())) BuildingProductionSpeedUpCommand{building, gems};
        } else if (building.buildingType() == BuildingType::FACTORY && chance(70)) {
            StartBuildingProductionCommand{building, recipes[roll(recipes.size())]};
        } else if (building.upgradeAvailable()) {
            BuildingUpgradeStartCommand{building, *DTOUtil::getUpgradeBuildingDTO(building), chance(50)};
        }
    }

    void fish() {
        const auto boat = anyOf(fleet().getBoats());
        if (const auto crate = fleet().getBoatCargoByObjectId(boat->objectId())) {
            ClaimBoatCargoCommand{*crate};
            context().materialModel().addBoatCargo(crate->cargo());
        }
        if (boat->isIdle()) SendBoatFishingCommand{*boat};
        if (fleet().getBoats().size() < 4 && chance(20))
            BuyBoatCommand{*anyKind<BoatDefinition>(ObjectType::BOAT), *fleet().getFreeBoatDocks().at(0)};
        if (const auto barrel = anyOf(context().barrels().getBarrels())) ClickBarrelCommand{*barrel};
    }

    void outfit() {
        const auto ship = anyOf(fleet().getShips());
        const bool isHome = !ship->mapLocation() && !ship->cargo();
        const auto track = ship->definition().separatedUpgrade()
                               ? (chance(50) ? ShipLevelDefinition::CAPACITY : ShipLevelDefinition::SAILORS)
                               : ShipLevelDefinition::BOTH;
        const std::int32_t level =
            1 + (track == ShipLevelDefinition::SAILORS ? ship->sailorsUpgradeLevel() : ship->capacityUpgradeLevel());
        const MuseumModel& museum = context().museumModel();
        if (!ship->isActive()) {
            if (ship->state() == ShipModel::IDLE) ActivateShipCommand{*ship};
        } else if (level <=
                       (track == ShipLevelDefinition::SAILORS ? ship->sailorsMaxLevel() : ship->capacityMaxLevel()) &&
                   chance(60)) {
            const PriceDefinition* price = ship->getPrice(level, track);
            UpgradeShipCommand{
                ship->objectId(), level, price->xp, price->materialPrice, chance(50) ? price->gemPrice : 0, track};
        } else if (isHome && ship->state() == ShipModel::AT_DOCKS && !ship->captain() && fleet().totalShips() > 3 &&
                   chance(40)) {
            if (museum.itemsCount() < museum.capacity() && chance(50))
                StoreShipInMuseumCommand{*ship};
            else
                SendShipToDepotCommand{*ship, chance(50)};
        }
        if (const auto kind = anyKind<ShipDefinition>(ObjectType::SHIP);
            !kind->hide() && fleet().totalShips() < 10 && chance(30))
            BuyShipCommand{*kind, kind->getPrice(kind->startLevel(), ShipLevelDefinition::BOTH)->gemPrice > 0};
    }

    void hire() {
        const auto ship = anyOf(fleet().getShips());
        const auto captain = anyOf(fleet().getMyCaptains());
        const auto offered = anyOf(fleet().rotatedCaptains());
        if (offered && std::ranges::count(fleet().cptSoldOutRotatedDefIds(), offered->defId()) == 0 && chance(40)) {
            const PriceData price = offered->shopPrice(fleet().cptRotPlayerLevel());
            BuyCaptainCommand{*offered, price.defId, price.amount};
        } else if (!ship->isActive() || ship->mapLocation() || !captain || captain->assignedToShip()) {
            if (ship->captain() && !ship->mapLocation()) RemoveCaptainCommand{*ship};
        } else if (chance(85)) {
            AssignCaptainCommand{*captain, *ship, ship->captain() != nullptr};
        } else {
            SellCaptainCommand{*captain};
        }
    }

    static std::vector<Ref<MapLocationModel>> openPlaces() {
        std::vector<Ref<MapLocationModel>> places;
        const auto add = [&](const auto& more) { places.insert(places.end(), more.begin(), more.end()); };
        const GameContext& run = context();
        add(run.mapModel().getLocations());
        add(run.outpostsModel().getOutposts()), add(run.outpostsModel().getShiptreasures());
        add(run.contractorsModel().getContractors()), add(run.globalContractorsModel().getContractors());
        add(run.socialContracts().getContractors());
        std::erase_if(places,
                      [](const auto& place) { return place->isHidden() || place->isLocked() || place->done(); });
        return places;
    }

    void sail() {
        const auto ship = anyOf(fleet().getShips());
        if (const auto cargo = fleet().getShipCargoByObjectId(ship->objectId())) {
            const bool hasWatched = chance(30);
            if (cargo->mapLocation()->objectType() == ObjectType::SHIPWRECK)
                UnloadWreckAndTreasureCommand().unloadWreck(*cargo, hasWatched, 2);
            else if (cargo->mapLocation()->objectType() == ObjectType::SHIPTREASURE)
                UnloadWreckAndTreasureCommand().unloadTreasure(*cargo, hasWatched, 1.5);
            else
                ClaimShipCargoCommand{cargo.get()};
            ResourcesAndXpChangeCommand{cargo->gain()};
        } else if (ship->mapLocation()) {
            const bool isAway = ship->state() == ShipModel::AT_SEA || ship->state() == ShipModel::FROM_DOCKS;
            if (isAway && ship->canCancel(now()) && chance(30))
                CancelShipCommand{*ship};
            else if (isAway && now() < ship->arrivalTime() && chance(60))
                SpeedupShipCommand{*ship, VoyageRules::speedupCost(ship->sentTimestamp(), ship->travelTime(), now())};
        } else if (ship->isActive() && ship->state() == ShipModel::AT_DOCKS) {
            send(*ship, *anyOf(openPlaces()));
        }
    }

    static bool takesSailors(const MapLocationModel& place) {
        if (auto* one = dynamic_cast<const ContractorModel*>(&place))
            return one->objectiveTypeId() == ObjectType::SAILOR;
        if (auto* one = dynamic_cast<const GlobalContractorModel*>(&place))
            return one->objectiveType() == ObjectType::SAILOR;
        return place.objectType() == ObjectType::OUTPOST;
    }

    void send(ShipModel& ship, MapLocationModel& place) {
        if (place.isRefreshing() || place.confirmationPending() || place.isFinalProgressOnTheWay()) return;
        const bool wantsSailors = takesSailors(place);
        const auto missing = toInt32(place.goalProgress() - place.progress() - place.progressOnTheWay());
        const std::int32_t load = std::min(missing, ship.capacity());
        const std::int32_t sailors =
            wantsSailors
                ? std::min(missing, ship.sailors())
                : VoyageRules::sailorsCost(place.sailors(), ship.captain() ? ship.captain()->bonus() : CaptainBonus());
        if (context().sailorsModel().sailorsCount() < sailors + 2)
            BuySailorsCommand{sailors + 2, BussinessEquation::gemsForSailors(sailors + 2)};

        if (auto* site = dynamic_cast<UpgradeableModel*>(&place))
            UpgradeableSendShipCommand{ship, *site, load > 0 ? load : ship.capacity(), sailors};
        if (auto* contractor = dynamic_cast<ContractorModel*>(&place))
            ContractorSendShipCommand{ship, *contractor, 1.0 * load, sailors};
        if (auto* work = dynamic_cast<GlobalContractorModel*>(&place))
            GlobalContractorSendShipCommand{ship, *work, 1.0 * load, sailors};
        if (auto* friends = dynamic_cast<SocialContractorModel*>(&place))
            SendShipSocialContractorCommand{ship, *friends, load, sailors};
        if (auto* outpost = dynamic_cast<OutpostModel*>(&place)) OutpostSendShipCommand{ship, *outpost, sailors};
        if (auto* wreck = dynamic_cast<ShipwreckModel*>(&place)) SendShipWreckCommand{ship, *wreck, sailors};
        if (auto* treasure = dynamic_cast<ShiptreasureModel*>(&place))
            SendShiptreasureCommand{ship, *treasure, sailors};
        if (auto* dealer = dynamic_cast<DealerModel*>(&place))
            DealerSendShipCommand{ship, *dealer, *dealer->getTradeByDefId("1"), ship.capacity(), sailors};
        if (auto* market = dynamic_cast<MarketplaceModel*>(&place))
            MarketplaceSendShipCommand{ship, *market, *market->definition().getOutputByDefId("1"), ship.capacity(),
                                       sailors};
    }

    void confirm() {
        for (const auto& place : openPlaces()) {
            auto* site = dynamic_cast<UpgradeableModel*>(place.get());
            if (site && site->isRefreshing() && until(site->refreshEndTime()) > 0 && chance(30))
                SpeedupRefreshDestinationCommand{
                    BussinessEquation::getRefreshSpeedupCost(until(site->refreshEndTime())), *site};
            if (auto* crossroad = dynamic_cast<CrossroadModel*>(place.get()))
                ChooseCrossroadOptionCommand{*crossroad, roll(2)};
            if (!place->confirmationPending() || chance(30)) continue;
            if (site) UpgradeableConfirmCommand{*site};
            if (auto* contractor = dynamic_cast<ContractorModel*>(place.get())) ConfirmContractCommand{*contractor};
            if (auto* outpost = dynamic_cast<OutpostModel*>(place.get())) OutpostConfirmCommand{*outpost};
            if (auto* friends = dynamic_cast<SocialContractorModel*>(place.get()))
                ConfirmSocialContractCommand{*friends};
            auto* work = dynamic_cast<GlobalContractorModel*>(place.get());
            if (work && work->milestoneConfirmationPending())
                ConfirmGlobalContractorMilestoneCommand{
                    *work, player().level(),
                    work->generateMilestoneRewards(player().pid(), player().level(), toInt32(player().xpNext()))};
            else if (work)
                ConfirmGlobalContractorObjectiveCommand{*work};
        }
        if (!context().socialContracts().getRewards().empty()) ConfirmSocialContractRewardsCommand{};
    }

    void collect() {
        const std::int32_t xpNext = toInt32(player().xpNext());
        if (const auto achievement = anyOf(context().achievements().getAchievements()); achievement->isCollectable())
            ConfirmAchievementCommand{*achievement, achievement->rewards(), false};
        if (const auto quest = context().dailyQuests().getActiveQuestLine(); quest && quest->isCollectable())
            DailyQuestsCollectCommand{*quest, player().level(),
                                      quest->generateDailyQuestRewards(player().pid(), xpNext, player().level()),
                                      false};
        const auto treasure = context().lostTreasures().getTreasure();
        if (treasure && treasure->state() == LostTreasureModel::IDLE)
            LostTreasureUnlockCommand{*treasure};
        else if (treasure && treasure->state() == LostTreasureModel::COLLECTABLE)
            LostTreasureCollectCommand{*treasure, treasure->generateRewards(player().level(), xpNext), false};
    }

    void shop() {
        if (chance(50)) RemoveMaterialCommand{"4", roll(50)};
        const auto ship = anyOf(context().offersModel().getShips());
        if (!ship || !ship->isActive() || ship->state() != ShipModel::AT_DOCKS || chance(50)) return;
        const auto chest = context().offersModel().getCargoByObjectId(ship->objectId());
        if (ship->sourceType() != "items_offer") {
            BuyShipsOfferCommand{*ship, ship->sourceType() == "vintage_offer"};
        } else if (chest && context().communicationStack().stackEmpty()) {
            const auto rewards = chest->generateRewards(player().level(), toInt32(player().xpNext()));
            BuyItemsOfferCommand{*chest, rewards};
            // The rewards come with the answer to this very collection.
            bool isAccepted = false;
            CommunicationStack& stack = context().communicationStack();
            const EventDispatcher::Listener accept = on(screens.get(), "accept", [&] { isAccepted = true; });
            stack.addEventListener(CommunicationStackEvent::RESPONSE_RECIEVED, accept);
            for (int waited = 0; waited < 400 && !isAccepted; ++waited) passSeconds(1);
            stack.removeEventListener(CommunicationStackEvent::RESPONSE_RECIEVED, accept);
            AddItemsOfferRewardsCommand{rewards};
        }
    }

    // Other games: test-server --gtest_filter=Seeded/* --gtest_random_seed=N
    std::mt19937 _random{static_cast<std::uint32_t>(GetParam().second + 10 * GTEST_FLAG_GET(random_seed))};
};

TEST_P(RestlessPlayer, FindsTheSameGameAtEveryLogin) {
    const char* start = GetParam().first;
    Utils::seedRandomNumbers(1);
    home = machine.files().storage().locate("harbour");
    begin(start, [](Ledger& ledger) {
        for (const auto& [id, material] : *ledger.definitions().getData(ObjectType::MATERIAL))
            ledger.addMaterial(id, 1e7);
        for (const auto& [id, captain] : *ledger.definitions().getData(ObjectType::CAPTAIN))
            ledger.grant(ObjectType::CAPTAIN, id, 1);
    });
    constexpr const char* WEATHER[] = {"drop", "mute", "repeat", "garble", "late:3000", "status:502", "wrong-id"};
    for (int step = 1; step <= 900; ++step) {
        screens->stop();  // a city on screen would claim catches itself
        act();
        passSeconds(chance(3) ? 90 : roll(30) / 10.0);
        if (chance(2))
            harbour->setFaults(HarbourServer::LATEST_PLAYER, Fault::parse(WEATHER[roll(std::size(WEATHER))]));
        ASSERT_EQ(takeComplaints(), "") << "step " << step << lastTasks();
        if (!chance(2)) continue;

        awaitRest();
        if (chance(50)) openHarbour(start);
        const auto before = gameLines();
        login();
        ASSERT_EQ(differencesAfterLogin(before, gameLines()), std::vector<std::string>())
            << "step " << step << lastTasks();
        if (!chance(30)) continue;
        awaitRest();
        GameContext::dispose();
        secondsSkipped += roll(30 * 3600);
        login();
    }
    std::set<std::string> actions;
    for (const XmlDocument& task : takeTasks()) actions.emplace(task.root().textOf("action"));
    EXPECT_GT(actions.size(), 45u) << "the player has hardly played";
}

INSTANTIATE_TEST_SUITE_P(Seeded, RestlessPlayer,
                         testing::Values(std::pair("newgame", 1), std::pair("veteran", 2), std::pair("veteran", 3),
                                         std::pair("newgame", 4)));

}  // namespace brinvale::proof_test
