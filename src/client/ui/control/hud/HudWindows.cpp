/*
 * Registers the main HUD's controller for its view and makes the lighthouse button known as a
 * control.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/hud/LighthouseButton.h"
#include "client/ui/control/hud/MainHUDControl.h"

namespace brinvale {

void addHudWindows(WindowTable& table) {
    table.map<MainHUDControl>(UIView::MAIN_HUD);
    table.mapControl("Lighthouse", LighthouseButton::classTable());
}

}  // namespace brinvale
