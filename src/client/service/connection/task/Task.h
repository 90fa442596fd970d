#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Numbers.h"

namespace brinvale {

/// Ready-made elements that go into a task as they stand.
struct Markup {
    std::string text;
};

/// One action of the player as the game server hears of it: what was done, with what, and when. Names of actions and
/// fields are literals. The tasks of a feature stand together, each a small class that fills in its fields:
///
///     struct CancelShipTask : Task {
///         explicit CancelShipTask(std::string_view shipId) : Task("cancel_ship") { set("inst_id", shipId); }
///     };
class Task {
public:
    explicit Task(const char* action) : _action(action) { _fields.reserve(8); }

    std::string_view action() const { return _action; }

    /// The server's second at which the task was queued.
    std::int64_t timestamp() const { return _timestamp; }
    void setTimestamp(std::int64_t timestamp) { _timestamp = timestamp; }

    /// Setting a field again replaces it.
    Task& set(const char* field, std::string_view value);
    Task& set(const char* field, Markup value);
    template <class Number>
    requires std::is_arithmetic_v<Number> Task& set(const char* field, Number value) {
        if constexpr (std::is_same_v<Number, bool>)
            return set(field, Markup{value ? "true" : "false"});
        else if constexpr (std::is_floating_point_v<Number>)
            return set(field, Markup{toText(static_cast<double>(value))});
        else
            return set(field, Markup{toText(static_cast<std::int64_t>(value))});
    }

    /// A text that no log and no error report may show.
    Task& setSecret(const char* field, std::string_view value);

    /// What the server reads in a field; empty when it isn't there.
    std::string_view field(std::string_view name) const;

    /// Lets tasks that differ in nothing but this field travel as one, with its values joined by commas.
    Task& joinBy(const char* field);
    /// Takes in the task that comes next, when it may.
    bool merge(const Task& next);

    /// Writes the task's element as it stands in a collection.
    void write(std::string& text) const;

private:
    struct Field {
        std::string_view name;
        std::string value;  // as it is written
        bool operator==(const Field&) const = default;
    };
    Field* find(std::string_view name);

    std::string_view _action;
    std::int64_t _timestamp = 0;
    std::vector<Field> _fields;
    std::string_view _joined;
};

}  // namespace brinvale
