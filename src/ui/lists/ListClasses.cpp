/*
 * Registers the scroller, list and slider classes under the name that each table carries, which
 * may differ from the C++ name: ListControl is "List".
 */
#include "ui/lists/ListClasses.h"

#include "ui/lists/ScrollText.h"
#include "ui/lists/ScrollerSlider.h"

namespace brinvale {

void addListClasses(UIFramework::ClassMap& classes) {
    for (const ClassTable* table :
         {&Scroller::classTable(), &DragValues::classTable(), &ScrollText::classTable(), &ListControl::classTable(),
          &ListProvider::classTable(), &Slider::classTable(), &ListSlider::classTable()})
        classes.set(table->name(), table);
}

}  // namespace brinvale
