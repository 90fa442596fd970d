/*
 * Plays the whole start of the game against a server that misbehaves on purpose, and checks that
 * the player gets into the game or to a window with a way on. spoil swaps the answer to chosen
 * requests through intercept, which stays in force until it is set again, so it is called before
 * the start it should disturb. Time passes only as the tests advance it. Several tests enter once
 * beforehand, because the names of packages and cached files come from a finished start. The last
 * test repeats whole runs and counts what stays alive.
 */
#include <fstream>

#include "client/config/Filelist.h"
#include "client/config/SessionData.h"
#include "client/game/protocol/AES.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/ui/debug/ErrorScreen.h"
#include "client/ui/debug/LayerManager.h"
#include "game/PlayedGame.h"
#include "game/start/Census.h"
#include "ui/controls/ProgressBar.h"
#include "ui/gpu/GpuFramework.h"

namespace brinvale::start_up_test {

using Answer = std::function<void(HttpAnswer)>;

Answer says(int status, std::string text) {
    return [=](HttpAnswer answer) { answer.status(status), answer.complete(toBytes(text)); };
}
Answer saysEncrypted(std::string text) {
    return [=](HttpAnswer answer) { says(200, AES().encryptString2Base64(text))(answer); };
}
// The refusal travels in the encrypted body, so the HTTP status is still 200.
Answer refuses(int code) {
    return saysEncrypted("<xml><result>ERROR</result><error_code>" + std::to_string(code) + "</error_code></xml>");
}
const Answer breaks = [](HttpAnswer answer) { answer.fail("The connection broke"); };
// The answer is never completed, so the game has to end the wait by itself.
const Answer keepsSilent = [](HttpAnswer) {};

struct StartUp : testing::Test, PlayedGame {
    /// Requests whose address holds that text get this answer, until the next call.
    void spoil(std::string part, Answer instead) {
        intercept = [=](const HttpRequest& request, HttpAnswer answer) {
            // The answer is given only if the address matches, and true then claims the request.
            // Otherwise the result is false and the request is left alone.
            return request.url.find(part) != std::string::npos && (instead(answer), true);
        };
    }

    /// Lets time pass until the player is asked to do something, and tells in which window and state.
    std::string waitForQuestion() {
        // The limit turns a start that hangs into a readable result.
        for (int seconds = 0; seconds < 400; ++seconds) {
            advance(1000);
            if (game->isPlaying()) return "the game";
            const auto screens = OuterUIScreen::shown();
            if (!screens.empty() && screens.back()->modelName() != "preloader")
                return screens.back()->modelName() + ":" + screens.back()->view()->currentState();
        }
        return "an endless splash";
    }

    std::vector<std::filesystem::path> cachedFiles() {
        // The paths are collected first, so a caller can replace the files while going through
        // them without disturbing a directory iterator.
        return {std::filesystem::directory_iterator(files().storage().locate("hashed_files")), {}};
    }
};

TEST_F(StartUp, WhateverTheServerDoesEndsInTheGameOrInAWayOn) {
    // The request decides as much as the failure does: a broken client.login leads to errorNew,
    // while a broken .csv leads to error. Without preloader.json or client.update the game starts
    // all the same.
    const struct {
        const char* request;
        Answer answer;
        std::string question;
    } cases[] = {
        {"http", breaks, "errorNew:default"},
        {"preloader.json", says(200, "{\"items\": 7"), "the game"},
        {"mobile.login", keepsSilent, "errorNew:default"},
        {"mobile.login", says(200, "<html>Welcome to our hotel</html>"), "errorNew:LOGIN_ERROR"},
        {"mobile.login", refuses(1004), "errorNew:GLOBAL_MAINTENANCE"},
        {"mobile.login", refuses(1006), "errorNew:BANNED"},
        {"client.login", breaks, "errorNew:default"},
        {"client.login", keepsSilent, "errorNew:default"},
        {"client.login", saysEncrypted("<xml><level>"), "error:default"},
        {"client.login", saysEncrypted("<xml/>"), "error:default"},
        {"client.login", refuses(1005), "error:default"},
        {"client.update", breaks, "the game"},
        {"loca_filelist.xml", says(503, ""), "errorNew:default"},
        {"/filelist.xml", keepsSilent, "errorNew:default"},
        {".zip", keepsSilent, "errorNew:default"},
        {"definition_filelist.xml", says(200, "nonsense"), "error:default"},
        {".csv", breaks, "error:default"},
        {".zip", says(200, "no archive"), "error:default"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.request) + " should lead to " + c.question);
        // With files left from the case before, requests such as those for .zip might not be sent
        // at all.
        files().storage().removeNow("hashed_files");
        spoil(c.request, c.answer);
        game->start();
        const std::string question = waitForQuestion();
        EXPECT_EQ(question, c.question);
        intercept = nullptr;
        if (game->isPlaying()) continue;
        advance(5000);  // the button rests between two tries
        // The two error windows have different buttons for trying again.
        tap(question.starts_with("errorNew") ? "btnConfirm" : "btnReload");
        advance(1000);
        // This ends the test, because the next case starts from the state that this one leaves.
        ASSERT_TRUE(game->isPlaying()) << shown();
    }
}

TEST_F(StartUp, ThatWasOnlySlowTakesItsQuestionBack) {
    spoil("/filelist.xml", keepsSilent);
    game->start();
    ASSERT_EQ(waitForQuestion(), "errorNew:default");
    intercept = nullptr;
    // Nothing is tapped here: the window has to go away by itself once the server answers again.
    advance(60'000);
    EXPECT_TRUE(game->isPlaying());
    EXPECT_EQ(shown().find("errorNew"), std::string::npos);
}

TEST_F(StartUp, FailsWhenOnlyTheWindowsPackageIsGivenUp) {
    ASSERT_TRUE(enter());
    const std::string package = context().sessionData().mobileUIURL();
    // The package is cached under the same name that its request carries. With the copy still
    // there, it needn't be requested.
    files().storage().removeNow(package);
    spoil(package, breaks);
    game->start();
    EXPECT_EQ(waitForQuestion(), "error:default");
}

TEST_F(StartUp, WaitsForAHouseButNotForEver) {
    ASSERT_TRUE(enter());
    const std::string texture = context().buildablesModel().getBuildings().front()->look().texture;
    // Requests carry the hashed name, which is known from the file list of the first run.
    spoil(context().filelist().getHash("atlas/building/" + texture + ".xml"), keepsSilent);
    files().storage().removeNow("hashed_files");
    game->start();
    advance(2000);
    EXPECT_FALSE(game->isPlaying());
    // That makes five seconds in all: the start still waits for the atlas after two, and has gone
    // on without it by now.
    advance(3000);
    EXPECT_TRUE(game->isPlaying());
}

TEST_F(StartUp, ASpoiledCacheIsFetchedAnew) {
    ASSERT_TRUE(enter());
    // Files are cut to half, changed at their beginning, or replaced by a folder. An fstream opens
    // an existing file without emptying it, so "changed" overwrites the first seven bytes and a
    // longer file keeps its length.
    const std::function<void(const std::filesystem::path&)> spoils[] = {
        [](const auto& file) { std::filesystem::resize_file(file, file_size(file) / 2); },
        [](const auto& file) { std::fstream(file) << "changed"; },
        [](const auto& file) { remove(file), create_directory(file); },
    };
    for (const auto& spoilFile : spoils) {
        for (const auto& file : cachedFiles()) spoilFile(file);
        EXPECT_TRUE(enter(30));
    }
    // No room for anything, as on a full disk.
    files().storage().removeNow("hashed_files");
    // A plain file now stands where the folder belongs, so nothing can be stored beneath it.
    files().storage().writeNow("hashed_files", {});
    EXPECT_TRUE(enter(30));
}

TEST_F(StartUp, TheBarMovesOnWhileThePlayerWaits) {
    spoil(".zip", keepsSilent);
    game->start();
    advance(3000);
    EXPECT_EQ(shown(), "preloader ");
    const auto bar = control<ProgressBar>("pbProgress");
    // After three seconds the bar stands at 8125 of 22467, about 36 percent. The numbers can be
    // exact because time is simulated.
    EXPECT_EQ(bar->max(), 22'467);
    EXPECT_EQ(bar->value(), 8125);
}

TEST_F(StartUp, ASeasonsPackageCountsFromTheNextStartAndNeverFromOutsideTheGamesFolder) {
    // Only the third item may be chosen: the first has def_id 0 and the second ended at 1. Either
    // of those would bring up none.zip instead.
    const auto list = [](const std::string& package) {
        return says(200,
                    R"({"items": {"item": [{"def_id": 0, "start_time": 0, "end_time": 4e9, "preloader": "none.zip"},
                                                {"def_id": 2, "start_time": 0, "end_time": 1, "preloader": "none.zip"},
                                                {"def_id": 3, "start_time": 0, "end_time": 4e9, "preloader": ")" +
                        package + "\"}]}}");
    };
    // The path climbs out and comes back into the current folder, so it is refused for its form
    // and not for where it ends.
    const std::string outside = "../" + std::filesystem::current_path().filename().string() + "/outer-ui.zip";
    spoil("preloader.json", list(outside));
    EXPECT_TRUE(enter());
    spoil("preloader.json", says(200, "no JSON"));
    // The list can't be read this time, yet the start fails over the package named in the run
    // before, so that name has been kept.
    EXPECT_FALSE(enter());
    EXPECT_PRED_FORMAT2(testing::IsSubstring, outside + "\" leaves the folder", takeComplaints());

    // There is no package to show the error with. The list is asked for once more before the step fails.
    const auto box = LayerManager::errorScreen();
    ASSERT_TRUE(box);
    spoil("preloader.json", list("outer-ui.zip"));
    // A package counts from the start after the one that read it, so a second press may be needed.
    for (int presses = 0; presses < 2 && LayerManager::errorScreen(); ++presses) {
        tap(LayerManager::errorScreen()->button()->toStage({60, 15}));
        advance(1000);
    }
    EXPECT_TRUE(game->isPlaying());
}

TEST_F(StartUp, TestersMayHaveTheWindowsOnTheDisplayList) {
    appConfig().DEV = true;
    records("testerSettings").set("ui_framework", "display");
    ASSERT_TRUE(enter());
    // A null pointer means that the windows aren't drawn by the GpuFramework, though gpuUi still
    // holds.
    EXPECT_FALSE(dynamic_cast<GpuFramework*>(&context().uiFactory().framework()));
    EXPECT_TRUE(context().gpuUi());
    game->showErrorScreenWithData("Oh", "A hint", false);
    tap("btnReload");
    EXPECT_FALSE(context().ui().isAnyShown(UIView::ERROR_SCREEN));
    EXPECT_EQ(takeComplaints(), "");
}

TEST(Restarts, LeaveAsMuchAliveAfterTwentyAsAfterOne) {
    PlayedGame played("veteran");
    const Census census;
    // Ships come and go as time passes, so the count is taken while the next run still waits for its login.
    const auto aliveAfter = [&](int runs) {
        played.intercept = nullptr;
        for (int i = 0; i < runs; ++i) {
            EXPECT_TRUE(played.enter());
            context().ui().show(UIView::CONNECTION_INFO, WindowLayer::WINDOW);
            played.advance(200);
        }
        // The login is claimed and never answered, so enter fails and the count is taken at the
        // same point of a run each time.
        played.intercept = [](const HttpRequest& request, HttpAnswer) { return request.url.ends_with("client.login"); };
        EXPECT_FALSE(played.enter());
        return std::tuple(census.alive(), Engine::instance().textures().count(), played.timers().count());
    };
    aliveAfter(1);  // fills the caches
    const auto [blocks, textures, timers] = aliveAfter(1);
    // Guards against a census that counts next to nothing, which would let the comparison below
    // pass.
    ASSERT_GT(blocks, 1000);

    // Growth is accepted below 20 * 2 + 20 = 60 blocks. One more block left behind by each run
    // would reach 60 and fail.
    constexpr int RUNS = 20, SESSION_IDS = 2;  // the log keeps masking those of earlier runs
    const auto [laterBlocks, laterTextures, laterTimers] = aliveAfter(RUNS);
    // A queue may have a block more or less; what a run leaves behind would be there once for each.
    EXPECT_LT(laterBlocks - blocks - RUNS * SESSION_IDS, RUNS);
    EXPECT_EQ(laterTextures, textures);
    EXPECT_EQ(laterTimers, timers);
    EXPECT_EQ(played.takeComplaints(), "");
}

}  // namespace brinvale::start_up_test
