/*
 * Works out how far a building's production or upgrade has come and what it costs to end it at
 * once. The bar, the text and the price all rest on remaining(), which reads the synchronized
 * clock at each call, so nothing is stored that could grow stale.
 */
#include "client/ui/control/city/BuildingWork.h"

#include "client/command/city/BuildingCommands.h"
#include "client/config/GameContext.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/utils/Utils.h"
#include "client/model/buildables/BuildingModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/SoundService.h"
#include "ui/base/Behaviours.h"

namespace brinvale {

bool BuildingWork::isRunning() const {
    return building.state() == (kind == UPGRADE ? BuildingModel::UPGRADING : BuildingModel::PRODUCING);
}

std::int32_t BuildingWork::seconds() const {
    return kind == UPGRADE ? building.upgradeTime() : building.productionTime();
}

std::int32_t BuildingWork::remaining() const {
    const double end = kind == UPGRADE ? building.upgradeEnd() : building.productionEnd();
    // An end at 1000 seen at 940 leaves 60. The result can drop below 0 while the state hasn't
    // changed yet, so callers test for <= 0.
    return isRunning() ? toInt32(end - static_cast<double>(context().synchronizedTime().timestamp())) : 0;
}

std::int32_t BuildingWork::speedUpPrice() const { return BussinessEquation::getBuildingSpeedupCost(remaining()); }

bool BuildingWork::show(IHaveProgress& bar, IHaveText& time) const {
    const std::int32_t left = remaining();
    if (left <= 0) return false;
    bar.setMin(0);
    bar.setMax(seconds());
    // The bar shows time spent: with 60 of 300 seconds left it stands at 240.
    bar.setValue(seconds() - left);
    time.setText(Utils::createTimeString(0, left));
    return true;
}

void BuildingWork::speedUp() const {
    const std::int32_t price = speedUpPrice();
    if (price <= 0) return;
    playFx(kind == UPGRADE ? FxKey::BUILDING_UPGRADE_FINISHED : FxKey::BUILDING_PRODUCTION_FINISHED);
    if (kind == UPGRADE)
        BuildingUpgradeSpeedUpCommand{building, price};
    else
        BuildingProductionSpeedUpCommand{building, price};
}

}  // namespace brinvale
