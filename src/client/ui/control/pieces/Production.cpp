/*
 * Sums up the goods that count against storage, and picks the sound for a started production. A
 * material outside the four compared here plays nothing.
 */
#include "client/ui/control/pieces/Production.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/sounds/SoundService.h"

namespace brinvale {

int commodityTotal() {
    // Each part loses its fraction before they are added: 1.6 in production, 2.7 on the way and
    // 3.9 in stock make 6, where the plain sum of 8.2 would make 8.
    return toInt32(std::trunc(context().buildablesModel().commoditesCountInProduction()) +
                   std::trunc(context().vesselsModel().countCommoditiesOnTheWay()) +
                   std::trunc(context().materialModel().getPlayerCommoditiesTotal()));
}

void playProductionSound(std::string_view materialId) {
    if (materialId == Material::WOOD) playFx(FxKey::PRODUCTION_STARTED_WOOD);
    if (materialId == Material::STONE) playFx(FxKey::PRODUCTION_STARTED_STONE);
    if (materialId == Material::IRON) playFx(FxKey::PRODUCTION_STARTED_STEEL);
    if (materialId == Material::MECHANICAL_PARTS) playFx(FxKey::PRODUCTION_STARTED_MECHANICAL);
}

}  // namespace brinvale
