#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class MaterialDefinition;
class XmlNode;
struct PriceData;

namespace MaterialModelEvent {
inline constexpr std::string_view UPDATED = "MaterialModelEvent.UPDATED";
}

/// How much there is of one material.
class MaterialVO {
public:
    MaterialVO() = default;
    /// None of it yet.
    static MaterialVO fromDefinition(const MaterialDefinition& definition);

    const std::string& id() const { return _id; }
    double amount() const { return _amount; }
    void setAmount(double amount) { _amount = amount; }
    /// It takes room in the storage.
    bool isComodity() const { return _isComodity; }
    /// The player may throw it away.
    bool disposable() const { return _disposable; }
    const std::string& nameLoc() const { return _nameLoc; }

    std::string toString() const;

private:
    std::string _id;
    double _amount = 0;
    bool _isComodity = false;
    bool _disposable = true;
    std::string _nameLoc;
};

/// An amount of one material that changes hands.
struct MaterialAmount {
    std::string defId;
    double amount = 0;
};

/// The player's stock: one record for every material that the game knows. Most operations check nothing, as whoever
/// offers an action has checked its price; an amount may even go below 0 until the server has caught up.
class MaterialModel : public ContextEventDispatcher {
public:
    using Materials = OrderedMap<std::string, MaterialVO>;

    /// Takes the stock from the reply to the game login. Tells nobody.
    void initMaterials(const XmlNode& reply);

    /// The record; nullptr for an id that is no material's.
    const MaterialVO* getPlayerMaterial(std::string_view defId) const { return _materials.find(defId); }
    const Materials& getPlayerMaterials() const { return _materials; }
    /// What lies in the storage.
    double getPlayerCommoditiesTotal() const;

    // Without `update` nobody hears of the change until dispatchUpdate().
    void addMaterialPlayer(std::string_view defId, double amount, bool update = true);
    /// Refuses, and says so in the log, when there is too little.
    void removeMaterialPlayer(std::string_view defId, double amount, bool update = true);
    void substractMaterials(std::span<const PriceData> materialPrice, bool update = true);
    void substractGems(double amount, bool update = true);
    void addBoatCargo(std::span<const MaterialAmount> cargo);
    /// Empties the storage; what takes no room stays.
    void removeAllMaterials();

    void dispatchUpdate() { dispatch(MaterialModelEvent::UPDATED); }

private:
    void change(std::string_view defId, double amount);

    Materials _materials;
};

}  // namespace brinvale
