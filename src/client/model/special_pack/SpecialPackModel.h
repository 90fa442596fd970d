#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/model/special_pack/SpecialPackVO.h"

namespace brinvale {

class SynchronizedTime;

namespace SpecialPackEvent {
inline constexpr std::string_view UPDATE = "SpecialPackEvent.UPDATE";  ///< another pack, or a payment began or ended
inline constexpr std::string_view SHOW_PACK = "SpecialPackEvent.SHOW_PACK";
}  // namespace SpecialPackEvent

/// The special pack that the player is offered now. It is chosen here, by who the player is and what they have paid;
/// the server is told when a new one begins.
class SpecialPackModel : public ContextEventDispatcher {
public:
    /// Needs the player and the events.
    void read(const XmlNode& reply);

    /// There is a pack, and it isn't being paid.
    bool active() const { return _current && !_paymentInProgress; }
    Ref<SpecialPackDefinition> current() const { return _current ? _current->definition() : nullptr; }
    /// Server second; 0 without a pack.
    std::int64_t endTime() const { return _current ? _current->flexedEndTime() : 0; }
    /// The same without the minutes that the login has added.
    std::int64_t realEndTime() const { return _current ? _current->realEndTime() : 0; }
    // What the pack gives; nullptr when there is no such thing.
    const RewardDefinition* rewardShipDefinition() const { return rewardOf(ObjectType::SHIP); }
    const RewardDefinition* rewardGemsDefinition() const;

    // Whether the player has seen a pack in this run.
    bool wasShown(std::string_view defId) const { return _shown.contains(defId); }
    void markShown(std::string_view defId) { _shown.emplace(defId); }

    void setPaymentInProgress(bool inProgress);
    void markAsBought(std::string_view specialPackId, std::int64_t timestamp);

private:
    const RewardDefinition* rewardOf(ObjectType type) const;
    SpecialPackVO* find(std::string_view defId);
    void onXPGained();
    void onLoginCountChanged();
    void onEventActivated();
    void update();
    SpecialPackVO* choose(std::int64_t now);
    bool isMeantForPlayer(const SpecialPackVO& pack) const;
    bool isSetUsed(std::int32_t exclusiveSet) const;
    const SpecialPackVO* getCooldownBlock(std::int64_t now) const;
    void setNextEventTimer();
    void show();

    Ref<SynchronizedTime> _clock;
    std::vector<SpecialPackVO> _queue;  // those of this build, the one to offer first in front
    SpecialPackVO* _current = nullptr;
    bool _paymentInProgress = false;
    std::set<std::string, std::less<>> _shown;
    // As they were at login: a purchase doesn't bring the next offer at once.
    double _paymentAvg = 0;
    double _paymentMax = 0;
    double _paymentTwm = 0;
};

}  // namespace brinvale
