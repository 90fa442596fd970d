/*
 * Runs the app's services against a scripted phone, or none at all, and checks what reaches the
 * server, the stores and the listeners. A test usually picks the phone, begins a run, creates the
 * service, lets the machine's clock advance and then compares requests, waiting tasks or calls
 * made to the phone. Time passes only through advance(), so delays and retries are tested to the
 * millisecond. The order of phone, service and run matters, because some answers are read when the
 * service is made and reports need a session.
 */
#include "DeviceRun.h"
#include "client/logging/LogstashInit.h"
#include "client/logging/LogstashLogTarget.h"
#include "client/model/video_rewards/VideoRewardsModel.h"
#include "client/service/app/Languages.h"
#include "client/service/app/MobileAppService.h"
#include "client/service/app/MobileStoreUtil.h"
#include "client/service/app/TrackingService.h"
#include "client/service/facebook/MobileFacebookService.h"
#include "client/service/video_rewards/VideoRewardsService.h"
#include "ext/AndroidDeviceBuildInfo.h"
#include "ext/ExtApplication.h"

namespace brinvale::appServicesTest {

class AppServices : public DeviceRun {
protected:
    // The context gets the service as well, where other code finds it, and the returned reference
    // relies on that.
    static MobileAppService& newService() {
        const auto service = make<MobileAppService>();
        GameContext::setValue(service);
        return *service;
    }

    /// "action field=value …" of all requests since the last look, without the session's fields.
    std::vector<std::string> reports() {
        machine.advance(0);
        std::vector<std::string> lines;
        // Taking the list leaves an empty one behind, so the next look shows only newer requests.
        for (Request& request : std::exchange(requests, {})) {
            // extract() takes both fields out of the request while checking them, which keeps them
            // out of the line below. Every request must carry them.
            EXPECT_EQ(request.fields.extract("pid").mapped() + request.fields.extract("session_id").mapped(),
                      "7session-7");
            std::string& line = lines.emplace_back(request.action);
            for (const auto& [name, value] : request.fields) line += " " + name + "=" + value;
            // The empty answer ends the request, so it doesn't stay open for the rest of the test.
            request.reply("");
        }
        return lines;
    }
    using Lines = std::vector<std::string>;
};

TEST_F(AppServices, OnLinuxWhatOnlyAPhoneHasSaysNoAtOnceAndQuietly) {
    beginRun();
    MobileAppService& service = newService();
    const auto installation = KorvaneApp::storage().getItem("INSTALLATION_ID");
    service.tracking().loginFinished();
    service.tracking().finishedLoading({{"session", 5}});
    service.initAppsFlyer();
    service.requestPushNotificationToken();
    service.sendQueue();
    EXPECT_EQ(ExtApplication::getInstance().getWholeDeviceInfo(), "-");
    EXPECT_EQ(ExtApplication::getInstance().getScreenWidth(), 0);
    // A minute is long enough for the retries of the push token to show up, if there were any.
    machine.advance(60'000);

    EXPECT_EQ(appConfig().platform(), AppConfigPlatform::UNKNOWN_MOBILE);
    EXPECT_EQ(reports(), Lines());
    EXPECT_EQ(logged->warnings, Lines());
    ::setenv("LANGUAGE", "fr_BE:de", 1);
    // LANGUAGE is a list; its first entry counts and loses its region, so "fr_BE:de" gives FR.
    newService();
    ::unsetenv("LANGUAGE");
    EXPECT_EQ(Languages::current(), "FR");
    EXPECT_EQ(installation.value().size(), 32U);
    // The second service has kept the id that the first one left in the storage.
    EXPECT_EQ(KorvaneApp::storage().getItem("INSTALLATION_ID"), installation);
}

TEST_F(AppServices, APhoneGivesThePlatformTheFirstLanguageAndItsNotch) {
    // The region is cut off, and a language that the game doesn't offer, like "pt", or a broken
    // one, like "n", becomes EN. The notch follows from the model in the system's name, but only
    // on iOS: the Android row has an iPhone's name and still gets false.
    const struct {
        const char *manufacturer, *system, *speaks;
        AppConfigPlatform platform;
        const char* language;
        bool notch;
    } cases[] = {
        {"Android", "iPhone10,3", "de-AT", AppConfigPlatform::ANDROID, "DE", false},
        {"iOS", "iPhone OS 12.1 iPhone11,8", "pt", AppConfigPlatform::IOS, "EN", true},
        {"iOS", "iPhone OS 12.1 iPhone9,1", "n", AppConfigPlatform::IOS, "EN", false},
        {"Other", "", "nl", AppConfigPlatform::UNKNOWN_MOBILE, "NL", false},
    };
    for (const auto& c : cases) {
        launch();
        scripted::becomePhone(c.manufacturer, c.system)->answers["getLanguageCode"] = c.speaks;
        EXPECT_EQ(newService().isIPhoneX(), c.notch) << c.system;
        EXPECT_EQ(appConfig().platform(), c.platform) << c.speaks;
        EXPECT_EQ(Languages::current(), c.language) << c.speaks;
    }
}

TEST_F(AppServices, APhoneReportsItselfItsLoadingAndTheGemPopUp) {
    const auto phone = scripted::becomePhone("Android");
    phone->answers = {{"getLanguageCode", "DE"}, {"deviceInfo", "{}"}};
    TrackingService& tracking = newService().tracking();
    // Too early on purpose: without a session the report fails with a warning, and it isn't sent
    // later, as the three reports below show.
    tracking.loginFinished();
    EXPECT_EQ(logged->warningsWith("Tracking failed."), 1) << "there is no session yet";

    beginRun();
    tracking.startLoading();
    // These 250 milliseconds between startLoading() and finishedLoading() are the loading_time
    // expected below.
    machine.advance(250);
    tracking.loginFinished();
    tracking.finishedLoading({{"session", 5}, {"login", 70}});
    tracking.intermediaryScreenHandle(TrackingService::OPENED, 12, "shopShips", 99);
    const Lines sent = reports();
    // The checks below read all three entries, so the test has to stop here if one is missing.
    ASSERT_EQ(sent.size(), 3U);
    // %7B%7D is the phone's answer "{}" in its encoded form.
    EXPECT_NE(sent[0].find("&_DI=%7B%7D&_DDI=4.589"), std::string::npos) << sent[0];
    EXPECT_TRUE(sent[0].ends_with(" language=de os=android resolution_x=1920 resolution_y=1080")) << sent[0];
    EXPECT_EQ(sent[1],
              "tracking.finishedLoading loading_time=250 "
              "step_times=<times>\n<session>5</session>\n<login>70</login>\n\n</times>");
    EXPECT_EQ(sent[2], "tracking.gemPopup action=opened amount=12 origin=shopShips pop_up_id=99");
}

// Everything is found out before there is a session and has to wait for one. The first attribution
// answer is kept and the second ignored, and an advertising id told twice is reported once. In the
// next run the attribution is reported again from memory.
TEST_F(AppServices, WhatAPhoneFindsOutWaitsForTheSessionAndAttributionIsToldAgainInEveryRun) {
    const auto phone = scripted::becomePhone("iOS");
    const auto attribution = scripted::plugIn<AttributionExtension, scripted::Attribution>();
    appConfig().set("attribution_key", "a-key");
    appConfig().set("app_store_number", "123");
    MobileAppService::configureExtensions();

    MobileAppService& service = newService();
    // The message id is taken from the first entry of the list. There is no ref in it, so that is
    // reported as null, and the action is "start".
    machine.device().onInvoke.dispatch("notification", R"([{"gcm.message_id":"m1"}])");
    service.initAppsFlyer();
    EXPECT_EQ(attribution->take(), "start a-key 123; launch");
    attribution->onConversion.dispatch("organic");
    attribution->onConversion.dispatch("a second thought");
    for (int i = 0; i < 2; ++i)
        phone->onStatus.dispatch("ZCommonEvent.AD_IDENTIFIER", R"({"type":"idfa","id":"ad-1","trackingEnabled":true})");
    EXPECT_EQ(reports(), Lines());

    beginRun();
    service.sendQueue();
    // The second call must send nothing, since the queue was emptied by the first.
    service.sendQueue();
    const std::string conversion = "tracking.appsFlyer data=organic type=normal uid=installation-7";
    EXPECT_EQ(
        reports(),
        (Lines{
            conversion, "tracking.addIdObtained device_ad_id=ad-1 disabled=0 id_type=idfa",
            R"(tracking.notificationAction data={"messageId":"m1","ref":null,"action":"start","actionTime":"1767225600000"})"}));

    // The context is replaced but the program goes on, so what is known about the attribution has
    // to survive this.
    GameContext::dispose();
    beginRun();
    newService().initAppsFlyer();
    // Data that can't be read is dropped without a report.
    phone->onStatus.dispatch("ZCommonEvent.AD_IDENTIFIER", "no JSON");
    EXPECT_EQ(reports(), Lines{conversion});
    // The attribution extension was started in the first run and mustn't be started again.
    EXPECT_EQ(attribution->take(), "");
}

TEST_F(AppServices, ThePushTokenIsReadFourTimesAtMostAndKnownForGoodOnceItIsThere) {
    const auto phone = scripted::becomePhone("Android");
    // Begins a new run and asks twice, which must lead to one series of reads, not two.
    const auto ask = [&] {
        GameContext::dispose();
        beginRun();
        MobileAppService& service = newService();
        // Forgets the calls made while the service was created, so that only those for the token
        // are compared.
        phone->take();
        service.requestPushNotificationToken();
        service.requestPushNotificationToken();
    };
    ask();
    machine.advance(60'000);
    EXPECT_EQ(phone->take(), "getFCMToken; getFCMToken; getFCMToken; getFCMToken");
    EXPECT_EQ(logged->warningsWith("couldnt get FCM token"), 1);

    ask();
    // One millisecond before ten seconds nothing is waiting to be sent; the read at exactly ten
    // seconds finds the token and queues one task.
    machine.advance(9'999);
    phone->answers["getFCMToken"] = "push-token";
    EXPECT_TRUE(context().communicationStack().stackEmpty());
    machine.advance(1);
    EXPECT_EQ(context().communicationStack().tasksWaitingCount(), 1U);

    ask();
    // The token is remembered from the run before: the phone isn't asked again, but the new run
    // still sends it.
    EXPECT_EQ(phone->asked.find("getFCMToken"), std::string::npos);
    EXPECT_NE(sentTasks().find("<token>push-token</token>"), std::string::npos);
}

TEST_F(AppServices, EachBuildOpensItsOwnStore) {
    const std::string reviews = "itms-apps://itunes.apple.com/WebObjects/MZStore.woa/wa/viewContentsUserReviews?";
    // The build's flag picks the store. For iOS the version in the system's name decides as well:
    // 12.1 opens the app's page, 9.3 the reviews with all their parameters, and a name without a
    // version the shorter form. Without a store's flag the game's own page is opened.
    const struct {
        std::string build, system, page;
    } cases[] = {
        {"amazon", "", "amzn://apps/android?asin=sea.brinvale"},
        {"google_play", "", "market://details?id=sea.brinvale"},
        {"ios", "iPhone OS 12.1", "itms-apps://itunes.apple.com/app/id123"},
        {"ios", "iPhone OS 9.3",
         reviews + "id=123&onlyLatestVersion=true&pageNumber=0&sortOrdering=1&type=Purple+Software"},
        {"ios", "something else", reviews + "type=Purple+Software&id=123"},
        {"desktop", "", "https://sea.test/"},
    };
    for (const auto& c : cases) {
        launch();
        machine.device().setIdentity({"a maker", c.system, {}});
        appConfig().read(
            R"({"package_id": "sea.brinvale", "app_store_number": "123", "game_page_url": "https://sea.test/"})",
            "a test");
        appConfig().set(c.build, "1");
        MobileStoreUtil::openStore();
        EXPECT_EQ(std::exchange(machine.openedAddresses, {}), Lines{c.page});
    }
}

// The first request is answered with an empty text by reports(). The second gets no answer from
// the test, only 100 seconds of waiting, and its callback must come all the same.
TEST_F(AppServices, WhoAsksForFriendsHearsBackHoweverItEnds) {
    beginRun();
    const auto facebook = make<MobileFacebookService>();
    int heard = 0;
    facebook->requestFriendPermissions(unowned([&] { ++heard; }));
    EXPECT_EQ(reports(), Lines{"ajax.friendSync"});
    facebook->requestFriendPermissions(unowned([&] { ++heard; }));
    machine.advance(100'000);
    EXPECT_EQ(heard, 2);
}

TEST_F(AppServices, TheDeviceServicesCheckSumsWithoutTheExtensionAndTellTheAdvertisingIdBothWays) {
    const Bytes digits = toBytes("123456789");
    ZCommon& without = ZCommon::getInstance();
    // This is the well-known check value of CRC-32 for these nine digits.
    EXPECT_EQ(without.crc32(digits), 0xCBF43926);
    // Four digits and then the other five, with the first sum handed on, give the same as all nine
    // at once.
    EXPECT_EQ(without.xcrc32(without.xcrc32(0, digits, 0, 4), digits, 4, 5), 0xCBF43926);
    // Length 0 stands for all nine bytes, so from offset 4 the stretch would end at 13, past the
    // end.
    EXPECT_THROW(without.xcrc32(0, digits, 4), Error);
    EXPECT_THROW(without.sha1(digits), Error);

    launch();
    const auto phone = scripted::becomePhone("Android");
    // Both parts must be empty: the answer, and the list of calls that got through to the phone.
    EXPECT_EQ(ZCommon::getInstance().getIDFV() + phone->take(), "") << "that is for iOS";
    Lines heard;
    const auto note = [&](const Event& event) {
        const auto& told = dynamic_cast<const ZCommonAAIDEvent&>(event);
        // An event fills either the error or the identifier and leaves the other empty, so the
        // joined text shows which one came. A trackingEnabled of false is told as limited.
        heard.push_back(told.error.message + told.aaid.id + (told.aaid.isLimitAdTrackingEnabled ? " limited" : ""));
    };
    ZCommon::getInstance().addEventListener(ZCommonAAIDEvent::AAID_COMPLETED, unowned(note));
    ZCommon::getInstance().addEventListener(ZCommonAAIDEvent::AAID_FAILED, unowned(note));
    for (const char* data : {"", R"({"error":"denied"})", R"({"id":"ad-1","trackingEnabled":false})"})
        phone->onStatus.dispatch("ZCommonEvent.AD_IDENTIFIER", data);
    EXPECT_EQ(heard, (Lines{"Empty JSON.", "denied", "ad-1 limited"}));
}

TEST_F(AppServices, APhoneIsDescribedByWhatItKnows) {
    struct Described : ApplicationExtension {
        void initialize() override {
            // The first attempt throws and the second succeeds, so the first question is answered
            // with "-" and the next one must try again.
            if (std::exchange(isAsleep, false)) throw Error("asleep");
        }
        Description describe() const override {
            return {.manufacturer = "Gull",
                    .brand = "Wing",
                    .model = "3",
                    .screenWidth = 800,
                    .screenHeight = 480,
                    .densityDpi = 240,
                    .xDpi = 217.714,
                    .yDpi = 200};
        }
        void setDisplayMode(DisplayMode) override {}
        bool isAsleep = true;
    };
    scripted::plugIn<ApplicationExtension, Described>();
    EXPECT_EQ(ExtApplication::getInstance().getWholeDeviceInfo(), "-");
    EXPECT_EQ(ExtApplication::getInstance().getWholeDeviceInfo("/"), "Gull/Wing/3");
    EXPECT_EQ(ExtApplication::getInstance().getWholeDeviceMetricsInfo(),
              "Size: 800x480 DPI: 217.71x200.00 DensityDPI: 240");

    // Error reports say so, and name the device, before anybody has logged in.
    KorvaneApp::storage().setItem("device_id", "gull-1");
    appConfig().set("error_log", "https://harbour.test/?a=log");
    LogstashInit::init();
    context().logstash().writeCustomMessage("Ahoy");
    const std::string report = urlDecode(last().body);
    for (const char* field :
         {R"("userAgent":"Gull Wing 3")", R"("metrics":"800x480 DPI: 208.86")", R"("deviceId":"gull-1")"})
        EXPECT_NE(report.find(field), report.npos) << report;

    const Folder& folder = machine.files().storage();
    // The file doesn't exist yet, which gives "null" and no error.
    EXPECT_EQ(AndroidDeviceBuildInfo(folder.locate("build.prop")).toJson(), "null");
    // The later of two lines with the same key wins, a value ends at a second "=", and a line with
    // "#" in it is left out, so the brand is null.
    folder.writeNow(
        "build.prop",
        toBytes("ro.product.model=One\nro.product.model=Two=2\nro.product.brand=Wing # no\nro.build.version.sdk=28"));
    EXPECT_EQ(AndroidDeviceBuildInfo(folder.locate("build.prop")).toJson(),
              R"({"av":"28","pm":"Two","pb":null,"pf":null,"vr":null})");
}

class RewardedVideo : public DeviceRun {
protected:
    // Starts all over, so a test may call it repeatedly. The network is plugged in before the run
    // begins, and the service has to be in the context before videos() can find it. The placement
    // allows a single video.
    void begin(int level = 5) {
        launch();
        network = scripted::plugIn<VideoExtension, scripted::Videos>();
        beginRun("<level>" + toText(level) + "</level>");
        define(ObjectType::VIDEOREWARD,
               "<item><def_id>1</def_id><placement_type>wreck_reward</placement_type>"
               "<max_watchable_times>1</max_watchable_times></item>");
        const auto model = make<VideoRewardsModel>();
        model->initialize(
            xml("<video_rewards><enabled>1</enabled><cooldown>3600</cooldown><max_watchable_times>5</"
                "max_watchable_times></video_rewards>"));
        GameContext::setValue(make<VideoRewardsService>());
        videos().initialize(model);
    }
    static IVideoRewardsService& videos() { return context().videoService(); }

    Ref<scripted::Videos> network;
};

TEST_F(RewardedVideo, IsOfferedFromLevelFiveWhileOneIsReady) {
    begin(4);
    EXPECT_FALSE(videos().isAvailable("wreck_reward"));
    begin();
    EXPECT_TRUE(videos().isAvailable("wreck_reward"));
    // Asks again from within the signal, so the new state must already hold when the listeners are
    // told.
    videos().onAvailabilityChanged.add(unowned([&] { outcome = videos().isAvailable("wreck_reward") ? "on" : "off"; }));
    network->onAvailabilityChanged.dispatch(false);
    EXPECT_EQ(outcome, "off");
}

// A reward counts even after the closing if it comes soon enough: after 1.5 seconds it does, after
// 3 it is too late. A failure decides at once, and the reward that follows it changes nothing. The
// text heard would show a second callback as "nono" or "yesno".
TEST_F(RewardedVideo, EveryWayToEndCallsBackOnceAndOnlyAWatchedOneCounts) {
    // r: rewarded, c: closed, f: failed, dot: 1.5 seconds
    const struct {
        std::string events, heard, report;
    } cases[] = {{"rc", "yes", "finish"},
                 {"c.r..", "yes", "finish"},
                 {"c..r", "no", "close"},
                 {"cc..", "no", "close"},
                 {"frc", "no", "error"}};
    for (const auto& c : cases) {
        begin();
        std::string heard;
        videos().play({"wreck_reward", "3", "4", 5}, unowned([&](bool earned) { heard += earned ? "yes" : "no"; }));
        network->onOpened.dispatch();
        for (const char event : c.events) {
            if (event == 'r') network->onRewarded.dispatch();
            if (event == 'c') network->onClosed.dispatch();
            if (event == 'f') network->onShowFailed.dispatch("5", "no fill");
            if (event == '.') machine.advance(1500);
        }
        EXPECT_EQ(heard, c.heard) << c.events;
        // An earned video uses up the only one this placement allows; after any other end it can
        // be tried again.
        EXPECT_EQ(videos().isAvailable("wreck_reward"), c.heard == "no") << c.events;
        // One task for the start and one for the end, whatever else the network says.
        EXPECT_EQ(context().communicationStack().tasksWaitingCount(), 2U) << c.events;
        const std::string tasks = sentTasks();
        // A missing report would pass here, since npos is greater than any position; the next
        // check rules that out.
        EXPECT_LT(tasks.find(">start<"), tasks.find(">" + c.report + "<")) << tasks;
        EXPECT_NE(tasks.find(">" + c.report + "<"), tasks.npos) << tasks;
    }
}

}  // namespace brinvale::appServicesTest
