#pragma once

#include "base/Object.h"
#include "base/ProcessState.h"

namespace brinvale {

/// What this device brings for one of the small interfaces behind which a phone's services stand; none where it has no
/// such service. A port, a stand-in or a test puts its own here: `extension<StoreExtension>() = make<MyStore>();`.
template <class Interface>
Ref<Interface>& extension() {
    return ProcessState::of<Ref<Interface>>();
}

}  // namespace brinvale
