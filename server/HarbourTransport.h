#pragma once

#include <memory>

#include "server/HarbourServer.h"

namespace brinvale {

/// Brings requests to a harbour server inside the process, through whatever weather there is on the way.
class HarbourTransport : public HttpTransport {
public:
    /// What happens to a request.
    using Weather = std::function<Fault(const HttpRequest&)>;
    /// Hears why the harbour can't keep its books.
    using Listener = std::function<void(const HttpRequest&, const Error&)>;

    /// The weather is that of the server's script unless it is given.
    explicit HarbourTransport(std::shared_ptr<HarbourServer> server, Weather weather = nullptr,
                              Listener onTrouble = nullptr);

    void send(HttpRequest request, HttpAnswer answer) override;

private:
    std::shared_ptr<HarbourServer> _server;
    Weather _weather;
    Listener _onTrouble;
};

}  // namespace brinvale
