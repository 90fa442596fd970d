/*
 * Ties the PERSONAL_GUIDE view to PersonalGuide in the window table.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/guide/PersonalGuide.h"

namespace brinvale {

void addGuideWindows(WindowTable& table) { table.map<PersonalGuide>(UIView::PERSONAL_GUIDE); }

}  // namespace brinvale
