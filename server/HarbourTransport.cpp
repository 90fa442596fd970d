#include "server/HarbourTransport.h"

#include "platform/Platform.h"

namespace brinvale {

HarbourTransport::HarbourTransport(std::shared_ptr<HarbourServer> server, Weather weather, Listener onTrouble)
    : _server(std::move(server)), _weather(std::move(weather)), _onTrouble(std::move(onTrouble)) {
    if (!_weather) _weather = [server = _server](const HttpRequest& request) { return server->nextFault(request); };
}

void HarbourTransport::send(HttpRequest request, HttpAnswer answer) {
    const Fault fault = _weather(request);
    if (fault.breaks) {
        platform().timers().after(0, unowned([answer] { answer.fail("The connection broke"); }));
        return;
    }
    if (fault.losesRequest) return;
    const auto arrive = [server = _server, onTrouble = _onTrouble, request = std::move(request), answer, fault] {
        const HarbourServer::Reply reply = server->answer(request, fault);
        if (fault.repeats) server->answer(request, fault);
        if (reply.trouble && onTrouble) onTrouble(request, *reply.trouble);
        if (fault.losesReply) return;
        const auto hear = [answer, reply] {
            answer.status(reply.status);
            answer.complete(reply.body);
        };
        platform().timers().after(fault.replyDelay, unowned(hear));
    };
    platform().timers().after(fault.requestDelay, unowned(arrive));
}

}  // namespace brinvale
