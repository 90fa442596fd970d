#pragma once

#include <memory>

#include "platform/Http.h"

namespace brinvale {

class Background;

/// Carries requests over the network, on a thread of its own.
class CurlTransport : public HttpTransport {
public:
    explicit CurlTransport(Background& background);
    ~CurlTransport() override;

    void send(HttpRequest request, HttpAnswer answer) override;

private:
    struct Network;
    Background& _background;
    std::shared_ptr<Network> _network;
};

}  // namespace brinvale
