#include "DeviceRun.h"
#include "client/service/login/storage/TokenStorage.h"

namespace brinvale::deviceStorageTest {

namespace fs = std::filesystem;

struct Vault : SecretStore {
    bool isSupported() const override { return true; }
    std::optional<Bytes> get(std::string_view key) const override {
        const auto item = items.find(std::string(key));
        return item == items.end() ? std::nullopt : std::optional(item->second);
    }
    bool set(std::string_view key, const Bytes& value) override {
        return !isFull && (items[std::string(key)] = value, true);
    }
    bool remove(std::string_view key) override { return items.erase(std::string(key)), true; }

    std::map<std::string, Bytes> items;
    bool isFull = false;
};

class DeviceStorage : public DeviceRun {
protected:
    static IKorvaneSyncStorage& items() { return KorvaneApp::storage(); }
    const Folder& folder() { return machine.files().storage(); }
    std::string file(std::string_view name = "korvane_app.txt") { return std::string(asText(folder().readNow(name))); }
};

TEST_F(DeviceStorage, AFileOfAnEarlierInstallationIsReadLineByLine) {
    folder().writeNow("korvane_app.txt",
                      toBytes("language*#*DE\nFACEBOOK*#*null\nno separator\n*#*\ncut*#*here*#*and on\n"
                              "login_token*#*from-before\nlogin_platform*#*google_play"));
    EXPECT_EQ(login().language(), "DE");
    EXPECT_FALSE(items().hasItem("FACEBOOK"));
    EXPECT_EQ(items().getItem("cut"), "here");
    EXPECT_TRUE(login().hasToken());
    EXPECT_EQ(login().token() + " " + login().loginPlatform(), "from-before google_play");

    login().setLoginToken("of-another-account", "PORTAL");
    launch();
    EXPECT_EQ(login().token() + " " + login().loginPlatform(), "of-another-account PORTAL");
}

TEST_F(DeviceStorage, ChangesAreWrittenTogetherAndWhatWouldBreakALineLivesInTheMirror) {
    items().setItem("language", "EN");
    items().setItem("empty", "");
    items().setItem("odd", "one\nPORTAL*#*1");
    EXPECT_FALSE(folder().exists("korvane_app.txt"));
    machine.advance(1);
    EXPECT_EQ(file(), "language*#*EN\nempty*#*null\nodd*#*null\n");

    launch();
    EXPECT_EQ(items().getItem("odd"), "one\nPORTAL*#*1");
    EXPECT_FALSE(login().isPortalLogged());
    EXPECT_FALSE(items().hasItem("empty"));
}

TEST_F(DeviceStorage, TheMirrorAnswersForALostFileButNotForAnEmptiedKey) {
    items().setItem("device_id", "device-0123456789");
    items().setItem("device_pid", "7");
    items().setItem("device_pid", std::nullopt);
    launch();
    folder().removeNow("korvane_app.txt");
    EXPECT_EQ(login().deviceId(), "device-0123456789");
    EXPECT_FALSE(login().hasDeviceProgress());
}

TEST_F(DeviceStorage, AFailedWriteIsTriedAgainAtTheNextChangeAndTheEndOfTheProgramWritesTheRest) {
    fs::create_directories(folder().locate("korvane_app.txt/in-the-way"));
    items().setItem("language", "EN");
    machine.advance(10);
    fs::remove_all(folder().locate("korvane_app.txt"));
    items().setItem("PORTAL", "1");
    machine.advance(1);
    EXPECT_EQ(file(), "language*#*EN\nPORTAL*#*1\n");

    launch();
    {
        const Platform program({.clock = Clock::Kind::STEPPED, .storage = folder().locate("")});
        items().setItem("PORTAL", "0");
    }
    EXPECT_EQ(file(), "language*#*EN\nPORTAL*#*0\n");
}

TEST_F(DeviceStorage, WithoutAStoreForSecretsTheTokenLiesInFilesThatOnlyTheUserReads) {
    login().setLoginToken("token-0123456789", "PORTAL");
    launch();
    EXPECT_EQ(login().token(), "token-0123456789");

    int files = 0;
    for (const auto& entry : fs::recursive_directory_iterator(folder().locate(""))) {
        if (!entry.is_regular_file()) continue;
        EXPECT_EQ(entry.status().permissions(), fs::perms::owner_read | fs::perms::owner_write) << entry.path();
        ++files;
    }
    EXPECT_EQ(files, 3);
    EXPECT_FALSE(logged->has("token-0123456789"));

    TokenStorage::store("without-a-platform", "");
    launch();
    EXPECT_EQ(login().token(), "");
}

TEST_F(DeviceStorage, APhoneKeepsTheTokenAmongItsSecretsAndNeverLosesBothTheOldAndTheNew) {
    auto owned = std::make_unique<Vault>();
    Vault& vault = *owned;
    machine.setSecrets(std::move(owned));

    TokenStorage::store("first", "DEVICE");
    EXPECT_EQ(vault.items["brinvale_token"], (Bytes{0, 5, 'f', 'i', 'r', 's', 't'}));
    EXPECT_FALSE(folder().exists("records/brinvale_token.json"));

    vault.isFull = true;
    fs::create_directories(folder().locate("records/brinvale_token.json/in-the-way"));
    TokenStorage::store("second", "PORTAL");
    EXPECT_EQ(logged->warningsWith("Token data not stored!"), 1);
    EXPECT_EQ(TokenStorage::token(), "second");
    launch();
    EXPECT_EQ(TokenStorage::token(), "first");

    fs::remove_all(folder().locate("records/brinvale_token.json"));
    TokenStorage::store("third", "PORTAL");
    launch();
    EXPECT_EQ(TokenStorage::token() + " " + TokenStorage::tokenPlatform(), "third PORTAL");

    vault.isFull = false;
    TokenStorage::store("fourth", "PORTAL");
    TokenStorage::clear();
    launch();
    EXPECT_FALSE(TokenStorage::hasStoredLogin());
}

}  // namespace brinvale::deviceStorageTest
