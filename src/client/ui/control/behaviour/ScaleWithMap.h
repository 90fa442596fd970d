#pragma once

#include <array>
#include <optional>
#include <vector>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class IWorldScreen;

/// Lets a window over the map grow and shrink with the zoom, and hides its texts from far away. The view is drawn for
/// the largest zoom; only controls with an id are scaled. A row stays as wide as what it holds.
class ScaleWithMap : public BaseViewController {
public:
    void start() override;

    /// The first call takes the controls as they are now, but for hidden labels, and fits them to the zoom.
    void getComponentsAndUpdate();
    /// These come and go with the labels.
    void setHideComponentsOnLabelScale(std::vector<Ref<IBaseControl>> controls) { _withLabels = std::move(controls); }

private:
    /// A control as the view has it.
    struct ComponentData {
        explicit ComponentData(Ref<IBaseControl> control);
        void place(double factor) const;
        void size(double factor) const;

        Ref<IBaseControl> control;
        Ref<Label> label;
        Ref<UILayout> row;
        Rect area;
        std::array<double, 6> sides{};   // of its layout data
        std::array<double, 3> spaces{};  // of a row: at its ends, and its gap
        int fontSize = 0;
    };

    void onCameraUpdate();

    Weak<IWorldScreen> _map;
    std::optional<double> _lastScale;
    std::vector<ComponentData> _componentData;
    std::vector<Ref<IBaseControl>> _withLabels;
};

}  // namespace brinvale
