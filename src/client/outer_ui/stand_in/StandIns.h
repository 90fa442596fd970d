#pragma once

namespace brinvale {

/// Gives a device that has neither a store nor advertising videos one of each to play with. Once, at launch.
void offerStandIns();

}  // namespace brinvale
