/*
 * Plays a scripted server against the loader on a machine whose clock the test moves, and compares
 * the whole story as one line of text. The server notes the second of each attempt and answers
 * from the script after the reply's delay; the loader's end adds the data or the error.
 */
#include "client/service/connection/RepeatLoader.h"

#include "base/Numbers.h"
#include "client/game/protocol/AES.h"
#include "client/game/settings/AppConfig.h"
#include "doubles/TestPlatform.h"

using namespace brinvale;

namespace {

struct Reply {
    int delay;  // milliseconds
    int status;
    std::string text;
};

/// When the attempts were made, in seconds, and how the request ended. Attempts without a reply meet silence.
std::string tried(const std::vector<Reply>& replies) {
    TestPlatform machine;
    std::string story;
    std::size_t count = 0;
    machine.serve([&](const HttpRequest&, HttpAnswer answer) {
        story += toText(machine.clock().millis() / 1000) + " ";
        if (count == replies.size()) return;
        const Reply& reply = replies[count++];
        const auto send = [answer, reply] {
            answer.status(reply.status);
            answer.complete(toBytes(reply.text));
        };
        machine.timers().after(reply.delay, unowned(send));
    });
    const auto loader = make<RepeatLoader>("http://harbour.test/", false);
    loader->setFails(3);
    loader->start(UrlVariables{{"pid", "1"}})
        .then(unowned([&](const Bytes& data) { story += asText(data); }))
        .failed(unowned([&](const Error& error) { story += error.message() + " " + toText(error.id()); }));
    // Three silent attempts end at 63 + 30 = 93 seconds, so 200 seconds leave room for a second,
    // unwanted ending to show up in the story.
    machine.advance(200'000);
    return story;
}

}  // namespace

TEST(RepeatLoader, TriesAgainWithGrowingPausesAndSettlesOnce) {
    appConfig().set("connection_key", "a key for tests.");
    appConfig().set("connection_iv", "a start vector..");
    const std::string good = AES().encryptString2Base64("<xml/>");
    // Pauses grow from one second to two, so quick failures give attempts at 0, 1 and 3. Silence
    // costs 30 seconds more: 0 + 30 + 1 = 31, then 31 + 30 + 2 = 63. An answer sent at 40 seconds
    // arrives during the second attempt and still counts if it is good.
    struct {
        const char* what;
        std::vector<Reply> replies;
        const char* story;
    } cases[] = {
        {"the third attempt goes well", {{0, 404, "lost"}, {0, 200, "garbage"}, {0, 200, good}}, "0 1 3 <xml/>"},
        {"nobody answers", {}, "0 31 63 Timeout. 2032"},
        {"the first answer is late, but the first", {{40'000, 200, good}}, "0 31 <xml/>"},
        {"a late refusal fails no second time", {{40'000, 500, ""}}, "0 31 63 Timeout. 2032"},
        {"the server is broken", {{0, 500, ""}, {0, 500, ""}, {0, 500, ""}}, "0 1 3 Bad response code: 500 0"},
    };
    for (const auto& c : cases) EXPECT_EQ(tried(c.replies), c.story) << c.what;
}
