#pragma once

#include <functional>
#include <string>

/// Speed figures, each measured against what a person would use instead, in the same run.
class Bench {
public:
    using Work = std::function<void()>;

    explicit Bench(std::string only) : _only(std::move(only)) {}

    /// Whether the figure was asked for; lets costly preparations be skipped.
    bool wants(const std::string& name) const;

    /// Prints how long ours takes as a share of theirs: "sprites 0.68 of SDL's renderer, limit 1.00".
    void compare(const std::string& name, const std::string& theirName, double limit, const Work& ours,
                 const Work& theirs);

    /// Prints a figure that was measured in its own way: "idle 0.8 % of a core, limit 2.0".
    void figure(const std::string& name, double value, const std::string& unit, double limit);

    /// The seconds of processor time that one call takes, at its best.
    static double seconds(const Work& work);

    bool isWithinLimits() const { return _over == 0; }
    bool isEmpty() const { return _printed == 0; }

private:
    std::string _only;
    int _printed = 0;
    int _over = 0;
};
