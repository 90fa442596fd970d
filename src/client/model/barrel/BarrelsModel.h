#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/model/barrel/BarrelModel.h"

namespace brinvale {

struct BarrelsModelEvent : Event {
    static constexpr std::string_view BARRELS_SPAWNED = "BarrelsModelEvent.BARRELS_SPAWNED";
    static constexpr std::string_view BARRELS_REMOVED = "BarrelsModelEvent.BARRELS_REMOVED";

    BarrelsModelEvent(std::string_view type, Ref<BarrelModel> barrel) : Event(type), barrels{std::move(barrel)} {}
    std::vector<Ref<BarrelModel>> barrels;
};

/// What was in a barrel.
struct BarrelMaterial {
    BarrelMaterialDefinition definition;
    std::int32_t amount = 0;
    std::int32_t playerLevel = 0;  ///< for which it was rolled
};

/// The barrels in the harbour. When and where they float up is chance; what is in them comes from a seed that the
/// server knows as well.
class BarrelsModel : public ContextEventDispatcher {
public:
    static constexpr std::string_view DEFAULT_BARREL_DEF_ID = "1";

    void start(double lastBarrelSeed);

    /// Chooses the barrels that come from now on ("0" for the usual ones); those of another kind sink. They come only
    /// to players of a certain level.
    void setupBarrel(std::string_view defId, std::int32_t playerLevel);
    /// The level that the chosen barrels ask for.
    std::int32_t getRequiredPlayerLevel() const;
    /// Lets the next barrel come after a while.
    void setTrigger();

    std::vector<Ref<BarrelModel>> getBarrels() const;
    void removeBarrel(std::string_view objectId);

    /// Rolls what is in the barrel that was tapped; nothing when the game data puts nothing in.
    std::optional<BarrelMaterial> getNextBarrellMaterial();

private:
    void spawn();
    void onLifespanOver(const Event& event);

    Ref<SynchronizedTime> _clock;
    double _lastBarrelSeed = 0;
    Ref<BarrelDefinition> _definition;
    OrderedMap<std::string, Ref<BarrelModel>> _barrels;
    std::vector<Vector2D> _freePositions;
    std::int32_t _nextId = 0;
};

}  // namespace brinvale
