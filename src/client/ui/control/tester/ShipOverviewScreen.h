#pragma once

#include <vector>

#include "engine/NodeComponent.h"

namespace brinvale {

class BaseScreen;
class ShipDefinition;
class ShipView;
class Sprite;

/// Shows a tester every ship of the game data, fully upgraded and under sail, a page at a time. It stands in for the
/// city or the map, and hides the windows meanwhile. A tester's run has one.
class ShipOverviewScreen : public NodeComponent {
public:
    void onAttach() override;

    /// At the page that was seen last.
    void start();
    void stop();
    bool isRendered() const { return _sheet != nullptr; }

    void nextPage() { turnTo(_page + 1); }
    void previousPage() { turnTo(_page - 1); }
    /// Of this page.
    const std::vector<Ref<ShipView>>& ships() const { return _ships; }

    void render(const Camera& camera, Batcher& batcher) override;

private:
    void onKeyUp(KeyEvent& key);
    void onResize();
    void turnTo(int page);
    void addButton(const Rect& area, const Callback<>& action);
    void addShip(const Ref<ShipDefinition>& definition, const Point& place);

    std::vector<Ref<ShipDefinition>> _definitions;
    Ref<Camera> _camera;
    Weak<BaseScreen> _lastScreen;
    Ref<Sprite> _sheet;  // names and buttons; it also keeps the pointer from the world
    std::vector<Ref<ShipView>> _ships;
    int _page = 0, _pages = 0;
};

}  // namespace brinvale
