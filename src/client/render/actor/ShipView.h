#pragma once

#include <memory>
#include <vector>

#include "client/render/actor/VesselView.h"

namespace brinvale {

class ShipModel;
class ShipViewAnim;

/// A ship in the harbour, of the fleet or of an offer. It has its scene only while it is there.
class ShipView : public VesselView {
public:
    explicit ShipView(Ref<ShipModel> model);
    ~ShipView() override;
    void init() override;

    ShipModel& model() const { return *_model; }
    double isoX() const override;
    double isoY() const override;
    double scale() const override;
    double alpha() const override;
    glm::vec3 minBounds() const override;
    glm::vec3 maxBounds() const override;

    /// Whether it is in the harbour at all.
    bool rendered() const;
    bool interactable() const override;
    /// Once a frame, before it is drawn: turns the bow along its way.
    void update();

protected:
    void onScene() override;
    void setupModel(int deltaTime) override;

private:
    void onStateChanged();
    void onSelected();
    bool isFolded() const;
    bool isOfferOf(std::string_view sourceType) const;

    Ref<ShipModel> _model;
    std::vector<std::unique_ptr<ShipViewAnim>> _animations;
};

}  // namespace brinvale
