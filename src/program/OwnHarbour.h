#pragma once

#include <future>
#include <memory>

#include "base/Object.h"
#include "server/HarbourServer.h"
#include "server/books/Database.h"

namespace brinvale {

class Gate;

/// The harbour server inside the program. It takes all the game's requests and needs no port, until one of its pages is
/// opened in the browser.
class OwnHarbour : public Object {
public:
    /// What the game calls it.
    static constexpr std::string_view ADDRESS = "http://harbour.localhost/";

    /// How it takes every request, for rehearsals.
    enum class Presence { THERE, AWAY, SILENT };

    OwnHarbour(std::filesystem::path home, const std::string& start);
    ~OwnHarbour() override;
    void init() override;

    /// Throws when its books or its start can't be had. The next call tries again, unless they were in use: who plays
    /// there may change on the device what this process has read already.
    const std::shared_ptr<HarbourServer>& server();
    const std::string& start() const { return _settings.start; }
    void setPresence(Presence presence) { _presence = presence; }

private:
    struct Transport;

    void take(HttpRequest request, const HttpAnswer& answer);
    Fault weatherOf(const HttpRequest& request) const;
    void explain(const HttpRequest& request, const Error& problem);
    std::string forBrowser(std::string address);

    HarbourServer::Settings _settings;
    std::future<ContentShelf> _shelf;  // filled while the window opens
    std::shared_ptr<HarbourServer> _server;
    std::optional<StorageError> _inUse;
    std::unique_ptr<Gate> _gate;
    Presence _presence = Presence::THERE;
    std::string _knownTrouble;  // with the books, since the last login
};

}  // namespace brinvale
