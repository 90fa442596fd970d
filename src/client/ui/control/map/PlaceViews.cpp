/*
 * Holds one row for each kind of place that the map can show and looks rows up by kind. A row
 * joins the overlay above the place with the window of a tap and the layer which that window opens
 * on.
 */
#include "client/ui/control/map/PlaceViews.h"

#include <algorithm>

#include "base/Error.h"
#include "client/service/screens/IWindows.h"
#include "client/service/screens/UIView.h"

namespace brinvale {

namespace {

// Rows that stop after the overlay keep the defaults, so the hometown and the map editor's
// location have a nullptr window and layer 0. Callers must check the window before they use it.
const PlaceViews VIEWS_OF_PLACES[] = {
    {ObjectType::HOMETOWN, UIView::HOMETOWN_MAP_INFO},
    {ObjectType::MAP_EDITOR_LOCATION, UIView::MAP_EDITOR_LOCATION_MAP_INFO},
    // These leave the map usable.
    {ObjectType::UPGRADEABLE, UIView::UPGRADEABLE_MAP_INFO, &UIView::UPGRADEABLE_SEND_SHIP,
     WindowLayer::LAST_WORLD_LAYER},
    {ObjectType::SOCIAL_CONTRACTOR, UIView::SOCIAL_CONTRACTOR_MAP_INFO, &UIView::SOCIAL_CONTRACTOR_SEND_SHIP,
     WindowLayer::LAST_WORLD_LAYER},
    {ObjectType::OUTPOST, UIView::OUTPOST_MAP_INFO, &UIView::OUTPOST_SEND_SHIP, WindowLayer::LAST_WORLD_LAYER},
    {ObjectType::SHIPWRECK, UIView::SHIPWRECK_MAP_INFO, &UIView::SHIPWRECK_SEND_SHIP, WindowLayer::LAST_WORLD_LAYER},
    {ObjectType::SHIPTREASURE, UIView::SHIPTREASURE_MAP_INFO, &UIView::SHIPTREASURE_SEND_SHIP,
     WindowLayer::LAST_WORLD_LAYER},
    // These cover it.
    {ObjectType::CROSSROAD, UIView::CROSSROAD_MAP_INFO, &UIView::CROSSROAD, WindowLayer::WINDOW},
    {ObjectType::CONTRACTOR, UIView::CONTRACTOR_MAP_INFO, &UIView::CONTRACTOR_SEND_SHIP, WindowLayer::WINDOW},
    {ObjectType::GLOBAL_CONTRACTOR, UIView::GLOBAL_CONTRACTOR_MAP_INFO, &UIView::GLOBAL_CONTRACTOR_SEND_SHIP,
     WindowLayer::WINDOW},
    {ObjectType::MARKETPLACE, UIView::MARKETPLACE_MAP_INFO, &UIView::MARKETPLACE_SEND_SHIP, WindowLayer::WINDOW},
    {ObjectType::DEALER, UIView::DEALER_MAP_INFO, &UIView::DEALER_SEND_SHIP, WindowLayer::WINDOW},
};

}  // namespace

const PlaceViews& PlaceViews::of(ObjectType kind) {
    // The kinds are unique, so the order of the rows doesn't matter to the search.
    const auto found = std::ranges::find(VIEWS_OF_PLACES, kind, &PlaceViews::kind);
    if (found != std::end(VIEWS_OF_PLACES)) return *found;
    // The result is a reference and can't stand for "none", hence the throw.
    throw Error("The map has no windows for a " + std::string(kind.toString()));
}

}  // namespace brinvale
