#include "client/dispatcher/SharedDispatcher.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/buildables/BuildareaModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/ui/control/city/BuildingMenuMobile.h"
#include "client/ui/control/city/CityScreenUIControl.h"
#include "client/ui/control/city/CityTooltips.h"
#include "client/ui/control/pieces/Amounts.h"
#include "game/render/PlayedCity.h"

namespace brinvale::city_control_test {

struct CityControl : testing::Test, PlayedCity {
    void SetUp() override { enterCity(); }
    void TearDown() override {
        EXPECT_TRUE(until([] { return context().communicationStack().stackEmpty(); }));
    }

    static CityScreenUIControl& town() { return *CityScreenUIControl::current(); }
    static Ref<BuildingModel> building(const char* id) { return context().buildablesModel().getBuilding(id); }
    static Point pixelOf(const BuildingModel& house) { return city().getStagePosition(*city().drawnCenter(house)); }
    using PlayedCity::pixelOf;

    void openMenu(const BuildingModel& house) {
        look(*city().drawnCenter(house), city().cameraZoom());
        advance(40);
        tap(pixelOf(house));
        advance(500);
    }
    /// The pointer stays down.
    void pull(const Point& from, double dx) {
        window->move(from.x, from.y), window->press(from.x, from.y);
        for (int step = 1; step <= 4; ++step) window->move(from.x + dx * step / 4, from.y), advance(20);
    }
    void visitMap() {
        context().sharedDispatcher().goToMap.dispatch(nullptr);
        advance(100);
        context().sharedDispatcher().goToCity.dispatch();
        advance(100);
    }
};

TEST_F(CityControl, AMenuThatClosesInTheMiddleOfADragFreesTheCamera) {
    const auto refinery = building("13");
    for (const std::string_view dragged : {"", "btnInputMaterial", "scrProducts"}) {
        openMenu(*refinery);
        pull(dragged.empty() ? pixelOf(*refinery) : pixelOf(dragged), -60);
        EXPECT_TRUE(city().cameraLock()) << dragged;

        town().cancelBuildingPlacement();
        EXPECT_FALSE(city().cameraLock()) << dragged;
        for (const auto& area : context().buildablesModel().getBuildareas()) EXPECT_FALSE(area->renderAsUnlockedGrid);
        window->release(window->pointer().x, window->pointer().y);
        advance(40);
        EXPECT_EQ(refinery->state(), BuildingModel::IDLE);
    }
}

TEST_F(CityControl, LeavingTheCitySettlesABuildingThatIsBeingPlaced) {
    BuildablesModel& buildings = context().buildablesModel();
    const auto house = building("10");
    const auto leaveAt = [&](int x, int y) {
        openMenu(*house);
        buildings.setPosition("10", x, y, true);
        visitMap();
        EXPECT_FALSE(town().isBuilding());
        EXPECT_EQ(house->collisionType(), BuildingModel::NONE_COLLISION);
        return std::pair(house->tileX(), house->tileY());
    };
    EXPECT_EQ(leaveAt(20, 24), std::pair(15, 18));  // on the town hall
    EXPECT_EQ(leaveAt(15, 20), std::pair(15, 20));

    const auto unpaid =
        buildings.addBuilding("16", true, {.tileX = 18, .tileY = 20, .objectId = "-1", .dispatchAdded = true});
    town().showContextMenu(*unpaid);
    town().startBuildingPlacement(*unpaid);
    visitMap();
    EXPECT_EQ(std::ranges::count(buildings.getBuildings(), unpaid), 0);
    EXPECT_EQ(stockOf("4"), 920);

    ASSERT_TRUE(until([] { return context().communicationStack().stackEmpty(); }));
    enterCity();
    EXPECT_EQ(building("10")->tileY(), 20) << "the server has heard of the move";
}

TEST_F(CityControl, AMenuThatCouldNotOpenLeavesItsBuildingAwake) {
    context().sharedDispatcher().goToMap.dispatch(nullptr);
    advance(100);
    EXPECT_FALSE(town().showContextMenu(*building("10")));
    context().sharedDispatcher().goToCity.dispatch();
    advance(100);
    openMenu(*building("10"));
    EXPECT_TRUE(context().ui().isAnyShown(UIView::BUILDING_MENU));
}

TEST_F(CityControl, TheMuseumsCoinsGoWhereItGoes) {
    ASSERT_TRUE(until([] { return context().ui().isAnyShown(UIView::MUSEUM_PRODUCTION); }));
    const auto left = [] { return context().ui().controllerFor(UIView::MUSEUM_PRODUCTION)->viewBounds()->x; };
    const double before = left();
    context().buildablesModel().setPosition("9", 13, 19, false);
    advance(40);
    EXPECT_GT(left(), before);
}

TEST_F(CityControl, TheBubblesThatNobodyOpensWork) {
    const auto hang = [this](const UIView& id, const char* buildingId) {
        const auto house = building(buildingId);
        look(*city().drawnCenter(*house), city().cameraZoom());
        context().ui().showAt(id, WindowLayer::WORLD, house->bounds(), BuildingWindowData{house}, house.get());
        advance(40);
    };
    hang(UIView::BUILDING_PRODUCTION_SPEED_UP, "12");
    picture("buildingProductionSpeedUp");
    tap("btnSpeedUp"), tap("btnOk");
    EXPECT_EQ(stockOf("6"), 240 + 16);

    hang(UIView::BUILDING_UPGRADE_SPEED_UP, "14");
    picture("buildingUpgradeSpeedUp");
    tap("btnSpeedUp"), tap("btnOk");
    EXPECT_EQ(building("14")->level(), 2);
    EXPECT_EQ(stockOf("2"), 635 - 2);

    const auto boat = context().vesselsModel().getBoat("3");
    context().ui().showAt(UIView::TOOLTIP_BOAT_CARGO, WindowLayer::WORLD, boat->bounds(), BoatCargoData{boat, nullptr});
    EXPECT_EQ(control<IHaveText>("lblCollect")->text(), "208/208");
    look({boat->bounds().x, boat->bounds().y}, city().cameraZoom());
    advance(400);
    picture("tooltipBoatCargo");

    hang(UIView::BUILDING_IDLE_INFO, "7");
    const Point sign = pixelOf("btnZZZ");
    window->move(sign.x, sign.y);
    advance(300);
    EXPECT_EQ(control<IHaveText>("lblText")->text(), "Fish market");
    picture("tooltips");
    tap(sign);
    EXPECT_TRUE(context().ui().isAnyShown(UIView::BUILDING_MENU));
    EXPECT_FALSE(context().ui().isAnyShown(UIView::TOOLTIP_BUILDING));
}

}  // namespace brinvale::city_control_test
