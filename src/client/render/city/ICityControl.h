#pragma once

#include "client/model/ChangeData.h"

namespace brinvale {

class IInteractable;

/// The windows over the city, as the screen below them sees them. It passes on to them what the game asks of the
/// ICityView and only they can answer.
class ICityControl {
public:
    virtual ~ICityControl() = default;

    virtual bool isBuilding() const = 0;
    virtual void showResourceAndXpChange(IInteractable& over, const BaseChangeData& change) = 0;
    /// nullptr for a tap on nothing.
    virtual void handleUp(IInteractable* target) = 0;
};

}  // namespace brinvale
