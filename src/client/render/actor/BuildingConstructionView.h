#pragma once

#include "base/Signal.h"
#include "engine/Geometry.h"

namespace brinvale {

class AssetHandle;
class Batcher;
class BuildingModel;
class Filter;
class Texture;
struct BuildingModelStateEvent;

/// The site that stands in a building's place from the start of an upgrade until the player has taken the next level.
/// The two fade into each other.
class BuildingConstructionView : public Object {
public:
    enum State { NORMAL, CONSTRUCTION, FADE_TO_NORMAL, FADE_TO_CONSTRUCTION };
    static constexpr double FADE_TIME = 1;  // seconds

    explicit BuildingConstructionView(Ref<BuildingModel> model) : _model(std::move(model)) {}
    void init() override;

    State state() const { return _state; }
    /// The building has the picture of its level.
    void fadeToNormal();
    /// Whether the building itself is to be drawn.
    bool renderBuildingTexture() const { return !_texture || _state != CONSTRUCTION; }
    /// From the building's place; empty until the site has its picture.
    const Rect& area() const { return _area; }
    void render(Batcher& batcher, const Point& place, const Filter* filter) const;

    BrinvaleSignal<> signalFadeOutOriginalTexture, signalFadeInOriginalTexture;

private:
    void onStateChanged(const BuildingModelStateEvent& event);
    void enter(State state);
    void onAtlas();
    void fade(double from, double to, State then);

    Ref<BuildingModel> _model;
    State _state = NORMAL;
    Ref<AssetHandle> _atlas;
    Ref<Texture> _texture;
    Rect _area;
    double _alpha = 1;
};

}  // namespace brinvale
