/*
 * Plays a client's part in the encrypted exchange with a harbour, so that a test can send whatever
 * words it likes. Set send first, then log in: login fills pid, session and game, which
 * synchronize and stock build on. task and synchronize turn short words into a signed, numbered
 * collection.
 */
#pragma once

#include <functional>

#include "base/Numbers.h"
#include "client/game/protocol/AES.h"
#include "client/game/utils/Texts.h"
#include "platform/Codecs.h"
#include "server/HarbourServer.h"
#include "server/Wire.h"

namespace brinvale {

/// Speaks to a harbour word by word, with no client in between.
struct Caller {
    using Fields = std::vector<std::pair<std::string, std::string>>;

    XmlDocument call(const std::string& action, const Fields& fields) const {
        const Bytes reply = send(AES().post("/public/?a=" + action, formEncode(fields))).body;
        return XmlDocument::parse(AES().decryptFromBase64(asText(reply)), action);
    }

    /// Logs in and enters the game. Answers the refusal's code, or 0.
    int login(const std::string& type, const std::string& identity, const std::string& password = "") {
        const XmlDocument reply =
            call("mobile.login", {{"login_type", type}, {"identity", identity}, {"credentials", password}});
        // A refusal here leaves the members as the last login set them.
        if (const int code = codeOf(reply)) return code;
        pid = reply.root().textOf("pid");
        token = reply.root().textOf("login_token");
        // The first reply's session_id serves to open this second call; the session that signs
        // collections comes from the second answer.
        game = call("client.login", {{"pid", pid}, {"session_id", std::string(reply.root().textOf("session_id"))}});
        session = game.root().textOf("session_id");
        confirmed = 0;
        return codeOf(game);
    }

    /// "remove_material def_id=4 amount=1" as a task of that time.
    static std::string task(std::string_view words, std::int64_t time) {
        // In the example, remove_material has no equals sign and becomes the action, def_id=4
        // becomes a def_id element, and the time closes the task.
        std::string text = "<task>";
        for (const std::string_view word : split(words, ' ')) {
            const auto halves = split(word, '=', 2);
            text += halves.size() == 2 ? element(halves[0], halves[1]) : element("action", word);
        }
        return text + element("time", toText(time)) + "</task>";
    }

    /// Sends the tasks as the next collection, or under the given number.
    XmlDocument synchronize(const std::string& tasks, std::optional<int> number = std::nullopt) {
        const std::string data =
            "<xml>" + tasks + element("task_id", toText(number.value_or(confirmed + 1))) + "</xml>";
        // The signature is made over the very text that is sent, so data mustn't change in
        // between.
        const XmlDocument reply =
            call("client.synchronize",
                 {{"pid", pid}, {"session_id", session}, {"data", data}, {"sig", signatureOf(data, session)}});
        // A refused collection doesn't move the count: after 3 is confirmed, a refused 4 is
        // followed by another 4.
        if (!codeOf(reply)) confirmed = parseLeadingInt(reply.root().textOf("task_id"));
        return reply;
    }

    static int codeOf(const XmlNode& reply) { return parseLeadingInt(reply.textOf("error_code")); }

    /// As the last login told it.
    double stock(std::string_view id) const {
        // synchronize doesn't touch game, so the effect of tasks shows here after a new login.
        for (const XmlNode item : game.child("material").children())
            if (item.textOf("def_id") == id) return parseReal(item.textOf("amount"));
        return 0;
    }

    std::function<HarbourServer::Reply(const HttpRequest&)> send;
    std::string pid, token, session;
    XmlDocument game;
    int confirmed = 0;
};

}  // namespace brinvale
