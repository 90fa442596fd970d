#pragma once

#include <cstdint>

namespace brinvale {

class BuildingModel;
class IHaveProgress;
class IHaveText;

/// A building's production or its upgrade, by the server's clock.
struct BuildingWork {
    enum Kind { PRODUCTION, UPGRADE };

    bool isRunning() const;
    /// Gems for having it done now; 0 once its time is up.
    std::int32_t speedUpPrice() const;
    /// How far it is and how long it still takes. False, and no change, once its time is up.
    bool show(IHaveProgress& bar, IHaveText& time) const;
    /// Pays the price of this moment and ends the work. Nothing when it has ended by itself.
    void speedUp() const;

    BuildingModel& building;
    Kind kind;

private:
    std::int32_t seconds() const;
    std::int32_t remaining() const;
};

}  // namespace brinvale
