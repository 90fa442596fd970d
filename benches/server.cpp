/*
 * Tells whether a long history makes the server's books larger or its answers slower. Two players
 * call one HarbourServer directly, without a network: one plays until 10,000 is confirmed, the
 * other hardly at all. Time is a counter that play() moves on, and reopen() closes the server to
 * read the size of its books.
 */
#include "base/ProcessState.h"
#include "benches/Bench.h"
#include "client/game/settings/AppConfig.h"
#include "doubles/TestPlatform.h"
#include "server/Caller.h"
#include "server/books/Books.h"

using namespace brinvale;

void serverFigures(Bench& bench) {
    if (!bench.wants("a collection after 10,000") && !bench.wants("books after 10,000")) return;
    appConfig().set("connection_key", "a key for speed.");
    appConfig().set("connection_iv", "a start vector..");
    TestPlatform machine;
    const std::filesystem::path home = machine.files().storage().locate("");
    std::int64_t now = 1'800'000'000;
    std::optional<HarbourServer> harbour;
    // Closing the books empties their journal into them.
    const auto reopen = [&] {
        harbour.reset();
        // The size is read while no server is open. On the first call there is no file yet, which
        // counts as 0.
        const auto size = std::filesystem::exists(home / Books::FILE_NAME) ? file_size(home / Books::FILE_NAME) : 0;
        harbour.emplace(HarbourServer::Settings{
            .content = DEMO_CONTENT, .home = home, .unixSeconds = [&now] { return static_cast<double>(now); }});
        return static_cast<double>(size);
    };
    const auto play = [&](Caller& player) {
        // Each round comes five seconds after the last. The building goes to y=22 and back to
        // y=19, so a round ends where the next can begin.
        now += 5;
        const std::string tasks = Caller::task("move_building inst_id=3 x=24 y=22", now) +
                                  Caller::task("move_building inst_id=3 x=24 y=19", now);
        if (Caller::codeOf(player.synchronize(tasks))) throw Error("The collection was refused");
    };
    reopen();
    // The newcomer is a copy made before either logs in. Both reach the server through a reference
    // to the optional, so they go on with the new one after a reopen().
    Caller regular{[&](const HttpRequest&request) { return harbour->answer(request); }}, newcomer = regular;
    regular.login("guest", "a regular's device");
    newcomer.login("guest", "a newcomer's device");
    play(regular), play(newcomer);

    const double before = reopen();
    while (regular.confirmed < 10'000) play(regular);
    bench.figure("books after 10,000 collections", reopen() / before, "of their size after one", 1.1);
    bench.compare(
        "a collection after 10,000", "a new account's", 1.1, [&] { play(regular); }, [&] { play(newcomer); });
    harbour.reset();
    ProcessState::reset();
}
