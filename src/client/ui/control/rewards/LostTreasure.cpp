/*
 * Runs two windows over one treasure model: the chain of chests with its progress bar, and the
 * chest that lies open. A row works out its state from the model and the server's clock, and a
 * press sends that state to the chain's window, which starts the unlock or opens the second
 * window. The second window rolls the rewards as it opens and passes the same ones to the collect
 * command when it is claimed. State changes of the model refresh both the rows and the bar.
 */
#include "client/ui/control/rewards/LostTreasure.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/command/live/RewardCommands.h"
#include "client/config/GameContext.h"
#include "client/game/definition/live/VideoRewardDefinition.h"
#include "client/model/lost_treasures/LostTreasureModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/rewards/OpenChest.h"
#include "client/ui/control/rewards/RewardRenderer.h"
#include "client/ui/control/rewards/Tiles.h"
#include "ui/controls/ProgressBar.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

void LostTreasure::init() {
    bind("lstChests", _lstChests);
    bind("pbProgress", _pbProgress);
    addTrait(KeyboardTrait::closing());
}

void LostTreasure::setData(const LostTreasureData& data) {
    playFx(FxKey::CHEST_DESTINATION_OPEN);
    mapListener(*data.treasure, LostTreasureModelEvent::STATE_CHANGE, on<&LostTreasure::onStateChange>(this));
    mapListener(context().ui(), UIServiceEvent::HIDE_VIEW, on<&LostTreasure::onViewHidden>(this));
    mapRows(*_lstChests, on<&LostTreasure::onBtnTrigger>(this));

    // The rows look up the treasure in this context when they draw themselves, so it is set before
    // they get their data.
    _lstChests->setRendererContext(data.treasure);
    _lstChests->setControlClass(rowOf<LostTreasureRenderer>);
    _lstChests->setDataProvider(
        ListProvider::of(data.treasure->chests() | std::views::transform(boxed<LostTreasureChestDefinition>)));
    fitTiles(*view(), {_lstChests});

    // The bar is as wide as the list and its range is that width, so a value is a length along the
    // row of chests. The width is read after fitTiles has had its turn at the list.
    _pbProgress->setWidth(_lstChests->width());
    _pbProgress->setMin(0);
    _pbProgress->setMax(_pbProgress->width());
    updateProgressBar();
}

void LostTreasure::onStateChange() {
    _lstChests->updateData(true);
    updateProgressBar();
}

void LostTreasure::updateProgressBar() {
    const LostTreasureModel& treasure = *data().treasure;
    // The bar stays hidden until a chest has been claimed or an unlock has started.
    _pbProgress->setVisible(treasure.claimedChests() > 0 || treasure.unlockStarted() > 0);
    if (treasure.collectedAll()) return _pbProgress->setValue(_pbProgress->max());

    // Each chest gets an equal share of the bar, whatever its unlock time. A width of 400 and 4
    // chests give 100 each. The cast keeps the division from being done in whole numbers.
    const double segment = _pbProgress->max() / static_cast<double>(treasure.chests().size());
    const int collected = treasure.claimedChests();
    if (treasure.unlockStarted() <= 0) return _pbProgress->setValue(segment * collected);

    const double whole = treasure.currentChest()->unlockTime;
    const auto passed = static_cast<double>(context().synchronizedTime().timestamp() - treasure.unlockStarted());
    // The wait is over but the chest isn't claimed yet, so its segment is shown full without an
    // animation.
    if (passed >= whole) return _pbProgress->setValue(toInt32(segment * (collected + 1)));
    // With a segment of 100, one chest claimed and 30 of 120 seconds gone, the bar starts at 100 *
    // (1 + 0.25) = 125 and climbs to 200. The 90 seconds left are passed on as 90000 milliseconds.
    _pbProgress->setValue(toInt32(segment * (collected + passed / whole)));
    _pbProgress->animateValue(toInt32(segment * (collected + 1)), saturated((whole - passed) * 1000));
}

void LostTreasure::onBtnTrigger(const Value& rowState) {
    // A press in another state does nothing. COLLECT only opens the chest here; the collect
    // command follows from the opened window.
    if (rowState == Value(LostTreasureRenderer::UNLOCK)) LostTreasureUnlockCommand{*data().treasure};
    if (rowState == Value(LostTreasureRenderer::COLLECT))
        context().ui().show(UIView::LOST_TREASURE_OPENED, WindowLayer::POPUP, data());
}

void LostTreasure::onViewHidden(const UIServiceEvent& event) {
    // Waits until the opened chest is hidden, so that the chain doesn't close beneath it. While
    // chests remain, the chain stays for the next one.
    if (event.id.is(UIView::LOST_TREASURE_OPENED) && data().treasure->collectedAll()) close();
}

std::string_view LostTreasureRenderer::stateOf(const LostTreasureModel& treasure, int index, std::int64_t now) {
    // Chests are claimed in order, so the number claimed is also the index of the current chest.
    // With 2 claimed, 0 and 1 are COLLECTED, 3 and above are LOCKED, and only 2 reaches the checks
    // below.
    if (index != treasure.claimedChests()) return index > treasure.claimedChests() ? LOCKED : COLLECTED;
    const std::int32_t unlockTime = treasure.currentChest()->unlockTime;
    // A chest without a waiting time can be collected at once and needs no unlock.
    if (unlockTime == 0) return COLLECT;
    if (treasure.unlockStarted() == 0) return UNLOCK;
    // An unlock time of 60 that started at 1000 gives COUNTDOWN at 1059 and COLLECT from 1060 on.
    return now - treasure.unlockStarted() >= unlockTime ? COLLECT : COUNTDOWN;
}

LostTreasureRenderer::LostTreasureRenderer() {
    bind("imgChest", _imgChest);
    bind("btnUnlock", _btnUnlock);
    bind("btnCollect", _btnCollect);
    bind("lblNo", _lblNo);
    bind("lblTime", _lblTime);
}

void LostTreasureRenderer::create() {
    mapButton(_btnUnlock, on<&LostTreasureRenderer::onBtnTriggered>(this));
    mapButton(_btnCollect, on<&LostTreasureRenderer::onBtnTriggered>(this));
}

void LostTreasureRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    updateView();
}

void LostTreasureRenderer::destroy() {
    _picture = nullptr;
    _countdown = nullptr;
}

void LostTreasureRenderer::updateView() {
    // Dropped before the checks, so that a row which has left COUNTDOWN, or has lost its chest or
    // treasure, keeps no old countdown.
    _countdown = nullptr;
    const auto* chest = unboxed<LostTreasureChestDefinition>(data());
    const auto treasure = rowContext().asObject<LostTreasureModel>();
    if (!chest || !treasure) return;

    const std::string state(stateOf(*treasure, index(), context().synchronizedTime().timestamp()));
    view()->setCurrentState(state);
    _lblNo->setText(toText(index() + 1));
    // The countdown calls back into this method, which then works out the row's state afresh.
    if (state == COUNTDOWN)
        _countdown = make<Countdown>(_lblTime, treasure->unlockStarted() + chest->unlockTime,
                                     on<&LostTreasureRenderer::updateView>(this), Countdown::Style::COLONS);

    const std::string picture = state == COLLECTED ? chest->thumbnail : chest->thumbnail + "_closed";
    // A new state often keeps the picture: from UNLOCK to COUNTDOWN the chest stays closed, so it
    // isn't loaded again.
    if (_picture && _picture->textureName() == picture) return;
    _picture = Thumbnail::into(_imgChest, Thumbnail::UI, picture);
}

void LostTreasureRenderer::onBtnTriggered() {
    // Taken from the view and not worked out again, so that a press means what the row was
    // showing.
    const std::string state = view()->currentState();
    if (state == COLLECT) playFx(FxKey::CHEST_TAKE);
    tellWindow(state);
}

void LostTreasureOpened::init() {
    bind("lblTitle", _lblTitle);
    _chest = addTrait(make<OpenChest>(OpenChest::Kind{.placement = VideoRewardPlacement::LOST_TREASURE,
                                                      .rowClass = rowOf<RewardRenderer>,
                                                      .pictureId = "imgChest",
                                                      .listIds = {"lstItems1", "lstItems2"},
                                                      .collectId = "btnCollect",
                                                      .countStates = rolledCountStates()}));
}

void LostTreasureOpened::setData(const LostTreasureData& data) {
    LostTreasureModel& treasure = *data.treasure;
    // Comes before currentChest is used, as a finished chain has no chest left to open.
    if (treasure.collectedAll()) return close();

    const PlayerModel& player = context().playerModel();
    _lblTitle->setText(localized(treasure.currentChest()->nameLoc));
    // Kept in the field so that collect sends the rewards that were shown, not a second roll.
    _rewards = treasure.generateRewards(player.level(), toInt32(player.xpNext()));
    _chest->show({.picture = treasure.currentChest()->thumbnail,
                  .rewards = _rewards,
                  .defId = treasure.defId(),
                  .claim = on<&LostTreasureOpened::collect>(this)});
}

void LostTreasureOpened::collect(bool isWatched) { LostTreasureCollectCommand(*data().treasure, _rewards, isWatched); }

}  // namespace brinvale
