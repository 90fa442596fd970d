#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/shop/ShopData.h"
#include "client/ui/control/shop/ShopRules.h"
#include "client/ui/control/shop/ShopShips.h"
#include "client/utils/RemoveSeenNotification.h"
#include "game/PlayedGame.h"
#include "ui/lists/ListControl.h"

namespace brinvale::shop_windows_test {

TEST(ShopRules, TheOffersOpenWhereThePlayersLevelEnds) {
    struct {
        std::vector<int> levels;
        int perPage, page;
    } cases[] = {{{1, 2, 3, 4, 5}, 2, 2}, {{1, 2, 9, 3}, 2, 0}, {{1, 2, 5, 9}, 2, 1},
                 {{9, 1}, 1, 0},          {{}, 4, 0},           {{1, 2}, 0, 1}};
    for (const auto& c : cases) {
        std::vector<ShipDTO> offers;
        for (const int level : c.levels) offers.emplace_back().playerLevel = level;
        EXPECT_EQ(getPageForPlayerLevel(offers, 5, c.perPage), c.page) << testing::PrintToString(c.levels);
    }
}

struct Shops : testing::Test, PlayedGame {
    Shops() : PlayedGame("veteran") {}
    void SetUp() override { ASSERT_TRUE(enter()); }
    /// The server has had its say about all that was done.
    void TearDown() override {
        for (int i = 0; i < 100 && !context().communicationStack().stackEmpty(); ++i) advance(100);
        EXPECT_TRUE(context().communicationStack().stackEmpty());
        EXPECT_EQ(takeComplaints(), "");
    }

    void open(const ShopShipsConfig& config) {
        context().ui().show(UIView::SHOP_SHIPS, WindowLayer::WINDOW, config);
        advance(100);
    }
    /// Of the row in that slot of the list.
    template <class T = IHaveInteraction>
    Ref<T> inRow(std::string_view list, int slot, std::string_view id) {
        return control<ListControl>(list)->rendererPool().at(slot)->controller()->view()->componentsMap()->itemFor<T>(
            id);
    }
    static Ref<ShipModel> ship(const char* id) { return context().vesselsModel().getShip(id); }
};

TEST_F(Shops, TheFirstObstacleIsTheOneThatIsNamed) {
    struct {
        bool level, limit, requirement, materials;
        const char *building, *ship;
    } cases[] = {
        {true, true, true, true, "PLAYER_LEVEL_NEEDED", "MAXIMUM_COUNT_BUILD"},
        {true, false, true, true, "PLAYER_LEVEL_NEEDED", "PLAYER_LEVEL_NEEDED"},
        {false, true, true, true, "MAXIMUM_COUNT_BUILD", "MAXIMUM_COUNT_BUILD"},
        {false, false, true, true, "BUILDING_NEEDED", "BUILDING_NEEDED"},
        {false, false, false, true, "MATERIAL_NEEDED", "MATERIAL_NEEDED"},
        {false, false, false, false, "ENABLED", "default"},
    };
    for (const auto& c : cases) {
        BuildingDTO building;
        ShipDTO offer;
        building.playerLevelNeed = offer.playerLevelNeed = c.level;
        building.maximumCountBuild = offer.maximumCountBuild = c.limit;
        building.requirementNeed = offer.requirementNeed = c.requirement;
        building.missingMaterials = c.materials;
        EXPECT_EQ(availabilityOf(building).state, c.building);
        EXPECT_EQ(availabilityOf(offer, c.materials).state, c.ship);
    }
}

TEST_F(Shops, TheFleetIsListedByServiceAndHoldAndOpensAtTheDepot) {
    const auto listed = [] {
        std::string ids;
        for (const auto& each : context().ui().controllerFor<ShopShips>(UIView::SHOP_SHIPS)->myShips())
            ids += each->objectId();
        return ids;
    };
    open({.state = ShopShipsState::MY_SHIPS});
    EXPECT_EQ(listed().substr(0, 4), "1342");
    EXPECT_EQ(control<ListControl>("lstMyShips")->page(), 1);
    context().ui().hideAll(UIView::SHOP_SHIPS);

    open({.state = ShopShipsState::MY_SHIPS, .slotUsage = 2});
    EXPECT_EQ(listed(), "4");
}

TEST_F(Shops, ABadgeGoesOnlyAfterItWasOnTheScreenForAMoment) {
    NotificationModel& badges = context().notificationModel();
    EXPECT_FALSE(RemoveSeenNotification::forTarget(ship("6")));
    badges.createNotification(*ship("6"));
    const auto tracker = RemoveSeenNotification::forTarget(ship("6"))->minimumSeen(200);
    for (int glance = 0; glance < 2; ++glance) tracker->seen(), advance(120), tracker->hide();
    tracker->seen();
    advance(240);
    EXPECT_TRUE(badges.hasNotification(*ship("6")));
    tracker->hide();
    EXPECT_FALSE(badges.hasNotification(*ship("6")));
}

TEST_F(Shops, GemsBuyWhatThePlayerWasAskedAboutAndOnlyWhileItIsForSale) {
    open({});
    const auto offers = control<ListControl>("lstShopShips");
    offers->setPage(0);
    const auto clipper = inRow("lstShopShips", 3, "btnGemBuy");
    clipper->onTriggered().dispatch();
    clipper->onTriggered().dispatch();  // there is only one left
    offers->setPage(1);
    tap("btnOk");
    tap("btnOk");
    EXPECT_EQ(context().vesselsModel().totalShips(), 8);
    EXPECT_EQ(DTOUtil::countShipsFromShop("5"), 2);
    EXPECT_EQ(stockOf("2"), 635 - 90);
}

TEST_F(Shops, ADoubleClickBuysOneShipAndOneLevel) {
    const auto press = [&](const Ref<UIControl>& button, const std::vector<int>& pauses) {
        const UIPoint middle = button->localToGlobal({button->width() / 2, button->height() / 2});
        const double scale = button->framework().deviceScale();
        for (const int pause : pauses) {
            advance(pause);
            window->press(middle.x * scale, middle.y * scale);
            window->release(middle.x * scale, middle.y * scale);
        }
        advance(0);
    };
    open({});
    control<ListControl>("lstShopShips")->setPage(0);
    advance(500);
    const auto buy = inRow<UIControl>("lstShopShips", 2, "btnBuy");
    press(buy, {0, 100});
    EXPECT_EQ(context().vesselsModel().totalShips(), 8);
    press(buy, {300});
    EXPECT_EQ(context().vesselsModel().totalShips(), 9);
    context().ui().hideAll(UIView::SHOP_SHIPS);

    context().gameSettings().setGemConfirmation(false);
    open({.details = ship("1")});
    advance(500);
    const auto upgrade = inRow<UIControl>("lstShopShipsDetails", 0, "btnGemUpgrade");
    press(upgrade, {0, 100});
    EXPECT_EQ(ship("1")->upgradeLevel(), 3);
}

TEST_F(Shops, APageThatIsTurnedNeitherUpgradesNorCountsForAnotherShip) {
    open({.state = ShopShipsState::MY_SHIPS});
    control<ListControl>("lstMyShips")->setPage(0);
    inRow("lstMyShips", 0, "btnDetails")->onTriggered().dispatch();
    inRow("lstShopShipsDetails", 0, "btnUpgrade")->onTriggered().dispatch();
    inRow("lstShopShipsDetails", 0, "btnGemUpgrade")->onTriggered().dispatch();
    inRow("lstShopShipsDetails", 0, "btnNext")->onTriggered().dispatch();
    tap("btnOk");
    advance(500);
    EXPECT_EQ(ship("1")->upgradeLevel(), 4);
    EXPECT_EQ(ship("3")->upgradeLevel(), 2);
    EXPECT_EQ(inRow<IHaveText>("lstShopShipsDetails", 0, "lblCapacity")->text(), "105");
}

TEST_F(Shops, WhoCannotPayGetsNothing) {
    context().materialModel().removeMaterialPlayer("1", 12450);
    open({.details = ship("1")});
    EXPECT_FALSE(inRow("lstShopShipsDetails", 0, "btnUpgrade")->visible());
    inRow("lstShopShipsDetails", 0, "btnUpgrade")->onTriggered().dispatch();
    EXPECT_EQ(ship("1")->upgradeLevel(), 2);
    context().ui().hideAll(UIView::SHOP_SHIPS);

    context().ui().show(UIView::SHOP_BOAT_DETAILS, WindowLayer::WINDOW, DTOUtil::getBoatDTO().at(0));
    EXPECT_TRUE(control("btnBuyDisabled")->visible());
    context()
        .ui()
        .controllerFor(UIView::SHOP_BOAT_DETAILS)
        ->view()
        ->componentsMap()
        ->itemFor<IHaveInteraction>("btnBuy")
        ->onTriggered()
        .dispatch();
    EXPECT_EQ(context().vesselsModel().getBoatCount(), 3);
    context().materialModel().addMaterialPlayer("1", 12450);
}

}  // namespace brinvale::shop_windows_test
