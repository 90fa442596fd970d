#pragma once

#include <cstdint>
#include <string>

#include "base/Time.h"
#include "client/game/definition/live/SpecialPackDefinition.h"

namespace brinvale {

/// What has become of one pack for this player. Times are seconds of the server's clock.
class SpecialPackVO {
public:
    static constexpr std::int64_t NO_END = END_OF_TIME;
    /// An offer that the player finds at login lasts at least so long.
    static constexpr std::int64_t MIN_DURATION_TIME = 300;

    SpecialPackVO(Ref<SpecialPackDefinition> definition, std::int64_t loginTime)
        : _definition(std::move(definition)), _loginTime(loginTime) {}

    const Ref<SpecialPackDefinition>& definition() const { return _definition; }
    const std::string& defId() const { return _definition->defId(); }

    bool isNotActivated() const { return _activated == 0; }
    void activate(std::int64_t now) { _activated = now; }
    bool isPurchased() const { return _purchased != 0; }
    void purchase(std::int64_t now) { _purchased = now; }

    std::int64_t realEndTime() const;
    /// The end that the player is shown.
    std::int64_t flexedEndTime() const;
    bool timeOk(std::int64_t now) const { return _definition->startTime() < now && now < flexedEndTime(); }
    /// Whether it is meant for a player with this highest and average payment.
    bool paymentOk(double paymentMax, double paymentAvg) const;

    std::string toString() const { return "Special pack " + defId(); }

private:
    Ref<SpecialPackDefinition> _definition;
    std::int64_t _loginTime;
    std::int64_t _activated = 0;
    std::int64_t _purchased = 0;
};

}  // namespace brinvale
