#pragma once

#include "client/command/BaseCommand.h"
#include "client/model/ChangeData.h"

namespace brinvale {

/// Books a gain or loss of materials, sailors and experience. The server hears nothing: whoever worked the change out
/// has told it.
struct ResourcesAndXpChangeCommand : BaseCommand {
    explicit ResourcesAndXpChangeCommand(const BaseChangeData& change);

private:
    static void apply(const OneResourceChangeData& change);
};

}  // namespace brinvale
