#pragma once

namespace brinvale {

/// Teaches rehearsals the camera and the things of the city; docs/rehearsals.md lists the words.
void teachCityWords();

}  // namespace brinvale
