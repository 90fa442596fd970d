#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "client/render/actor/Sails.h"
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
    /// Once a frame, before it is drawn: turns the bow along its way. A ship goes astern out of its berth.
    void update(int deltaTime);

protected:
    void onScene() override;
    void setupModel(int deltaTime) override;

private:
    void onStateChanged();
    void onSelected();
    bool isOfferOf(std::string_view sourceType) const;
    bool isNearBerth() const;
    void turnTo(double heading, int deltaTime);

    Ref<ShipModel> _model;
    bool _hasCourse = false;  // else it takes that of its first step at once
    bool _isAstern = false;
    double _furled = 0;  // how far the sails are taken in, from 0 to 1
    std::optional<Sails> _sails;
    std::vector<std::unique_ptr<ShipViewAnim>> _animations;
};

}  // namespace brinvale
