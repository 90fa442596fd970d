/*
 * Keeps the state of a site that climbs from level 1 to its last level as fetched material fills
 * the goal of each. Progress grows until it meets the goal, confirmation moves the site up or
 * finishes it, and a refresh puts it back to level 1. Sailors, material factor and goal come from
 * the server at login or from the rules when the stats are updated, and a stored 0 falls back to
 * the level's definition.
 */
#include "client/model/map/UpgradeableModel.h"

#include <algorithm>
#include <limits>

#include "base/Log.h"
#include "client/config/GameContext.h"
#include "client/game/rules/map/PlaceRules.h"
#include "client/model/Reply.h"
#include "client/model/captains/CaptainModel.h"
#include "client/model/player/PlayerModel.h"

namespace brinvale {

namespace {

// Built anew on every call, so the figures follow the player's current level.
UpgradeableRules siteRules(const UpgradeableDefiniton& site, std::int32_t level) {
    const PlayerModel& player = context().playerModel();
    return {context().definitions(), site, level, player.pid(), player.level()};
}

}  // namespace

std::int32_t UpgradeableModel::getSailors(const UpgradeableDefiniton& definition, std::int32_t locationLevel) {
    return siteRules(definition, locationLevel).sailors();
}

std::int32_t UpgradeableModel::getMaterialKoef(const UpgradeableDefiniton& definition, std::int32_t locationLevel) {
    return siteRules(definition, locationLevel).materialKoef();
}

std::int32_t UpgradeableModel::getGoalProgress(const UpgradeableDefiniton& definition, std::int32_t locationLevel) {
    return siteRules(definition, locationLevel).goalProgress();
}

void UpgradeableModel::updateFromServer(const XmlNode& item) {
    const std::int32_t level = reply::integer(item, "level");
    // A level outside the definition is pulled into range: with 5 levels, 7 becomes 5 and 0
    // becomes 1. The inner max keeps the upper bound from falling below the lower one, which
    // std::clamp doesn't allow.
    _level = std::clamp(level, 1, std::max(1, maxLevel()));
    if (_level != level) log.warn("Upgradeable {0} has no level {1}, and stands at {2}", {defId(), level, _level});
    _progress = reply::count(item, "progress");
    setDone(reply::flag(item, "done"));
    _confirmTime = reply::time(item, "confirmed_time");
    _goalProgress = reply::count(item, "amount");
    _sailors = reply::count(item, "sailors");
    _materialKoef = reply::count(item, "material_koef");
}

void UpgradeableModel::updateStats() {
    const UpgradeableRules rules = siteRules(definition(), _level);
    _sailors = rules.sailors();
    _materialKoef = rules.materialKoef();
    _goalProgress = rules.goalProgress();
}

std::int32_t UpgradeableModel::materialKoef() const {
    return _materialKoef ? _materialKoef : levelDefinition().materialKoef;
}

bool UpgradeableModel::isCaptainUsable(const ShipModel& ship, const CaptainModel& captain, double value) const {
    // A material bonus bound to another material rules the captain out; the id "0" binds it to
    // none, so it fits here too.
    const bool isForAnotherMaterial = captain.bonusType() == CaptainDefinition::MATERIAL_PROFIT_PCT &&
                                      captain.bonusObjectId() != materialId() && captain.bonusObjectId() != "0";
    return !isForAnotherMaterial && MapLocationModel::isCaptainUsable(ship, captain, value);
}

Errand UpgradeableModel::errandOf(const ShipModel&, std::int32_t targetLevel) const {
    // Asks the rules for the target level, as the stored factor belongs to the current one.
    return {Errand::FETCH, sailors(), getMaterialKoef(definition(), targetLevel)};
}

double UpgradeableModel::wanted(double) const {
    return isUnlimited() ? std::numeric_limits<double>::infinity() : remaining();
}

void UpgradeableModel::updateProgress(std::int32_t value) {
    // Added as double, since the sum of two 32-bit integers could overflow.
    _progress = saturated(static_cast<double>(_progress) + value);
}

bool UpgradeableModel::isFinalProgressOnTheWay() const {
    // A last level that is refreshing takes no more progress, whatever remains.
    if (isUnlimited() || (_level == maxLevel() && isRefreshing())) return false;
    return remaining() <= 0;
}

bool UpgradeableModel::confirmationPending() const {
    // With the goal met on the last level, a depletable site still waits until it is done, while
    // any other site has nothing left to confirm.
    return _progress >= goalProgress() && (depletable() ? !done() : _level != maxLevel());
}

void UpgradeableModel::confirm(std::int64_t timestamp) {
    // Below the last level, progress starts again at 0 and a surplus isn't carried over: 120 of
    // 100 leaves 0.
    if (_level < maxLevel()) {
        ++_level;
        _progress = 0;
        return;
    }
    // Without a refresh time the site is merely done, and isShown() then drops it unless it is
    // refreshing.
    if (definition().refreshTime() > 0) MapLocationModel::confirm(timestamp);
    setDone(true);
}

void UpgradeableModel::refresh(bool speedup) {
    MapLocationModel::refresh(speedup);
    _level = 1;
    _progress = 0;
    setDone(false);
}

std::int32_t UpgradeableModel::getXp(std::int32_t xpNext) const {
    return UpgradeableRules::xp(definition(), _level, xpNext);
}

}  // namespace brinvale
