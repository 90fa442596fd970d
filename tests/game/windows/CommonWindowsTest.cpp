#include "client/config/ServerError.h"
#include "client/game/definition/PriceDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/model/shop/UpgradeDTOs.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/WindowTable.h"
#include "client/ui/control/behaviour/MaterialToolbar.h"
#include "client/ui/control/behaviour/SendShipTraits.h"
#include "client/ui/control/common/CommonData.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/GemPayment.h"
#include "client/ui/control/pieces/MuseumUpgrade.h"
#include "client/ui/debug/DebugLayer.h"
#include "client/ui/debug/LayerManager.h"
#include "game/PlayedGame.h"
#include "ui/pkg/UIPackage.h"

namespace brinvale::common_windows_test {

struct CommonWindows : testing::Test, PlayedGame {
    void SetUp() override {
        ASSERT_TRUE(enter());
        hud = shown();
    }
    void TearDown() override { EXPECT_EQ(takeComplaints(), ""); }

    /// What is open beside the windows that a run begins with.
    std::string opened() const { return shown().substr(hud.size()); }
    static void setStock(std::string_view material, int amount) {
        LayerManager::layer().testMaterialSet(std::string(material), amount);
    }

    /// A window with controls of these ids, each of the kind that its beginning tells.
    Ref<BaseViewController> windowWith(std::initializer_list<std::string> ids) {
        std::string view = "View\n  Group\n";
        for (const std::string& id : ids) {
            const char* kind = id.starts_with("img")   ? "Image"
                               : id.starts_with("lbl") ? "Label"
                               : id.starts_with("btn") ? "Button"
                                                       : "Group";
            view += std::string("    ") + kind + "\n     id " + id + "\n";
        }
        context().uiFactory().uiPackage()->addModelFile("model/trial.txt", toBytes(view));
        const auto window = make<BaseViewController>();
        window->setView(context().uiFactory().generateView("trial"));
        window->start();
        return window;
    }
    template <class T = IHaveText>
    static Ref<T> part(const Ref<BaseViewController>& window, const char* id) {
        return window->view()->componentsMap()->itemFor<T>(id);
    }

    std::string hud;
};

TEST_F(CommonWindows, EveryControllerFindsItsComponentsInItsView) {
    const auto& table = WindowTable::ofGame();
    ASSERT_FALSE(table.mapping().empty());
    for (const auto& [name, makeController] : table.mapping()) {
        const auto view = context().uiFactory().generateView(name);
        makeController()->setView(view);
        view->dispose();
        EXPECT_EQ(takeComplaints(), "") << name;
    }
    EXPECT_EQ(LayerManager::layer().testAllModels(), "All UIs created and destroyed without problems.");
}

TEST_F(CommonWindows, GemsAreSpentOnlyWhenTheyAreThereAndThePlayerAgrees) {
    struct Buyer : Object {
        void buy() { ++*purchases; }
        int* purchases;
    };
    struct {
        const char* what;
        int gems, gemsAfterQuestion;
        bool asks;
        const char *button, *opened;
        int purchases;
    } cases[] = {
        {"at once", 12, 12, false, nullptr, "", 1},
        {"confirmed", 12, 12, true, "btnOk", "", 1},
        {"declined", 12, 12, true, "btnNo", "", 0},
        {"too few", 9, 9, true, nullptr, "outOfGems ", 0},
        {"spent elsewhere meanwhile", 12, 9, true, "btnOk", "outOfGems ", 0},
    };
    for (const auto& c : cases) {
        int purchases = 0;
        setStock(Material::GEM, c.gems);
        context().gameSettings().setGemConfirmation(c.asks);
        {
            const auto closedMeanwhile = make<Buyer>();
            closedMeanwhile->purchases = &purchases;
            EXPECT_EQ(payWithGems(12, "trial", on<&Buyer::buy>(closedMeanwhile.get())), c.gems >= 12) << c.what;
        }
        setStock(Material::GEM, c.gemsAfterQuestion);
        if (c.button) {
            EXPECT_TRUE(textOf("lblText").find("12") != std::string::npos) << textOf("lblText");
            tap(c.button);
        }
        EXPECT_EQ(purchases, c.purchases) << c.what;
        ASSERT_EQ(opened(), c.opened) << c.what;
        if (!*c.opened) continue;
        EXPECT_EQ(textOf("lblAmount"), "3");
        key(keys::ESCAPE);
    }
}

TEST_F(CommonWindows, TrackingHearsWhatAPlayerWithoutGemsDoes) {
    int reports = 0;
    intercept = [&](const HttpRequest& request, HttpAnswer) {
        return reports += request.url.ends_with("gemPopup"), false;
    };
    for (const char* button : {"btnClose", "btnVisitShop"}) {
        payWithGems(1000, "trial", nullptr);
        tap(button);
        EXPECT_FALSE(context().ui().isAnyShown(UIView::OUT_OF_GEMS));
        EXPECT_EQ(std::exchange(reports, 0), 2) << button;
    }
}

TEST_F(CommonWindows, AnErrorStopsTheGameBehindOneScreenWhoseButtonStartsItAnew) {
    game->showErrorScreenWithData("Oh", "A hint", false);
    game->showErrorScreenWithData("Oh", "Another");
    EXPECT_EQ(opened(), "errorScreen ");
    EXPECT_EQ(textOf("lblText"), "A hint");
    key(keys::ESCAPE);
    tap("btnReload");
    EXPECT_EQ(opened(), "");
    EXPECT_EQ(game->completedRuns(), 1);

    harbour->setFaults(HarbourServer::LATEST_PLAYER, Fault::parse("refuse:1009"));
    context().communicationStack().addTask(Task("heartbeat"), true);
    advance(100);
    EXPECT_EQ(opened(), "errorScreen ");
    EXPECT_EQ(takeComplaints(), "Task collection error.\n");
    tap("btnReload");
    advance(500);
    EXPECT_EQ(game->completedRuns(), 2);
    EXPECT_EQ(opened(), "");
}

TEST_F(CommonWindows, APlayerWhoLeavesIsToldOfWhatTheServerHasNotHeard) {
    bool isAway = true;
    intercept = [&](const HttpRequest&, HttpAnswer answer) { return isAway && (answer.fail("Away"), true); };
    context().communicationStack().addTask(Task("heartbeat"));
    game->start();
    advance(6000);
    EXPECT_EQ(opened(), "connectionInfo ");
    isAway = false;
    tap("btnOk");
    advance(500);
    EXPECT_EQ(game->completedRuns(), 2) << "the restart was only put off";

    isAway = true;
    context().communicationStack().addTask(Task("heartbeat"));
    game->quit();
    advance(6000);
    EXPECT_EQ(opened(), "connectionInfo ");
    EXPECT_FALSE(loop().isQuitting());
    game->quit();
    advance(4000);
    EXPECT_FALSE(loop().isQuitting()) << "the server gets another chance";
    advance(2000);
    EXPECT_TRUE(loop().isQuitting());
}

TEST_F(CommonWindows, TheServerHearsOneOutcomeOfEachRating) {
    struct {
        std::vector<const char*> buttons;
        const char* outcome;
    } cases[] = {
        {{"btnClose"}, "having_fun_remind_later"},
        {{"btnStar3", "btnConfirm"}, "not_having_fun_closed"},
        {{"btnStar4", "btnConfirm"}, "having_fun_rated_at_shop"},
        {{"btnStar1", "btnCancel", "btnCancel"}, "not_having_fun_closed"},
        {{"btnCancel", "btnManual"}, "not_having_fun_manual"},
        {{"btnCancel", "btnContact"}, "not_having_fun_support"},
    };
    std::vector<std::string> heard, expected;
    harbour->onTask = [&](int, const XmlNode& task) {
        if (task.textOf("action") == "rate_box") heard.emplace_back(task.textOf("type"));
    };
    for (const auto& c : cases) {
        context().ui().show(UIView::RATE, WindowLayer::RATE_BOX);
        for (const char* button : c.buttons) tap(button);
        EXPECT_EQ(opened(), "") << c.outcome;
        expected.emplace_back(c.outcome);
    }
    advance(7000);
    EXPECT_EQ(heard, expected);
}

TEST_F(CommonWindows, OneHintASecondIsSeen) {
    std::string seen;
    for (const int pause : {400, 800, 0}) {
        context().ui().show(UIView::TEXT_HINT, WindowLayer::LAST_WORLD_LAYER, TextHintData{{"MUI004"}});
        seen += context().ui().allControllersFor(UIView::TEXT_HINT).back()->view()->root()->visible() ? "y" : "n";
        advance(pause);
    }
    EXPECT_EQ(seen, "yny");
}

TEST_F(CommonWindows, TheHelpDeskOpensOnlyAsAWebPage) {
    for (const char* address : {"mailto:a@sea.test", "file:///etc/passwd", "https://help.test/"}) {
        context().ui().show(UIView::SUPPORT_DIALOG, WindowLayer::WINDOW2, SupportDialogData{address});
        tap("btnOk");
    }
    EXPECT_EQ(openedAddresses, std::vector<std::string>{"https://help.test/"});
    EXPECT_EQ(std::ranges::count(takeComplaints(), '\n'), 2);
}

TEST_F(CommonWindows, APriceShowsWhatIsMissing) {
    const auto window = windowWith({"grpMat1", "imgMat1", "lblMat1", "imgMat2", "lblMat2", "imgMat3", "lblMat3"});
    setStock(Material::WOOD, 1499), setStock(Material::COIN, 20);
    const PriceData price[] = {{"4", 1500}, {"1", 20}};
    EXPECT_FALSE(showPrice(*window->view(), price));
    EXPECT_EQ(part(window, "lblMat1")->text(), "1 500");
    EXPECT_EQ(part(window, "lblMat1")->textColor(), int{Utils::MISSING_MATERIALS_RED});
    EXPECT_FALSE(part<Group>(window, "grpMat1")->enabled());
    EXPECT_EQ(part(window, "lblMat2")->textColor(), int{Utils::MATERIALS_ENOUGH});
    EXPECT_FALSE(part<Image>(window, "imgMat3")->visible());

    EXPECT_TRUE(showPrice(*window->view(), std::span(price).subspan(1)));
    EXPECT_TRUE(part<Group>(window, "grpMat1")->enabled());
    EXPECT_FALSE(part(window, "lblMat2")->visible());
}

TEST_F(CommonWindows, TheMuseumsNextLevelShowsOnlyWhatChanges) {
    const auto window =
        windowWith({"lblLimitLevelNumber", "lblProfitNumber", "lblProfitLevelNumber", "lblProfitDurationNumberAdd"});
    UpgradeMuseumDTO upgrade;
    upgrade.currentSlots = upgrade.newSlots = 4;
    upgrade.currentProfit = 1200, upgrade.newProfit = 2500;
    upgrade.currentTime = 600, upgrade.newTime = 555;
    showMuseumUpgrade(*window->view(), upgrade);
    EXPECT_FALSE(part(window, "lblLimitLevelNumber")->visible());
    EXPECT_EQ(part(window, "lblProfitNumber")->text(), "1 200");
    EXPECT_EQ(part(window, "lblProfitLevelNumber")->text(), "+ 1 300");
    EXPECT_EQ(part(window, "lblProfitDurationNumberAdd")->text(), "-,45s") << "without a text, the values are listed";
}

TEST_F(CommonWindows, RewardsOfEveryKindHaveAPicture) {
    const auto window = windowWith({"imgReward1", "lblReward1", "imgReward2", "lblReward2"});
    RewardRow row;
    for (const RewardRow::Reward& reward : {RewardRow::Reward{ObjectType::MATERIAL, "2", 5},
                                            {ObjectType::XP, "0", 5},
                                            {ObjectType::SAILOR, "0", 5},
                                            {ObjectType::CAPTAIN, "1", 1}}) {
        row.show(*window->view(), {&reward, 1});
        advance(100);
        EXPECT_TRUE(part<Image>(window, "imgReward1")->skin()) << reward.type.toString();
        EXPECT_EQ(part(window, "lblReward1")->text() == "5", reward.amount == 5);
        EXPECT_FALSE(part(window, "lblReward2")->visible());
    }
}

TEST_F(CommonWindows, NumbersFollowTheGameWhileTheirWindowIsOpen) {
    advance(10000);  // no report may be due while the stock differs from the books
    const auto window = windowWith({"lblMatCoin", "lblTime", "btnBuy"});
    const auto booked = static_cast<int>(context().materialModel().getPlayerMaterial(Material::COIN)->amount());
    setStock(Material::COIN, 500);
    window->addTrait(make<MaterialToolbar>());
    int ends = 0;
    const auto countdown = make<Countdown>(part(window, "lblTime"), context().synchronizedTime().timestamp() + 3,
                                           unowned([&] { ++ends; }), Countdown::Style::COLONS);
    const auto coins = part(window, "lblMatCoin");
    EXPECT_EQ(coins->text(), "500");
    EXPECT_EQ(part(window, "lblTime")->text(), "00:00:03");

    setStock(Material::COIN, 900);
    advance(500);
    EXPECT_GT(coins->text(), "500");
    EXPECT_LT(coins->text(), "900");
    setStock(Material::COIN, 1500);
    advance(1500);
    EXPECT_EQ(coins->text(), "1 500");
    EXPECT_EQ(part(window, "lblTime")->text(), "00:00:01");
    setStock(Material::COIN, booked);
    window->stop();
    advance(2000);
    EXPECT_EQ(coins->text(), "1 500");
    EXPECT_EQ(ends, 1);

    std::string reported;
    harbour->onTask = [&](int, const XmlNode& task) {
        if (task.textOf("action") == "open_window_purchase_sailors") reported += task.textOf("amount");
    };
    const auto sailors = window->addTrait(make<OpensBuySailors>());
    for (const int missing : {0, 3, 0, 5}) sailors->setMissingSailors(missing);
    advance(7000);
    EXPECT_EQ(reported, "3");
}

}  // namespace brinvale::common_windows_test
