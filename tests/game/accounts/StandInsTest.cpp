#include <gtest/gtest.h>

#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/video_rewards/VideoRewardsModel.h"
#include "client/service/payment/IPaymentService.h"
#include "client/service/video_rewards/IVideoRewardsService.h"
#include "game/PlayedGame.h"
#include "platform/Json.h"

namespace brinvale::standInsTest {

constexpr double HANDFUL = 80;  // gems

class StandIns : public testing::Test, public PlayedGame {
protected:
    StandIns() : PlayedGame("veteran") {}

    /// Begins a run, and gives the gems that its login brings.
    double begin() {
        // The listeners come after the login, so a confirmation during it is not heard and shows
        // only in the amount returned.
        EXPECT_TRUE(enter());
        IPaymentService& payments = context().paymentService();
        payments.addEventListener(PaymentServiceEvent::PAYMENT_CONFIRMATION,
                                  unowned([this] { heard += "confirmed "; }));
        payments.addEventListener(PaymentServiceEvent::PAYMENT_FAILD, unowned([this] { heard += "failed "; }));
        return context().materialModel().getPlayerMaterial("2")->amount();
    }
    // Leaves the store's question open; the caller has to pay or cancel.
    void buyHandful() {
        context().paymentService().buyProduct(
            *context().definitions().getDefinition<ProductDefinition>(ObjectType::PRODUCT, "1"));
        advance(100);
    }

    std::string heard;
};

TEST_F(StandIns, TheStoreAsksAndAPlayerWhoBacksOutPaysNothing) {
    const double before = begin();
    buyHandful();
    EXPECT_EQ(control<IHaveText>("lblProduct")->text(), "Handful of gems");
    tap("btnCancel");
    EXPECT_EQ(heard, "failed ");
    EXPECT_EQ(begin(), before);
    EXPECT_EQ(takeComplaints(), "");
}

TEST_F(StandIns, APurchaseIsCreditedOnceWhereverTheGameIsKilled) {
    // Where the purchase breaks off before the next begin() starts the game again.
    enum Moment { NEVER, BEFORE_THE_STORE_ANSWERS, BEFORE_VERIFY, BETWEEN_VERIFY_AND_CONSUME, BEFORE_THE_PING_ANSWERS };
    for (const Moment killed :
         {NEVER, BEFORE_THE_STORE_ANSWERS, BEFORE_VERIFY, BETWEEN_VERIFY_AND_CONSUME, BEFORE_THE_PING_ANSWERS}) {
        SCOPED_TRACE(killed);
        // Nobody taps "btnPay" in that case, so nothing may be credited.
        const double before = begin(), bought = killed == BEFORE_THE_STORE_ANSWERS ? 0 : HANDFUL;
        // Taking a request without answering it leaves the game waiting, as if it had been killed
        // there. Between verify and consume the harbour does handle the request, and just its
        // reply is lost.
        intercept = [&](const HttpRequest& request, HttpAnswer) {
            if (request.url.find("payment_ping") != std::string::npos) return killed == BEFORE_THE_PING_ANSWERS;
            if (tryParseJson(asText(request.body))["message_type"].asText() != "verify") return false;
            if (killed == BETWEEN_VERIFY_AND_CONSUME) harbour->answer(request);
            return killed == BEFORE_VERIFY || killed == BETWEEN_VERIFY_AND_CONSUME;
        };
        buyHandful();
        if (bought) tap("btnPay");
        advance(100);
        EXPECT_EQ(std::exchange(heard, ""), killed == NEVER ? "confirmed " : "");

        // The player gets what the login brings, and a handful for every confirmation.
        intercept = [&](const HttpRequest& request, HttpAnswer answer) {
            if (request.url.find("payment_ping") == std::string::npos) return false;
            // Late enough for the test to listen.
            HarbourTransport(harbour, [](const HttpRequest&) {
                return Fault{.replyDelay = 300};
            }).send(request, answer);
            return true;
        };
        const double atLogin = begin();
        // Outlasts the 300 ms by which the ping's reply is held back.
        advance(400);
        EXPECT_EQ(std::exchange(heard, ""), killed == BEFORE_VERIFY ? "confirmed " : "");
        // If the harbour never saw the verify, the login brings the old amount and the
        // confirmation adds 80. In the other cases the login already holds all that was bought.
        EXPECT_EQ(atLogin + (killed == BEFORE_VERIFY ? HANDFUL : 0), before + bought);
        EXPECT_TRUE(records("play_money_store").entries().empty());
        // One more restart must not credit the purchase again.
        EXPECT_EQ(begin(), before + bought);
    }
    EXPECT_EQ(takeComplaints(), "");
}

TEST_F(StandIns, TheVideoRewardsThreeSecondsInTheForeground) {
    begin();
    IVideoRewardsService& videos = context().videoService();
    ASSERT_TRUE(videos.isAvailable("wreck_reward"));
    const auto play = [&] {
        videos.play({"wreck_reward", "1", "1", 1},
                    unowned([&](bool earned) { heard += earned ? "earned " : "nothing "; }));
    };
    play();
    tap("btnClose");
    // The full time after closing brings no late reward.
    advance(3000);
    EXPECT_EQ(std::exchange(heard, ""), "nothing ");

    play();
    // 2800 ms in front, 1000 away and 300 in front make 3100 that count. After 3800 ms in all
    // nothing is earned yet, since the time away is left out.
    advance(2800);
    window->setActive(false);
    advance(1000);
    EXPECT_EQ(heard, "");
    window->setActive(true);
    advance(300);
    EXPECT_EQ(heard, "earned ");
    EXPECT_TRUE(OuterUIScreen::shown().empty());
}

}  // namespace brinvale::standInsTest
