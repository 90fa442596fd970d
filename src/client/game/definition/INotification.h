#pragma once

#include <cstdint>

#include "client/game/enum/NotificationType.h"
#include "client/game/enum/ObjectType.h"

namespace brinvale {

/// What can carry a badge.
class INotification {
public:
    virtual ~INotification() = default;
    virtual NotificationType notifType() const = 0;
    /// The thing's id among its kind.
    virtual std::int32_t notifId() const = 0;
    virtual ObjectType objectType() const = 0;
    /// The content version that the badge belongs to; 0 for none.
    virtual std::int32_t versionId() const { return 0; }
    /// The seasonal event that the badge belongs to; 0 for none.
    virtual std::int32_t notifEventId() const { return 0; }
};

}  // namespace brinvale
