/*
 * Drives the city's buildings through a logged-in run and checks their geometry, collisions,
 * upgrades and productions. A login reply fills the models, and the tests then call the city by
 * object id and let time pass. What the models dispatch gathers in one string that is emptied on
 * reading, so the order of events is checked too. Later tests turn to replies that do not fit the
 * definitions and to taking the run apart.
 */
#include "CityRun.h"
#include "client/dispatcher/ContextEventDispatcher.h"

using namespace brinvale;

using CityTest = CityRun;

TEST_F(CityTest, ABuildingKnowsItsBoxAndItsLooks) {
    login(
        "<new_buildings>1</new_buildings><building><item def_id='2' inst_id='1' level='1'/>"
        "<item def_id='8' inst_id='2' level='1'/></building>");
    BuildingModel& house = *city().getBuilding("1");
    // The level's bounds are left, right, top and bottom around the pivot 50,80. With 10,90,-20,40
    // the left edge is 300.7 - 50 + 10 = 260.7, cut to 260, the top is 200 - 80 - 20 = 100, and
    // the size is 80 by 60.
    house.setPosition(12, 7, 300.7, 200);
    EXPECT_EQ(house.bounds(), (Rect{260, 100, 80, 60}));
    EXPECT_EQ(house.right(), 340);
    EXPECT_EQ(house.horizontalCenter(), 300);
    EXPECT_EQ(house.constructionBounds(), (Rect{300.7 - 50 + 1, 200 - 80 + 2, 50, 40}));
    EXPECT_EQ(house.constructionTexture(), "site");
    // 36.3 - 50 + 10 is -3.7, and cutting goes towards zero; rounding would give -4.
    house.setPosition(0, 0, 36.3, 0);
    EXPECT_EQ(house.left(), -3) << "cut, not rounded";

    // From here the new pivot 10 and the new bounds from 0 to 30 apply: 36.3 - 10 + 0 is 26.3, cut
    // to 26.
    city().startBuildingUpgrade("1", NOW, false);
    EXPECT_EQ(house.left(), 26) << "an upgrade brings the new graphics";
    EXPECT_EQ(house.constructionTexture(), "new_site");

    BuildingModel& pier = *city().getBuilding("2");
    EXPECT_EQ(pier.left(), 500);
    listen(pier, {BuildingModelEvent::POSITION_CHANGED, BuildingModelStateEvent::STATE_CHANGED});
    city().upgradeBuilding("2");
    EXPECT_EQ(takeHeard(), "POSITION_CHANGED STATE_CHANGED ");
    EXPECT_EQ(pier.top(), 640);
    EXPECT_FALSE(pier.upgradeAvailable());
}

TEST_F(CityTest, BuildingsStandOnBoughtGroundAndNotOnEachOther) {
    login(
        "<buildarea>1, 2</buildarea><building><item def_id='2' inst_id='1' level='1' grid_x='10' grid_y='10'/>"
        "</building>");
    EXPECT_TRUE(city().getBuildarea("1")->isBought);
    EXPECT_FALSE(city().getBuildarea("2")->isBought) << "ids are compared as they are written";
    const auto house = city().addBuilding("2", false, {.tileX = 30, .tileY = 30, .objectId = "-1"});
    EXPECT_TRUE(house->isNew());
    std::string sounds;
    city().playFx.add(unowned([&](std::string_view sound) { sounds += sound; }));
    listen(*house, {BuildingModelEvent::COLLISION_CHANGED});
    // The rows run in order on one house, each from where the last one left it. A 2 by 2 house
    // covers the named tile and those one lower in x and y, so 12,10 takes 11 to 12 by 9 to 10 and
    // just clears the house at 10,10, while 11,10 shares column 10 with it. An event is due only
    // when the result changes.
    struct {
        int x, y;
        bool isFree;
        const char* heard;
    } cases[] = {
        {12, 10, true, "COLLISION_CHANGED "},
        {12, 10, true, ""},
        {11, 10, false, "COLLISION_CHANGED "},
        {13, 10, false, ""},  // half of it on ground that isn't bought
        {12, 12, false, ""},
    };
    for (const auto& c : cases) {
        sounds.clear();
        // Worked out before the call, which changes the tile. A house put down where it already
        // stands makes no sound.
        const bool moves = c.x != house->tileX() || c.y != house->tileY();
        city().setPosition("-1", c.x, c.y, true);
        EXPECT_EQ(house->collisionType(), c.isFree ? BuildingModel::NOT_COLLIDING : BuildingModel::COLLIDING)
            << c.x << "," << c.y;
        EXPECT_EQ(takeHeard(), c.heard);
        EXPECT_EQ(sounds, moves ? "buildingMove" : "");
    }
    city().buyBuildarea("2");
    city().setPosition("-1", 13, 10, true);
    EXPECT_EQ(house->collisionType(), BuildingModel::NOT_COLLIDING);
    EXPECT_EQ(house->isoX(), 2000 + (13 - 10) * 50);

    // The login set the next id to 41. The house moves from the key -1 to that one, so the old key
    // must find nothing.
    city().assignObjectId(*house);
    EXPECT_EQ(city().getBuilding("41"), house);
    EXPECT_EQ(city().getBuilding("-1"), nullptr);
    EXPECT_EQ(city().getBuildarea("1")->gridCenter(), (Rect{2000 + (10 - 9) * 50., (10 + 9) * 25., 0, 0}));
}

TEST_F(CityTest, GoesOnWithWhatWasUnderWayAtTheLogin) {
    const std::string now = toText(NOW), before = toText(NOW - 50);
    login("<building><item def_id='2' inst_id='1' level='1' upg_start='" + before +
          "'/><item def_id='2' inst_id='2' level='1' upg_type='1' upg_start='" + before +
          "'/><item def_id='3' inst_id='3' level='1' prod_start='" + now + "' prod_id='1'/></building>");
    EXPECT_EQ(city().commoditesCountInProduction(), 14);
    int sounds = 0;
    city().playFx.add(unowned([&] { ++sounds; }));
    const auto states = [] {
        std::string states;
        for (const auto& building : city().getBuildings()) states.append(building->state()) += " ";
        return states;
    };
    // Both upgrades began 50 seconds ago. Number 1 takes 60 and ends after 10 more; number 2 takes
    // 30 and is already over, yet its state turns only when time passes. The sawmill's 20 seconds
    // start now.
    EXPECT_EQ(states(), "upgrading upgrading producing ");
    passSeconds(2);
    EXPECT_EQ(states(), "upgrading upgradeFinished producing ") << "paid with gems, it takes half the time";
    passSeconds(10);
    EXPECT_EQ(states(), "upgradeFinished upgradeFinished producing ");
    passSeconds(10);
    EXPECT_EQ(states(), "upgradeFinished upgradeFinished productionFinished ");
    EXPECT_EQ(sounds, 3);
    city().upgradeBuilding("1");
    city().finishBuildingProduction("3");
    EXPECT_EQ(states(), "idle upgradeFinished idle ");
    EXPECT_EQ(city().getBuildingDefIdMaxLevel("2"), 2);
    EXPECT_EQ(city().commoditesCountInProduction("4"), 0);

    // Hurrying ends the wait; a production that is claimed early leaves its own behind.
    city().startBuildingProduction("3", NOW + 22, 2);
    EXPECT_EQ(city().commoditesCountInProduction(), 0) << "coins take no room";
    EXPECT_EQ(city().commoditesCountInProduction("1"), 99);
    city().speedupBuildingProduction("3");
    // Longer than the 60 seconds of the hurried production, so a timer left behind would show in
    // the states.
    passSeconds(100);
    EXPECT_EQ(states(), "idle upgradeFinished idle ");
}

TEST_F(CityTest, LivesWithALoginThatTheGameDataDoesNotKnow) {
    login(
        "<building><item def_id='2' inst_id='1' level='9' upg_start='1'/><item def_id='99' inst_id='2' level='1'/>"
        "<item def_id='9' inst_id='3' level='1'/><item def_id='3' inst_id='4' level='1' prod_start='1' prod_id='7'/>"
        "<item def_id='7' inst_id='5' level='2'/></building>");
    // Of five items two are dropped: definition 99 does not exist and definition 9 has no levels.
    EXPECT_EQ(city().getBuildings().size(), 3u);
    EXPECT_EQ(city().getBuilding("1")->level(), 3);
    EXPECT_EQ(city().getBuilding("1")->state(), BuildingModel::IDLE);
    EXPECT_EQ(city().getBuilding("4")->state(), BuildingModel::IDLE);
    EXPECT_GE(warnings->count, 5);
    passSeconds(5);
}

TEST_F(CityTest, ARestartInTheMiddleLeavesNothingBehind) {
    login("<sailors>1</sailors><building><item def_id='2' inst_id='1' level='1' upg_start='" + toText(NOW) +
          "'/><item def_id='3' inst_id='2' level='1' prod_start='" + toText(NOW) +
          "' prod_id='1'/><item def_id='7' inst_id='3' level='1'/></building>");
    context().barrels().setupBarrel("1", 10);
    context().museumModel().addShip(newShip());
    passSeconds(12);
    city().addBuilding("2", false, {.objectId = "-1", .dispatchAdded = true});

    // Weak references, so the list itself keeps nothing alive.
    std::vector<Weak<Object>> made{
        weakOf<Object>(&context().playerModel()),      weakOf<Object>(&context().gameValue()),
        weakOf<Object>(&context().sailorsModel()),     weakOf<Object>(&context().barrels()),
        weakOf<Object>(&context().museumModel()),      weakOf<Object>(&context().materialModel()),
        weakOf<Object>(&context().synchronizedTime()), weakOf<Object>(&city())};
    for (const auto& building : city().getBuildings()) made.push_back(building);
    for (const auto& area : city().getBuildareas()) made.push_back(area);
    for (const auto& barrel : context().barrels().getBarrels()) made.push_back(barrel);
    // Eight models, three buildings from the login and one added, two areas, and a barrel for each
    // of the two spots.
    ASSERT_EQ(made.size(), 8u + 4 + 2 + 2);
    GameContext::dispose();
    passSeconds(100);
    EXPECT_EQ(std::ranges::count_if(made, [](const auto& object) { return !object.expired(); }), 0);
    EXPECT_EQ(ContextEventDispatcher::count(), 0u);
}

TEST_F(CityTest, ALoginLosesNoBuildingAndNoProduction) {
    login("<building><item def_id='2' inst_id='1'/><item def_id='3' inst_id='2' level='1' prod_id='1' prod_start='" +
          toText(NOW) + "' upg_start='" + toText(NOW) + "'/></building>");
    EXPECT_EQ(city().getBuilding("1")->level(), 1);
    EXPECT_EQ(warnings->count, 1);
    // By then both the upgrade and the production have run their time. The upgrade shows first,
    // and the finished production appears only after the upgrade is taken.
    skipSeconds(60);
    ASSERT_EQ(city().getBuilding("2")->state(), BuildingModel::UPGRADE_FINISHED);
    city().upgradeBuilding("2");
    passSeconds(2);
    ASSERT_EQ(city().getBuilding("2")->state(), BuildingModel::PRODUCTION_FINISHED);
    city().finishBuildingProduction("2");
    EXPECT_EQ(city().commoditesCountInProduction(), 0);
}
