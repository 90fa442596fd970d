#pragma once

#include <cstdint>
#include <random>
#include <ranges>
#include <string_view>
#include <vector>

namespace brinvale {

/// The roamer's chance: the same for a seed on every machine, and apart from the game's own dice.
class RoamDice {
public:
    RoamDice() = default;
    /// The same seed goes another way from each start.
    RoamDice(std::uint32_t seed, std::string_view start) : _seed(mixed(seed, start)), _numbers(_seed) {}

    int between(int least, int most) { return least + static_cast<int>(_numbers() % std::uint32_t(most - least + 1)); }
    bool oneIn(int cases) { return between(1, cases) == 1; }

    template <std::ranges::sized_range Range>
    const auto& oneOf(const Range& choices) {
        return choices[between(0, static_cast<int>(std::size(choices)) - 1)];
    }

    /// The place of one of the weights, the heavier the likelier.
    std::size_t weighed(const std::vector<double>& weights) {
        double rest = 0;
        for (const double weight : weights) rest += weight;
        rest *= between(0, FINENESS - 1) / double(FINENESS);
        std::size_t place = 0;
        while (place + 1 < weights.size() && (rest -= weights[place]) >= 0) ++place;
        return place;
    }

    /// How much this seed likes what has that name, from a quarter to fourfold: so each seed is another kind of player.
    double liking(std::string_view name) const {
        constexpr double LIKINGS[] = {0.25, 0.5, 1, 1, 1, 2, 4};
        return LIKINGS[(mixed(_seed, name) >> 8) % std::size(LIKINGS)];
    }

private:
    static constexpr int FINENESS = 1'000'000;

    static std::uint32_t mixed(std::uint32_t number, std::string_view text) {
        number *= 2654435761u;
        for (const unsigned char letter : text) number = (number ^ letter) * 16777619u;
        return number;
    }

    std::uint32_t _seed = 0;
    std::mt19937 _numbers;
};

}  // namespace brinvale
