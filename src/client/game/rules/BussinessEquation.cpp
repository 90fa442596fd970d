/*
 * Computes costs, rewards and amounts from the player's level and other figures. init replaces a
 * shared set of parameters with the values from the settings; until then the defaults below hold.
 * The speedup costs and the captain formulas read that set, while the other fixed formulas carry
 * their own constants. getFunctionValue instead evaluates a curve from the game data: it picks x,
 * caps it, applies the curve, then adds noise and rounds.
 */
#include "client/game/rules/BussinessEquation.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/EquationDefinition.h"
#include "client/game/definition/SettingsDefinition.h"
#include "client/game/rules/PseudoRandom.h"
#include "client/game/utils/Utils.h"

namespace brinvale {

namespace {

/// The cost of a wait grows with its root: √(seconds / divisor) − subtrahend.
struct Speedup {
    // Must be above 0. A greater divisor makes waiting cheaper to skip.
    double divisor;
    double subtrahend;

    std::int32_t cost(std::int32_t seconds) const {
        // Nothing left to wait for costs nothing, and the root never sees a negative number.
        if (seconds <= 0) return 0;
        // With the building defaults, 3600 seconds give √360 − 0.1 = 18.87, so 18.
        const double cost = std::floor(std::sqrt(seconds / divisor) - subtrahend);
        // A wait that is still running costs at least 1: 60 seconds for a ship give √0.8 − 1,
        // which is below 0.
        return toInt32(cost < 1 ? 1 : cost);
    }
};

// Defaults for when init hasn't run or found no settings. The order of the members matters, as
// init names them in a designated initializer, which must follow it.
struct Parameters {
    Speedup building{10, 0.1};
    Speedup ship{75, 1};
    Speedup refresh{5, 1};

    double capacityMulti1 = 0.0012;
    double capacityPower = 2;
    double capacityMulti2 = 0.2;
    double capacityAdd = 15;
    double crewMulti = 0.5;
    double crewAdd = 65;
    double priceMulti = 0.5;
    double pricePower = 2.3;
    // With these limits a player of level 5 gets the captain figures of level 20, and one of level
    // 600 those of 450.
    std::int32_t minLevel = 20;
    std::int32_t maxLevel = 450;

    /// Captains neither grow nor get dearer outside these levels.
    double captainLevel(std::int32_t playerLevel) const { return std::max(minLevel, std::min(maxLevel, playerLevel)); }
};

Parameters& parameters() { return ProcessState::of<Parameters>(); }

/// The curve without noise and rounding, at x.
double shape(const EquationDefinition& equation, double x) {
    const auto number = [&](std::string_view key) { return equation.getNumber(key); };
    const std::string& type = equation.equationType();
    const double y = number("y_offset");
    if (type == EquationDefinition::LINEAR) return number("a") * x + y;
    // The factor is raised too: a = 2, b = 3 and x = 5 give 10³ = 1000, not 2 · 5³ = 250.
    if (type == EquationDefinition::POWER) return std::pow(number("a") * x, number("b")) + y;
    // Here x is in the exponent: b = 2, a = 0.5 and x = 6 give 2³ = 8.
    if (type == EquationDefinition::EXPONENTIAL) return std::pow(number("b"), number("a") * x) + y;
    // The coefficients a3 and a2 are raised along with x: a2 = 0.5 at x = 10 adds 25, not 50.
    if (type == EquationDefinition::POLYNOMIAL)
        return std::pow(number("a3") * x, 3) + std::pow(number("a2") * x, 2) + number("a1") * x + y;
    // Needs x above 0, after x_offset has been added.
    if (type == EquationDefinition::LOGARITHMIC) return number("a") * std::log(x) + y;
    // Falls as x grows: near b for small x, half of b at x = a, and towards 0 beyond, each plus y.
    if (type == EquationDefinition::LOGISTIC)
        return number("b") / (1 + std::pow(2.718281828459045, -number("a") + x)) + y;
    // An unknown type gives a flat 0, without y_offset.
    return 0;
}

}  // namespace

void BussinessEquation::init(const DefinitionsDatabase& definitions) {
    const auto settings = definitions.getDefinition<SettingsDefinition>(ObjectType::SETTINGS, "1");
    if (!settings) {
        log.warnVerbose("Settings definitions defId 1 doesn't exist!", {}, {"BussinessEquation.init"});
        // The parameters stay as they were.
        return;
    }
    const auto real = [&](std::string_view key) { return parseReal(settings->getPair(key)); };
    // Replaces the whole set at once, so no default survives beside values from the settings.
    parameters() = {
        .building = {real("building_speedup_div"), real("building_speedup_sub")},
        .ship = {real("ship_speedup_div"), real("ship_speedup_sub")},
        .refresh = {real("refresh_speedup_div"), real("refresh_speedup_sub")},
        .capacityMulti1 = real("cpt_bonus_cty_multi1"),
        .capacityPower = real("cpt_bonus_cty_pow"),
        .capacityMulti2 = real("cpt_bonus_cty_multi2"),
        .capacityAdd = real("cpt_bonus_cty_add"),
        .crewMulti = real("cpt_bonus_crw_multi"),
        .crewAdd = real("cpt_bonus_crw_add"),
        .priceMulti = real("cpt_price_multi"),
        .pricePower = real("cpt_price_pow"),
        .minLevel = toInt32(real("cpt_bonus_min_lvl")),
        .maxLevel = toInt32(real("cpt_bonus_max_lvl")),
    };
}

std::int32_t BussinessEquation::getBuildingSpeedupCost(std::int32_t remainingSeconds) {
    return parameters().building.cost(remainingSeconds);
}

std::int32_t BussinessEquation::getShipSpeedupCost(std::int32_t remainingSeconds) {
    return parameters().ship.cost(remainingSeconds);
}

std::int32_t BussinessEquation::getRefreshSpeedupCost(std::int32_t remainingSeconds) {
    return parameters().refresh.cost(remainingSeconds);
}

double BussinessEquation::calculateXPFor(std::int32_t sailors, std::int32_t capacity, std::int32_t travelTime,
                                         std::int32_t playerLevel) {
    // The cast keeps the product from overflowing 32 bits. 20 sailors, a capacity of 80, 1800
    // seconds and level 10 give 40 + 6 + 4 = 50; the result isn't rounded.
    return std::sqrt(static_cast<double>(sailors) * capacity) + std::sqrt(travelTime / 50.0) + playerLevel / 2.5;
}

std::int32_t BussinessEquation::getXpForOutpost(std::int32_t xpNext, std::int32_t xpPct) {
    // xpPct counts thousandths, and anything below 10 is raised to 10, so at least 1% is given: 50
    // of 5000.
    const double share = std::max(10, xpPct) / 1000.0;
    return Utils::roundTo(std::ceil(xpNext * share), 10);
}

// One gem covers up to 13 sailors: 13 need 1, 14 need 2.
std::int32_t BussinessEquation::gemsForSailors(std::int32_t sailors) { return toInt32(std::ceil(sailors / 13.0)); }

std::int32_t BussinessEquation::getSailorsForTreasure(std::int32_t playerLevel) {
    const double above = std::max(0.0, playerLevel - 100.0);  // these levels count half
    // Level 110 counts as 105.
    const double level = playerLevel - above + above / 2;
    // Steps of 5 from 5 to 100: level 23 gives 13 / 5, rounded up to 3, so 15. Level 110 gives 95,
    // and from 111 on it is 100.
    return toInt32(std::clamp(std::ceil((level - 10) / 5) * 5, 5.0, 100.0));
}

std::int32_t BussinessEquation::getSailorsForGlobalContractor(std::int32_t playerLevel) {
    // Level 34 gives 4 · 5 + 5 = 25; the cap of 150 is reached at level 281.
    return toInt32(std::min(150.0, std::ceil(playerLevel / 10.0) * 5 + 5));
}

std::int32_t BussinessEquation::getXpForCaptainSell(std::int32_t playerLevel, std::int32_t charges,
                                                    std::int32_t sellXpCoef) {
    // Multiplied as double, since three int32 factors could overflow before toInt32 sees the
    // product.
    return toInt32(static_cast<double>(playerLevel) * charges * sellXpCoef);
}

std::int32_t BussinessEquation::getBonusAmountCapacityFlatCaptain(std::int32_t playerLevel, double bonusMulti,
                                                                  std::int32_t bonusRound) {
    const Parameters& p = parameters();
    const double level = p.captainLevel(playerLevel);
    // With the defaults, level 100 gives 12 + 20 + 15 = 47 before the multiplier.
    const double bonus = p.capacityMulti1 * std::pow(level, p.capacityPower) + p.capacityMulti2 * level + p.capacityAdd;
    return Utils::roundTo(bonus * bonusMulti, bonusRound);
}

std::int32_t BussinessEquation::getBonusAmountCrewFlatCaptain(std::int32_t playerLevel, double bonusMulti,
                                                              std::int32_t bonusRound) {
    const Parameters& p = parameters();
    // Rounded up before the multiplier: by the defaults level 21 gives 75.5, so 76, and a
    // multiplier of 2 makes 152, not 151.
    const double bonus = std::ceil(p.crewMulti * p.captainLevel(playerLevel) + p.crewAdd);
    return Utils::roundTo(bonus * bonusMulti, bonusRound);
}

std::int32_t BussinessEquation::getPriceAmountCaptain(std::int32_t playerLevel, double priceMulti,
                                                      std::int32_t priceRound) {
    const Parameters& p = parameters();
    // With the defaults, level 100 costs about 19905 before the multiplier.
    const double price = p.priceMulti * std::pow(p.captainLevel(playerLevel), p.pricePower);
    return Utils::roundTo(price * priceMulti, priceRound);
}

double BussinessEquation::getFunctionValue(const EquationDefinition& equation, double seed, const Player& player) {
    // Stays 0 when the equation names none of the three sources below; the caps still apply.
    std::int32_t x = 0;
    if (equation.getValueX() == "player_level") x = player.level;
    if (equation.getValueX() == "capacity_median") x = player.medianCapacity;
    if (equation.getValueX() == "crew_median") x = player.medianCrew;
    // A cap of 0 or less means no cap. The upper one comes last and wins if the two contradict
    // each other.
    if (equation.xCapMin() > 0) x = std::max(equation.xCapMin(), x);
    if (equation.xCapMax() > 0) x = std::min(equation.xCapMax(), x);

    // The offset is added after the caps and may lead past them: level 600 capped to 450 with an
    // offset of 1 gives 451.
    double value = shape(equation, x + equation.getNumber("x_offset"));
    if (equation.randomModifier() > 0) {
        // The modifier is a percentage: 10 on a value of 200 allows up to 20 either way.
        const double noise = value * (equation.randomModifier() / 100.0);
        // Seeded right before the draw, so that the result depends on the seed and not on earlier
        // draws.
        PseudoRandom::setSeed(seed);
        value += PseudoRandom::nextIntRange(-noise, noise);
    }
    // Rounding follows the noise, so the noisy value ends on a step too; with a round of 0 it
    // keeps its fraction.
    return equation.round() > 0 ? Utils::roundTo(value, equation.round()) : value;
}

}  // namespace brinvale
