/*
 * Player actions written as commands that do their work in the constructor, so making one is
 * carrying it out. They change the models of the current run through context(), hand rewards to
 * Grants, and add a task where the server still has to be told. That depends on who knows of the
 * event already: rewards that the server has booked get no task, while collecting a gift or
 * removing material does. The last command is different, as its texts arrive later, through an
 * observer on the asset handle.
 */
#include "client/command/player/PlayerCommands.h"

#include "base/Log.h"
#include "client/command/Grants.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/definition/GiftDefinition.h"
#include "client/model/PushItemData.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/ShopDTOs.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "client/service/localization/Localization.h"
#include "platform/Bytes.h"

namespace brinvale {

namespace {

struct RemoveMaterialTask : Task {
    RemoveMaterialTask(std::string_view defId, std::int32_t amount) : Task("remove_material") {
        set("def_id", defId).set("amount", amount);
    }
};

struct DeleteAllPlayerMaterialsTask : Task {
    DeleteAllPlayerMaterialsTask() : Task("delete_all_player_materials") {}
};

struct GiftConfirmTask : Task {
    explicit GiftConfirmTask(std::string_view defId) : Task("confirm_gift") { set("def_id", defId); }
};

}  // namespace

RemoveMaterialCommand::RemoveMaterialCommand(std::string_view materialId, std::int32_t amount)
    : BaseCommand("RemoveMaterialCommand") {
    // Built before the removal, since materialId is only a view and its text may belong to the
    // very entry that the model changes.
    const RemoveMaterialTask task(materialId, amount);
    context().materialModel().removeMaterialPlayer(materialId, amount);
    addTask(task);
}

DeleteAllPlayerMaterialsCommand::DeleteAllPlayerMaterialsCommand() : BaseCommand("DeleteAllPlayerMaterialsCommand") {
    addTask(DeleteAllPlayerMaterialsTask());
}

ClaimLevelupCommand::ClaimLevelupCommand(const LevelupDTO& levelup) : BaseCommand("ClaimLevelupCommand") {
    context().playerModel().setClaimedLevel(levelup.currentLevel);
    for (const LevelupRewardDTO& reward : levelup.rewards) Grants{}.give(reward.typeId, reward.defId, reward.amount);
}

GiftCollectCommand::GiftCollectCommand(const GiftDefinition& gift) : BaseCommand("GiftCollectCommand") {
    addTask(GiftConfirmTask(gift.defId()));
    context().playerModel().collectGift(gift.defId());
    // The rewards are read after collectGift(), so that call must leave the definition alive.
    for (const RewardDefinition& reward : gift.rewards())
        Grants{.ships = true}.give(reward.objectType, reward.defId, reward.amount);
}

PushItemClaimCommand::PushItemClaimCommand(const PushItemData& item) : BaseCommand("PushItemClaimCommand") {
    Grants{.xp = true, .sailors = true}.give(item.objectType, item.defId, item.amount);
    // Its level may have been reported while it waited behind another item.
    if (item.objectType == ObjectType::XP) context().playerModel().catchUpOnLevels();
}

LoadAdditionalLocalizationCommand::LoadAdditionalLocalizationCommand(const LocalizationId& file)
    : BaseCommand("LoadAdditionalLocalizationCommand") {
    Localization* const texts = &context().localization();
    // Nothing is requested for a file that is loaded already, so the command can be repeated
    // without a second load.
    if (texts->isLocaLoaded(file)) return;
    const Ref<AssetHandle> asset =
        context().assetStorage().getBinary(context().sessionData().createLocalizationUrlForFile(file.fileName));

    // The texts themselves wait for their file, for as long as the run lasts.
    const auto take = [texts, file, handle = asset.get()] {
        const Ref<Bytes> bytes = handle->asset<Bytes>();
        handle->removeObserver(texts);
        if (bytes)
            texts->loadLoca(asText(*bytes), file);
        else
            log.warn("Unable to load {0}.csv", {file.fileName});
    };
    // Both outcomes share one function, which goes by whether the handle yields bytes and not by
    // the name of the event. Either way it removes the observer.
    asset->addObserver(texts, on(texts, "loaded", take), on(texts, "failed", take));
}

}  // namespace brinvale
