#pragma once

#include <string>

namespace brinvale {

/// The address with a fresh query, so that no copy on the way answers it.
std::string uncached(const std::string& address);

}  // namespace brinvale
