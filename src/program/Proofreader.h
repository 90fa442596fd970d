#pragma once

#include <string>
#include <vector>

#include "client/ui/UIService.h"

namespace brinvale {

/// Reads all that these windows and their tooltips show at this moment, and tells what a player would take for a fault:
/// a text that is cut, leaves its ground or lies on another one, and a text or a button beyond the screen. Each line
/// names the window, the control and the text.
///
/// A window is judged by itself, since one may cover another. What a list scrolls out of sight and what has gone
/// off the screen with the world is no fault.
std::vector<std::string> proofread(const std::vector<UIService::Shown>& windows);

}  // namespace brinvale
