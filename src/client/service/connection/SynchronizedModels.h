#pragma once

#include "client/service/connection/StateSnapshot.h"

namespace brinvale {

/// The player's models as the connection meets them.
class SynchronizedModels {
public:
    virtual ~SynchronizedModels() = default;

    virtual int level() const = 0;

    /// What the player will own once the server has applied every queued task.
    virtual StateSnapshot snapshot() const = 0;

    /// Takes over what only the server decides: the children of a reply's "push".
    virtual void apply(const XmlNode& push) = 0;
};

}  // namespace brinvale
