/*
 * Chooses which special pack to offer and keeps the choice up to date. read() builds _queue in
 * order of preference and restores what the server knows about activated and bought packs. Level,
 * login and event changes, purchases and the clock's trigger all lead to update(), which keeps a
 * running pack or asks choose() for a new one, then sets the next timer and dispatches events.
 * _current points into _queue, so the queue must not grow or be reordered while it is set; read()
 * has to come first, as update() needs _clock.
 */
#include "client/model/special_pack/SpecialPackModel.h"

#include <algorithm>
#include <tuple>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/config/Storefronts.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/Material.h"
#include "client/model/Reply.h"
#include "client/model/events/EventsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

namespace {

// Sent once, when update() activates a pack that wasn't activated before.
struct ActivatePackTask : Task {
    explicit ActivatePackTask(std::string_view defId) : Task("activate_pack") { set("def_id", defId); }
};

/// Packs for the narrowest audience come first.
auto placeInPackQueue(const SpecialPackVO& pack) {
    // Smaller tuples come first, so negated fields put the largest value in front: bigPackCount 2,
    // 0, -1 stay in that order. For loginCount and paymentTwm, 0 means no limit and goes last, so
    // login limits 0, 3 and 10 sort as 3, 10, 0. NaN is replaced by 0 because it would break the
    // ordering that the sort relies on. Widening to 64 bits before negating avoids overflow.
    const SpecialPackAudience& rule = pack.definition()->audience();
    const auto comparable = [](double amount) { return std::isnan(amount) ? 0 : amount; };
    return std::tuple(-std::int64_t{rule.bigPackCount}, rule.loginCount == 0, rule.loginCount, rule.paymentTwm == 0,
                      comparable(rule.paymentTwm), comparable(rule.paymentMax), -std::int64_t{rule.transactions},
                      -pack.definition()->startTime(), toInt32(parseReal(pack.defId())));
}

}  // namespace

void SpecialPackModel::read(const XmlNode& reply) {
    _clock = refOf(&context().synchronizedTime());
    PlayerModel& player = context().playerModel();
    player.addEventListener(PlayerModelEvent::LEVEL_CHANGED, on<&SpecialPackModel::onXPGained>(this));
    player.addEventListener(PlayerModelEvent::XP_CHANGED, on<&SpecialPackModel::onXPGained>(this));
    player.addEventListener(PlayerModelEvent::REVENUE_CHANGED,
                            on(this, "revenue", [] { log.debug("Player revenue changed, ignoring."); }));
    player.addEventListener(PlayerModelEvent::LOGIN_COUNT_CHANGED, on<&SpecialPackModel::onLoginCountChanged>(this));
    context().eventsModel().addEventListener(EventsModelEvent::EVENTS_ACTIVATED,
                                             on<&SpecialPackModel::onEventActivated>(this));
    _paymentAvg = player.paymentAvg();
    _paymentMax = player.paymentMax();
    _paymentTwm = player.paymentTwm();

    // Cleared before the queue, since it points to an element of it.
    _current = nullptr;
    _queue.clear();
    for (const auto& definition : context().definitions().listOf<SpecialPackDefinition>(ObjectType::SPECIAL_PACK))
        if (definition->activeOnCurrentPlatform(currentStorefront()))
            _queue.emplace_back(definition, _clock->timestamp());
    std::ranges::stable_sort(_queue, {}, placeInPackQueue);
    for (const XmlNode item : reply.child("pack").children("item")) {
        // Taken after the sort, which moves the elements. Packs that aren't in the queue, such as
        // those filtered out for this storefront, are skipped.
        SpecialPackVO* pack = find(item.textOf("def_id"));
        if (!pack) continue;
        pack->activate(reply::time(item, "created"));
        pack->purchase(reply::time(item, "purchased"));
    }
    update();
    // update() announces just the packs it activates itself, so one that was already running at
    // login needs this call.
    show();
}

SpecialPackVO* SpecialPackModel::find(std::string_view defId) {
    const auto pack = std::ranges::find(_queue, defId, &SpecialPackVO::defId);
    return pack == _queue.end() ? nullptr : &*pack;
}

const RewardDefinition* SpecialPackModel::rewardOf(ObjectType type) const {
    if (!_current) return nullptr;
    for (const RewardDefinition& reward : _current->definition()->rewards())
        if (reward.objectType == type) return &reward;
    return nullptr;
}

const RewardDefinition* SpecialPackModel::rewardGemsDefinition() const {
    const RewardDefinition* reward = rewardOf(ObjectType::MATERIAL);
    // The first material reward is returned even if it isn't gems; the warning is the sole
    // difference. _current can't be null here, because rewardOf() found something.
    if (reward && reward->defId != Material::GEM) log.warn("Special pack reward is not gems: {0}", {_current->defId()});
    return reward;
}

void SpecialPackModel::setPaymentInProgress(bool inProgress) {
    // The new value is stored before the event goes out, so listeners get the right answer from
    // active(). Setting the same value again is silent.
    if (std::exchange(_paymentInProgress, inProgress) != inProgress) dispatch(SpecialPackEvent::UPDATE);
}

void SpecialPackModel::markAsBought(std::string_view specialPackId, std::int64_t timestamp) {
    // The purchase is recorded first, so that update() no longer counts this pack as running.
    if (SpecialPackVO* pack = find(specialPackId)) pack->purchase(timestamp);
    update();
}

void SpecialPackModel::onXPGained() {
    const std::int32_t level = context().playerModel().level();
    const auto beginsHere = [&](const SpecialPackVO& pack) { return pack.definition()->audience().reqLevel == level; };
    // XP matters only at a pack's own required level, where isMeantForPlayer() may ask for half of
    // the level's XP. Other gains skip the update. Level 0 is left out because a reqLevel of 0
    // means no requirement.
    if (level != 0 && std::ranges::any_of(_queue, beginsHere)) update();
}

void SpecialPackModel::onLoginCountChanged() {
    log.debug("Login count changed.");
    update();
}

void SpecialPackModel::onEventActivated() {
    log.debug("Event activated - update special pack.");
    update();
}

void SpecialPackModel::update() {
    log.debug("Updating pack.");
    const std::int64_t now = _clock->timestamp();
    // A running pack is kept even when one nearer the front of the queue has become available.
    const auto running = std::ranges::find_if(_queue, [&](const SpecialPackVO& pack) {
        return !pack.isNotActivated() && !pack.isPurchased() && pack.timeOk(now);
    });
    SpecialPackVO* const pack = running != _queue.end() ? &*running : choose(now);
    // Has to be read before activate(), or the pack would no longer look new and the server
    // wouldn't be told.
    const bool isNew = pack && pack->isNotActivated();
    if (isNew) {
        pack->activate(now);
        context().communicationStack().addTask(ActivatePackTask(pack->defId()));
    } else if (pack) {
        log.debug("Activated pack: {0}", {pack->defId()});
    }

    // _current and the timer are both set before any event, so listeners see the finished state.
    // The timer is renewed even if the pack stays the same.
    const bool hasChanged = std::exchange(_current, pack) != pack;
    setNextEventTimer();
    if (!hasChanged) return;
    log.debug("New current pack: {0}", {pack ? pack->toString() : "null"});
    dispatch(SpecialPackEvent::UPDATE);
    if (isNew) show();
}

SpecialPackVO* SpecialPackModel::choose(std::int64_t now) {
    // The pack that blocks is an activated one, and none of those runs any more.
    if (getCooldownBlock(now)) return nullptr;
    // The queue is sorted by preference, so the first match is the one to offer.
    for (SpecialPackVO& pack : _queue)
        if (pack.isNotActivated() && !pack.isPurchased() && isMeantForPlayer(pack) && pack.timeOk(now)) return &pack;
    return nullptr;
}

bool SpecialPackModel::isMeantForPlayer(const SpecialPackVO& pack) const {
    const PlayerModel& player = context().playerModel();
    const SpecialPackDefinition& definition = *pack.definition();
    const SpecialPackAudience& rule = definition.audience();
    if (definition.obsolete() || isSetUsed(definition.exclusiveSet())) return false;
    if (definition.eventId() != EventDefinition::NONE && !context().eventsModel().isActive(definition.eventId()))
        return false;

    // A pack with a segment rule refuses players who have no segment. The rule is searched as
    // text, so "a,b" accepts a player in segment "b".
    const auto& segment = player.segment();
    if (rule.segment && (!segment || segment->empty() || rule.segment->find(*segment) == std::string::npos))
        return false;

    // At the required level itself, more than half of xpNext is needed unless earlyLevelStart is
    // set. With xpNext at 200, 100 XP is too little and 101 is enough; a higher level passes
    // without this test.
    const bool isLateEnough = rule.earlyLevelStart || player.xp() > player.xpNext() * 0.5;
    const bool hasLevel = player.level() > rule.reqLevel || (player.level() == rule.reqLevel && isLateEnough);
    if (rule.reqLevel != 0 && !hasLevel) return false;
    if (rule.maxLevel != -1 && player.level() > rule.maxLevel) return false;
    if (rule.loginCount != 0 && player.loginCount() > rule.loginCount) return false;

    // These two counts are read from the player now, while the payment sums below are the copies
    // made in read().
    if (rule.bigPackCount != -1 && player.bigPacksBoughtIn2Months() < rule.bigPackCount) return false;
    if (rule.transactions != -1 && player.paymentTwmCount() < rule.transactions) return false;
    // A paymentTwm limit decides alone, without paymentOk(). With a limit of 20, a player at 15
    // passes, while 25 or 0 fails.
    if (rule.paymentTwm != 0) return _paymentTwm != 0 && _paymentTwm <= rule.paymentTwm;
    return pack.paymentOk(_paymentMax, _paymentAvg);
}

// One activated pack uses up its whole set, whether or not it was bought or has ended. Set 0 means
// the pack belongs to none.
bool SpecialPackModel::isSetUsed(std::int32_t exclusiveSet) const {
    return exclusiveSet != 0 && std::ranges::any_of(_queue, [&](const SpecialPackVO& pack) {
               return !pack.isNotActivated() && pack.definition()->exclusiveSet() == exclusiveSet;
           });
}

const SpecialPackVO* SpecialPackModel::getCooldownBlock(std::int64_t now) const {
    const auto block = std::ranges::find_if(_queue, [&](const SpecialPackVO& pack) {
        const std::int32_t cooldown = pack.definition()->cooldown();
        // The last second still blocks: a real end at 1000 with a cooldown of 500 blocks through
        // 1500 and not at 1501. Bought packs count as well.
        return !pack.isNotActivated() && cooldown != 0 && pack.realEndTime() + cooldown >= now;
    });
    return block == _queue.end() ? nullptr : &*block;
}

void SpecialPackModel::setNextEventTimer() {
    // Removing the old trigger first leaves at most one pending update from here.
    _clock->removeTrigger(on<&SpecialPackModel::update>(this));
    const std::int64_t now = _clock->timestamp();
    std::optional<std::int64_t> target;
    if (_current) {
        target = _current->flexedEndTime();
    } else {
        // A pack is valid only after its start.
        for (const SpecialPackVO& pack : _queue) {
            // Looks for the nearest start that isn't past, plus one second. At 1000, with starts
            // at 1000 and 1200, the target is 1001. A start of 0 sets no timer.
            const std::int64_t start = pack.definition()->startTime();
            if (start != 0 && start >= now && (!target || start + 1 < *target)) target = start + 1;
        }
    }
    // The trigger takes a delay, not a clock time. At least 1 second is used, so an end that has
    // already passed still leads to another update.
    if (target)
        _clock->addTrigger(on<&SpecialPackModel::update>(this),
                           static_cast<double>(std::max<std::int64_t>(*target - now, 1)));
}

void SpecialPackModel::show() {
    // Nothing is marked here; the pack counts as shown once markShown() is called, and until then
    // it can be announced again.
    if (_current && !wasShown(_current->defId())) dispatch(SpecialPackEvent::SHOW_PACK);
}

}  // namespace brinvale
