#include "DeviceRun.h"
#include "billing/connection/Connection.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/model/events/EventsModel.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/service/payment/Currencies.h"
#include "client/service/payment/MobilePaymentService.h"
#include "client/service/payment/PaymentPing.h"
#include "client/service/screens/IWindows.h"
#include "client/service/screens/UIView.h"

namespace brinvale::paymentTest {

const std::string ACCEPTED = R"({"status":true})";
const std::string REFUSED = R"({"status":false,"error":{"message":"closed","code":7}})";

struct OpenedWindows : Object, IWindows, scripted::Notes {
    void open(const UIView& id, int layer, const Value& data) override {
        const auto* result = unboxed<PaymentConfirmationData>(data);
        note(std::string(id.modelName()) + "@" + toText(layer) +
             (!result ? "" : " " + result->defId + (result->success ? " yes" : " no")));
    }
    void openLazily(const UIView&, int, const Value&) override {}
    bool passData(const UIView&, const Value&) override { return false; }
    void hideAll(const UIView&) override {}
    bool isAnyShown(const UIView&) const override { return false; }
    int countShownViews(int, int) const override { return 0; }
    bool hitTest(double, double) const override { return false; }
};

class Payment : public DeviceRun {
protected:
    Payment() {
        scripted::becomePhone("Android");
        store = scripted::plugIn<StoreExtension, scripted::Store>();
        beginRun();
        const auto sold = [](const std::string& id, const std::string& storeId, const std::string& price) {
            return "<item><def_id>" + id + "</def_id><google_inapp_id>" + storeId +
                   "</google_inapp_id><req_level>9</req_level><prices><price><currency>USD</currency><amount>" + price +
                   "</amount></price></prices></item>";
        };
        define(ObjectType::PRODUCT,
               sold("5", "heap", "0.99") + sold("6", "chest", "4.99") + sold("7", "heap", "0.99") + sold("8", "", "1"));
        define(ObjectType::SPECIAL_PACK, sold("3", "pack", "9.99"));
        GameContext::setValue(windows);
        GameContext::setValue(make<EventsModel>());
        GameContext::setValue(make<SpecialPackModel>());
        context().specialPack().read(xml(""));
        pay(make<MobilePaymentService>());
    }

    void pay(const Ref<BasePaymentService>& service) {
        GameContext::setValue(service);
        for (const auto type : {PaymentServiceEvent::PAYMENT_CONFIRMATION, PaymentServiceEvent::PAYMENT_CANCELLED,
                                PaymentServiceEvent::PAYMENT_FAILD})
            service->addEventListener(type, unowned([this](const Event& event) {
                                          const auto& told = dynamic_cast<const PaymentServiceEvent&>(event);
                                          windows->note(event.type.substr(event.type.rfind('_') + 1) + " " +
                                                        std::string(told.paymentType) + told.defId);
                                      }));
    }

    static MobilePaymentService& payments() { return dynamic_cast<MobilePaymentService&>(context().paymentService()); }
    static void buy(const char* id) {
        context().paymentService().buyProduct(
            *context().definitions().getDefinition<ProductDefinition>(ObjectType::PRODUCT, id));
    }
    static StorePurchase paid(const std::string& storeId, const std::string& receipt = "receipt") {
        return {storeId, GoogleTransactionData(receipt, "signed")};
    }

    void openStore() {
        payments().userDataReady();
        store->onInitialized.dispatch();
        store->onProductsLoaded.dispatch({{"heap", 0.99, "0,99 €", "EUR"}, {"chest", 4.49, "4,49 €", "EUR"}}, {"pack"});
        EXPECT_EQ(store->take(), "initialize; products heap,chest,pack; restore; restore");
    }

    /// As far as the ping.
    void payFor(const char* product, const StorePurchase& receipt) {
        buy(product);
        last().replyPlain(ACCEPTED);
        store->onPurchased.dispatch();
        store->onPurchasesRetrieved.dispatch({receipt});
        last().replyPlain(ACCEPTED);
        store->onConsumed.dispatch(receipt);
    }

    Ref<scripted::Store> store;
    Ref<OpenedWindows> windows = make<OpenedWindows>();
};

TEST_F(Payment, APurchaseIsAnnouncedPaidVerifiedConsumedAndThenConfirmed) {
    const auto attribution = scripted::plugIn<AttributionExtension, scripted::Attribution>();
    openStore();
    EXPECT_EQ(payments().getProductInfo("chest")->formattedPrice, "4,49 €");
    buy("6");
    EXPECT_EQ(
        last().body,
        R"({"store_id":"chest","amount":"4.49","currency":"EUR","reference_id":"P6","message_type":"create","player_id":"7","payment_system":"GP"})");
    EXPECT_EQ(store->take(), "");
    last().replyPlain(ACCEPTED);
    store->onPurchased.dispatch();
    EXPECT_EQ(store->take(), "buy chest; restore");

    store->onPurchasesRetrieved.dispatch({paid("chest")});
    store->onPurchasesRetrieved.dispatch({paid("chest")});
    EXPECT_EQ(
        last().body,
        R"({"store_id":"chest","amount":"4.49","currency":"EUR","data":{"original_data":"receipt","signature":"signed"},"message_type":"verify","player_id":"7","payment_system":"GP"})");
    last().replyPlain(ACCEPTED);
    EXPECT_EQ(store->take(), "consume chest");
    store->onConsumed.dispatch(paid("chest"));
    EXPECT_EQ(last().action, "ajax.payment_ping&pid=7&session_id=session-7&pending_payments=P6");
    EXPECT_EQ(windows->take(), "");

    last().replyPlain(R"({"confirmed":"P6"})");
    machine.advance(60'000);
    EXPECT_EQ(requests.size(), 3U);
    EXPECT_EQ(windows->take(), "paymentConfirmation@20 6 yes; CONFIRMATION product6");
    EXPECT_EQ(context().playerModel().revenue(), 4.99);
    EXPECT_TRUE(attribution->take().ends_with(
        R"(af_revenue {"af_revenue":4.99,"af_content_id":"chest","af_content_type":"Gem","af_currency":"USD"})"));
}

TEST_F(Payment, APurchaseThatNeverReachesTheStoreIsCancelledAfterTheCallHasReturned) {
    const auto expectCancelled = [&](const char* why) {
        EXPECT_EQ(windows->take(), "paymentConfirmation@20 6 no; CANCELLED product6") << why;
        EXPECT_EQ(store->take(), "") << why;
    };
    buy("6");
    EXPECT_EQ(windows->take(), "");
    machine.advance(0);
    expectCancelled("the store hasn't named a price");

    openStore();
    for (const std::string& reply : {REFUSED, std::string("<html>"), std::string(R"({"status":false})")}) {
        buy("6");
        last().replyPlain(reply);
        expectCancelled(reply.c_str());
    }
    buy("6");
    machine.advance(60'000);
    expectCancelled("silence");

    appConfig().AMAZON = true;
    pay(make<MobilePaymentService>());
    EXPECT_EQ(store->take(), "close");
    buy("6");
    machine.advance(0);
    expectCancelled("no store");
}

TEST_F(Payment, MoneyThatIsPaidIsNeverCalledCancelledAndIsTriedAgainWithGrowingPauses) {
    openStore();
    store->onPurchaseFailed.dispatch(std::nullopt);
    store->onPurchaseFailed.dispatch(std::nullopt);
    machine.advance(20'000);
    EXPECT_EQ(windows->take() + " | " + store->take(), "FAILD ; FAILD  | restore");

    for (const int pause : {5, 10, 20}) {
        store->onPurchasesRetrieved.dispatch({paid("chest")});
        last().replyPlain(REFUSED);
        EXPECT_EQ(windows->take(), "FAILD ");
        machine.advance(pause * 1000 - 1100);
        EXPECT_EQ(store->take(), "");
        machine.advance(2200);
        EXPECT_EQ(store->take(), "restore");
    }
}

TEST_F(Payment, AFailedConsumeStopsWaitingForItsOwnProductOnly) {
    openStore();
    for (const char* id : {"6", "5"}) {
        buy(id);
        last().replyPlain(ACCEPTED);
    }
    store->onConsumeFailed.dispatch(paid("chest"), "busy");
    store->onConsumed.dispatch(paid("heap"));
    EXPECT_TRUE(last().action.ends_with("pending_payments=P5")) << last().action;
}

TEST_F(Payment, PurchasesOfProductsThatWereNotFetchedShareOneFetch) {
    openStore();
    store->onPurchasesRetrieved.dispatch({paid("old", "first"), paid("old", "second"), paid("gone", "third")});
    machine.advance(1);
    EXPECT_EQ(store->take(), "products old,gone");
    store->onProductsLoaded.dispatch({{"old", 1, "$1", "USD"}}, {"gone"});
    for (const char* receipt : {"second", "first"}) {
        EXPECT_NE(last().body.find(receipt), std::string::npos);
        last().replyPlain(ACCEPTED);
    }
    EXPECT_EQ(requests.size(), 2U);
    EXPECT_EQ(store->take(), "consume old; consume old");
}

TEST_F(Payment, AMessageThatHangsHoldsUpTheNextForAMinute) {
    const auto connection = make<Connection>("https://harbour.test/?a=mobile.payment", Json().set("who", "all"));
    follow(connection->sendMessage("first", {}));
    connection->sendMessage("second", Json().set("who", "me"));
    machine.advance(59'999);
    EXPECT_EQ(requests.size(), 1U);
    machine.advance(1);
    EXPECT_EQ(outcome, "2032 Timeout.");
    EXPECT_EQ(last().body, R"({"who":"me","message_type":"second"})");
}

TEST_F(Payment, ThePingAsksSixtyNineTimesAndThenRests) {
    const auto ping = make<PaymentPing>();
    ping->isLate.add(unowned([&] { outcome += toText(machine.clock().millis()); }));
    for (const char* id : {"P12", "A3", "P12"}) ping->addPending({id});
    ping->ping();
    ping->ping();
    last().replyPlain("not JSON");
    machine.advance(1'000'000);

    ASSERT_EQ(requests.size(), 69U);
    EXPECT_TRUE(last().action.ends_with("pending_payments=P12,A3"));
    for (const auto& [index, second] :
         {std::pair(0, 0), {6, 60}, {7, 70}, {8, 74}, {37, 190}, {38, 194}, {39, 204}, {68, 494}})
        EXPECT_EQ(requests[index].time, second * 1000) << index;
    EXPECT_EQ(logged->warningsWith("Ping failed: "), 69);
    EXPECT_EQ(outcome, "70000") << "nobody waits longer";
}

TEST_F(Payment, EachPaymentIsConfirmedOnceByARequestThatLeftAfterIt) {
    const auto ping = make<PaymentPing>();
    ping->received.add(unowned([&](const PaymentPing::ProductIds& confirmed, const PaymentPing::ProductIds& failed) {
        for (const std::string& id : confirmed) outcome += "+" + id;
        for (const std::string& id : failed) outcome += "-" + id;
    }));
    const auto pay = [&](const PaymentPing::ProductIds& oneOf) {
        ping->addPending(oneOf);
        ping->ping(true);
        machine.advance(0);
        return requests.size() - 1;
    };
    const auto expectTold = [&](std::size_t request, const char* reply, const char* told) {
        requests[request].replyPlain(reply);
        EXPECT_EQ(std::exchange(outcome, ""), told) << request << " " << reply;
    };
    const auto first = pay({"P1"}), second = pay({"P1"}), third = pay({"P1", "P2"});
    expectTold(first, R"({"confirmed":"P1,P9"})", "+P1");
    expectTold(third, R"({"confirmed":"P1"})", "+P1+P1");
    expectTold(second, R"({"confirmed":"P1"})", "");

    // An earlier run's payment, whose goods the login has brought, and another for the same.
    expectTold(pay({"P1"}), R"({"confirmed":""})", "");
    expectTold(pay({"P1"}), R"({"confirmed":"P1","failed":"A3"})", "+P1-A3");
    const auto asked = requests.size();
    machine.advance(60'000);
    EXPECT_EQ(requests.size(), asked);
}

TEST_F(Payment, APurchaseThatIsCalledOffIsNeitherAskedAboutNorEndsTheNext) {
    openStore();
    buy("5");
    last().replyPlain(ACCEPTED);
    store->onPurchaseFailed.dispatch(std::nullopt);
    payFor("6", paid("chest"));
    EXPECT_TRUE(last().action.ends_with("pending_payments=P6"));
    EXPECT_EQ(windows->take(), "FAILD ");

    buy("7");
    last().replyPlain(ACCEPTED);
    machine.advance(80'000);
    EXPECT_EQ(windows->take(), "") << "the player is in the store";
    store->onPurchased.dispatch();
    store->onPurchasesRetrieved.dispatch({paid("heap", "second")});
    last().replyPlain(ACCEPTED);
    store->onConsumed.dispatch(paid("heap", "second"));
    last().replyPlain(R"({"confirmed":"P6,P7"})");
    EXPECT_EQ(
        windows->take(),
        "paymentConfirmation@20 6 yes; CONFIRMATION product6; paymentConfirmation@20 7 yes; CONFIRMATION product7");
}

TEST_F(Payment, WhenTheServerIsAwayTheWaitEndsAndTheGoodsComeOnceItIsBack) {
    openStore();
    payFor("6", paid("chest"));
    int waited = 0;
    for (int seconds = 0; seconds < 600; ++seconds) {
        if (const Request ping = last(); ping.action.starts_with("ajax")) ping.answer.fail("gone");
        machine.advance(1000);
        waited += windows->asked.empty();
    }
    EXPECT_EQ(windows->take(), "FAILD ");
    EXPECT_TRUE(waited > 60 && waited < 90) << waited;
    context().communicationStack().dispatchEvent(CommunicationStackEvent(CommunicationStackEvent::RESPONSE_PARSED));
    last().replyPlain(R"({"confirmed":"P6"})");
    EXPECT_EQ(windows->take(), "paymentConfirmation@20 6 yes; CONFIRMATION product6");
}

TEST_F(Payment, WhatAnotherPlayerOfTheDeviceHasPaidIsSettledAndWaitsForNothing) {
    openStore();
    StorePurchase theirs = paid("chest");
    theirs.playerId = "8";
    store->onPurchasesRetrieved.dispatch({theirs});
    last().replyPlain(ACCEPTED);
    EXPECT_EQ(store->take(), "consume chest");
    store->onConsumed.dispatch(theirs);
    EXPECT_FALSE(last().action.starts_with("ajax")) << last().action;
}

TEST_F(Payment, ResultsOpenTheirWindowsAndOnlyConfirmationsAreRevenue) {
    pay(make<DisabledPaymentService>());
    IPaymentService& service = context().paymentService();
    service.buyGemsWindow();
    buy("5");
    EXPECT_EQ(windows->take(), "paymentDisabled@13; paymentDisabled@13");

    service.onPaymentStarted("A7");
    service.onPaymentConfirmation("A3");
    EXPECT_EQ(windows->take(), "paymentProcess@20; CONFIRMATION pack3") << "another pack is being paid";
    service.onPaymentCancelled("A7");
    service.onPaymentConfirmation("A3");
    EXPECT_EQ(
        windows->take(),
        "specialPaymentConfirmation@20 7 no; CANCELLED pack7; specialPaymentConfirmation@20 3 yes; CONFIRMATION pack3");
    service.onPaymentConfirmation("X9");
    EXPECT_EQ(windows->take(), "CONFIRMATION product");
    EXPECT_EQ(context().playerModel().revenue(), 19.98);
    EXPECT_EQ(logged->warningsWith("Unexpected special pack"), 1);
}

TEST_F(Payment, PricesAreToldInThePlayersCurrencyWhereItsRateIsKnown) {
    const std::vector<ProductPriceDefinition> prices{{"EUR", 3}, {"USD", 4.99}};
    EXPECT_EQ(payments().getPlayerPrice(prices)->amount, 4.99);
    EXPECT_EQ(payments().getPlayerPrice({{"EUR", 3}}), nullptr);
    EXPECT_EQ(payments().getPriceString(4.99, "USD") + ", " + payments().getPriceString(3, "EUR"), "USD 4.99, EUR 3");

    ::setenv("LC_ALL", "de_DE.UTF-8", 1);
    payments().setPlayerCurrency("EUR");
    EXPECT_EQ(payments().getPlayerPrice(prices)->amount, 3);
    EXPECT_EQ(payments().getPriceString(1200.06, "USD"), "1.068,05 EUR");
    ::setenv("LC_ALL", "C", 1);
    payments().setPlayerCurrency("CZK");
    EXPECT_EQ(payments().getPriceString(4.99, "USD"), "USD 4.99");
    ::unsetenv("LC_ALL");
    EXPECT_EQ(getISOCurrencySymbol("CZK") + getISOCurrencySymbol("NZD") + getISOCurrencySymbol("D A"), "Kč$D A");
}

}  // namespace brinvale::paymentTest
