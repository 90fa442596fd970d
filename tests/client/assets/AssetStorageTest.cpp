/*
 * Checks where the asset storage takes a file from, how it retries, what it keeps in memory and on
 * the device, and whom it tells. Each test publishes content, often plants a saved or packaged
 * copy, calls begin() and then advances the simulated clock to the moment just before or after
 * something should happen. A second begin() within a test shows what the next run finds on the
 * device. Packaged files lie in a real temporary folder, which the fixture creates and removes.
 */
#include <unistd.h>

#include <fstream>

#include "client/assets/AssetRun.h"
#include "client/game/settings/AppConfig.h"
#include "client/service/app/IAppService.h"
#include "client/service/asset_storage/AssetBulk.h"
#include "client/service/asset_storage/ObsoleteFileRemoveService.h"
#include "client/service/asset_storage/loaders/BaseLoader.h"
#include "platform/Images.h"

namespace brinvale::assetStorageTest {

namespace fs = std::filesystem;

// The process id keeps test processes that run side by side out of each other's folder.
const fs::path APPLICATION = fs::temp_directory_path() / ("brinvale-application-" + std::to_string(::getpid()));

/// A game that the test sends to the background.
struct App : IAppService {
    bool isActive() const override { return active; }
    void watchOn() override {}
    void watchOff() override {}
    void reload() override {}
    void toggleFullscreen() override {}
    void openNews(const std::string&) override {}
    void setUpdateNewsCountCallback(const Callback<int>&) override {}
    void getScreenshot(const Callback<const Ref<Bitmap>&>&) override {}
    // A test that reaches tracking fails with this error instead of going on unnoticed.
    TrackingService& tracking() const override { throw Error("Nothing is tracked"); }
    bool isIPhoneX() const override { return false; }
    void requestPushNotificationToken() override {}

    void comeBack() {
        // Set before the dispatch, so that listeners asking isActive() already get true.
        active = true;
        onActivated.dispatch();
    }
    bool active = false;
};

class AssetStorageTest : public AssetRun<TestPlatform> {
protected:
    // package() writes through an ofstream, which creates no folders, so the folder must be there
    // first.
    AssetStorageTest() : AssetRun(APPLICATION) { fs::create_directories(APPLICATION / "hashed_files"); }
    ~AssetStorageTest() override { fs::remove_all(APPLICATION); }

    static void package(const std::string& hash, std::string_view text) {
        std::ofstream(APPLICATION / hash) << text;
        // The set holds bare file names, without the "hashed_files/" in front.
        PackagedFiles::instance().names.insert(fs::path(hash).filename());
    }
    std::string saved(const std::string& hash) {
        // The word "nothing" tells a missing file from an empty one, which gives "".
        return device().exists(hash) ? std::string(asText(device().readNow(hash))) : "nothing";
    }
    static std::string rootOf(const Ref<AssetHandle>& xml) {
        return xml->success() ? std::string(xml->asset<XmlDocument>()->root().name()) : "nothing";
    }
};

TEST_F(AssetStorageTest, TakesTheSavedCopyThenThePackagedOneThenDownloads) {
    // The saved copy wins over the packaged one, and the download comes last. Without versions the
    // server is asked although both copies exist, and the saved one stays as it was. In
    // development the saved copy is passed over, and a download is not saved.
    const struct {
        const char* name;
        bool isSaved, isPackaged, hasVersions, isDev;
        const char *taken, *savedAfter;
    } cases[] = {
        {"all", true, true, true, false, "saved", "<saved/>"},
        {"unsaved", false, true, true, false, "packaged", "nothing"},
        {"neither", false, false, true, false, "served", "<served/>"},
        {"forced", true, true, false, false, "served", "<saved/>"},
        {"development", true, true, true, true, "packaged", "<saved/>"},
        {"bareDevelopment", false, false, true, true, "served", "nothing"},
    };
    for (const auto& c : cases) {
        const std::string hash = publish(std::string("xml/") + c.name + ".xml", "<served/>");
        if (c.isSaved) device().writeNow(hash, toBytes("<saved/>"));
        if (c.isPackaged) package(hash, "<packaged/>");
        appConfig().DEV = c.isDev;
        // crc_enabled is left out on purpose: the planted copies differ from the published content
        // and would fail the checksum.
        begin({c.hasVersions ? "versions_enabled" : "plain"});
        EXPECT_EQ(rootOf(loaded(storage().getXML(c.name))), c.taken) << c.name;
        EXPECT_EQ(saved(hash), c.savedAfter) << c.name;
        // The comparison counts as 1 or 0: one request when the content was served, none when a
        // copy was used.
        ASSERT_EQ(requests.size(), std::string_view(c.taken) == "served") << c.name;
        // Only without versions does the address carry a query that starts with "0.".
        for (const auto& url : requests) EXPECT_EQ(url.find("?0.") != url.npos, !c.hasVersions) << url;
    }
}

TEST_F(AssetStorageTest, ABadCopyOnTheDeviceIsReplacedAndNeverReadAgain) {
    enum Where { SAVED, PACKAGED, UNREADABLE };
    // With checks on, a bad saved copy is noticed on reading, so the download follows at once and
    // a warning is logged. Otherwise the damage shows only when the XML is built, and the good
    // copy comes with the retry after 5 seconds. The damaged package takes that slower way even
    // with checks on.
    const struct {
        const char* name;
        Where where;
        const char* copy;
        bool checks;
        int millis;
        const char* warning;
    } cases[] = {
        {"changed", SAVED, "<evil/>", true, 0, "Wrong checksum for saved file: hashed_files/"},
        {"cut", SAVED, "<go", true, 0, "Wrong checksum for saved file: hashed_files/"},
        {"cutUnchecked", SAVED, "<go", false, 5000, ""},
        {"empty", SAVED, "", false, 5000, ""},
        {"cutPackage", PACKAGED, "<go", true, 5000, ""},
        {"unreadable", UNREADABLE, "", true, 0, "createStreamForPath error"},
    };
    for (const auto& c : cases) {
        const std::string hash = publish(std::string("xml/") + c.name + ".xml", "<good/>");
        if (c.where == SAVED) device().writeNow(hash, toBytes(c.copy));
        if (c.where == PACKAGED) package(hash, c.copy);
        // A link to a folder stands where the file belongs, so the path exists but cannot be read
        // as a file.
        if (c.where == UNREADABLE) fs::create_directory_symlink(APPLICATION, device().locate(hash));

        begin({"versions_enabled", c.checks ? "crc_enabled" : "plain"});
        const auto handle = storage().getXML(c.name);
        machine.advance(c.millis);
        EXPECT_EQ(rootOf(handle), "good") << c.name;
        // An empty expectation means that there is no warning whatever, since every text starts
        // with "".
        EXPECT_TRUE(*c.warning ? warnings->text.starts_with(c.warning) : warnings->text.empty()) << warnings->text;

        // The next run has checks on and must manage without a request. For the damaged package
        // this shows that the good download was saved and is preferred to it.
        begin();
        EXPECT_EQ(rootOf(loaded(storage().getXML(c.name))), "good") << c.name;
        EXPECT_TRUE(requests.empty()) << c.name;
        EXPECT_EQ(warnings->text, "") << c.name;
    }
}

TEST_F(AssetStorageTest, ABadDownloadIsNotKept) {
    const std::string hash = publish("xml/town.xml", "<good/>");
    for (const bool checks : {true, false}) {
        // The first pass ends with a good saved copy, which would spare the second pass its
        // download.
        device().removeNow(hash);
        // With checks on, the content is valid XML with the wrong checksum; with checks off, it is
        // text that does not parse as XML.
        served[hash] = toBytes(checks ? "<evil/>" : "Sign in to the hotel's network");
        begin({"versions_enabled", checks ? "crc_enabled" : "plain"});
        const auto handle = storage().getXML("town");
        // One second short of the retry, so the first download has been refused and the server can
        // be put right before the second.
        machine.advance(4000);
        EXPECT_EQ(rootOf(handle), "nothing");
        EXPECT_EQ(saved(hash), "nothing");
        served[hash] = toBytes("<good/>");
        machine.advance(1000);
        EXPECT_EQ(rootOf(handle), "good");
    }
}

TEST_F(AssetStorageTest, LoadsWhereNothingCanBeSaved) {
    publish("xml/town.xml", "<good/>");
    // A plain file with the folder's name keeps the folder from being created, so saving must
    // fail.
    device().writeNow("hashed_files", toBytes("a file where the folder should be"));
    begin();
    EXPECT_EQ(rootOf(loaded(storage().getXML("town"))), "good");
    EXPECT_EQ(warnings->text, "");
}

TEST_F(AssetStorageTest, OnlyAPlainFileNameHasCopiesOnTheDevice) {
    const fs::path outside = APPLICATION / "secret";
    std::ofstream(outside) << "secret";
    const std::string books = "harbour/harbour.db";
    device().writeNow(books, toBytes("the player's own game"));
    begin({"versions_enabled", "crc_enabled"});
    // These are an absolute path, a path that climbs out of the device's folder, an existing file,
    // a climb through hashed_files, a new file in another folder, and the parent folder itself.
    // None is in the file list, so each is requested under its own name.
    for (const std::string& name : {outside.string(), outside.lexically_relative(device().locate("")).string(), books,
                                    "hashed_files/../" + books, std::string("harbour/planted"), std::string("..")}) {
        served[name] = toBytes("served");
        EXPECT_EQ(asText(*loaded(storage().getBinary(name))->asset<Bytes>()), "served") << name;
    }
    EXPECT_EQ(fs::file_size(outside), 6u);
    EXPECT_EQ(saved(books), "the player's own game");
    // Only the game file is there, so "harbour/planted" was downloaded without being saved.
    EXPECT_EQ(device().listNow("harbour").size(), 1u);
    EXPECT_FALSE(device().exists("hashed_files"));

    requests.clear();
    storage().getAvatar("file://" + outside.string());
    machine.advance(ALL_TRIES);
    EXPECT_TRUE(requests.empty()) << "an avatar comes from the web or not at all";
}

TEST_F(AssetStorageTest, ThreeLoadAtATimeAndTheNewestRequestGoesFirst) {
    std::vector<HttpAnswer> open;
    std::string asked;
    // Replaces the usual servers by one that leaves each answer open until the test ends it.
    machine.serve([&](const HttpRequest& request, HttpAnswer answer) {
        // The keys are single letters and the addresses have no query, so the last character names
        // the asset.
        asked += request.url.back();
        open.push_back(answer);
    });
    begin({"versions_enabled"});
    // The second "a" joins the load already under way and adds no request.
    for (const char* key : {"a", "b", "c", "d", "e", "a"}) storage().getBinary(key);
    machine.advance(0);
    EXPECT_EQ(asked, "abc") << "in the program's first second, too";

    // Frees one of the three places. Of the waiting "d" and "e", the later request "e" gets it.
    open[0].fail("Reset");
    machine.advance(0);
    EXPECT_EQ(asked, "abce");
    open[1].fail("Reset");
    open[2].fail("Reset");
    // "a", "b" and "c" failed at the same moment and are due after 5000 ms, so 4900 is just too
    // early.
    machine.advance(4900);
    EXPECT_EQ(asked, "abced") << "a failed one waits, and holds nobody back";
    // All three are due now, but "e" and "d" still hold two places, so only one request goes out.
    machine.advance(100);
    EXPECT_EQ(asked, "abcedc");

    // The network comes back after everything has failed at once.
    for (std::size_t i = 3; i < open.size(); ++i) open[i].fail("Reset"), machine.advance(0);
    // The loop above reads open.size() anew each time, so it also fails the requests that its own
    // failures let start. After it, all five assets are waiting.
    asked.clear();
    machine.advance(5000);
    EXPECT_EQ(asked.size(), 3u);
}

TEST_F(AssetStorageTest, ADownloadMayTakeAnyTimeWhileItMoves) {
    std::vector<HttpAnswer> open;
    machine.serve([&](const HttpRequest&, HttpAnswer answer) { open.push_back(answer); });
    begin();
    const auto handle = storage().getBinary("slow");
    // The limit is 90 seconds of silence, not of total time. Progress at 80 seconds restarts the
    // count, so the load still runs at 169 seconds and is stopped at 170.
    machine.advance(80'000);
    open[0].progress(1, 2);
    machine.advance(89'000);
    EXPECT_TRUE(handle->isRunning());
    machine.advance(1000);
    EXPECT_FALSE(handle->isRunning());
    EXPECT_FALSE(open[0].isOpen());
    // A stopped download is retried after the usual 5 seconds.
    machine.advance(5000);
    EXPECT_EQ(open.size(), 2u);
}

TEST_F(AssetStorageTest, ChangesTheServerAfterSixTriesAndGivesUpAfterTwelve) {
    const std::string hash = publish("there", "here");
    isFirstServerUp = false;
    begin();
    const auto there = storage().getBinary("there");
    // Tries go out at 0, 5, 10, 15, 20 and 25 seconds to the first server, and the seventh at 30
    // seconds to the second.
    machine.advance(30'000);
    EXPECT_TRUE(there->success());
    ASSERT_EQ(requests.size(), 7u);
    EXPECT_EQ(requests[6], "http://two.test/" + hash);
    // The whole text is compared, so six failures in a row must leave a single warning.
    EXPECT_EQ(warnings->text, "binaryLoader:there; onURLIOErrorHandler: http://one.test/" + hash + "; status 404\n");

    begin();
    const auto missing = storage().getBinary("missing");
    const auto early = make<AssetWatcher>(), late = make<AssetWatcher>();
    early->watch(missing);
    // Eleven tries have failed by now, the last at 50 seconds; the twelfth comes at 55.
    machine.advance(54'000);
    EXPECT_EQ(early->failed, 0);
    machine.advance(1000);
    EXPECT_EQ(early->failed, 1);

    early->watch(storage().getBinary("missing"));
    late->watch(missing);
    // Unlike a loaded asset, a failed one does not answer inside watch(); the observer hears of it
    // once the clock moves.
    EXPECT_EQ(late->failed, 0);
    machine.advance(ALL_TRIES);
    EXPECT_EQ(early->failed, 1);
    EXPECT_EQ(late->failed, 1);
    // Still the twelve of the first series, so asking again for an asset that was given up sends
    // nothing.
    EXPECT_EQ(requests.size(), 12u);
}

TEST_F(AssetStorageTest, ObserversHearOnceForEachTimeTheyAsk) {
    publish("texts", "words");
    begin();
    const auto handle = storage().getBinary("texts");
    const auto twice = make<AssetWatcher>(), leaving = make<AssetWatcher>(), between = make<AssetWatcher>();
    twice->watch(handle);
    twice->watch(handle);
    leaving->watch(handle);
    // Runs at the loader's own end, before observers are told. One who joins here is still told,
    // and one who leaves here is not.
    handle->addEventListener(AssetHandleEvent::LOADER_SUCCESS, unowned([&] {
                                 between->watch(handle);
                                 handle->removeObserver(leaving.get());
                                 EXPECT_EQ(twice->loaded + between->loaded, 0) << "not inside the loader's own end";
                             }));
    machine.advance(0);
    EXPECT_EQ(std::tuple(twice->loaded, leaving->loaded, between->loaded), std::tuple(1, 0, 1));

    twice->watch(handle);
    leaving->watch(handle);
    EXPECT_EQ(std::tuple(twice->loaded, leaving->loaded, between->loaded), std::tuple(2, 1, 1)) << "at once";
    // Matches the loads heard: two by twice, one by leaving and one by between.
    EXPECT_EQ(handle->hits(), 4);
}

TEST_F(AssetStorageTest, OverItsBudgetAKindLosesWhatFewestHaveWantedAndNobodyObserves) {
    // Twenty of them fill the budget exactly.
    const Bytes mebibyte = Images::toPng(make<Bitmap>(512, 512, 0xFF1E7FA8)->pixels());
    // A picture of 512 by 512 pixels at four bytes each takes 1 MiB once decoded, however small
    // its PNG is, so the twenty come to 20 MiB.
    for (int i = 0; i < 21; ++i) publish("texture/" + toText(i) + ".pngq", mebibyte);
    publish("first", "1");
    publish("second", "2");
    begin();
    std::vector<Ref<AssetHandle>> pictures;
    const auto loadNext = [&] {
        // The number of pictures so far is the next key, so the index and the key stay equal.
        pictures.push_back(loaded(storage().getTexture(toText(std::ssize(pictures)), {.isGpuTexture = false})));
    };
    const auto evicted = [&] {
        std::string keys;
        // The list holds a Ref to each handle, which does not prevent eviction: the handle stays
        // but no longer reports success.
        for (const auto& picture : pictures) keys += picture->success() ? "" : picture->key() + " ";
        return keys;
    };
    for (int i = 0; i < 20; ++i) loadNext();
    const auto keeper = make<AssetWatcher>();
    keeper->watch(pictures[0]);
    // Each temporary watcher is gone after its statement, so it counts as a wish for the picture
    // but not as an observer. Picture 0 has one wish too, but its keeper lives on.
    for (int i = 1; i < 20; ++i) make<AssetWatcher>()->watch(pictures[i]);
    // Leaves 7 and 12 with one wish each, while the others without an observer have two.
    for (int i = 1; i < 20; ++i)
        if (i != 7 && i != 12) make<AssetWatcher>()->watch(pictures[i]);
    EXPECT_EQ(evicted(), "");
    // The 21st makes 21 MiB. Dropping one gives exactly 20, which is not below the budget, so a
    // second goes too. The newcomer stays, although nobody has watched it yet.
    loadNext();
    EXPECT_EQ(evicted(), "7 12 ") << "until the kind is below its budget";
    // A new request loads the picture into a new handle; the evicted one is not revived.
    EXPECT_NE(loaded(storage().getTexture("7", {.isGpuTexture = false})), pictures[7]);

    const auto first = loaded(storage().getBinary("first"));
    loaded(storage().getBinary("second"));
    EXPECT_EQ(first->asset<Bytes>(), nullptr) << "raw files have no budget";
    EXPECT_EQ(evicted(), "7 12 ");
}

TEST_F(AssetStorageTest, NothingIsBuiltInTheBackgroundOrAfterTheRun) {
    publish("xml/town.xml", "<good/>");
    begin();
    const auto app = make<App>();
    GameContext::setValue(app);
    const auto handle = storage().getXML("town");
    // Far longer than a full series of tries, so a load that waits for the foreground must not
    // count as failed.
    machine.advance(200'000);
    EXPECT_TRUE(handle->isRunning());
    app->comeBack();
    // No time passes after comeBack(), so the XML is built during the activation itself.
    EXPECT_EQ(rootOf(handle), "good");

    begin();
    const auto watcher = make<AssetWatcher>();
    for (const char* key : {"town", "a", "b", "c"}) watcher->watch(storage().getXML(key));
    // Disposes the storage with four loads unfinished; the watchers must hear neither success nor
    // failure, and no timer may remain.
    storage().dispose();
    watcher->watch(storage().getXML("late"));
    machine.advance(ALL_TRIES);
    EXPECT_EQ(watcher->loaded + watcher->failed, 0);
    EXPECT_EQ(machine.timers().count(), 0u);
}

TEST_F(AssetStorageTest, ABulkCompletesOnce) {
    for (const char* key : {"city", "map", "other"}) publish(std::string("xml/") + key + ".xml", "<theme/>");
    begin();
    int completions = 0;
    const auto bulkOf = [&](std::initializer_list<const char*> keys) {
        const auto bulk = make<AssetBulk>();
        for (const char* key : keys) bulk->addAsset(LoadersManager::XML_LOADER, key);
        bulk->addEventListener(AssetBulk::COMPLETE, unowned([&] { ++completions; }));
        // Reset before start(), since a bulk whose assets are all loaded completes inside that
        // call.
        completions = 0;
        bulk->start();
        return bulk;
    };
    const auto fresh = bulkOf({"city", "map"});
    // Nothing can be taken from a bulk before it has completed.
    EXPECT_EQ(fresh->getAsset("city"), nullptr);
    machine.advance(100);
    EXPECT_EQ(completions, 1) << "though both have come in one turn";

    const auto again = bulkOf({"map", "city"});
    EXPECT_EQ(completions, 1) << "inside start()";
    EXPECT_TRUE(again->success());
    // fresh lets go of its assets and another XML file is loaded, yet the second bulk must still
    // have "city".
    fresh->dispose();
    loaded(storage().getXML("other"));
    EXPECT_NE(again->getAsset<XmlDocument>("city"), nullptr) << "each bulk keeps its own hold";

    const auto failing = bulkOf({"city", "gone", "lost"});
    machine.advance(2 * ALL_TRIES);
    EXPECT_EQ(completions, 1);
    EXPECT_FALSE(failing->success());
    // Two assets are missing, and the key reported is that of the first one added.
    EXPECT_EQ(failing->dictKey(), "xmlLoader:xml/gone");
    // "city" did load, but a failed bulk hands out none of its assets.
    EXPECT_EQ(failing->getAsset("city"), nullptr);
}

TEST_F(AssetStorageTest, TellsTestersWhatCameWithTheApplication) {
    // publish() runs first and returns the hashed name under which the same text is then packaged.
    for (const char* key : {"a", "b", "c"}) package(publish(key, key), key);
    publish("d", "d");
    begin({"versions_enabled", "tester"});
    for (const char* key : {"a", "b", "c", "d", "a"}) loaded(storage().getBinary(key));
    // The second "a" is not counted again: three packaged of four assets make 75.00%.
    EXPECT_EQ(BaseLoader::finishAssetTracking(), "Packaged: 3 Downloaded: 1 (75.00%)\nPackaged: a b c\nDownloaded: d");
    loaded(storage().getBinary("b"));
    // The first report ended the tracking, so "b" is not counted, and a total of zero prints as
    // 0.00%.
    EXPECT_EQ(BaseLoader::finishAssetTracking(), "Packaged: 0 Downloaded: 0 (0.00%)");
}

TEST_F(AssetStorageTest, ObsoleteFilesGoOneASecondAndLiveOnesStay) {
    const auto beginWithRemover = [&] {
        begin();
        GameContext::setValue(make<ObsoleteFileRemoveService>());
    };
    device().writeNow(publish("kept", "kept"), toBytes("kept"));
    for (const char* name : {"a", "b", "c", "d", "folder/e"})
        device().writeNow(std::string("hashed_files/") + name, toBytes("stale"));
    const auto obsolete = [&] {
        std::string names;
        // The stale files have names of one letter, which leaves out the hashed name of "kept" and
        // the folder.
        for (const auto& name : device().listNow("hashed_files")) names += name.size() == 1 ? name : "";
        return names;
    };

    beginWithRemover();
    // Removal starts only after about three minutes: at 180.5 seconds all are there, and a second
    // later one has gone.
    machine.advance(180'500);
    EXPECT_EQ(obsolete(), "abcd");
    machine.advance(1000);
    EXPECT_EQ(obsolete(), "abc");
    const auto app = make<App>();
    // App starts inactive, so removal pauses from here until comeBack().
    GameContext::setValue(app);
    machine.advance(10'000);
    EXPECT_EQ(obsolete(), "abc") << "not in the background";
    app->comeBack();
    machine.advance(1000);
    EXPECT_EQ(obsolete(), "ab");

    // The next run's UI package is one of those that were to go.
    beginWithRemover();
    // Listed after the remover was made but before its wait is over, and still respected: "a" goes
    // and "b" stays.
    context().filelist().replace("kept", "hashed_files/b", 0);
    // Leaves some ten seconds after the wait, ample for two files at one a second.
    machine.advance(190'000);
    EXPECT_EQ(obsolete(), "b");
    EXPECT_EQ(device().listNow("hashed_files").size(), 3u) << "with the listed file and the folder";
}

TEST_F(AssetStorageTest, WithoutAFileListNothingIsObsolete) {
    device().writeNow("hashed_files/a", toBytes("who knows"));
    // Nothing was published, so the file list is empty. Taken literally it would make each saved
    // file obsolete.
    begin();
    GameContext::setValue(make<ObsoleteFileRemoveService>());
    machine.advance(190'000);
    EXPECT_EQ(saved("hashed_files/a"), "who knows");
}

}  // namespace brinvale::assetStorageTest
