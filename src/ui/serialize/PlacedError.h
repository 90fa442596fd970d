#pragma once

#include <string>

#include "ui/base/UIError.h"

namespace brinvale {

/// An error in a description that says where: "model/panel.txt:12: …".
class PlacedError : public UIError {
public:
    PlacedError(const std::string& place, const std::string& message, int id = 0)
        : UIError(place.empty() ? message : place + ": " + message, id) {}
};

/// Runs the call for what stands at that place in a description. An error that knows its place passes as it is.
template <class Place, class Call>
void at(const Place& place, const Call& call) {
    try {
        call();
    } catch (const PlacedError&) {
        throw;
    } catch (const Error& error) {
        throw PlacedError(place(), error.message(), error.id());
    }
}

}  // namespace brinvale
