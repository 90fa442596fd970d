/*
 * Answers two questions about a pack, when it ends and whether a player's payments fit its
 * audience, from the definition and the times stored for this player.
 */
#include "client/model/special_pack/SpecialPackVO.h"

namespace brinvale {

std::int64_t SpecialPackVO::realEndTime() const {
    // Once activated, a pack with a duration ends that long after activation, or at the moment of
    // purchase.
    if (!isNotActivated() && _definition->duration() != 0)
        return isPurchased() ? _purchased : _activated + _definition->duration();
    return _definition->endTime() != 0 ? _definition->endTime() : NO_END;
}

std::int64_t SpecialPackVO::flexedEndTime() const {
    const std::int64_t end = realEndTime();
    // With a login at 1000, a real end of 1100 becomes 1300, while 999 and 1300 stay as they are.
    return end >= _loginTime && end < _loginTime + MIN_DURATION_TIME ? _loginTime + MIN_DURATION_TIME : end;
}

bool SpecialPackVO::paymentOk(double paymentMax, double paymentAvg) const {
    const SpecialPackAudience& rule = _definition->audience();
    // Here -1 means no limit, 0 admits only those who never paid, and a positive limit shuts
    // non-payers out.
    const bool isHighestOk =
        rule.paymentMax == -1 ||
        (rule.paymentMax == 0 ? paymentMax == 0 : paymentMax != 0 && paymentMax <= rule.paymentMax);
    const bool isHighEnough = rule.paymentAvgMin == -1 || rule.paymentAvgMin <= paymentAvg;
    const bool isLowEnough =
        rule.paymentAvgMax == -1 || (rule.paymentAvgMax == 0 && paymentAvg == 0) || paymentAvg < rule.paymentAvgMax;
    return isHighestOk && isHighEnough && isLowEnough;
}

}  // namespace brinvale
