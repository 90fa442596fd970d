#pragma once

#include "ui/base/IBaseControl.h"

namespace brinvale {

/// Makes a control look and behave like another one, as far as all controls do. They share the layout data and the
/// tooltip.
void copyLook(const IBaseControl& from, IBaseControl& to);

}  // namespace brinvale
