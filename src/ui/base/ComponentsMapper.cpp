/*
 * Fills the bound fields from a view's components and logs those that don't fit.
 */
#include "ui/base/ComponentsMapper.h"

#include "ui/base/UITrace.h"

namespace brinvale {

void ComponentsMapper::createReferences(const UIStringMap& components) const {
    for (const Field& field : _fields) {
        const Value component = components.itemFor(field.id);
        // fill() also empties a field that doesn't fit, so nothing of an earlier view stays. A
        // component of the wrong kind is warned about even when the field is optional.
        if (field.fill(component) || (field.optional && component.isNone())) continue;
        uiTrace.warn("Component key:'{0}' not found in view or wrong type!", {field.id});
    }
}

void ComponentsMapper::clear() const {
    for (const Field& field : _fields) field.fill(Value());
}

}  // namespace brinvale
