/*
 * Registers the bone name and the control as properties that can be read and set by name; the
 * table is built once, at the first call.
 */
#include "ui/skeleton/SpineBoneBinding.h"

#include "base/ClassTable.h"

namespace brinvale {

const ClassTable& SpineBoneBinding::classTable() {
    static const ClassTable table =
        ClassTable::of<SpineBoneBinding>("SpineBoneBinding", Object::classTable())
            .property("bone", "String", &SpineBoneBinding::bone, &SpineBoneBinding::setBone)
            .property("binding", "IBaseControl", &SpineBoneBinding::binding, &SpineBoneBinding::setBinding)
            .creatable();
    return table;
}

}  // namespace brinvale
