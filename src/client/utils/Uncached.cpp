/*
 * Appends "?" and a random fraction between 0 and 1 to an address that has no query yet.
 */
#include "client/utils/Uncached.h"

#include "base/Numbers.h"
#include "client/game/utils/Utils.h"

namespace brinvale {

std::string uncached(const std::string& address) {
    constexpr int PARTS = 1'000'000'000;
    return address + "?" + toText(Utils::randomNumber(1, PARTS - 1) / static_cast<double>(PARTS));
}

}  // namespace brinvale
