/*
 * Checks what a run is configured with: the platform flags, the login reply, the file lists and
 * the player's settings. Two helpers wrap XML fragments, so that a case spells out just the
 * elements it is about. The init steps run in a Sequence on platforms whose time the test moves
 * forward itself, and report into a string that stays empty until the step ends. The file list
 * step is added without arguments, so its session and list are put into the GameContext before the
 * sequence starts.
 */
#include "base/ProcessState.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/protocol/Secrets.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/start/init/FilelistSteps.h"
#include "client/start/init/Sequence.h"
#include "doubles/TestPlatform.h"
#include "platform/Xml.h"

using namespace brinvale;

namespace {

// XML allows a single root, so the elements are wrapped before parsing.
Ref<SessionData> sessionOf(const std::string& reply) {
    auto session = make<SessionData>();
    session->parseFrom(XmlDocument::parse("<reply>" + reply + "</reply>", "reply"));
    return session;
}

// The two sets differ only in their host, so an address tells which set is in use, and a test can
// refuse one list or a whole set by its prefix.
const std::string CDN =
    "<content_url1>http://one/</content_url1><filelist_url1>http://one/main</filelist_url1>"
    "<loca_filelist_url1>http://one/loca</loca_filelist_url1>"
    "<definition_filelist_url1>http://one/definitions</definition_filelist_url1>"
    "<content_url2>http://two/</content_url2><filelist_url2>http://two/main</filelist_url2>"
    "<loca_filelist_url2>http://two/loca</loca_filelist_url2>"
    "<definition_filelist_url2>http://two/definitions</definition_filelist_url2>";

// Without entries this is still a well-formed list, which the init step accepts as a success.
std::string listOf(const std::string& entries) { return "<list><files>" + entries + "</files></list>"; }

}  // namespace

TEST(AppConfig, TellsThePlatformOfEveryBuild) {
    struct {
        const char* what;
        void (*profile)(AppConfig&);
        AppConfigPlatform platform;
        bool android, ios;
        const char* name;
    } cases[] = {
        {"Linux", [](AppConfig&) {}, AppConfigPlatform::UNKNOWN_MOBILE, false, false, "desktop"},
        {"Google Play", [](AppConfig& c) { c.DESKTOP = false, c.GOOGLE_PLAY = true; }, AppConfigPlatform::ANDROID, true,
         false, "google_play"},
        {"iOS", [](AppConfig& c) { c.set("desktop", "0"), c.set("ios", "1"); }, AppConfigPlatform::IOS, false, true,
         "ios"},
        {"any phone", [](AppConfig& c) { c.DESKTOP = false; }, AppConfigPlatform::UNKNOWN_MOBILE, false, false,
         "unknown_mobile"},
    };
    for (auto& test : cases) {
        // Each case gets a new config, since the flags of one would otherwise carry over into the
        // next. The first profile changes nothing and so shows the defaults: the name is "desktop"
        // even though the platform passed in is UNKNOWN_MOBILE.
        AppConfig config;
        test.profile(config);
        config.setPlatform(test.platform);
        EXPECT_EQ(config.isAndroid(), test.android) << test.what;
        EXPECT_EQ(config.isIos(), test.ios) << test.what;
        EXPECT_EQ(config.getPlatformByConfig(), test.name) << test.what;
    }
}

TEST(SessionData, ReadsTheLoginReply) {
    const auto session =
        sessionOf(CDN +
                  "<pid>4711abc</pid><session_id>0123456789</session_id><login_token>hush-hush</login_token>"
                  "<lang>EN</lang><lang>DE</lang><debug>0</debug><tester>true</tester><gdpr_ok>0</gdpr_ok>"
                  "<device_id>tooshort</device_id><server_url>http://game/</server_url>"
                  "<mobile_ui_crc>4294967295</mobile_ui_crc>");
    // The digits at the front count and the rest is dropped.
    EXPECT_EQ(session->pid(), 4711);
    // Of two languages the first one counts, here EN.
    EXPECT_EQ(session->createLocalizationUrlForFile("localization"), "CSV/EN/localization.csv");
    EXPECT_TRUE(session->isDebug()) << "any text switches it on";
    EXPECT_FALSE(session->isTester()) << "only 1 does";
    // As with debug, the 0 in the reply doesn't turn this off.
    EXPECT_TRUE(session->gdprOk());
    EXPECT_EQ(session->deviceId(), "");
    EXPECT_EQ(session->loginURL(), "http://game/?a=client.login");
    // This is 2^32 - 1, the largest unsigned 32-bit number; a signed int of that size couldn't
    // hold it.
    EXPECT_EQ(session->mobileUIURLCrc(), 4294967295u);
    // The reply names no platform, so this is the default.
    EXPECT_EQ(session->platform(), "mobile");

    EXPECT_EQ(session->toString().find("0123456789"), std::string::npos);
    EXPECT_EQ(session->toString().find("hush-hush"), std::string::npos);
    // The key holds a space, so the next line also shows that a secret is found in its
    // percent-encoded form, as it stands in an address.
    appConfig().set("connection_key", "two words");
    EXPECT_EQ(Secrets::mask("token=hush-hush&id=0123456789&key=two%20words"), "token=***&id=***&key=***");
}

TEST(SessionData, SwitchesItsContentServersOnce) {
    const auto session = sessionOf(CDN);
    ASSERT_TRUE(session->canSwitchToSecondaryCDN());
    session->switchToSecondaryCDN();
    EXPECT_EQ(session->definitionFilelistURL(), "http://two/definitions");
    EXPECT_FALSE(session->canSwitchToSecondaryCDN());
    // Three ways of having no alternative: the second address equals the first, its element is
    // empty, or there is none.
    for (const char* second : {"<content_url2>a</content_url2>", "<content_url2/>", ""})
        EXPECT_FALSE(sessionOf("<content_url1>a</content_url1>" + std::string(second))->canSwitchToSecondaryCDN())
            << "there is no other";
}

TEST(Filelist, KnowsTheFileOfEveryAsset) {
    const auto session = sessionOf("<crc_enabled>1</crc_enabled>");
    Filelist files(session);
    // An entry is the asset's name, a comma and the file that holds it. The last two name files
    // outside hashed_files, one by climbing up and one by another folder, so they are passed over
    // and the lookup falls back to the asset's own name.
    files.parseData(XmlDocument::parse(listOf("<file crc=\"7\">definitions.zip,hashed_files/old.zip</file>"
                                              "<file crc=\"8\">ui/ui.zip,hashed_files/ui1.zip</file>"
                                              "<file>theme.xml,hashed_files/../../theme.xml</file>"
                                              "<file>map.xml,harbour/harbour.db</file>"),
                                       "main"));
    // This list is merged into the first: definitions.zip gets a new file and CRC, while ui/ui.zip
    // stays known and can be replaced below.
    files.parseData(XmlDocument::parse(listOf("<file crc=\"4294967295\">definitions.zip,hashed_files/new.zip</file>"),
                                       "definitions"));

    EXPECT_EQ(files.getHash("definitions.zip"), "hashed_files/new.zip") << "the later list counts";
    EXPECT_EQ(files.getCRC32("definitions.zip"), 4294967295u);
    EXPECT_EQ(files.getHash("unknown.png"), "unknown.png");
    for (const char* path : {"theme.xml", "map.xml"})
        EXPECT_EQ(files.getHash(path), path) << "no name from the network leaves its folder";
    // Unlike parseData, which skips such an entry, replace throws.
    EXPECT_THROW(files.replace("ui/ui.zip", "/etc/passwd", 0), Error);

    files.replace("ui/ui.zip", "ui2.zip", 9);
    EXPECT_EQ(files.getHash("ui/ui.zip"), "ui2.zip");
    EXPECT_TRUE(files.hasHash("ui2.zip")) << "or the file would be removed as obsolete";
    // An asset that isn't listed can't be replaced, and the call adds nothing.
    files.replace("unknown.png", "x.png", 1);
    EXPECT_FALSE(files.hasHash("x.png"));
}

// One refused list is enough to leave the primary servers: in the second case just their
// localization list fails, and the step is done after 35 seconds. When neither set serves, it
// gives up after 65. A useless body with status 200 is retried just as long.
TEST(FilelistInitStep, KeepsTryingAndThenMovesToTheOtherServers) {
    struct {
        const char* what;
        std::string refused;  // addresses that begin like this aren't answered
        std::string reply;
        int seconds;  // until the end
        const char* outcome;
    } cases[] = {
        {"all is well", "none", listOf(""), 0, "done"},
        {"the primary servers are down", "http://one/loca", listOf(""), 35, "done"},
        {"all servers are down", "http", "", 65, "failed 2032"},
        {"a hotel wants a login", "none", "<HTML><br></HTML>", 65, "failed 2032"},
        {"the list is broken", "none", "<files", 65, "failed 0"},
    };
    for (auto& test : cases) {
        TestPlatform machine;
        machine.serve([&](const HttpRequest& request, HttpAnswer answer) {
            // No address begins with "none", and every one in the session begins with "http".
            if (request.url.starts_with(test.refused)) return answer.status(503), answer.complete({});
            answer.status(200), answer.complete(toBytes(test.reply));
        });
        const auto session = sessionOf(CDN);
        GameContext::setValue(session);
        GameContext::setValue(make<Filelist>(session));

        std::string outcome;
        auto sequence = make<Sequence>();
        sequence->addStep<FilelistInitStep>();
        sequence->start(unowned([&] { outcome = "done"; }),
                        unowned([&](const Error& error) { outcome = "failed " + std::to_string(error.id()); }));
        // For 35 seconds the clock first goes to 34, where the outcome must still be open, and the
        // last second has to bring it. With 0 the step has one second to finish.
        if (test.seconds) {
            machine.advance(test.seconds * 1000 - 1000);
            EXPECT_EQ(outcome, "") << test.what;
        }
        machine.advance(1000);
        EXPECT_EQ(outcome, test.outcome) << test.what;
        // The context is shared by the whole process, so it is emptied before the next case puts
        // in its own session.
        GameContext::dispose();
    }
}

TEST(PackagedFilelistInitStep, KnowsWhatCameWithTheApplication) {
    struct {
        const char *list, *outcome;
        std::size_t names;
    } cases[] = {
        {nullptr, "Failed step packaged_filelist: initFilelist - file doesn't exist ", 0},
        {"ui.zip,city.png", "done", 2},
        {"one.zip", "done", 0},
        {"", "done", 0},
    };
    for (auto& test : cases) {
        TestPlatform storage;
        // A null list writes no file, which is the one case that fails. An empty list and a single
        // name without a comma both succeed with no names.
        if (test.list) storage.files().storage().writeNow("hashed_files/_filelist", toBytes(test.list));
        const auto folder = storage.files().storage().locate("");
        // The first platform just provides the folder, which this one gets as its application
        // folder.
        Platform machine({.clock = Clock::Kind::STEPPED, .application = folder, .storage = folder});
        std::string outcome;
        auto sequence = make<Sequence>();
        sequence->addStep<PackagedFilelistInitStep>();
        sequence->start(unowned([&] { outcome = "done"; }),
                        unowned([&](const Error& error) { outcome = error.message(); }));
        // On a stepped clock this runs what is due without letting time pass.
        machine.loop().advance(0);
        EXPECT_EQ(outcome, test.outcome);
        // The third case expects 0 right after one that found 2, so names of an earlier run must
        // not remain.
        EXPECT_EQ(PackagedFiles::instance().names.size(), test.names);
    }
}

TEST(GameSettingsModel, RemembersWhatToSaveAndFallsSilentInTheBackground) {
    const auto settings = make<GameSettingsModel>(
        XmlDocument::parse("<settings><fx>1</fx><fxVolume>80</fxVolume><scale>780</scale></settings>", "settings")
            .root());
    std::string events;
    // The event types share a prefix of 25 characters, which is cut off to keep the record short.
    for (const auto type : {GameSettingsModelEvent::MUSIC_TOGGLE, GameSettingsModelEvent::MUSIC_VOLUME_CHANGED,
                            GameSettingsModelEvent::MUSIC_AND_FX_TOGGLED})
        settings->addEventListener(type, unowned([&](const Event& event) { events += event.type.substr(25) + " "; }));

    // The scale is stored in thousandths: 780 / 1000 = 0.78.
    EXPECT_EQ(settings->cityScale(), 0.78);
    // 80 is the volume already set, and mapEditor doesn't count as something to save, so neither
    // marks the settings as changed.
    settings->setFxVolume(80);
    settings->mapEditor = true;
    EXPECT_FALSE(settings->changed());

    settings->setMusicOn(true);
    EXPECT_EQ(settings->musicVolume(), 50) << "music that is switched on can be heard";
    EXPECT_TRUE(settings->changed());
    // The pause silences the music but leaves the player's own switch on.
    settings->pauseMusicAndFx();
    EXPECT_FALSE(settings->musicOn());
    EXPECT_TRUE(settings->musicSwitch());
    // The volume is announced before the switch, and the pause adds no second MUSIC_TOGGLE.
    EXPECT_EQ(events, "MUSIC_VOLUME_CHANGED MUSIC_TOGGLE MUSIC_AND_FX_TOGGLED ");
}
