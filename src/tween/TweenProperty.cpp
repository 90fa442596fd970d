/*
 * Finds a property by name in an object's class table and wraps its getter and setter for a tween.
 * The lambdas hold plain pointers, so isAlive() must be asked before they are called.
 */
#include "tween/TweenProperty.h"

#include "base/ClassTable.h"

namespace brinvale {

TweenProperty tweened(Object* object, std::string_view name) {
    const auto* property = object->type().property(name);
    if (!property || !property->get || !property->set)
        throw Error(object->type().name() + " has no property \"" + std::string(name) + "\" that can be tweened");
    return {callback::ownerOf(object), object, callback::nameTag(name),
            [object, property] { return property->get(*object).asNumber(); },
            [object, property](double value) { property->set(*object, value); }};
}

}  // namespace brinvale
