#pragma once

#include <cstdint>
#include <string_view>

#include "base/EventDispatcher.h"
#include "client/game/definition/live/LostTreasureDefinition.h"
#include "client/game/rules/GeneratedReward.h"
#include "client/model/IInteractable.h"

namespace brinvale {

namespace LostTreasureModelEvent {
inline constexpr std::string_view STATE_CHANGE = "LostTreasureModelEvent.STATE_CHANGE";
inline constexpr std::string_view SINK = "LostTreasureModelEvent.SINK";  ///< its last chest was collected
}  // namespace LostTreasureModelEvent

/// A treasure that floats in the harbour. Its chests are unlocked and collected one after another; one without a lock
/// is collected straight from IDLE.
class LostTreasureModel : public EventDispatcher, public IInteractable {
public:
    static constexpr std::string_view IDLE = "LostTreasureModel.IDLE";
    static constexpr std::string_view UNLOCKING = "LostTreasureModel.UNLOCKING";
    static constexpr std::string_view COLLECTABLE = "LostTreasureModel.COLLECTABLE";

    LostTreasureModel(Ref<LostTreasureDefinition> definition, Vector2D position, double seed,
                      std::int32_t claimedChests)
        : _definition(std::move(definition)), _position(position), _seed(seed), _claimedChests(claimedChests) {}

    const LostTreasureDefinition& definition() const { return *_definition; }
    const std::string& defId() const { return _definition->defId(); }
    double isoX() const { return _position.x; }
    double isoY() const { return _position.y; }
    double scale() const { return 1; }

    /// One of the states above.
    std::string_view state() const { return _state; }
    void setState(std::string_view state);

    const std::vector<LostTreasureChestDefinition>& chests() const { return _definition->chests(); }
    std::int32_t claimedChests() const { return _claimedChests; }
    bool collectedAll() const { return _claimedChests >= std::ssize(chests()); }
    /// nullptr, and a warning, after the last.
    const LostTreasureChestDefinition* currentChest() const;

    /// Server second; 0 while the current chest waits for the player.
    std::int64_t unlockStarted() const { return _unlockStarted; }
    void startUnlocking(std::int64_t timestamp);

    /// Rolls what is in the current chest. Every roll moves the seed on, so a chest is rolled once.
    std::vector<Ref<GeneratedRewardData>> generateRewards(std::int32_t playerLevel, std::int32_t xpNext);
    /// Goes on to the next chest.
    void collect();
    void sink() { dispatch(LostTreasureModelEvent::SINK); }

    ObjectType objectType() const override { return ObjectType::LOST_TREASURE; }
    Rect bounds() const override { return {_position.x + 30, _position.y + 30, 0, 0}; }

private:
    Ref<LostTreasureDefinition> _definition;
    Vector2D _position;
    double _seed;
    std::int32_t _claimedChests;
    std::int64_t _unlockStarted = 0;
    std::string_view _state = IDLE;
};

}  // namespace brinvale
