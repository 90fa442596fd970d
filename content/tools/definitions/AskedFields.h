#pragma once

#include <set>
#include <string_view>

namespace brinvale::tools {

/// Every field that was asked for since the set was last cleared. To know that, the packer reads the game's items in a
/// way of its own.
std::set<std::string_view>& askedFields();

}  // namespace brinvale::tools
