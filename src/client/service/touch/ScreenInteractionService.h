#pragma once

#include "client/service/touch/UIInteractionService.h"

namespace brinvale {

/// The input of the city and the map: all that doesn't begin on one of the run's windows.
class ScreenInteractionService : public UIInteractionService {
public:
    using UIInteractionService::UIInteractionService;

protected:
    bool isBlocked(double stageX, double stageY) const override;
};

}  // namespace brinvale
