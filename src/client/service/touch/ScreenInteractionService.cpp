/*
 * Blocks input at points where one of the run's windows is hit; without windows nothing is
 * blocked.
 */
#include "client/service/touch/ScreenInteractionService.h"

#include "client/config/GameContext.h"
#include "client/service/screens/IWindows.h"

namespace brinvale {

bool ScreenInteractionService::isBlocked(double stageX, double stageY) const {
    const IWindows* windows = context().windows();
    return windows && windows->hitTest(stageX, stageY);
}

}  // namespace brinvale
