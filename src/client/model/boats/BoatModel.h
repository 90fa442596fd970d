#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/fleet/BoatDefinition.h"
#include "client/game/utils/BezierPath.h"
#include "client/model/IInteractable.h"

namespace brinvale {

class BoatModel;
class BoatPathDefinition;
class Tween;

/// The berth of one boat, with the way to its fishing spot and the way home.
class BoatDock : public Object {
public:
    /// The definition must have a path().
    explicit BoatDock(const BoatPathDefinition& path);

    const PathLeg& pathTo() const { return _pathTo; }
    const PathLeg& pathFrom() const { return _pathFrom; }
    /// The berth itself.
    const Vector2D& startTo() const { return _pathTo.start; }
    std::int32_t dockRotation() const { return _dockRotation; }
    std::int32_t spotRotation() const { return _spotRotation; }

    /// nullptr while the berth is free.
    BoatModel* boat() const { return _boat.lock().get(); }
    void setBoat(const Ref<BoatModel>& boat) { _boat = boat; }

private:
    PathLeg _pathTo, _pathFrom;
    std::int32_t _dockRotation, _spotRotation;
    Weak<BoatModel> _boat;
};

struct BoatModelEvent : Event {
    static constexpr std::string_view LEVEL_UP = "BoatModelEvent.LEVEL_UP";
    static constexpr std::string_view STATE_CHANGED = "BoatModelEvent.STATE_CHANGED";
    static constexpr std::string_view AT_DOCKING_SPOT = "BoatModelEvent.AT_DOCKING_SPOT";
    static constexpr std::string_view AT_FISHING_SPOT = "BoatModelEvent.AT_FISHING_SPOT";
    /// Told by the fleet, not by the boat: the player has sent one out.
    static constexpr std::string_view STARTED_FISHING = "BoatModelEvent.STARTED_FISHING";

    using Event::Event;
};

/// A fishing boat. Sent out, it sails a few turns between its berth and its fishing spot, and each brings one portion.
class BoatModel : public ContextEventDispatcher, public IInteractable {
public:
    enum State : std::uint8_t { IDLE, FISHING };
    static constexpr std::int32_t ONE_WAY_TIME = BoatLevelDefinition::ONE_WAY_TIME;

    BoatModel(Ref<BoatDefinition> definition, std::int32_t level, Ref<BoatDock> dock, std::string objectId);

    const std::string& objectId() const { return _objectId; }
    const BoatDefinition& definition() const { return *_definition; }
    std::int32_t level() const { return _level->levelId; }
    /// Whether it would gain from that level; it stays at its last one.
    bool isBelow(std::int32_t boatLevel) const;
    /// Legs under way keep their time.
    void setLevel(std::int32_t value);
    const std::string& modelName() const { return _level->modelName; }
    std::int32_t mass() const { return _level->mass; }
    const std::string& outputId() const { return _level->outputId; }
    std::int32_t outputAmount() const { return _level->outputAmount; }
    std::int32_t turnTime() const { return _level->turnTime; }
    std::int32_t turnsCount() const { return _level->turnsCount; }

    State state() const { return _state; }
    bool isIdle() const { return _state == IDLE; }
    std::int32_t turnsLeft() const { return _turnsLeft; }
    /// The server second from which its turns count.
    std::int64_t startTime() const { return _startTime; }
    /// Sends it out, or puts it where it would be by now.
    void setForSail(std::int64_t timenow, std::int64_t startTime);
    // After a claim it begins again, with the turn that is under way.
    void resetCargo(std::int64_t timenow) { _startTime = timenow; }
    void resetTurns() { _turnsLeft = turnsCount(); }

    double isoX() const { return _iso.x; }
    double isoY() const { return _iso.y; }
    // Where it was a step ago, for its heading.
    double lastIsoX() const { return _lastIso.x; }
    double lastIsoY() const { return _lastIso.y; }
    bool isMoving() const { return _iso.x != _lastIso.x; }
    double scale() const { return 1; }
    /// On its way out.
    bool tofishing() const { return _heading == Heading::OUT; }
    /// At the spot, or on its way home.
    bool todock() const { return _heading == Heading::HOME; }

    const Vector2D& dockPosition() const { return _dock->startTo(); }
    std::int32_t dockRotation() const { return _dock->dockRotation(); }
    std::int32_t spotRotation() const { return _dock->spotRotation(); }
    void setAtDocks() { place(dockPosition()); }

    ObjectType objectType() const override { return ObjectType::BOAT; }
    Rect bounds() const override { return {_iso.x - 40, _iso.y - 65, 80, 65}; }

protected:
    void onDispose() override;

private:
    enum class Heading : std::uint8_t { NONE, OUT, HOME };

    void setState(State state);
    void place(const Vector2D& position) { _iso = _lastIso = position; }
    void setIsoX(double x);
    void setIsoY(double y);
    void sailOut(double timePassed);
    void sailHome(double timePassed);
    void sail(const PathLeg& leg, double timePassed, const Callback<>& then);
    void onAtFishingSpot();
    void onAtDockingSpot();

    Ref<BoatDefinition> _definition;
    const BoatLevelDefinition* _level;
    Ref<BoatDock> _dock;
    std::string _objectId;
    State _state = IDLE;
    std::int32_t _turnsLeft = 0;
    std::int64_t _startTime = 0;
    Vector2D _iso, _lastIso;
    Heading _heading = Heading::NONE;
    Ref<Tween> _leg;
};

}  // namespace brinvale
