#pragma once

#include <vector>

#include "base/Object.h"

namespace brinvale {

class IView;
class ListControl;

/// Makes lists that stand side by side as wide as their items, and their window wide enough for them. An empty list is
/// hidden; what the narrowest screen has no room for is reached by dragging.
void fitTiles(const IView& window, const std::vector<Ref<ListControl>>& lists);

}  // namespace brinvale
