/*
 * Runs the HUD's offers that last for a limited time: the gift, the gem sale, the special pack and
 * the event's ship upgrade. In each control start() maps the button and then runs a check, which
 * reads definitions or models, shows or hides the offer and makes its countdown. The gift and the
 * sale let the clock or the countdown bring the check back at the next change; the other two
 * listen to model events, and the HUD also calls the special pack's check. stop() drops countdowns
 * and triggers before the base class stops.
 */
#include "client/ui/control/hud/OfferControls.h"

#include <algorithm>
#include <optional>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/GiftDefinition.h"
#include "client/game/definition/live/ProductDefinition.h"
#include "client/model/events/EventsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/special_pack/SpecialPackModel.h"
#include "client/model/vessels/ShipModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "client/service/payment/IPaymentService.h"
#include "client/service/screens/ICityView.h"
#include "client/ui/UIService.h"
#include "client/ui/control/hud/HudPieces.h"
#include "client/ui/control/pieces/Countdown.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/rewards/RewardsData.h"
#include "client/ui/control/ship/ShipData.h"
#include "tween/Tweens.h"
#include "ui/base/UIControl.h"
#include "ui/controls/Button.h"

namespace brinvale {

// The gift

namespace {

// A gift is announced first and can be claimed once its duration has passed: start 1000 and
// duration 300 give 1300. From then on it is claimable until endTime().
std::int64_t claimableFrom(const GiftDefinition& gift) { return gift.startTime() + gift.duration(); }

/// Of those that the player can still get, the one that starts first.
Ref<GiftDefinition> nextGift(const PlayerModel& player, std::int64_t now) {
    // Gifts that haven't started count too, so that search() knows when to come again. At
    // endTime() itself a gift is already over. Of two with the same start the first in the list
    // stays, and null means that none is left.
    Ref<GiftDefinition> first;
    for (const auto& gift : context().definitions().listOf<GiftDefinition>(ObjectType::GIFT)) {
        if (gift->endTime() <= now || gift->playerLevel() > player.level()) continue;
        if (std::ranges::count(player.collectedGifts(), gift->defId()) > 0) continue;
        if (!first || gift->startTime() < first->startTime()) first = gift;
    }
    return first;
}

}  // namespace

void GiftHUDControl::init() {
    bind("grpGift", _grpGift);
    bind("imgGift", _imgGift);
    bind("btnGift", _btnGift);
    bind("grpGiftBackground", _grpGiftBackground);
    bind("imgGiftBackground", _imgGiftBackground);
    bind("lblGiftTime", _lblGiftTime);
    bindOptional("tooltipBirthday", _tooltipBirthday);
}

void GiftHUDControl::start() {
    BaseViewController::start();
    _place = make<ColumnPlace>(_grpGift);
    PlayerModel& player = context().playerModel();
    mapListener(player, PlayerModelEvent::GIFT_COLLECTED, on<&GiftHUDControl::search>(this));
    mapListener(player, PlayerModelEvent::LEVEL_CHANGED, on(this, "level", [this] {
                    // A gift that already runs is left alone. Without one, a new level may open a
                    // gift that nextGift() passed over for its playerLevel().
                    if (!_gift) search();
                }));
    mapButton(_btnGift, on(this, "open", [this] {
                  if (_gift) context().ui().show(UIView::GIFT, WindowLayer::WINDOW, GiftData{_gift});
              }));
    search();
}

void GiftHUDControl::stop() {
    // The trigger sits in the shared clock and the pulse repeats forever, so neither would end by
    // itself.
    forgetTimes();
    endPulse();
    BaseViewController::stop();
}

void GiftHUDControl::forgetTimes() {
    context().synchronizedTime().removeTrigger(on<&GiftHUDControl::search>(this));
    _countdown = nullptr;
}

/// Comes again when the gift starts, and when it ends unclaimed.
void GiftHUDControl::search() {
    forgetTimes();
    SynchronizedTime& clock = context().synchronizedTime();
    const auto next = nextGift(context().playerModel(), clock.timestamp());
    // The next gift may still lie ahead; then _gift is null and only the trigger is set. At 500, a
    // gift from 800 to 2000 sets the trigger to 800. That run finds 800 <= 800, takes the gift and
    // moves the trigger to 2000, when nextGift() drops it.
    _gift = next && next->startTime() <= clock.timestamp() ? next : nullptr;
    if (next) clock.moveTrigger(on<&GiftHUDControl::search>(this), _gift ? next->endTime() : next->startTime());
    refresh();
}

// Puts the gift in one of three states: none, announced with a countdown, or claimable with a
// pulsing button. The countdown's end calls this again, so an announced gift becomes claimable
// without a new search().
void GiftHUDControl::refresh() {
    const bool isAnnounced = _gift && context().synchronizedTime().timestamp() < claimableFrom(*_gift);
    const bool isClaimable = _gift && !isAnnounced;
    _place->setShown(_gift != nullptr);
    _imgGift->setVisible(_gift != nullptr);
    _grpGiftBackground->setVisible(isAnnounced);
    _btnGift->setVisible(isClaimable);
    _imgGiftBackground->setVisible(isClaimable);
    // A refresh can come while the button pulses; ending the old pulse first keeps two of them
    // from pulling at the same button.
    endPulse();
    if (isClaimable) startPulse();
    _countdown = nullptr;
    if (isAnnounced)
        _countdown = make<Countdown>(on<&GiftHUDControl::showTime>(this), claimableFrom(*_gift),
                                     on<&GiftHUDControl::refresh>(this));
}

void GiftHUDControl::showTime(const std::string& time) {
    _lblGiftTime->setText(time);
    if (_tooltipBirthday) _tooltipBirthday->setText(localized("KTBD001", {time}));
}

/// It squeezes twice on its spot, then rests; two seconds in all. A button's scale moves its icon by half of what that
/// grows, so the button moves the other way.
void GiftHUDControl::startPulse() {
    auto* const button = dynamic_cast<Button*>(&*_btnGift);
    const double width = button->iconControl()->width();
    // Width and height change by inverse factors. For an icon 100 wide, a stretch of 1.4 brings
    // the height to about 0.71 and x to 100 * 0.4 / 2 = 20; the tall pose, 1 / 1.4, brings x to
    // about -14.
    const auto pose = [&](double stretch, double seconds) -> TweenStep {
        return {{{tweened(button, "scaleX"), stretch},
                 {tweened(button, "scaleY"), 1 / stretch},
                 {tweened(button, "x"), width * (stretch - 1) / 2}},
                seconds,
                easing::sineInOut};
    };
    // One squeeze takes 0.16 + 0.16 + 0.24 = 0.56 seconds; two of them with pauses of 0.08 and 0.8
    // make the 2 seconds. The round ends at rest, so the next one starts without a jump.
    const TweenStep wide = pose(1.4, 0.16), tall = pose(1 / 1.4, 0.16), rest = pose(1, 0.24);
    _pulse = tweens().sequence({wide, tall, rest, TweenStep::pause(0.08), wide, tall, rest, TweenStep::pause(0.8)},
                               {.repeats = TweenOptions::FOREVER});
}

void GiftHUDControl::endPulse() {
    if (!_pulse) return;
    std::exchange(_pulse, nullptr)->stop();
    // The pulse may stop in the middle of a pose, so scale and place are put back by hand. The
    // poses are reckoned from x = 0.
    _btnGift->setScaleX(1), _btnGift->setScaleY(1);
    _btnGift->setX(0);
}

// The sale

void SummerSaleHUDControl::init() {
    bind("grpSummerSale", _grpSummerSale);
    bind("btnSummerSale", _btnSummerSale);
    bind("lblSaleTime", _lblSaleTime);
}

void SummerSaleHUDControl::start() {
    BaseViewController::start();
    mapButton(_btnSummerSale, on(this, "open", [] { context().paymentService().buyGemsWindow(); }));
    check();
}

void SummerSaleHUDControl::stop() {
    _countdown = nullptr;
    context().synchronizedTime().removeTrigger(on<&SummerSaleHUDControl::check>(this));
    BaseViewController::stop();
}

/// Comes again at the end of a sale, or at the start of the next.
void SummerSaleHUDControl::check() {
    SynchronizedTime& clock = context().synchronizedTime();
    const auto again = on<&SummerSaleHUDControl::check>(this);
    // The first product on sale ends the loop, whatever comes after it. If there is none, the
    // earliest start ahead sets the trigger: at 100, with sales from 150 and from 120, it is 120.
    // A start equal to now counts as begun, an end equal to now as over.
    std::optional<std::int64_t> nextStart;
    for (const auto& product : context().definitions().listOf<ProductDefinition>(ObjectType::PRODUCT)) {
        if (product->startTime() > clock.timestamp()) {
            if (!nextStart || product->startTime() < *nextStart) nextStart = product->startTime();
        } else if (product->endTime() > clock.timestamp()) {
            _grpSummerSale->setVisible(true);
            // No trigger is set here, because the countdown's end calls check().
            _countdown = make<Countdown>(_lblSaleTime, product->endTime(), again, Countdown::Style::COLONS);
            return;
        }
    }
    _grpSummerSale->setVisible(false);
    if (nextStart) clock.moveTrigger(again, *nextStart);
}

// The special pack

void SpecialPackHUDControl::init() {
    bind("btnSpecialPack", _btnSpecialPack);
    bind("imgLightSpecialPack", _imgLightSpecialPack);
    bind("lblSpecialPackTime", _lblSpecialPackTime);
}

void SpecialPackHUDControl::start() {
    BaseViewController::start();
    mapButton(_btnSpecialPack, on<&SpecialPackHUDControl::open>(this));
    for (const std::string_view type : {SpecialPackEvent::UPDATE, SpecialPackEvent::SHOW_PACK})
        mapListener(context().specialPack(), type, on<&SpecialPackHUDControl::check>(this));
    spin(_imgLightSpecialPack, SHINE_SECONDS);
    check();
}

void SpecialPackHUDControl::stop() {
    context().synchronizedTime().removeTrigger(on<&SpecialPackHUDControl::check>(this));
    _countdown = nullptr;
    BaseViewController::stop();
}

// Hands the check to the clock with no delay, instead of running it within the caller's own event
// handling.
void SpecialPackHUDControl::checkSoon() {
    context().synchronizedTime().addTrigger(on<&SpecialPackHUDControl::check>(this), 0);
}

void SpecialPackHUDControl::check() {
    SynchronizedTime& clock = context().synchronizedTime();
    // While the level-up window is open the check puts itself off by 3 and leaves the offer as it
    // is, so the pack's window doesn't open over it.
    if (context().ui().isAnyShown(UIView::LEVEL_UP))
        return clock.moveTrigger(on<&SpecialPackHUDControl::check>(this), clock.timestamp() + 3);

    const SpecialPackModel& packs = context().specialPack();
    const ICityView* city = context().cityView();
    const bool isDue = packs.active() && city && city->isRendered() && !city->isBuilding();
    // Made anew on each check, so the label follows the current end time. Its callback is empty:
    // the countdown's end hides nothing by itself, that takes another check().
    _countdown =
        isDue ? make<Countdown>(_lblSpecialPackTime, packs.endTime(), Callback<>(), Countdown::Style::COLONS) : nullptr;
    // Only a change gets past this line, so repeated checks don't set the state or log again. An
    // offer that went away and came back is a change, and wasShown() then decides whether the
    // window opens by itself.
    if (isDue == std::exchange(_isShowing, isDue)) return;
    setState(isDue ? "SPECIAL_PACK_ON" : "SPECIAL_PACK_OFF");
    if (!isDue) return log.info("Hiding special pack offer.");
    log.info("Showing special pack offer: {0}", {packs.current()->defId()});
    if (!packs.wasShown(packs.current()->defId())) open();
}

// Serves both the button and check(). The callback tells the owner in either case; MainHUDControl
// uses it to hold back the lost treasure's window.
void SpecialPackHUDControl::open() {
    context().ui().lazyShow(UIView::SPECIAL_PACK, WindowLayer::WINDOW);
    _onOpened();
}

// The event's ship

void ShipTokenUpgradeControl::init() {
    bind("grpPersonalGuide", grpPersonalGuide);
    bind("btnShipTokenUpgrade", btnShipTokenUpgrade);
    bind("lblEventEndTime", _lblEventEndTime);
}

void ShipTokenUpgradeControl::start() {
    BaseViewController::start();
    mapButton(btnShipTokenUpgrade, on<&ShipTokenUpgradeControl::open>(this));
    for (const std::string_view type : {EventsModelEvent::EVENTS_ACTIVATED, EventsModelEvent::EVENTS_DEACTIVATED})
        mapListener(context().eventsModel(), type, on<&ShipTokenUpgradeControl::refresh>(this));
    refresh();
}

void ShipTokenUpgradeControl::stop() {
    _countdown = nullptr;
    BaseViewController::stop();
}

void ShipTokenUpgradeControl::refresh() {
    const auto events = context().eventsModel().getActiveEvents();
    // The first active event with a token upgrade wins; others are passed over.
    const auto found =
        std::ranges::find_if(events, [](const auto& event) { return event->definition().tokenUpgrade(); });
    _event = found != events.end() ? *found : nullptr;
    // This countdown has no callback, so the offer goes when EVENTS_DEACTIVATED brings refresh()
    // back, not when the time runs out.
    _countdown = _event ? make<Countdown>(_lblEventEndTime, _event->definition().endTime()) : nullptr;
    setState(_event ? "TOKEN_UPGRADE_VISIBLE" : "TOKEN_UPGRADE_INVISIBLE");
}

void ShipTokenUpgradeControl::open() {
    const auto ships = context().vesselsModel().getShips();
    // The ship must belong to the current event and have a separate upgrade. Without an event
    // nothing matches, and the menu is shown with a null ship.
    const auto found = std::ranges::find_if(ships, [this](const auto& ship) {
        return _event && ship->definition().eventId() == _event->defId() && ship->definition().separatedUpgrade();
    });
    context().ui().show(UIView::SHIP_TOKEN_UPGRADE_MENU, WindowLayer::WINDOW,
                        ShipWindowData{found != ships.end() ? *found : nullptr});
}

}  // namespace brinvale
