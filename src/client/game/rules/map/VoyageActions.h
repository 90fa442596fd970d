#pragma once

#include <span>

#include "client/game/enum/ObjectType.h"

namespace brinvale {

/// The actions by which the server hears of a voyage to one kind of place.
struct VoyageActions {
    ObjectType kind;
    const char* send;
    const char* halfway;  ///< none where nothing happens there
    const char* claim;

    /// One for each kind of place to which ships sail.
    static std::span<const VoyageActions> all();
    /// nullptr for anything else.
    static const VoyageActions* find(ObjectType kind);
    /// An error for anything else.
    static const VoyageActions& to(ObjectType kind);
};

}  // namespace brinvale
