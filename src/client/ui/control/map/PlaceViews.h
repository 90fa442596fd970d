#pragma once

#include "client/game/enum/ObjectType.h"

namespace brinvale {

class UIView;

/// What one kind of place has above the map.
struct PlaceViews {
    ObjectType kind;
    const UIView& overlay;
    const UIView* window = nullptr;  ///< that of a tap; some have none
    int layer = 0;

    /// An error for a kind that isn't listed.
    static const PlaceViews& of(ObjectType kind);
};

}  // namespace brinvale
