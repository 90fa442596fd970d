/*
 * Turns definitions and the player's present state, both reached through context(), into records
 * for shops, offers and level-up rewards. The list methods pick definitions, fill one record for
 * each and order or limit the result. Requirement checks compare the highest level the player has
 * of the required building with what is asked, while materials and gems are tested separately. No
 * state is kept between calls, so the copied figures don't follow later changes and the records
 * must be fetched again.
 */
#include "client/model/shop/DTOUtil.h"

#include <algorithm>
#include <tuple>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/enum/SourceType.h"
#include "client/game/settings/ContentSettings.h"
#include "client/model/GameValue.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/museum/MuseumModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"

namespace brinvale {

namespace {

std::int32_t topLevelOf(std::string_view buildingDefId) {
    return context().buildablesModel().getBuildingDefIdMaxLevel(buildingDefId);
}

bool isSeasonal(const ShipDefinition& ship) { return ship.eventId() && !ship.eventId()->empty(); }

// Hidden ships drop out before isListed is asked, so a filter needn't test for them. Ships with an
// equal shopOrderId keep the database's order, because the sort is stable.
template <class Filter>
std::vector<ShipDTO> shopLinesOf(Filter isListed) {
    auto ships = context().definitions().listOf<ShipDefinition>(ObjectType::SHIP);
    std::erase_if(ships, [&](const Ref<ShipDefinition>& ship) { return ship->hide() || !isListed(*ship); });
    std::ranges::stable_sort(ships, {}, &ShipDefinition::shopOrderId);
    std::vector<ShipDTO> lines;
    for (const auto& ship : ships) lines.emplace_back().updateFromDefinition(ship);
    return lines;
}

// Each reward yields a line, even one of an unhandled kind or a ship without a definition; those
// go out with name and texture empty. A sailor gets a texture but no name.
LevelupRewardDTO levelupLineOf(const RewardDefinition& reward) {
    const DefinitionsDatabase& definitions = context().definitions();
    LevelupRewardDTO line{reward.defId, reward.objectType, static_cast<double>(reward.amount)};
    if (reward.objectType == ObjectType::MATERIAL) {
        line.name = localized(Material::nameLoc(definitions, reward.defId));
        line.texture = Material::iconFor(definitions, reward.defId);
    } else if (reward.objectType == ObjectType::SHIP) {
        const auto ship = definitions.getDefinition<ShipDefinition>(ObjectType::SHIP, reward.defId);
        if (!ship) return line;
        line.name = localized(ship->nameLoc());
        line.texture = ship->textureShop();
    } else if (reward.objectType == ObjectType::SAILOR) {
        line.texture = "sailor";
    } else {
        log.warn("Unhandled reward type {0}", {reward.objectType.toString()});
    }
    return line;
}

}  // namespace

std::vector<BuildingDTO> DTOUtil::getBuildingDTO() {
    std::vector<BuildingDTO> lines;
    for (const auto& building : context().definitions().listOf<BuildingDefinition>(ObjectType::BUILDING))
        if (!building->hide()) lines.push_back(getBuildingDTOFromDef(*building));
    // False sorts before true: free lines (false, false), then unmet needs (true, false), then
    // exhausted ones (true, true). Among unmet needs, level 2 comes before level 5. Ties go by
    // defId as text, so "10" precedes "9".
    std::ranges::stable_sort(lines, {}, [](const BuildingDTO& line) {
        return std::tie(line.requirementNeed, line.maximumCountBuild, line.requirementLevel, line.defId);
    });
    return lines;
}

BuildingDTO DTOUtil::getBuildingDTOFromDef(const BuildingDefinition& definition) {
    BuildingDTO line;
    line.definition = refOf(&definition);
    line.defId = definition.defId();
    line.typeId = definition.objectType();
    const BuildingLevelDefinition* first = definition.getLevelDefinition();
    // Without a first level there is no price to judge. Both flags together lock the line and sort
    // it to the end.
    if (!first) {
        log.warn("The building {0} has no level and can't be bought", {line.defId});
        line.requirementNeed = line.maximumCountBuild = true;
        return line;
    }
    line.texture = textureOf(*first);
    line.xp = toText(first->xp);

    const PriceDefinition& price = first->price;
    // Needs definition, defId and typeId set already, since it counts slots and standing buildings
    // by them.
    judgeRequirement(line, price);
    // Raises requirementNeed even if no building is lacking. With requirementLevel still 0, such a
    // line sorts ahead of those waiting for a building level.
    if (price.playerLevel > context().playerModel().level()) {
        line.playerLevelNeed = line.requirementNeed = true;
        line.playerLevel = toText(price.playerLevel);
    }
    line.gemsNeed = missingGems(price.gemPrice);
    if (line.gemsNeed) line.gemPrice = price.gemPrice;
    line.materialPrice = price.materialPrice;
    line.missingMaterials = missingMaterials(price.materialPrice);
    return line;
}

// Tests in this order: does the required building stand, is the overall limit reached, which level
// opens another slot, and which level the price itself names. Say it stands at level 2 and levels
// 1 to 4 allow 1, 2, 2 and 3. With 2 built, a third asks for level 4. With 1 built, level 2 is
// enough, and only a higher price.requirementLevel still blocks.
void DTOUtil::judgeRequirement(BuildingDTO& line, const PriceDefinition& price) {
    const Ref<Definition> required = requirementOf(price.requirementTypeId, price.requirementDefId);
    const auto needLevel = [&](std::int32_t level) {
        line.requirementNeed = true;
        line.requirement = required;
        line.requirementTypeId = price.requirementTypeId;
        line.requirementDefId = price.requirementDefId;
        line.requirementLevel = level;
    };
    const std::int32_t topLevel = topLevelOf(price.requirementDefId);
    // With none standing the line asks for level 1, even if the price names a higher one, and both
    // counts stay 0.
    if (topLevel == 0) return needLevel(1);
    // Null if the requirement isn't a building with this level. Getting past the test also proves
    // that required isn't null, which the dereference below needs.
    const PriceDefinition* present = getPriceFromRequirement(required.get(), topLevel);
    if (!present) return;

    line.maxCount = present->getSlotCount(line.typeId, line.defId);
    line.currentCount = context().buildablesModel().getBuildingDefIdCount(line.defId);
    const std::int32_t level = getLevelNeededForCount(*required, topLevel, *line.definition, line.currentCount + 1);
    // The last level overrules the search: if it allows 2 and 2 stand, the line is exhausted, even
    // if a level in between allows 3. The -1 must be caught first, as it would otherwise pass for
    // a level already reached.
    const PriceDefinition* highest = getPriceFromRequirement(required.get(), HIGHEST_LEVEL);
    if (level == -1 || (highest && line.currentCount >= highest->getSlotCount(line.typeId, line.defId)))
        line.requirementNeed = line.maximumCountBuild = true;
    else if (level > topLevel)
        needLevel(level);
    else if (price.requirementLevel > topLevel)
        needLevel(price.requirementLevel);
}

// Climbs one level at a time and stops at the first without a price, so a gap in the levels would
// end the search. With slots 1, 1, 3 from level 1 on, a count of 2 gives level 3 and a count of 4
// gives -1.
std::int32_t DTOUtil::getLevelNeededForCount(const Definition& requirement, std::int32_t fromLevel,
                                             const Definition& building, std::int32_t count) {
    for (std::int32_t level = fromLevel; const PriceDefinition* price = getPriceFromRequirement(&requirement, level);
         ++level)
        if (price->getSlotCount(building.objectType(), building.defId()) >= count) return level;
    return -1;
}

std::vector<ShipDTO> DTOUtil::getShipDTO(std::optional<std::string_view> eventId) {
    return shopLinesOf([&](const ShipDefinition& ship) {
        // A ship without an event can't match a given eventId. Naming an event doesn't bypass the
        // next test: its ships still need it to be active.
        if (eventId && ship.eventId() != eventId) return false;
        return !isSeasonal(ship) || context().eventsModel().isActive(*ship.eventId());
    });
}

std::vector<ShipDTO> DTOUtil::getNewShipDTO() {
    const std::int32_t version = context().contentSettings().newContentVersion();
    return shopLinesOf([&](const ShipDefinition& ship) { return ship.versionId() == version && !isSeasonal(ship); });
}

// Because fleet and museum are summed, moving a ship into the museum frees no place under the
// limit. Ships of unknown source count like bought ones.
std::int32_t DTOUtil::countShipsFromShop(std::string_view defId) {
    const std::vector<std::string> sources{std::string(SourceType::UNKNOWN), std::string(SourceType::SHOP)};
    return context().vesselsModel().getShipDefIdCount(defId, sources) +
           context().museumModel().getShipDefIdCount(defId, sources);
}

// The reset keeps a reused record free of the previous ship's values. The argument must therefore
// not be this record's own definition, which the reset empties before it is read.
void ShipDTO::updateFromDefinition(const Ref<ShipDefinition>& ship) {
    *this = {};
    definition = ship;
    defId = ship->defId();
    typeId = ship->objectType();
    textureShop = ship->textureShop();
    name = localized(ship->nameLoc());
    startLevel = ship->startLevel();
    totalLevels = ship->totalLevels();
    tax = ship->getSailors(1);
    taxMax = ship->getSailors(totalLevels);
    capacity = ship->getCapacity(1);
    capacityMax = ship->getCapacity(totalLevels);
    slotUsage = ship->slotUsage();
    xp = ship->shopPrice().xp;
    materialPrice = ship->shopPrice().materialPrice;
    gemPrice = ship->shopPrice().gemPrice;
    playerLevel = ship->playerLevel();
    playerLevelNeed = playerLevel > context().playerModel().level();

    const Ref<Definition> required = DTOUtil::requirementOf(ship->requirementTypeId(), ship->requirementDefId());
    // With none standing, the ship asks for level 1. Otherwise a reached limit ends the check
    // before any level is reported; below the limit, a ship that wants level 3 while the player
    // has 2 reports 3. Unlike for buildings, the limit comes from the ship itself.
    const std::int32_t topLevel = topLevelOf(ship->requirementDefId());
    if (topLevel > 0) {
        if (!DTOUtil::getPriceFromRequirement(required.get(), topLevel)) return;
        maxCount = ship->maxCount();
        currentCount = DTOUtil::countShipsFromShop(defId);
        maximumCountBuild = currentCount >= maxCount;
        if (maximumCountBuild || ship->requirementLevel() <= topLevel) return;
    }
    requirementNeed = true;
    requirementName = DTOUtil::getRequirementNameLoc(required.get());
    requirementTypeId = ship->requirementTypeId();
    requirementDefId = ship->requirementDefId();
    requirementLevel = topLevel == 0 ? 1 : ship->requirementLevel();
}

// Fills the gap between boats owned and boats allowed, as far as docks are free: 2 owned, 5
// allowed and 2 free docks give two offers. Offers of one definition share one price, looked up
// for the number owned now.
std::vector<BoatDTO> DTOUtil::getBoatDTO() {
    const auto freeDocks = context().vesselsModel().getFreeBoatDocks();
    const std::int32_t owned = context().vesselsModel().getBoatCount();
    std::vector<BoatDTO> offers;
    for (const auto& boat : context().definitions().listOf<BoatDefinition>(ObjectType::BOAT)) {
        const std::int32_t topLevel = topLevelOf(boat->requirementDefId());
        const std::vector<PriceData>* price = boat->price().getMaterialPrice(owned);
        if (boat->hide() || topLevel == 0 || !price) continue;
        const PriceDefinition* grants =
            getPriceFromRequirement(requirementOf(boat->requirementTypeId(), boat->requirementDefId()).get(), topLevel);
        if (!grants) continue;

        const std::int32_t allowed = grants->getSlotCount(ObjectType::BOAT);
        // The size of offers is also the index of the next free dock, across all definitions. So
        // the dock must be picked before emplace_back raises it.
        for (std::int32_t count = owned; count < allowed && offers.size() < freeDocks.size(); ++count) {
            const Ref<BoatDock>& dock = freeDocks[offers.size()];
            BoatDTO& offer = offers.emplace_back();
            offer.defId = boat->defId();
            offer.typeId = boat->objectType();
            offer.texture = boat->nearestLevel(context().gameValue().boatLevel()).modelName;
            offer.dock = dock;
            offer.x = dock->startTo().x;
            offer.y = dock->startTo().y;
            offer.materialPrice = *price;
        }
    }
    return offers;
}

std::vector<BuildareaDTO> DTOUtil::getBuildAreaDTO() {
    const BuildablesModel& city = context().buildablesModel();
    std::vector<BuildareaDTO> offers;
    for (const auto& area : city.getBuildareas()) {
        // Only the area named by requirementId() counts as neighbour. Until that is bought, this
        // one is left out, not shown as locked.
        const auto neighbour = city.getBuildarea(area->requirementId());
        if (area->isBought || !neighbour || !neighbour->isBought) continue;
        const BuildareaDefinition& definition = area->definition();
        BuildareaDTO& offer = offers.emplace_back();
        offer.model = area;
        offer.defId = definition.defId();
        offer.xp = definition.xp();
        offer.x = area->bounds().x;
        offer.y = area->bounds().y;
        offer.materialPrice = definition.price().materialPrice;
        offer.missingMaterials = missingMaterials(offer.materialPrice);
        offer.gemPrice = definition.price().gemPrice;
        offer.gemsNeed = missingGems(offer.gemPrice);
        // With none standing the level is 0, so a required level of 1 or more blocks the offer.
        offer.requirementNeed = definition.requirementLevel() > topLevelOf(definition.requirementDefId());
        if (!offer.requirementNeed) continue;
        offer.requirementName =
            getRequirementNameLoc(requirementOf(definition.requirementTypeId(), definition.requirementDefId()).get());
        offer.requirementLevel = definition.requirementLevel();
    }
    return offers;
}

Rect BuildareaDTO::gridCenter() const { return model->gridCenter(); }

Rect BuildareaDTO::bounds() const { return model->bounds(); }

LevelupDTO DTOUtil::getLevelUpDTO(std::int32_t rewardLevel, std::int32_t currentLevel) {
    LevelupDTO levelup{currentLevel};
    const auto completed = PlayerModel::getDefinitionForLevel(rewardLevel);
    if (completed && completed->rewards())
        for (const RewardDefinition& reward : *completed->rewards()) levelup.rewards.push_back(levelupLineOf(reward));
    return levelup;
}

// An empty price lacks nothing, and a stock equal to the price is enough. A material without a
// record counts as missing, whatever the amount.
bool DTOUtil::missingMaterials(std::span<const PriceData> materialPrice) {
    return std::ranges::any_of(materialPrice, [](const PriceData& price) {
        const MaterialVO* stock = context().materialModel().getPlayerMaterial(price.defId);
        return !stock || price.amount > stock->amount();
    });
}

// Unlike for materials, a missing record counts as 0 gems here, so a price of 0 is still met.
bool DTOUtil::missingGems(std::int32_t gemPrice) {
    const MaterialVO* gems = context().materialModel().getPlayerMaterial(Material::GEM);
    return gemPrice > (gems ? gems->amount() : 0);
}

std::string DTOUtil::getRequirementNameLoc(const Definition* definition) {
    if (const auto* building = dynamic_cast<const BuildingDefinition*>(definition))
        return localized(building->nameLoc());
    if (const auto* ship = dynamic_cast<const ShipDefinition*>(definition)) return localized(ship->nameLoc());
    return "123456";
}

Ref<Definition> DTOUtil::requirementOf(ObjectType type, std::string_view defId) {
    return type == ObjectType::NULL_TYPE ? nullptr : context().definitions().getDefinition(type, defId);
}

// A null requirement is allowed, since casting null gives null. HIGHEST_LEVEL is a marker for
// maxLevel(), not a real level.
const PriceDefinition* DTOUtil::getPriceFromRequirement(const Definition* requirement, std::int32_t levelId) {
    const auto* building = dynamic_cast<const BuildingDefinition*>(requirement);
    if (!building) return nullptr;
    const auto* level = building->getLevelDefinition(levelId == HIGHEST_LEVEL ? building->maxLevel() : levelId);
    return level ? &level->price : nullptr;
}

// The reference points into the level and must not outlive it; the callers copy the text at once.
const std::string& DTOUtil::textureOf(const BuildingLevelDefinition& level) {
    return (context().playerModel().newBuildings() ? level.lookNew : level.look).texture;
}

}  // namespace brinvale
