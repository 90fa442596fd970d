#pragma once

#include <cstdint>
#include <string_view>

#include "client/command/BaseCommand.h"

namespace brinvale {

class GiftDefinition;
struct LevelupDTO;
struct LocalizationId;
struct PushItemData;

/// Throws something out of the storage. The server hears of it also when there wasn't so much.
struct RemoveMaterialCommand : BaseCommand {
    RemoveMaterialCommand(std::string_view materialId, std::int32_t amount);
};

/// For testers. Only tells the server; the window empties the storage.
struct DeleteAllPlayerMaterialsCommand : BaseCommand {
    DeleteAllPlayerMaterialsCommand();
};

/// Takes the rewards of a level, which the server has booked already. Its ships and sailors came with the level.
struct ClaimLevelupCommand : BaseCommand {
    explicit ClaimLevelupCommand(const LevelupDTO& levelup);
};

struct GiftCollectCommand : BaseCommand {
    explicit GiftCollectCommand(const GiftDefinition& gift);
};

/// Takes what the server has sent, and booked already. A ship or a captain came with the push.
struct PushItemClaimCommand : BaseCommand {
    explicit PushItemClaimCommand(const PushItemData& item);
};

/// Fetches a further file of texts, unless it is there. Without it the game goes on, and its texts are missing.
struct LoadAdditionalLocalizationCommand : BaseCommand {
    explicit LoadAdditionalLocalizationCommand(const LocalizationId& file);
};

}  // namespace brinvale
