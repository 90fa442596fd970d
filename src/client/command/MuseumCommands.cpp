/*
 * Pays the museum's coins for the turns that have passed, and confirms their number to the server.
 */
#include "client/command/MuseumCommands.h"

#include "client/config/GameContext.h"
#include "client/game/enum/Material.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/museum/MuseumModel.h"

namespace brinvale {

ClaimMuseumProductionCommand::ClaimMuseumProductionCommand(bool startNextCycle)
    : BaseCommand("ClaimMuseumProductionCommand") {
    MuseumModel& museum = context().museumModel();
    // Read before startCycles(), so that the task confirms the same turns that were paid for.
    const std::int32_t turns = museum.passedTurns();
    if (turns > 0) context().materialModel().addMaterialPlayer(Material::COIN, museum.productionAmount());
    if (startNextCycle) museum.startCycles();
    addTask(ConfirmMuseumTask(turns));
}

}  // namespace brinvale
