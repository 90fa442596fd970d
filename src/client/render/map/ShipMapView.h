#pragma once

#include <optional>

#include "client/game/definition/map/MapLocationPath.h"
#include "client/model/IInteractable.h"
#include "client/render/actor/ActorView.h"
#include "client/render/actor/Sails.h"

namespace brinvale {

class ShipModel;

/// A ship on a voyage, small, on its way along the route and back. It moves by itself once it has been told a leg.
class ShipMapView : public ActorView, public IInteractable {
public:
    enum State : std::uint8_t {
        IDLE,  ///< back at the harbour, and no longer drawn
        TO_DESTINATION,
        TO_CITY,
    };
    static constexpr double DEFAULT_SCALE = 1.5, FOCUS_SCALE = 3;
    static constexpr double BOUNDS_SIZE = 30;

    /// Of a ship that has a route.
    explicit ShipMapView(Ref<ShipModel> model);
    void init() override;

    ShipModel& model() const { return *_model; }
    State state() const { return _state; }
    double isoX() const override { return _iso.x; }
    double isoY() const override { return _iso.y; }
    double scale() const override { return _scale; }

    // Each takes half of the voyage's time, of which so many seconds are over.
    void setSailToDestination(double timePassed = 0);
    void setSailToCity(double timePassed = 0);
    /// Grows after so many seconds when its ship has got the focus, and shrinks at once when it has lost it.
    void updateFocus(double delay);

    ObjectType objectType() const override { return ObjectType::SHIP; }
    Rect bounds() const override { return {_iso.x + BOUNDS_SIZE, _iso.y + BOUNDS_SIZE, 0, 0}; }

protected:
    void onScene() override { _sails.emplace(*scene3d()); }
    void setupModel(int) override { _sails->show(0, _rotationZ); }

private:
    void sail(State state, const PathLeg& leg, double timePassed);
    void update();
    void onLegFinished();

    Ref<ShipModel> _model;
    MapLocationPath _path;  // its own: a wreck leaves its spot while the ship sails home
    double _legTime;
    State _state = IDLE;
    Point _iso, _lastIso;
    double _scale = DEFAULT_SCALE;
    bool _wasFocused;
    std::optional<Sails> _sails;
};

}  // namespace brinvale
