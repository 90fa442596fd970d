#include "client/config/SessionData.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "client/game/enum/Material.h"
#include "client/model/contractors/ContractorsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/map/MarketplaceModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/sailors/SailorsModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/ui/control/map/MapScreenUIControl.h"
#include "client/ui/control/send/SendData.h"
#include "game/render/PlayedCity.h"
#include "ui/lists/ListControl.h"

namespace brinvale::send_windows_test {

struct SendWindows : testing::Test, PlayedGame {
    SendWindows() : PlayedGame("skipper") {}
    void SetUp() override {
        ASSERT_TRUE(enter());
        context().sharedDispatcher().goToMap.dispatch(nullptr);
        advance(100);
    }
    void TearDown() override {
        advance(40);  // pictures may still be on their way
        EXPECT_EQ(takeComplaints(), "");
    }

    static void choose(const char* shipId) {
        context().vesselsModel().setSendShipData(context().vesselsModel().getShip(shipId).get());
    }
    static Ref<MapLocationModel> place(ObjectType kind, const char* id) {
        return context().mapModel().getLocation(id, kind);
    }
    static void visit(const Ref<MapLocationModel>& location) {
        MapScreenUIControl::current()->handleClick(location.get());
    }
    static double sailors() { return context().sailorsModel().sailorsCount(); }
    static void triggerSend() { context().sharedDispatcher().triggerBtnSend.dispatch(true); }
    void pick(std::string_view list, int row) { control<ListControl>(list)->controlSignal()->dispatch(row); }
};

TEST_F(SendWindows, NoShipSailsFromAWindowThatIsNotReady) {
    const auto site = place(ObjectType::UPGRADEABLE, "4");
    const auto contractor = context().contractorsModel().getContractor("2");
    const auto outpost = context().outpostsModel().getOutpost("4");
    site->addProgressOnTheWay(220), contractor->addProgressOnTheWay(15), outpost->addProgressOnTheWay(20);
    context().globalContractorsModel().updateMilestone("1", 50);
    choose("2");
    const Ref<MapLocationModel> unready[] = {site,
                                             contractor,
                                             outpost,
                                             context().globalContractorsModel().getContractor("1"),
                                             context().socialContracts().getContractor("3"),
                                             place(ObjectType::MARKETPLACE, "1"),
                                             place(ObjectType::DEALER, "1")};
    for (const auto& location : unready) {
        const std::string before = shown();
        visit(location);
        const std::string opened = shown();
        ASSERT_NE(opened, before) << location->name();
        triggerSend();
        EXPECT_EQ(shown(), opened);
        EXPECT_EQ(sailors(), 45) << location->name();
    }
}

TEST_F(SendWindows, AWindowFollowsTheSailorsAndGivesWayWhenTheShipNoLongerFits) {
    choose("2");
    context().sailorsModel().addSailors(-40);
    const auto wreck = place(ObjectType::SHIPWRECK, "1");
    visit(wreck);
    EXPECT_EQ(stateOf(UIView::SHIPWRECK_SEND_SHIP), "BUY_SAILORS");
    context().sailorsModel().addSailors(3);
    EXPECT_EQ(stateOf(UIView::SHIPWRECK_SEND_SHIP), "default");

    dynamic_cast<WreckAndTreasureModel&>(*wreck).setSailors(99);
    choose("3");
    EXPECT_FALSE(isOpen(UIView::SHIPWRECK_SEND_SHIP));
}

TEST_F(SendWindows, OnlyWhoLeavesToChooseAShipComesBack) {
    for (const bool leavesForShip : {true, false}) {
        visit(place(ObjectType::DEALER, "1"));
        pick("lstMaterials", 0);
        tap(leavesForShip ? "btnSendDisabled" : "btnClose");
        ASSERT_FALSE(isOpen(UIView::DEALER_SEND_SHIP));
        MapScreenUIControl::current()->openFastLocationModel();
        EXPECT_EQ(isOpen(UIView::DEALER_SEND_SHIP), leavesForShip);
        context().ui().hideAll(UIView::DEALER_SEND_SHIP);
    }
}

TEST_F(SendWindows, SailorsAreNotSoldForGemsThatWentWhileThePlayerWasAsked) {
    choose("2");
    context().sailorsModel().addSailors(-45);
    visit(place(ObjectType::SHIPWRECK, "1"));
    tap("btnBuy"), tap("btnBuy");
    context().materialModel().substractGems(635);
    tap("btnOk");
    EXPECT_TRUE(isOpen(UIView::OUT_OF_GEMS));
    EXPECT_TRUE(isOpen(UIView::SHIPWRECK_SEND_SHIP));
    EXPECT_EQ(sailors(), 0);
}

TEST_F(SendWindows, AMarketplaceRemembersItsExchangeAndExplainsALockedOneOnce) {
    context().outpostsModel().confirmOutpost("4");
    const auto market = std::dynamic_pointer_cast<MarketplaceModel>(place(ObjectType::MARKETPLACE, "2"));
    ASSERT_TRUE(market);
    visit(market);
    pick("lstMaterials", 4);
    tap("btnClose");
    visit(market);
    EXPECT_EQ(stateOf(UIView::MARKETPLACE_SEND_SHIP), "INFO");
    EXPECT_EQ(textOf("lblProfitNumber"), "110");

    context().materialModel().removeMaterialPlayer(Material::MECHANICAL_PARTS, 15);
    EXPECT_EQ(stateOf(UIView::MARKETPLACE_SEND_SHIP), "default");
    ASSERT_TRUE(isOpen(UIView::MARKETPLACE_MATERIAL_INFO));
    tap("btnClose");
    context().materialModel().addMaterialPlayer(Material::WOOD, 1);
    EXPECT_FALSE(isOpen(UIView::MARKETPLACE_MATERIAL_INFO));
    pick("lstMaterials", 4);
    ASSERT_TRUE(isOpen(UIView::MARKETPLACE_MATERIAL_INFO));
    tap("btnClose");

    pick("lstMaterials", 0);
    tap("btnInfo");
    EXPECT_TRUE(control("grpInfo")->visible());
    advance(200);
    tap("btnBack");
    EXPECT_FALSE(control("grpInfo")->visible());
    EXPECT_EQ(market->selectedOutput, nullptr);
}

TEST_F(SendWindows, ChestsAreOpenedOneAfterAnotherAndOnlyWhenTheyAreDue) {
    const auto work = context().globalContractorsModel().getContractor("1");
    context().ui().show(UIView::GLOBAL_CONTRACTOR_MILESTONE_REWARD, WindowLayer::POPUP, PlaceData{work});
    EXPECT_FALSE(isOpen(UIView::GLOBAL_CONTRACTOR_MILESTONE_REWARD));
    EXPECT_EQ(work->milestoneConfirmedLevel(), 1);

    context().globalContractorsModel().updateMilestone("1", 160);
    visit(work);
    for (const int confirmed : {2, 3, 4}) {
        tap("btnOk");
        EXPECT_EQ(work->milestoneConfirmedLevel(), confirmed);
    }
    tap("btnOk");
    EXPECT_FALSE(isOpen(UIView::GLOBAL_CONTRACTOR_MILESTONE_REWARD));
    EXPECT_FALSE(isOpen(UIView::GLOBAL_CONTRACTOR_SEND_SHIP));
}

TEST_F(SendWindows, TheNextFriendComesWithTheirOwnFace) {
    const auto wharf = context().socialContracts().getContractor("2");
    context().ui().show(UIView::CM_SOCIAL_CONTRACTOR_SEND_SHIP, WindowLayer::LAST_WORLD_LAYER, PlaceData{wharf});
    advance(100);
    PlayedCity::picture("cmSocialContractorSendShip");
    const auto face = control<Image>("imgFriend")->skin();
    context().socialContracts().updateContract(wharf->uniqueId(), 100);
    EXPECT_EQ(stateOf(UIView::CM_SOCIAL_CONTRACTOR_SEND_SHIP), "CONTRACTOR_COMPLETE");

    context().socialContracts().confirmContract(wharf->uniqueId());
    const auto next = XmlDocument::parse(
        "<c><item><def_id>1</def_id><inst_id>17</inst_id><activate>1</activate><material_id>4</material_id>"
        "<material_koef>1</material_koef><amount>10</amount><sailors>1</sailors><reward_type>xp</reward_type>"
        "<reward_id>0</reward_id><reward_amount>5</reward_amount><friend_id>9002</friend_id>"
        "<friend_first_name>Osei</friend_first_name><friend_fb_game_id>osei</friend_fb_game_id></item></c>",
        "a contract");
    context().socialContracts().addNextContractors(next.root());
    advance(100);
    EXPECT_EQ(textOf("lblName"), "Osei");
    EXPECT_NE(control<Image>("imgFriend")->skin(), face);
}

TEST_F(SendWindows, ATesterWhoLeafsThroughQuestsChangesNone) {
    context().sessionData().setTester(true);
    const auto joris = context().contractorsModel().getContractor("2");
    choose("2");
    visit(joris);
    tap("btnNext");
    EXPECT_EQ(stateOf(UIView::CONTRACTOR_SEND_SHIP), "CONTRACTOR_COMPLETE");
    tap("btnNext");
    EXPECT_EQ(textOf("lblTitle"), "Joris Kiln 1/5");
    triggerSend();
    EXPECT_EQ(sailors(), 45);

    joris->updateProgress(5);
    control<IHaveInteraction>("btnCollect")->onTriggered().dispatch();
    EXPECT_EQ(textOf("lblTitle"), "Joris Kiln 5/5");
    tap("btnPrev");
    tap("btnClose");
    EXPECT_EQ(joris->contractId(), 5);
    EXPECT_FALSE(joris->done());
}

}  // namespace brinvale::send_windows_test
