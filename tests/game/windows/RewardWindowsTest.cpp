/*
 * Checks how rewards are ordered, split, shown and granted, from chests and treasures to ships on
 * offer. The plain rules are tested without a game; the rest runs in a veteran's game, where
 * offers arrive some time after entering and the server answers tasks through the communication
 * stack. Tests that measure stocks or count answers therefore first wait for the offers and then
 * for an empty stack. The stack is emptied once more at the end, before complaints are looked for.
 */
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/ItemsOfferDefinition.h"
#include "client/model/PushItemData.h"
#include "client/model/lost_treasures/LostTreasureModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/offers/OffersModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/ui/control/offers/ItemsOfferOpened.h"
#include "client/ui/control/offers/OffersData.h"
#include "client/ui/control/offers/PossibleRewards.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/rewards/AnimatedReward.h"
#include "client/ui/control/rewards/RewardsData.h"
#include "game/render/PlayedCity.h"

namespace brinvale::reward_windows_test {

TEST(RewardRows, AreSplitThreeToTheFirstListButFourEvenly) {
    // Up to three rewards stay in the first list, four are split in two pairs, and from five on
    // the first list takes three and the second the rest, as 8 gives 3 and 5.
    const std::size_t cases[][2] = {{0, 0}, {1, 0}, {3, 0}, {2, 2}, {3, 2}, {3, 5}};
    for (const auto& [first, second] : cases) {
        const Chests::Rewards rewards(first + second, make<GeneratedRewardData>(ObjectType::MATERIAL, "1", 7));
        const auto lists = AnimatedReward::createAnimatedItemsListSplit(rewards);
        EXPECT_EQ(std::pair(lists[0].size(), lists[1].size()), std::pair(first, second));
    }
}

TEST(RewardRows, MoreGemsLieInLargerHeaps) {
    // Both sides of a limit are tested: 49 still lies in the smallest heap and 50 in the next,
    // 3999 in \"9\" and 4000 in \"10\".
    const std::pair<int, const char*> cases[] = {{1, "5"}, {49, "5"}, {50, "6"}, {399, "7"}, {3999, "9"}, {4000, "10"}};
    for (const auto& [gems, picture] : cases) EXPECT_EQ(gemHeapFor(gems), picture) << gems;
}

struct RewardWindows : testing::Test, PlayedGame {
    RewardWindows() : PlayedGame("veteran") {}
    void TearDown() override {
        settle();
        EXPECT_EQ(takeComplaints(), "");
    }

    void settle() {
        // Gives up after 100 rounds, and the expectation below then reports a stack that never
        // empties.
        for (int i = 0; i < 100 && !context().communicationStack().stackEmpty(); ++i) advance(100);
        EXPECT_TRUE(context().communicationStack().stackEmpty());
    }
    void enterAndWaitForOffers() {
        ASSERT_TRUE(enter());
        // Only the chest's cargo is waited for. The ship that brings it has to be on offer
        // already, since offered() throws when it finds none.
        for (int i = 0; i < 30 && !chest(); ++i) advance(1000);
        ASSERT_TRUE(chest());
    }
    template <class Data>
    void open(const UIView& id, Data data) {
        context().ui().show(id, WindowLayer::WINDOW, data);
        advance(100);
    }

    static Ref<ShipModel> offered(std::string_view source) {
        for (const auto& ship : context().offersModel().getShips())
            if (ship->sourceType() == source) return ship;
        throw Error("There is no such offer");
    }
    static Ref<ItemsOfferCargoModel> chest() {
        return context().offersModel().getCargoByObjectId(offered("items_offer")->objectId());
    }
};

TEST_F(RewardWindows, AChestListsGemsFirstAndExperienceLast) {
    enterAndWaitForOffers();
    std::vector<ItemsOfferRewardDefinition> lines;
    const auto add = [&](const char* type, const char* id, int order, int amount) {
        // Starts from a copy of a real reward, so that the fields not set here hold sensible
        // values.
        auto& line = lines.emplace_back(chest()->definition().rewards().front());
        line.type = type, line.defId = id, line.orderId = order, line.amount = amount;
    };
    // The amounts tell the expected places, the gems (material 2) leading with 500 and 100, then 5
    // for the ship down to 1 for experience. Experience ends last although its order is 1, so the
    // type outweighs the order.
    add("xp", "0", 1, 1), add("material", "4", 5, 2), add("sailor", "0", 1, 3), add("captain", "6", 1, 4);
    add("material", "2", 2, 100), add("ship", "32", 1, 5), add("material", "2", 2, 500);
    std::vector<int> amounts;
    for (const auto& reward : sortByType(lines)) amounts.push_back(reward->amount());
    EXPECT_EQ(amounts, (std::vector{500, 100, 5, 4, 3, 2, 1}));
}

TEST_F(RewardWindows, TheWideChestWindowStepsAsideForTheSpoiler) {
    enterAndWaitForOffers();
    open(UIView::ITEMS_OFFER, OfferChestData{chest()});
    // The root is kept because the window is only hidden under the spoiler, not closed, and has to
    // come back when the spoiler closes.
    const auto offer = context().ui().controllerFor(UIView::ITEMS_OFFER)->view()->root();
    EXPECT_TRUE(control<IHaveText>("lblCountdown")->text().starts_with("Leaves in 11:59:"));
    PlayedCity::picture("itemsOffer");

    open(UIView::ITEMS_OFFER_SPOILER, OfferChestData{chest()});
    PlayedCity::picture("itemsOfferSpoiler");
    EXPECT_FALSE(offer->visible());
    EXPECT_FALSE(control("btnPrev")->visible());
    tap("btnNext");
    // The button changes when the page has moved, and the second page is the last one.
    advance(1000);
    EXPECT_TRUE(control("btnPrev")->visible());
    EXPECT_FALSE(control("btnNext")->visible());
    tap("btnClose");
    EXPECT_TRUE(offer->visible());
}

TEST_F(RewardWindows, AnOpeningIsGrantedWithItsOwnAnswerAndOnlyOnce) {
    enterAndWaitForOffers();
    // Answers to earlier tasks would be counted too, so the stack has to be empty before the
    // listener is added.
    settle();
    CommunicationStack& stack = context().communicationStack();
    std::vector<double> lanternsAtAnswers;
    stack.addEventListener(CommunicationStackEvent::RESPONSE_RECIEVED,
                           on(game.get(), "count", [&] { lanternsAtAnswers.push_back(stockOf("18")); }));
    // One heartbeat is queued before the opening and one is sent after it. The stock must be 0 at
    // the first answer, 5 at the opening's own and still 5 at the last, so it is granted neither
    // early nor twice.
    stack.addTask(Task("heartbeat"), true);
    make<ChestOpening>(*chest());
    settle();
    stack.addTask(Task("heartbeat"), true);
    settle();
    // The listener is known by its owner and name, so an empty function is enough to remove it.
    stack.removeEventListener(CommunicationStackEvent::RESPONSE_RECIEVED, on(game.get(), "count", [] {}));
    // Cuts off later answers. Were there fewer than three, the zeros filled in would fail the
    // comparison.
    lanternsAtAnswers.resize(3);
    EXPECT_EQ(lanternsAtAnswers, (std::vector<double>{0, 5, 5}));
}

TEST_F(RewardWindows, WithNothingToGiveAWindowClosesAndClaimsNothing) {
    ASSERT_TRUE(enter());
    settle();
    const auto kind = context().definitions().listOf<LostTreasureDefinition>(ObjectType::LOST_TREASURE).front();
    // As many chests are given as opened as this kind has, so none is left to claim.
    const auto emptied = make<LostTreasureModel>(kind, Vector2D(), 1, int(kind->chests().size()));
    open(UIView::LOST_TREASURE_OPENED, LostTreasureData{emptied});
    open(UIView::PUSH_ITEM, PushItemsData{});
    EXPECT_FALSE(isOpen(UIView::LOST_TREASURE_OPENED) || isOpen(UIView::PUSH_ITEM)) << shown();
    EXPECT_TRUE(context().communicationStack().stackEmpty());
}

TEST_F(RewardWindows, AnOfferedShipIsSoldOnlyToWhoCanPayAndMayHaveIt) {
    enterAndWaitForOffers();
    settle();
    open(UIView::SHIPS_OFFER, OfferShipData{offered("merchant_offer")});
    const double wood = stockOf("4");
    // The method adds a difference, so 259 - wood brings the stock to exactly 259, which is not
    // enough for the ship; the opposite difference later restores it.
    context().materialModel().addMaterialPlayer("4", 259 - wood);
    EXPECT_EQ(stateOf(UIView::SHIPS_OFFER), "MATERIAL_NEEDED");
    tap("btnBuy");
    EXPECT_EQ(stockOf("4"), 259);
    context().materialModel().addMaterialPlayer("4", wood - 259);
    EXPECT_EQ(stateOf(UIView::SHIPS_OFFER), "default");

    // The state is checked before each ship is added. A ship from the shop leaves the offer open,
    // and only the one with the offer's own source reaches the limit, so the order of the two
    // matters.
    for (const char* source : {"shop", "merchant_offer"}) {
        EXPECT_EQ(stateOf(UIView::SHIPS_OFFER), "default");
        context().vesselsModel().addShip("30", source);
        context().ui().update(UIView::SHIPS_OFFER, OfferShipData{offered("merchant_offer")});
    }
    EXPECT_EQ(stateOf(UIView::SHIPS_OFFER), "MAXIMUM_COUNT_BUILD");
}

}  // namespace brinvale::reward_windows_test
