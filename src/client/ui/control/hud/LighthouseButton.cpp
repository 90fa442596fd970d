/*
 * Makes a button with a tower and a light that turns while ships are pending. Both images are
 * created when their textures are first set, which happens through the properties in classTable.
 * setAsPending shows the button and starts the ticker for the light; hide undoes both.
 */
#include "client/ui/control/hud/LighthouseButton.h"

#include <cmath>

#include "client/config/GameContext.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "ui/base/IUIFactory.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UIGroup.h"
#include "ui/base/layout/UILayoutData.h"

namespace brinvale {

namespace {

constexpr double TOWER_X = 41;
constexpr double LIGHT_DEGREES_A_FRAME = 5;

}  // namespace

void LighthouseButton::setAsPending() {
    setVisible(true);
    context().synchronizedTime().addTicker(on<&LighthouseButton::turnLight>(this));
}

void LighthouseButton::hide() {
    setVisible(false);
    context().synchronizedTime().removeTicker(on<&LighthouseButton::turnLight>(this));
}

// There is no light before its texture is set. The angle stays below 360: 355 plus 5 wraps to 0,
// so 72 ticks make a full turn.
void LighthouseButton::turnLight() {
    if (_light) _light->setRotation(std::fmod(_light->rotation() + LIGHT_DEGREES_A_FRAME, 360));
}

void LighthouseButton::setLighthouse(const Ref<UITexture>& texture) {
    if (!_tower) {
        _tower = framework().createImage();
        _tower->setX(TOWER_X);
        // Index 0 puts the tower behind the container's other children.
        container()->addChildAt(_tower, 0);
    }
    _tower->setSkin(texture);
}

void LighthouseButton::setLightPending(const Ref<UITexture>& texture) {
    // Made once; a later texture just replaces the skin. The offsets of 0 keep the light in the
    // middle.
    if (!_light) {
        const auto centred = make<UILayoutData>();
        centred->setHorizontal(0);
        centred->setVertical(0);
        _light = framework().createImage();
        _light->setLayoutData(centred);
        container()->addChild(_light);
    }
    _light->setSkin(texture);
}

const ClassTable& LighthouseButton::classTable() {
    // Built on the first call, on top of the Button's own table, and shared from then on.
    static const ClassTable table =
        ClassTable::of<LighthouseButton>("Lighthouse", Button::classTable())
            .property("lighthouse", "UITexture", &LighthouseButton::lighthouse, &LighthouseButton::setLighthouse)
            .property("lightPending", "UITexture", &LighthouseButton::lightPending, &LighthouseButton::setLightPending)
            .writeOnly("lightArriving", "UITexture", &LighthouseButton::setLightArriving)
            .creatable(madeWithFactory<LighthouseButton>);
    return table;
}

}  // namespace brinvale
