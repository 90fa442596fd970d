#pragma once

#include <cstdint>
#include <string>

#include "base/Callback.h"

namespace brinvale {

class IHaveText;

/// Keeps the time that is left in a label, for as long as it is held and the label is there.
///
///     _countdown = make<Countdown>(_lblTime, ship.arrival(), on<&FleetRow::refresh>(this));
class Countdown : public Object {
public:
    enum class Style {
        UNITS,   ///< "1h 5m"
        COLONS,  ///< "01:05:00"
        EVENT,   ///< days from two days on, then with colons
    };

    /// The end is a second of the server's clock. It is told once, and never inside this call.
    Countdown(Ref<IHaveText> label, std::int64_t end, Callback<> onEnd = {}, Style style = Style::UNITS)
        : _label(std::move(label)), _end(end), _onEnd(std::move(onEnd)), _style(style) {}
    /// For a time that stands within a text: it is handed to the writer, first inside this call.
    Countdown(Callback<const std::string&> writer, std::int64_t end, Callback<> onEnd = {}, Style style = Style::UNITS)
        : _writer(std::move(writer)), _end(end), _onEnd(std::move(onEnd)), _style(style) {}
    void init() override;

private:
    void tick();
    void write(std::int64_t now);

    Ref<IHaveText> _label;  // or else
    Callback<const std::string&> _writer;
    std::int64_t _end;
    Callback<> _onEnd;
    Style _style;
    std::int64_t _written = 0;
};

}  // namespace brinvale
