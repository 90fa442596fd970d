#include "PlacesRun.h"
#include "client/game/definition/map/MapLocationPath.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/map/DealerModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/wreck_and_treasure/ShipwreckModel.h"

namespace brinvale::mapTest {

using Map = PlacesRun;

constexpr const char* TWO_LEVELS =
    "<levels><level amount='40' sailors='3' material_koef='2' xp='15'/><level amount='80' xp_pct='33'/></levels>";

Ref<ShipwreckModel> wreck(std::string_view id) {
    return context().mapModel().getLocation<ShipwreckModel>(id, ObjectType::SHIPWRECK);
}

TEST_F(Map, APlaceLiesAroundItsMiddleAndItsRouteLeadsThereAndBack) {
    define(ObjectType::DEALER, place("1",
                                     "map_x='10' map_y='20' iso_width='5' iso_height='4' sailors='12' "
                                     "points='0,0,10,0,10,20' controls='5,-4,14,10'") +
                                   place("2", "sailors='10' points='0,0,10' controls='5,5'"));
    define(ObjectType::HOMETOWN, place("1"));
    enter();
    const auto dealer = map().getLocation("1", ObjectType::DEALER),
               crooked = map().getLocation("2", ObjectType::DEALER);
    EXPECT_EQ(dealer->bounds(), (Rect{12.5, 22, 5, 4}));
    EXPECT_EQ(std::tuple(dealer->left(), dealer->right(), dealer->top(), dealer->bottom()), std::tuple(10, 15, 20, 24));

    const PathLeg &out = dealer->getPath()->fromCity(), &home = dealer->getPath()->toCity();
    EXPECT_EQ(out.y.at(out.start.y, 0.25), -2);
    EXPECT_EQ(home.y.at(home.start.y, 0.75), -2);
    EXPECT_EQ(home.x.at(home.start.x, 0.25), 12);

    EXPECT_TRUE(crooked->points().empty());
    expectComplaints({"dealer 2"});
    EXPECT_EQ(crooked->getPath(), nullptr);  // and no second warning

    map().showPathsForSailorsCount(10);
    EXPECT_TRUE(crooked->drawPath() && !dealer->drawPath());
    map().showPathForLocation("1", ObjectType::MARKETPLACE);
    EXPECT_FALSE(crooked->drawPath() || dealer->drawPath());
    map().showPathForLocation("", {});
    EXPECT_TRUE(dealer->drawPath());
    EXPECT_FALSE(map().getLocation("0", ObjectType::HOMETOWN)->drawPath());

    listen(*dealer, {MapLocationModelEvent::MOUSE_OVER, MapLocationModelEvent::MOUSE_OUT});
    dealer->out(), dealer->over(), dealer->over(), dealer->out();
    EXPECT_EQ(takeHeard(), "MOUSE_OVER MOUSE_OUT ");
}

TEST_F(Map, APlaceAppearsWhenWhatItRequiresIsFinished) {
    const auto one = [](const std::string& entries) { return "<required_one>" + entries + "</required_one>"; };
    const auto all = [](const std::string& entries) {
        return "<required_locations>" + entries + "</required_locations>";
    };
    define(ObjectType::CROSSROAD,
           place("1", "", "<options><option dest_id='chosen'/><option dest_id='other'/></options>"));
    define(ObjectType::OUTPOST, place("done") + place("open") +
                                    place("both", "", all("<location type='outpost' ids='done,open'/>")) +
                                    place("either", "", one("<location type='outpost' ids='open,done'/>")) +
                                    place("chosen", "", one("<location type='crossroad' ids='1'/>")) +
                                    place("other", "", one("<location type='crossroad' ids='1'/>")) +
                                    place("site needed", "", one("<location type='upgradeable' ids='1'/>")) +
                                    place("site ignored", "", all("<location type='upgradeable' ids='1'/>")));
    define(ObjectType::DEALER, place("1", "outpost_id='done'") + place("2", "outpost_id='open'") +
                                   place("3", "event_id='9'") + "<item def_id='4' outpost_id='0' event_id='0'/>");
    define(ObjectType::CONTRACTOR, place("1", "outpost_id='open'", "<quests><quest/></quests>") + place("2"));
    enter(
        "<outpost><item def_id='done' done='1'/></outpost>"
        "<crossroad><item def_id='1' selected_option='chosen'/></crossroad>");

    const auto ids = [](const auto& places) {
        std::string text;
        for (const auto& met : places) text += met->defId() + (met->isHidden() ? " (hidden); " : "; ");
        return text;
    };
    EXPECT_EQ(ids(outposts().getOutposts()), "done; open; either; chosen; site ignored; ");
    EXPECT_EQ(ids(map().getLocations(ObjectType::DEALER)), "3 (hidden); 1; ");
    EXPECT_EQ(ids(contractors().getContractors()), "1; ");

    listen(map(), {MapModelEvent::LOCATIONS_ADDED});
    listen(outposts(), {OutpostsModelEvent::ADDED_OUTPOSTS});
    outposts().confirmOutpost("open");
    for (int twice = 0; twice < 2; ++twice) outposts().addOutposts(), map().addLocations({}, ObjectType::DEALER);
    EXPECT_EQ(takeHeard(), "ADDED_OUTPOSTS LOCATIONS_ADDED ");
    EXPECT_TRUE(outposts().getOutpost("both") && map().getLocation("2", ObjectType::DEALER));

    map().addLocations(DefIds{"77"}, ObjectType::DEALER);
    expectComplaints({"dealer 77"});
}

TEST_F(Map, LockedPlacesOpenEachAtItsTimeAlsoOneThatCameLater) {
    define(ObjectType::OUTPOST, place("1"));
    define(ObjectType::DEALER, place("now", "unlock_time='" + in(0) + "'") +
                                   place("a", "unlock_time='" + in(10) + "'") +
                                   place("b", "unlock_time='" + in(20) + "'") +
                                   place("late", "outpost_id='1' unlock_time='" + in(30) + "'"));
    enter();
    const auto isLocked = [](const char* id) { return map().getLocation(id, ObjectType::DEALER)->isLocked(); };
    listen(map(), {MapModelEvent::LOCATIONS_UNLOCKED});
    passSeconds(9);
    EXPECT_TRUE(!isLocked("now") && isLocked("a"));
    passSeconds(1.1);
    EXPECT_TRUE(!isLocked("a") && isLocked("b"));
    passSeconds(11);
    outposts().confirmOutpost("1");
    map().addLocations(DefIds{"late"}, ObjectType::DEALER);
    EXPECT_TRUE(!isLocked("b") && isLocked("late"));
    passSeconds(10);
    EXPECT_FALSE(isLocked("late"));
    EXPECT_EQ(takeHeard(), "LOCATIONS_UNLOCKED LOCATIONS_UNLOCKED LOCATIONS_UNLOCKED ");
}

TEST_F(Map, ASiteRisesRunsEmptyAndFillsAgain) {
    define(ObjectType::UPGRADEABLE, place("1", "max_level='2' depletable='1' refresh_time='60'", TWO_LEVELS) +
                                        place("2", "max_level='2'", TWO_LEVELS));
    enter();
    listen(map(), {MapModelEvent::LOCATIONS_REFRESHED});
    for (const char* id : {"1", "2"}) {
        site(id)->addProgressOnTheWay(40);
        EXPECT_TRUE(site(id)->isFinalProgressOnTheWay() && !site(id)->confirmationPending());
        site(id)->addProgressOnTheWay(-40);
        map().updateLocation(id, ObjectType::UPGRADEABLE, 45);
        EXPECT_EQ(map().getConfirmationCount(), 1);
        EXPECT_EQ(site(id)->getXp(800), 15);
        map().confirmLocation(id, ObjectType::UPGRADEABLE);
        EXPECT_EQ(std::tuple(site(id)->level(), site(id)->progress(), site(id)->goalProgress()), std::tuple(2, 0, 80));
        EXPECT_EQ(site(id)->getXp(800), 30);
    }
    for (const char* id : {"1", "2"}) map().updateLocation(id, ObjectType::UPGRADEABLE, 80);
    EXPECT_FALSE(site("2")->confirmationPending() || site("2")->isFinalProgressOnTheWay());
    map().hideLocations({"1"}, ObjectType::UPGRADEABLE);
    EXPECT_TRUE(site("1")->confirmationPending());
    EXPECT_EQ(map().getConfirmationCount(), 0);

    map().confirmLocation("1", ObjectType::UPGRADEABLE);
    EXPECT_EQ(site("1")->refreshEndTime(), NOW + 60);
    passSeconds(59);
    EXPECT_TRUE(site("1")->isRefreshing() && !site("1")->confirmationPending());
    passSeconds(1.1);
    EXPECT_EQ(takeHeard(), "LOCATIONS_REFRESHED ");
    EXPECT_EQ(std::tuple(site("1")->level(), site("1")->progress(), site("1")->done()), std::tuple(1, 0, false));
    EXPECT_FALSE(site("1")->refreshSpeedup());
}

TEST_F(Map, EachSiteFillsInItsOwnTime) {
    define(ObjectType::UPGRADEABLE, place("1", "max_level='1' depletable='1' refresh_time='60'", TWO_LEVELS) +
                                        place("2", "max_level='1' depletable='1' refresh_time='90'", TWO_LEVELS));
    enter();
    listen(map(), {MapModelEvent::LOCATIONS_REFRESHED});
    for (const char* id : {"1", "2"}) {
        map().updateLocation(id, ObjectType::UPGRADEABLE, 80);
        map().confirmLocation(id, ObjectType::UPGRADEABLE);
    }
    passSeconds(61);
    EXPECT_EQ(takeHeard(), "LOCATIONS_REFRESHED ");
    passSeconds(30);
    EXPECT_EQ(takeHeard(), "LOCATIONS_REFRESHED ");
}

TEST_F(Map, EquationsScaleASiteUntilSomethingIsFetched) {
    const auto linear = [](const std::string& id, const std::string& a, const std::string& y, const std::string& more) {
        return "<item def_id='" + id + "' type='linear' value_x='player_level' " + more +
               "><variables><variable name='a' value='" + a + "'/><variable name='x_offset' value='0'/>" +
               "<variable name='y_offset' value='" + y + "'/></variables></item>";
    };
    define(ObjectType::EQUATION, linear("1", "1", "-2.3", "") + linear("2", "0", "-3.5", "") +
                                     linear("3", "0", "1000", "random_modifier='10'"));
    const std::string levels =
        "<levels><level amount='500' amount_fid='1' sailors='10' sailors_fid='2' material_koef='1' "
        "material_koef_fid='3'/></levels>";
    define(ObjectType::UPGRADEABLE,
           place("5", "max_level='1'", levels) + place("6", "max_level='1'", levels) +
               place("7", "max_level='1'", "<levels><level amount='9' amount_fid='44'/></levels>"));
    enter();
    // The seed 513 gives 45134253, which is -96 of -100 to 100.
    EXPECT_EQ(std::tuple(site("5")->goalProgress(), site("5")->sailors(), site("5")->materialKoef()),
              std::tuple(1000, 7, 905));
    EXPECT_EQ(site("7")->goalProgress(), 9);

    site("6")->addProgressOnTheWay(1);
    riseToLevel6();
    map().updateLocationStats();
    EXPECT_EQ(site("5")->goalProgress(), 1500);
    EXPECT_EQ(site("6")->goalProgress(), 1000);
    expectComplaints({"equation defId 44"});
}

TEST_F(Map, WrecksTakeFreeSpotsAndWaitForOneWhenThereIsNone) {
    define(ObjectType::SHIPWRECK,
           "<item def_id='1'><spots><spot map_x='10' outpost_id='8' points='0,0,1,1' controls='1,0'/>"
           "<spot map_x='20' outpost_id='0' points='0,0,2,2'/><spot map_x='30' outpost_id='0'/></spots></item>"
           "<item def_id='2'><spots><spot map_x='99' outpost_id='0'/></spots></item>");
    const std::string reward = "<rewards type='material' id='4' amount='5'/>";
    enter("<wreck><item def_id='1' inst_id='11' status='2'/><item def_id='2' inst_id='12'>" + reward + "</item>" +
          "<item def_id='1' inst_id='13'>" + reward + reward + reward + "</item><item def_id='1' inst_id='14'/>" +
          "<item def_id='3'/></wreck><next_wreck>" + in(-1000) + "</next_wreck>");
    expectComplaints({"Can't find free spot for wreck defId 1", "Wreck defId 3 doesn't exist"});
    EXPECT_TRUE(wreck("11")->isHidden() && wreck("11")->getPath());
    EXPECT_EQ(std::tuple(wreck("12")->isoX(), wreck("13")->isoX(), wreck("14")->spotIdx()), std::tuple(20, 30, -1));
    EXPECT_FALSE(wreck("12")->getPath() || wreck("14")->getPath());
    EXPECT_EQ(wreck("12")->uiTexture() + wreck("13")->uiTexture() + wreck("14")->uiTexture(),
              "chest_01chest_02chest_03");
    EXPECT_EQ(told(wreck("12")->rewards()), "material 4 5");

    listen(map(), {MapModelEvent::LOCATIONS_HIDDEN, MapModelEvent::SHIPWRECKS_SPOT_ASSIGNED,
                   MapModelEvent::LOCATIONS_REMOVED, MapModelEvent::SHIPWRECKS_REGENERATE});
    map().hideLocations({"12"}, ObjectType::SHIPWRECK);
    map().removeLocation("12", ObjectType::SHIPWRECK);
    EXPECT_EQ(takeHeard(), "LOCATIONS_HIDDEN SHIPWRECKS_SPOT_ASSIGNED LOCATIONS_REMOVED ");
    EXPECT_TRUE(wreck("14")->isoX() == 20 && !wreck("12"));

    for (const int wait : {5, 300}) {
        passSeconds(wait - 1);
        EXPECT_EQ(takeHeard(), "");
        passSeconds(1.1);
        EXPECT_EQ(takeHeard(), "SHIPWRECKS_REGENERATE ");
        map().setNextShipwreck(context().synchronizedTime().timestamp());
        map().setTrigger();
    }
}

TEST_F(Map, AnOutpostLiftsItsFogAndKeepsTheScaleWithWhichItCame) {
    const std::string generated = "type='generated' difficulty='150' xp_pct='25' ";
    define(ObjectType::OUTPOST, place("1", generated + "round='5' unlocked_fog='0_0,13_10'") + place("2", generated) +
                                    place("3", generated + "unlock_time='" + in(5) + "'") + place("4", "crew='10'") +
                                    place("5", generated + "unlocked_fog='13_11'"));
    enter(
        "<outpost><item def_id='1' player_level='6' crew='59'/><item def_id='4'/>"
        "<item def_id='5' player_level='99'/></outpost>");
    expectComplaints({"initOutposts: Level defId 99 doesn't exist"});
    const auto figures = [](const char* id) {
        const auto outpost = outposts().getOutpost(id);
        return std::tuple(outpost->goalProgress(), outpost->getXp(), outpost->medianLevel());
    };
    EXPECT_EQ(figures("1"), std::tuple(60, 130, 6));
    // Those without a scale of their own go by the player's level.
    EXPECT_EQ(figures("4"), std::tuple(10, 10, LevelData::NO_VALUE));
    EXPECT_EQ(figures("5"), std::tuple(11, 20, 99));
    riseToLevel6();
    passSeconds(6);
    EXPECT_EQ(figures("2"), std::tuple(11, 20, 5));
    EXPECT_EQ(figures("3"), std::tuple(56, 130, 6));
    EXPECT_EQ(figures("4"), std::tuple(10, 50, LevelData::NO_VALUE));

    const auto fog = outposts().getFog();
    ASSERT_EQ(fog.size(), 161u);
    EXPECT_EQ(std::tuple(fog[153]->key(), fog[153]->isoX(), fog[153]->isoY()), std::tuple("13_10", 3200, 2432));
    EXPECT_EQ(std::tuple(fog[0]->left(), fog[0]->right(), fog[0]->top(), fog[0]->bottom()),
              std::tuple(-330, 74, -453, -58));
    const auto lifted = [&] { return std::ranges::count_if(fog, &FogModel::isUnlocked); };
    outposts().updateOutpost("1", 1);
    EXPECT_TRUE(outposts().getOutpost("1")->confirmationPending());
    outposts().confirmOutpost("1");
    EXPECT_EQ(lifted(), 2);
    outposts().hideOutposts({"1"});
    outposts().unhideOutposts({"1"});
    EXPECT_EQ(lifted(), 0);

    outposts().confirmOutpost("5");
    outposts().confirmOutpost("6");
    outposts().updateOutpost("7", 1);
    expectComplaints({"fog 13_11", "outpost 6", "outpost 7"});
}

TEST_F(Map, BeyondTheLastLevelGoalsAreOutOfReachAndSharesOfExperienceAreNone) {
    define(ObjectType::OUTPOST, place("1", "type='generated' difficulty='150' round='7'"));
    define(ObjectType::CONTRACTOR, place("1", "type='generated'",
                                         "<quests><quest difficulty='150' bonus='3' round='10'><rewards>"
                                         "<reward type='xp' id='0' xp_pct='90'/></rewards></quest></quests>"));
    enter("<level>8</level>");
    EXPECT_EQ(outposts().getOutpost("1")->goalProgress(), INT32_MAX);
    EXPECT_EQ(outposts().getOutpost("1")->getXp(), 0);
    EXPECT_EQ(contractors().getContractor("1")->goalProgress(), INT32_MAX);
    EXPECT_EQ(told(contractors().getContractor("1")->generateRewards()), "xp 0 0");
    takeComplaints();  // the player's own, about the level
}

TEST_F(Map, ATreasureLiesBehindItsOutpostAndIsFetchedOnce) {
    define(ObjectType::OUTPOST, place("1"));
    define(ObjectType::SHIPTREASURE, place("1", "outpost_id='1' cargo_model='chest'") + place("2") + place("3"));
    enter(
        "<treasure><item def_id='1'/><item def_id='2' sailors='9'><rewards type='xp' id='0' "
        "amount='7'/></item></treasure>");
    expectComplaints({"not existing location defId 1"});
    ASSERT_EQ(outposts().getShiptreasures().size(), 1u);
    EXPECT_EQ(told(outposts().getShiptreasure("2")->rewards()), "xp 0 7");

    outposts().confirmOutpost("1");
    outposts().addShiptreasures(DefIds{"1"});
    const auto treasure = outposts().getShiptreasure("1");
    EXPECT_EQ(treasure->sailors(), 5);
    EXPECT_EQ(treasure->cargoMinBounds(), glm::vec3(-52, -46, -75));
    outposts().hideShiptreasures({"1"});
    EXPECT_TRUE(treasure->done() && treasure->isHidden());
}

TEST_F(Map, ALoginOfNonsenseIsToldOfAndTheRestGoesOn) {
    define(ObjectType::UPGRADEABLE, place("1", "max_level='2'", TWO_LEVELS) + place("2", "max_level='2'", TWO_LEVELS));
    define(ObjectType::CROSSROAD, place("1"));
    define(ObjectType::OUTPOST, place("1", "crew='5'"));
    define(ObjectType::SHIPWRECK, "<item def_id='1'/>");
    define(ObjectType::GLOBAL_CONTRACTOR, place("1"));
    enter(
        "<upgradeables><item def_id='1' level='77' progress='-4' confirmed_time='1e30'/><item def_id='9'/><item/>"
        "<item def_id='2' level='1' progress='1e12' sailors='many'/></upgradeables>"
        "<crossroad><item def_id='1'/></crossroad><outpost><item def_id='1' crew='-1'/><item def_id='8'/></outpost>"
        "<treasure><item def_id='7'/></treasure><contractor><item def_id='6'/></contractor>"
        "<global_contractor><item def_id='5'/><item def_id='1' milestone_level='2147483647'/></global_contractor>"
        "<wreck><item def_id='1' inst_id='1'/><item def_id='1' inst_id='2' status='1'/></wreck>");
    expectComplaints({"Upgradeable 1 has no level 77", "progress of upgradeables 1", "confirmed_time of upgradeables 1",
                      "upgradeable defId 9", "sailors of upgradeables 2", "Crossroad 1 has no option",
                      "crew of outpost 1", "Outpost defId 8", "Shiptreasure defId 7", "Contractor defId 6",
                      "Contractor defId 5", "no milestone 2147483647", "Can't find free spot"});
    EXPECT_EQ(std::tuple(site("1")->level(), site("1")->progress()), std::tuple(2, 0));
    map().updateLocation("2", ObjectType::UPGRADEABLE, 10);
    EXPECT_EQ(std::tuple(site("2")->progress(), site("2")->sailors()), std::tuple(INT32_MAX, 3));
    EXPECT_FALSE(wreck("1")->isSpotValid() || wreck("2")->getPath());
}

TEST_F(Map, ACaptainCountsWhereTheBonusChangesTheVoyage) {
    define(ObjectType::SHIP,
           "<item def_id='1' start_level='1'><levels><level capacity='3' sailors='10'/></levels></item>");
    constexpr std::pair<char, const char*> BONUSES[] = {{'c', "capacity_flat"}, {'m', "material_profit_pct"},
                                                        {'w', "crew_flat"},     {'s', "sailors_flat"},
                                                        {'x', "xp_profit_pct"}, {'?', "luck"}};
    for (const auto& [letter, bonus] : BONUSES)
        define(ObjectType::CAPTAIN,
               "<item def_id='" + std::string(bonus) + "' bonus_type='" + bonus + "' bonus_object_id='4'/>");
    const auto quest = [](const std::string& type) {
        return "<quests><quest objective_type_id='" + type + "' amount='25' material_koef='2'/></quests>";
    };
    define(ObjectType::UPGRADEABLE, place("wood", "max_level='2' material_id='4'", TWO_LEVELS) +
                                        place("fish", "max_level='2' material_id='3'", TWO_LEVELS));
    define(ObjectType::CONTRACTOR, place("goods", "type='static' sailors='12'", quest("material")) +
                                       place("hands", "type='static' sailors='12'", quest("sailor")));
    define(ObjectType::OUTPOST, place("1", "crew='30' sailors='12'"));
    define(ObjectType::DEALER, place("1", "", "<trades><trade id='1' input_amount='10'/><trade id='2'/></trades>"));
    define(ObjectType::MARKETPLACE,
           place("1", "sailors='10'", "<materials><material id='1' input_koef='2'/></materials>"));
    define(ObjectType::SHIPTREASURE, place("1"));
    define(ObjectType::CROSSROAD, place("1"));
    define(ObjectType::MAP_EDITOR_LOCATION, place("1"));
    define(ObjectType::GLOBAL_CONTRACTOR, place("1"));
    enter(
        "<treasure><item def_id='1' sailors='12'/></treasure><global_contractor><item def_id='1'><objectives>"
        "<item objective_type='material' objective_amount='50' material_koef='1' sailors='4'/></objectives></item>"
        "</global_contractor>");
    const auto dealer = map().getLocation<DealerModel>("1", ObjectType::DEALER);
    const auto market = map().getLocation<MarketplaceModel>("1", ObjectType::MARKETPLACE);
    const MarketplaceOutputDefinition* output = market->definition().getOutputByDefId("1");

    const struct {
        Voyage voyage;
        double available;
        const char *charged, *usable;
    } cases[] = {
        {{.destination = site("wood"), .level = 1, .capacityUsed = 7}, 0, "cmsx", "cmsx"},
        {{.destination = site("fish"), .level = 1, .capacityUsed = 6}, 0, "sx", "csx"},
        {{.destination = contractors().getContractor("goods"), .level = 1, .capacityUsed = 7}, 6, "cwsx", "wsx"},
        {{.destination = contractors().getContractor("hands"), .level = 1, .sailorsUsed = 11}, 20, "wx", "x"},
        {{.destination = contractors().getContractor("hands"), .level = 1, .sailorsUsed = 10}, 21, "x", "wx"},
        {{.destination = outposts().getOutpost("1"), .sailorsUsed = 11}, 11, "wx", "wx"},
        {{.destination = dealer, .dealerTradeDef = dealer->getTradeByDefId("1"), .tradeAmount = 40}, 0, "cx", "cx"},
        {{.destination = dealer, .dealerTradeDef = dealer->getTradeByDefId("1"), .tradeAmount = 30}, 0, "x", "cx"},
        {{.destination = dealer, .dealerTradeDef = dealer->getTradeByDefId("2"), .tradeAmount = 30}, 0, "x", "cx"},
        {{.destination = market, .mkpOutputDef = output, .tradeAmount = 7}, 0, "csx", "csx"},
        {{.destination = market, .mkpOutputDef = output, .tradeAmount = 6}, 0, "sx", "csx"},
        {{.destination = outposts().getShiptreasure("1")}, 99, "wsx", "wsx"},
        {{.destination = works().getContractor("1"), .level = 1, .capacityUsed = 4}, 4, "csx", "csx"},
        {{.destination = works().getContractor("1"), .level = 2, .capacityUsed = 4}, 3, "", "sx"},
        {{.destination = map().getLocation("1", ObjectType::CROSSROAD)}, 99, "", ""},
        {{.destination = map().addLocations(DefIds{"1"}, ObjectType::MAP_EDITOR_LOCATION).at(0)}, 99, "", ""},
    };
    for (const auto& c : cases) {
        const auto ship = newShip();
        ship->setMapLocation(c.voyage);
        std::string charged, usable;
        for (const auto& [letter, bonus] : BONUSES) {
            const auto captain =
                make<CaptainModel>(context().definitions().getDefinition<CaptainDefinition>(ObjectType::CAPTAIN, bonus),
                                   "1", 1, 0, 5, "shop");
            if (c.voyage.destination->chargeCaptain(*ship, *captain, c.voyage.level)) charged += letter;
            if (c.voyage.destination->isCaptainUsable(*ship, *captain, c.available)) usable += letter;
        }
        EXPECT_EQ(charged, c.charged) << "case " << &c - cases;
        EXPECT_EQ(usable, c.usable) << "case " << &c - cases;
    }
    EXPECT_EQ(map().addLocations(DefIds{"1"}, ObjectType::MAP_EDITOR_LOCATION).at(0)->uniqueId(), "mapEditorLocation2");
}

}  // namespace brinvale::mapTest
