#include "client/ui/control/tavern/Tavern.h"

#include <gtest/gtest.h>

#include "client/game/enum/SourceType.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/control/pieces/Amounts.h"
#include "game/PlayedGame.h"
#include "ui/lists/ListControl.h"

namespace brinvale::tavern_test {

struct TavernWindow : testing::Test, PlayedGame {
    TavernWindow() : PlayedGame("veteran") {}
    void SetUp() override { ASSERT_TRUE(enter()); }
    void TearDown() override {
        advance(40);  // pictures may still be on their way
        EXPECT_EQ(takeComplaints(), "");
    }

    static VesselsModel& fleet() { return context().vesselsModel(); }
    static double gems() { return stockOf("2"); }
    void open(std::string_view state, const char* shipId = "") {
        context().ui().show(UIView::TAVERN, WindowLayer::WINDOW, TavernData{state, fleet().getShip(shipId)});
        advance(40);
    }
    Ref<NestedView> card(int index) const { return control<ListControl>("lstCaptains")->rendererPool()[index]->view(); }
    void press(int index, std::string_view id) {
        card(index)->componentsMap()->itemFor<IHaveInteraction>(id)->onTriggered().dispatch();
    }
};

TEST_F(TavernWindow, ACaptainHiredForAShipRelievesTheOneOnBoard) {
    open(TavernState::CAPTAINS, "1");
    fleet().addCaptain("9", SourceType::REWARD);
    ASSERT_EQ(fleet().getShip("1")->captain()->objectId(), "1") << "a gift relieves nobody";
    press(1, "btnBuy");
    EXPECT_FALSE(context().ui().isAnyShown(UIView::TAVERN));
    EXPECT_EQ(fleet().getShip("1")->captain()->objectId(), "101");
    EXPECT_FALSE(fleet().getCaptain("1")->assignedToShip());
}

TEST_F(TavernWindow, GemsBuyTheCaptainWhoWasAskedAboutOrNobody) {
    open(TavernState::CAPTAINS);
    const auto asked = fleet().rotatedCaptains()[0];
    const double before = gems();
    press(0, "btnGemBuy");
    control<ICanBeSelected>("btnEvent")->setSelected(true);  // the card goes to another
    tap("btnOk");
    EXPECT_EQ(fleet().getCaptain("100")->defId(), asked->defId());
    EXPECT_EQ(gems(), before - asked->gemPrice());

    control<ICanBeSelected>("btnCaptains")->setSelected(true);
    press(0, "btnGemBuy");
    // The harbour's clock stays behind, so it must hear nothing of the hours to come.
    intercept = [](const HttpRequest& request, HttpAnswer) {
        return request.url.find("synchronize") != std::string::npos;
    };
    while (std::ranges::count(fleet().rotatedCaptains(), asked) > 0) {
        context().synchronizedTime().updateTimestamp(fleet().nextRotationTime() + 1);
        fleet().updateRotatedCaptains();
    }
    tap("btnOk");
    EXPECT_EQ(fleet().captainCount(), 4);
    EXPECT_EQ(gems(), before - asked->gemPrice());
}

TEST_F(TavernWindow, CardsFollowThePurseAndSpendOnlyTheBadgesThatWereSeen) {
    open(TavernState::CAPTAINS);
    const auto priceOf = [](int index) {
        return fleet().rotatedCaptains()[index]->shopPrice(context().playerModel().level()).amount;
    };
    const double purse = std::min(priceOf(1), priceOf(3));
    context().materialModel().addMaterialPlayer("1", purse - stockOf("1"));
    context().materialModel().addMaterialPlayer("2", -630);
    for (const int i : {1, 3})
        EXPECT_EQ(card(i)->currentState(), priceOf(i) <= purse ? "default" : "MATERIAL_NEEDED") << i;
    press(0, "btnGemBuy");
    EXPECT_TRUE(context().ui().isAnyShown(UIView::OUT_OF_GEMS));

    context().ui().hideAll(UIView::TAVERN);
    advance(40);
    EXPECT_FALSE(context().notificationModel().hasNotification(*fleet().rotatedCaptains()[3]));
    EXPECT_TRUE(context().notificationModel().hasNotification(*fleet().rotatedCaptains()[4]));
    open(TavernState::CAPTAINS);
    EXPECT_EQ(control<ListControl>("lstCaptains")->page(), 1);
}

TEST_F(TavernWindow, AShipChoosesAmongItsOwnCaptainAndThoseAshore) {
    const auto idsFor = [](const char* shipId, std::string_view bonus) {
        std::string ids;
        for (const auto& one : filterCaptains(getUsableCaptains(fleet().getMyCaptains(), shipId), bonus))
            ids += one->objectId();
        return ids;
    };
    EXPECT_EQ(idsFor("1", ""), "123");
    EXPECT_EQ(idsFor("2", ""), "23");
    EXPECT_EQ(idsFor("1", CaptainDefinition::CAPACITY_FLAT), "2");

    open(TavernState::CHOOSE_CAPTAIN, "2");
    tap("btnXp");
    EXPECT_EQ(card(0)->currentState(), "MORE_CAPTAINS");
}

TEST_F(TavernWindow, ACardThatKeepsItsCaptainGetsTheButtonsOfTheNewTab) {
    open(TavernState::MY_CAPTAINS);
    const auto first = control<ListControl>("lstCaptains")->rendererPool()[0]->controller();
    const Value captain = first->data();
    ASSERT_EQ(card(0)->currentState(), "READY");
    context().ui().update(UIView::TAVERN, TavernData{TavernState::CHOOSE_CAPTAIN, fleet().getShip("2")});
    advance(40);
    ASSERT_EQ(first->data(), captain);
    EXPECT_EQ(card(0)->currentState(), "USE");
}

TEST_F(TavernWindow, ACaptainAtSeaIsShownOnTheMap) {
    fleet().assignCaptainToShip("3", "2");
    open(TavernState::MY_CAPTAINS);
    press(0, "btnView");
    advance(40);
    EXPECT_FALSE(context().ui().isAnyShown(UIView::TAVERN));
    EXPECT_TRUE(fleet().getShip("3")->isFocusedIn());
}

}  // namespace brinvale::tavern_test
