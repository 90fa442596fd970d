/*
 * Runs two windows for testers. In the first, toggles write straight into the game settings, and
 * buttons flip the fog's visibility or start placing a location. The second clones one label for
 * each locked cell when its data arrives, and moves these labels whenever a camera update brings a
 * new zoom.
 */
#include "client/ui/control/tester/MapEditor.h"

#include "client/config/GameContext.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/render/map/MapScreen.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "ui/UIFactory.h"
#include "ui/controls/ToggleButton.h"

namespace brinvale {

void MapEditor::init() {
    bind("btnFogEdit", _btnFogEdit);
    bind("btnLocationRemove", _btnLocationRemove);
    bind("btnResetFog", _btnResetFog);
    bind("btnPlaceLocation", _btnPlaceLocation);
}

void MapEditor::start() {
    BaseViewController::start();
    mapSwitch(*_btnFogEdit, context().gameSettings().fogEdit);
    mapSwitch(*_btnLocationRemove, context().gameSettings().locationRemove);
    mapButton(_btnResetFog, on<&MapEditor::switchFog>(this));
    mapButton(_btnPlaceLocation, on<&MapEditor::placeLocation>(this));
}

// The flag is captured by reference and written at every later toggle, so it must outlive the
// connection; a local variable would dangle.
void MapEditor::mapSwitch(ToggleButton& button, bool& flag) {
    button.setSelected(flag);
    mapSignal(button.onSelected(), on(this, "switch", [&flag](bool isOn) { flag = isOn; }));
}

void MapEditor::switchFog() {
    bool& isVisible = context().gameSettings().fogVisible;
    isVisible = !isVisible;
    context().outpostsModel().setFogVisibility(isVisible);
}

/// The map has yet to hear of the release that pressed the button, and would drop the place with it.
void MapEditor::placeLocation() {
    context().synchronizedTime().nextFrame(on<&MapScreen::startLocationPlacement>(&context().mapScreen()));
}

void FogInfo::init() {
    bind("grpRoot", _grpRoot);
    bind("lblText", _lblText);
}

void FogInfo::start() {
    ViewController::start();
    mapSignal(context().mapScreen().onCameraUpdate(), on<&FogInfo::placeKeys>(this));
}

void FogInfo::setData(const FogInfoData& data) {
    for (const auto& cell : data.cells) {
        if (cell->isUnlocked()) continue;
        const auto label = _lblText->clone();
        label->setText(cell->key());
        _grpRoot->addChild(label);
        _keys.push_back({label, cell});
    }
    _lblText->setVisible(false);
    // No zoom above 0 matches this, so placeKeys() can't return early and the new labels get their
    // places.
    _scale = 0;
    placeKeys();
}

void FogInfo::placeKeys() {
    const double scale = context().mapScreen().cameraZoom() / context().uiFactory().framework().deviceScale();
    // A camera that moved without zooming ends here, as the labels depend on scale alone.
    if (std::exchange(_scale, scale) == scale) return;
    for (const auto& [label, cell] : _keys) {
        // Centres the label on its cell: isoX 100 at scale 0.5 and a width of 20 give 50 - 10 =
        // 40.
        label->setX(cell->isoX() * scale - label->width() / 2);
        label->setY(cell->isoY() * scale - label->height() / 2);
    }
}

}  // namespace brinvale
