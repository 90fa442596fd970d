#pragma once

#include "client/render/actor/FloatingView.h"

namespace brinvale {

class CargoModel;
struct CargoModelEvent;

/// What floats beside a moored ship until it is taken.
class CargoView : public FloatingView {
public:
    explicit CargoView(Ref<CargoModel> model) : _model(std::move(model)) {}
    void init() override;

    CargoModel& model() const { return *_model; }
    double isoX() const override;
    double isoY() const override;
    double scale() const override;
    glm::vec3 minBounds() const override;
    glm::vec3 maxBounds() const override;
    bool interactable() const override;

private:
    void onSink(const CargoModelEvent& event);

    Ref<CargoModel> _model;
};

/// The crate of a ship that has come home.
class ShipCargoView : public CargoView {
public:
    using CargoView::CargoView;

protected:
    void onScene() override;
};

/// The chest of an items offer.
class ItemsOfferCargoView : public CargoView {
public:
    using CargoView::CargoView;

protected:
    void onScene() override;
};

}  // namespace brinvale
