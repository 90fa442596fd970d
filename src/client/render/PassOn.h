#pragma once

#include "base/EventDispatcher.h"

namespace brinvale {

/// Hands one field of a model's events to a method of a layer.
template <auto Method, class Told, class Field, class Layer>
void passOn(EventDispatcher& model, std::string_view type, Field Told::*field, Layer* layer) {
    model.addEventListener(type, on(layer, type, [field, layer](const Event& event) {
                               (layer->*Method)(dynamic_cast<const Told&>(event).*field);
                           }));
}

}  // namespace brinvale
