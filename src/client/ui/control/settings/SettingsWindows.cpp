/*
 * Ties two view ids to the classes that run their windows, so that the table can find them.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/settings/ConnectAccount.h"
#include "client/ui/control/settings/GameSettings.h"

namespace brinvale {

void addSettingsWindows(WindowTable& table) {
    table.map<ConnectAccount>(UIView::CONNECT_ACCOUNT);
    table.map<GameSettings>(UIView::GAME_SETTINGS);
}

}  // namespace brinvale
