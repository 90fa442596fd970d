/*
 * Shows a chest's rewards in one or two lists, and makes the claim when it stops. show has to come
 * first, since the video and the claim both read the contents it stores. playVideo leads to
 * raiseAmounts, which animates each list's amounts with the signal that its rows were given.
 */
#include "client/ui/control/rewards/OpenChest.h"

#include "client/config/GameContext.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/rewards/AnimatedReward.h"
#include "client/ui/control/rewards/RewardVideo.h"
#include "client/ui/control/rewards/Tiles.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

void OpenChest::init() {
    bind(_kind.pictureId, _imgChest);
    // There is room for two lists; at throws on a third id.
    for (std::size_t i = 0; i < _kind.listIds.size(); ++i) bind(_kind.listIds[i], _lists.at(i));
    addTrait(KeyboardTrait::closing({_kind.collectId}))->closeSound = FxKey::CHEST_TAKE;
}

void OpenChest::show(Contents contents) {
    _contents = std::move(contents);
    _picture = Thumbnail::into(_imgChest, Thumbnail::UI, _contents.picture);
    setState(countState(_kind.countStates, _contents.rewards.size()));
    showRewards();
    _video = make<RewardVideo>(view(), _kind.placement, on<&OpenChest::playVideo>(this));
}

void OpenChest::showRewards() {
    // The second list is bound only if the kind names two ids. Otherwise the second part stays
    // empty, and the loop below doesn't reach it.
    const auto parts =
        _lists[1] ? AnimatedReward::createAnimatedItemsListSplit(_contents.rewards)
                  : std::array<AnimatedReward::List, 2>{AnimatedReward::createAnimatedItemsList(_contents.rewards)};
    std::vector<Ref<ListControl>> lists;
    for (std::size_t i = 0; i < _kind.listIds.size(); ++i) {
        _lists[i]->setControlClass(_kind.rowClass);
        _lists[i]->setControlSignal(_amountsChanged);
        _lists[i]->setDataProvider(ListProvider::of(parts[i]));
        lists.push_back(_lists[i]);
    }
    fitTiles(*view(), lists);
}

void OpenChest::playVideo() { _video->play(_contents.defId, _contents.instId, on<&OpenChest::raiseAmounts>(this)); }

void OpenChest::raiseAmounts() {
    constexpr double SECONDS = 2;
    // The video may call back after the window has stopped, when _video is already null.
    if (!started()) return;
    for (const auto& list : _lists)
        if (list)
            _climbs.emplace_back(make<AnimateDataProvider>())
                ->start(list->dataProvider(), SECONDS, _video->multiplier(), _amountsChanged);
}

void OpenChest::stop() {
    BaseViewController::stop();
    _climbs.clear();
    _picture = nullptr;
    // Taking the video out of the field makes the claim happen once: a second stop, or one without
    // a show, finds null.
    const auto video = std::exchange(_video, nullptr);
    if (video && !context().communicationStack().isDisposed()) _contents.claim(video->isWatched(), video->multiplier());
}

}  // namespace brinvale
