/*
 * Fills the player's state from the login reply and keeps it current while the game runs.
 * Experience and level move separately: updateXp() only adds points, while updateToLevel() turns
 * them into levels and remembers the reported level, so that catchUpOnLevels() can finish the
 * climb later. Each level change reloads the thresholds from the level's definition. The setters
 * store their values before they dispatch, so listeners read the new state. read() has to come
 * first, as it supplies the level and the clock that the rest relies on.
 */
#include "client/model/player/PlayerModel.h"

#include <algorithm>
#include <limits>
#include <numeric>

#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/rules/CityRules.h"
#include "client/game/utils/Texts.h"
#include "client/model/Reply.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/localization/Localization.h"
#include "ui/utils/NumberUtils.h"

namespace brinvale {

namespace {

constexpr const char* NAMELESS = "KTBP008";
constexpr std::string_view GIVEN_NAME = "korvane_player";
constexpr std::int32_t BIG_PACK = 100;

// True for an empty name, one that contains the NAMELESS key anywhere, or one that begins with
// GIVEN_NAME in any mix of cases. Only the player's letters are lowered, so GIVEN_NAME itself must
// stay in lower case.
bool isNameless(std::string_view name) {
    const auto isSameLetter = [](char a, char b) { return (a >= 'A' && a <= 'Z' ? a + ('a' - 'A') : a) == b; };
    return name.empty() || name.find(NAMELESS) != name.npos ||
           std::ranges::equal(name.substr(0, GIVEN_NAME.size()), GIVEN_NAME, isSameLetter);
}

}  // namespace

// Expects a fresh model: logins, big packs and gifts are added to what is there, not replaced.
void PlayerModel::read(const XmlNode& reply) {
    _xp = reply::real(reply, "xp");
    _level = _claimedLevel = reply::integer(reply, "level");
    _pid = reply::text(reply, "pid");
    _newsCount = reply::integer(reply, "news_count");
    _firstName = reply::text(reply, "first_name");
    _paymentMax = NumberUtils::correct(reply::real(reply, "payment_maximum"));
    _revenue = NumberUtils::correct(reply::real(reply, "rv"));
    _paymentCount = reply::integer(reply, "payment_count");
    _paymentTwm = reply::real(reply, "payment_twm");
    _paymentTwmCount = reply::real(reply, "payment_twm_count");
    _gameFbId = reply::text(reply, "game_fb_id");
    _portalId = reply::text(reply, "portal_fb_id");
    _portalEmail = reply::text(reply, "portal_email");
    _playerCurrency = reply::text(reply, "currency");
    _lastRegen = reply::real(reply, "last_regen");
    _newFleet = reply::flag(reply, "new_fleet");
    _freshdeskUrl = reply::text(reply, "freshdesk_url");
    _newBuildings = reply::flag(reply, "new_buildings");
    // Needs _level, which was read above.
    takeLevelValues();

    if (const XmlNode popup = reply.child("show_rating_popup")) _showRatingPopupDelay = reply::integer(popup, "delay");
    if (const XmlNode days = reply.child("daily_login"))
        for (const std::string_view day : split(days.text(), ',')) _dailyLogins.push_back(parseLeadingInt(day));
    countLogins();
    // Adds 1 for each price above BIG_PACK; a price of exactly 100 doesn't count.
    for (const XmlNode payment : reply.child("payment").children())
        _bigPacksBoughtIn2Months += parseLeadingInt(payment.textOf("price")) > BIG_PACK;
    for (const XmlNode gift : reply.child("gift").children("item"))
        _collectedGifts.push_back(reply::text(gift, "def_id"));
    // Set even when the reply has no offers, so an empty list differs from one that
    // clearVintageOffers() has dropped.
    _vintageOffers.emplace();
    for (const XmlNode offer : reply.child("vintage_offer").children("item"))
        _vintageOffers->push_back(
            {reply::text(offer, "def_id"), reply::text(offer, "object_id"), reply::integer(offer, "level")});
    if (const XmlNode segment = reply.child("pack_segment")) _segment = segment.text();

    dispatchEvent(PlayerModelEvent(PlayerModelEvent::XP_CHANGED));
    _clock = refOf(&context().synchronizedTime());
    _clock->atMidnight(on<&PlayerModel::onMidnight>(this));
}

void PlayerModel::updateXp(std::int32_t gained) {
    _xp += gained;
    dispatchEvent(PlayerModelEvent(PlayerModelEvent::XP_CHANGED));
}

// With 250 points at level 3, thresholds of 100 and then 200, and a reported level of 5, the
// player reaches level 4 with 150 points and stops there. Level 5 stays in _reportedLevel for a
// later catch-up.
void PlayerModel::updateToLevel(std::int32_t reported) {
    _reportedLevel = reported;
    while (_xp >= _xpNext && _level < reported) {
        PlayerModelEvent event(PlayerModelEvent::LEVEL_CHANGED);
        event.rewardLevel = _level++;
        event.currentLevel = _level;
        // The old threshold must be paid before takeLevelValues() replaces it with the next one.
        _xp -= _xpNext;
        takeLevelValues();
        dispatchEvent(event);
    }
    dispatchEvent(PlayerModelEvent(PlayerModelEvent::XP_CHANGED));
}

// Without a definition the threshold becomes the largest double, which ends the loop in
// updateToLevel().
void PlayerModel::takeLevelValues() {
    const auto definition = getDefinitionForLevel(_level);
    _xpNext = definition ? definition->xp() : std::numeric_limits<double>::max();
    _medianCapacity = definition ? definition->medianCapacity() : std::numeric_limits<std::int32_t>::max();
    _medianCrew = definition ? definition->medianCrew() : std::numeric_limits<std::int32_t>::max();
}

// Asks whether the level exists before fetching it, because isOnLastLevel() regularly looks one
// level too far.
Ref<LevelupDefinition> PlayerModel::getDefinitionForLevel(std::int32_t level) {
    const std::string defId = toText(level);
    const DefinitionsDatabase& definitions = context().definitions();
    if (!definitions.hasDefinition(ObjectType::LEVEL_UP, defId)) return nullptr;
    return definitions.getDefinition<LevelupDefinition>(ObjectType::LEVEL_UP, defId);
}

// The replacement is stored, so later calls return it directly. Before Localization exists the
// bare key is stored instead; it still counts as nameless, so a later call tries again.
const std::string& PlayerModel::firstName() {
    if (isNameless(_firstName)) _firstName = context().find<Localization>() ? localized(NAMELESS) : NAMELESS;
    return _firstName;
}

void PlayerModel::setNewsCount(std::int32_t count) {
    if (count == _newsCount) return;
    _newsCount = count;
    dispatchEvent(PlayerModelEvent(PlayerModelEvent::NEWS_COUNT_CHANGED));
}

// Rounded to cents: 10 paid in 3 payments gives 333.33, then 333, then 3.33. Without payments the
// answer is 0 and nothing is divided.
double PlayerModel::paymentAvg() const {
    if (_revenue == 0 || _paymentCount <= 0) return 0;
    return roundHalfUp(_revenue * 100 / _paymentCount) / 100;
}

void PlayerModel::addRevenue(double price) {
    ++_paymentCount;
    ++_paymentTwmCount;
    _revenue += price;
    _paymentMax = std::max(_paymentMax, price);
    dispatchEvent(PlayerModelEvent(PlayerModelEvent::REVENUE_CHANGED));
}

void PlayerModel::collectGift(std::string giftId) {
    _collectedGifts.push_back(std::move(giftId));
    dispatchEvent(PlayerModelEvent(PlayerModelEvent::GIFT_COLLECTED));
}

// Sums every entry but the last, which stands for today: 1, 0, 1, 1 gives 2. The check for an
// empty list keeps end() - 1 valid.
void PlayerModel::countLogins() {
    _loginCount =
        _dailyLogins.empty() ? 0 : toInt32(std::accumulate(_dailyLogins.begin(), _dailyLogins.end() - 1, 0.0));
}

void PlayerModel::onMidnight() {
    if (!_dailyLogins.empty()) _dailyLogins.erase(_dailyLogins.begin());
    countLogins();
    _clock->atMidnight(on<&PlayerModel::onMidnight>(this));
    dispatchEvent(PlayerModelEvent(PlayerModelEvent::LOGIN_COUNT_CHANGED));
}

bool PlayerModel::checkIsFreeGems() const { return hurriesForFree(_level); }

std::string PlayerModel::getGemsTextByCheckIsFree(std::string text) const {
    return checkIsFreeGems() ? localized("FREE_OF_GEMS") : text;
}

}  // namespace brinvale
