/*
 * Enters the museum, its confirmation and its production bubble in the window table, each under
 * the view that opens it.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/museum/Museum.h"
#include "client/ui/control/museum/MuseumProduction.h"

namespace brinvale {

void addMuseumWindows(WindowTable& table) {
    table.map<Museum>(UIView::MUSEUM);
    table.map<MuseumConfirmation>(UIView::MUSEUM_CONFIRMATION);
    table.map<MuseumProduction>(UIView::MUSEUM_PRODUCTION);
}

}  // namespace brinvale
