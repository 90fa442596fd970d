/*
 * Lays out reward tiles: how wide their lists and window are, which view state suits their number,
 * and in which order they stand. The functions keep no state and can be used separately.
 */
#include "client/ui/control/rewards/Tiles.h"

#include <algorithm>

#include "ui/base/IView.h"
#include "ui/base/Position.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

void fitTiles(const IView& window, const std::vector<Ref<ListControl>>& lists) {
    constexpr double NARROWEST = 768, WIDEST = 1392, MARGINS = 144;
    double taken = MARGINS;
    for (const auto& list : lists) {
        // The pitch is the distance between the first two renderers, so a list needs at least two
        // positions, even for one item; at() throws otherwise.
        const auto& places = list->rendererPositions();
        const double pitch = places.at(1)->x() - places.at(0)->x();
        // Earlier lists take room first. With a pitch of 208, four items leave 1392 - 144 - 832 =
        // 416, so the next list shows two at most.
        const int shown = std::min({list->dataProvider()->length(), static_cast<int>(places.size()),
                                    static_cast<int>((WIDEST - taken) / pitch)});
        list->setVisible(shown > 0);
        if (shown > 0) list->setWidth(shown * pitch);
        taken += shown * pitch;
    }
    window.root()->setWidth(std::max(taken, NARROWEST));
}

std::string countState(const std::vector<std::string>& states, std::size_t count) {
    return count >= 1 && count <= states.size() ? states[count - 1] : "default";
}

Chests::Rewards inShownOrder(Chests::Rewards rewards) {
    std::ranges::stable_sort(rewards, {}, [](const auto& reward) {
        // False sorts before true: a ship gives (false, true), a captain (true, false), others
        // (true, true). The stable sort keeps the given order within each group.
        return std::pair(reward->objectType() != ObjectType::SHIP, reward->objectType() != ObjectType::CAPTAIN);
    });
    return rewards;
}

}  // namespace brinvale
