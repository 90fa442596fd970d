#pragma once

namespace brinvale {

/// Teaches rehearsals to follow the guide; docs/rehearsals.md lists the words.
void teachGuideWords();

}  // namespace brinvale
