#pragma once

#include "client/render/actor/VesselView.h"

namespace brinvale {

class BoatCargoModel;
class BoatModel;

/// A fishing boat. It turns only at the ends of its way.
class BoatView : public VesselView {
public:
    explicit BoatView(Ref<BoatModel> model) : _model(std::move(model)) {}
    void init() override;

    BoatModel& model() const { return *_model; }
    double isoX() const override;
    double isoY() const override;
    double scale() const override;
    glm::vec3 minBounds() const override;
    glm::vec3 maxBounds() const override;
    /// Whole units: a boat that creeps leaves no wake.
    double distanceTraveled() const override;

    /// Once a frame, before it is drawn.
    void update();

protected:
    void setupModel(int deltaTime) override;

private:
    void requestLevel();

    Ref<BoatModel> _model;
};

/// The catch that turns beside a boat's berth. The crate fills in three steps.
class BoatCargoView : public ActorView {
public:
    explicit BoatCargoView(Ref<BoatCargoModel> model) : _model(std::move(model)) {}
    void init() override;

    BoatCargoModel& model() const { return *_model; }
    double isoX() const override;
    double isoY() const override;
    double scale() const override;
    glm::vec3 minBounds() const override;
    glm::vec3 maxBounds() const override;

    /// 1 to 3.
    int fillLevel() const;
    void update(int deltaTime);

protected:
    void setupModel(int deltaTime) override;

private:
    Ref<BoatCargoModel> _model;
};

}  // namespace brinvale
