#pragma once

#include "content/tools/sounds/Recording.h"

namespace brinvale::tools {

// Slow waltzes that end where they begin.

/// A concertina on the quay.
Recording cityWaltz();
/// A flute over the open sea.
Recording mapWaltz();

}  // namespace brinvale::tools
