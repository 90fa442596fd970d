#pragma once

#include "ui/base/Controls.h"
#include "ui/base/UIControl.h"

namespace brinvale {

/// Makes a control look and behave like another one, as far as all controls do. They share the layout data and the
/// tooltip.
void copyLook(const IBaseControl& from, IBaseControl& to);

/// Another image with the look, the texture and the size of one.
Ref<Image> copyImage(const UIControl& image, const Ref<UITexture>& texture);

}  // namespace brinvale
