#include "server/Fault.h"

#include "base/Error.h"
#include "base/Numbers.h"

namespace brinvale {

std::deque<Fault> Fault::parse(std::string_view script) {
    std::deque<Fault> faults;
    constexpr std::string_view SEPARATORS = ", \t\n";
    for (std::size_t at = script.find_first_not_of(SEPARATORS); at != script.npos;
         at = script.find_first_not_of(SEPARATORS, at)) {
        const std::size_t end = std::min(script.find_first_of(SEPARATORS, at), script.size());
        const std::string_view entry = script.substr(at, end - at);
        const std::string_view word = entry.substr(0, entry.find(':'));
        const int value = word.size() < entry.size() ? parseLeadingInt(entry.substr(word.size() + 1)) : 0;
        at = end;

        Fault fault;
        if (word == "cut")
            fault.breaks = true;
        else if (word == "drop")
            fault.losesRequest = true;
        else if (word == "mute")
            fault.losesReply = true;
        else if (word == "delay")
            fault.requestDelay = value;
        else if (word == "late")
            fault.replyDelay = value;
        else if (word == "repeat")
            fault.repeats = true;
        else if (word == "status")
            fault.status = value;
        else if (word == "refuse")
            fault.refusal = value;
        else if (word == "refuse-task")
            fault.taskRefusal = value;
        else if (word == "garble")
            fault.garbles = true;
        else if (word == "no-time")
            fault.forgetsTime = true;
        else if (word == "wrong-id")
            fault.confusesId = true;
        else if (word != "ok")
            throw Error("there is no fault named " + std::string(word));
        faults.push_back(fault);
    }
    return faults;
}

}  // namespace brinvale
