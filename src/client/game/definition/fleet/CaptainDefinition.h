#pragma once

#include <span>

#include "client/game/definition/Definition.h"
#include "client/game/definition/INotification.h"
#include "client/game/definition/IPickedItemDefinition.h"
#include "client/game/definition/PriceDefinition.h"

namespace brinvale {

/// A captain whom the tavern may offer.
class CaptainDefinition : public Definition, public INotification, public IPickedItemDefinition {
public:
    // The kinds of bonus.
    static constexpr std::string_view CAPACITY_FLAT = "capacity_flat";  ///< more cargo
    static constexpr std::string_view CREW_FLAT = "crew_flat";          ///< more sailors on board
    static constexpr std::string_view SAILORS_FLAT = "sailors_flat";    ///< fewer sailors needed
    static constexpr std::string_view MATERIAL_PROFIT_PCT = "material_profit_pct";
    static constexpr std::string_view XP_PROFIT_PCT = "xp_profit_pct";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    const std::string& nameLoc() const { return _nameLoc; }
    const std::string& texture() const { return _texture; }
    std::int32_t rarity() const { return _rarity; }
    std::int32_t chance() const override { return _chance; }
    bool hide() const { return _hide; }
    /// "0" for a captain of all seasons.
    const std::string& eventId() const { return _eventId; }
    bool isOfEvent() const { return _eventId != "0"; }

    const std::string& bonusType() const { return _bonusType; }
    /// The material that a profit applies to; "0" for all.
    const std::string& bonusObjectId() const { return _bonusObjectId; }
    std::int32_t getBonusAmount(std::int32_t playerLevel) const;
    /// The voyages on which the bonus counts, before the captain leaves.
    std::int32_t charges() const { return _charges; }

    /// Above 0 for a captain who is hired with gems; any other asks for a material.
    std::int32_t gemPrice() const { return _gemPrice; }
    const std::string& priceId() const { return _priceId; }
    std::int32_t getPriceAmount(std::int32_t playerLevel) const;
    /// The one of the two that the tavern asks.
    PriceData shopPrice(std::int32_t playerLevel) const;

    /// Not hidden, not of an event that is over, and not among those who are hired already.
    bool visibleInShop(std::span<const std::string> activeEventIds,
                       std::span<const std::string> hiredDefIds = {}) const;

    NotificationType notifType() const override { return NotificationType::ALERT; }
    std::int32_t notifId() const override;
    ObjectType objectType() const override { return Definition::objectType(); }
    std::int32_t versionId() const override { return _versionId; }
    std::int32_t notifEventId() const override;

private:
    std::int32_t _rarity = 0;
    std::int32_t _chance = 0;
    double _bonusMulti = 0;
    std::int32_t _bonusRound = 0;
    double _priceMulti = 0;
    std::int32_t _priceRound = 0;
    std::string _bonusType, _bonusObjectId;
    std::int32_t _bonusAmount = 0;  // 0 when it grows with the player's level
    std::string _nameLoc, _texture;
    bool _hide = false;
    std::int32_t _charges = 0;
    std::string _eventId, _priceId;
    std::int32_t _gemPrice = 0;
    std::int32_t _versionId = 0;
};

/// How often captains of one rarity are offered for gems, and the colour of their names.
class CaptainRarityDefinition : public Definition, public IPickedItemDefinition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::int32_t rarity() const { return _rarity; }
    std::int32_t chance() const override { return _chance; }
    std::uint32_t color() const { return _color; }

private:
    std::int32_t _rarity = 0;
    std::int32_t _chance = 0;
    std::uint32_t _color = 0;
};

}  // namespace brinvale
