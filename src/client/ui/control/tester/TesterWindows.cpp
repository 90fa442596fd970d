/*
 * Ties the ids of the three tester views to the window classes that stand behind them in the
 * table.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/tester/MapEditor.h"
#include "client/ui/control/tester/TesterSettings.h"

namespace brinvale {

void addTesterWindows(WindowTable& table) {
    table.map<TesterSettings>(UIView::TESTER_SETTINGS);
    table.map<MapEditor>(UIView::MAP_EDITOR);
    table.map<FogInfo>(UIView::FOG_INFO);
}

}  // namespace brinvale
