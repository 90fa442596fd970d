/*
 * Ties a window to one building for as long as it shows it. New data first releases the former
 * building, then listens to the new one and calls fill; stopping releases it too. Derived windows
 * override the hooks, and whatever they start in fill they can end in leave. A small trait
 * animates a sleeper's label.
 */
#include "client/ui/control/city/BuildingBubble.h"

#include "client/config/GameContext.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/UIService.h"

namespace brinvale {

void BuildingBubble::setData(const BuildingWindowData& data) {
    drop();
    if (!(_building = data.building)) return;
    mapListener(*_building, BuildingModelStateEvent::STATE_CHANGED, on(this, "state", [this] {
        if (_building) onStateChanged();
    }));
    mapListener(*_building, BuildingModelEvent::SELECTION_CHANGED, on(this, "selection", [this] {
        if (_building) onSelectionChanged();
    }));
    mapListener(*_building, BuildingModelEvent::POSITION_CHANGED, on(this, "position", [this] {
        if (_building) onMoved();
    }));
    fill();
}

void BuildingBubble::drop() {
    if (!_building) return;
    // Listeners are told apart by owner and name, so the empty function matches the one mapped in
    // setData. The names must stay the same in both places.
    unmapListener(*_building, BuildingModelStateEvent::STATE_CHANGED, on(this, "state", [] {}));
    unmapListener(*_building, BuildingModelEvent::SELECTION_CHANGED, on(this, "selection", [] {}));
    unmapListener(*_building, BuildingModelEvent::POSITION_CHANGED, on(this, "position", [] {}));
    if (_update) context().synchronizedTime().removeTrigger(std::exchange(_update, {}));
    // Called while the building is still set, so that an override can use it.
    leave();
    _building = nullptr;
}

void BuildingBubble::stop() {
    drop();
    ViewController::stop();
}

Rect BuildingBubble::anchor() const { return _building->bounds(); }

void BuildingBubble::onMoved() { context().ui().updateBounds(id(), anchor()); }

void BuildingBubble::everySecond(const Callback<>& update) {
    // Only the last callback is kept for drop to remove, so call this once for each building.
    context().synchronizedTime().addTrigger(_update = update, 1, true);
    update();
}

void Snoring::start() {
    BaseViewController::start();
    context().synchronizedTime().addTrigger(on<&Snoring::breathe>(this), 0.5, true);
    breathe();
}

void Snoring::stop() {
    if (started()) context().synchronizedTime().removeTrigger(on<&Snoring::breathe>(this));
    BaseViewController::stop();
}

void Snoring::breathe() {
    std::string letters = "ZZZ";
    // Wraps round after three steps, as the index is taken modulo the length.
    letters[_small++ % letters.size()] = 'z';
    _lblZZZ->setText(letters);
}

}  // namespace brinvale
