#pragma once

#include "client/render/BaseTileView.h"

namespace brinvale {

class AssetHandle;
class BuildingConstructionView;
class BuildingModel;
struct BuildingModelStateEvent;

/// A building, or its construction site. It hops when it is selected, and is red or green while it is being placed.
class BuildingView : public BaseTileView {
public:
    explicit BuildingView(Ref<BuildingModel> model) : _model(std::move(model)) {}
    void init() override;

    BuildingModel& model() const { return *_model; }
    const BuildingConstructionView& construction() const { return *_construction; }
    double alpha() const { return _alpha; }

    /// The model's. Taps are held against the building's own picture, also while its site stands there.
    Rect bounds() const override;
    bool isSeenIn(const Rect& view) const;
    void render(Batcher& batcher) const override;

protected:
    void onDispose() override;

private:
    void requestAtlas();
    void onAtlas();
    void onStateChanged(const BuildingModelStateEvent& event);
    void fadeTo(double alpha);
    void playSelectionAnimation();

    Ref<BuildingModel> _model;
    Ref<BuildingConstructionView> _construction;
    Ref<AssetHandle> _atlas, _previousAtlas;  // a level's picture stays until that of the next has arrived
    Rect _picture;                            // from the building's place
    double _alpha = 1;
    double _animationY = 0;
};

}  // namespace brinvale
