#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/building/BuildingData.h"

namespace brinvale {

class IInteractable;

/// The bubble over the museum: the coins that are ready, and how long more will come. A tap on it or on the museum
/// takes them.
class MuseumProduction : public ViewController<BuildingWindowData> {
public:
    void init() override;
    void start() override;

    /// Whether the pointer is over the building.
    bool isMouseOver() const { return _isMouseOver; }
    void setMouseOver(bool isOver);

private:
    void setData(const BuildingWindowData& data) override;
    void refresh();
    void onClicked(IInteractable& thing);
    void collect();

    Component<IHaveText> _lblFirst, _lblSecond, _lblValue;
    Component<IHaveInteraction> _btnApply;
    bool _isMouseOver = false;
};

}  // namespace brinvale
