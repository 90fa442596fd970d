#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/display/Sprite.h"

namespace brinvale {

class ConsoleLanguage;
class DeveloperConsole;
class TextField;

/// The values that a tester watches, beside their names. Its origin is its top right corner.
class ConsoleTraces : public Sprite {
public:
    void init() override;

    // Names are separated by commas; "fps" is the frame rate, and "all" removes all.
    void add(std::string_view names);
    void remove(std::string_view names);

    /// Once a frame.
    void update(const DeveloperConsole& settings, ConsoleLanguage& language);

private:
    void countFrame();
    void print(const DeveloperConsole& settings, const std::vector<std::string>& values) const;

    std::vector<std::string> _traced;
    Ref<TextField> _names, _values;
    bool _countsFrames = false;
    int _frames = 0;
    std::int64_t _countedSince = 0;
    std::string _rate;
};

}  // namespace brinvale
