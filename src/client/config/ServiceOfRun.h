#pragma once

#include "client/config/GameContext.h"

namespace brinvale {

/// For code that may run while a run is built or taken apart, or between two: nullptr when the service isn't there.
template <class Service>
Service* serviceOfRun() {
    return GameContext::exists() ? context().find<Service>() : nullptr;
}

}  // namespace brinvale
