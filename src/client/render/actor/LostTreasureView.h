#pragma once

#include "client/render/actor/FloatingView.h"

namespace brinvale {

class LostTreasureModel;

/// The lost treasure: a chest, open while it can be collected. It keeps the mark on the HUD's special box in step with
/// the treasure's state. The harbour shows that box, not the chest.
class LostTreasureView : public FloatingView {
public:
    explicit LostTreasureView(Ref<LostTreasureModel> model) : _model(std::move(model)) {}
    void init() override;

    LostTreasureModel& model() const { return *_model; }
    double isoX() const override;
    double isoY() const override;
    double scale() const override;
    glm::vec3 minBounds() const override;
    glm::vec3 maxBounds() const override;
    bool interactable() const override;

protected:
    void onScene() override;

private:
    void updateVisuals();

    Ref<LostTreasureModel> _model;
};

}  // namespace brinvale
