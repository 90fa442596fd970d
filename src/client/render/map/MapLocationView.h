#pragma once

#include <string_view>
#include <vector>

#include "client/render/LayerRenderer.h"

namespace brinvale {

class MapLocationModel;
class Texture;

/// Draws a picture with its pivot on a point, unless none of it would be seen. A negative scale mirrors it.
void drawIfSeen(const RenderData& data, const Texture& texture, const Point& iso, double scaleX = 1, double scaleY = 1,
                double alpha = 1);

/// Whether a point lies on a place or a cell of the fog; their edges belong to them.
bool isWithinEdges(const Point& iso, const auto& thing) {
    return thing.left() <= iso.x && iso.x <= thing.right() && thing.top() <= iso.y && iso.y <= thing.bottom();
}

/// The landmark of a place of any kind. It springs up while the place is highlighted; all else it reads from the model
/// when it is drawn.
class MapLocationView : public Object {
public:
    static constexpr double OVER_SCALE = 1.1, OUT_SCALE = 0.9;

    explicit MapLocationView(Ref<MapLocationModel> model) : _model(std::move(model)) {}
    void init() override;

    MapLocationModel& model() const { return *_model; }
    /// None when the atlas lacks it; then nothing of the place is drawn.
    const Ref<Texture>& texture() const { return _texture; }
    double scale() const { return _scale; }

    void swapTheme(std::string_view atlas);
    /// The padlock lies over a locked place.
    void render(const RenderData& data, const Texture* padlock = nullptr) const;

private:
    void playOver() { springTo(OVER_SCALE); }
    void playOut() { springTo(OUT_SCALE); }
    void springTo(double target);
    void stepSpring();

    Ref<MapLocationModel> _model;
    Ref<Texture> _texture;
    double _scale = OUT_SCALE, _target = OUT_SCALE, _step = 0;
};

/// The views of some places, one a place, in the order in which they came.
class MapLocationViews {
public:
    void add(const Ref<MapLocationModel>& place, std::string_view atlas);
    void remove(const MapLocationModel& place);
    void clear() { _views.clear(); }

    /// nullptr when the place has none.
    MapLocationView* viewOf(const MapLocationModel& place) const;
    /// The first whose rectangle holds the point, or nullptr.
    MapLocationModel* placeAt(const Point& iso) const;

    auto begin() const { return _views.begin(); }
    auto end() const { return _views.end(); }

private:
    std::vector<Ref<MapLocationView>> _views;
};

}  // namespace brinvale
