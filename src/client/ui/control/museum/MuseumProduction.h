#pragma once

#include "client/ui/control/city/BuildingBubble.h"

namespace brinvale {

class IInteractable;

/// The bubble over the museum: the coins that are ready, and how long more will come. A tap on it or on the museum
/// takes them.
class MuseumProduction : public BuildingBubble {
public:
    void init() override;
    void start() override;

    /// Whether the pointer is over the building.
    bool isMouseOver() const { return _isMouseOver; }
    void setMouseOver(bool isOver);

private:
    void fill() override { everySecond(on<&MuseumProduction::refresh>(this)); }
    void onStateChanged() override { refresh(); }
    void refresh();
    void onClicked(IInteractable& thing);
    void collect();

    Component<IHaveText> _lblFirst, _lblSecond, _lblValue;
    Component<IHaveInteraction> _btnApply;
    Component<IBaseControl> _grpWaiting;
    bool _isMouseOver = false;
};

}  // namespace brinvale
