#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/game/definition/fleet/CaptainDefinition.h"
#include "client/game/rules/CaptainBonus.h"

namespace brinvale {

/// A hired captain: one bonus for one ship, for a few voyages.
class CaptainModel : public Object, public INotification {
public:
    CaptainModel(Ref<CaptainDefinition> definition, std::string objectId, std::int32_t charges, std::int64_t created,
                 std::int32_t bonusAmount, std::string_view sourceType);

    const std::string& objectId() const { return _objectId; }
    const CaptainDefinition& definition() const { return *_definition; }
    const std::string& defId() const { return _definition->defId(); }
    const std::string& nameLoc() const { return _definition->nameLoc(); }
    const std::string& texture() const { return _definition->texture(); }
    std::int32_t rarity() const { return _definition->rarity(); }
    /// 0 for a captain of all seasons.
    std::int32_t eventId() const { return _definition->notifEventId(); }
    const std::string& sourceType() const { return _sourceType; }
    /// The server second of the hire.
    std::int64_t created() const { return _created; }

    /// Voyages that are left on which the bonus counts.
    std::int32_t charges() const { return _charges; }
    void setCharges(std::int32_t charges) { _charges = charges; }
    /// "0" for none.
    const std::string& shipId() const { return _shipId; }
    void setShipId(std::string shipId) { _shipId = std::move(shipId); }
    bool assignedToShip() const { return _shipId != "0"; }

    /// As it was on the day of the hire.
    const CaptainBonus& bonus() const { return _bonus; }
    const std::string& bonusType() const { return _bonus.type; }
    std::int32_t bonusAmount() const { return _bonus.amount; }
    const std::string& bonusObjectId() const { return _bonus.objectId; }
    std::int32_t capacityFlat() const { return _bonus.capacityFlat(); }
    std::int32_t crewFlat() const { return _bonus.crewFlat(); }
    std::int32_t sailorsFlat() const { return _bonus.sailorsFlat(); }
    double materialsProfitPct(std::string_view materialId) const { return _bonus.materialsProfitPct(materialId); }
    double xpProfitPct() const { return _bonus.xpProfitPct(); }
    // Lists go by these two first.
    std::int32_t bonusOrder() const { return _bonusOrder; }
    std::int32_t materialId() const { return _materialId; }

    // How the windows show a bonus: its icon, which has colours of its own, and "+20%".
    static std::string getBonusTextureName(std::string_view bonusType, std::string_view bonusObjectId);
    static std::string getBonusLoca(std::string_view bonusType, std::string_view bonusAmount);
    /// The colour of the name.
    static std::uint32_t getCaptainColor(const CaptainDefinition& definition);

    NotificationType notifType() const override { return NotificationType::INFO; }
    std::int32_t notifId() const override;
    ObjectType objectType() const override { return _definition->objectType(); }

    std::string toString() const { return "objectId:" + _objectId + "\ndefId: " + defId(); }

private:
    Ref<CaptainDefinition> _definition;
    std::string _objectId;
    std::int32_t _charges;
    std::int64_t _created;
    CaptainBonus _bonus;
    std::int32_t _bonusOrder;
    std::int32_t _materialId;
    std::string _shipId = "0";
    std::string _sourceType;
};

}  // namespace brinvale
