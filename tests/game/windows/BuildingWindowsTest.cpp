#include "client/model/buildables/BuildablesModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/ui/control/building/BuildingData.h"
#include "client/ui/control/ship/ShipData.h"
#include "game/PlayedGame.h"

namespace brinvale::building_windows_test {

struct HarbourWindows : testing::Test, PlayedGame {
    HarbourWindows() : PlayedGame("veteran") {}
    void SetUp() override { ASSERT_TRUE(enter()); }
    /// The server has had its say about all that was done.
    void TearDown() override {
        for (int i = 0; i < 100 && !context().communicationStack().stackEmpty(); ++i) advance(100);
        EXPECT_TRUE(context().communicationStack().stackEmpty());
        EXPECT_EQ(takeComplaints(), "");
    }

    template <class... Data>
    void open(const UIView& id, Data... data) {
        context().ui().show(id, WindowLayer::WINDOW, data...);
        advance(100);
        EXPECT_TRUE(context().ui().isAnyShown(id)) << id.modelName();
    }
    static Ref<BuildingModel> building(const char* id) { return context().buildablesModel().getBuilding(id); }
    static double stock(const char* id) { return context().materialModel().getPlayerMaterial(id)->amount(); }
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
    look(UIView::SHIP_TOKEN_UPGRADE_MENU, ShipWindowData{});
}

TEST_F(HarbourWindows, AnUpgradeIsPaidInMaterialsOrGemsAndNeverWithoutThem) {
    open(UIView::BUILDING_UPGRADE, BuildingWindowData{building("10")});
    tap("btnUpgrade");
    EXPECT_EQ(building("10")->state(), BuildingModel::UPGRADING);
    EXPECT_EQ(stock("1"), 12450 - 160);

    open(UIView::BUILDING_UPGRADE, BuildingWindowData{building("1")});  // iron is missing
    control<IHaveInteraction>("btnUpgrade")->onTriggered().dispatch();
    EXPECT_EQ(stock("1"), 12450 - 160);
    tap("btnGemUpgrade");
    tap("btnOk");
    EXPECT_EQ(building("1")->state(), BuildingModel::UPGRADING);
    EXPECT_EQ(stock("2"), 635 - 60);
}

TEST_F(HarbourWindows, LandAndAShipsLevelAreBought) {
    open(UIView::BUILD_AREA_BUY, BuildAreaBuyData{"5"});
    tap("btnBuy");
    EXPECT_EQ(stock("1"), 12450 - 3800);

    const auto ship = context().vesselsModel().getShip("6");
    open(UIView::SHIP_UPGRADE_MENU, ShipWindowData{ship});
    tap("btnBuy");
    EXPECT_EQ(ship->level(), 2);
    EXPECT_EQ(stock("1"), 12450 - 3800 - 1200);
}

}  // namespace brinvale::building_windows_test
