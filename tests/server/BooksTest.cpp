#include <sys/syscall.h>
#include <unistd.h>

#include <fstream>

#include "Caller.h"
#include "HeadlessPlayer.h"
#include "base/ProcessState.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "platform/Json.h"
#include "server/books/Books.h"
#include "server/ledger/CityBookings.h"
#include "server/ledger/Ledger.h"

namespace brinvale::books_test {

int timesWaitedForDisk = 0;

/// In place of the system's own, for SQLite, too.
extern "C" int fdatasync(int file) {
    ++timesWaitedForDisk;
    return static_cast<int>(::syscall(SYS_fdatasync, file));
}

struct HarbourBooks : testing::Test {
    HarbourBooks() {
        useTestKeys();
        open();
        molly.login("guest", "Molly's tablet");
    }
    ~HarbourBooks() override {
        harbour = nullptr;
        ProcessState::reset();
    }

    std::unique_ptr<HarbourServer> another() {
        return std::make_unique<HarbourServer>(HarbourServer::Settings{
            .content = DEMO_CONTENT, .home = home, .unixSeconds = [this] { return static_cast<double>(now); }});
    }
    void open() {
        harbour = nullptr;
        harbour = another();
    }
    Caller caller() {
        return {[this](const HttpRequest& request) { return harbour->answer(request); }};
    }
    std::string task(std::string_view words) const { return Caller::task(words, now); }
    double stockAtNextLogin(std::string_view id) {
        molly.login("login_token", molly.token);
        return molly.stock(id);
    }
    std::string file() const {
        std::ifstream stream(home / Books::FILE_NAME, std::ios::binary);
        return {std::istreambuf_iterator<char>(stream), {}};
    }
    XmlDocument connect(const Caller& who, const std::string& how, const std::string& email,
                        const std::string& password) {
        return who.call("mobile.connect", {{"pid", who.pid},
                                           {"session_id", who.session},
                                           {"login_token", who.token},
                                           {"connect_type", "connect-with-" + how},
                                           {"identity", email},
                                           {"credentials", password}});
    }

    /// Connects the guest to an address that has a game already, and settles which of the two to keep. Tells the token.
    /// The choice may be sent again, but not changed.
    std::string choose(const Caller& guest, const std::string& email, const std::string& password, bool keepsDevice) {
        const XmlDocument conflict = connect(guest, "email", email, password);
        EXPECT_EQ(conflict.root().textOf("status"), "conflict");
        const XmlNode connected = conflict.child("connected_player");
        const std::string token(connected.textOf("login_token"));
        for (const bool selected : {keepsDevice, keepsDevice, !keepsDevice})
            EXPECT_EQ(
                Caller::codeOf(guest.call("mobile.choose", {{"actual_pid", guest.pid},
                                                            {"actual_session_id", guest.session},
                                                            {"actual_login_token", guest.token},
                                                            {"connected_pid", std::string(connected.textOf("pid"))},
                                                            {"connected_login_token", token},
                                                            {"actual_selected", selected ? "1" : "0"}})),
                selected == keepsDevice ? 0 : 1008);
        return token;
    }

    TestPlatform machine;
    std::filesystem::path home = machine.files().storage().locate("harbour");
    std::int64_t now = 1'800'000'000;
    std::unique_ptr<HarbourServer> harbour;
    Caller molly = caller();
};

TEST_F(HarbourBooks, ACollectionOutlivesTheServerAndCountsOnce) {
    const double wood = molly.stock("4");
    harbour->push(1, "<sync_interval>9</sync_interval>");
    const std::string tasks = task("remove_material def_id=4 amount=7");
    const std::string pushed = molly.synchronize(tasks).child("push").write();
    EXPECT_NE(pushed.find("<sync_interval>9<"), std::string::npos);
    open();
    now += 40;
    const XmlDocument again = molly.synchronize(tasks, 1);
    EXPECT_EQ(again.child("push").write(), pushed);
    EXPECT_EQ(again.root().textOf("time"), toText(now));
    EXPECT_EQ(stockAtNextLogin("4"), wood - 7);
    EXPECT_FALSE(molly.game.child("harbour")) << "the private element stays in the harbour";
    EXPECT_EQ(molly.game.root().textOf("last_regen"), toText(now - 40));
}

TEST_F(HarbourBooks, ARefusalSaysWhichTaskAndWhyAndNothingOfItsCollectionCounts) {
    const double wood = molly.stock("4");
    const std::string good = task("remove_material def_id=4 amount=1");
    std::string fifty;
    while (fifty.size() < 50 * good.size()) fifty += good;
    const struct {
        std::string tasks;
        int number, code;
        const char* why;
    } cases[] = {
        {task("walk_the_plank"), 1, 2100, "Task 2 (walk_the_plank): this harbour knows no such action"},
        {task("move_building inst_id=77 x=1 y=1"), 1, 2100, "Task 2 (move_building): the player has no building 77"},
        {task("purchase type=building def_id=999 x=1 y=1"), 1, 2100, "no building 999 is defined"},
        {task("remove_material def_id=4 amount=-5"), 1, 2100, "its amount is negative"},
        {task("remove_material def_id=4 amount=1e99"), 1, 2100, "its amount is no whole number"},
        {task("finish_building_prod inst_id=3"), 1, 2100, "the building 3 has nothing to finish"},
        {task("start_building_upg inst_id=3 level=2"), 1, 2100, "the building 3 stands at level 1"},
        {fifty, 1, 2100, "50 tasks at most"},
        {Caller::task("heartbeat", now + 61), 1, 2003, "Task 2 (heartbeat): it comes from the future"},
        {element("time", toText(now + 61)), 1, 2000, "The collection comes from the future"},
        {"", 0, 2101, "1 comes next"},
        {"", 2, 2101, "1 comes next"},
    };
    for (const auto& c : cases) {
        const XmlDocument reply = molly.synchronize(good + c.tasks, c.number);
        EXPECT_EQ(Caller::codeOf(reply), c.code) << c.why;
        EXPECT_TRUE(reply.root().textOf("desc").ends_with(c.why)) << reply.root().textOf("desc");
    }
    EXPECT_EQ(stockAtNextLogin("4"), wood);
}

TEST_F(HarbourBooks, TheHarboursTimeNeverGoesBack) {
    const std::int64_t evening = now;
    const auto timeAfter = [&](std::int64_t calendar) {
        now = calendar;
        open();
        molly.login("login_token", molly.token);
        return parseReal(molly.game.root().textOf("time")) - static_cast<double>(evening);
    };
    EXPECT_EQ(timeAfter(evening - 86'400), 0) << "the calendar was put right over night";
    EXPECT_EQ(timeAfter(evening - 86'400 + 600), 600) << "and has gone on since";

    double calendar = 5000;
    std::int64_t steady = 70;
    HarbourClock clock([&] { return calendar; }, [&] { return steady; });
    clock.resume({.ahead = 1000, .latest = 0});
    calendar -= 3600;
    steady += 2000;
    EXPECT_EQ(clock.seconds(), 5003) << "while the harbour is open";
    EXPECT_EQ(clock.standing().ahead, 3'603'000);
}

TEST_F(HarbourBooks, NoRequestReachesAnotherPlayersAccount) {
    Caller thief = caller();
    thief.login("guest", "another tablet");
    thief.pid = molly.pid;
    EXPECT_EQ(Caller::codeOf(thief.synchronize(task("heartbeat"))), 1008);
    EXPECT_EQ(Caller::codeOf(connect(thief, "registration", "thief@example.org", "crowbar")), 1008);
    EXPECT_EQ(Caller::codeOf(thief.call("mobile.choose", {{"actual_pid", "2"},
                                                          {"actual_login_token", thief.token},
                                                          {"connected_pid", "1"},
                                                          {"connected_login_token", "a guess"},
                                                          {"actual_selected", "1"}})),
              1008);
    for (const char* action : {"ajax.payment_ping", "index.news"})
        EXPECT_EQ(harbour->answer({.url = "/?a=" + std::string(action) + "&pid=1&session_id=" + thief.session}).status,
                  403);
    EXPECT_EQ(thief.login("kt_dev_by_player_id", "1"), 1016);
    EXPECT_EQ(harbour->answer({.url = "/harbour/starts/newgame.xml"}).status, 404);
}

TEST_F(HarbourBooks, TheNewsSpeakTheLanguageOfTheLastLogin) {
    for (const auto& [language, page] : {std::pair{"DE", "de"}, {"NL", "nl"}, {"../DE", "en"}}) {
        molly.call("mobile.login", {{"login_type", "login_token"}, {"identity", molly.token}, {"game_lang", language}});
        const auto news = harbour->answer({.url = "/?a=index.news&pid=1&session_id=" + molly.session});
        EXPECT_NE(asText(news.body).find("<html lang=\"" + std::string(page)), std::string_view::npos) << language;
    }
}

TEST_F(HarbourBooks, OfTwoGamesWithOneAddressThePlayerKeepsTheChosenOne) {
    const int waits = timesWaitedForDisk;
    ASSERT_EQ(connect(molly, "registration", "molly@example.org", "seven seas").root().textOf("status"), "ok");
    EXPECT_GT(timesWaitedForDisk, waits) << "the device knows it from now on";
    for (const bool keepsDevice : {false, true}) {
        Caller phone = caller();
        phone.login("guest", "Molly's phone");
        const std::string kept = keepsDevice ? phone.pid : molly.pid;
        molly.login("login_token", molly.token);
        EXPECT_EQ(Caller::codeOf(connect(phone, "email", "molly@example.org", "six seas")), 1016);
        const std::string token = choose(phone, "molly@example.org", "seven seas", keepsDevice);
        EXPECT_EQ(Caller::codeOf(molly.synchronize(task("heartbeat"))), keepsDevice ? 1009 : 0);
        molly.login("login_token", molly.token);
        EXPECT_EQ(molly.pid, kept);
        EXPECT_EQ(phone.login("login_token", token), 0);
        EXPECT_EQ(phone.pid, kept);
        EXPECT_EQ(phone.login("email", "Molly@example.org", "seven seas"), 0);
        EXPECT_EQ(phone.pid, kept);
    }

    harbour = nullptr;
    for (const std::string& secret : {std::string("seven seas"), std::string("Molly's"), molly.token, molly.session})
        EXPECT_EQ(file().find(secret), std::string::npos) << secret;
    EXPECT_EQ(std::filesystem::status(home / Books::FILE_NAME).permissions(),
              std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(HarbourBooks, TheTokensOfAGivenUpGuestLeadToTheKeptHarbour) {
    connect(molly, "registration", "molly@example.org", "seven seas");
    Caller phone = caller(), copy = caller();
    phone.login("guest", "Molly's phone");
    copy.login("login_token", phone.token);  // the home was copied to another machine, which plays
    EXPECT_EQ(copy.pid, phone.pid);
    choose(phone, "molly@example.org", "seven seas", false);
    EXPECT_EQ(Caller::codeOf(phone.synchronize(task("heartbeat"))), 0) << "the last before its restart";
    EXPECT_EQ(Caller::codeOf(copy.synchronize(task("heartbeat"))), 1009);
    EXPECT_EQ(copy.login("login_token", copy.token), 0);
    EXPECT_EQ(copy.pid, molly.pid) << "it reloads into the kept one";
}

TEST_F(HarbourBooks, APasswordIsGuessedOnlyAFewTimesAMinute) {
    connect(molly, "registration", "molly@example.org", "seven seas");
    Caller thief = caller();
    EXPECT_EQ(thief.login("email", "molly@example.org", "seven seas"), 0);
    for (int guess = 0; guess < 9; ++guess)
        EXPECT_EQ(thief.login("email", "molly@example.org", toText(guess) + " seas"), 1016);
    EXPECT_EQ(thief.login("email", "molly@example.org", "seven seas"), 1016) << "not even the right one";
    now += 61;
    EXPECT_EQ(thief.login("email", "molly@example.org", "seven seas"), 0);
    EXPECT_EQ(molly.login("login_token", molly.token), 0) << "who plays already isn't held up";
}

TEST_F(HarbourBooks, APaymentIsCreditedOnceAndConfirmedOnlyToTheSessionThatLacksIt) {
    std::string id, material;
    double credit = 0;
    harbour->withLedger(1, [&](Ledger& ledger) {
        const auto product = ledger.definitions().listOf<ProductDefinition>(ObjectType::PRODUCT).at(0);
        id = product->productId();
        material = product->rewards().at(0).defId;
        credit = product->creditOf(product->rewards().at(0));
    });
    const auto tell = [&](const char* type, const std::string& product, const char* receipt,
                          const std::string& player = "1") {
        const Json message = Json()
                                 .set("message_type", type)
                                 .set("player_id", player)
                                 .set("store_id", "heap")
                                 .set("reference_id", product)
                                 .set("data", Json().set("original_data", receipt));
        const auto reply =
            harbour->answer({.method = "POST", .url = "/?a=mobile.payment", .body = toBytes(message.write())});
        return static_cast<bool>(parseJson(asText(reply.body), "a reply")["status"]);
    };
    const auto ping = [&](const std::string& pending) {
        const auto reply = harbour->answer(
            {.url = "/?a=ajax.payment_ping&pid=1&session_id=" + molly.session + "&pending_payments=" + pending});
        return parseJson(asText(reply.body), "a reply")["confirmed"].asText();
    };
    const double before = molly.stock(material);
    int waits = timesWaitedForDisk;
    molly.synchronize(task("heartbeat"));
    EXPECT_EQ(timesWaitedForDisk, waits) << "play goes on";
    EXPECT_FALSE(tell("create", "P999", ""));
    EXPECT_FALSE(tell("verify", "", "first"));
    EXPECT_TRUE(tell("create", id, ""));
    EXPECT_GT(timesWaitedForDisk, std::exchange(waits, timesWaitedForDisk)) << "the store may sell it from now on";
    EXPECT_EQ(ping(id), "");
    EXPECT_TRUE(tell("verify", "", "first"));
    EXPECT_GT(timesWaitedForDisk, waits) << "the store may forget it from now on";
    EXPECT_TRUE(tell("verify", "", "first"));
    EXPECT_EQ(ping("A1"), "");
    EXPECT_EQ(ping(id + "," + id), id);
    EXPECT_EQ(ping(id), id) << "a lost reply uses up nothing";

    EXPECT_EQ(stockAtNextLogin(material), before + credit);
    EXPECT_TRUE(tell("verify", "", "first"));
    EXPECT_EQ(ping(id), "") << "the login has brought it";
    EXPECT_EQ(stockAtNextLogin(material), before + credit);

    // Somebody else plays on the same device before the server has heard of the payment, and wants the same.
    Caller finn = caller();
    finn.login("guest", "Finn");
    const double own = finn.stock(material);
    EXPECT_TRUE(tell("create", id, "", finn.pid));
    EXPECT_TRUE(tell("verify", "", R"({"obfuscatedAccountId":"1"})", finn.pid));
    finn.login("login_token", finn.token);
    EXPECT_EQ(finn.stock(material), own);
    EXPECT_EQ(stockAtNextLogin(material), before + 2 * credit);
    EXPECT_EQ(stockAtNextLogin(material), before + 2 * credit);

    // Who gives up a game before the server has heard of its payment gets the goods in the other.
    connect(molly, "registration", "molly@example.org", "seven seas");
    Caller phone = caller();
    phone.login("guest", "Molly's phone");
    EXPECT_TRUE(tell("create", id, "", phone.pid));
    choose(phone, "molly@example.org", "seven seas", false);
    EXPECT_FALSE(tell("verify", "", R"({"obfuscatedAccountId":"3"})", phone.pid));
    EXPECT_TRUE(tell("verify", "", R"({"obfuscatedAccountId":"3"})"));
    harbour->withLedger(1, [&](const Ledger& ledger) {
        EXPECT_EQ(ledger.stock(material), before + 2 * credit) << "the client has it from its next login on";
    });
    EXPECT_EQ(ping(id), id);
    EXPECT_EQ(stockAtNextLogin(material), before + 3 * credit);

    // The same is wanted again while the client hasn't heard yet that it was paid.
    EXPECT_TRUE(tell("verify", "", "second") && tell("create", id, ""));
    EXPECT_EQ(ping(id), id);
}

TEST_F(HarbourBooks, WhatWasHurriedBeforeTheClientHeardOfLevelSixIsFree) {
    harbour->withLedger(
        1, [](Ledger& ledger) { ledger.state().set("level", 5).set("xp", ledger.levelDefinition(5)->xp()); });
    const auto hurry = [&] {
        return task("start_building_prod inst_id=3 prod_id=1") + task("speedup_building_prod inst_id=3");
    };
    const auto gems = [](const XmlDocument& reply) {
        return Row(reply.child("push").child("material").raw()).find("def_id", "2").real("value");
    };

    const XmlDocument rise = molly.synchronize(task("heartbeat"));
    EXPECT_EQ(rise.child("push").textOf("level_up"), "6");
    now += 20;
    const std::string unheard = hurry();
    now += 12;
    molly.synchronize("", 1);  // the answer was lost
    EXPECT_EQ(gems(molly.synchronize(unheard)), gems(rise));
    now += 1;
    EXPECT_LT(gems(molly.synchronize(hurry())), gems(rise));
}

TEST_F(HarbourBooks, TheSailorsOfALevelComeOnTopOfThoseBornUntilTheClientHearsOfIt) {
    double housesFull = 0;
    harbour->withLedger(1, [&](Ledger& ledger) {
        housesFull = sailorHomesOf(ledger).capacity;
        ledger.state().set("level", 2).set("xp", ledger.levelDefinition(2)->xp()).set("sailors", housesFull - 2);
    });
    molly.synchronize(task("heartbeat"));
    now += 250;
    molly.synchronize("", 1);  // the answer was lost
    molly.synchronize(task("heartbeat"));
    harbour->withLedger(1, [&](Ledger& ledger) { EXPECT_EQ(ledger.state().real("sailors"), housesFull + 8); });
}

TEST_F(HarbourBooks, BooksThatCannotBeKeptAreRefusedAndLeftAsTheyAre) {
    const auto refusal = [&]() -> std::string {
        const std::string before = file();
        try {
            another();
        } catch (const StorageError& error) {
            return file() == before ? error.message() : "the file was changed";
        }
        return "they were opened";
    };
    EXPECT_TRUE(refusal().ends_with("is in use by another program"));
    harbour = nullptr;
    const std::string whole = file();
    Database(home / Books::FILE_NAME).script("PRAGMA user_version = 99");
    EXPECT_NE(refusal().find("newer version"), std::string::npos);
    for (const std::string& broken : {std::string(), whole.substr(0, whole.size() / 2), "a shopping list" + whole,
                                      whole.substr(0, 4096) + std::string(whole.size() - 4096, 'x')}) {
        std::ofstream(home / Books::FILE_NAME, std::ios::binary) << broken;
        EXPECT_NE(refusal().find("is damaged"), std::string::npos) << refusal();
    }
}

}  // namespace brinvale::books_test
