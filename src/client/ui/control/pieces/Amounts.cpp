/*
 * Fills rows of picture and label slots that are found in a view by name, and answers small
 * questions about materials and stock. A price or reward row walks its numbered slots, fills those
 * that have an entry and hides the others. Since the same slots are filled again and again, each
 * filling also resets what an earlier one may have left. Only rewards such as ships and captains
 * need thumbnails, which the row keeps.
 */
#include "client/ui/control/pieces/Amounts.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/PriceDefinition.h"
#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/localization/Localization.h"
#include "client/ui/Thumbnail.h"
#include "ui/UIFactory.h"

namespace brinvale {

namespace {

constexpr std::size_t PRICE_SLOTS = 3;

/// The controls of one amount in a row; the first has the number 1.
struct AmountSlot {
    // Turns a position into a control name: row "Reward" with index 0 gives "Reward1", and so
    // "imgReward1" and "lblReward1".
    AmountSlot(const IView& view, const std::string& row, std::size_t index)
        : AmountSlot(view, row + std::to_string(index + 1)) {}
    AmountSlot(const IView& view, const std::string& name) {
        const auto components = view.componentsMap();
        group = components->itemFor<IBaseControl>("grp" + name);
        image = components->itemFor<Image>("img" + name);
        label = components->itemFor<IHaveText>("lbl" + name);
    }
    // The group is optional, but a slot needs both picture and label. Check this before
    // setVisible, which uses those two unchecked.
    explicit operator bool() const { return image && label; }

    void setVisible(bool visible) const {
        if (group) group->setVisible(visible);
        image->setVisible(visible);
        label->setVisible(visible);
    }

    Ref<IBaseControl> group;
    Ref<Image> image;
    Ref<IHaveText> label;
};

// The stock check takes a list, so the single part is passed as a span of one.
bool isInStock(const PriceData& part) { return !DTOUtil::missingMaterials({&part, 1}); }

/// Gives the thumbnail, for a reward that needs one.
Ref<Thumbnail> fillReward(const AmountSlot& slot, const RewardRow::Reward& reward) {
    const auto named = [&](Thumbnail::Kind kind, const std::string& picture, const std::string& nameKey) {
        slot.label->setText(localized(nameKey));
        return Thumbnail::into(slot.image, kind, picture);
    };
    const DefinitionsDatabase& definitions = context().definitions();
    // Amount and empty picture are set first as a fallback: a ship or captain without a definition
    // keeps its amount and doesn't show the picture of an earlier reward.
    slot.label->setText(Utils::formatNumber(reward.amount));
    slot.image->setSkin(nullptr);

    if (reward.type == ObjectType::SHIP) {
        const auto ship = definitions.getDefinition<ShipDefinition>(reward.type, reward.defId);
        return ship ? named(Thumbnail::SHIP, ship->textureShop(), ship->nameLoc()) : nullptr;
    }
    if (reward.type == ObjectType::CAPTAIN) {
        const auto captain = definitions.getDefinition<CaptainDefinition>(reward.type, reward.defId);
        return captain ? named(Thumbnail::CAPTAIN, captain->texture(), captain->nameLoc()) : nullptr;
    }
    // Other kinds use an icon from the UI package and need no thumbnail. The skin is null for a
    // kind without an icon.
    slot.image->setSkin(rewardIcon(reward.type, reward.defId));
    return nullptr;
}

}  // namespace

Ref<UITexture> uiPicture(std::string_view name) {
    auto picture = context().uiFactory().getTexture(name);
    if (!picture) log.warn("The UI package has no picture {0}", {name});
    return picture;
}

Ref<UITexture> materialIcon(std::string_view materialId) {
    return uiPicture(Material::iconFor(context().definitions(), materialId));
}

Ref<UITexture> rewardIcon(ObjectType type, std::string_view defId) {
    if (type == ObjectType::MATERIAL) return materialIcon(defId);
    return type == ObjectType::XP || type == ObjectType::SAILOR ? uiPicture(type.toString()) : nullptr;
}

std::string materialName(std::string_view materialId) {
    return localized(Material::nameLoc(context().definitions(), materialId));
}

double stockOf(std::string_view materialId) {
    const MaterialVO* stock = context().materialModel().getPlayerMaterial(materialId);
    // A material that the player has no entry for counts as zero.
    return stock ? stock->amount() : 0;
}

// 1 of 3 gives 33. The result is not capped, so 3 of 2 gives 150, and a whole of zero or less
// gives 100.
double percentOf(double part, double whole) { return whole > 0 ? roundHalfUp(part / whole * 100) : 100; }

void showAmount(const IView& view, const std::string& name, const PriceData* amount, bool isMissing) {
    const AmountSlot slot(view, name);
    // A view may lack the slot; then nothing is shown and nothing fails.
    if (!slot) return;
    slot.setVisible(amount != nullptr);
    if (!amount) return;
    // Enabled or disabled on each call, as the slot may have shown a missing amount before. The
    // text colour is set both ways for the same reason.
    if (slot.group) slot.group->setEnabled(!isMissing);
    slot.image->setSkin(materialIcon(amount->defId));
    slot.label->setText(Utils::formatNumber(amount->amount));
    slot.label->setTextColor(isMissing ? Utils::MISSING_MATERIALS_RED : Utils::MATERIALS_ENOUGH);
}

bool showPrice(const IView& view, std::span<const PriceData> price) {
    for (std::size_t i = 0; i < PRICE_SLOTS; ++i) {
        const PriceData* part = i < price.size() ? &price[i] : nullptr;
        // For a price of two parts, the third slot gets nullptr and is hidden.
        showAmount(view, "Mat" + std::to_string(i + 1), part, part && !isInStock(*part));
    }
    // Tests the entire price, including parts beyond the third slot that aren't shown. An empty
    // price counts as affordable.
    return std::ranges::all_of(price, isInStock);
}

void RewardRow::show(const IView& view, std::span<const Reward> rewards) {
    _thumbnails.clear();
    // The loop ends at the first number without a picture or label, so slots must be numbered
    // without gaps. Rewards beyond the last slot are not shown.
    for (std::size_t i = 0; const AmountSlot slot{view, "Reward", i}; ++i) {
        slot.setVisible(i < rewards.size());
        // The thumbnail is kept here because it must outlive this call. Rewards without one add a
        // null entry.
        if (i < rewards.size()) _thumbnails.push_back(fillReward(slot, rewards[i]));
    }
}

}  // namespace brinvale
