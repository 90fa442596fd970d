/*
 * Plays the gem shop and its payment windows as a player would, and checks the price, discount and
 * listing rules directly. The fixture enters a veteran's game before each of its tests. Purchases
 * start from the shop window, pass through the store's loading window and end in a result window,
 * with the gem stock compared before and after. Controls are tapped by name or position, and time
 * passes only through advance() and leap(), so each step has to give the windows time to follow.
 */
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/model/material/MaterialModel.h"
#include "client/service/payment/BasePaymentService.h"
#include "client/ui/control/payment/GemShopRules.h"
#include "client/ui/control/pieces/Amounts.h"
#include "game/PlayedGame.h"

namespace brinvale::payment_windows_test {

struct PaymentWindows : testing::Test, PlayedGame {
    PaymentWindows() : PlayedGame("veteran") {}
    void SetUp() override { ASSERT_TRUE(enter()); }

    static double gems() { return stockOf("2"); }
    /// The first card of the shop, as far as the store's question.
    void beginPurchase() {
        context().paymentService().buyGemsWindow();
        advance(100);
        // The card is hit by its position on the screen, so a change of the shop's layout shows up
        // here first, as a failed assertion with the open windows in its message.
        tap(Point{300, 650});
        advance(100);
        ASSERT_TRUE(isOpen(UIView::PURCHASE_LOADING)) << shown();
    }
};

TEST(GemShopRules, PricesAndInvitationsAreExactAtTheirEdges) {
    EXPECT_EQ(discountText(0.7), "-30%");
    EXPECT_EQ(discountText(2.0 / 3), "-33.33%");
    EXPECT_EQ(undiscountedPrice(4.99, 0.5), 9.98);
    // A discount of 0 hands the price back unchanged, where dividing as for 0.5 (4.99 / 0.5 =
    // 9.98) would have no result.
    EXPECT_EQ(undiscountedPrice(4.99, 0), 4.99) << "a product that names no discount";
    // Without the flag the first number must be above 10 and the second at least 30; with it, even
    // 0 and 1 are enough.
    EXPECT_FALSE(isInvitedToPortal(20, 29, false));
    EXPECT_FALSE(isInvitedToPortal(10, 30, false));
    EXPECT_TRUE(isInvitedToPortal(10.01, 30, false));
    EXPECT_TRUE(isInvitedToPortal(0, 1, true));
}

TEST_F(PaymentWindows, ASaleReplacesTheOtherProductsFromItsFirstSecondToItsLast) {
    const auto all = context().definitions().listOf<ProductDefinition>(ObjectType::PRODUCT);
    const std::int64_t start = all.back()->startTime(), end = all.back()->endTime();
    struct {
        std::int64_t now, nextStart;
        const char* first;
    } cases[] = {{start - 1, start, "1"}, {start, 0, "11"}, {end - 1, 0, "11"}, {end, 0, "1"}};
    for (const auto& c : cases) {
        const ProductListing listing(all, {}, c.now);
        // The count stays at six in all cases, so sale products take the place of others and do
        // not join them.
        ASSERT_EQ(listing.products.size(), 6) << c.now - start;
        EXPECT_EQ(listing.products.front()->defId(), c.first) << c.now - start;
        EXPECT_EQ(listing.nextStart, c.nextStart) << c.now - start;
    }
}

TEST_F(PaymentWindows, ThePacksWindowHasAStateForEveryTypeOfPack) {
    const auto view = context().uiFactory().generateView("specialPack");
    for (const auto& pack : context().definitions().listOf<SpecialPackDefinition>(ObjectType::SPECIAL_PACK))
        EXPECT_TRUE(std::ranges::count(view->states(), pack->packType())) << pack->defId();
    // This view was generated outside any window, so nothing but the test disposes it.
    view->dispose();
}

TEST_F(PaymentWindows, APurchaseIsCreditedOnceWhenItsResultIsClosedByARestart) {
    const double before = gems();
    beginPurchase();
    tap("btnPay");
    advance(500);
    EXPECT_TRUE(isOpen(UIView::PAYMENT_CONFIRMATION));
    EXPECT_EQ(gems(), before);
    // Entering again stands for the restart: the result window is still open, and its 80 gems
    // arrive only now.
    ASSERT_TRUE(enter());
    EXPECT_EQ(gems(), before + 80);

    context().paymentService().onPaymentConfirmation("A2");
    ASSERT_TRUE(enter());
    EXPECT_EQ(takeComplaints(), "");
}

TEST_F(PaymentWindows, TheWaitEndsWhenTheServerNeverConfirms) {
    intercept = [](const HttpRequest& request, HttpAnswer answer) {
        // The comma fails the request and yields true, which marks it as answered; other requests
        // yield false and go their usual way.
        return request.url.find("payment_ping") != std::string::npos && (answer.fail("Away"), true);
    };
    beginPurchase();
    tap("btnPay");
    // The bound of 100 leaps turns an endless wait into a failed expectation instead of a hanging
    // test.
    for (int leaps = 0; leaps < 100 && isOpen(UIView::PURCHASE_LOADING); ++leaps) loop().leap(10'000), advance(10'000);
    EXPECT_FALSE(isOpen(UIView::PURCHASE_LOADING));
    EXPECT_FALSE(isOpen(UIView::PRODUCT_PURCHASE));
}

TEST_F(PaymentWindows, ACancelledPackEndsItsNoticeAndCreditsNothing) {
    const double before = gems();
    IPaymentService& payments = context().paymentService();
    payments.onPaymentStarted("A2");
    payments.onPaymentCancelled("P1");
    EXPECT_TRUE(isOpen(UIView::PAYMENT_PROCESS)) << "that was a product";
    payments.onPaymentCancelled("A2");
    EXPECT_FALSE(isOpen(UIView::PAYMENT_PROCESS));
    // One cancellation leaves both result windows open and failed, so each is checked and closed
    // in turn.
    for (const UIView* result : {&UIView::SPECIAL_PACK_PAYMENT_CONFIRMATION, &UIView::PAYMENT_CONFIRMATION}) {
        EXPECT_EQ(context().ui().controllerFor(*result)->view()->currentState(), "FAILED");
        tap("btnOk");
        EXPECT_FALSE(isOpen(*result));
    }
    EXPECT_EQ(gems(), before);

    make<DisabledPaymentService>()->buyGemsWindow();
    EXPECT_TRUE(isOpen(UIView::PAYMENT_DISABLED));
    tap("btnOk");
    EXPECT_FALSE(isOpen(UIView::PAYMENT_DISABLED));
    EXPECT_EQ(takeComplaints(), "");
}

}  // namespace brinvale::payment_windows_test
