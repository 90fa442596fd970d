#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/city/BarrelDefinition.h"
#include "client/model/IInteractable.h"

namespace brinvale {

class SynchronizedTime;

namespace BarrelModelEvent {
inline constexpr std::string_view SINK = "BarrelModelEvent.SINK";
inline constexpr std::string_view LIFESPAN_OVER = "BarrelModelEvent.LIFESPAN_OVER";
}  // namespace BarrelModelEvent

/// A barrel in the harbour. It floats for a while and sinks, sooner when the player has tapped it.
class BarrelModel : public ContextEventDispatcher, public IInteractable {
public:
    // Seconds of its movements.
    static constexpr std::int32_t APPEAR_TIME = 3;
    static constexpr std::int32_t UP_DOWN_TIME = 2;
    static constexpr double SINK_TIME = 1;

    BarrelModel(std::string objectId, Vector2D pos, Ref<BarrelDefinition> definition)
        : _objectId(std::move(objectId)), _pos(pos), _definition(std::move(definition)) {}
    void init() override;

    const std::string& objectId() const { return _objectId; }
    const Vector2D& pos() const { return _pos; }
    const BarrelDefinition& definition() const { return *_definition; }

    /// It can't be tapped again.
    bool clicked() const { return _clicked; }
    void setClicked();

    ObjectType objectType() const override { return ObjectType::BARREL; }
    Rect bounds() const override { return {_pos.x - 20, _pos.y, 30, 30}; }

private:
    void sink() { dispatch(BarrelModelEvent::SINK); }
    void end() { dispatch(BarrelModelEvent::LIFESPAN_OVER); }
    void removeTriggers();

    Ref<SynchronizedTime> _clock;
    std::string _objectId;
    Vector2D _pos;
    Ref<BarrelDefinition> _definition;
    bool _clicked = false;
};

}  // namespace brinvale
