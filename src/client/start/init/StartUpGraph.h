#pragma once

#include "base/Object.h"

namespace brinvale {

class MobileAppService;
class Sequence;
class Sprite;

/// Registers what every step may rely on, and adds the steps that lead from an empty run to a game that can be shown.
/// The screens before the game are drawn into the root.
void addStartUpGraph(Sequence& sequence, const Ref<Sprite>& loginRoot);

/// The run's app service, with the calls that only the start-up makes.
MobileAppService& mobileAppService();

}  // namespace brinvale
