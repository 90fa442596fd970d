#pragma once

namespace brinvale {

/// A phone lies on its side with its upper end, and so its notch, at the right.
bool isScreenRotatedRight();

}  // namespace brinvale
