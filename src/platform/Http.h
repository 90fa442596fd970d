#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/Error.h"
#include "base/Signal.h"
#include "platform/Bytes.h"

namespace brinvale {

struct HttpRequest {
    std::string method = "GET";
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers = {};
    Bytes body = {};

    /// A form as the body of a POST.
    static HttpRequest form(std::string url, const std::vector<std::pair<std::string, std::string>>& fields);
};

/// A request under way. Events come in later turns: the status, progress, then either the body or an error. Any answer
/// of a server is a completion, whatever its status; errors are failures of the way there and carry NETWORK_ERROR.
/// A request that was refused before it left has an error with id 0. Closing the call, or letting go of it, silences
/// it.
class HttpCall : public Object {
public:
    static constexpr int NETWORK_ERROR = 2032;

    UISignal1<int> onStatus;
    UISignal2<std::int64_t, std::int64_t> onProgress;  ///< bytes so far, bytes in all (0 when unknown)
    UISignal1<const Bytes&> onComplete;
    UISignal1<const Error&> onError;

    /// 0 until the server has answered.
    int status() const { return _status; }
    void close() { dispose(); }

protected:
    void onDispose() override;

private:
    friend class HttpAnswer;
    int _status = 0;
    std::function<void()> _stop;
};

/// The way back from a transport to the call. Belongs to the main thread, and is never used inside HttpTransport::send.
class HttpAnswer {
public:
    explicit HttpAnswer(const Ref<HttpCall>& call) : _call(call) {}

    /// Whether anybody still listens.
    bool isOpen() const;
    /// What closing the call should do to the work behind it.
    void onClose(std::function<void()> stop) const;

    void status(int status) const;
    void progress(std::int64_t loaded, std::int64_t total) const;
    void complete(const Bytes& body) const;
    void fail(const std::string& message, int id = HttpCall::NETWORK_ERROR) const;

private:
    Weak<HttpCall> _call;
};

/// Carries requests to a server: over the network, or inside the process for tests and demonstrations.
class HttpTransport {
public:
    virtual ~HttpTransport() = default;
    virtual void send(HttpRequest request, HttpAnswer answer) = 0;
};

/// Requests to servers. Only http and https addresses are sent to.
class Http {
public:
    explicit Http(std::unique_ptr<HttpTransport> transport) : _transport(std::move(transport)) {}

    /// The caller holds the call for as long as it wants to hear of it.
    Ref<HttpCall> send(HttpRequest request);

    void setTransport(std::unique_ptr<HttpTransport> transport) { _transport = std::move(transport); }

private:
    std::unique_ptr<HttpTransport> _transport;
};

}  // namespace brinvale
