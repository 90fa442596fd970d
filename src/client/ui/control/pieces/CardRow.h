#pragma once

namespace brinvale {

class ListControl;

/// Makes room on a catalogue's page for so many cards, so that a few stand in the middle, or beside a poster at the
/// left. It comes before the items.
void fitCards(ListControl& list, int count, bool isBesidePoster = false);

}  // namespace brinvale
