/*
 * Keeps the player's amount of each material and announces changes with a single kind of event.
 * The records are laid out from the definitions at login and then filled from the server's reply;
 * later changes alter amounts but add no records. Additions and subtractions meet in one helper,
 * and the callers decide whether listeners hear at once or after a whole batch.
 */
#include "client/model/material/MaterialModel.h"

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/MaterialDefinition.h"
#include "client/game/definition/PriceDefinition.h"
#include "client/game/enum/Material.h"
#include "client/logging/LogTag.h"
#include "client/model/Reply.h"

namespace brinvale {

// The amount stays at its default of 0. The definition's limited() decides what counts as a
// commodity, and so what the storage total includes and what emptying the storage clears.
MaterialVO MaterialVO::fromDefinition(const MaterialDefinition& definition) {
    MaterialVO material;
    material._id = definition.defId();
    material._isComodity = definition.limited();
    material._disposable = definition.disposable();
    material._nameLoc = definition.nameLoc();
    return material;
}

std::string MaterialVO::toString() const { return "[MaterialVO id:" + _id + " amount:" + toText(_amount) + "]"; }

void MaterialModel::initMaterials(const XmlNode& reply) {
    _materials.clear();
    // Every known material gets its record before the reply is read, so one that the server leaves
    // out stands at 0 instead of being absent.
    for (const auto& definition : context().definitions().listOf<MaterialDefinition>(ObjectType::MATERIAL))
        _materials.set(definition->defId(), MaterialVO::fromDefinition(*definition));
    for (const XmlNode item : reply.child("material").children("item")) {
        const std::string_view defId = item.textOf("def_id");
        if (MaterialVO* material = _materials.find(defId))
            material->setAmount(reply::real(item, "amount"));
        else
            log.warn("Missing material defId " + std::string(defId));
    }
}

double MaterialModel::getPlayerCommoditiesTotal() const {
    double total = 0;
    // Materials that take no room are left out.
    for (const auto& [defId, material] : _materials)
        if (material.isComodity()) total += material.amount();
    return total;
}

// An unknown id is passed over silently, and nothing stops the amount from going below 0.
void MaterialModel::change(std::string_view defId, double amount) {
    if (MaterialVO* material = _materials.find(defId)) material->setAmount(material->amount() + amount);
}

void MaterialModel::addMaterialPlayer(std::string_view defId, double amount, bool update) {
    change(defId, amount);
    if (update) dispatchUpdate();
}

// Unlike the other subtractions this one checks first: taking 5 from a stock of 3 changes nothing
// and sends no event.
void MaterialModel::removeMaterialPlayer(std::string_view defId, double amount, bool update) {
    const MaterialVO* material = _materials.find(defId);
    if (!material) {
        const Error cause("Nothing to remove");
        log.warnVerbose("Removing non-existent material {0} amount {1}", {defId, amount}, {LogTag::MATERIAL}, &cause);
        return;
    }
    if (amount > material->amount()) {
        const Error cause("Too little to remove");
        log.warnVerbose("Removing too much material {0} amount {1} limit {2}", {defId, amount, material->amount()},
                        {LogTag::MATERIAL}, &cause);
        return;
    }
    addMaterialPlayer(defId, -amount, update);
}

void MaterialModel::substractMaterials(std::span<const PriceData> materialPrice, bool update) {
    // All prices are taken before the one event goes out, so listeners don't see a half-paid
    // state.
    for (const PriceData& price : materialPrice) change(price.defId, -price.amount);
    if (update) dispatchUpdate();
}

// Goes through the unchecked addition, so it isn't refused when gems run short.
void MaterialModel::substractGems(double amount, bool update) { addMaterialPlayer(Material::GEM, -amount, update); }

void MaterialModel::addBoatCargo(std::span<const MaterialAmount> cargo) {
    // Pieces with the same id simply add up: 10 and 5 raise the stock by 15.
    for (const MaterialAmount& piece : cargo) change(piece.defId, piece.amount);
    dispatchUpdate();
}

void MaterialModel::removeAllMaterials() {
    // The records themselves stay, as later changes need them to be found.
    for (auto& [defId, material] : _materials)
        if (material.isComodity()) material.setAmount(0);
    dispatchUpdate();
}

}  // namespace brinvale
