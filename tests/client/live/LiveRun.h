/*
 * Gives live tests a logged-in game with a server inside the process. Tasks gather in the
 * communication stack until flush() sends them; confirm() then decrypts the request, keeps its
 * tasks as text and answers with the task id and whatever push() has left. sent() hands the kept
 * lines to the test and forgets them.
 */
#pragma once

#include "../fleet/FleetRun.h"
#include "NotingScreens.h"
#include "client/game/protocol/AES.h"
#include "client/game/rules/GeneratedReward.h"
#include "client/service/localization/Localization.h"
#include "platform/Codecs.h"

namespace brinvale {

/// A run with all models, and a server that confirms whatever it is sent. The player is number 77 and of level 5, which
/// takes 100 experience; the content version 5 is new.
class LiveRun : public FleetRun {
protected:
    LiveRun() {
        define(ObjectType::CONTENT_SETTINGS, "<item def_id='1' name='Current' content_version='5'/>");
        define(ObjectType::CAPTAIN, "<item def_id='3' event_id='0' hide='1' charges='2' bonus_amount='10'/>");
        // The address only has to be there, since every request ends in confirm().
        context().sessionData().parseFrom(spelledOut("<session server_url='http://harbour.test/'/>"));
        const auto texts = make<Localization>();
        texts->loadLoca("HALL*#*Town hall\nYARD*#*Shipyard\nBRIG*#*Brig\nCOINS*#*Coins\n", LocalizationId::MAIN);
        GameContext::setValue(texts);
        machine.serve([this](const HttpRequest& request, HttpAnswer answer) { confirm(request, answer); });
    }

    void showScreens() { GameContext::setValue(screens); }

    /// The tasks since the last call, a line each: "move_building inst_id=4 x=9 y=10". With `only`, those whose action
    /// has that in it.
    std::string sent(std::string_view only = "") {
        flush();
        std::string lines;
        // Empties the whole list, so tasks that don't match are lost too and can't be asked for
        // later.
        for (const std::string& task : std::exchange(_tasks, {}))
            if (task.substr(0, task.find(' ')).find(only) != std::string::npos) lines += task + "\n";
        return lines;
    }

    /// Lets a reply bring these elements, written with attributes as fields.
    void push(const std::string& elements) {
        _push = spelledOut("<push>" + elements + "</push>").root().write();
        // A reply needs a request, so a task of no other use is sent along. confirm() leaves it
        // out of the lines.
        context().communicationStack().addTask(Task(CARRIER));
        flush();
    }
    void reachLevel(int level) {
        // The experience is filled up first, then the server's word raises the level.
        context().playerModel().updateXp(toInt32(context().playerModel().xpNext()));
        push("<level_up>" + toText(level) + "</level_up>");
    }

    /// The server second in so many seconds.
    static std::string in(int seconds) { return toText(NOW + seconds); }

    /// "material 1 160, xp 0 20"
    static std::string textOf(const std::vector<Ref<GeneratedRewardData>>& rewards) {
        std::string text;
        for (const auto& reward : rewards)
            text += (text.empty() ? "" : ", ") + std::string(reward->objectTypeStr()) + " " + reward->defId() + " " +
                    toText(reward->amount());
        return text;
    }

    Ref<NotingScreens> screens = make<NotingScreens>();

private:
    static constexpr const char* CARRIER = "carrier";

    void flush() {
        CommunicationStack& stack = context().communicationStack();
        // Sending is allowed only for the length of this call. advance(0) delivers the answer
        // without moving the clock, and pausing again lets later tasks gather.
        stack.synchroPaused = false;
        stack.finish(unowned([](bool) {}));
        machine.advance(0);
        stack.synchroPaused = true;
    }

    static std::string fieldsOf(const XmlNode& element) {
        std::string text;
        for (const XmlNode field : element.children()) {
            // The action already leads the line, and the time would tie expected texts to the
            // clock.
            if (field.name() == "action" || field.name() == "time") continue;
            // Nested fields go in brackets, without their leading space: a=1 b=[c=2].
            const std::string value =
                field.children().empty() ? std::string(field.text()) : "[" + fieldsOf(field).substr(1) + "]";
            text += " " + (field.name() == "reward" ? value : std::string(field.name()) + "=" + value);
        }
        return text;
    }

    void confirm(const HttpRequest& request, HttpAnswer& answer) {
        const std::string body(asText(request.body));
        // The form's value is encoded twice: once around the encrypted body, once around the
        // collection inside it, which follows a five-character key and ends at the first "&".
        const std::string form = AES().decryptFromBase64(urlDecode(body.substr(body.find('=') + 1)));
        const auto collection = XmlDocument::parse(urlDecode(form.substr(5, form.find('&') - 5)), "a collection");
        for (const XmlNode task : collection.children("task"))
            if (task.textOf("action") != CARRIER) _tasks.push_back(std::string(task.textOf("action")) + fieldsOf(task));
        answer.status(200);
        // Taking _push out here makes sure that only one reply carries it.
        answer.complete(toBytes(AES().encryptString2Base64("<xml>" + collection.child("task_id").write() +
                                                           std::exchange(_push, "") + "</xml>")));
    }

    std::vector<std::string> _tasks;
    std::string _push;
};

}  // namespace brinvale
