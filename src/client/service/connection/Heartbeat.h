#pragma once

#include "base/Object.h"

namespace brinvale {

/// Lets the server hear from a player who does nothing, and the player from the server: at a fixed period an empty task
/// joins the queue, and the next collection begins the next period.
class Heartbeat : public Object {
public:
    void init() override;

private:
    void startWaiting();
    void send();

    int _heartbeatInterval = 6000;  // seconds
};

}  // namespace brinvale
