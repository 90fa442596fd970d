#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace brinvale {

/// The kinds of badges.
class NotificationType {
public:
    enum Kind : std::uint8_t {
        NULL_TYPE,  ///< no kind; its text is empty
        INFO,       ///< on what the player owns
        ALERT,      ///< on what the player can get or visit
    };

    constexpr NotificationType(Kind kind = NULL_TYPE) : _kind(kind) {}
    constexpr operator Kind() const { return _kind; }

    /// The kind with exactly this text; none for a text that no kind has.
    static constexpr std::optional<NotificationType> from(std::string_view text) {
        for (const NotificationType type : {NULL_TYPE, INFO, ALERT})
            if (type.toString() == text) return type;
        return std::nullopt;
    }

    constexpr std::string_view toString() const { return _kind == INFO ? "info" : _kind == ALERT ? "alert" : ""; }

private:
    Kind _kind;
};

}  // namespace brinvale
