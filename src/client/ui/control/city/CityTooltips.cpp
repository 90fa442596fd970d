#include "client/ui/control/city/CityTooltips.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/boats/BoatCargoModel.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"

namespace brinvale {

namespace {

constexpr double BUILDING_TOOLTIP_DELAY = 0.25;  // seconds
constexpr double BUILDING_TOOLTIP_PADDING = 10;

}  // namespace

void TooltipBuilding::init() {
    bind("lblText", _lblText);
    bind("lblLevel", _lblLevel);
    bind("grpMain", _grpMain);
    addTrait(make<HideOnWindowOpened>());
    addTrait(make<HideOnBuilder>());
}

void TooltipBuilding::start() {
    view()->root()->setVisible(false);
    context().synchronizedTime().addTrigger(on<&TooltipBuilding::showNow>(this), BUILDING_TOOLTIP_DELAY);
    BuildingBubble::start();
}

void TooltipBuilding::stop() {
    if (started()) context().synchronizedTime().removeTrigger(on<&TooltipBuilding::showNow>(this));
    BuildingBubble::stop();
}

void TooltipBuilding::showNow() {
    context().synchronizedTime().removeTrigger(on<&TooltipBuilding::showNow>(this));
    if (started()) view()->root()->setVisible(true);
}

void TooltipBuilding::fill() {
    _lblText->setText(localized(building()->nameLoc()));
    fillText(_lblLevel, {building()->level()});
    const double width =
        roundHalfUp(std::max(_lblText->textWidth(), _lblLevel->textWidth()) + BUILDING_TOOLTIP_PADDING);
    _lblText->setWidth(width);
    _grpMain->setWidth(width + BUILDING_TOOLTIP_PADDING);
    view()->root()->setWidth(width + BUILDING_TOOLTIP_PADDING);
}

void TooltipBoatCargo::init() {
    bind("lblCollect", _lblCollect);
    bind("lblTime", _lblTime);
}

void TooltipBoatCargo::start() {
    ViewController::start();
    context().synchronizedTime().addTrigger(on<&TooltipBoatCargo::update>(this), 1, true);
    mapListener(context().vesselsModel(), VesselsModelEvent::BOAT_CARGO_CLAIMED,
                on<&TooltipBoatCargo::onClaimed>(this));
}

void TooltipBoatCargo::stop() {
    if (started()) context().synchronizedTime().removeTrigger(on<&TooltipBoatCargo::update>(this));
    ViewController::stop();
}

void TooltipBoatCargo::setData(const BoatCargoData& data) {
    _boat = data.boat;
    _cargo = data.cargo;
    if (_boat && !_cargo) _cargo = context().vesselsModel().getBoatCargoByObjectId(_boat->objectId());
    if (_cargo && !_boat) _boat = refOf(&_cargo->boat());
    update();
}

void TooltipBoatCargo::update() {
    if (!_boat) return;
    std::int64_t seconds = std::int64_t{_boat->turnsCount()} * _boat->turnTime();
    if (_cargo) {
        fillText(_lblCollect, {_cargo->collected(), _cargo->toCollect()});
        seconds -= context().synchronizedTime().timestamp() - _boat->startTime();
        if (_boat->isIdle() || seconds <= 0) return _lblTime->setVisible(false);
    } else {
        _lblCollect->setText("0/" + toText(1.0 * _boat->turnsCount() * _boat->outputAmount()));
    }
    _lblTime->setText(Utils::createTimeString(0, seconds));
}

void TooltipBoatCargo::onClaimed(const VesselsModelEvent& event) {
    if (!event.boatCargo.empty() && event.boatCargo.front() == _cargo) close();
}

}  // namespace brinvale
