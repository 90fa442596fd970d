#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class BuildingModel;
struct BuildablesModelEvent;

struct SailorsModelEvent : Event {
    static constexpr std::string_view COUNT_UPDATED = "SailorsModelEvent.COUNT_UPDATED";
    static constexpr std::string_view PRODUCTION_UPDATED = "SailorsModelEvent.PRODUCTION_UPDATED";

    explicit SailorsModelEvent(std::string_view type, bool isBorn = true) : Event(type), isBorn(isBorn) {}
    bool isBorn;  ///< they came by themselves, with time
};

/// The sailors who wait in the city for a ship. New ones come with time until the houses are full; rewards and
/// returning crews may bring more than that.
class SailorsModel : public ContextEventDispatcher {
public:
    /// Begins with the sailors of the login and the buildings that the city has then.
    void start(std::int32_t sailors);

    double sailorsCount() const { return _count; }
    /// New sailors an hour.
    double sailorsRegen() const { return _regen; }
    double sailorsCapacity() const { return _capacity; }

    /// Takes them away when negative.
    void addSailors(double sailors);

private:
    void onBuilt(const BuildablesModelEvent& event);
    void onRemoved(const BuildablesModelEvent& event);
    void updateProduction();
    void update();

    std::vector<Ref<BuildingModel>> _buildings;
    double _count = 0;
    double _regen = 0;
    double _capacity = 0;
    double _lastUpdate = 0;  // the machine's millisecond from which the next sailor counts
};

}  // namespace brinvale
