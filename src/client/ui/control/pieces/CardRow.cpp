/*
 * Limits a card list's width to a whole number of cards, measured from the places of its first
 * two, so the list must have at least two.
 */
#include "client/ui/control/pieces/CardRow.h"

#include <algorithm>

#include "ui/base/Position.h"
#include "ui/base/layout/UILayoutData.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void fitCards(ListControl& list, int count, bool isBesidePoster) {
    const auto& places = list.rendererPositions();
    const double first = places.at(0)->x(), pitch = places.at(1)->x() - first;
    // Beside a poster all places count; otherwise only the cards, but at least one. With the first
    // at 10, a pitch of 200 and 3 cards, the width is 610.
    const int room = isBesidePoster ? static_cast<int>(places.size()) : std::max(count, 1);
    list.layoutData()->setMaxWidth(first + pitch * room);
}

}  // namespace brinvale
