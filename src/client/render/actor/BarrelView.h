#pragma once

#include "client/render/actor/FloatingView.h"

namespace brinvale {

class BarrelModel;

/// A barrel in the harbour. One that is tapped nods before it sinks.
class BarrelView : public FloatingView {
public:
    explicit BarrelView(Ref<BarrelModel> model) : _model(std::move(model)) {}
    void init() override;

    BarrelModel& model() const { return *_model; }
    double isoX() const override;
    double isoY() const override;
    glm::vec3 minBounds() const override;
    glm::vec3 maxBounds() const override;
    bool interactable() const override;

private:
    void onSink();

    Ref<BarrelModel> _model;
};

}  // namespace brinvale
