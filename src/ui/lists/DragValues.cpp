/*
 * Holds the set of drag values that is shared by default and describes the settings by name in a
 * class table.
 */
#include "ui/lists/DragValues.h"

#include "base/ClassTable.h"
#include "base/ProcessState.h"

namespace brinvale {

namespace {

// Begins with a set of its own, so getDefault() has something to return before setDefault() is
// ever called.
struct SharedDragValues {
    Ref<DragValues> values = make<DragValues>();
};

}  // namespace

const Ref<DragValues>& DragValues::getDefault() { return ProcessState::of<SharedDragValues>().values; }
// Only the shared reference changes. The former set is neither altered nor disposed, so whoever
// still holds it keeps its values.
void DragValues::setDefault(const Ref<DragValues>& values) { ProcessState::of<SharedDragValues>().values = values; }

const ClassTable& DragValues::classTable() {
    static const ClassTable table =
        ClassTable::of<DragValues>("DragValues", Object::classTable())
            .property("minimumVelocity", "Float", &DragValues::minimumVelocity, &DragValues::setMinimumVelocity)
            .property("maximumSavedVelocityCount", "Int", &DragValues::maximumSavedVelocityCount,
                      &DragValues::setMaximumSavedVelocityCount)
            .property("velocityWeights", "Array<Float>", &DragValues::velocityWeights, &DragValues::setVelocityWeights)
            .property("elasticCoefficient", "Float", &DragValues::elasticCoefficient,
                      &DragValues::setElasticCoefficient)
            .property("decelerationFast", "Bool", &DragValues::decelerationFast, &DragValues::setDecelerationFast)
            .creatable();
    return table;
}

}  // namespace brinvale
