#pragma once

namespace brinvale {

/// Teaches rehearsals the camera and the things of city and map; docs/rehearsals.md lists the words.
void teachWorldWords();

}  // namespace brinvale
