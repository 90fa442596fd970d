/*
 * Keeps clouds, and the landmarks that stand above them, in step with the outposts model and the
 * map model. The first theme takes in what the models hold already and subscribes to their events;
 * after that, events add and remove views, and later themes only swap pictures. Clouds come in
 * through addFog() and leave when their lift has faded out or the layer is disposed of. Drawing
 * and the search for what lies at a point use the same lists.
 */
#include "client/render/map/MapFogLayerRenderer.h"

#include <algorithm>

#include "client/config/GameContext.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/render/BaseTileView.h"
#include "client/render/PassOn.h"
#include "client/render/map/FogView.h"
#include "platform/Xml.h"

namespace brinvale {

void MapFogLayerRenderer::swapTheme(const XmlNode& element) {
    _atlas = element.textOf("atlas");
    _cloud = atlasPiece(element.textOf("fogatlas"), "cloud");
    for (const auto* views : {&_outposts, &_treasures, &_editorLocations})
        for (const auto& view : *views) view->swapTheme(_atlas);
    // The flag is set and its old value tested in one step, so a second theme doesn't subscribe
    // again.
    if (!std::exchange(_isFollowing, true)) followModels();
}

void MapFogLayerRenderer::followModels() {
    using Layer = MapFogLayerRenderer;
    using Told = OutpostsModelEvent;
    OutpostsModel& model = context().outpostsModel();
    // The fog list is still empty here, so the lift inside addOutposts() finds nothing to do.
    // addFog() then skips the cells that are unlocked already, and these never show a cloud.
    addOutposts(model.getOutposts());
    addTreasures(model.getShiptreasures());
    addFog(model.getFog());

    passOn<&Layer::addOutposts>(model, Told::ADDED_OUTPOSTS, &Told::outposts, this);
    passOn<&Layer::addOutposts>(model, Told::UNHIDED_OUTPOSTS, &Told::outposts, this);
    model.addEventListener(Told::HIDDED_OUTPOSTS, on<&Layer::onOutpostsHidden>(this));
    model.addEventListener(Told::OUTPOST_CONFIRMED, on<&Layer::onOutpostsConfirmed>(this));
    passOn<&Layer::addTreasures>(model, Told::ADDED_SHIPTREASURES, &Told::shiptreasures, this);
    passOn<&Layer::removeTreasures>(model, Told::HIDDED_SHIPTREASURES, &Told::shiptreasures, this);

    MapModel& map = context().mapModel();
    passOn<&Layer::addEditorLocations>(map, MapModelEvent::LOCATIONS_ADDED, &MapModelEvent::locations, this);
    passOn<&Layer::removeEditorLocations>(map, MapModelEvent::LOCATIONS_REMOVED, &MapModelEvent::locations, this);
}

void MapFogLayerRenderer::onDispose() {
    _fog.clear();
    for (auto* views : {&_outposts, &_treasures, &_editorLocations}) views->clear();
}

void MapFogLayerRenderer::render(const RenderData& data) {
    // With no cloud picture the fog is left out, but the landmarks are still drawn.
    if (_cloud)
        for (const auto& view : _fog) view->render(data, *_cloud);
    for (const auto* views : {&_outposts, &_treasures, &_editorLocations})
        for (const auto& view : *views) view->render(data);
}

// Places

void MapFogLayerRenderer::addOutposts(const std::vector<Ref<OutpostModel>>& outposts) {
    for (const auto& outpost : outposts)
        if (outpost->isShown()) _outposts.add(outpost, _atlas);
    liftUnlockedFog();  // that of a finished one, whose event has come round again
}

void MapFogLayerRenderer::onOutpostsHidden(const OutpostsModelEvent& event) {
    for (const auto& outpost : event.outposts) _outposts.remove(*outpost);
    // A cell whose cloud is still there, perhaps half faded, has it covered again and gets no
    // second one.
    addFog(event.fog);
}

void MapFogLayerRenderer::onOutpostsConfirmed(const OutpostsModelEvent& event) {
    for (const auto& outpost : event.outposts) _outposts.remove(*outpost);
    liftUnlockedFog();
}

void MapFogLayerRenderer::addTreasures(const std::vector<Ref<ShiptreasureModel>>& treasures) {
    for (const auto& treasure : treasures)
        if (treasure->isShown()) _treasures.add(treasure, _atlas);
}

void MapFogLayerRenderer::removeTreasures(const std::vector<Ref<ShiptreasureModel>>& treasures) {
    for (const auto& treasure : treasures) _treasures.remove(*treasure);
}

void MapFogLayerRenderer::addEditorLocations(const std::vector<Ref<MapLocationModel>>& places) {
    // A place that doesn't stand above the fog is left to MapLocationLayerRenderer, whose add()
    // makes the opposite test, so the two layers don't both draw it.
    for (const auto& place : places)
        if (place->standsAboveFog() && place->isShown()) _editorLocations.add(place, _atlas);
}

void MapFogLayerRenderer::removeEditorLocations(const std::vector<Ref<MapLocationModel>>& places) {
    // The event may also name places that this layer never took in; for these remove() finds no
    // view and changes nothing.
    for (const auto& place : places) _editorLocations.remove(*place);
}

// Clouds

void MapFogLayerRenderer::addFog(const std::vector<Ref<FogModel>>& cells) {
    for (const auto& cell : cells) {
        if (cell->isUnlocked()) continue;
        if (FogView* view = fogViewOf(cell->key()))
            view->cover();
        else
            _fog.push_back(make<FogView>(cell));
    }
    // Sorted again after each batch, since new clouds are put at the end. Cells with equal orderId
    // keep the order in which they came, so their overlap doesn't change from one batch to the
    // next.
    std::ranges::stable_sort(_fog, {}, [](const auto& view) { return view->model().orderId(); });
}

void MapFogLayerRenderer::liftUnlockedFog() {
    // All clouds are looked at on each call, whichever outpost caused it. One that is lifting
    // already is asked again, and lift() ignores that.
    for (const auto& view : _fog)
        if (view->model().isUnlocked())
            view->lift(on(this, "lifted", [this, gone = view.get()] {
                // The cloud leaves the list only when its fade is over, not during the loop above.
                // The pointer is just compared, never followed.
                std::erase_if(_fog, [gone](const auto& other) { return other.get() == gone; });
            }));
}

void MapFogLayerRenderer::tweenFogAlpha(const OutpostModel& outpost, double endAlpha, double seconds) {
    for (const std::string& key : outpost.unlockedFogKeys())
        if (FogView* view = fogViewOf(key)) view->fadeTo(endAlpha, seconds);
}

FogView* MapFogLayerRenderer::fogViewOf(std::string_view key) const {
    const auto found = std::ranges::find_if(_fog, [key](const auto& view) { return view->model().key() == key; });
    return found == _fog.end() ? nullptr : found->get();
}

FogModel* MapFogLayerRenderer::fogAtIsoPos(const Point& iso) const {
    // Edges belong to both neighbours, so a point on a shared edge gives the cell with the lower
    // orderId, which comes first in the list.
    for (const auto& view : _fog)
        if (isWithinEdges(iso, view->model())) return &view->model();
    return nullptr;
}

}  // namespace brinvale
