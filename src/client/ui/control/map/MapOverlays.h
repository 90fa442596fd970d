#pragma once

#include "client/ui/control/BaseController.h"

namespace brinvale {

class MapLocationModel;
class UIView;
struct MapModelEvent;

/// Keeps one overlay over every place that is in sight, from start() to stop(). Those of the MapModel's places leave by
/// themselves; all others are made anew, kind by kind, whenever their model has more or fewer to show.
class MapOverlays : public BaseController {
public:
    void start();

private:
    void onLocationsAdded(const MapModelEvent& event);
    void showLocations(const std::vector<Ref<MapLocationModel>>& places);
    /// Shows the overlays of what the model's getter lists, now and after each of the changes.
    template <class Model, class Places>
    void follow(Model& model, Places places, const UIView& id, std::initializer_list<std::string_view> changes);
};

}  // namespace brinvale
