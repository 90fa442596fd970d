#include "client/ui/control/pieces/CardRow.h"

#include <algorithm>

#include "ui/base/Position.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void fitCards(ListControl& list, int count) {
    const auto& places = list.rendererPositions();
    const double first = places.at(0)->x(), pitch = places.at(1)->x() - first;
    list.layoutData()->setMaxWidth(first + pitch * std::max(count, 1));
}

}  // namespace brinvale
