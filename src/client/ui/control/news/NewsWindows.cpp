/*
 * Enters the news window in the window table.
 */
#include "client/ui/WindowTable.h"
#include "client/ui/control/news/NewsWindow.h"

namespace brinvale {

void addNewsWindows(WindowTable& table) { table.map<NewsWindow>(UIView::NEWS_WINDOW); }

}  // namespace brinvale
