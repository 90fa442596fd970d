/*
 * Gathers the class tables of the controls into the map that the caller hands over, each under the
 * name that the table gives itself. It needs no clearing up: the tables are static in their
 * classes, and the map only gets pointers to them.
 */
#include "ui/controls/ControlClasses.h"

#include "ui/controls/HoldDownButton.h"
#include "ui/controls/ModelRenderer.h"
#include "ui/controls/MultiTextureImage.h"
#include "ui/controls/NestedView.h"
#include "ui/controls/ProgressBar.h"
#include "ui/controls/ScaleOverButton.h"
#include "ui/controls/TiledImage.h"
#include "ui/controls/ToggleButton.h"
#include "ui/display/RichLabel.h"
#include "ui/skeleton/DisplaySpineUIControl.h"
#include "ui/skeleton/SpineBoneBinding.h"

namespace brinvale {

// A control that is left out of this list isn't in the map by this way, even if its table is
// complete. The key is the table's name, not the C++ one: PlaceholderControl goes in as
// "Placeholder".
void addControlClasses(UIFramework::ClassMap& classes) {
    for (const ClassTable* table :
         {&Button::classTable(), &ScaleOverButton::classTable(), &ToggleButton::classTable(),
          &HoldDownButton::classTable(), &TestHoldDownButton::classTable(), &TriggerTime::classTable(),
          &NestedView::classTable(), &TextNestedView::classTable(), &ModelRenderer::classTable(),
          &PlaceholderControl::classTable(), &ProgressBar::classTable(), &BoundsImage::classTable(),
          &MultiTextureImage::classTable(), &TiledImage::classTable(), &RichLabel::classTable(),
          &DisplaySpineUIControl::classTable(), &SpineBoneBinding::classTable()})
        classes.set(table->name(), table);
}

}  // namespace brinvale
