#include "platform/Touches.h"

#include "base/ProcessState.h"

namespace brinvale {

UISignal1<const TouchEvent&>& onTouch() { return ProcessState::of<UISignal1<const TouchEvent&>>(); }

}  // namespace brinvale
