#pragma once

#include <cstddef>
#include <functional>

namespace brinvale::tools {

/// Does the work for each index, on all cores. What one of them throws is thrown on when all have ended.
void together(std::size_t count, const std::function<void(std::size_t)>& work);

}  // namespace brinvale::tools
