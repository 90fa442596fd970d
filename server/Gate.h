#pragma once

#include <chrono>
#include <list>
#include <string>

#include "server/HarbourServer.h"

namespace brinvale {

/// A socket in front of a harbour, for this machine only. It speaks just the HTTP that the game and a browser need: one
/// GET or POST a connection, small, and whole within seconds. It never waits for one visitor while another could be
/// served.
class Gate {
public:
    /// Takes the port for itself alone; 0 takes a free one. Throws when it can't be had.
    explicit Gate(int port);
    ~Gate();
    Gate(const Gate&) = delete;
    Gate& operator=(const Gate&) = delete;

    /// "http://127.0.0.1:8099/"
    std::string address() const;

    /// Does what can be done now. When there is nothing, it waits that long for it.
    void serve(HarbourServer& harbour, std::chrono::milliseconds patience);

private:
    using Time = std::chrono::steady_clock::time_point;
    struct Visitor;

    void admit();
    void advance(Visitor& visitor, HarbourServer& harbour);
    void listenTo(Visitor& visitor, HarbourServer& harbour);
    int readHead(Visitor& visitor, std::string_view head) const;
    bool isOurs(std::string_view host) const;

    int _socket = -1;
    int _port = 0;
    std::list<Visitor> _visitors;
};

}  // namespace brinvale
