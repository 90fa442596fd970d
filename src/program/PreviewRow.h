#pragma once

#include "ui/base/IView.h"
#include "ui/collections/UIStringMap.h"

namespace brinvale {

/// Lets the lists of a view show the items that the view itself gives them, without the game. An item is a list of
/// texts and pictures: the first text goes to the row's first label with an id, the second to the second one, and so
/// on; pictures likewise. A text like "${MATERIAL_FISH}" is shown in the player's language.
void previewLists(const UIStringMap& components, const UIDataProvider& texts);

}  // namespace brinvale
