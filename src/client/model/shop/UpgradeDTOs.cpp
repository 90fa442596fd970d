/*
 * Compares a building's present level with the next and records what the step costs, what blocks
 * it and what it brings. Each getter goes through upgradeOf, which finds the next level, fills the
 * common part and then runs a small function for the figures of that kind. getUpgradeBuildingDTO
 * picks the getter by the building's type. The records copy their figures but keep a reference to
 * the building, so upgradePossible() mixes live state with verdicts from the time of filling.
 */
#include "client/model/shop/UpgradeDTOs.h"

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/city/MuseumLevelDefinition.h"
#include "client/game/definition/fleet/BoatDefinition.h"
#include "client/game/enum/BuildingType.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/service/localization/Localization.h"

namespace brinvale {

namespace {

// Multiplies as double, because two large 32-bit factors could overflow: 60,000 times 50,000 is
// 3,000,000,000, beyond the 32-bit limit of 2,147,483,647. An ordinary case is 4 turns of 30,
// which gives 120.
std::int32_t inAllTurns(std::int32_t turns, std::int32_t each) { return toInt32(static_cast<double>(turns) * each); }

// A difference, not the new total: 3 slots now and 5 at the next level give 2. It would be
// negative if the next level had fewer.
std::int32_t slotsMore(const BuildingLevelDefinition& present, const BuildingLevelDefinition& next, ObjectType kind) {
    return next.price.getSlotCount(kind) - present.price.getSlotCount(kind);
}

void fillSailors(UpgradeHouseDTO& record, const BuildingLevelDefinition& present, const BuildingLevelDefinition& next) {
    record.currentRegeneration = present.sailorsRegen;
    record.regenerationIncrement = next.sailorsRegen - present.sailorsRegen;
    record.currentRegenerationLimit = present.sailorsCapacity;
    record.regenerationLimitIncrement = next.sailorsCapacity - present.sailorsCapacity;
}

}  // namespace

// The first two tests ask the building as it is now; the flags date from when the record was
// filled. Neither gemsNeeded nor playerLevelGemNeed counts here, so a player short of gems can
// still get true.
bool UpgradeBuildingDTO::upgradePossible() const {
    return building->state() == BuildingModel::IDLE && building->upgradeAvailable() && !playerLevelNeed &&
           !requirementNeed && !missingMaterials;
}

/// `fill` gets the record, the present level and the next.
template <class Record, class Fill>
std::unique_ptr<Record> DTOUtil::upgradeOf(BuildingModel& model, Fill fill) {
    // This lookup alone decides whether there is an upgrade. Its null is why each getter returns
    // nothing at the last level.
    const BuildingLevelDefinition* next = model.definition().getLevelDefinition(model.level() + 1);
    if (!next) return nullptr;
    auto record = std::make_unique<Record>();
    // The common fields come first, so fill finds them set and may rely on them or replace them.
    updateUpgradeBuildingDTO(*record, model, *next);
    fill(*record, model.levelDefinition(), *next);
    return record;
}

void DTOUtil::updateUpgradeBuildingDTO(UpgradeBuildingDTO& record, BuildingModel& model,
                                       const BuildingLevelDefinition& next) {
    const PriceDefinition& price = next.price;
    record.building = refOf(&model);
    record.nameLoc = localized(model.nameLoc());
    record.newLevel = model.level() + 1;
    record.currentTexture = model.look().texture;
    record.newTexture = textureOf(next);
    record.xp = next.xp;
    record.shipSlots = next.shipSlots();
    record.upgradeTime = next.upgradeTime;
    record.materialPrice = price.materialPrice;
    record.missingMaterials = missingMaterials(price.materialPrice);
    record.gemUpgradeTime = next.gemUpgradeTime;
    record.gemPrice = next.gemPrice;
    record.gemsNeeded = missingGems(next.gemPrice);

    const std::int32_t level = context().playerModel().level();
    // Two separate thresholds are tested against the same player level. With limits of 8 and 5, a
    // player at level 6 fails the first and meets the second.
    record.playerLevelNeed = price.playerLevel > level;
    if (record.playerLevelNeed) record.playerLevel = toText(price.playerLevel);
    record.playerLevelGemNeed = price.playerLevelGem > level;
    if (record.playerLevelGemNeed) record.playerLevelGem = toText(price.playerLevelGem);

    // Only a building ever stands in the way of an upgrade.
    if (price.requirementTypeId != ObjectType::BUILDING) return;
    const Ref<Definition> required = requirementOf(price.requirementTypeId, price.requirementDefId);
    // A requirement whose definition isn't found blocks nothing. Otherwise the player's best
    // building of that kind decides: level 2 against a required 3 blocks, level 3 doesn't. The
    // level reported is the one asked for, even if none stands yet.
    record.requirementNeed =
        required && context().buildablesModel().getBuildingDefIdMaxLevel(required->defId()) < price.requirementLevel;
    if (!record.requirementNeed) return;
    record.requirementLevel = toText(price.requirementLevel);
    record.requirementName = getRequirementNameLoc(required.get());
}

// Null can mean the last level or a type not listed here, and the caller can't tell which. The
// specific records are returned as their base, which relies on its virtual destructor; a new kind
// of building needs a branch here.
std::unique_ptr<UpgradeBuildingDTO> DTOUtil::getUpgradeBuildingDTO(BuildingModel& model) {
    const std::string& type = model.buildingType();
    if (type == BuildingType::BIG_WORKSHOP) return getUpgradeBigWorkshopDTO(model);
    if (type == BuildingType::SMALL_WORKSHOP) return getUpgradeSmallWorkshopDTO(model);
    if (type == BuildingType::HOUSE) return getUpgradeHouseDTO(model);
    if (type == BuildingType::FACTORY) return getUpgradeFactoryDTO(model);
    if (type == BuildingType::TOWN_HALL) return getTownHallDTO(model);
    if (type == BuildingType::STORAGE) return getStorageDTO(model);
    if (type == BuildingType::LIGHTHOUSE) return getLighthouseDTO(model);
    if (type == BuildingType::MUSEUM) return getUpgradeMuseumDTO(model);
    return nullptr;
}

std::unique_ptr<UpgradeBigWorkshopDTO> DTOUtil::getUpgradeBigWorkshopDTO(BuildingModel& model) {
    return upgradeOf<UpgradeBigWorkshopDTO>(model, [](auto& record, const auto& present, const auto& next) {
        record.currentMaxCount = present.shipSlots();
        // Holds the increase, not the new total: going from 4 ship slots to 6 stores 2.
        record.newMaxCount = slotsMore(present, next, ObjectType::SHIP);
    });
}

std::unique_ptr<UpgradeSmallWorkshopDTO> DTOUtil::getUpgradeSmallWorkshopDTO(BuildingModel& model) {
    return upgradeOf<UpgradeSmallWorkshopDTO>(model, [](auto& record, const auto& present, const auto& next) {
        record.currentMaxCount = present.price.getSlotCount(ObjectType::BOAT);
        record.newMaxCount = slotsMore(present, next, ObjectType::BOAT);
        // The figures come from the boat with id "1", at the levels nearest to the boatLevel of
        // each building level. If it isn't found, the slot counts stay and profit and time remain
        // 0.
        const auto boat = context().definitions().getDefinition<BoatDefinition>(ObjectType::BOAT, "1");
        if (!boat) return;
        const BoatLevelDefinition& now = boat->nearestLevel(present.boatLevel);
        const BoatLevelDefinition& then = boat->nearestLevel(next.boatLevel);
        record.currentProfit = inAllTurns(now.turnsCount, now.outputAmount);
        record.newProfit = inAllTurns(then.turnsCount, then.outputAmount);
        record.currentTime = inAllTurns(now.turnsCount, now.turnTime);
        record.newTime = inAllTurns(then.turnsCount, then.turnTime);
    });
}

std::unique_ptr<UpgradeHouseDTO> DTOUtil::getUpgradeHouseDTO(BuildingModel& model) {
    return upgradeOf<UpgradeHouseDTO>(model, fillSailors);
}

std::unique_ptr<UpgradeBuildingDTO> DTOUtil::getUpgradeFactoryDTO(BuildingModel& model) {
    // The empty function takes the three arguments and ignores them, so the record holds just the
    // common fields.
    return upgradeOf<UpgradeBuildingDTO>(model, [](const auto&...) {});
}

std::unique_ptr<UpgradeTownHallDTO> DTOUtil::getTownHallDTO(BuildingModel& model) {
    return upgradeOf<UpgradeTownHallDTO>(model, [](auto& record, const auto& present, const auto& next) {
        fillSailors(record, present, next);
        for (const SlotDefinition& slot : next.price.slots) {
            // Only buildings whose limit grows are listed: 2 before and 3 after is kept, 3 and 3
            // is skipped. A building that the present level doesn't allow yet starts from its
            // present slot count, usually 0.
            const std::int32_t before = present.price.getSlotCount(slot.typeId, slot.defId);
            if (slot.typeId != ObjectType::BUILDING || before >= slot.amount) continue;
            // Just definition, texture and the two counts are filled. The flags keep their
            // defaults, so isUnlocked() says nothing about such an item.
            BuildingDTO item;
            item.definition = context().definitions().getDefinition<BuildingDefinition>(slot.typeId, slot.defId);
            if (!item.definition || !item.definition->getLevelDefinition()) continue;
            item.texture = textureOf(*item.definition->getLevelDefinition());
            item.currentCount = before;
            item.maxCount = slot.amount;
            record.items.push_back(std::move(item));
        }
    });
}

std::unique_ptr<UpgradeStorageDTO> DTOUtil::getStorageDTO(BuildingModel& model) {
    return upgradeOf<UpgradeStorageDTO>(model, [](auto& record, const auto& present, const auto& next) {
        // Capacity is read from the first slot alone, and a level without slots counts as 0. Going
        // from 100 to 150 stores 100 and 50.
        const auto roomOf = [](const PriceDefinition& price) {
            return price.slots.empty() ? 0 : price.slots[0].amount;
        };
        record.lblCapacityNumber = roomOf(present.price);
        record.lblCapacityLevelNumber = roomOf(next.price) - roomOf(present.price);
    });
}

std::unique_ptr<UpgradeLighthouseDTO> DTOUtil::getLighthouseDTO(BuildingModel& model) {
    return upgradeOf<UpgradeLighthouseDTO>(model, [](auto& record, const auto& present, const auto& next) {
        record.lblNumberOfContractsNumber = present.price.getSlotCount(ObjectType::SOCIAL_CONTRACTOR);
        // Again the increase alone, to be added to the present number.
        record.lblNumberOfContractsUpgradeNumber = slotsMore(present, next, ObjectType::SOCIAL_CONTRACTOR);
    });
}

std::unique_ptr<UpgradeMuseumDTO> DTOUtil::getUpgradeMuseumDTO(BuildingModel& model) {
    return upgradeOf<UpgradeMuseumDTO>(model, [&](auto& record, const auto& present, const auto& next) {
        // Both slot numbers are totals, unlike the increases in the other records.
        record.currentSlots = present.museumSlots();
        record.newSlots = next.museumSlots();
        // Profit and time come from the museum's own level definitions. Without one for the
        // present level they stay 0; without one for the next, the present one stands in, so old
        // and new figures are equal.
        const auto now = context().museumModel().getLevelDefinition(model.level());
        if (!now) return;
        auto then = context().museumModel().getLevelDefinition(model.level() + 1);
        if (!then) then = now;
        record.currentProfit = inAllTurns(now->turnsCount(), now->outputAmount());
        record.newProfit = inAllTurns(then->turnsCount(), then->outputAmount());
        record.currentTime = inAllTurns(now->turnsCount(), now->turnTime());
        record.newTime = inAllTurns(then->turnsCount(), then->turnTime());
    });
}

}  // namespace brinvale
