/*
 * Fades controls that hang over the world as they slide under the HUD's bars. Camera moves,
 * windows that open or close and a repeating trigger merely mark the layout as due; the next frame
 * then arranges it once, however many marks there were. Arranging gathers the pieces of the bars,
 * then sets the opacity of each piece below them by how deep it lies.
 */
#include "client/ui/control/hud/BubblesBelowHud.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/render/city/CityScreen.h"
#include "client/render/map/MapScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/ui/UIService.h"
#include "ui/UIFactory.h"
#include "ui/base/UIFramework.h"

namespace brinvale {

namespace {

// A bubble may touch a bar. One that lies this much deeper under it is gone.
constexpr double TOUCH_DEPTH = 8, FADE_DEPTH = 12;

/// A plate or a button. Mere pictures, such as the rays behind a button, belong to what they lie on.
struct Piece {
    IBaseControl* control;
    Rect area;  // in UI units
};

// Stops at the first visible control with a skin, so a plate stands for all that lies on it.
// Groups without a skin are searched in child order, which decides the first piece that arrange
// treats differently.
void gatherPieces(IBaseControl& control, std::vector<Piece>& pieces) {
    if (!control.visible()) return;
    const auto* skinned = dynamic_cast<const IHaveSkin*>(&control);
    if (skinned && skinned->skin() && !dynamic_cast<const Image*>(&control)) {
        const UIPoint corner = control.localToGlobal({});
        return pieces.push_back({&control, {corner.x, corner.y, control.width(), control.height()}});
    }
    if (const auto* group = dynamic_cast<const ICanHaveChildren*>(&control))
        for (int i = 0; i < group->numChildren(); ++i) gatherPieces(*group->getChildAt(i), pieces);
}

// The depth under a bar is the shortest way out from under it, and the deepest bar counts, not the
// sum. A depth of 12 gives 1 - (12 - 8) / 12, about 0.67; up to 8 it is 1, from 20 on 0.
double opacityBelow(const std::vector<Piece>& bars, const Rect& area) {
    double depth = 0;
    for (const auto& [bar, above] : bars)
        depth = std::max(depth, std::min({area.right() - above.x, above.right() - area.x, area.bottom() - above.y,
                                          above.bottom() - area.y}));
    return 1 - std::clamp((depth - TOUCH_DEPTH) / FADE_DEPTH, 0.0, 1.0);
}

}  // namespace

void BubblesBelowHud::start() {
    BaseViewController::start();
    const auto due = on<&BubblesBelowHud::markDue>(this);
    mapSignal(context().cityScreen().onCameraUpdate(), due);
    mapSignal(context().mapScreen().onCameraUpdate(), due);
    for (const std::string_view type : {UIServiceEvent::SHOW_VIEW, UIServiceEvent::HIDE_VIEW})
        mapListener(context().ui(), type, due);
    context().synchronizedTime().addTrigger(due, 1, true);  // buttons and badges come and go
    context().uiFactory().framework().addFrameListener(on<&BubblesBelowHud::onFrame>(this));
}

void BubblesBelowHud::stop() {
    // The clock or the factory may already be gone when the HUD stops, so each is looked up before
    // its listener is removed.
    if (auto* clock = serviceOfRun<SynchronizedTime>()) clock->removeTrigger(on<&BubblesBelowHud::markDue>(this));
    if (auto* factory = serviceOfRun<UIFactory>())
        factory->framework().removeFrameListener(on<&BubblesBelowHud::onFrame>(this));
    BaseViewController::stop();
}

void BubblesBelowHud::onFrame() {
    // The mark is cleared before arranging, so one that is set meanwhile counts for the next
    // frame.
    if (std::exchange(_isDue, false)) arrange();
}

void BubblesBelowHud::arrange() const {
    const auto windows = context().ui().shownViews();
    std::vector<Piece> bars, pieces;
    for (const auto& window : windows)
        if (!window.isOverWorld && window.layer <= WindowLayer::LAST_WORLD_LAYER)
            gatherPieces(*window.view->root(), bars);

    for (const auto& window : windows) {
        if (!window.id->isBelowHud) continue;
        pieces.clear();
        gatherPieces(*window.view->root(), pieces);
        // With its first piece all of a bubble goes, any other goes alone.
        for (const Piece& piece : pieces)
            (&piece == &pieces.front() ? *window.view->root() : *piece.control)
                .setAlpha(opacityBelow(bars, piece.area));
    }
}

}  // namespace brinvale
