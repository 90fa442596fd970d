/*
 * Opens a chest and shows what was in it. ChestOpening rolls the rewards in init() and sends them
 * with the purchase; once that is accepted, grant() adds them and dispatches onAccepted. The
 * window lists the rewards at once but stays in "LOADING" until that signal calls reveal().
 */
#include "client/ui/control/offers/ItemsOfferOpened.h"

#include <algorithm>

#include "client/command/live/OfferCommands.h"
#include "client/config/GameContext.h"
#include "client/model/offers/ItemsOfferCargoModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/localization/Localization.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/rewards/RewardRenderer.h"
#include "client/ui/control/rewards/Tiles.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

ChestOpening::ChestOpening(ItemsOfferCargoModel& chest) : _chest(refOf(&chest)) {}

void ChestOpening::init() {
    // Rolled once and kept: the purchase, the grant and the window's list all use these same
    // rewards. Before init() the list is empty.
    _rewards = _chest->generateRewards(context().playerModel().level(), context().playerModel().xpNext());
    // The callback's reference keeps this opening alive until the answer comes, even if the window
    // is closed before.
    BuyItemsOfferCommand{*_chest, _rewards, unowned([self = refOf(this)] { self->grant(); })};
}

void ChestOpening::grant() {
    // The rewards are added before the signal, so its listeners find them granted.
    AddItemsOfferRewardsCommand{_rewards};
    onAccepted.dispatch();
}

const ItemsOfferDefinition& ChestOpening::offer() const { return _chest->definition(); }

Chests::Rewards ChestOpening::sortRewards() const {
    Chests::Rewards rolled;
    for (const ItemsOfferRewardData& reward : _rewards)
        rolled.push_back(make<GeneratedRewardData>(reward.objectType(), reward.defId(), reward.amount));
    // Only the copy is put in the order of display; _rewards stays as it was rolled.
    return inShownOrder(std::move(rolled));
}

void ItemsOfferOpened::init() {
    bind("lblTitle", _lblTitle);
    bind("imgChest", _imgChest);
    bind("lstItems", _lstItems);
    addTrait(KeyboardTrait::closing({"btnCollect"}))->fxSound = false;
}

void ItemsOfferOpened::start() {
    ViewController::start();
    setState("LOADING");
}

void ItemsOfferOpened::stop() {
    _picture = nullptr;
    ViewController::stop();
}

void ItemsOfferOpened::setData(const ChestOpeningData& data) {
    ChestOpening& opening = *data.opening;
    mapSignal(opening.onAccepted, on<&ItemsOfferOpened::reveal>(this));
    _lblTitle->setText(localized(opening.offer().nameLoc()));
    _picture = Thumbnail::into(_imgChest, Thumbnail::UI, opening.offer().chest());
    _lstItems->setControlClass(rowOf<RewardRenderer>);
    // The tiles are ready before the answer, so reveal() only has to change the state.
    _lstItems->setDataProvider(ListProvider::of(opening.sortRewards()));
    fitTiles(*view(), {_lstItems});
}

void ItemsOfferOpened::reveal() {
    // The layout has states for certain numbers of rewards, and the length of the list picks one.
    setState(countState(rolledCountStates(), static_cast<std::size_t>(_lstItems->dataProvider()->length())));
}

}  // namespace brinvale
