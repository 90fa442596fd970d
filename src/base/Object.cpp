/*
 * Ends an object in two steps: its work when the last holder goes, its memory later through Turn.
 */
#include "base/Object.h"

#include "base/ClassTable.h"
#include "base/Turn.h"
#include "base/Uncaught.h"

namespace brinvale {

void Object::dispose() {
    if (_disposed) return;
    // Set first, so a dispose() from inside onDispose() returns at once.
    _disposed = true;
    onDispose();
}

const ClassTable& Object::type() const { return classTable(); }

const ClassTable& Object::classTable() {
    static const ClassTable table = ClassTable::root("Object");
    return table;
}

void Retire::operator()(Object* object) const {
    guarded([&] { object->dispose(); });
    Turn::retire(object);
}

}  // namespace brinvale
