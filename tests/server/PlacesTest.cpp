/*
 * Sails one ship to every kind of place on the demo's map (building sites, outposts, treasures,
 * contractors, wrecks, friends' contracts) and checks that client and server book the same. A trip
 * is a send command, comeHome(), which hurries and unloads the ship, and then the command that
 * confirms the place. Between trips, expectTheSameAfterLogin() writes the map as lines, logs in
 * again and compares. Two further tests load the friends' list and hand the ledger tasks that
 * contradict its books.
 */
#include <map>

#include "DemoGame.h"
#include "client/command/ResourcesAndXpChangeCommand.h"
#include "client/command/city/ClaimCommands.h"
#include "client/command/fleet/SendShipCommands.h"
#include "client/command/fleet/VoyageCommands.h"
#include "client/command/map/ConfirmCommands.h"
#include "client/command/map/MapCommands.h"
#include "client/game/enum/Material.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/rules/PseudoRandom.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/friend/FriendsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/UpgradeableModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/CargoModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"
#include "client/service/facebook/MobileFacebookService.h"

namespace brinvale::placesTest {

/// A player with one ship that carries whatever is asked, and is always hurried. Every answer of the server compares
/// stock and experience.
class Places : public DemoGame {
protected:
    // Gives 100,000 of each listed material and 10,000 sailors, so no trip fails for want of
    // goods. The test's own change runs last and can override these.
    void beginRich(const std::string& start, const std::function<void(Ledger&)>& change = nullptr) {
        begin(start, [&](Ledger& ledger) {
            for (const char* id : {"2", "3", "4", "5", "6", "33"}) ledger.addMaterial(id, 100'000);
            ledger.addSailors(10'000);
            if (change) change(ledger);
        });
        passSeconds(11);
    }

    static ShipModel& ship() { return *context().vesselsModel().getShip("1"); }
    static MapModel& map() { return context().mapModel(); }
    static OutpostsModel& outposts() { return context().outpostsModel(); }
    static SocialContractsModel& social() { return context().socialContracts(); }
    // Dereferences without a check, so it is for sites that are on the map already. Tests that
    // expect a site to be missing ask map().getLocation() instead.
    static UpgradeableModel& site(std::string_view id) {
        return *map().getLocation<UpgradeableModel>(id, ObjectType::UPGRADEABLE);
    }
    // What is still to be brought; sending exactly this much completes the goal in one trip.
    static std::int32_t missing(const MapLocationModel& place) { return place.goalProgress() - place.progress(); }

    // Needs a ship that has just been sent. The price follows from the seconds left until arrival,
    // so it is worked out before the command that shortens them.
    void comeHome() {
        const auto left = static_cast<std::int32_t>(ship().arrivalTime() - now());
        SpeedupShipCommand{ship(), BussinessEquation::getShipSpeedupCost(left)};
        passSeconds(11);
        // Held as a Ref, so the cargo lives through all the commands below, whatever they do to
        // the ship.
        const Ref<ShipCargoModel> cargo = refOf(ship().cargo());
        // The gain is booked first; the commands after it unload the ship according to where the
        // cargo comes from.
        ResourcesAndXpChangeCommand{cargo->gain()};
        const ObjectType from = cargo->mapLocation()->objectType();
        if (from == ObjectType::SHIPWRECK)
            UnloadWreckAndTreasureCommand().unloadWreck(*cargo, false, 1);
        else if (from == ObjectType::SHIPTREASURE)
            UnloadWreckAndTreasureCommand().unloadTreasure(*cargo, false, 1);
        else
            ClaimShipCargoCommand{cargo.get()};
    }

    // Brings everything missing in one trip, so the level is complete on return. If it isn't, the
    // ASSERT ends the helper before anything is confirmed.
    void finishLevel(UpgradeableModel& place) {
        UpgradeableSendShipCommand{ship(), place, missing(place), place.sailors()};
        comeHome();
        ASSERT_TRUE(place.confirmationPending());
        UpgradeableConfirmCommand{place};
    }

    void man(std::string_view id) {
        const auto outpost = outposts().getOutpost(id);
        ASSERT_TRUE(outpost) << id;
        OutpostSendShipCommand{ship(), *outpost, missing(*outpost)};
        comeHome();
        OutpostConfirmCommand{*outpost};
        // Settled at once, because what a manned outpost opens is used by the next steps of the
        // tests.
        settle();
    }

    void fetchTreasure(std::string_view id) {
        const auto treasure = outposts().getShiptreasure(id);
        ASSERT_TRUE(treasure && !treasure->rewards().empty()) << id;
        // Gems must grow by the trip, although hurrying the ship home may cost some.
        const double gems = stock(Material::GEM);
        SendShiptreasureCommand{ship(), *treasure, treasure->sailors()};
        comeHome();
        EXPECT_GT(stock(Material::GEM), gems);
    }

    /// With a new login after its second quest.
    void serve(const std::string& id) {
        // The contractor is fetched anew for each quest, since the login further down replaces the
        // models. The loop ends when he is done or isn't there; the last line tells the two apart,
        // as a finished contractor must still exist.
        for (Ref<ContractorModel> contractor;
             (contractor = context().contractorsModel().getContractor(id)) && !contractor->done();) {
            // If sailors are what he asks for, they are the goal and no goods are loaded;
            // otherwise the missing goods go with the crew he demands.
            const bool wantsSailors = contractor->objectiveTypeId() == ObjectType::SAILOR;
            ContractorSendShipCommand(ship(), *contractor, wantsSailors ? 0 : missing(*contractor),
                                      wantsSailors ? missing(*contractor) : contractor->sailors());
            comeHome();
            ConfirmContractCommand{*contractor};
            // After a confirmation the number is that of the next quest: 3 means that the second
            // has just been confirmed, so the login happens once for each contractor.
            if (contractor->contractId() == 3) expectTheSameAfterLogin();
        }
        EXPECT_TRUE(context().contractorsModel().getContractor(id)) << id;
    }

    void expectTheSameAfterLogin() {
        settle();
        // Taken after settling, with no answer outstanding, so that a difference can come only
        // from the login.
        const auto before = chart();
        login();
        EXPECT_EQ(chart(), before);
        passSeconds(11);
    }

private:
    // Keeps the order of the rewards, so the same rewards in another order count as a difference.
    static std::string told(const PlaceRewards& rewards) {
        std::string text;
        for (const auto& reward : rewards)
            text += " " + std::string(reward->objectTypeStr()) + reward->defId() + "x" + toText(reward->amount());
        return text;
    }

    /// All that the player can see of the map, but for the figures of untouched places, which a login scales anew.
    static std::map<std::string, std::string> chart() {
        std::map<std::string, std::string> lines;
        // Starts the line of a place and returns it, so that callers can append what is special to
        // its kind. The reference stays good while other lines are added, because a std::map
        // doesn't move its entries.
        const auto note = [&](const MapLocationModel& place) -> std::string& {
            std::string& line = lines[place.toString()];
            line = place.done() ? "done" : place.isHidden() ? "hidden" : "at " + toText(place.progress());
            // Comes before the return for finished places, because a finished place that fills
            // again still has a time to compare.
            if (place.isRefreshing()) line += " until " + toText(place.refreshEndTime());
            if (place.done()) return line;
            // The goal is written only once something has been brought; before that, a login may
            // change it.
            if (place.progress() > 0) line += " of " + toText(place.goalProgress());
            if (const auto* chest = dynamic_cast<const WreckAndTreasureModel*>(&place))
                line += " for " + toText(place.sailors()) + told(chest->rewards());
            return line;
        };
        for (const auto& place : map().getLocations()) {
            std::string& line = note(*place);
            if (const auto* site = dynamic_cast<UpgradeableModel*>(place.get()))
                line += " level " + toText(site->level());
            if (const auto* crossroad = dynamic_cast<CrossroadModel*>(place.get()))
                line += " " + crossroad->selectedOption();
        }
        for (const auto& outpost : outposts().getOutposts()) note(*outpost);
        for (const auto& treasure : outposts().getShiptreasures()) note(*treasure);
        // One character for each cloud in the order of the list: with the first of three unlocked,
        // the line is ".##".
        for (const auto& cloud : outposts().getFog()) lines["fog"] += cloud->isUnlocked() ? "." : "#";
        for (const auto& contractor : context().contractorsModel().getContractors()) {
            std::string& line = note(*contractor) += " quest " + toText(contractor->contractId());
            // A contractor at his first quest counts as untouched, so his goal and rewards are
            // left out here.
            if (contractor->contractId() > 1)
                line += " of " + toText(contractor->goalProgress()) + told(contractor->generateRewards());
        }
        // The seed is part of the line, so the two sides must stand at the same draw even where
        // the rewards happen to be equal.
        for (const auto& work : context().globalContractorsModel().getContractors())
            note(*work) += " objective " + work->objectiveInstId() + " " + work->materialId() + "x" +
                           toText(work->goalProgress()) + told(work->rewards()) + " seed " + toText(work->seed()) +
                           " milestones " + toText(work->milestoneConfirmedLevel()) + " at " +
                           toText(work->milestoneProgress());
        // Finished contracts are skipped altogether, so it makes no difference whether a login
        // still lists them.
        for (const auto& place : social().getContractors())
            if (!place->done())
                note(*place) += " " + place->objectId() + " " + place->firstname() + " " + toText(place->activate());
        for (const auto& report : social().getRewards())
            lines["reports"] += report.objectId() + " " + toText(report.amount()) + " ";
        for (const auto& vessel : context().vesselsModel().getShips())
            lines["ship " + vessel->objectId()] = vessel->defId() + " " + vessel->sourceType();
        return lines;
    }
};

TEST_F(Places, ANewPlayerOpensTheWholeWorldAndFindsItAgainAfterEveryLogin) {
    // The order of the trips matters: each place reached opens others, and the checks for missing
    // places show that they don't open early. The crossroad, for one, isn't there until outpost 2
    // is manned.
    beginRich("newgame");
    fetchTreasure("100");
    finishLevel(site("1"));
    serve("1");
    EXPECT_FALSE(map().getLocation("1", ObjectType::CROSSROAD));

    man("2");
    expectTheSameAfterLogin();
    fetchTreasure("1");
    ChooseCrossroadOptionCommand(*map().getLocation<CrossroadModel>("1", ObjectType::CROSSROAD),
                                 CrossroadDefinition::SECOND_OPTION);
    serve("4");
    // The second option was chosen at the crossroad and contractor 4 was served; contractor 3 must
    // not have appeared beside him.
    EXPECT_FALSE(context().contractorsModel().getContractor("3"));

    man("3");
    fetchTreasure("2");
    for (int level = 1; level <= 2; ++level) finishLevel(site("6"));
    // Brings only 30 for the third level and confirms nothing, so that a half-filled site is on
    // the map for the later comparisons.
    UpgradeableSendShipCommand{ship(), site("6"), 30, site("6").sailors()};
    comeHome();
    serve("5");

    man("20");
    fetchTreasure("20");
    finishLevel(site("20"));

    man("4");
    fetchTreasure("3");
    // Manning outpost 4 isn't enough for site 9; it is there only after contractor 6 has been
    // served.
    EXPECT_FALSE(map().getLocation("9", ObjectType::UPGRADEABLE));
    serve("6");
    finishLevel(site("9"));
    EXPECT_EQ(context().vesselsModel().totalShips(), 2);
    EXPECT_GT(context().playerModel().level(), 10);
    expectTheSameAfterLogin();
}

TEST_F(Places, TheGreatLightIsBuiltFromTheSameDrawsOnBothSides) {
    beginRich("newgame");
    man("2");
    const auto work = [] { return context().globalContractorsModel().getContractor("1"); };
    // HasFailure() ends the loop as well, since a confirmation that goes wrong could otherwise
    // leave the work unfinished forever.
    while (!work()->done() && !HasFailure()) {
        const bool wantsSailors = work()->objectiveType() == ObjectType::SAILOR;
        GlobalContractorSendShipCommand(ship(), *work(), wantsSailors ? 0 : missing(*work()),
                                        wantsSailors ? missing(*work()) : work()->sailors());
        comeHome();
        ConfirmGlobalContractorObjectiveCommand{*work()};
        // A milestone isn't due after every objective; without one, the next trip follows at once.
        if (!work()->milestoneConfirmationPending()) continue;

        const PlayerModel& player = context().playerModel();
        ConfirmGlobalContractorMilestoneCommand(
            *work(), player.level(),
            work()->generateMilestoneRewards(player.pid(), player.level(), toInt32(player.xpNext())));
        // Read before the login and compared with the seed that the login data carry: after
        // drawing the same milestone rewards, both sides must stand at the same number.
        const double seed = PseudoRandom::getSeed();
        expectTheSameAfterLogin();
        EXPECT_EQ(
            parseReal(context().loginData().data().child("global_contractor").child("item").textOf("milestone_seed")),
            seed);
    }
    EXPECT_EQ(work()->confirmedObjectives(), 8);
    EXPECT_TRUE(map().getLocation("10", ObjectType::UPGRADEABLE));
}

TEST_F(Places, ThePearlBanksFillAgainForGemsOrWithTime) {
    beginRich("veteran");
    const double gems = stock(Material::GEM);
    // The veteran's site 5 is filling again already, and the price depends on the seconds left.
    // With the time in this starting state it is the 17 gems checked below.
    const std::int32_t price = BussinessEquation::getRefreshSpeedupCost(toInt32(site("5").refreshEndTime() - now()));
    SpeedupRefreshDestinationCommand{price, site("5")};
    EXPECT_EQ(stock(Material::GEM), gems - 17);
    // Two levels exhaust the site, so it is filling again afterwards.
    for (int level = 1; level <= 2; ++level) finishLevel(site("5"));
    EXPECT_TRUE(site("5").isRefreshing());
    expectTheSameAfterLogin();

    harbour->withLedger(HarbourServer::LATEST_PLAYER, [](Ledger& ledger) {
        // Moves the confirmation 14,400 seconds, four hours, into the past instead of waiting, so
        // the time is up when the player logs in.
        ledger.state().child("upgradeables").find("def_id", "5").add("confirmed_time", -14'400);
    });
    login();
    passSeconds(1);
    EXPECT_EQ(std::tuple(site("5").level(), site("5").done()), std::tuple(1, false));
    expectTheSameAfterLogin();
    // The client reports the refilled site exactly once; the further login must not make it report
    // again.
    EXPECT_EQ(std::ranges::count_if(
                  takeTasks(),
                  [](const XmlDocument& task) { return task.root().textOf("action") == "reset_refresh_destination"; }),
              1);
}

TEST_F(Places, WrecksComeWhenTheyAreDueAndNeverMoreThanTwo) {
    // Makes the next wreck an hour overdue, so that wrecks are there from the start.
    beginRich("newgame", [](Ledger& ledger) { ledger.state().add("next_wreck", -3600); });
    settle();
    ASSERT_EQ(map().getLocations(ObjectType::SHIPWRECK).size(), 2u);
    const auto wreck = std::static_pointer_cast<ShipwreckModel>(map().getLocations(ObjectType::SHIPWRECK).front());
    EXPECT_TRUE(wreck->isSpotValid() && wreck->rewards().size() >= 2);
    SendShipWreckCommand{ship(), *wreck, wreck->sailors()};
    comeHome();
    expectTheSameAfterLogin();
    EXPECT_EQ(map().getLocations(ObjectType::SHIPWRECK).size(), 1u);

    // Asked for twice with one wreck left, yet the number goes back to 2 and not to 3.
    RegenerateShipwrecksCommand{};
    RegenerateShipwrecksCommand{};
    expectTheSameAfterLogin();
    EXPECT_EQ(map().getLocations(ObjectType::SHIPWRECK).size(), 2u);
}

TEST_F(Places, FriendsAskThankAndAskAgain) {
    // Both times are moved into the past: a new contract is an hour overdue, and contract 3 has
    // been active for ten minutes more.
    beginRich("veteran", [](Ledger& ledger) {
        ledger.state()
            .add("next_social_contract", -3600)
            .child("social_contract")
            .find("inst_id", "3")
            .add("activate", -600);
    });
    for (const char* id : {"2", "3"}) {
        const auto place = social().getContractor(id);
        SendShipSocialContractorCommand{ship(), *place, missing(*place), place->sailors()};
        comeHome();
        ConfirmSocialContractCommand{*place};
    }
    EXPECT_TRUE(social().getContractor("3")->isHidden());  // the mail boat has sailed
    passSeconds(1);
    expectTheSameAfterLogin();
    EXPECT_EQ(social().countUnconfirmed(), 3);
    EXPECT_FALSE(social().getContractor("2"));
    EXPECT_EQ(social().getRewards().size(), 4u);

    // Rewards are paid only when the reports are confirmed, so the coins are read just before.
    // After the next login no report may be left to be paid again.
    const double coins = stock(Material::COIN);
    ConfirmSocialContractRewardsCommand{};
    EXPECT_GE(stock(Material::COIN), coins + 700);
    expectTheSameAfterLogin();
    EXPECT_TRUE(social().getRewards().empty());
}

TEST_F(Places, TheFriendsHaveNamesAndPictures) {
    begin("veteran");
    // The service and its address must be in place before the friends are loaded; the second that
    // passes gives the answers time to arrive.
    GameContext::setValue(make<MobileFacebookService>());
    appConfig().set("facebook_graph_url", "http://harbour.test/public/friends/");
    context().friendsModel().loadFriends();
    passSeconds(1);
    int pictures = 0;
    for (const FriendVO& person : context().friendsModel().friends()) {
        EXPECT_TRUE(!person.firstName().empty() && person.level() > 0 && person.coins() > 0);
        const std::string address = context().sessionData().getAvatarURL(person.gameFbId());
        // An empty address isn't asked for at all. A picture counts only if the server really has
        // it, so 6 means six that can be fetched.
        pictures += !address.empty() && harbour->answer({.url = address}).status == 200;
    }
    EXPECT_EQ(pictures, 6);
    const FriendVO me = FriendVO::fromPlayer("ME", context().playerModel());
    EXPECT_EQ(me.globalContracts(), 4);
    EXPECT_EQ(me.shipSlotUsed(), context().vesselsModel().totalShips() + 1);  // one is in the museum
}

TEST_F(Places, WhatContradictsTheBooksIsRefused) {
    begin("veteran");
    // Each first text begins with the action's name and closes that element itself, so its fields
    // can follow; the loop adds the beginning, the time and the end. The second text is a part of
    // the refusal expected for it.
    const std::pair<std::string, std::string> cases[] = {
        {"confirm_outpost</action><def_id>2</def_id>", "has nothing to confirm"},
        {"confirm_outpost</action><def_id>77</def_id>", "no outpost 77 is defined"},
        {"confirm_upgradeable</action><def_id>8</def_id>", "has nothing to confirm"},
        {"reset_refresh_destination</action><dest_id>1</dest_id>", "isn't refreshing"},
        {"confirm_contractor_quest</action><def_id>5</def_id><quest_id>1</quest_id>", "stands at quest 2"},
        {"confirm_contractor_quest</action><def_id>5</def_id><quest_id>2</quest_id><rewards><reward><type>xp</type>"
         "<amount>-5</amount></reward></rewards>",
         "is negative"},
        {"choose_crossroad_option</action><crossroad_def_id>1</crossroad_def_id><option_def_id>5</option_def_id>",
         "has no option 5"},
        {"update_global_contractor_level</action><def_id>1</def_id>", "needs no new objective"},
        {"confirm_global_contractor_quest</action><def_id>1</def_id><quest_id>4</quest_id>",
         "doesn't ask for objective 4"},
        {"confirm_global_contractor_milestone</action><global_contractor_def_id>1</global_contractor_def_id>"
         "<milestone_def_id>1</milestone_def_id>",
         "doesn't stand before milestone 1"},
        {"confirm_social_contract</action><inst_id>9</inst_id>", "has no social_contract 9"},
        {"confirm_social_contract_rewards</action><inst_ids>4,4</inst_ids>", "has no social_contract_reward 4"},
        {"send_ship_treasure</action><inst_id>1</inst_id><dest_id>100</dest_id>", "the treasure 100 is finished"},
        {"send_ship_treasure</action><inst_id>1</inst_id><dest_id>3</dest_id>", "hasn't found the treasure 3"},
    };
    for (const auto& [task, sentence] : cases) {
        const auto collection =
            XmlDocument::parse("<xml><task><action>" + task + "<time>1</time></task></xml>", "tasks");
        // If the ledger accepts the task, this stays empty and the search below fails.
        std::string refusal;
        try {
            harbour->withLedger(HarbourServer::LATEST_PLAYER, [&](Ledger& ledger) { ledger.book(collection); });
        } catch (const Error& error) {
            refusal = error.message();
        }
        EXPECT_NE(refusal.find(sentence), refusal.npos) << task << ": " << refusal;
    }
}

}  // namespace brinvale::placesTest
