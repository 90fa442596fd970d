/*
 * Registers the control as "Spine" on top of the group's properties, so that descriptions of
 * skeletons can be read where none is drawn. The table is built at the first call and shared
 * afterwards. Reading "animation" doesn't give back what was set.
 */
#include "ui/skeleton/DisplaySpineUIControl.h"

#include "ui/skeleton/SpineBoneBinding.h"

namespace brinvale {

const ClassTable& DisplaySpineUIControl::classTable() {
    static const ClassTable table =
        ClassTable::of<DisplaySpineUIControl>("Spine", GroupUIControl::classTable())
            .writeOnly("json", "String", &DisplaySpineUIControl::setJson)
            .property("animation", "String", &DisplaySpineUIControl::animation, &DisplaySpineUIControl::setAnimation)
            .writeOnly("playOnStart", "Bool", &DisplaySpineUIControl::setPlayOnStart)
            .writeOnly("bindings", "Array<SpineBoneBinding>", &DisplaySpineUIControl::setBindings)
            .writeOnly("triggerButton", "IHaveInteraction", &DisplaySpineUIControl::setTriggerButton)
            .creatable(madeWithFactory<DisplaySpineUIControl>);
    return table;
}

}  // namespace brinvale
