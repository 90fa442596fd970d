#include "client/command/city/BuildingCommands.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/ui/control/building/BuildingData.h"
#include "client/ui/control/building/BuildingRules.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Production.h"
#include "client/ui/control/ship/G3DSceneComponent.h"
#include "client/ui/control/ship/ShipData.h"
#include "game/render/PlayedCity.h"

namespace brinvale::building_windows_test {

struct HarbourWindows : testing::Test, PlayedCity {
    void SetUp() override { ASSERT_TRUE(enter()); }
    /// The server has had its say about all that was done.
    void TearDown() override {
        for (int i = 0; i < 100 && !context().communicationStack().stackEmpty(); ++i) advance(100);
        EXPECT_TRUE(context().communicationStack().stackEmpty());
    }

    template <class... Data>
    void open(const UIView& id, Data... data) {
        context().ui().show(id, WindowLayer::WINDOW, data...);
        advance(100);
        EXPECT_TRUE(context().ui().isAnyShown(id)) << id.modelName();
    }
    void trigger(std::string_view button) { control<IHaveInteraction>(button)->onTriggered().dispatch(); }
    static Ref<BuildingModel> building(const char* id) { return context().buildablesModel().getBuilding(id); }
};

TEST_F(HarbourWindows, EveryWindowOpensWithoutComplaint) {
    const auto look = [this](const UIView& id, auto... data) {
        open(id, data...);
        context().ui().hideAll(id);
    };
    for (const char* id : {"1", "8", "9", "10", "13", "16", "20", "21", "22"}) {
        look(UIView::BUILDING_UPGRADE, BuildingWindowData{building(id)});
        look(UIView::BUILDING_INFO, BuildingWindowData{building(id)});
    }
    look(UIView::REFINERY, BuildingWindowData{building("13")});
    look(UIView::MUSEUM_PRODUCTION, BuildingWindowData{building("9")});
    look(UIView::STORAGE);
    look(UIView::MUSEUM);
    look(UIView::TRADE_REPORT, TradeReportData{context().socialContracts().getRewards()});
    look(UIView::SHIP_CONTEXT_MENU, ShipWindowData{context().vesselsModel().getShip("1")});
    look(UIView::SHIP_TOKEN_UPGRADE_MENU, ShipWindowData{context().vesselsModel().getShip("7")});
    open(UIView::SHIP_TOKEN_UPGRADE_MENU, ShipWindowData{});
    picture("shipTokenUpgradeMenu-no-ship");
}

TEST_F(HarbourWindows, NoButtonPaysForWhatCannotBeHad) {
    open(UIView::BUILDING_UPGRADE, BuildingWindowData{building("1")});  // iron is missing
    trigger("btnUpgrade");
    for (const char* id : {"8", "12"}) {  // one waits for the town hall, the other is at work
        open(UIView::BUILDING_UPGRADE, BuildingWindowData{building(id)});
        trigger("btnUpgrade");
        trigger("btnGemUpgrade");
    }
    open(UIView::BUILD_AREA_BUY, BuildAreaBuyData{"6"});
    trigger("btnBuy");
    open(UIView::SHIP_TOKEN_UPGRADE_MENU, ShipWindowData{context().vesselsModel().getShip("7")});
    trigger("btnUpgradeCrew");

    EXPECT_FALSE(context().ui().isAnyShown(UIView::GEM_PAYMENT_CONFIRMATION));
    EXPECT_EQ(stockOf("1"), 12450);
}

TEST_F(HarbourWindows, ABuildingAtItsLastLevelIsNotUpgraded) {
    const auto kind =
        context().definitions().getDefinition<BuildingDefinition>(ObjectType::BUILDING, building("6")->defId());
    int last = 1;
    while (kind->getLevelDefinition(last + 1)) ++last;
    open(UIView::BUILDING_UPGRADE, BuildingWindowData{make<BuildingModel>(kind, nullptr, last, "6", true)});
    EXPECT_TRUE(takeComplaints().starts_with("Cannot build building DTO"));
    trigger("btnUpgrade"), trigger("btnGemUpgrade");
    EXPECT_TRUE(isOpen(UIView::BUILDING_UPGRADE));
    EXPECT_FALSE(isOpen(UIView::GEM_PAYMENT_CONFIRMATION));
}

TEST_F(HarbourWindows, AFactoryStartsTheProductThatItShows) {
    const auto refinery = building("13");
    StartBuildingProductionCommand(*refinery, *refinery->levelDefinition().getProductionById(2));
    BuildingProductionSpeedUpCommand(*refinery, 4);

    open(UIView::BUILDING_INFO, BuildingWindowData{refinery});
    picture("infoBuilding-two-inputs");
    EXPECT_EQ(control<IHaveText>("lblOutputNumber")->text(), "9");
    tap("btnProduce");
    EXPECT_EQ(refinery->productionOutputAmount(), 9);
    EXPECT_EQ(stockOf("6"), 240 - 2 * 28);
}

TEST_F(HarbourWindows, WhatAProductionTakesLeavesAFullStorageFirst) {
    const auto refinery = building("13");
    const auto& recipe = refinery->levelDefinition().production.front();
    const auto fill = [](int amount) { context().materialModel().addMaterialPlayer("5", amount); };
    const auto mayBegin = [&](bool expected) {
        open(UIView::BUILDING_INFO, BuildingWindowData{refinery});
        EXPECT_EQ(control("btnProduce")->enabled(), expected);
        context().ui().hideAll(UIView::BUILDING_INFO);
        EXPECT_EQ(storageRoomFor(recipe), expected ? StorageRoom::ENOUGH : StorageRoom::FULL);
    };
    const int room = context().gameValue().storageCapacity() - commodityTotal();
    fill(room + recipe.inputs.front().amount);
    mayBegin(false);
    fill(-1);
    mayBegin(true);
    fill(1 - room - recipe.inputs.front().amount);
}

TEST_F(HarbourWindows, AShipsOwnUpgradeWindowSellsLevelAfterLevel) {
    const auto ship = context().vesselsModel().getShip("6");
    open(UIView::SHIP_UPGRADE_MENU, ShipWindowData{ship});
    picture("shipUpgradeMenu");
    tap("btnBuy");
    EXPECT_EQ(ship->level(), 2);
    EXPECT_EQ(stockOf("1"), 12450 - 1200);
    picture("shipUpgradeMenu-upgraded");

    while (ship->level() < ship->totalLevels() && !HasFailure()) {
        const int before = ship->level();
        tap("btnOk");
        tap("btnGemBuy");
        tap("btnOk");
        EXPECT_EQ(ship->level(), before + 1);
    }
    tap("btnOk");
    picture("shipUpgradeMenu-last-level");
    EXPECT_TRUE(control("lblFlavourText")->visible());
    EXPECT_EQ(stockOf("1"), 12450 - 1200);
}

TEST(ShipTurning, AFlickEasesOutIntoASteadyTurnThatATapStops) {
    const TestPlatform machine;
    const auto ship = make<G3DSceneComponent>();
    const auto rotation = make<G3DSceneRotation>();
    const auto step = [&] {
        const double before = ship->rotationZ;
        rotation->update();
        return ship->rotationZ - before;
    };
    rotation->setTarget(ship);
    EXPECT_EQ(ship->rotationZ, -60);
    rotation->startSpin(0.004);  // too slow to count
    EXPECT_NEAR(step(), -0.15, 1e-9);

    rotation->startSpin(-2);
    EXPECT_NEAR(step(), -0.15 - 2.1, 1e-9);
    rotation->startSpin(5);  // it spins already
    for (int frame = 0; frame < G3DSceneRotation::MAX_TIME; ++frame) EXPECT_LT(step(), 0);
    EXPECT_NEAR(step(), -0.2, 1e-9);

    rotation->clicked();
    EXPECT_EQ(step(), 0);
    rotation->clicked();
    EXPECT_NEAR(step(), -0.2, 1e-9);
}

}  // namespace brinvale::building_windows_test
