#pragma once

#include "base/Callback.h"
#include "client/render/LayerRenderer.h"

namespace brinvale {

class FogModel;
class Texture;

/// The cloud over one cell of the fog.
class FogView : public Object {
public:
    static constexpr double COVERED_ALPHA = 0.8;

    explicit FogView(Ref<FogModel> model);

    FogModel& model() const { return *_model; }
    double alpha() const { return _alpha; }

    /// From the opacity that it has. A cloud that is lifting goes on with that.
    void fadeTo(double alpha, double seconds);
    /// Fades it out, and says when it has gone.
    void lift(Callback<> onLifted);
    /// Ends any fade.
    void cover();

    void render(const RenderData& data, const Texture& cloud) const;

private:
    Ref<FogModel> _model;
    double _alpha = COVERED_ALPHA;
    bool _isFlipped;
    bool _isLifting = false;
};

}  // namespace brinvale
