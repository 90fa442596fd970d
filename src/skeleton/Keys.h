#pragma once

#include <array>
#include <cstddef>
#include <vector>

namespace brinvale {

/// Numbers that change over time: they are known at some moments, and follow curves between them.
class Keys {
public:
    static constexpr std::size_t MOST_VALUES = 6;
    using Values = std::array<double, MOST_VALUES>;

    /// How one number moves on to its next value: the two handles of a curve, as parts of the time between the keys and
    /// as values.
    struct Curve {
        double firstTime, firstValue, secondTime, secondValue;
    };
    struct Key {
        double time = 0;
        Values values{};
        bool isStepped = false;     ///< keeps its values until the next key
        std::vector<Curve> curves;  ///< one a number; straight lines without them
    };

    /// The first so many numbers move between the keys, the others jump.
    explicit Keys(std::size_t moving = 0) : _moving(moving) {}

    /// Keys come in the order of their times.
    void add(Key key) { _keys.push_back(std::move(key)); }
    Key& last() { return _keys.back(); }
    bool isEmpty() const { return _keys.empty(); }
    double duration() const { return _keys.empty() ? 0 : _keys.back().time; }

    /// How many keys the time has reached; none before the first.
    std::size_t reached(double time) const;
    /// The numbers at a time that has reached a key.
    Values at(double time) const;

private:
    std::vector<Key> _keys;
    std::size_t _moving;
};

}  // namespace brinvale
