#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/ui/UIService.h"

// How rehearsals find windows and controls: "btnOk", "outOfGems/btnClose", "lstShips/2/btnSend".

namespace brinvale {

/// The game's windows and the screens before the game, from the bottom to the top.
std::vector<UIService::Shown> openViews();

/// In the topmost window that has it, and in its nested views; none when no window does. A row of a list is brought
/// into view for it.
Ref<IBaseControl> findControl(const std::string& path);

/// A control that answers the pointer, or takes text, and lies open to it as things stand.
struct Pressable {
    std::string name;  ///< "WINDOW/ID"; the rows of a list share theirs
    Point pixel;
    Ref<IBaseControl> control;
};
/// Those of all open windows, from the bottom to the top.
std::vector<Pressable> pressableControls();

/// The pixel at which a finger presses the control, after it has been brought into view. Throws when the control is
/// hidden, or something else lies on it.
Point placeToPress(IBaseControl& control);
/// Presses and releases there, within one frame.
void tapAt(const Point& pixel);

}  // namespace brinvale
