#pragma once

#include <string>
#include <vector>

namespace brinvale {

/// What the server keeps of the current run, as the client has it: a line a thing, sorted. It leaves out what a login
/// may change: positions and berths, a boat's turn under way, barrels afloat, the levels in effect of ships whose
/// upgrade waits, and places that no ship has touched.
std::vector<std::string> gameLines();

/// The lines that a new login has taken away ("- …") or brought ("+ …"). A sailor or two more or less are no
/// difference, and neither is what a login begins by itself.
std::vector<std::string> differencesAfterLogin(const std::vector<std::string>& before,
                                               const std::vector<std::string>& after);

/// Whether a ship is about to reach her place, or a boat her berth, or was there a moment ago. Looks at the game before
/// and after a login would differ by that.
bool isVesselAboutToArrive();

}  // namespace brinvale
