/*
 * Shows the player's place among friends, with a tab for each ranking. start() asks for the
 * friends, and the answer either fills the list or leads to another try after a pause.
 * onFriendsLoaded() has to set _player and choose a tab before setFriendsData() runs, which reads
 * both. The chosen FriendRanking goes to the rows as their context, and from it they take their
 * figure and view state. The mobile window steps in between, and offers a connection to a player
 * who has nobody to be ranked with.
 */
#include "client/ui/control/friends/FriendsList.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/utils/Utils.h"
#include "client/model/events/EventsModel.h"
#include "client/model/friend/FriendsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/login/KorvaneApp.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/VisibilityTraits.h"
#include "client/ui/control/friends/FriendRankings.h"
#include "client/ui/control/pieces/FactSheet.h"
#include "client/ui/control/settings/AccountConnection.h"
#include "ext/ExtFB.h"
#include "ui/controls/ToggleGroup.h"
#include "ui/lists/ListControl.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

namespace {

constexpr int RETRY_SECONDS = 15;

// Holds from level 20 on, and only while at least one contractor's event is active. A contractor
// whose event id is "0" never counts.
bool hasGlobalContractRanking() {
    constexpr int FIRST_LEVEL = 20;
    return context().playerModel().level() >= FIRST_LEVEL &&
           std::ranges::any_of(context().globalContractorsModel().getContractors(), [](const auto& contractor) {
               const std::string& eventId = contractor->definition().eventId();
               return eventId != "0" && context().eventsModel().isActive(eventId);
           });
}

}  // namespace

void FriendsList::init() {
    bind("lstFriends", _lstFriends);
    // Tab i belongs to ALL[i]. setFriendsData() uses the index of the toggle group for ALL, so
    // start() must add the toggles in this same order.
    for (std::size_t i = 0; i < _tabButtons.size(); ++i) bind(FriendRanking::ALL[i].button, _tabButtons[i]);
    addTrait(make<HideOnWindowOpened>());
    addTrait(make<InvisibleOnBuilder>());
    addTrait(KeyboardTrait::closing());
}

void FriendsList::start() {
    BaseViewController::start();
    playFx(FxKey::UI_OPEN);
    setState("LOADING");
    _lstFriends->setControlClass(rowOf<FriendListRenderer>);
    _tabs = make<ToggleGroup>();
    for (const auto& button : _tabButtons) _tabs->addToggle(button);

    // Events and the player's level are what hasGlobalContractRanking() depends on, so a change of
    // either asks it again.
    for (const auto event : {EventsModelEvent::EVENTS_ACTIVATED, EventsModelEvent::EVENTS_DEACTIVATED})
        mapListener(context().eventsModel(), event, on<&FriendsList::updateGlobalContracts>(this));
    mapListener(context().playerModel(), PlayerModelEvent::LEVEL_CHANGED,
                on<&FriendsList::updateGlobalContracts>(this));
    updateGlobalContracts();
    // Mapped before the loading starts, so that an answer that comes at once isn't missed.
    mapListener(context().friendsModel(), FriendsModelEvent::LOADED, on<&FriendsList::onAnswer>(this));
    load();
}

void FriendsList::load() { context().friendsModel().loadFriends(); }

void FriendsList::onAnswer() {
    if (context().friendsModel().areKnown()) return onFriendsLoaded();
    setState("OUT_OF_REACH");
    // The next answer comes back to this method, so the attempts go on every 15 seconds until the
    // friends are known.
    context().synchronizedTime().addTrigger(on<&FriendsList::load>(this), RETRY_SECONDS);
}

void FriendsList::updateGlobalContracts() {
    setState(hasGlobalContractRanking() ? "GLOBAL_CONTRACTOR_ON" : "GLOBAL_CONTRACTOR_OFF");
}

void FriendsList::onFriendsLoaded() {
    setState("LOADED");
    // The player's figures are those of this moment; changing the tab afterwards doesn't read them
    // again.
    _player = FriendVO::fromPlayer(ME, context().playerModel());
    // This choice isn't the player's, and makes no sound.
    unmapSignal(_tabs->onSelectedIndexChanged(), on<&FriendsList::onTabChosen>(this));
    _tabs->setIndex(hasGlobalContractRanking() ? FriendRanking::GLOBAL_CONTRACT_FILTER : FriendRanking::XP_FILTER);
    mapSignal(_tabs->onSelectedIndexChanged(), on<&FriendsList::onTabChosen>(this));
    // The signal was unmapped while the tab was set, so the list has to be filled by hand.
    setFriendsData();
}

void FriendsList::onTabChosen() {
    playFx(FxKey::UI_CLICKED);
    setFriendsData();
}

void FriendsList::setFriendsData() {
    const FriendRanking& ranking = FriendRanking::ALL[_tabs->index()];
    const std::vector<FriendVO> places = ranking.rank(context().friendsModel().friends(), *_player);
    // rank() always adds the player, so the search can't miss. The place picks the page that
    // opens: place 23, counted from 0, with 10 rows to a page gives page 2, the third.
    const auto own = static_cast<int>(std::ranges::find(places, ME, &FriendVO::id) - places.begin());
    // The rows read the ranking in setData(), so it has to be there before they get their items.
    _lstFriends->setRendererContext(boxed(ranking));
    _lstFriends->updateProviderPage(ListProvider::of(places | std::views::transform(boxed<FriendVO>)),
                                    own / _lstFriends->itemsPerPage());
}

void MobileFriendsList::init() {
    FriendsList::init();
    bind("btnFacebook", _btnFacebook);
}

void MobileFriendsList::start() {
    FriendsList::start();
    _btnFacebook->setVisible(ExtFB::isSupported());
    mapButton(_btnFacebook, on<&MobileFriendsList::onConnect>(this));
}

void MobileFriendsList::onFriendsLoaded() {
    // Both must hold. A player who is logged in but has no friends gets the usual list, alone in
    // it.
    if (context().friendsModel().friends().empty() && !KorvaneApp::login().isFacebookLogged())
        return setState("CONNECT");
    FriendsList::onFriendsLoaded();
}

void MobileFriendsList::onConnect() {
    FriendsModel& friends = context().friendsModel();
    // The callback uses the friends model and not this window, so it doesn't need the window to be
    // open still. It refreshes only if there is a login by then.
    make<AccountConnection>(on(&friends, "connected", [&friends] {
        if (KorvaneApp::login().isFacebookLogged()) friends.refreshFriends();
    }))->connectFacebook();
}

FriendListRenderer::FriendListRenderer() {
    bind("lblNumber", _lblNumber);
    bind("lblNumber1", _lblNumber1);
    bind("lblName", _lblName);
    bind("lblAmount", _lblAmount);
    bind("imgFriend", _imgFriend);
    bind("imgBlue", _imgBlue);
    bind("imgOrange", _imgOrange);
    bind("imgGoldBackground", _imgGoldBackground);
}

// Kept before showPlace() first changes the label's format, since a row that is used again may
// move from a lower place to the top.
void FriendListRenderer::create() { _topFormat = _lblNumber->textFormat(); }

void FriendListRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    const auto* one = unboxed<FriendVO>(item);
    // An item that holds no friend leaves the row as it was.
    if (!one) return;
    const FriendRanking& ranking = *unboxed<FriendRanking>(rowContext());
    const double amount = ranking.amount(*one);
    view()->setCurrentState(ranking.state);
    _lblName->setText(one->firstName());
    FactSheet(*view()).fill("lblAmount", {Utils::formatNumber(NumberUtils::maxFast(amount, 0))});
    showPlace(one->id() == FriendsList::ME);
    showPhoto(*one);
}

// Places count from 0 and are shown from 1. The player at index 1 reads "2" in the top format,
// with gold and blue but no orange; a friend at index 3 reads "4" in the format of _lblNumber1,
// with none of the three images.
void FriendListRenderer::showPlace(bool isPlayer) {
    const bool isAtTop = index() < TOP_PLAYERS_COUNT;
    view()->setCurrentState(isPlayer ? "SELECTED" : "NOT_SELECTED");
    _lblNumber->setText(toText(index() + 1));
    _lblNumber->setTextFormat(isAtTop ? _topFormat : _lblNumber1->textFormat());
    _imgGoldBackground->setVisible(isAtTop);
    _imgBlue->setVisible(isPlayer);
    _imgOrange->setVisible(isAtTop && !isPlayer);
}

/// The view has a stranger's face below it, which shows until a photo has come, and where none does.
void FriendListRenderer::showPhoto(const FriendVO& one) {
    const std::string address = context().sessionData().getAvatarURL(one.gameFbId());
    // The row may have shown somebody else, whose photo must go even when this friend has no
    // address.
    _photo = nullptr;
    if (!address.empty()) _photo = Thumbnail::into(_imgFriend, Thumbnail::AVATAR, address);
}

}  // namespace brinvale
